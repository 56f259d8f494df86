/*
 * Builds a riddle whose answer is a small elephant in the distance, with a mouse, a snail and a
 * bee as the other items. The layout sets them before a painted meadow and keeps a round close-up
 * switched off in the elephant's "Done" object. For the pictures, Meadow puts its landscape
 * together with House and Tree, while CloseUp calls House and Elephant again at a larger scale, so
 * that the lens shows the same house and animal as the hill.
 */
namespace ryxTessolin.Art;

/// <summary>A mouse fills the picture. But who stands beside the house on the hill, as high as its roof?</summary>
static class BiggestAnimal
{
    const string Pictures = "casualgame/tessolin/riddles/biggest/";

    /// <summary>
    /// The close-up's position undoes that of the elephant it belongs to: 1.02 - 1.02 gives x 0,
    /// and 2.02 - 2.3 gives y -0.28, near the middle of the scene. If the elephant moves, this
    /// offset must change too. The sorting order of 20 puts the lens above the mouse, which has 8.
    /// </summary>
    public static readonly Riddle Riddle = new(1, "biggest",
        new("谁的个子最大？", "Who is the biggest?", "¿Quién es el más grande?", "Quem é o maior?"),
        new("离得远的东西，看起来都很小。", "Whatever is far away looks small.", "Lo que está lejos parece pequeño.", "O que está longe parece pequeno."),
        new("大象只是站得远！", "The elephant was only far away!", "¡El elefante solo estaba lejos!", "O elefante só estava longe!"),
        "PS_Emotion01",
        $"""
        <object>
          <ClickLevelBehavior0 MainItem="#elephant" OtherItems="#mouse; #snail; #bee"/>
          {Stage.Backdrop(Pictures + "meadow.png")}
          {Stage.Touchable("elephant", "1.02 2.02 0", "CircleCollider2D radius=\"0.62\" offset=\"0 0.36\"", Pictures + "elephant.png", 0, $"""
            <object name="Done" active="false" position="-1.02 -2.3 -3"><Animator controller="casualgame/tessolin/moves/lens.xml"/>
              <object name="glass"><SpriteRenderer sprite="{Pictures}closeup.png" sortingOrder="20"/></object></object>
            """, 0.3f)}
          {Stage.Touchable("bee", "2.5 -0.9 -1", "CircleCollider2D radius=\"0.6\"", Pictures + "bee.png", 6, moves: "hovering")}
          {Stage.Standing("snail", 1.95f, -4.5f, 2.3f, 1.7f, Pictures + "snail.png", 5, z: -1)}
          {Stage.Standing("mouse", -1.7f, -5.1f, 3, 4.6f, Pictures + "mouse.png", 8, z: -2)}
        </object>
        """,
        static painter =>
        {
            painter.Save("meadow", 750, 1700, Meadow);
            // The drawing is 300 by 232 on a picture of 320 by 260. The shift by 10 and 16 leaves
            // 10 pixels free at the sides and 12 below, room for the outline.
            painter.Save("elephant", 320, 260, static c => Elephant(c, 10, 16), "0.5 0.04");
            painter.Save("mouse", 350, 490, Mouse, "0.5 0.02");
            painter.Save("snail", 250, 200, Snail, "0.5 0.04");
            painter.Save("bee", 130, 120, Bee);
            painter.Save("closeup", 640, 640, CloseUp);
        });

    /// <summary>
    /// Static fields are set in the order they are written, so these colors are still empty while
    /// the Riddle above is constructed. That does no harm as long as the painter runs later,
    /// because the lambda reads them only when it is called. Pictures is a constant and can be used
    /// at once.
    /// </summary>
    static readonly SKColor skin = Animals.Elephant.Color, fur = new(0xa8, 0x9a, 0x9c), grass = new(0x7c, 0xba, 0x58);

