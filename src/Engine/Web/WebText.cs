using System.Text;

namespace Engine;

/// <summary>Turns response bodies into text.</summary>
public static class WebText
{
    public static string Decode(byte[] data, string? contentType)
    {
        Encoding encoding = EncodingOf(contentType);
        int mark = encoding.Preamble.Length > 0 && data.AsSpan().StartsWith(encoding.Preamble) ? encoding.Preamble.Length : 0;
        return encoding.GetString(data, mark, data.Length - mark);
    }

    /// <summary>The encoding that a content type names by its charset; UTF-8 when it names none, or one that nobody knows.</summary>
    public static Encoding EncodingOf(string? contentType)
    {
        int charset = contentType?.IndexOf("charset", StringComparison.OrdinalIgnoreCase) ?? -1;
        int equals = charset < 0 ? -1 : contentType!.IndexOf('=', charset);
        if (equals < 0) return Encoding.UTF8;

        string name = contentType![(equals + 1)..].Split(';')[0].Trim().Trim('\'', '"').Trim();
        try
        {
            return CodePagesEncodingProvider.Instance.GetEncoding(name) ?? Encoding.GetEncoding(name);
        }
        catch (ArgumentException e)
        {
            Log.Warning($"Unsupported encoding '{name}': {e.Message}");
            return Encoding.UTF8;
        }
    }
}
