/*
 * Paints the home screen's scenery and signs, the market's coin and crate, and the ten item icons.
 * Run gives each picture its name and size and passes a drawing method or a lambda to the output.
 * The drawings use fixed coordinates for that size, so a picture can't be resized in Run alone.
 * Layers go from back to front. Sky and Crate seed their own Random, so their details depend on
 * the order in which numbers are drawn from it.
 */
namespace Ostra.Player.Art;

/// <summary>What the home screen is painted with, and the market in the workshop: its crate's planks, each item.</summary>
sealed class HomePictures : Generator
{
    public override void Run(GeneratorOutput output)
    {
        output.Picture("resources/startup/sky.png", 270, 480, Sky);
        output.Picture("resources/startup/wide.png", 480, 270, c =>
        {
            // Sky draws for 270 by 480. Scaling by 1.78 across and 0.56 down fits the same scene
            // into 480 by 270, stretched and not cropped.
            c.Scale(480 / 270f, 270 / 480f);
            Sky(c);
        });
        output.Picture("resources/startup/panel.png", 64, 64, c => c.DrawRoundRect(0, 0, 64, 64, 28, 28, Fill(SKColors.White)));
        // Borders of 30 enclose the corners of radius 28 and leave 4 of the 64 pixels to stretch.
        output.Text("resources/startup/panel.png.xml",
            """<Texture><sprite name="panel" area="0 0 64 64" border="30 30 30 30"/></Texture>""");
        output.Picture("home/glow.png", 256, 256,
            c => Glow(c, 128, 128, 128, SKColors.White));
        output.Picture("home/inn.png", 1080, 900, Inn, mipmaps: true);
        // The colour changes only from top to bottom, so 8 pixels of width are enough. The first
        // colour is the same as that of the inn's hill, so a change to one needs the other.
        output.Picture("home/lawn.png", 8, 512, c =>
        {
            using SKShader down = SKShader.CreateLinearGradient(new(0, 0), new(0, 512),
                [new(0x5b, 0x3a, 0x6e), new(0x3c, 0x26, 0x55), new(0x24, 0x18, 0x3c)], [0, 0.2f, 1], SKShaderTileMode.Clamp);
            c.DrawRect(0, 0, 8, 512, new() { Shader = down });
        });
        // A long arc of radius 68 runs round the outside and one of radius 58 comes back between
        // the same ends, which leaves a crescent.
        output.Picture("home/moon.png", 160, 160,
            c => Solid(c, Palette.Cream, "M96 14 A68 68 0 1 0 148 108 A58 58 0 0 1 96 14 Z", 5), mipmaps: true);
        output.Picture("home/tools.png", 128, 128, Tools);
        // Each sign is written twice, plain and crossed out, from the same drawing method.
        foreach ((string name, string without, Action<SKCanvas> sign) in ((string, string, Action<SKCanvas>)[])
            [("music", "noMusic", Note), ("sound", "noSound", Horn)])
        {
            output.Picture($"home/{name}.png", 96, 96, sign, mipmaps: true);
            output.Picture($"home/{without}.png", 96, 96, c =>
            {
                sign(c);
                using SKPaint gap = Line(SKColors.Black, 22);
                // DstOut erases what is already there, by the alpha of the stroke and not its
                // colour. The sign must be drawn before it and the bar after it; 22 against 8
                // leaves a clear gap of 7 on both sides of the bar.
                gap.BlendMode = SKBlendMode.DstOut;
                c.DrawLine(14, 14, 82, 82, gap);
                c.DrawLine(14, 14, 82, 82, Line(Palette.Cream, 8));
            }, mipmaps: true);
        }
        output.Picture("home/lock.png", 64, 64, c =>
        {
            Stroke(c, SKColors.White, 8, "M20 30 V22 A12 12 0 0 1 44 22 V30");
            Shape(c, SKColors.White, "M12 28 H52 V50 Q52 58 44 58 H20 Q12 58 12 50 Z");
        });
        output.Picture("demo/market/coin.png", 48, 48, c =>
        {
            c.DrawCircle(24, 24, 22, Fill(new(0xd9, 0x92, 0x20)));
            // The gold disc sits 2 pixels higher and is 2 smaller in radius than the dark one.
            // Their tops meet at y = 2, and 4 pixels of the dark one show below as an edge.
            c.DrawCircle(24, 22, 20, Fill(Palette.Gold));
            c.DrawCircle(24, 22, 13, Line(Palette.Amber, 3));
        });
        output.Picture("demo/shared/crate.png", 512, 512, Crate, mipmaps: true);
        // File names count from 1, so items[0] becomes items/1.png. Moving an entry in the array
        // changes which item gets which icon.
        for (int i = 0; i < items.Length; i++) output.Picture($"items/{i + 1}.png", 96, 96, items[i]);
    }

