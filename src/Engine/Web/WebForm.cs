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
        return (content.ReadAsByteArrayAsync().GetAwaiter().GetResult(), content.Headers.ContentType!.ToString());
    }

    MultipartFormDataContent Parts()
    {
        MultipartFormDataContent parts = [];
        foreach ((string name, string value) in fields) parts.Add(new StringContent(value), name);
        foreach ((string name, byte[] data, string fileName, string contentType) in files)
        {
            ByteArrayContent part = new(data);
            part.Headers.TryAddWithoutValidation("Content-Type", contentType);
            parts.Add(part, name, fileName);
        }
        return parts;
    }
}
