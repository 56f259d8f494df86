using System.Text;

namespace Engine;

/// <summary>A file as it is: a script, a table, any bytes.</summary>
public sealed class TextAsset(ReadOnlyMemory<byte> data) : EngineObject
{
    byte[]? bytes;

    /// <summary>The content without a copy.</summary>
    public ReadOnlyMemory<byte> Data { get; } = data;
    public byte[] Bytes => bytes ??= Data.ToArray();

    /// <summary>Read as UTF-8; a byte order mark is left out.</summary>
    public string Text => field ??= Encoding.UTF8.GetString(Data.Span.StartsWith(Encoding.UTF8.Preamble) ? Data.Span[3..] : Data.Span);

    internal override EngineObject CopyContent() => new TextAsset(Data);
}