    static void Meadow(SKCanvas c)
    {
        // The layers go from far to near, and each reaches down behind the next. The sky ends at
        // 700, for example, while the edge of the far hills comes no lower than 640. Whoever
        // lowers a hill must keep such an overlap, or a bare strip appears.
        Down(c, new(0, 0, 750, 700), 100, 660, new(0x9f, 0xd8, 0xf2), new(0xe6, 0xf5, 0xf2));
        Cloud(c, SKColors.White.WithAlpha(200), 120, 500, 1);
        Cloud(c, SKColors.White.WithAlpha(170), 560, 455, 0.7f);
        Shape(c, new(0xb5, 0xdc, 0xc6), "M0 640 C120 560 240 590 330 640 C450 560 620 560 750 630 V900 H0 Z");
        Shape(c, new(0x9c, 0xcf, 0x86), "M0 690 C180 640 300 670 400 660 C520 630 640 640 750 660 V1000 H0 Z");
        Shape(c, grass, "M0 800 C200 740 520 760 750 800 V1700 H0 Z");
        Light(c, "M0 960 C240 900 520 920 750 970 V1700 H0 Z", new(0, 900), new(0, 1600), new(0x74, 0xb4, 0x52), new(0x46, 0x88, 0x42));
        // One way leads from the front to the hill.
        Shape(c, new(0xea, 0xd3, 0xa0), "M190 1700 C330 1400 560 1260 470 1080 C400 950 600 900 540 800 C500 730 530 690 540 662 L552 662 "
            + "C552 690 540 730 590 796 C670 900 500 950 590 1080 C720 1270 640 1440 560 1700 Z");
        // At 0.34 the house is about 75 wide and 85 high, and stands on y 656. The elephant is not
        // painted beside it here, since it must be an object of its own to be touched.
        House(c, 566, 656, 0.34f);
        (float X, float Y, float Size)[] trees =
            [(420, 668, 0.2f), (660, 668, 0.22f), (690, 800, 0.42f), (330, 812, 0.46f), (70, 860, 0.66f)];
        // The list is sorted by y, from 668 down to 860, so that nearer and larger trees cover
        // those behind them.
        foreach ((float x, float y, float size) in trees) Tree(c, x, y, size);
        // The fixed seed gives the same meadow each time it is painted.
        Random random = new(5);
        for (int i = 0; i < 90; i++)
        {
            // The tufts lie between y 860 and 1660, and their size grows with y to give depth:
            // (860 - 600) / 500 = 0.52 at the back, and up to 2.12 in front. The random number for
            // y is drawn before the one for x, and swapping the two would scatter the grass
            // differently.
            float y = 860 + random.NextSingle() * 800, size = (y - 600) / 500, x = random.NextSingle() * 750;
            c.Save();
            c.Translate(x, y);
            c.Scale(size);
            Stroke(c, new SKColor(0x35, 0x74, 0x3a).WithAlpha(90), 3, "M0 0 L-4 -11 M0 0 L1 -14 M0 0 L6 -10");
            // One tuft in four bears a flower, 23 of the 90. Those whose number also divides by 8
            // are pinkish, the rest white, so the colors take turns.
            if (i % 4 == 0)
            {
                // Five petals stand 72 degrees apart, 4 pixels from the middle at 12, -6. The
                // amber dot comes afterwards and covers the place where they meet.
                for (int k = 0; k < 5; k++)
                {
                    (float sin, float cos) = MathF.SinCos(k * MathF.Tau / 5);
                    c.DrawCircle(12 + cos * 4, -6 + sin * 4, 3, Fill(i % 8 == 0 ? new(0xff, 0xe9, 0xf0) : SKColors.White));
                }
                c.DrawCircle(12, -6, 2.4f, Fill(Palette.Amber));
            }
            c.Restore();
        }
    }

    /// <summary>
    /// Here x is the left edge and y the ground, with heights counted as negative. The 250 pixels
    /// up to the roof's tip become 85 in the meadow and 230 in the close-up.
    /// </summary>
    static void House(SKCanvas c, float x, float y, float size) => At(c, x, y, size, static c => Outlined(c, 4, static c =>
    {
        Solid(c, Palette.Cream, "M20 -150 H200 V0 H20 Z", 8);
        Solid(c, Palette.Red, "M0 -140 L110 -250 L220 -140 Z", 8);
        Solid(c, Palette.Wood, "M88 0 V-84 C88 -108 132 -108 132 -84 V0 Z", 5);
        Solid(c, Palette.Day, "M38 -116 H74 V-80 H38 Z M146 -116 H182 V-80 H146 Z", 4);
    }));

    /// <summary>
    /// Unlike in House, x is the middle here, at the foot of the trunk. The crown comes second and
    /// hides the trunk's upper end.
    /// </summary>
    static void Tree(SKCanvas c, float x, float y, float size) => At(c, x, y, size, static c => Outlined(c, 4, static c =>
    {
        Solid(c, Palette.Wood, "M-14 0 L-10 -90 H10 L14 0 Z", 4);
        Solid(c, Palette.Green, "M-70 -100 C-96 -150 -60 -190 -40 -190 C-30 -240 40 -240 46 -192 C84 -186 90 -130 66 -100 C40 -76 -46 -76 -70 -100 Z", 9);
    }));

