/*
 * Gathers name-value pairs and files through chained calls, then turns them into one request body
 * and the content type that describes it. The Post of WebRequest that takes a form calls Encode
 * for both. Encoding leaves the two lists as they are.
 */
using System.Text;

namespace Engine;

/// <summary>The fields and files of a form, in order. Without files it is sent URL-encoded, with them in parts.</summary>
public sealed class WebForm
{
    readonly List<(string Name, byte[] Data, string FileName, string ContentType)> files = [];
    readonly List<KeyValuePair<string, string>> fields = [];

    public WebForm Add(string name, string value)
    {
        fields.Add(new(name, value));
        return this;
    }

    public WebForm AddFile(string name, byte[] data, string fileName, string contentType = "application/octet-stream")
    {
        files.Add((name, data, fileName, contentType));
        return this;
    }

    internal (byte[] Body, string ContentType) Encode()
    {
        using HttpContent content = files.Count == 0 ? new FormUrlEncodedContent(fields) : Parts();
        // Both come from the same content, as the type of a form in parts names the boundary that
        // separates them in the body.
        return (content.ReadAsByteArrayAsync().GetAwaiter().GetResult(), content.Headers.ContentType!.ToString());
    }

    MultipartContent Parts()
    {
        // By default part headers are written as Latin-1, which would lose other characters in
        // names.
        MultipartContent parts = new("form-data") { HeaderEncodingSelector = static (_, _) => Encoding.UTF8 };
        // Fields precede files, however the calls were mixed.
        foreach ((string name, string value) in fields) Add(new StringContent(value), $"name=\"{Escape(name)}\"");
        foreach ((string name, byte[] data, string fileName, string contentType) in files)
        {
            ByteArrayContent part = new(data);
            part.Headers.TryAddWithoutValidation("Content-Type", contentType);
            // A file called a"b gives filename="a%22b", so the quote can't end the value early.
            Add(part, $"name=\"{Escape(name)}\"; filename=\"{Escape(fileName)}\"");
        }
        return parts;

        void Add(HttpContent part, string names)
        {
            part.Headers.TryAddWithoutValidation("Content-Disposition", "form-data; " + names);
            parts.Add(part);
        }
    }

    /// <summary>Names are sent as browsers do: as they are, but for what would end them.</summary>
    static string Escape(string name) => name.Replace("\"", "%22").Replace("\r", "%0D").Replace("\n", "%0A");
}