    static void Sky(SKCanvas c)
    {
        using SKShader down = SKShader.CreateLinearGradient(new(0, 0), new(0, 480),
            [Palette.Night, Palette.Dusk, Palette.Rose, Palette.Apricot],
            [0, 0.25f, 0.48f, 0.7f], SKShaderTileMode.Clamp);
        // The last colour is reached at 0.7 of 480, y = 336, about where the farthest hills begin,
        // and holds from there down.
        c.DrawRect(0, 0, 270, 480, new() { Shader = down });
        // A constant seed repeats the same stars. Each star takes alpha, x, y and radius in this
        // order, so another draw in between would move all that follow.
        Random random = new(3);
        for (int i = 0; i < 60; i++)
        {
            SKPaint star = Fill(SKColors.White.WithAlpha((byte)random.Next(60, 200)));
            // Stars stay in the top 130 of 480 pixels, where the sky is darkest.
            c.DrawCircle(random.NextSingle() * 270, random.NextSingle() * 130, 0.3f + random.NextSingle() * 0.6f, star);
        }
        // The hills go from far to near, each darker and lower than the one before, and each
        // closed along the bottom edge so that it covers what lies behind.
        Shape(c, new(0xb0, 0x5c, 0x78), "M0 340 C40 318 70 330 110 346 C160 322 200 306 270 334 V480 H0 Z");
        Shape(c, new(0x74, 0x3d, 0x70), "M0 384 C50 360 90 352 140 380 C190 398 230 372 270 366 V480 H0 Z");
        Shape(c, new(0x3c, 0x26, 0x55), "M0 430 C70 396 130 404 180 418 C220 428 250 420 270 410 V480 H0 Z");
    }

