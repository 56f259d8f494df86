using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Morvane;

public static partial class Utility
{
    /// <summary>Objects as JSON: their public fields under their own names, in one line.</summary>
    public static class Serialization
    {
        const string TypeMember = "$type";

        static readonly JsonSerializerOptions options = new()
        {
            IncludeFields = true, IgnoreReadOnlyProperties = true, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
            Converters = { new Olmeth.TableText.Floats() },
        };

        /// <summary>The types that are written with their names, and the only ones that are made of such texts.</summary>
        static readonly Dictionary<string, Type> named = new() { ["TextMap"] = typeof(Dictionary<string, string>) };

        public static string Serialize_Json_ContentOnly(object? value) => JsonSerializer.Serialize(value, options);

        /// <exception cref="JsonException">The text isn't sound.</exception>
        public static T? Deserialize_Json_ContentOnly<T>(string text) => JsonSerializer.Deserialize<T>(text.TrimStart('\uFEFF'), options);

        /// <summary>With the name of its type as the first member.</summary>
        public static string Serialize_Json(object value)
        {
            string name = named.FirstOrDefault(n => n.Value == value.GetType()).Key
                ?? throw new MorvaneFrameworkException($"{value.GetType().Name} isn't written with its name");
            JsonObject node = JsonSerializer.SerializeToNode(value, options)!.AsObject();
            node.Insert(0, TypeMember, name);
            return node.ToJsonString(options);
        }

        /// <summary>Files of earlier versions have longer names for the one type that was ever written.</summary>
        /// <exception cref="JsonException">The text isn't sound, or no object.</exception>
        public static object? Deserialize_Json(string text)
        {
            if (JsonNode.Parse(text.TrimStart('\uFEFF')) is not JsonObject node) throw new JsonException("an object is expected");
            string name = node[TypeMember]?.GetValue<string>() ?? "";
            node.Remove(TypeMember);
            return node.Deserialize(named.GetValueOrDefault(name, typeof(Dictionary<string, string>)), options);
        }

        public static byte[] Serialize_Binary(object value) => Encoding.UTF8.GetBytes(Serialize_Json(value));
        public static object? Deserialize_Binary(byte[] bytes) => Deserialize_Json(Encoding.UTF8.GetString(bytes));
    }
}
