/*
 * Paints the miner at his winch for one step of two looping motions. Stand and Work turn a step
 * into three numbers, the crank's angle and the lift and lean of the body, and Draw paints the
 * scene from them. Inside Draw the local functions share the canvas and the hand's position, and
 * the order of their calls is the order of depth, from the far post to the hand on the crank.
 */
using static Olmeth.Art.Treasures;

namespace Olmeth.Art;

/// <summary>The miner at his winch, on two planks over the pit. The rope comes out at the middle of the lower edge.</summary>
static class Miner
{
    public const int Width = 460, Height = 330, StandSteps = 4, WorkSteps = 8;

    const float DrumX = 230, DrumY = 196, CrankLength = 36;

    static readonly SKColor beard = new(0xd8, 0x72, 0x38), wood = Palette.Wood;

    /// <summary>
    /// The crank rests at 200 degrees, where Work begins too. The lifts run 0, 1.5, 3, 1.5, so step
    /// 0 can follow step 3 without a jump.
    /// </summary>
    public static void Stand(SKCanvas c, int step) => Draw(c, 200, step switch { 1 or 3 => 1.5f, 2 => 3, _ => 0 }, 0);

    public static void Work(SKCanvas c, int step)
    {
        // Eight steps of 45 degrees close the circle. Y grows downwards, so a negative sine means
        // a high handle: at step 2, 290 degrees, it is -0.94, which lifts the body by 4.7 and
        // leaves a lean of only 0.4.
        float turn = 200 + step * 360f / WorkSteps, sin = MathF.Sin(turn * MathF.PI / 180);
        Draw(c, turn, sin * -5, 7 + sin * 7);
    }

    /// <param name="turn">Of the crank, in degrees from the right, as the clock goes.</param>
    static void Draw(SKCanvas canvas, float turn, float lift, float lean) => Outlined(canvas, 6, c =>
    {
        (float sin, float cos) = MathF.SinCos(turn * MathF.PI / 180);
        (float handX, float handY) = (DrumX - 42 + cos * CrankLength, DrumY + sin * CrankLength);
        // The far post comes before the planks and the drum, the near one after them, so that the
        // drum hangs between the two.
        Post(DrumX + 62);
        Solid(c, Darker(wood, 0.8f), "M10 288 H450 V316 Q450 322 444 322 H16 Q10 322 10 316 Z", 7); // the planks
        Stroke(c, Darker(wood, 0.55f), 3, "M120 290 V320 M340 290 V320");
        foreach (float x in (float[])[24, 134, 326, 436]) c.DrawCircle(x, 304, 3.5f, Fill(Darker(wood, 0.45f)));
        Body();
        Drum();
        Post(DrumX - 30);
        Arm();
        Stroke(c, Darker(Palette.Steel, 0.6f), 12, At($"M{DrumX - 42} {DrumY} L{handX} {handY}"));
        c.DrawCircle(DrumX - 42, DrumY, 10, Fill(Palette.Steel));
        c.DrawCircle(handX, handY, 13, Fill(Palette.Skin));

        void Post(float x)
        {
            Solid(c, wood, At($"M{x - 10} {DrumY - 26} Q{x} {DrumY - 34} {x + 10} {DrumY - 26} L{x + 20} 290 H{x - 20} Z"), 5);
            c.DrawCircle(x, DrumY, 6, Fill(Darker(wood, 0.5f)));
        }

        void Drum()
        {
            Solid(c, Darker(Palette.Bone, 0.8f), At($"M{DrumX - 24} {DrumY - 30} H{DrumX + 56} V{DrumY + 30} H{DrumX - 24} Z"), 8);
            for (int i = 0; i < 6; i++) // the rope's windings wander while it turns
            {
                // Within a turn the shift grows from 0 to just under 4, then falls back: at 200
                // degrees it is 2.2.
                float x = DrumX - 16 + i * 13 + (turn % 360) / 360 * 4;
                Stroke(c, Darker(Palette.Bone, 0.62f), 3.5f, At($"M{x} {DrumY - 29} Q{x + 6} {DrumY} {x} {DrumY + 29}"));
            }
            Stroke(c, Darker(Palette.Bone, 0.8f), 9, At($"M{DrumX} {DrumY + 20} V292"));
        }

        void Body()
        {
            c.Save();
            foreach (float x in (float[])[84, 122]) // boots
            {
                c.DrawLine(x, 246, x, 270, Line(Darker(Palette.Blue, 0.62f), 26));
                Solid(c, new(0x5c, 0x3a, 0x2e), At($"M{x - 17} 266 H{x + 12} Q{x + 32} 270 {x + 30} 288 H{x - 17} Z"), 4);
            }
            // From here on lift and lean move trunk and head; the boots are painted already and
            // stay on the planks.
            c.Translate(0, -lift);
            c.RotateDegrees(lean, 103, 250);
            Solid(c, Palette.Blue, "M64 196 C64 160 142 160 144 196 L146 248 Q104 268 62 248 Z", 8);
            Shape(c, Palette.Cream, "M66 190 C68 164 140 164 142 190 L132 192 L126 214 H82 L76 192 Z");
            Stroke(c, Darker(Palette.Blue, 0.8f), 9, "M80 176 L86 214 M128 176 L122 214");
            c.DrawCircle(86, 214, 5, Fill(Palette.Steel));
            c.DrawCircle(122, 214, 5, Fill(Palette.Steel));
            Head();
            c.Restore();
        }

        void Head()
        {
            c.DrawOval(106, 128, 46, 44, Fill(Palette.Skin));
            Solid(c, beard, "M62 124 C56 176 92 198 116 192 C146 190 160 164 152 128 C146 142 136 140 126 138 C116 134 106 134 98 140 C86 144 74 140 62 124 Z", 8);
            c.DrawOval(142, 130, 13, 11, Fill(Darker(Palette.Skin, 0.9f)));
            Stroke(c, Darker(beard, 0.72f), 5, "M116 156 Q128 164 140 154");
            c.DrawOval(118, 116, 5, 7.5f, Fill(Palette.Ink));
            c.DrawOval(141, 115, 4.4f, 7, Fill(Palette.Ink));
            Solid(c, Darker(Palette.Stone, 0.88f), "M56 104 C54 58 82 46 106 46 C136 46 158 62 156 100 L172 104 Q174 112 166 112 H58 Q52 112 56 104 Z", 8);
            Solid(c, Palette.Steel, "M126 62 H150 Q156 76 150 90 H126 Z", 4);
            c.DrawOval(151, 76, 9, 14, Fill(Palette.Cream));
        }

        // Painted outside the body's transform, because the hand must meet the crank. The shoulder
        // therefore follows lift and lean by its own sum: a lean of 14 moves it from 124 to about
        // 137.
        void Arm()
        {
            (float sinLean, float cosLean) = MathF.SinCos(lean * MathF.PI / 180);
            (float x, float y) = (124 + sinLean * 56 - 20 * (1 - cosLean), 194 - lift);
            (float elbowX, float elbowY) = ((x + handX) / 2 - 4, (y + handY) / 2 + 20);
            Stroke(c, Darker(Palette.Cream, 0.9f), 21, At($"M{x} {y} Q{elbowX} {elbowY} {handX} {handY}"));
        }
    });
}
