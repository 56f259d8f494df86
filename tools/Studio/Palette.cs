using SkiaSharp;

namespace ContentBuilder;

/// <summary>The colours that all pictures of the game are mixed from. docs/look.md shows them and says what each is for.</summary>
public static class Palette
{
    // outlines and letters
    public static readonly SKColor Ink = Of("2b202e"), Plum = Of("3a2a4d"), Mauve = Of("7a6a8c");
    // paper, what can be touched, what is won
    public static readonly SKColor Cream = Of("fff4e0"), Gold = Of("ffc84a"), Amber = Of("e8a52c");
    // friend, foe, and what grows
    public static readonly SKColor Blue = Of("2f7df0"), Red = Of("e03e3a"), Green = Of("5fb838");
    // materials
    public static readonly SKColor Steel = Of("c4d0e0"), Stone = Of("8a90a4"), Wood = Of("b0743f"), Earth = Of("a4683a"), Cave = Of("4d3638"),
        Skin = Of("f2be94"), Bone = Of("f3e6c8");
    // the day's sky, and the evening's from above to the horizon
    public static readonly SKColor Day = Of("4caef2"), Night = Of("1b1a3c"), Dusk = Of("4a2f66"), Rose = Of("b55d6c"), Apricot = Of("f6b072");

    static SKColor Of(string hex) => SKColor.Parse(hex);
}