    /// <summary>The inn on its hill in the evening. Its windows stand where Home.xml lets them glow.</summary>
    static void Inn(SKCanvas c)
    {
        SKColor hill = new(0x5b, 0x3a, 0x6e), wall = new(0xe3, 0xc0, 0x9c), roof = new(0xb2, 0x4a, 0x5c), beam = new(0x74, 0x48, 0x3a);
        Shape(c, hill, "M0 720 C180 640 380 612 560 616 C760 620 930 664 1080 730 V900 H0 Z");
        // This follows the hill's ridge and returns a little below it, so just a thin strip along
        // the top is lightened.
        Shape(c, Lighter(hill, 0.12f), "M0 720 C180 640 380 612 560 616 C760 620 930 664 1080 730 C900 676 740 640 560 634 C380 630 180 660 0 744 Z");
        Shape(c, new(0xd8, 0x9a, 0x86), "M520 640 C560 690 470 730 430 780 C400 820 400 860 380 900 H620 C600 850 600 810 620 770 C650 720 640 680 596 640 Z");
        // The trees come before the house, which would cover them where they meet.
        Tree(150, 690, 1.1f);
        Tree(955, 700, 0.9f);
        Tree(1030, 730, 1.15f);
        Outlined(c, 6, c =>
        {
            // The chimney comes first, so that the roof hides its foot; the gable comes after the
            // roof because it stands in front of it.
            Solid(c, Palette.Stone, "M664 230 H728 V400 H664 Z", 8);
            Solid(c, Lighter(Palette.Stone, 0.2f), "M654 218 H738 V242 H654 Z", 5);
            Solid(c, wall, "M352 404 H764 V648 H352 Z", 10);
            Solid(c, beam, "M352 404 H372 V648 H352 Z M744 404 H764 V648 H744 Z M352 500 H764 V516 H352 Z M352 632 H764 V650 H352 Z", 3);
            Solid(c, beam, "M372 516 L384 516 L432 632 L418 632 Z M744 516 L732 516 L690 632 L704 632 Z", 2);
            Solid(c, roof, "M300 418 L400 258 Q408 246 424 246H692 Q708 246 716 258 L816 418 Q822 432 804 432 H312 Q294 432 300 418 Z", 14);
            Solid(c, wall, "M480 424 V352 L558 288 L636 352 V424 Z", 6);
            Solid(c, roof, "M456 368 L558 268 L660 368 L640 386 L558 308 L476 386 Z", 6);
        });
        for (int row = 0; row < 4; row++)
            for (int i = 0; i < 12; i++)
            {
                // Each row lies 36 lower and starts 22 further left, as the roof widens. Odd rows
                // move by 17, half of the 34 between tiles, so that the joints alternate.
                float y = 288 + row * 36, left = 394 - row * 22, x = left + i * 34 + row % 2 * 17;
                // This drops tiles beyond the right slope and those behind the gable. In row 0, i
                // = 3 gives x = 496, which is skipped, and i = 10 gives 734, past the limit of
                // 704.
                if (x > 704 + row * 22 || x is > 470 and < 632) continue;
                // Path data needs a point as the decimal separator, which the invariant culture
                // ensures on every machine.
                Stroke(c, Darker(roof, 0.8f), 4, FormattableString.Invariant($"M{x} {y} q12 16 24 0"));
            }
        // Two windows in the wall and a smaller one in the gable: 530 plus half of 56 is 558, the
        // axis that the gable's peak and the door share.
        foreach ((float x, float y, float size) in ((float, float, float)[])[(396, 538, 74), (648, 538, 74), (530, 350, 56)])
            Outlined(c, 5, c =>
            {
                // The frame reaches 6 pixels beyond the pane on each side. It goes down first,
                // then the lit pane, then the bars that cross it.
                c.DrawRect(x - 6, y - 6, size + 12, size + 12, Fill(beam));
                c.DrawRect(x, y, size, size, Round(x + size / 2, y + size * 0.7f, size * 0.8f, new(0xff, 0xee, 0xae), Palette.Gold));
                c.DrawLine(x + size / 2, y, x + size / 2, y + size, Line(beam, 6));
                c.DrawLine(x, y + size / 2, x + size, y + size / 2, Line(beam, 6));
            });
        Outlined(c, 5, c =>
        {
            Solid(c, Palette.Wood, "M514 648 V566 Q514 526 558 526 Q602 526 602 566 V648 Z", 6);
            c.DrawCircle(588, 596, 5, Fill(Palette.Gold));
            Solid(c, Palette.Stone, "M500 644 H616 V660 H500 Z", 3);
        });
        Stroke(c, beam, 4, "M536 534 V640 M558 530 V640 M580 534 V640");
        // the sign, a barrel and a crate
        Outlined(c, 5, c =>
        {
            Solid(c, beam, "M764 462 H860 V472 H764 Z", 2);
            Solid(c, Palette.Wood, "M792 484 H856 V548 H792 Z", 5);
            Shape(c, Palette.Gold, "M804 532 L800 504 L814 516 L824 498 L834 516 L848 504 L844 532 Z");
        });
        // Two short lines span the gap between the beam, which ends at 472, and the sign, which
        // begins at 484.
        Stroke(c, Palette.Ink, 3, "M804 474 V484 M844 474 V484");
        Outlined(c, 5, c =>
        {
            Solid(c, Palette.Wood, "M800 590 Q790 628 800 664 H856 Q866 628 856 590 Z", 6);
            Solid(c, Palette.Steel, "M795 606 H861 V616 H795 Z M795 640 H861 V650 H795 Z", 2);
            Solid(c, Lighter(Palette.Wood, 0.1f), "M256 592 H328 V664 H256 Z", 6);
        });
        Stroke(c, Darker(Palette.Wood, 0.7f), 6, "M262 598 H322 V658 H262 Z M264 656 L320 600");

        void Tree(float x, float y, float size)
        {
            // The tree is drawn around its foot at the origin, so x and y place the foot and size
            // scales upwards from there. Restore undoes both for the next drawing.
            c.Save();
            c.Translate(x, y);
            c.Scale(size);
            Outlined(c, 6, c =>
            {
                Solid(c, beam, "M-12 -60 H12 L18 12 H-18 Z", 4);
                Solid(c, new(0x4c, 0x6e, 0x62), "M0 -250 C40 -250 62 -222 58 -196 C92 -186 96 -140 74 -124 C86 -92 56 -60 20 -66 C4 -54 -28 -56 -40 -70 C-76 -66 -92 -104 -74 -128 C-96 -150 -86 -190 -56 -196 C-60 -226 -38 -250 0 -250 Z", 16);
            });
            c.Restore();
        }
    }

