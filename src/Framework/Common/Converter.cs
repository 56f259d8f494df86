using System.Globalization;
using Newtonsoft.Json;
using Newtonsoft.Json.Converters;

namespace Ostra.Base;

/// <summary>How configuration files are read: nothing in them is taken for a type marker or, unasked, for a date.</summary>
public static class Converter
{
    public static readonly JsonSerializerSettings Settings = new()
    {
        MetadataPropertyHandling = MetadataPropertyHandling.Ignore,
        DateParseHandling = DateParseHandling.None,
        Converters = { new IsoDateTimeConverter { DateTimeStyles = DateTimeStyles.AssumeUniversal } },
    };
}