    /// <summary>300 wide, 232 high, looking to the left.</summary>
    static void Elephant(SKCanvas c, float x, float y) => At(c, x, y, 1, static c =>
    {
        Outlined(c, 5, static c =>
        {
            Stroke(c, Darker(skin, 0.8f), 8, "M266 96 C292 110 288 140 284 156");
            // The two far legs are darker and end at 224, 4 pixels above the near ones, which
            // makes them look further off. They must come before the body, which covers their
            // tops.
            Solid(c, Darker(skin, 0.86f), "M128 150 H166 V224 H128 Z M206 150 H244 V224 H206 Z", 5);
            Solid(c, skin, "M92 92 C106 40 236 34 264 96 C280 130 276 168 272 190 V228 H230 V192 C204 204 168 204 144 194 V228 H102 V184 C88 166 84 124 92 92 Z", 9);
            Solid(c, skin, "M38 92 C38 44 78 26 106 34 C142 44 146 106 118 128 C104 140 84 140 76 136 C62 146 58 168 60 188 C60 208 32 208 30 188 C28 150 38 124 38 92 Z", 8);
            Solid(c, Lighter(skin, 0.2f), "M112 42 C148 24 186 52 180 98 C176 134 144 150 126 130 C108 108 100 66 112 42 Z", 7);
        });
        // The tusk, inner ear, eye and toes are drawn after the outlined group, so they lie on top
        // of it.
        Shape(c, SKColors.White, "M66 132 C58 146 46 150 38 148 C46 156 66 154 76 140 Z");
        Shape(c, Palette.Rose.WithAlpha(110), "M124 60 C148 50 168 70 162 98 C158 120 140 126 132 112 C122 94 118 76 124 60 Z");
        c.DrawCircle(72, 82, 7, Fill(Palette.Ink));
        c.DrawCircle(70, 79, 2.6f, Fill(SKColors.White));
        Stroke(c, Darker(skin, 0.7f), 3, "M34 158 H52 M34 172 H54 M110 218 H134 M238 218 H262");
    });

    /// <summary>
    /// Zero is moved to 175, half the width of the picture, so that paired parts need only a change
    /// of sign.
    /// </summary>
    static void Mouse(SKCanvas c) => At(c, 175, 0, 1, static c =>
    {
        Outlined(c, 6, static c =>
        {
            Stroke(c, Palette.Rose, 13, "M70 440 C150 470 170 400 140 350 C128 326 150 312 158 330");
            Solid(c, fur, "M-96 462 A34 18 0 0 1 -20 462 Z M20 462 A34 18 0 0 1 96 462 Z", 5);
            Solid(c, fur, "M-76 250 C-130 330 -120 466 0 468 C120 466 130 330 76 250 Z", 12);
            c.DrawOval(0, 380, 62, 74, Fill(Lighter(fur, 0.55f)));
            foreach (int side in (int[])[-1, 1])
            {
                c.DrawCircle(side * 96, 84, 66, Fill(fur));
                c.DrawCircle(side * 96, 88, 44, Fill(Lighter(Palette.Rose, 0.3f)));
                // Mirrors the arm for side -1. Without Restore the mirror would still hold in the
                // second pass, and the right ear and arm would land on the left ones.
                c.Save();
                c.Scale(side, 1);
                Solid(c, fur, "M66 290 C104 300 100 360 62 356 C40 352 44 330 54 318 Z", 5);
                c.Restore();
            }
            // The head comes after the ears and covers their inner edges.
            Solid(c, fur, "M-112 176 C-116 92 -60 66 0 66 C60 66 116 92 112 176 C108 240 60 284 0 284 C-60 284 -108 240 -112 176 Z", 12);
        });
        c.DrawOval(0, 222, 52, 40, Fill(Lighter(fur, 0.55f)));
        Solid(c, SKColors.White, "M-14 238 H14 V264 H-14 Z", 3);
        Stroke(c, Palette.Ink, 3, "M0 238 V264");
        Stroke(c, Palette.Ink, 5, "M0 212 V226 M-26 228 Q-12 244 0 228 Q12 244 26 228");
        Solid(c, Palette.Rose, "M-18 194 C-18 184 18 184 18 194 C18 206 6 214 0 214 C-6 214 -18 206 -18 194 Z", 4);
        foreach (int side in (int[])[-1, 1])
        {
            c.DrawOval(side * 48, 160, 13, 16, Fill(Palette.Ink));
            // The shift by -4 is not multiplied by side, so the light falls from the left in both
            // eyes, at -52 and 44.
            c.DrawCircle(side * 48 - 4, 153, 5, Fill(SKColors.White));
            c.DrawOval(side * 76, 204, 17, 11, Fill(Palette.Rose.WithAlpha(110)));
            c.Save();
            c.Scale(side, 1);
            Stroke(c, Palette.Ink.WithAlpha(150), 3, "M58 214 L124 200 M58 224 L126 226 M56 234 L120 252");
            c.Restore();
        }
    });