    /// <summary>
    /// Note and Horn leave their background untouched, since the crossed-out versions erase a gap
    /// in whatever they draw.
    /// </summary>
    static void Note(SKCanvas c)
    {
        Stroke(c, Palette.Cream, 8, "M36 70 V24 L76 16 V62");
        Shape(c, Palette.Cream, "M36 20 L76 12 V28 L36 36 Z");
        c.DrawOval(26, 72, 14, 11, Fill(Palette.Cream));
        c.DrawOval(66, 64, 14, 11, Fill(Palette.Cream));
    }

    static void Horn(SKCanvas c)
    {
        Shape(c, Palette.Cream, "M12 36 H28 L50 16 V80 L28 60 H12 Z");
        Stroke(c, Palette.Cream, 8, "M62 34 Q70 48 62 62 M74 22 Q90 48 74 74");
    }

    /// <summary>Hammer and spanner crossed: what leads to the workshop.</summary>
    static void Tools(SKCanvas c) => Outlined(c, 5, c =>
    {
        // Both tools are drawn upright around x = 64. Rotations add up: after 45 degrees, the turn
        // by -90 leaves the spanner at -45, across the hammer.
        c.RotateDegrees(45, 64, 64);
        Solid(c, Palette.Wood, "M57 34 H71 V112 Q71 118 64 118 Q57 118 57 112 Z", 4);
        Solid(c, Palette.Steel, "M34 14 H84 Q94 14 94 26 V38 H34 Z", 6);
        c.RotateDegrees(-90, 64, 64);
        Solid(c, Palette.Stone, "M56 50 H72 V112 Q72 119 64 119 Q56 119 56 112 Z", 4);
        Solid(c, Palette.Stone, "M46 10 V30 L64 40 L82 30 V10 C98 20 98 46 76 54 H52 C30 46 30 20 46 10 Z", 6);
    });

    /// <summary>One side: planks behind a frame with nails.</summary>
    static void Crate(SKCanvas c)
    {
        // One Random serves all the planks in turn, so adding or moving a plank changes the shade
        // and grain of those after it.
        Random random = new(8);
        c.Clear(new(0x5a, 0x38, 0x1e));
        // Boards 84 high at steps of 90 leave 6 pixels of the dark background as gaps. Their ends
        // at 30 and 482 vanish under the frame, whose inner edges are at 72 and 440.
        for (int i = 0; i < 5; i++) Plank(c, random, new(30, 34 + i * 90, 482, 118 + i * 90), across: true);
        c.Save();
        c.RotateDegrees(-45, 256, 256);
        // The brace is 592 long, more than the 520 or so of the opening's diagonal, so the frame
        // painted later hides both ends.
        Plank(c, random, new(-40, 216, 552, 296), across: true);
        c.Restore();
        Plank(c, random, new(0, 0, 72, 512), across: false);
        Plank(c, random, new(440, 0, 512, 512), across: false);
        // The cross pieces run from 74 to 438 and so leave a dark seam of 2 pixels beside each
        // upright.
        Plank(c, random, new(74, 0, 438, 72), across: true);
        Plank(c, random, new(74, 440, 438, 512), across: true);
        // The nails sit on the middle lines of the uprights, 36 and 476, at the corners and
        // halfway down. Each has its shadow painted first, a little lower and to the right.
        foreach (float x in (float[])[36, 476])
            foreach (float y in (float[])[36, 256, 476])
            {
                c.DrawCircle(x + 2, y + 3, 10, Fill(new(0x4a, 0x2c, 0x16)));
                c.DrawCircle(x, y, 9, Round(x - 3, y - 3, 12, new(0xf2, 0xf0, 0xe8), new(0x7d, 0x7a, 0x78)));
            }
    }

