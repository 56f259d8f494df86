namespace Engine;

public enum TextAlignment : byte
{
    UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter, LowerRight,
}

/// <summary>How a text is set into a rectangle. All lengths are in the units of the element that shows it.</summary>
public record struct TextSettings()
{
    /// <summary>None for the standard one.</summary>
    public Font? Font;
    public float FontSize = 14;
    public FontStyle Style;
    public Color Color = Color.White;
    public TextAlignment Alignment;
    public float LineSpacing = 1;

    /// <summary>Whether tags count: b, i, color=, size=, and quad for a place kept free.</summary>
    public bool RichText = true;

    /// <summary>Lines break at the rectangle's width.</summary>
    public bool Wrap = true;

    /// <summary>Lines that find no room in the rectangle's height are shown all the same; the first one always is.</summary>
    public bool Overflow;

    /// <summary>The largest font size from <see cref="MinSize"/> to <see cref="MaxSize"/> with which the whole text fits.</summary>
    public bool BestFit;
    public float MinSize = 10, MaxSize = 40;

    public Vector2 Size;
    public Vector2 Pivot = new(0.5f);

    /// <summary>Pixels of the screen for one unit: how finely glyphs are drawn. It changes no place and no length.</summary>
    public float Sharpness = 1;
}

/// <summary>Where a character of the source text stands: its left end, the upper end of its line, its width.</summary>
/// <param name="Caret">Where the caret stands while one types before it: at its left end, unless letters run from right to left.</param>
public readonly record struct TextCharacter(float X, float Top, float Width, float Caret);

/// <param name="Start">The first character in the source text.</param>
public readonly record struct TextLine(int Start, int End, float Top, float Height, float Width);
