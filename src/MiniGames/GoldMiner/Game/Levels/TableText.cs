using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Olmeth;

/// <summary>The game's tables and levels as JSON, each public field under its own name.</summary>
static class TableText
{
    static readonly JsonSerializerOptions options = new() { IncludeFields = true, Converters = { new Floats() } };

    public static string Write<T>(T table) => JsonSerializer.Serialize(table, options);

    /// <exception cref="InvalidDataException">The text is something else.</exception>
    public static T Read<T>(string text)
    {
        try { return JsonSerializer.Deserialize<T>(text, options) ?? throw new InvalidDataException("there is nothing in it"); }
        catch (JsonException e) { throw new InvalidDataException(e.Message, e); }
    }

    /// <summary>Whole numbers of these fields are written with a fraction, too: 1.0.</summary>
    internal sealed class Floats : JsonConverter<float>
    {
        public override float Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions _) => reader.GetSingle();

        public override void Write(Utf8JsonWriter writer, float value, JsonSerializerOptions _)
        {
            string text = value.ToString(CultureInfo.InvariantCulture);
            writer.WriteRawValue(text.AsSpan().ContainsAnyExcept("-0123456789") ? text : text + ".0");
        }
    }
}
