using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Sets a text into a rectangle: chooses a font for every character, breaks lines, aligns them, and gives the corners to draw.
/// It needs no graphics device. The same text with the same settings costs nothing the second time.
/// </summary>
public sealed class TextGenerator
{
    enum Kind : byte
    {
        Tag,    // part of a tag: takes no room
        Break,  // ends its line
        Space,
        Drawn,
        Joined, // shown by the character before it, as marks are
        Quad,
    }

    struct Letter
    {
        public Kind Kind;
        public int Run, Glyph;
        public FontFace? Face;
        public float Advance; // for a font size of 1
    }

    readonly List<TextRun> runs = [], openTags = [];
    readonly List<TextLine> lines = [];
    readonly List<Vertex> vertices = [];
    Letter[] letters = [];
    TextCharacter[] characters = new TextCharacter[1];
    int shown; // lines that are drawn
    string source = "";
    TextSettings settings;
    FontFace first = null!;
    int atlasVersion = -1;

    string collected = "\0"; // what the letters were made of
    (Font?, FontStyle, float, bool) collectedAs;

    /// <summary>
    /// Four for each drawn character: upper left, upper right, lower right, lower left; none for tags and white space. A character that
    /// another one shows with its own, as marks are, has four in one point. Last come four in the point where the next character would start.
    /// </summary>
    public ReadOnlySpan<Vertex> Vertices => CollectionsMarshal.AsSpan(vertices);

    /// <summary>One for each character of the source text, tags included, and one for its end.</summary>
    public ReadOnlySpan<TextCharacter> Characters => characters.AsSpan(0, source.Length + 1);

    /// <summary>The lines that are shown.</summary>
    public ReadOnlySpan<TextLine> Lines => CollectionsMarshal.AsSpan(lines)[..shown];

    /// <summary>The font size that best fit has chosen, or the wished one.</summary>
    public float FontSize { get; private set; }

    /// <summary>Whether <see cref="Generate"/> would do anything.</summary>
    public bool IsCurrent(string text, in TextSettings wanted) =>
        atlasVersion == World.Current.Glyphs.Version && text == source && wanted == settings;

    public void Generate(string text, in TextSettings wanted)
    {
        if (IsCurrent(text, wanted)) return;
        settings = wanted;
        source = text;
        Collect(text, wanted);
        FontSize = wanted.BestFit ? FindBestSize() : wanted.FontSize;
        float scale = FontSize / wanted.FontSize;
        float height = BreakLines(wanted, scale, wanted.Wrap ? wanted.Size.X : float.PositiveInfinity);
        shown = lines.Count;
        if (!wanted.Overflow)
            while (shown > 1 && height > wanted.Size.Y + 0.01f) height -= lines[--shown].Height;
        Place(scale, height);
        GlyphAtlas atlas = World.Current.Glyphs;
        atlasVersion = -1;
        for (int attempt = 0; attempt < 4 && atlasVersion != atlas.Version; attempt++) // a full atlas moves what was drawn before
        {
            atlasVersion = atlas.Version;
            Draw(scale, atlas);
        }
    }

    /// <summary>The width of the longest line if none is broken.</summary>
    public float GetPreferredWidth(string text, in TextSettings wanted)
    {
        Measure(text, wanted, float.PositiveInfinity);
        float width = 0;
        foreach (TextLine line in lines) width = MathF.Max(width, line.Width);
        return width;
    }

    /// <summary>The height of all lines, broken at the width of the settings where they wrap.</summary>
    public float GetPreferredHeight(string text, in TextSettings wanted) =>
        Measure(text, wanted, wanted.Wrap ? wanted.Size.X : float.PositiveInfinity);

    float Measure(string text, in TextSettings wanted, float width)
    {
        atlasVersion = -1; // the lines no longer fit what was generated
        Collect(text, wanted);
        return BreakLines(wanted, 1, width);
    }

    // ---- which glyphs ----

