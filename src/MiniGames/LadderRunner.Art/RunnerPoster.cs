/*
 * Paints the poster from back to front: sky and sea of clouds, islands, road with kerbs and coins,
 * and last the rider, so later shapes cover earlier ones and the order of calls matters. Paint
 * holds the scene and its local helpers, while Rider is handed to Outlined to get a common
 * outline. Coordinates are fixed for a picture 800 wide and 480 high, with the road running to a
 * narrow end at y 260.
 */
namespace VelkorEnter.Art;

/// <summary>The game's picture on the home screen: a rider high above the clouds.</summary>
sealed class RunnerPoster : Generator
{
    public override void Run(GeneratorOutput output) => output.Poster("ladder", Paint);

    static void Paint(SKCanvas c)
    {
        SKColor warm = new(0xff, 0xec, 0xd2), sea = new(0x9c, 0xc6, 0xf4), lilac = new(0x8f, 0x86, 0xc4);
        Down(c, new(0, 0, 800, 250), 0, 250, new(0x3d, 0x8f, 0xea), new(0x9f, 0xd4, 0xf8), warm);
        // Starts with the tone in which the sky above ends, so no seam shows at 250.
        Down(c, new(0, 250, 800, 480), 250, 480, warm, sea, new(0x6f, 0xa4, 0xe4));
        Glow(c, 610, 120, 190, new SKColor(0xff, 0xf6, 0xdc, 0xc0));
        Shape(c, Mix(new(0x9f, 0xd4, 0xf8), Palette.Mauve, 0.3f),
            "M0 252 L0 220 Q70 190 140 222 Q230 184 330 226 Q420 196 520 224 Q620 186 700 222 Q760 204 800 220 L800 252 Z");
        foreach ((float x, float y, float size) in ((float, float, float)[])[(130, 96, 60), (690, 70, 46), (420, 50, 34)])
            Cloud(c, SKColors.White.WithAlpha(230), x, y, size / 60);
        foreach ((float x, float y, float size) in ((float, float, float)[])[(60, 290, 60), (300, 276, 44), (560, 282, 50), (760, 300, 70),
            (250, 420, 90), (770, 440, 110)])
            Cloud(c, SKColors.White.WithAlpha(190), x, y, size / 60);
        Island(150, 352, 1);
        Island(668, 338, 0.8f);

        // the road leads into the distance
        Shape(c, Palette.Dusk, "M250 480 L416 262 L440 262 L640 480 L640 496 L250 496 Z");
        Shape(c, Palette.Cream, "M232 480 L414 260 L442 260 L658 480 Z");
        for (int n = 0; n < 9; n++)
        {
            // Nine red stripes per kerb, each filling the first half of its ninth. Quad takes the
            // square root of what is squared here, so the stripes end up equally high, about 12
            // units, and the second runs from y 456 to 443.
            float near = n / 9f, far = (n + 0.5f) / 9f;
            // Left edge at the bottom, left edge at the far end, and width at the bottom. The
            // right kerb ends at 632 + 26 = 658, the road's own corner, so a change to the road's
            // shape has to be made here too.
            foreach ((float x, float to, float wide) in ((float, float, float)[])[(232, 414, 26), (632, 440, 26)])
                c.DrawPath(Quad(x, to, wide, near * near, far * far), Fill(Palette.Red));
        }
        // Painted after the kerbs and narrower than the cream shape, which leaves a border of
        // cream and red on both sides.
        Shape(c, lilac, "M262 480 L417 260 L439 260 L628 480 Z");
        foreach ((string place, SKColor tone) in ((string, SKColor)[])[("M300 480 L420 268 L424 268 L352 480 Z", new(0x4f, 0xd8, 0x6a)),
            ("M540 480 L432 268 L436 268 L594 480 Z", new(0x4f, 0xd8, 0x6a))]) Shape(c, tone, place);
        foreach ((float x, float y, float size) in ((float, float, float)[])[(404, 318, 8), (392, 346, 11), (377, 384, 15)])
            foreach (int side in (ReadOnlySpan<int>)[-1, 1]) Coin(430 + side * (430 - x) * 1.05f, y, size);

        Outlined(c, 9, Rider);

        static SKPath Quad(float x, float to, float wide, float near, float far)
        {
            using SKPathBuilder path = new();
            path.MoveTo(X(near, 0), Y(near));
            path.LineTo(X(far, 0), Y(far));
            path.LineTo(X(far, 1), Y(far));
            path.LineTo(X(near, 1), Y(near));
            path.Close();
            return path.Detach();

            // Here 0 is the near end and 1 the far one; side chooses the stripe's left or right
            // edge, and its width shrinks to 2 with distance.
            float X(float t, float side) => float.Lerp(x + side * wide, to + side * 2, MathF.Sqrt(t));
            static float Y(float t) => float.Lerp(480, 260, MathF.Sqrt(t));
        }

        void Coin(float x, float y, float size)
        {
            c.DrawOval(x, y, size * 0.8f, size, Fill(Palette.Amber));
            // Smaller and moved to the left, so more amber is left on the right and reads as the
            // coin's thickness.
            c.DrawOval(x - size * 0.1f, y, size * 0.6f, size * 0.8f, Fill(Palette.Gold));
        }

        void Island(float x, float y, float size)
        {
            c.Save();
            // Moving before scaling keeps x and y in picture units; the other way round, size
            // would shift the island as well.
            c.Translate(x, y);
            c.Scale(size);
            Shape(c, new(0xb5, 0x8a, 0x74), "M-92 4 L-40 60 L-8 104 L30 56 L92 4 Z");
            Shape(c, new(0x8a, 0x68, 0x78), "M-40 60 L-8 104 L30 56 L4 50 Z");
            c.DrawOval(0, 2, 96, 20, Fill(new(0x7c, 0xc9, 0x4a)));
            Shape(c, Palette.Cream, "M-44 -2 L-44 -30 L-6 -30 L-6 -2 Z");
            Shape(c, Palette.Red, "M-52 -28 L-25 -54 L2 -28 Z");
            c.DrawCircle(38, -30, 22, Fill(Palette.Green));
            Shape(c, Palette.Wood, "M34 0 L34 -14 L42 -14 L42 0 Z");
            c.Restore();
        }
    }

