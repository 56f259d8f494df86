/*
 * Builds the models and pictures of the yard from numbers and writes each under its own path, so a
 * run needs no source art. Run makes the scenery and the pictures itself and calls Porter for the
 * figure, whose coat, head and eight steps of limbs become separate files. Cobbles paints the
 * ground so that its edges meet when it repeats. The profiles are pairs of radius and height, and
 * neighbouring parts share or overlap their end points, so a change to one often needs a change to
 * the next.
 */
namespace Ostra.Player.Art;

/// <summary>The yard: a round terrace with a well, and the porters who run around it.</summary>
sealed class YardModels : Generator
{
    const int Frames = 8; // of a porter's step

    static readonly Color Stone = new(0.62f, 0.5f, 0.6f), DarkStone = new(0.42f, 0.32f, 0.46f), Wood = new(0.66f, 0.42f, 0.24f),
        Iron = new(0.3f, 0.28f, 0.36f),
        Skin = new(1, 0.8f, 0.66f), Boot = new(0.3f, 0.2f, 0.24f), Gold = new(1, 0.78f, 0.29f), White = new(1, 0.97f, 0.92f);

    public override void Run(GeneratorOutput output)
    {
        output.Markup("demo/yard/terrace.xml", new Model().Turned(default, Color.White, 64, (5.2f, 0), (0, 0)).ToElement());
        // The side ends at radius 5.2 and height 0, where the terrace begins, after a rim 0.16
        // high; the underside ends where the side starts, at 5.5 and -0.35.
        output.Markup("demo/yard/rock.xml", new Model()
            .Turned(default, Stone, 64, (5.5f, -0.35f), (5.5f, 0.16f), (5.2f, 0.16f), (5.2f, 0))
            .Turned(default, DarkStone, 24, (0, -3.4f), (1.4f, -2.9f), (3.1f, -1.7f), (4.7f, -0.9f), (5.3f, -0.35f), (5.5f, -0.35f))
            .ToElement());
        // The dark disc at height 0.3 has a radius of 0.74, while the inner wall there is 0.72
        // wide, so no gap shows between them.
        output.Markup("demo/yard/well.xml", new Model()
            .Turned(default, Stone, 32, (1.05f, 0), (0.95f, 0.5f))
            .Turned(default, White, 32, (1.02f, 0.5f), (1.02f, 0.62f), (0.72f, 0.62f), (0.72f, 0.5f))
            .Turned(default, DarkStone, 32, (0.74f, 0.5f), (0.7f, 0.1f))
            .Turned(default, new(0.16f, 0.1f, 0.24f), 32, (0.74f, 0.3f), (0, 0.3f)).ToElement());
        // The iron hoops follow the bulge about 0.015 outside the wood, or the two surfaces would
        // flicker through each other. The lid lies 0.04 below the upper edge.
        output.Markup("demo/yard/barrel.xml", new Model()
            .Turned(default, Wood, 20, (0.24f, 0), (0.31f, 0.2f), (0.33f, 0.32f), (0.31f, 0.44f), (0.24f, 0.64f), (0.21f, 0.64f),
            (0.21f, 0.6f), (0, 0.6f))
            .Turned(default, Iron, 20, (0.3f, 0.13f), (0.325f, 0.2f)).Turned(default, Iron, 20, (0.325f, 0.44f), (0.3f, 0.51f))
            .ToElement());
        output.Markup("demo/yard/lantern.xml", new Model()
            .Turned(default, Gold, 20, (0.12f, -0.3f), (0.14f, -0.26f)).Ball(default, new(0.3f, 0.27f, 0.3f), new(1, 0.5f, 0.32f))
            .Turned(default, Gold, 20, (0.14f, 0.25f), (0.14f, 0.31f), (0, 0.33f)).ToElement());
        Porter(output);

        output.Picture("demo/yard/cobbles.png", 256, 256, Cobbles);
        // Repeating works without a seam because Cobbles draws what crosses the side edges twice.
        output.Text("demo/yard/cobbles.png.xml", """<Texture wrap="Repeat"/>""");
        output.Picture("demo/yard/glow.png", 128, 128,
            c => Glow(c, 64, 64, 64, SKColors.White));
        output.Picture("demo/parcel/shadow.png", 64, 64,
            c => Glow(c, 32, 32, 32, SKColors.White));
        // Four overlapping blobs that keep inside the 64 pixels, from 20 - 16 = 4 on the left to
        // 45 + 15 = 60 on the right, so none is cut off.
        output.Picture("demo/puff/cloud.png", 64, 64, c =>
        {
            foreach ((float x, float y, float radius) in ((float, float, float)[])[(32, 34, 22), (20, 40, 16), (45, 40, 15), (30, 22, 15)])
                Glow(c, x, y, radius, SKColors.White.WithAlpha(200));
        });
        output.Picture("demo/yard/star.png", 64, 64,
            c => Shape(c, SKColors.White, "M32 2 L40 23 L62 24 L45 38 L51 60 L32 47 L13 60 L19 38 L2 24 L24 23 Z"));
    }