    static void Plank(SKCanvas c, Random random, SKRect r, bool across)
    {
        // One shade from -12 to 11 for the whole plank, so that neighbours differ slightly.
        int shade = random.Next(-12, 12);
        SKColor Tone(int more) => new(Part(0xb9 + shade + more), Part(0x7c + shade + more), Part(0x45 + shade + more));
        // Clamping matters at the dark edge: blue 69 with shade -12 and -60 gives -3, which a bare
        // cast would turn into a bright 253.
        static byte Part(int value) => (byte)Math.Clamp(value, 0, 255);
        c.Save();
        // The clip cuts off grain that bends over the edge, and Restore lifts it before the next
        // plank.
        c.ClipRoundRect(new(r, 6), antialias: true);
        c.DrawRect(r, Fill(Tone(0)));
        // Length follows the grain and width crosses it, so that the rest works alike for lying
        // and standing planks.
        float length = across ? r.Width : r.Height, width = across ? r.Height : r.Width;
        for (int i = 0; i < 22; i++)
        {
            float at = random.NextSingle() * width, bend = random.NextSingle() * 10 - 5;
            using SKPathBuilder grain = new();
            grain.MoveTo(Place(0, at));
            // The control points lie on opposite sides of the line, which gives each grain a
            // slight S shape.
            grain.CubicTo(Place(length * 0.3f, at + bend), Place(length * 0.6f, at - bend), Place(length, at));
            using SKPath path = grain.Detach();
            c.DrawPath(path, Line(Tone(random.Next(-34, 14)).WithAlpha(150), 1 + random.NextSingle() * 2));
        }
        // A light line on the near edge and a dark one on the far edge make the plank look raised,
        // lit from above or from the left.
        c.DrawLine(Place(0, 2), Place(length, 2), Line(Tone(44), 4));
        c.DrawLine(Place(0, width - 2), Place(length, width - 2), Line(Tone(-60), 5));
        c.Restore();

        // Turns a position along and across the plank into canvas coordinates, swapping the axes
        // for a standing plank.
        SKPoint Place(float along, float aside) => across ? new(r.Left + along, r.Top + aside) : new(r.Left + aside, r.Top + along);
    }