    /// <summary>From behind, on legs of three cubes.</summary>
    static void Rider(SKCanvas c)
    {
        // Height of the seat, from which the legs hang.
        const float top = 196;
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            c.Save();
            c.Translate(430 + side * 6, top);
            // The sign swings the right leg to the right and the left one to the left.
            c.RotateDegrees(-side * 24);
            // Cubes are 64 high at steps of 66, so a thin gap parts them.
            for (int n = 0; n < 3; n++)
            {
                c.DrawRoundRect(-15, n * 66, 30, 64, 5, 5, Fill(Palette.Gold));
                c.DrawRect(-15, n * 66 + 52, 30, 10, Fill(Palette.Amber));
                c.DrawRoundRect(-6, n * 66 + 12, 12, 30, 4, 4, Fill(Palette.Amber));
            }
            c.Restore();
            // Drawn after Restore, so the wheels stand upright. Their place is set by hand: three
            // cubes at 24 degrees end near x 517 and y 377 on the right, beside the wheel's edge
            // at 523. Another angle or number of cubes needs new numbers here.
            float wheel = 430 + side * 108;
            c.DrawRoundRect(wheel - 15, 352, 30, 62, 14, 14, Fill(Palette.Ink));
            c.DrawRoundRect(wheel - 6, 366, 12, 34, 6, 6, Fill(Palette.Red));
        }
        c.DrawOval(430, top, 34, 15, Fill(Palette.Red));
        Solid(c, Palette.Blue, "M412 150 L404 196 L424 196 L430 170 L436 196 L456 196 L448 150 Z", 3);
        Stroke(c, Palette.Red, 17, "M414 118 Q384 112 366 92");
        Stroke(c, Palette.Red, 17, "M446 118 Q476 112 494 92");
        c.DrawCircle(364, 88, 10, Fill(Palette.Skin));
        c.DrawCircle(496, 88, 10, Fill(Palette.Skin));
        // The body follows the arms to hide where they start, as the hands cover where they end.
        Solid(c, Palette.Red, "M408 106 Q430 96 452 106 L456 156 L404 156 Z", 4);
        c.DrawCircle(430, 74, 34, Fill(Palette.Skin));
        Solid(c, Palette.Blue, "M395 76 C394 30 466 30 465 76 Q430 60 395 76 Z", 4);
        c.DrawCircle(419, 82, 4.5f, Fill(Palette.Ink));
        c.DrawCircle(441, 82, 4.5f, Fill(Palette.Ink));
        Stroke(c, Palette.Ink, 4, "M421 93 Q430 101 439 93");
    }
}
