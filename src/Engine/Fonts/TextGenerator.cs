using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;
using HarfBuzzSharp;

namespace Engine;

/// <summary>
/// Sets a text into a rectangle: chooses a font for every character, breaks lines, puts words that run from right to left in their order,
/// aligns, and gives the corners to draw. It needs no graphics device. The same text with the same settings costs nothing the second time.
/// </summary>
public sealed class TextGenerator
{
    enum Kind : byte
    {
        Tag, // part of a tag, or an invisible sign: takes no room
        Break, // ends its line
        Space,
        Drawn,
        Joined, // shown by the character before it, as marks are
        Quad,
    }

    struct Letter
    {
        public Kind Kind;
        public byte Level, Paragraph; // how deep in words of the other direction, see Bidi; the level of the whole paragraph
        public bool Own; // joined to the one before, but a letter of its own to readers
        public int Run, Glyph;
        public FontFace? Face;
        public float Advance; // for a font size of 1
        public float Origin; // where its glyph stands
    }

    readonly List<TextRun> runs = [], openTags = [];
    readonly List<TextLine> lines = [];
    readonly List<Vertex> vertices = [];
    Letter[] letters = [];
    char[] visible = []; // the text without its tags, one character for a quad
    int[] places = []; // of these in the source text
    int visibleCount;
    bool mixed; // whether some letters run from right to left, or share a sign
    TextCharacter[] characters = new TextCharacter[1];
    int shown; // lines that are drawn
    string source = "";
    TextSettings settings;
    FontFace first = null!;
    int atlasVersion = -1;

    string collected = "\0"; // what the letters were made of
    (Font?, FontStyle, float, bool, int) collectedAs;

    /// <summary>
    /// Four for each drawn character: upper left, upper right, lower right, lower left; none for tags and white space. A character that
    /// another one shows with its own, as marks are, has four in one point. Last come four in the point where the next character would
    /// start.
    /// The order is that of the text, also where letters stand from right to left.
    /// </summary>
    public ReadOnlySpan<Vertex> Vertices => CollectionsMarshal.AsSpan(vertices);

    /// <summary>
    /// Which characters of a text have corners, in their order: the first one the first four, and so on. Lines that find no room have none,
    /// so there may be fewer corners in the end.
    /// </summary>
    public static void FindDrawn(string text, bool richText, List<int> characters)
    {
        characters.Clear();
        List<TextRun> runs = [];
        RichText.Split(text, 1, default, richText, runs, []);
        foreach (TextRun run in runs)
            if (run.QuadWidth > 0) characters.Add(run.Start);
            else
                for (int i = run.Start; i < run.End; i++)
                    if (Scripts.IsDrawn(text[i])) characters.Add(i);
    }

    /// <summary>The text that was generated.</summary>
    public string Text => source;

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
        FontFace.Trim();
        (Font?, FontStyle, float, bool, int) with = (s.Font, s.Style, s.FontSize, s.RichText, FontFace.Generation);
        if (collected == text && collectedAs == with) return;
        (collected, collectedAs) = (text, with);

        if (letters.Length < text.Length)
        {
            letters = new Letter[Math.Max(text.Length, letters.Length * 2)];
            characters = new TextCharacter[letters.Length + 1];
            visible = new char[letters.Length];
            places = new int[letters.Length];
        }
        Array.Clear(letters, 0, text.Length);
        RichText.Split(text, s.FontSize, s.Style, s.RichText, runs, openTags);
        visibleCount = 0;
        for (int r = 0; r < runs.Count; r++)
        {
            TextRun run = runs[r];
            if (run.QuadWidth > 0)
            {
                letters[run.Start] = new() { Kind = Kind.Quad, Run = r, Advance = run.QuadWidth };
                Add('\ufffc', run.Start);
            }
            else
                for (int i = run.Start; i < run.End; i++)
                {
                    letters[i].Run = r;
                    Add(text[i], i);
                }
        }
        mixed = Bidi.IsNeeded(visible.AsSpan(0, visibleCount));
        if (mixed) FindLevels(text.Length);
        Font font = s.Font != null ? s.Font : Font.Standard;
        first = font.In(s.Style).First;
        for (int i = 0; i < visibleCount;) i = CollectFrom(i, font);