    void Collect(string text, in TextSettings s)
    {
        var with = (s.Font, s.Style, s.FontSize, s.RichText);
        if (collected == text && collectedAs == with) return;
        (collected, collectedAs) = (text, with);

        if (letters.Length < text.Length)
        {
            letters = new Letter[Math.Max(text.Length, letters.Length * 2)];
            characters = new TextCharacter[letters.Length + 1];
        }
        Array.Clear(letters, 0, text.Length);
        RichText.Split(text, s.FontSize, s.Style, s.RichText, runs, openTags);
        Font font = s.Font != null ? s.Font : Font.Standard;
        first = font.In(s.Style).First;
        for (int r = 0; r < runs.Count; r++)
        {
            TextRun run = runs[r];
            if (run.QuadWidth > 0)
                letters[run.Start] = new() { Kind = Kind.Quad, Run = r, Advance = run.QuadWidth };
            else
                CollectRun(text, r, font.In(run.Style));
        }
    }

    void CollectRun(string text, int r, FontFallback font)
    {
        TextRun run = runs[r];
        for (int i = run.Start; i < run.End;)
        {
            char c = text[i];
            if (c < ' ' || Scripts.IsSpace(c))
            {
                Kind kind = c switch { '\n' => Kind.Break, '\r' => Kind.Tag, _ => Kind.Space };
                float advance = kind != Kind.Space ? 0 : c == '\t' ? font.Find(' ').Advance * 4 : font.Find(c == '\u00a0' ? ' ' : c).Advance;
                letters[i++] = new() { Kind = kind, Run = r, Advance = advance };
            }
            else if (Scripts.NeedsShaping(c) || i + 1 < run.End && Scripts.JoinsPrevious(text[i + 1]))
            {
                int end = i + 1;
                while (end < run.End && Scripts.NeedsShaping(text[end])) end++;
                int codePoint = char.IsHighSurrogate(c) && i + 1 < run.End && char.IsLowSurrogate(text[i + 1]) ? char.ConvertToUtf32(c, text[i + 1]) : c;
                FontFace face = font.Find(codePoint).Face;
                ShapedLetter[] shaped = face.ShapeRun(text.AsSpan(i, end - i));
                foreach (ShapedLetter l in shaped)
                    letters[i++] = new() { Kind = l.Glyph < 0 ? Kind.Joined : Kind.Drawn, Run = r, Glyph = l.Glyph, Face = face, Advance = l.Advance };
            }
            else
            {
                FoundGlyph found = font.Find(c);
                letters[i++] = new() { Kind = Kind.Drawn, Run = r, Glyph = found.Glyph, Face = found.Face, Advance = found.Advance };
            }
        }
    }

    // ---- which lines ----

    float FindBestSize()
    {
        int low = (int)MathF.Ceiling(settings.MinSize), high = (int)settings.MaxSize;
        while (low < high)
        {
            int middle = (low + high + 1) / 2;
            if (Fits(middle)) low = middle;
            else high = middle - 1;
        }
        return low;

        bool Fits(float size)
        {
            float height = BreakLines(settings, size / settings.FontSize, settings.Wrap ? settings.Size.X : float.PositiveInfinity);
            if (height > settings.Size.Y + 0.01f) return false;
            foreach (TextLine line in lines)
                if (line.Width > settings.Size.X + 0.01f) return false;
            return true;
        }
    }

    float WidthOf(in Letter l, float scale) => l.Advance * runs[l.Run].Size * scale;

    /// <summary>Fills <see cref="lines"/>, tops not yet set; returns the height of all.</summary>
    float BreakLines(in TextSettings s, float scale, float width)
    {
        lines.Clear();
        string text = collected;
        float spacing = s.LineSpacing, plain = s.FontSize;
        int start = 0, cut = 0;                     // cut: where the line can be broken, if after its start
        float pen = 0, filled = 0, filledAtCut = 0; // filled: up to the last character that is no space
        float total = 0;
        for (int i = 0; i < text.Length; i++)
        {
            ref Letter l = ref letters[i];
            switch (l.Kind)
            {
                case Kind.Tag or Kind.Joined:
                    continue;
                case Kind.Break:
                    End(i + 1, filled);
                    continue;
                case Kind.Space:
                    pen += WidthOf(l, scale);
                    if (text[i] != '\u00a0') (cut, filledAtCut) = (i + 1, filled);
                    continue;
            }
            if (i > start && Scripts.CanBreakBefore(text, i) && cut != i) (cut, filledAtCut) = (i, filled);
            float w = WidthOf(l, scale);
            if (pen + w > width + 0.01f && filled > 0)
            {
                if (cut > start && filledAtCut > 0) End(cut, filledAtCut);
                else End(i, filled);
                i = start - 1;
                continue;
            }
            pen += w;
            filled = pen;
        }
        End(text.Length, filled);
        return total;

        void End(int end, float lineWidth)
        {
            float size = 0;
            for (int i = start; i < end; i++)
                if (letters[i].Kind is not (Kind.Tag or Kind.Joined)) size = MathF.Max(size, runs[letters[i].Run].Size);
            if (size == 0) size = plain;
            float height = size * scale * first.LineHeight * (lines.Count == 0 ? 1 : spacing);
            lines.Add(new(start, end, 0, height, lineWidth));
            total += height;
            start = cut = end;
            pen = filled = filledAtCut = 0;
        }
    }

