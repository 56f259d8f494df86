/*
 * Draws the sample pictures for the gallery's control and display pages: a two-tone diamond, a
 * compass band and two plain rectangles. Run names and sizes each picture, and Diamond and Band do
 * the drawing that takes more than a fill.
 */
namespace Ostra.Player.Art;

/// <summary>What the gallery's pages of controls and displays show.</summary>
sealed class ControlPictures : Generator
{
    const int Marks = 24;
    static readonly string[] winds = ["N", "NE", "E", "SE", "S", "SW", "W", "NW"];

    public override void Run(GeneratorOutput output)
    {
        output.Picture("gallery/controls/shape.png", 300, 300, static canvas =>
        {
            // The larger, darker diamond goes first, so that the smaller one leaves it showing as
            // a rim.
            Diamond(canvas, 148, new(0xff7a4fd0));
            Diamond(canvas, 118, new(0xff9a6cf0));
        });
        output.Picture("gallery/displays/band.png", 1200, 80, Band);
        output.Picture("gallery/displays/arm.png", 8, 40, static canvas => canvas.Clear(SKColors.White));
        output.Picture("gallery/displays/dot.png", 12, 12, static canvas => canvas.Clear(Palette.Gold));
    }

    static void Diamond(SKCanvas canvas, float size, SKColor color)
    {
        using SKPaint paint = new() { Color = color, IsAntialias = true };
        using SKPathBuilder builder = new();
        builder.MoveTo(150 - size, 150);
        foreach ((float x, float y) in ((float, float)[])[(150, 150 - size), (150 + size, 150), (150, 150 + size)]) builder.LineTo(x, y);
        builder.Close();
        using SKPath path = builder.Detach();
        canvas.DrawPath(path, paint);
    }

    /// <summary>The points of the compass, north at both ends.</summary>
    static void Band(SKCanvas canvas)
    {
        using SKPaint paint = new() { Color = SKColors.White, IsAntialias = true };
        for (int i = 0; i <= Marks; i++)
        {
            // Mark 0 is centred on x = 0 and mark 24 on 1200, so half of each falls outside and
            // the two ends join.
            float x = i * 1200f / Marks;
            bool named = i % 3 == 0;
            canvas.DrawRect(x - 2, named ? 56 : 64, 4, named ? 24 : 16, paint);
            // Every third mark has a name: i = 9 gives winds[3], SE, and i = 24 gives 8 % 8 = 0, N
            // again.
            if (named) Letters(canvas, SKColors.White, 4, winds[i / 3 % winds.Length], x, 42, 26);
        }
    }
}
