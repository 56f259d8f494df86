using System.ComponentModel;
using System.Globalization;
using System.Reflection;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Newtonsoft.Json.Serialization;
using Scripting;
using Scripting.Replacement;

namespace Ostra.Base;

/// <summary>
/// Between JSON and data: plain values, collections, and the game's own records with the members that scripts see, too. Scripts, which
/// come over the network, say themselves what is made of a text. With a delegate that would be code at any address, with a file a way past
/// its guard.
/// </summary>
[Replaceable(false), Browsable(false)] // scripts have Json
public static class JsonData
{
    static readonly Assembly engine = typeof(EngineObject).Assembly;

    static readonly JsonSerializerSettings settings = new()
    {
        ContractResolver = new DataOnly(),
        ObjectCreationHandling = ObjectCreationHandling.Replace,
        MetadataPropertyHandling = MetadataPropertyHandling.Ignore,
    };

    static readonly JsonSerializer writing = JsonSerializer.Create(settings);

    /// <summary>What is no data becomes null.</summary>
    public static string Write(object? value, Formatting form)
    {
        using StringWriter text = new(CultureInfo.InvariantCulture) { NewLine = "\n" };
        using ShallowWriter writer = new(text);
        writer.Formatting = form;
        writing.Serialize(writer, value);
        return text.ToString();
    }

    public static T? Read<T>(string text) => JsonConvert.DeserializeObject<T>(text, settings);

    /// <summary>Gives a record the values of its members anew.</summary>
    public static void Fill(object record, string text) => JsonConvert.PopulateObject(text, record, settings);

    /// <summary>Writes no deeper than readers read. An error on its way out of much more needs more stack than there is.</summary>
    [Replaceable(false)]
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

    [Replaceable(false)]
    sealed class DataOnly : DefaultContractResolver
    {
        static readonly HashSet<Type> plain =
        [
            typeof(object), typeof(string), typeof(decimal), typeof(DateTime), typeof(DateTimeOffset), typeof(TimeSpan), typeof(Guid),
            typeof(Uri), typeof(Version), typeof(Nullable<>), typeof(KeyValuePair<,>),
        ];

        public DataOnly() => IgnoreSerializableInterface = true;

        protected override JsonContract CreateContract(Type type)
        {
            NoData? other = type.IsAssignableTo(typeof(LuaHandle)) ? new ScriptValues()
                : type.IsAssignableTo(typeof(EngineObject)) ? new Assets()
                : IsData(type) ? null : new NoData();
            return other is null ? base.CreateContract(type) : new JsonObjectContract(type) { Converter = other };
        }

        protected override JsonObjectContract CreateObjectContract(Type type)
        {
            JsonObjectContract contract = base.CreateObjectContract(type);
            if (contract.DefaultCreatorNonPublic) contract.DefaultCreator = null;
            return contract;
        }

        protected override List<MemberInfo> GetSerializableMembers(Type type) => [.. base.GetSerializableMembers(type).Where(IsSeen)];

        protected override JsonProperty CreateProperty(MemberInfo member, MemberSerialization serialization)
        {
            JsonProperty property = base.CreateProperty(member, serialization);
            if (member is not PropertyInfo { GetMethod: var read, SetMethod: var write }) return property;
            property.Readable &= read is not null && IsSeen(read);
            property.Writable &= write is null || IsSeen(write);
            return property;
        }

        static bool IsData(Type type)
        {
            if (type.IsArray || type.IsEnum) return true; // its items are asked about themselves
            if (type.IsSubclassOf(typeof(Delegate)) || type.IsPointer || type == typeof(nint) || type == typeof(nuint)) return false;
            if (type.IsPrimitive || plain.Contains(type.IsGenericType ? type.GetGenericTypeDefinition() : type)) return true;
            string space = type.Namespace ?? "";
            return space is "System.Numerics" or "System.Linq" || space.StartsWith("System.Collections", StringComparison.Ordinal)
                || type.IsAssignableTo(typeof(JToken)) || (type.Assembly == engine || IsOfTheGame(type.Assembly)) && IsSeen(type);
        }
    }

    /// <summary>Whether it is made for this engine, as no library is.</summary>
    public static bool IsOfTheGame(Assembly assembly) =>
        Array.Exists(assembly.GetReferencedAssemblies(), static used => used.FullName == engine.FullName);

    static bool IsSeen(MemberInfo member) => !member.IsDefined(typeof(BrowsableAttribute), false);

    [Replaceable(false)]
    class NoData : JsonConverter
    {
        public override bool CanConvert(Type type) => true;
        public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer) => writer.WriteNull();

        public override object? ReadJson(JsonReader reader, Type type, object? value, JsonSerializer serializer) =>
            reader.TokenType == JsonToken.Null ? null : throw new JsonSerializationException($"a text can't become a {type.Name}");
    }

    /// <summary>Lua tables: a list when its keys are 1, 2, 3 and so on, else an object.</summary>
    [Replaceable(false)]
    sealed class ScriptValues : NoData
    {
        public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer)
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
    }

    /// <summary>An engine object that is asked for is written with its fields; one that it names, by its name.</summary>
    [Replaceable(false)]
    sealed class Assets : NoData
    {
        public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer)
        {
            EngineObject? asset = value as EngineObject;
            if (writer.Path.Length > 0 || asset == null)
            {
                writer.WriteValue(asset != null ? asset.Name : null);
                return;
            }
            writer.WriteStartObject();
            foreach (FieldInfo field in asset.GetType().GetFields(BindingFlags.Public | BindingFlags.Instance).Where(IsSeen))
            {
                writer.WritePropertyName(field.Name);
                serializer.Serialize(writer, field.GetValue(asset));
            }
            writer.WriteEndObject();
        }
    }
}