    // In the order of the item table: sword, bow, shield, mail, red and blue potion, boots, scale, map, staff.
    static readonly Action<SKCanvas>[] items =
    [
        c => Turned(c, 45, () =>
        {
            Shape(c, Palette.Steel, "M42 6 L48 -4 L54 6 L54 62 L42 62 Z");
            Shape(c, Palette.Gold, "M28 62 H68 V70 H28 Z");
            Shape(c, Palette.Wood, "M43 70 H53 V92 H43 Z");
            c.DrawCircle(48, 95, 7, Fill(Palette.Gold));
        }),
        c => Turned(c, 30, () =>
        {
            // The string joins the two ends of the bow at x = 34, so its ends must move together
            // with those of the curve. The arrow goes over both.
            c.DrawLine(34, 8, 34, 88, Line(SKColors.White, 2));
            Stroke(c, Palette.Wood, 8, "M34 8 C72 26 72 70 34 88");
            c.DrawLine(16, 48, 74, 48, Line(Palette.Steel, 4));
            Shape(c, Palette.Steel, "M72 40 L86 48 L72 56 Z");
        }),
        c =>
        {
            Shape(c, Palette.Wood, "M48 8 C62 16 74 18 84 18 C84 54 72 78 48 90 C24 78 12 54 12 18 C22 18 34 16 48 8 Z");
            // The outline repeats the path of the fill, and the two have to change together.
            Stroke(c, Palette.Steel, 5, "M48 8 C62 16 74 18 84 18 C84 54 72 78 48 90 C24 78 12 54 12 18 C22 18 34 16 48 8 Z");
            c.DrawLine(48, 14, 48, 84, Line(Palette.Steel, 5));
            c.DrawCircle(48, 44, 10, Fill(Palette.Gold));
        },
        c =>
        {
            Shape(c, new(0x8f, 0xa3, 0xbd), "M28 12 L40 12 Q48 24 56 12 L68 12 L90 34 L76 48 L70 42 V86 H26 V42 L20 48 L6 34 Z");
            // Five rings in each of six rows; odd rows move 3 pixels to the right so that the mail
            // looks interlinked.
            for (int y = 0; y < 6; y++)
                for (int x = 0; x < 5; x++) c.DrawCircle(32 + x * 8 + y % 2 * 3, 38 + y * 8, 3.4f, Line(Palette.Steel, 1.6f));
        },
        c => Potion(c, new(0xf0, 0x4f, 0x5f)),
        c => Potion(c, new(0x4f, 0x8c, 0xf5)),
        c =>
        {
            Shape(c, new(0x5f, 0xb8, 0x8a), "M34 12 H62 V54 C74 58 88 62 88 76 V84 H34 Z");
            Shape(c, Palette.Gold, "M30 10 H66 V22 H30 Z");
            Shape(c, SKColors.White, "M32 40 C16 36 8 28 4 16 C14 24 24 26 32 26 Z");
            Shape(c, Palette.Plum, "M34 82 H88 V90 H34 Z");
        },
        c =>
        {
            Shape(c, new(0x2f, 0xa3, 0x8f), "M48 6 C78 24 86 52 48 92 C10 52 18 24 48 6 Z");
            Shape(c, new(0x62, 0xd8, 0xb6), "M48 16 C64 30 68 50 48 74 C34 50 36 30 48 16 Z");
            Stroke(c, new(0xd6, 0xff, 0xee), 3, "M40 26 C34 38 34 48 42 60");
        },
        c =>
        {
            Shape(c, new(0xec, 0xd6, 0xa4), "M10 20 L34 12 L62 20 L86 12 V78 L62 86 L34 78 L10 86 Z");
            // The folds stand at x = 34 and 62, where the sheet's outline has its bends.
            Stroke(c, new(0xc9, 0xab, 0x6f), 3, "M34 12 V78 M62 20 V86");
            Stroke(c, new(0xd8, 0x4b, 0x4b), 4, "M20 66 C30 50 40 62 50 48 M66 32 L78 44 M78 32 L66 44");
        },
        c => Turned(c, 35, () =>
        {
            c.DrawLine(48, 34, 48, 98, Line(Palette.Wood, 8));
            // The glow goes over the shaft but under the star, which keeps its sharp edge.
            Glow(c, 48, 20, 30, Palette.Gold.WithAlpha(170));
            Shape(c, Palette.Gold, "M48 -2 L54 13 L70 14 L58 24 L62 40 L48 31 L34 40 L38 24 L26 14 L42 13 Z");
        }),
    ];

    /// <summary>
    /// Both potions share this drawing and differ in the liquid's colour. The glass goes first,
    /// since it would cover the liquid, the cork and the bubbles.
    /// </summary>
    static void Potion(SKCanvas c, SKColor color)
    {
        Shape(c, new(0xe6, 0xee, 0xf7), "M38 8 H58 V34 C76 42 82 56 82 66 C82 82 68 90 48 90 C28 90 14 82 14 66 C14 56 20 42 38 34 Z");
        Shape(c, color, "M22 58 C32 52 40 62 50 58 C60 54 66 54 74 58 C78 76 66 84 48 84 C30 84 18 76 22 58 Z");
        Shape(c, Palette.Wood, "M36 4 H60 V16 H36 Z");
        c.DrawCircle(36, 68, 4, Fill(SKColors.White.WithAlpha(180)));
        c.DrawCircle(56, 74, 3, Fill(SKColors.White.WithAlpha(150)));
    }

    /// <summary>
    /// Lets an icon be drawn upright and then tilts it around (48, 48), the middle of the 96 pixel
    /// picture. Shrinking to 0.88 keeps long items inside: the sword's pommel ends 54 from the
    /// middle, which becomes 47.5. Restore follows the drawing, so the tilt doesn't reach later
    /// calls.
    /// </summary>
    static void Turned(SKCanvas c, float degrees, Action draw)
    {
        c.Save();
        c.RotateDegrees(degrees, 48, 48);
        c.Scale(0.88f, 0.88f, 48, 48);
        draw();
        c.Restore();
    }
}
