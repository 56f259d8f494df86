using System.Reflection;

namespace Zorvo;

/// <summary>What the game sends to the publisher's SDK, for pages that show it to developers.</summary>
public static class SdkCalls
{
    /// <summary>Raised on the main thread: with the class, the method, and the arguments with their types as phones name them.</summary>
    public static event Action<string, string, string>? Sent;

    internal static void Tell(string name, MethodInfo method, object?[] arguments)
    {
        if (Sent == null || method.DeclaringType?.Namespace != typeof(Desktop.SdkClasses).Namespace) return;
        string values = string.Join(", ", method.GetParameters().Zip(arguments, static (p, value) => Describe(p.ParameterType, value)));
        Dispatcher.Post(() => Sent?.Invoke(name[(name.LastIndexOf('.') + 1)..], method.Name, values));
    }

    static string Describe(Type type, object? value) => value switch
    {
        null => $"{NameOf(type)} null",
        string text => $"String \"{text}\"",
        bool truth => truth ? "boolean true" : "boolean false",
        IConvertible => $"{NameOf(type)} {value}",
        _ => NameOf(type),
    };

    static string NameOf(Type type) => Type.GetTypeCode(type) switch
    {
        TypeCode.Int32 => "int",
        TypeCode.Int64 => "long",
        TypeCode.Double => "double",
        _ => type.Name,
    };
}
