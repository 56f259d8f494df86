using System.Text.Json;
using System.Text.Json.Serialization;

namespace SnarvelMiniGame;

/// <summary>Public fields as JSON, under their own names.</summary>
static class JsonText
{
    static readonly JsonSerializerOptions options = new()
    {
        IncludeFields = true,
        IgnoreReadOnlyProperties = true,
        Converters = { new Vectors(), new Rotations() },
    };

    public static string Of(object? value) => JsonSerializer.Serialize(value, options);
    public static T? Parse<T>(string text) => JsonSerializer.Deserialize<T>(text, options);

    /// <summary>An object with a number for each axis.</summary>
    sealed class Vectors : JsonConverter<Vector3>
    {
        public override Vector3 Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions _) => Numbers(ref reader).AsVector3();

        public override void Write(Utf8JsonWriter writer, Vector3 v, JsonSerializerOptions _) => JsonText.Write(writer, v, null);
    }

    sealed class Rotations : JsonConverter<Quaternion>
    {
        public override Quaternion Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions _) =>
            Numbers(ref reader).AsQuaternion();

        public override void Write(Utf8JsonWriter writer, Quaternion q, JsonSerializerOptions _) =>
            JsonText.Write(writer, new(q.X, q.Y, q.Z), q.W);
    }

    static Vector4 Numbers(ref Utf8JsonReader reader)
    {
        if (reader.TokenType != JsonTokenType.StartObject) throw new JsonException("an object with x, y and z is expected");
        Vector4 v = default;
        while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
        {
            int axis = reader.GetString() switch { "x" => 0, "y" => 1, "z" => 2, "w" => 3, _ => -1 };
            reader.Read();
            if (axis < 0) reader.Skip();
            else v[axis] = reader.GetSingle();
        }
        return v;
    }

    static void Write(Utf8JsonWriter writer, Vector3 v, float? w)
    {
        writer.WriteStartObject();
        writer.WriteNumber("x", v.X);
        writer.WriteNumber("y", v.Y);
        writer.WriteNumber("z", v.Z);
        if (w != null) writer.WriteNumber("w", w.Value);
        writer.WriteEndObject();
    }
}
