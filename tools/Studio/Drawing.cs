using System.IO.Hashing;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace ContentBuilder;

/// <summary>
/// What a picture shows, noted stroke by stroke. That takes a hundredth of the time in which it is painted, so it tells quickly whether
/// it has to be.
/// </summary>
/// <remarks>All that makes a file of the strokes stands here: the text of this file counts, too, when they are compared.</remarks>
/// <param name="room">How far is painted beyond each edge.</param>
/// <param name="grows">Whether the picture becomes larger there, by as much as it needs.</param>
sealed class Drawing(int width, int height, int room, bool grows, Action<SKCanvas> draw) : IDisposable
{
    static readonly string brushes = $"{SkiaSharpVersion.Native} {typeof(SKCanvas).Module.ModuleVersionId} {OwnText()}";

    readonly SKPicture strokes = Note(draw);

    public void Dispose() => strokes.Dispose();

    static SKPicture Note(Action<SKCanvas> draw)
    {
        using SKPictureRecorder recorder = new();
        draw(recorder.BeginRecording(SKRect.Create(-4096, -4096, 8192, 8192)));
        return recorder.EndRecording();
    }

    static string OwnText()
    {
        using StreamReader text = new(typeof(Drawing).Assembly.GetManifestResourceStream("Drawing.cs")!);
        return text.ReadToEnd();
    }

    /// <summary>Another one whenever the painted picture could be another.</summary>
    public long Stamp()
    {
        using SKData all = strokes.Serialize();
        string whole = $"{XxHash3.HashToUInt64(all.AsSpan())} {width} {height} {room} {grows} {brushes}";
        return (long)XxHash3.HashToUInt64(MemoryMarshal.AsBytes(whole.AsSpan()));
    }

    /// <returns>A PNG file, and by how much the picture grew at each edge: more than there was room for where something is cut.</returns>
    public (byte[] File, SKRectI Added) Paint()
    {
        using SKSurface surface =
            SKSurface.Create(new SKImageInfo(width + 2 * room, height + 2 * room, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.Translate(room, room);
        surface.Canvas.DrawPicture(strokes);
        SKRectI added = grows ? Beyond(surface) : default;
        using SKImage image =
            surface.Snapshot(new(room - added.Left, room - added.Top, room + width + added.Right, room + height + added.Bottom));
        using SKData data = image.Encode(SKEncodedImageFormat.Png, 100);
        return (data.ToArray(), added);
    }

    /// <summary>How many texels are needed beyond each edge, the last one of which is clear.</summary>
    SKRectI Beyond(SKSurface surface)
    {
        const byte faint = 12;
        using SKPixmap pixels = surface.PeekPixels();
        ReadOnlySpan<byte> texels = pixels.GetPixelSpan();
        int wide = pixels.Width, high = pixels.Height, left = wide, top = high, right = -1, bottom = -1;
        for (int y = 0; y < high; y++)
            for (int x = 0; x < wide; x++)
            {
                if (texels[y * pixels.RowBytes + x * 4 + 3] <= faint) continue;
                (left, top, right, bottom) = (Math.Min(left, x), Math.Min(top, y), Math.Max(right, x), y);
            }
        return new(Needed(left), Needed(top), Needed(wide - 1 - right), Needed(high - 1 - bottom));

        int Needed(int clear) => Math.Max(0, room + 1 - clear);
    }
}
