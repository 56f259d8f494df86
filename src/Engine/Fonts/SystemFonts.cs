using SkiaSharp;

namespace Engine;

/// <summary>
/// The fonts of this machine. Where the system names no plain one, its search for characters isn't trusted either: the first family that
/// has a letter is taken.
/// </summary>
class SystemFonts
{
    // Characters that several languages share are drawn the simplified Chinese way.
    static readonly string[] language = ["zh-CN"];

    SKTypeface?[]? families;
    bool told;

    public static SystemFonts Current { get; internal set; } = new();

    /// <summary>A family by its name; the plain one for an empty name, or for one that isn't here.</summary>
    public SKTypeface Open(string family, SKFontStyle style)
    {
        if (family.Length > 0 && SKFontManager.Default.MatchFamily(family, style) is { } own) return own;
        if (Named(style) is { } named) return named;
        if (LookThrough('a', style) is { } first) return first;
        if (!told) Log.Error("no font was found on this machine: no text can be seen");
        told = true;
        return SKTypeface.Empty;
    }

    /// <summary>A font with a character that others lack.</summary>
    public SKTypeface? Find(int codePoint, SKFontStyle style) =>
        Named(style) is null ? LookThrough(codePoint, style) : SKFontManager.Default.MatchCharacter(null, style, language, codePoint);

    /// <summary>The font that the system itself takes for plain text.</summary>
    protected virtual SKTypeface? Named(SKFontStyle style)
    {
        SKTypeface plain = SKTypeface.Default;
        return plain.GlyphCount == 0 ? null : SKFontManager.Default.MatchFamily(plain.FamilyName, style) ?? plain;
    }

    protected virtual string[] Families => [.. SKFontManager.Default.FontFamilies];

    SKTypeface? LookThrough(int codePoint, SKFontStyle style)
    {
        string[] names = Families;
        families ??= new SKTypeface?[names.Length];
        for (int i = 0; i < families.Length; i++)
        {
            if ((families[i] ??= SKFontManager.Default.MatchFamily(names[i])) is not { } family) continue;
            using SKFont font = new(family);
            if (font.ContainsGlyph(codePoint)) return SKFontManager.Default.MatchFamily(names[i], style) ?? family;
        }
        return null;
    }
}
