using SkiaSharp;

namespace Engine;

[Flags]
public enum FontStyle : byte { Normal = 0, Bold = 1, Italic = 2, BoldItalic = 3 }

/// <summary>
/// What texts are written in: a family of the system, or a font file of the content. Characters that it lacks come from
/// whichever system font has them, so that any text can be shown in any font.
/// </summary>
public sealed class Font : DataAsset
{
    static Font? standard;
    readonly FontFallback?[] styles = new FontFallback?[4];

    /// <summary>The system's name of the family; empty for its plain one.</summary>
    [Authored] public string Family { get; private set; } = "";

    /// <summary>A TrueType or OpenType file, instead of a family.</summary>
    [Authored] byte[]? file;

    /// <summary>The system's plain font.</summary>
    public static Font Standard => standard != null ? standard : standard = new Font { Name = "Standard" };

    public static Font FromFamily(string family) => new() { Name = family, Family = family };
    public static Font FromFile(byte[] file, string name = "") => new() { Name = name, file = file };

    /// <summary>How far a character moves the next one, in the unit of the size.</summary>
    public float GetAdvance(char character, float size, FontStyle style = FontStyle.Normal) => In(style).Find(character).Advance * size;

    /// <summary>From the top of a line of text to the top of the next one.</summary>
    public float GetLineHeight(float size) => In(FontStyle.Normal).First.LineHeight * size;

    internal FontFallback In(FontStyle style) => styles[(int)style] ??= new FontFallback(OpenFace(style), style);

    FontFace OpenFace(FontStyle style)
    {
        if (file is null) return FontFace.Of(SystemFonts.Current.Open(Family, FontFace.ToSkia(style)), style);
        using SKData data = SKData.CreateCopy(file);
        if (SKTypeface.FromData(data) is { } typeface) return FontFace.Of(typeface, style);
        Log.Error($"font '{Name}' is no TrueType or OpenType file: the standard font stands in");
        return Standard.In(style).First;
    }
}