    /// <summary>Coat and cap get their colour from the one who wears them; feet and hands move.</summary>
    static void Porter(GeneratorOutput output)
    {
        output.Markup("demo/yard/porter/coat.xml", new Model()
            .Ball(new(0, 0.34f, 0), new(0.23f, 0.25f, 0.21f), Color.White)
            .Turned(new(0, 0.72f, 0), Color.White, 18, (0.24f, 0), (0.21f, 0.1f), (0.12f, 0.24f), (0.03f, 0.36f), (0, 0.37f)).ToElement());
        // The small balls of the face lie at positive z and the wooden one at negative z: the
        // porter looks along +z, and the steps below count on it.
        output.Markup("demo/yard/porter/head.xml", new Model()
            .Ball(new(0, 0.64f, 0), new(0.2f, 0.19f, 0.19f), Skin)
            .Ball(new(0, 0.62f, 0.2f), new(0.045f, 0.04f, 0.045f), new(0.96f, 0.58f, 0.5f), 8)
            .Ball(new(-0.075f, 0.67f, 0.175f), new(0.022f, 0.032f, 0.015f), Boot, 8)
            .Ball(new(0.075f, 0.67f, 0.175f), new(0.022f, 0.032f, 0.015f), Boot, 8)
            .Turned(new(0, 0.71f, 0), White, 18, (0.22f, 0), (0.26f, 0.03f), (0.22f, 0.07f))
            .Ball(new(0, 0.33f, -0.25f), new(0.16f, 0.19f, 0.13f), Wood).ToElement());
        // One full turn in eight steps; a ninth would equal step0, so the files can be played
        // round and round.
        for (int frame = 0; frame < Frames; frame++)
        {
            Model limbs = new();
            foreach (int side in (int[])[-1, 1])
            {
                (float sin, float cos) = MathF.SinCos(frame * MathF.Tau / Frames + (side > 0 ? MathF.PI : 0));
                // The two sides are half a turn apart. A foot rises only while cos is positive,
                // which is when sin grows and carries it forward; on its way back it stays at
                // 0.06, its own half height, and so touches the ground. In step0 the foot at side
                // -1 is at its highest, 0.16, and the other is down.
                limbs.Ball(new(side * 0.1f, 0.06f + MathF.Max(0, cos) * 0.1f, sin * 0.17f + 0.03f), new(0.08f, 0.06f, 0.12f), Boot, 10);
                // The minus sign swings each hand against the foot of its own side.
                limbs.Ball(new(side * 0.25f, 0.36f, -sin * 0.15f + 0.03f), new(0.055f, 0.055f, 0.055f), Skin, 8);
            }
            output.Markup($"demo/yard/porter/step{frame}.xml", limbs.ToElement());
        }
    }

    /// <summary>Rounded stones in shifted rows; the picture can stand beside itself.</summary>
    static void Cobbles(SKCanvas c)
    {
        // A fixed seed, so each run paints the same stones.
        Random random = new(5);
        c.Clear(new(0x5d, 0x3f, 0x62));
        for (int row = 0; row < 8; row++)
            for (int i = 0; i < 5; i++)
            {
                float width = 256 / 5f, x = (i + row % 2 * 0.5f) * width + 2, y = row * 32 + 2;
                // At most 14 up or down, which keeps all three channels within a byte.
                int shade = random.Next(-14, 15);
                SKColor stone = new((byte)(0x8e + shade), (byte)(0x68 + shade), (byte)(0x86 + shade));
                // The last stone of a shifted row runs from 232.4 to 279.6; its copy 256 further
                // left fills -23.6 to 23.6 with the same shade, so both edges match.
                foreach (float left in (float[])[x, x - 256])
                {
                    // The darker stone is 4 pixels taller and 1 wider than the one over it, which
                    // leaves a shaded edge below.
                    c.DrawRoundRect(left, y, width - 4, 28, 10, 10, Fill(Darker(stone, 0.82f)));
                    c.DrawRoundRect(left, y, width - 5, 24, 10, 10, Fill(stone));
                }
            }
    }
}
