namespace Engine;

/// <summary>Which face shows a character.</summary>
readonly record struct FoundGlyph(FontFace Face, int Glyph, float Advance);

/// <summary>
/// A font's own face in one style, and behind it those of the system that had a character which it lacked.
/// What was found for a character is kept for good.
/// </summary>
sealed class FontFallback(FontFace first, FontStyle style)
{
    readonly List<FontFace> faces = [first];
    readonly Dictionary<int, FoundGlyph> known = [];

    public FontFace First => first;

    public FoundGlyph Find(int codePoint)
    {
        if (!known.TryGetValue(codePoint, out FoundGlyph found)) known[codePoint] = found = Search(codePoint);
        return found;
    }

    FoundGlyph Search(int codePoint)
    {
        foreach (FontFace face in faces)
            if (face.GlyphOf(codePoint) is > 0 and int glyph) return new(face, glyph, face.ShapeOf(glyph).Advance);
        if (SystemFonts.Current.Find(codePoint, FontFace.ToSkia(style)) is { } typeface)
        {
            FontFace face = FontFace.Of(typeface, style);
            if (face.GlyphOf(codePoint) is > 0 and int glyph)
            {
                faces.Add(face);
                return new(face, glyph, face.ShapeOf(glyph).Advance);
            }
        }
        return new(first, 0, first.ShapeOf(0).Advance); // the box for what no font has
    }
}
