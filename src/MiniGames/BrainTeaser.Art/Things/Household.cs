/*
 * Draws household things through one painter, each on a canvas of its own size. The ink goes
 * around what is drawn inside Outlined; seams and strands follow outside it and get none.
 */
namespace ryxTessolin.Art;

/// <summary>What stands and lies about in several riddles.</summary>
sealed class Household : Generator
{
    public override void Run(GeneratorOutput output)
    {
        RiddlePainter painter = new(output, "casualgame/tessolin/things/");
        painter.Save("pillow", 180, 130, static c =>
        {
            Outlined(c, 4, static c => Solid(c, Palette.Rose, "M14 18 Q90 34 166 18 Q152 64 166 112 Q90 98 14 112 Q28 64 14 18 Z", 9));
            Stroke(c, Palette.Cream, 5, "M56 40 V90 M90 44 V88 M124 40 V90");
        });
        painter.Save("shelf", 220, 50, static c => Outlined(c, 4, static c => Solid(c, Palette.Wood, "M8 8 H212 V30 H8 Z", 5)));
        painter.Save("long-shelf", 740, 60, static c => Outlined(c, 4, static c => Solid(c, Palette.Wood, "M8 8 H732 V42 H8 Z", 7)), "0.5 0.8");
        // Board gets the canvas size once more, so both pairs of numbers must change together.
        painter.Save("board", 190, 44, static c => Falling.Board(c, 190, 44, Palette.Wood));
        painter.Save("long-board", 340, 44, static c => Falling.Board(c, 340, 44, new(0xd8, 0x9c, 0x5c)));
        // The path is built around x 0 with the band's lower edge near y 0; At moves it to (75,
        // 92) in the picture.
        painter.Save("crown", 150, 100, static c => At(c, 75, 92, 1, static c => Outlined(c, 4, static c =>
        {
            Solid(c, Palette.Gold, "M-56 0 L-66 -66 L-32 -38 L0 -80 L32 -38 L66 -66 L56 0 C30 8 -30 8 -56 0 Z", 6);
            foreach (int at in (int[])[-34, 0, 34]) c.DrawCircle(at, -16, 7, Fill(at == 0 ? Palette.Red : Palette.Blue));
        })));
        painter.Save("wool", 156, 156, static c =>
        {
            SKColor wool = new(0xd8, 0x6c, 0x9c);
            Outlined(c, 4, c => Solid(c, wool, "M6 78 a72 72 0 1 0 144 0 a72 72 0 1 0 -144 0 Z", 9));
            // Nothing clips the strands, so their ends must stay inside the ball, which has radius
            // 72 around (78, 78): the furthest, (92, 146), is about 69 away.
            Stroke(c, Darker(wool, 0.74f), 5, "M20 50 Q80 20 136 62 M12 76 Q80 44 144 84 M16 106 Q76 74 136 112 M44 138 Q84 108 116 134 M40 26 Q20 80 52 140 M84 12 Q60 70 92 146");
            Stroke(c, Lighter(wool, 0.4f), 4, "M28 44 Q80 12 128 50 M30 92 Q80 62 138 98");
        });
    }
}