    static void Snail(SKCanvas c)
    {
        SKColor body = Palette.Apricot, shell = new(0xb0, 0x6a, 0x9a);
        // This lambda can't be static as in the other animals, because it captures the two local
        // colors.
        Outlined(c, 4, c =>
        {
            Stroke(c, body, 8, "M42 116 L24 66 M62 112 L64 60");
            c.DrawCircle(24, 62, 10, Fill(body));
            c.DrawCircle(64, 56, 10, Fill(body));
            Solid(c, body, "M26 132 C26 100 76 96 82 134 C90 160 130 160 160 160 C200 160 226 166 242 190 H46 C30 190 26 160 26 132 Z", 7);
            // The shell follows the body so that it sits on the back and hides the part of it
            // underneath.
            Solid(c, shell, "M80 108 A66 66 0 1 1 212 108 C212 150 180 172 146 172 C110 172 80 148 80 108 Z", 9);
        });
        Stroke(c, Darker(shell, 0.66f), 7, "M146 112 C146 98 168 98 168 116 C168 140 124 142 122 108 C120 72 176 62 190 100");
        c.DrawCircle(22, 62, 4.5f, Fill(Palette.Ink));
        c.DrawCircle(62, 56, 4.5f, Fill(Palette.Ink));
        Stroke(c, Palette.Ink, 4, "M36 144 Q46 154 58 146");
    }

    static void Bee(SKCanvas c)
    {
        // One outline serves twice, to fill the body and to bound its stripes. As a constant it
        // can also be used in the static lambda.
        const string body = "M18 76 C18 50 46 46 70 46 C100 46 118 62 118 76 C118 92 98 106 70 106 C42 106 18 100 18 76 Z";
        Outlined(c, 3.4f, static c =>
        {
            // The wings reach down to 60 and 61, below the top of the body at 46, which is painted
            // over their roots.
            c.DrawOval(58, 34, 17, 26, Fill(new(0xe4, 0xf6, 0xff)));
            c.DrawOval(84, 38, 15, 23, Fill(new(0xcf, 0xea, 0xf8)));
            Solid(c, new(0xff, 0xcf, 0x2e), body, 6);
        });
        // The stripes run from 40 to 112, past the body's 46 to 106, so they need Within to end at
        // its curved edge.
        Within(c, body,
            () => Stroke(c, Palette.Ink, 11, "M62 40 V112 M86 40 V112"));
        c.DrawCircle(36, 72, 5, Fill(Palette.Ink));
        Stroke(c, Palette.Ink, 3, "M26 84 Q34 92 42 86 M34 50 L26 34 M44 48 L42 30");
    }

    /// <summary>What one sees who goes there.</summary>
    static void CloseUp(SKCanvas c)
    {
        // A shadow, 6 pixels larger than the disc and 12 lower, so it shows mostly below.
        c.DrawCircle(320, 326, 306, Fill(Palette.Ink.WithAlpha(70)));
        Outlined(c, 5, static c => c.DrawCircle(320, 314, 300, Fill(Palette.Cream)));
        c.Save();
        // A square of 548 with corner radius 274 is a circle. It shares the disc's middle at 320,
        // 314, and leaves 300 - 274 = 26 pixels of cream as the rim.
        c.ClipRoundRect(new(SKRect.Create(46, 40, 548, 548), 274, 274), antialias: true);
        Down(c, new(0, 0, 640, 640), 40, 430, new(0x9f, 0xd8, 0xf2), new(0xe6, 0xf5, 0xf2));
        Cloud(c, SKColors.White.WithAlpha(220), 190, 130, 1);
        Shape(c, grass, "M0 440 C200 400 440 410 640 440 V640 H0 Z");
        House(c, 392, 470, 0.92f);
        c.Save();
        c.Translate(56, 172);
        // Elephant takes a place but no size, so the canvas is scaled around the call. It comes
        // after the house because the two overlap: 300 * 1.36 = 408 pixels from x 56 reach to 464,
        // and the house begins at 392.
        c.Scale(1.36f);
        Elephant(c, 0, 0);
        c.Restore();
        // The first Restore ends the elephant's scale, and this one ends the round clip.
        c.Restore();
    }
}
