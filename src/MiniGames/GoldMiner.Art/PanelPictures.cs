/*
 * Writes the pictures of the panels: the prizes, the wheel that shows them, and white signs and
 * shapes. Run sends what is painted around 0,0 through Middle, while Sign paints line drawings
 * from the corner of a square of 96. The prizes table ties a number to its painter and serves
 * three times: for the atlas, at half size for the props, and for the wheel, where shown picks a
 * prize for each sector. Some painters leave the canvas moved or turned, so whoever paints on
 * after them must save and restore it.
 */
using static Olmeth.Art.Treasures;

namespace Olmeth.Art;

/// <summary>What the gold miner's panels are painted with. Signs are white: the panels give them their colours.</summary>
sealed class PanelPictures : Generator
{
    const string Folder = "casualgame/olmeth/art/panels/";
    /// <summary>
    /// The wheel's other tables depend on Sectors: shown needs an entry for each, and Wheel needs a
    /// colour for every second one.
    /// </summary>
    const int Sectors = 8, WheelSize = 940, Face = 394;

    /// <summary>By their numbers in the game: what there are props of, some money, and much money.</summary>
    static readonly (int Number, Action<SKCanvas> Draw)[] prizes =
        [(1, SmallDynamite), (2, Potion), (3, Clover), (4, Magnet), (6, Coins), (7, Chest)];

    /// <summary>What the sectors of the wheel show, clockwise from the top.</summary>
    static readonly int[] shown = [6, 6, 3, 4, 1, 2, 7, 7];

    public override void Run(GeneratorOutput output)
    {
        foreach ((int number, Action<SKCanvas> draw) in prizes) Middle($"atlas/luck{number}.png", 220, draw);
        // Takes the first four entries by their place, not by their number, so the props must stay
        // ahead of the money in the table.
        foreach ((int number, Action<SKCanvas> draw) in prizes.Take(4))
            Middle($"{Folder}prop{number}.png", 110, c =>
            {
                // A prize reaches 100 to each side, so half of it fits the 55 that a picture of
                // 110 has.
                c.Scale(0.5f);
                draw(c);
            });
        output.Text("atlas/Common.xml", """<SpriteAtlas sprites="./luck*.png"/>""");

        Middle(Folder + "wheel.png", WheelSize, Wheel);
        Middle(Folder + "pointer.png", 120, static c => Outlined(c, 6, static c =>
            Solid(c, Palette.Gold, "M-40 -36 Q-44 -50 -30 -50 H30 Q44 -50 40 -36 L6 40 Q0 50 -6 40 Z", 7)));
        Middle(Folder + "hand.png", 220, Hand);
        Middle(Folder + "rays.png", 900, Rays);
        Middle(Folder + "knob.png", 84, static c => c.DrawCircle(0, 0, 38, Fill(SKColors.White)));
        output.Picture(Folder + "track.png", 96, 96, static c => c.DrawCircle(48, 48, 48, Fill(SKColors.White)));
        // Borders of 47 leave 2 of the 96 pixels in the middle to be stretched, so the ends stay
        // round at any length.
        output.Text(Folder + "track.png.xml", """<Texture><sprite name="track" area="0 0 96 96" border="47 47 47 47"/></Texture>""");

        Sign("music", "M34 20 Q34 14 40 13 L78 6 Q84 5 84 11 V74", "M34 20 V86", "M34 34 L84 25");
        Sign("sound", "M62 34 Q74 48 62 62", "M74 22 Q94 48 74 74");
        Sign("vibration", "M18 34 V62", "M6 42 V54", "M78 34 V62", "M90 42 V54");
        Sign("cross", "M26 26 L70 70", "M70 26 L26 70");
        Sign("tick", "M20 50 L40 70 L78 28");
        // The arc runs clockwise about (48, 48) from the lower right, by the left, to the upper
        // right. The arrowhead that Sign adds sits at its end.
        Sign("spin", "M72.5 68.6 A32 32 0 1 1 70 25");

        // Unlike Thing in MinerPictures, this takes the whole size of the picture and adds no
        // margin.
        void Middle(string path, int size, Action<SKCanvas> draw) => output.Picture(path, size, size, c =>
        {
            c.Translate(size / 2f, size / 2f);
            draw(c);
        });

        void Sign(string name, params string[] lines) => output.Picture($"{Folder}{name}.png", 96, 96, c =>
        {
            foreach (string line in lines) Stroke(c, SKColors.White, name is "cross" or "tick" or "spin" ? 14 : 8, line);
            // Adds the filled parts by the sign's name. A name without a case, such as cross or
            // tick, consists of its strokes alone, so a renamed sign would lose its body here.
            switch (name)
            {
                case "music":
                    c.DrawOval(23, 84, 13, 10, Fill(SKColors.White));
                    c.DrawOval(73, 74, 13, 10, Fill(SKColors.White));
                    break;
                case "sound": Shape(c, SKColors.White, "M8 36 Q8 32 12 32 H24 L42 15 Q48 11 48 18 V78 Q48 85 42 81 L24 64 H12 Q8 64 8 60 Z"); break;
                case "vibration":
                    c.DrawRoundRect(29, 10, 38, 76, 8, 8, Line(SKColors.White, 8));
                    c.DrawCircle(48, 74, 4, Fill(SKColors.White));
                    break;
                case "spin": Shape(c, SKColors.White, "M90 50 L91 14 L55 39 Z"); break;
            }
        });
    }

