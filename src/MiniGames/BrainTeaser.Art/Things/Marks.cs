/*
 * Saves small pictures of marks, cards and tools through one painter. Run holds the drawings; the
 * two judged cards share Frame, which takes a colour and a sign, and the plain card's path is the
 * constant Card.
 */
namespace ryxTessolin.Art;

/// <summary>What riddles of lines, cuts and differences are played with.</summary>
sealed class Marks : Generator
{
    public override void Run(GeneratorOutput output)
    {
        RiddlePainter painter = new(output, "casualgame/tessolin/things/");
        painter.Save("bubble", 100, 100, static c =>
        {
            c.DrawCircle(50, 50, 44, Fill(new SKColor(0xc8, 0xec, 0xff).WithAlpha(90)));
            c.DrawCircle(50, 50, 44, Line(SKColors.White.WithAlpha(220), 5));
            Stroke(c, SKColors.White, 7, "M24 42 Q28 24 46 20 M72 66 v1");
        });
        painter.Save("cloth", 240, 190, static c =>
        {
            // One path for both the fill and the clip: the stripes run past the edges and are cut
            // off exactly where the cloth ends.
            const string cloth = "M20 60 Q70 20 120 36 Q180 10 222 44 Q206 90 224 140 Q170 176 120 158 Q60 182 18 146 Q36 100 20 60 Z";
            Outlined(c, 5, static c => Solid(c, Palette.Gold, cloth, 10));
            Within(c, cloth, () => Stroke(c, Palette.Cream, 10, "M70 0 V200 M120 0 V200 M170 0 V200 M0 76 H240 M0 122 H240"));
        });
        painter.Save("card", 240, 260, static c => Outlined(c, 4, static c => Solid(c, Palette.Cream, Card, 7)));
        // This picture is 30 larger each way than the card's. Centred on the card, the frame's
        // inner edge, 20.5 from the border, stays 4.5 clear of it.
        painter.Save("card-right", 270, 290, static c => Frame(c, Palette.Green, "M206 40 L222 56 L250 22"));
        painter.Save("card-wrong", 270, 290, static c => Frame(c, Palette.Red, "M212 24 L246 58 M246 24 L212 58"));
        painter.Save("knob", 56, 56, static c =>
        {
            Outlined(c, 4, static c => c.DrawCircle(28, 28, 20, Fill(Palette.Gold)));
            c.DrawCircle(23, 22, 7, Fill(Lighter(Palette.Gold, 0.6f)));
        });
        painter.Save("ring", 130, 130, static c =>
        {
            // Two lines on one circle, 16 wide and then 9, leave 3.5 of ink on either side of the
            // gold and the hole open.
            c.DrawCircle(65, 65, 54, Line(Palette.Ink, 16));
            c.DrawCircle(65, 65, 54, Line(Palette.Gold, 9));
        });
        // as long as a cut's line is by itself
        painter.Save("cut", 24, 540, static c =>
        {
            c.DrawRoundRect(4, 0, 16, 540, 4, 4, Fill(Palette.Plum.WithAlpha(150)));
            c.DrawRoundRect(8, 0, 8, 540, 4, 4, Fill(SKColors.White));
        });
        // The pivot is at the tip: 0.38 of 90 and 0.03 of 300 from below give about (34, 291), and
        // the blade ends at (34, 290).
        painter.Save("knife", 90, 300, static c => Outlined(c, 4, static c =>
        {
            Solid(c, Palette.Steel, "M28 116 H64 C68 190 62 250 34 290 C28 250 28 180 28 116 Z", 6);
            Solid(c, Palette.Wood, "M30 12 C30 4 62 4 62 12 V116 H30 Z", 6);
        }), "0.38 0.03");
    }

    const string Card = "M30 10 H210 Q230 10 230 30 V230 Q230 250 210 250 H30 Q10 250 10 230 V30 Q10 10 30 10 Z";

    /// <summary>
    /// The mark is given in the picture's coordinates and has to fit in the disc of radius 34
    /// around (230, 40).
    /// </summary>
    static void Frame(SKCanvas c, SKColor color, string mark)
    {
        c.DrawRoundRect(14, 14, 242, 262, 30, 30, Line(color, 13));
        c.DrawCircle(230, 40, 34, Fill(color));
        Stroke(c, SKColors.White, 10, mark);
    }
}
