using Newtonsoft.Json;

namespace Ostra.Base;

public enum JsonModule
{
    Compact,
    Indented,
}

/// <summary>Any data as JSON and back, in one spelling on every machine.</summary>
public static class Json
{
    public static string Write(object? value, JsonModule form = JsonModule.Indented)
    {
        if (form is not (JsonModule.Compact or JsonModule.Indented)) Log.Error($"不支持的 Json 库:{form} {JsonModule.Indented}");
        return JsonData.Write(value, form == JsonModule.Compact ? Formatting.None : Formatting.Indented);
    }

    public static T? Read<T>(string text) => JsonData.Read<T>(text);
}