    // ---- the wheel ----

    static void Wheel(SKCanvas c)
    {
        // One for each even sector, picked by i / 2; the odd ones are cream, so no two neighbours
        // look alike.
        SKColor[] colors = [Palette.Red, Palette.Blue, Palette.Green, Palette.Rose];
        Outlined(c, 8, c =>
        {
            c.DrawCircle(0, 0, 452, Fill(Darker(Palette.Wood, 0.76f)));
            c.DrawCircle(-3, -5, 442, Fill(Palette.Wood));
            for (int i = 0; i < Sectors; i++)
            {
                SKColor color = i % 2 == 0 ? colors[i / 2] : Palette.Cream;
                (float y1, float x1) = MathF.SinCos((i - 0.5f) * MathF.Tau / Sectors - MathF.PI / 2);
                (float y2, float x2) = MathF.SinCos((i + 0.5f) * MathF.Tau / Sectors - MathF.PI / 2);
                // Sector 0 is centred on the top, from -112.5 to -67.5 degrees, and the rest
                // follow clockwise. The arc's flags ask for the short way round, which holds while
                // a sector is less than half the circle.
                Shape(c, color, At($"M0 0 L{x1 * Face} {y1 * Face} A{Face} {Face} 0 0 1 {x2 * Face} {y2 * Face} Z"));
            }
            c.DrawCircle(0, 0, 388, Line(Palette.Ink.WithAlpha(50), 14));
        });
        // A second round, so that lines, prizes and lamps lie above all the sectors. Each is
        // painted as if at the top, on a canvas turned by 45 degrees a sector.
        for (int i = 0; i < Sectors; i++)
        {
            c.Save();
            c.RotateDegrees(i * 360f / Sectors);
            c.Save();
            // Half a sector further, 22.5 degrees, is the border to the next one.
            c.RotateDegrees(180f / Sectors);
            c.DrawLine(0, 0, 0, -Face, Line(Palette.Ink, 5));
            c.Restore();
            c.Save();
            // At 0.72 a prize reaches 72 to each side of 240, so it stays between 168 and 312 from
            // the middle, inside the face of 394.
            c.Translate(0, -240);
            c.Scale(0.72f);
            // First throws if a number in shown has no entry in prizes.
            prizes.First(p => p.Number == shown[i]).Draw(c);
            c.Restore();
            // Two lamps a sector make sixteen: cream over its middle, apricot over its border. At
            // 420 they sit on the wood between the face, 394, and the rim, 442.
            foreach (float turn in (float[])[0, 22.5f]) // lamps
            {
                c.Save();
                c.RotateDegrees(turn);
                c.DrawCircle(0, -420, 15, Fill(Darker(Palette.Wood, 0.55f)));
                c.DrawCircle(0, -420, 11, Fill(turn == 0 ? Palette.Cream : Palette.Apricot));
                c.Restore();
            }
            c.Restore();
        }
    }

    // ---- prizes, around their middle, 100 to each side ----

    static void SmallDynamite(SKCanvas c)
    {
        // Moved before it is scaled, so the shift is a full 10. The reach of 110 that the tnt
        // picture allows becomes 86, which keeps within the 100 of a prize.
        c.Translate(0, 10);
        c.Scale(0.78f);
        Dynamite(c);
    }

    static void Potion(SKCanvas c) => Outlined(c, 5, static c =>
    {
        c.RotateDegrees(12);
        SKColor glass = Lighter(Palette.Day, 0.55f);
        Solid(c, Palette.Wood, "M-17 -92 H17 V-64 H-17 Z", 5);
        Solid(c, glass, "M-24 -70 H24 V-60 L18 -54 V-26 C70 -4 74 80 28 86 H-28 C-74 80 -70 -4 -18 -26 V-54 L-24 -60 Z", 7);
        // The liquid lies over the glass, not behind it, and its wavy top at about 14 leaves the
        // bottle's shoulders empty.
        Shape(c, Palette.Red, "M-48 14 Q-24 2 0 14 Q24 26 48 14 C54 50 44 74 26 76 H-26 C-44 74 -54 50 -48 14 Z");
        c.DrawCircle(-14, 42, 7, Fill(Lighter(Palette.Red, 0.5f)));
        c.DrawCircle(14, 56, 5, Fill(Lighter(Palette.Red, 0.5f)));
        Stroke(c, SKColors.White, 7, "M-38 4 Q-46 20 -44 36");
    });

