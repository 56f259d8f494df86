using System.Globalization;
using System.Runtime.InteropServices;
using HarfBuzzSharp;
using SkiaSharp;

namespace Engine;

/// <summary>Size and place of a glyph for a font size of 1, with y upwards from the baseline.</summary>
readonly record struct GlyphShape(float Advance, float MinX, float MinY, float MaxX, float MaxY)
{
    public bool Empty => MaxX <= MinX || MaxY <= MinY;
}

/// <summary>What stands for one character after shaping; -1 where an earlier character shows it with its own.</summary>
/// <param name="Own">Whether readers take such a one for a letter of its own, unlike a mark.</param>
readonly record struct ShapedLetter(int Glyph, float Advance, bool Own = false);

/// <summary>
/// One typeface: measures its glyphs, draws them, and shapes scripts whose letters join or change places. Letters that join into
/// several glyphs become one picture here, a composite, so that every character has one glyph at most.
/// </summary>
sealed class FontFace
{
    const float Unit = 1024; // the size at which shapes are measured
    const int FirstComposite = 1 << 16;
    const int MaxRuns = 4096;
    const int MaxComposites = 20_000; // of all faces: people can pile up marks in endless ways

    static readonly Dictionary<(nint, FontStyle), FontFace> all = [];

    readonly SKTypeface typeface;
    readonly SKFont font;
    readonly Dictionary<int, GlyphShape> shapes = [];
    readonly Dictionary<int, (ushort Glyph, Vector2 Offset)[]> composites = [];
    readonly Dictionary<string, int> compositeNames = [];
    readonly Dictionary<string, ShapedLetter[]> runs = []; // emptied when it holds MaxRuns words
    HarfBuzzSharp.Font? shaper;

    FontFace(SKTypeface typeface, FontStyle style)
    {
        this.typeface = typeface;
        Id = all.Count;
        // A style that the typeface doesn't have is made from its plain one.
        font = new SKFont(typeface, Unit)
        {
            Subpixel = true, LinearMetrics = true, Hinting = SKFontHinting.None, Edging = SKFontEdging.Antialias,
            Embolden = style.HasFlag(FontStyle.Bold) && typeface.FontWeight < 600,
            SkewX = style.HasFlag(FontStyle.Italic) && typeface.FontSlant == SKFontStyleSlant.Upright ? -0.25f : 0,
        };
        SKFontMetrics m = font.Metrics;
        (Ascent, Descent) = m.Descent > m.Ascent ? (-m.Ascent / Unit, m.Descent / Unit) : (0.8f, 0.2f); // an empty typeface has none
        LineHeight = Ascent + Descent + m.Leading / Unit;
    }

    static int composed, numbers;

    /// <summary>Rises when composites were forgotten: texts made before that have to choose their glyphs anew.</summary>
    public static int Generation { get; private set; }

    /// <summary>Forgets all composites when there are too many. Called between two texts, since a text needs its own.</summary>
    public static void Trim()
    {
        if (composed < MaxComposites) return;
        foreach (FontFace face in all.Values)
        {
            foreach (int glyph in face.composites.Keys) face.shapes.Remove(glyph);
            face.composites.Clear();
            face.compositeNames.Clear();
            face.runs.Clear();
        }
        composed = 0;
        Generation++;
    }

    public static FontFace Of(SKTypeface typeface, FontStyle style)
    {
        if (!all.TryGetValue((typeface.Handle, style), out FontFace? face)) all[(typeface.Handle, style)] = face = new(typeface, style);
        return face;
    }

    public static SKFontStyle ToSkia(FontStyle style) => style switch
    {
        FontStyle.Bold => SKFontStyle.Bold,
        FontStyle.Italic => SKFontStyle.Italic,
        FontStyle.BoldItalic => SKFontStyle.BoldItalic,
        _ => SKFontStyle.Normal,
    };

    public int Id { get; }
    public float Ascent { get; }
    public float Descent { get; }
    public float LineHeight { get; }

    /// <summary>0 if the face has none.</summary>
    public int GlyphOf(int codePoint) => font.GetGlyph(codePoint);

    public GlyphShape ShapeOf(int glyph)
    {
        if (shapes.TryGetValue(glyph, out GlyphShape shape)) return shape;
        if (glyph < FirstComposite) shape = Measure((ushort)glyph);
        else
            foreach ((ushort part, Vector2 offset) in composites[glyph])
            {
                GlyphShape s = ShapeOf(part);
                if (s.Empty) continue;
                s = new(0, s.MinX + offset.X, s.MinY + offset.Y, s.MaxX + offset.X, s.MaxY + offset.Y);
                shape = shape.Empty ? s : new(0, MathF.Min(shape.MinX, s.MinX), MathF.Min(shape.MinY, s.MinY),
                    MathF.Max(shape.MaxX, s.MaxX), MathF.Max(shape.MaxY, s.MaxY));
            }
        return shapes[glyph] = shape;
    }