        void Add(char c, int place)
        {
            visible[visibleCount] = c;
            places[visibleCount++] = place;
        }
    }

    void FindLevels(int length)
    {
        byte paragraph = 0;
        for (int start = 0, end; start < visibleCount; start = end)
        {
            int found = Array.IndexOf(visible, '\n', start, visibleCount - start);
            end = found < 0 ? visibleCount : found + 1;
            string text = new(visible, start, end - start);
            paragraph = Bidi.BaseLevel(text);
            byte[] levels = Bidi.FindLevels(text, paragraph);
            for (int i = start; i < end; i++) (letters[places[i]].Level, letters[places[i]].Paragraph) = (levels[i - start], paragraph);
        }
        byte level = letters[places[0]].Paragraph;
        paragraph = level;
        for (int i = 0, next = 0; i < length; i++)
            if (next < visibleCount && places[next] == i)
            {
                (level, paragraph) = (letters[i].Level, letters[i].Paragraph);
                next++;
            }
            else (letters[i].Level, letters[i].Paragraph) = (level, paragraph); // tags stand where the character before them ends
    }

    /// <summary>
    /// Chooses the glyph of a visible character, or those of a word whose letters depend on each other. Returns what comes next.
    /// </summary>
    int CollectFrom(int i, Font font)
    {
        char c = visible[i];
        ref Letter l = ref letters[places[i]];
        if (l.Kind == Kind.Quad) return i + 1;
        if (c < ' ' || Scripts.IsSpace(c))
        {
            FontFallback faces = font.In(runs[l.Run].Style);
            l.Kind = c switch { '\n' => Kind.Break, '\r' => Kind.Tag, _ => Kind.Space };
            l.Advance = l.Kind != Kind.Space ? 0 : c == '\t' ? faces.Find(' ').Advance * 4 : faces.Find(c == '\u00a0' ? ' ' : c).Advance;
            return i + 1;
        }
        if (Scripts.IsInvisible(c)) return i + 1;
        if (!IsShaped(i))
        {
            FoundGlyph found = font.In(runs[l.Run].Style).Find((l.Level & 1) == 0 ? c : Bidi.Mirror(c));
            (l.Kind, l.Glyph, l.Face, l.Advance) = (Kind.Drawn, found.Glyph, found.Face, found.Advance);
            return i + 1;
        }

        int start = i;
        byte level = l.Level;
        (FontFace face, Script script) = FaceOf(i, font, out i);
        while (i < visibleCount && IsShaped(i) && letters[places[i]].Level == level && FaceOf(i, font, out int next) == (face, script))
            i = next;
        ShapedLetter[] shaped = face.Shape(visible.AsSpan(0, visibleCount), start, i, (level & 1) != 0);
        for (int n = 0; n < shaped.Length; n++)
        {
            ref Letter one = ref letters[places[start + n]];
            (one.Glyph, one.Advance, one.Own) = shaped[n];
            (one.Kind, one.Face) = (one.Glyph < 0 ? Kind.Joined : Kind.Drawn, face);
            mixed |= one.Own;
        }
        return i;
    }

    bool IsShaped(int i) => Scripts.NeedsShaping(visible[i]) || i + 1 < visibleCount && Scripts.JoinsPrevious(visible[i + 1])
        && Scripts.IsDrawn(visible[i]) && letters[places[i]].Kind != Kind.Quad;

    /// <summary>What a letter is written with, its marks included: as one character, if there is one for all of it.</summary>
    (FontFace, Script) FaceOf(int i, Font font, out int end)
    {
        ReadOnlySpan<char> rest = visible.AsSpan(i, visibleCount - i);
        int length = 1, longest = StringInfo.GetNextTextElementLength(rest);
        while (length < longest && Scripts.NeedsShaping(rest[length])) length++;
        rest = rest[..length];
        end = i + length;
        uint letter = 0;
        foreach (Rune part in rest.EnumerateRunes())
            if (letter == 0) letter = (uint)part.Value;
            else if (UnicodeFunctions.Default.TryCompose(letter, (uint)part.Value, out uint both)) letter = both;
            else break;
        return (font.In(runs[letters[places[i]].Run].Style).Find((int)letter).Face, UnicodeFunctions.Default.GetScript(letter));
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
        char before = '\0'; // the last visible one
        float spacing = s.LineSpacing, plain = s.FontSize;
        int start = 0, cut = 0; // cut: where the line can be broken, if after its start
        float pen = 0, filled = 0, filledAtCut = 0; // filled: up to the last character that is no space
        float total = 0;
        for (int i = 0; i < text.Length; i++)
        {
            ref Letter l = ref letters[i];
            switch (l.Kind)
            {
                case Kind.Tag:
                    continue;
                case Kind.Joined:
                    before = text[i];
                    continue;
                case Kind.Break:
                    End(i + 1, filled);
                    continue;
                case Kind.Space:
                    pen += WidthOf(l, scale);
                    if (text[i] != '\u00a0') (cut, filledAtCut) = (i + 1, filled);
                    before = text[i];
                    continue;
            }
            if (i > start && cut != i && Scripts.CanBreakBetween(before, text[i])) (cut, filledAtCut) = (i, filled);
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
            before = text[i];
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
            before = '\0';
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
            if (mixed) x = PlaceMixed(line, scale, x);
            else
                for (int i = line.Start; i < line.End; i++)
                {
                    float width = letters[i].Kind is Kind.Tag or Kind.Break ? 0 : WidthOf(letters[i], scale);
                    letters[i].Origin = x;
                    characters[i] = new(x, top, width, x);
                    x += width;
                }
            if (n < lines.Count - 1) top -= line.Height;
        }
        characters[source.Length] = new(x, top, 0, x);
    }

    byte[] levels = [];
    int[] order = [];

    /// <summary>Places a line in which letters don't simply follow each other. Returns the place of the caret behind it.</summary>
    float PlaceMixed(in TextLine line, float scale, float left)
    {
        int count = line.End - line.Start;
        if (count == 0) return left;
        if (levels.Length < count) (levels, order) = (new byte[letters.Length], new int[letters.Length]);
        Span<Letter> here = letters.AsSpan(line.Start, count);
        Span<TextCharacter> placed = characters.AsSpan(line.Start, count);
        byte whole = here[0].Paragraph;
        bool atEnd = true; // spaces at the end of a line, or before a tabulator, belong to the paragraph
        float all = 0;
        for (int i = count - 1; i >= 0; i--)
        {
            atEnd = source[line.Start + i] == '\t' || atEnd && here[i].Kind <= Kind.Space;
            levels[i] = atEnd ? whole : here[i].Level;
            if (here[i].Kind >= Kind.Space) all += WidthOf(here[i], scale);
        }
        Bidi.Reorder(levels.AsSpan(0, count), order);

        if ((whole & 1) != 0) left -= all - line.Width; // spaces at the end hang over on that side
        float x = left, right = left + all;
        foreach (int i in order.AsSpan(0, count))
        {
            float width = here[i].Kind >= Kind.Space ? WidthOf(here[i], scale) : 0;
            here[i].Origin = x;
            placed[i] = new(x, line.Top, width, x);
            x += width;
        }
        for (int i = 0; i < count; i++) ShareWidth(i, here, placed);

        // At the border of two directions the caret stands where the outer one goes on: so every place between characters has its own.
        (float start, float end) = (whole & 1) == 0 ? (left, right) : (right, left);
        byte before = whole;
        for (int i = 0; i < count; i++)
        {
            TextCharacter c = placed[i];
            (float from, float to) = (levels[i] & 1) == 0 ? (c.X, c.X + c.Width) : (c.X + c.Width, c.X);
            placed[i] = c with { Caret = before < levels[i] ? start : from };
            (before, start) = (levels[i], to);
        }
        return end;
    }

    /// <summary>Letters that are written as one sign have equal parts of it.</summary>
    void ShareWidth(int first, Span<Letter> here, Span<TextCharacter> placed)
    {
        if (here[first].Kind != Kind.Drawn) return;
        int parts = 1, end = first + 1;
        for (; end < here.Length && here[end].Kind is Kind.Joined or Kind.Tag; end++)
            if (here[end].Own) parts++;
        if (parts == 1) return;
        float width = placed[first].Width / parts, x = placed[first].X;
        bool toTheLeft = (levels[first] & 1) != 0;
        for (int i = first, part = -1; i < end; i++)
        {
            bool own = i == first || here[i].Own;
            if (own) part++;
            int steps = toTheLeft ? parts - 1 - part : own ? part : part + 1;
            placed[i] = placed[i] with { X = x + width * steps, Width = own ? width : 0 };
        }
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
                float size = run.Size * scale, x = l.Origin;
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
