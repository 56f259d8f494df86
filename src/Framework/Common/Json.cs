using System.Globalization;
using System.Reflection;
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;
using Scripting;

namespace Ostra.Base;

public enum JsonModule
{
    Compact,
    Indented,
}

/// <summary>Any object as JSON and back, in one spelling on every machine.</summary>
public static class Json
{
    static readonly JsonSerializer serializer = JsonSerializer.CreateDefault(new() { Converters = { new ScriptValues(), new Assets() } });

    public static string Write(object? value, JsonModule form = JsonModule.Indented)
    {
        if (form is not (JsonModule.Compact or JsonModule.Indented)) Log.Error($"不支持的 Json 库:{form} {JsonModule.Indented}");
        using StringWriter text = new(CultureInfo.InvariantCulture) { NewLine = "\n" };
        using ShallowWriter writer = new(text);
        writer.Formatting = form == JsonModule.Compact ? Formatting.None : Formatting.Indented;
        serializer.Serialize(writer, value);
        return text.ToString();
    }

    /// <summary>Writes no deeper than readers read. An error on its way out of much more needs more stack than there is.</summary>
    sealed class ShallowWriter(TextWriter text) : JsonTextWriter(text)
    {
        const int Deepest = 64;

        public override void WriteStartArray()
        {
            Check();
            base.WriteStartArray();
        }

        public override void WriteStartObject()
        {
            Check();
            base.WriteStartObject();
        }

        void Check()
        {
            if (Top >= Deepest) throw new JsonSerializationException($"more than {Deepest} lists or tables lie in one another");
        }
    }

    static readonly JsonSerializerSettings reading = new() { ContractResolver = new DataOnly() };

    /// <summary>Plain data and the game's own records; nothing else is made of a text.</summary>
    public static T? Read<T>(string text) => JsonConvert.DeserializeObject<T>(text, reading);
}

/// <summary>
/// Scripts, which come over the network, say themselves what is made of a text. With a delegate that would be code at any address, with a
/// file a way past its guard.
/// </summary>
sealed class DataOnly : DefaultContractResolver
{
    static readonly HashSet<Type> plain =
    [
        typeof(object), typeof(string), typeof(decimal), typeof(DateTime), typeof(DateTimeOffset), typeof(TimeSpan), typeof(Guid),
        typeof(Uri), typeof(Version), typeof(Nullable<>), typeof(KeyValuePair<,>),
    ];

    public DataOnly() => IgnoreSerializableInterface = true;

    protected override JsonContract CreateContract(Type type) =>
        IsData(type) ? base.CreateContract(type) : throw new JsonSerializationException($"a text can't become a {type.Name}");

    static bool IsData(Type type)
    {
        if (type.IsArray || type.IsEnum) return true; // its items are asked about themselves
        if (type.IsSubclassOf(typeof(Delegate)) || type.IsPointer || type == typeof(nint) || type == typeof(nuint)) return false;
        if (type.IsPrimitive || plain.Contains(type.IsGenericType ? type.GetGenericTypeDefinition() : type)) return true;
        string space = type.Namespace ?? "";
        return space == "System.Numerics" || space.StartsWith("System.Collections", StringComparison.Ordinal)
            || !(space + ".").StartsWith("System.", StringComparison.Ordinal) && !space.StartsWith("Microsoft.", StringComparison.Ordinal);
    }
}

/// <summary>Lua tables: a list when its keys are 1, 2, 3 and so on, else an object. What is no data becomes null.</summary>
sealed class ScriptValues : JsonConverter<LuaHandle>
{
    public override bool CanRead => false;

    public override void WriteJson(JsonWriter writer, LuaHandle? value, JsonSerializer serializer)
    {
        if (value is not LuaTable table)
        {
            writer.WriteNull();
            return;
        }
        Dictionary<object, object?> entries = table.As<Dictionary<object, object?>>();
        if (entries.Count > 0 && Enumerable.Range(1, entries.Count).All(i => entries.ContainsKey(i)))
            serializer.Serialize(writer, Enumerable.Range(1, entries.Count).Select(i => entries[i]));
        else serializer.Serialize(writer, entries);
        foreach (LuaHandle inner in entries.Values.OfType<LuaHandle>()) inner.Release();
    }

    public override LuaHandle ReadJson(JsonReader reader, Type type, LuaHandle? value, bool hasValue, JsonSerializer serializer) =>
        throw new NotSupportedException();
}

/// <summary>An engine object that is asked for is written with its fields; one that it names, by its name.</summary>
sealed class Assets : JsonConverter<EngineObject>
{
    public override bool CanRead => false;

    public override void WriteJson(JsonWriter writer, EngineObject? value, JsonSerializer serializer)
    {
        if (writer.Path.Length > 0 || value == null)
        {
            writer.WriteValue(value != null ? value.Name : null);
            return;
        }
        writer.WriteStartObject();
        foreach (FieldInfo field in value.GetType().GetFields(BindingFlags.Public | BindingFlags.Instance))
        {
            writer.WritePropertyName(field.Name);
            serializer.Serialize(writer, field.GetValue(value));
        }
        writer.WriteEndObject();
    }

    public override EngineObject ReadJson(JsonReader reader, Type type, EngineObject? value, bool hasValue, JsonSerializer serializer) =>
        throw new NotSupportedException();
}