    static void Clover(SKCanvas c) => Outlined(c, 5, static c =>
    {
        // The stem comes before the tilt and the leaves, so it keeps its own direction and the
        // leaves cover its upper end.
        Stroke(c, Darker(Palette.Green, 0.72f), 12, "M2 6 Q16 50 40 88");
        c.RotateDegrees(8);
        for (int i = 0; i < 4; i++)
        {
            Solid(c, Palette.Green, "M0 2 C-16 -14 -52 -30 -42 -62 C-36 -82 -10 -84 0 -64 C10 -84 36 -82 42 -62 C52 -30 16 -14 0 2 Z", 6);
            Stroke(c, Lighter(Palette.Green, 0.5f), 5, "M0 -14 V-42");
            c.RotateDegrees(90);
        }
    });

    static void Magnet(SKCanvas c) => Outlined(c, 5, static c =>
    {
        c.RotateDegrees(-28);
        Solid(c, Palette.Red, "M-70 46 V-10 C-70 -98 70 -98 70 -10 V46 H30 V-8 C30 -44 -30 -44 -30 -8 V46 Z", 9);
        // The steel begins at 40, over the red that ends at 46, so no seam shows.
        Solid(c, Palette.Steel, "M-70 40 H-30 V80 H-70 Z M30 40 H70 V80 H30 Z", 6);
    });

    static void Coins(SKCanvas c)
    {
        // The upper coin comes last and lies over the other two.
        foreach ((float x, float y) in ((float, float)[])[(-42, 32), (44, 38), (0, -30)])
        {
            c.Save();
            c.Translate(x, y);
            MinerPictures.Coin(c, 48);
            c.Restore();
        }
    }

    static void Chest(SKCanvas c)
    {
        Outlined(c, 5, static c => Solid(c, Darker(Palette.Wood, 0.8f), "M-84 -22 C-84 -92 84 -92 84 -22 L72 0 H-72 Z", 8)); // the lid
        // Between lid and front: the box painted next starts at 2 and hides the lower part of the
        // coins, so they seem to lie inside.
        foreach ((float x, float y) in ((float, float)[])[(-46, -16), (46, -16), (0, -30), (-22, -2), (24, -2)])
        {
            c.Save();
            c.Translate(x, y);
            MinerPictures.Coin(c, 30);
            c.Restore();
        }
        Outlined(c, 5, static c =>
        {
            Solid(c, Palette.Wood, "M-88 2 H88 L80 78 Q79 86 70 86 H-70 Q-79 86 -80 78 Z", 9);
            Solid(c, Palette.Steel, "M-60 2 H-40 L-38 86 H-56 Z M40 2 H60 L56 86 H38 Z", 4);
            Solid(c, Palette.Steel, "M-17 -6 H17 V28 Q0 44 -17 28 Z", 5);
            c.DrawCircle(0, 14, 6, Fill(Palette.Ink));
        });
    }

    // ---- others ----

    /// <summary>Its finger points to the upper left.</summary>
    static void Hand(SKCanvas c) => Outlined(c, 6, static c =>
    {
        // The finger is drawn pointing up; the turn takes its tip to about 41 left of the middle
        // and 82 above it. Whoever aims the hand needs that offset.
        c.RotateDegrees(-24);
        Solid(c, Palette.Blue, "M-34 58 H46 L50 96 Q8 108 -36 96 Z", 7);
        Solid(c, Palette.Cream,
            "M-22 -84 Q-2 -100 10 -80 L16 -18 Q32 -30 42 -14 Q58 -20 62 0 Q76 4 72 26 Q70 56 48 70 H-28 Q-54 46 -66 16 Q-70 0 -56 0 Q-42 2 -28 20 Z", 9);
        Stroke(c, Darker(Palette.Cream, 0.7f), 5, "M18 -12 L20 10 M42 -8 L43 12");
    });

    static void Rays(SKCanvas c)
    {
        using SKPaint light = Round(0, 0, 440, SKColors.White.WithAlpha(150), SKColors.White.WithAlpha(0));
        // Rays stand 30 degrees apart and each opens to about 16, which leaves gaps of 14.
        const int count = 12;
        for (int i = 0; i < count; i++)
        {
            using SKPath ray = SKPath.ParseSvgPathData("M-14 0 L-62 -440 H62 L14 0 Z");
            c.DrawPath(ray, light);
            c.RotateDegrees(360f / count);
        }
    }
}
