using System.Collections.Concurrent;
using System.Reflection;

namespace Scripting.Replacement;

/// <summary>
/// <c>[Replaceable(false)]</c> keeps a type or member of a woven assembly out of the weaver's hands;
/// <c>[Replaceable]</c> gives a slot to a generic method, which has none otherwise.
/// <para>
/// A class with <c>[Replaceable(false)]</c> can be a guard: what keeps scripts from memory, processes and the files of others.
/// Scripts never see its private members, whatever they replace elsewhere. They still can replace those who call it, so it checks all
/// that it is given, and asks nobody else whether something is allowed. Assemblies that aren't woven consist of such classes alone.
/// </para>
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct | AttributeTargets.Method | AttributeTargets.Constructor
    | AttributeTargets.Property, Inherited = false)]
public sealed class ReplaceableAttribute(bool replaceable = true) : Attribute
{
    static readonly ConcurrentDictionary<Type, bool> closed = new();

    public bool Replaceable => replaceable;

    /// <summary>Whether the type, or one around it, is closed to replacements.</summary>
    internal static bool Closes(Type type) => closed.GetOrAdd(type, static type =>
        type.GetCustomAttribute<ReplaceableAttribute>() is { Replaceable: false } || type.DeclaringType is { } outer && Closes(outer));
}