    GlyphShape Measure(ushort glyph)
    {
        Span<ushort> glyphs = [glyph];
        Span<float> widths = [0];
        Span<SKRect> bounds = [default];
        font.GetGlyphWidths(glyphs, widths, bounds);
        SKRect b = bounds[0];
        return new(widths[0] / Unit, b.Left / Unit, -b.Bottom / Unit, b.Right / Unit, -b.Top / Unit);
    }

    /// <summary>Draws a glyph in white with its origin at a point of the canvas, whose y points down.</summary>
    public void Draw(SKCanvas canvas, int glyph, float size, Vector2 origin, SKPaint paint)
    {
        font.Size = size;
        if (glyph < FirstComposite) DrawOne((ushort)glyph, default);
        else foreach ((ushort part, Vector2 offset) in composites[glyph]) DrawOne(part, offset * size);
        font.Size = Unit;

        void DrawOne(ushort one, Vector2 offset)
        {
            using SKTextBlobBuilder builder = new();
            builder.AddRun([one], font, new SKPoint(origin.X + offset.X, origin.Y - offset.Y));
            using SKTextBlob? blob = builder.Build();
            if (blob is not null) canvas.DrawText(blob, 0, 0, paint);
        }
    }

    /// <summary>The glyphs of a word whose letters depend on each other and on those beside it, one entry a character.</summary>
    public ShapedLetter[] Shape(ReadOnlySpan<char> text, int start, int end, bool toTheLeft)
    {
        const int Beside = 3;
        int from = start, to = end, length = end - start;
        while (from > 0 && start - from < Beside && Scripts.NeedsShaping(text[from - 1])) from--;
        while (to < text.Length && to - end < Beside && Scripts.NeedsShaping(text[to])) to++;
        Span<char> key = to - from < 256 ? stackalloc char[to - from + 1] : new char[to - from + 1];
        key[0] = (char)((start - from) * 16 + (to - end) * 2 + (toTheLeft ? 1 : 0));
        text[from..to].CopyTo(key[1..]);
        Dictionary<string, ShapedLetter[]>.AlternateLookup<ReadOnlySpan<char>> lookup = runs.GetAlternateLookup<ReadOnlySpan<char>>();
        if (lookup.TryGetValue(key, out ShapedLetter[]? letters)) return letters;
        if (runs.Count >= MaxRuns) runs.Clear();

        shaper ??= CreateShaper();
        using HarfBuzzSharp.Buffer buffer = new();
        buffer.AddUtf16(text[from..to], start - from, length);
        buffer.GuessSegmentProperties();
        buffer.Direction = toTheLeft ? HarfBuzzSharp.Direction.RightToLeft : HarfBuzzSharp.Direction.LeftToRight;
        shaper.Shape(buffer);

        letters = new ShapedLetter[length];
        Array.Fill(letters, new(-1, 0));
        ReadOnlySpan<GlyphInfo> infos = buffer.GetGlyphInfoSpan();
        ReadOnlySpan<GlyphPosition> positions = buffer.GetGlyphPositionSpan();
        List<(ushort, Vector2)> parts = [];
        for (int i = 0; i < infos.Length;)
        {
            uint cluster = infos[i].Cluster;
            float pen = 0;
            parts.Clear();
            for (; i < infos.Length && infos[i].Cluster == cluster; i++)
            {
                GlyphPosition p = positions[i];
                parts.Add(((ushort)infos[i].Codepoint, new(pen + p.XOffset / Unit, p.YOffset / Unit)));
                pen += p.XAdvance / Unit;
            }
            letters[cluster - (start - from)] = new(parts is [(var only, { X: 0, Y: 0 })] ? only : Compose(parts), pen);
        }
        for (int i = 0; i < length; i += StringInfo.GetNextTextElementLength(text[(start + i)..end]))
            if (letters[i].Glyph < 0) letters[i] = letters[i] with { Own = true };
        return lookup[key] = letters;
    }

    int Compose(List<(ushort Glyph, Vector2 Offset)> parts)
    {
        string name = string.Join(';', parts);
        if (!compositeNames.TryGetValue(name, out int glyph))
        {
            compositeNames[name] = glyph = FirstComposite + numbers++; // no number comes twice: the atlas knows them
            composites[glyph] = [.. parts];
            composed++;
        }
        return glyph;
    }

    HarfBuzzSharp.Font CreateShaper()
    {
        using SKStreamAsset stream = typeface.OpenStream(out int index);
        nint file = Marshal.AllocHGlobal(stream.Length); // for as long as the process lives, like the face
        int length = stream.Read(file, stream.Length);
        using Blob blob = new(file, length, MemoryMode.ReadOnly);
        using Face face = new(blob, index);
        HarfBuzzSharp.Font result = new(face);
        result.SetFunctionsOpenType();
        result.SetScale((int)Unit, (int)Unit);
        return result;
    }
}
