using System.Globalization;
using Newtonsoft.Json;

namespace Ostra.Base;

public enum JsonModule
{
    Compact,
    Indented,
}

/// <summary>Any object as JSON and back, in one spelling on every machine.</summary>
public static class Json
{
    public static string Write(object? value, JsonModule form = JsonModule.Indented)
    {
        if (form is not (JsonModule.Compact or JsonModule.Indented)) Log.Error($"不支持的 Json 库:{form} {JsonModule.Indented}");
        using StringWriter text = new(CultureInfo.InvariantCulture) { NewLine = "\n" };
        using JsonTextWriter writer = new(text);
        writer.Formatting = form == JsonModule.Compact ? Formatting.None : Formatting.Indented;
        JsonSerializer.CreateDefault().Serialize(writer, value);
        return text.ToString();
    }

    public static T? Read<T>(string text) => JsonConvert.DeserializeObject<T>(text);
}
