using System.Reflection;

namespace Engine;

/// <summary>
/// On a private field or a property with its own storage: content fills it and copies carry it, as they do public fields.
/// On a class or struct: its values can stand inside authored fields, and are copied with them.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property | AttributeTargets.Class | AttributeTargets.Struct)]
public sealed class AuthoredAttribute : Attribute;

/// <summary>
/// On the assembly of a game of its own, beside others in the program: in this folder of the content plain names of types mean the game's
/// first. Other content writes them with their namespace. The game's extension methods reach only its own objects in scripts.
/// </summary>
[AttributeUsage(AttributeTargets.Assembly)]
public sealed class GameFolderAttribute(string path) : Attribute
{
    public string Path => path;

    /// <summary>The folder of the game that an assembly is; none for what all share.</summary>
    public static string? Of(Assembly assembly) => assembly.GetCustomAttribute<GameFolderAttribute>()?.Path;
}

/// <summary>On an authored number, or several: content that gives it a value outside of these ends isn't built.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class BetweenAttribute(double lowest, double highest) : Attribute
{
    public double Lowest => lowest;
    public double Highest => highest;
}

/// <summary>On a public field: run-time state that content can't fill and copies don't carry.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class RuntimeAttribute : Attribute;
