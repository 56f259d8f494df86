/*
 * Draws a long shelf and a crown through one painter.
 */
namespace ryxTessolin.Art;

/// <summary>What rooms need so that nobody hovers in them.</summary>
sealed class Furniture : Generator
{
    public override void Run(GeneratorOutput output)
    {
        RiddlePainter painter = new(output, "casualgame/tessolin/things/");
        // The pivot is counted from below: 0.8 of 60 is 48, which is 4 under the board's upper
        // edge, close to where things would stand.
        painter.Save("long-shelf", 740, 60, static c => Outlined(c, 4, static c => Solid(c, Palette.Wood, "M8 8 H732 V42 H8 Z", 7)), "0.5 0.8");
        painter.Save("crown", 160, 110, static c => Outlined(c, 4, static c =>
        {
            Solid(c, Palette.Gold, "M18 98 L8 24 L46 54 L80 8 L114 54 L152 24 L142 98 C110 106 50 106 18 98 Z", 7);
            c.DrawCircle(80, 78, 9, Fill(Palette.Red));
        }), "0.5 0.1");
    }
}
