using SkiaSharp;

namespace Engine;

/// <summary>Moving pictures as content brings them: an animated WebP or GIF. Sound goes with them from a source of its own.</summary>
public sealed class VideoClip : EngineObject
{
    readonly ReadOnlyMemory<byte> file;
    readonly float[] ends; // of each picture, in seconds

    /// <param name="file">The bytes, which must not change afterwards.</param>
    /// <exception cref="InvalidDataException">Says what is wrong with them.</exception>
    public VideoClip(ReadOnlyMemory<byte> file, string name = "")
    {
        (Name, this.file) = (name, file);
        using SKCodec codec = Open();
        (Width, Height) = (codec.Info.Width, codec.Info.Height);
        SKCodecFrameInfo[] frames = codec.FrameInfo;
        if (frames.Length < 2) throw new InvalidDataException("a single picture, no moving ones");
        ends = new float[frames.Length];
        int milliseconds = 0;
        for (int i = 0; i < ends.Length; i++) ends[i] = (milliseconds += Math.Max(frames[i].Duration, 10)) / 1000f;
    }

    public int Width { get; }
    public int Height { get; }
    /// <summary>In seconds.</summary>
    public float Length => ends[^1];

    internal SKCodec Open()
    {
        using SKData data = SKData.CreateCopy(file.Span);
        return SKCodec.Create(data) ?? throw new InvalidDataException("neither a WebP nor a GIF");
    }

    internal int PictureAt(double time)
    {
        int found = Array.BinarySearch(ends, (float)time);
        return Math.Min(found < 0 ? ~found : found + 1, ends.Length - 1);
    }
}