    // ---- where ----

    void Place(float scale, float height)
    {
        Vector2 corner = -settings.Pivot * settings.Size;
        float top = corner.Y + settings.Size.Y - (settings.Size.Y - height) * ((int)settings.Alignment / 3 * 0.5f);
        float along = (int)settings.Alignment % 3 * 0.5f, x = 0;
        for (int n = 0; n < lines.Count; n++)
        {
            TextLine line = lines[n] = lines[n] with { Top = top };
            x = corner.X + (settings.Size.X - line.Width) * along;
            for (int i = line.Start; i < line.End; i++)
            {
                float width = letters[i].Kind is Kind.Tag or Kind.Break ? 0 : WidthOf(letters[i], scale);
                characters[i] = new(x, top, width);
                x += width;
            }
            if (n < lines.Count - 1) top -= line.Height;
        }
        characters[source.Length] = new(x, top, 0);
    }

    void Draw(float scale, GlyphAtlas atlas)
    {
        vertices.Clear();
        float pixel = 1 / settings.Sharpness;
        uint plain = settings.Color.ToBytes();
        foreach (TextLine line in Lines)
        {
            // Lines that are set closer or wider keep their letters at the lower end.
            float baseline = line.Top - line.Height + first.Descent * LetterSize(line, scale);
            float y = MathF.Round(baseline / pixel) * pixel;
            for (int i = line.Start; i < line.End; i++)
            {
                Letter l = letters[i];
                if (l.Kind < Kind.Drawn) continue;
                TextRun run = runs[l.Run];
                uint color = run.Color is { } c ? c.WithAlpha(c.A * settings.Color.A).ToBytes() : plain;
                float size = run.Size * scale, x = characters[i].X;
                if (l.Kind == Kind.Joined) AddPoint(vertices.Count > 0 ? vertices[^2].Position : new(x, y, 0), color);
                else if (l.Kind == Kind.Quad)
                {
                    float low = baseline - size * first.Descent / first.LineHeight;
                    AddQuad(new(x, low, size * run.QuadWidth, size), new(atlas.White, default), color);
                }
                else
                {
                    float raster = GlyphAtlas.RasterSize(size * settings.Sharpness), unit = size / raster;
                    float place = x / pixel;
                    AtlasGlyph glyph = atlas.Get(l.Face!, l.Glyph, raster, ref place);
                    AddQuad(new(new Vector2(place * pixel, y) + glyph.Box.Min * unit, glyph.Box.Size * unit), glyph.UV, color);
                }
            }
        }
        TextCharacter end = characters[source.Length];
        AddPoint(new(end.X, end.Top, 0), plain);
    }

    float LetterSize(in TextLine line, float scale) =>
        line.Height / first.LineHeight / (line.Start == 0 ? 1 : settings.LineSpacing is > 0 and var s ? s : 1);

    void AddQuad(Rect area, Rect uv, uint color)
    {
        vertices.Add(new(new(area.MinX, area.MaxY, 0), color, new(uv.MinX, uv.MaxY)));
        vertices.Add(new(new(area.MaxX, area.MaxY, 0), color, uv.Max));
        vertices.Add(new(new(area.MaxX, area.MinY, 0), color, new(uv.MaxX, uv.MinY)));
        vertices.Add(new(new(area.MinX, area.MinY, 0), color, uv.Min));
    }

    void AddPoint(Vector3 at, uint color)
    {
        for (int i = 0; i < 4; i++) vertices.Add(new(at, color, default));
    }
}
