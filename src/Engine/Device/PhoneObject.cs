using System.Collections.Concurrent;
using System.ComponentModel;
using System.Globalization;
using System.Reflection;
using System.Text.Json;

namespace Engine;

/// <summary>
/// An object or a class of the phone, whose members the game reaches by name. Behind it stands an object or a type of this program that
/// is made for it (<see cref="PhoneClassAttribute"/>; all others have no members here), or a class that the device profile describes.
/// </summary>
[Browsable(false)] // for scripts, which come over the network, it would be a way to every type
public sealed class PhoneObject : IDisposable
{
    const BindingFlags OfObjects = BindingFlags.Public | BindingFlags.Instance | BindingFlags.Static | BindingFlags.FlattenHierarchy;
    const BindingFlags OfClasses = OfObjects & ~BindingFlags.Instance;
    const int Narrower = 100, AnotherKind = 1000, Impossible = 100_000;

    static readonly ConcurrentDictionary<string, Type> classes = [];

    readonly string name;
    object? behind;

    public PhoneObject(object behind) : this(behind, behind.GetType().Name) { }

    PhoneObject(object behind, string name) => (this.behind, this.name) = (behind, name);

    object Behind => behind ?? throw new ObjectDisposedException(nameof(PhoneObject));
    Type Type => Behind as Type ?? Behind.GetType();
    object? Receiver => Behind is Type ? null : Behind;
    BindingFlags Members => Behind is Type ? OfClasses : OfObjects;

    /// <summary>
    /// Raised before each call, on the thread that makes it: with the name of the object's class, the method, and the arguments as it
    /// gets them. Classes of the profile don't count.
    /// </summary>
    public static event Action<string, MethodInfo, object?[]>? Calling;

    /// <summary>Gives the phone a class: the static members of a type of this program. An earlier one of that name is gone.</summary>
    public static void AddClass(string name, Type standIn) => classes[name] = standIn;

    /// <exception cref="PhoneException">Neither this program nor the profile has such a class.</exception>
    public static PhoneObject Class(string name) =>
        new(classes.GetValueOrDefault(name) ?? (object?)Device.Profile.Classes.GetValueOrDefault(name)
            ?? throw new PhoneException($"the phone has no class {name}; its profile can describe one under \"classes\""), name);

    /// <summary>
    /// Among methods of one name the arguments decide. An object that calls back (an argument that implements an interface) may be
    /// called on any thread.
    /// </summary>
    /// <exception cref="PhoneException">There is no such method, or its answer is of another kind.</exception>
    public T? Call<T>(string method, params object?[] arguments)
    {
        if (Behind is Dictionary<string, JsonElement> answers) return To<T>(Plain(Answer(answers, method)), method);
        arguments = [.. arguments.Select(static argument => argument is PhoneObject o ? o.Behind : argument)];
        MethodInfo found = Type.GetMethods(Members)
            .Where(m => m.Name == method && IsMade(m) && m.GetParameters().Length == arguments.Length)
            .MinBy(m => m.GetParameters().Zip(arguments, static (p, value) => Distance(value, p.ParameterType)).Sum())
            ?? throw new PhoneException($"{name} has no method {method} with {arguments.Length} arguments");
        object?[] converted = [.. found.GetParameters().Zip(arguments, (p, value) => To(value, p.ParameterType, method))];
        Calling?.Invoke(name, found, converted);
        return To<T>(found.Invoke(Receiver, BindingFlags.DoNotWrapExceptions, null, converted, null), method);
    }

    public void Call(string method, params object?[] arguments) => Call<object>(method, arguments);

    public T? Read<T>(string field)
    {
        if (Behind is Dictionary<string, JsonElement> answers) return To<T>(Plain(Answer(answers, field)), field);
        return To<T>(Field(field).GetValue(Receiver), field);
    }

    public void Write(string field, object? value)
    {
        if (Behind is Dictionary<string, JsonElement> answers) answers[field] = JsonSerializer.SerializeToElement(value);
        else Field(field).SetValue(Receiver, To(value, Field(field).FieldType, field));
    }

    /// <summary>Lets go of the object; calling it after that is an error.</summary>
    public void Dispose() => behind = null;

    FieldInfo Field(string name) => Type.GetField(name, Members) is { } field && IsMade(field)
        ? field
        : throw new PhoneException($"{this.name} has no field {name}");

    static bool IsMade(MemberInfo member) => member.DeclaringType!.IsDefined(typeof(PhoneClassAttribute), inherit: false);

    /// <summary>How much a value changes on its way into a parameter.</summary>
    static int Distance(object? value, Type type)
    {
        if (value is null) return type.IsValueType ? AnotherKind : 0;
        if (type.IsInstanceOfType(value)) return type == value.GetType() ? 0 : 1;
        if (value is not IConvertible || !typeof(IConvertible).IsAssignableFrom(type)) return Impossible;
        if (value is string or bool || type == typeof(string) || type == typeof(bool)) return AnotherKind;
        int wider = Type.GetTypeCode(type) - Type.GetTypeCode(value.GetType());
        return wider > 0 ? 1 + wider : Narrower - wider;
    }

    static JsonElement Answer(Dictionary<string, JsonElement> answers, string name) => answers.TryGetValue(name, out JsonElement answer)
        ? answer
        : throw new PhoneException($"the phone's profile doesn't say what {name} answers; it knows {string.Join(", ", answers.Keys)}");

    /// <summary>A value of a settings file as the text, truth or number that it is; anything larger as its JSON text.</summary>
    internal static object? Plain(JsonElement value) => value.ValueKind switch
    {
        JsonValueKind.Null => null,
        JsonValueKind.True or JsonValueKind.False => value.GetBoolean(),
        JsonValueKind.String => value.GetString(),
        JsonValueKind.Number => value.TryGetInt64(out long whole) ? whole : value.GetDouble(),
        _ => value.GetRawText(),
    };

    static T? To<T>(object? value, string member) => (T?)To(value, typeof(T), member);

    static object? To(object? value, Type type, string member)
    {
        if (value is null) return type.IsValueType ? Activator.CreateInstance(type) : null;
        if (type.IsInstanceOfType(value)) return value;
        if (type == typeof(PhoneObject)) return new PhoneObject(value);
        try { return Convert.ChangeType(value, type, CultureInfo.InvariantCulture); }
        catch (Exception e) when (e is InvalidCastException or FormatException or OverflowException)
        {
            throw new PhoneException($"{member}: {value} is no {type.Name}");
        }
    }
}

/// <summary>The game, and with it any script, may call all that is public here by name.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class PhoneClassAttribute : Attribute;

/// <summary>The phone lacks what the game asked it for. The message says what, and where the profile can name it.</summary>
public sealed class PhoneException(string message) : Exception(message);
