/*
 * Paints the backgrounds: sky, earth and grass as tiles 1080 wide, and the pit as a picture of its
 * own. Sky and Earth build their layers with Land, which fills everything below a line asked for
 * at 109 points, 10 pixels apart; later layers cover earlier ones. A line joins up at the sides
 * only if it has the same height at 0 and at 1, hence the whole numbers of peaks and waves. Earth,
 * Grass and Pit draw from seeded random numbers.
 */
using static Olmeth.Art.Treasures;

namespace Olmeth.Art;

/// <summary>The valley above and the earth below. All of it goes on beyond its left and right edge.</summary>
static class Scenery
{
    public const int Width = 1080, SkyHeight = 640, EarthHeight = 1500, GrassHeight = 64, PitRadius = 300;

    static readonly SKColor earth = new(0x8e, 0x5c, 0x3c), deep = Palette.Cave;

    public static void Sky(SKCanvas c)
    {
        Down(c, new(0, 0, Width, SkyHeight), 0, 560, new(0x6c, 0xb4, 0xe0), Palette.Bone);
        foreach ((float x, float y, float s) in ((float, float, float)[])[(150, 300, 1.7f), (610, 240, 1.25f), (930, 350, 1.9f)])
            Cloud(c, SKColors.White.WithAlpha(170), x, y, s);
        Ridge(new(0xb4, 0xb4, 0xd0), 430, 86, 3, 0.7f);
        Ridge(new(0x96, 0xa2, 0xc0), 500, 62, 4, 2.1f);
        Hills(new(0x86, 0xae, 0x92), 560, 22, 2, 0.4f);
        Hills(new(0x6c, 0x9c, 0x74), 596, 16, 3, 1.9f);

        void Ridge(SKColor color, float y, float height, int peaks, float shift) => Land(c, color, SkyHeight, x =>
        {
            // Peaks must be whole, so that the remainder is the same at both edges. With 3 peaks
            // and a shift of 0.7 it is 0.7 at 0 and at 1; there tooth is 0.6 and small 0.4, which
            // puts the far ridge at about 370.
            float tooth = 1 - MathF.Abs((x * peaks + shift) % 1 * 2 - 1), small = MathF.Abs((x * peaks * 3 + shift) % 1 * 2 - 1);
            return y - height * tooth - small * height * 0.24f;
        });

        void Hills(SKColor color, float y, float height, int waves, float shift) =>
            Land(c, color, SkyHeight, x => y - height * MathF.Sin(x * waves * MathF.Tau + shift));
    }

    /// <summary>All below a line, whose height is asked for from the left edge, 0, to the right one, 1.</summary>
    static void Land(SKCanvas c, SKColor color, float bottom, Func<float, float> line) => Shape(c, color,
        At($"M0 {bottom} ") + string.Concat(Enumerable.Range(0, 109).Select(i => At($"L{i * 10} {line(i / 108f)} "))) + At($"V{bottom} Z"));

    /// <summary>Layers, the darker the deeper, with pebbles and the print of a snail or two.</summary>
    public static void Earth(SKCanvas c)
    {
        const int layers = 7;
        // The numbers are taken in order, so one more or one less call moves everything painted
        // after it.
        Random random = new(8);
        c.ClipRect(new(0, 0, Width, EarthHeight));
        for (int i = 0; i < layers; i++)
        {
            SKColor tone = Mix(earth, deep, i / (layers - 1f));
            // Layers begin at whole pixels: 214, 428, 642 and so on. The first starts at -40,
            // because its waves go down by at most 29 and must not bare the top edge.
            float top = i == 0 ? -40 : i * EarthHeight / layers, shift = i * 2.3f;
            Land(c, tone, EarthHeight, x => top + 20 * MathF.Sin(x * MathF.Tau + shift) + 9 * MathF.Sin(x * MathF.Tau * 3 + shift * 2));
            for (int n = 0; n < 46; n++)
                Spot(top + random.NextSingle() * EarthHeight / layers, 4 + random.NextSingle() * 9,
                    n % 3 == 0 ? Lighter(tone, 0.16f) : Darker(tone, 0.86f));
            // Starting 30 below the layer's line keeps a pebble's middle clear of those waves.
            for (int n = 0; n < 4; n++)
                Pebble(top + 30 + random.NextSingle() * 150, 8 + random.NextSingle() * 10, Lighter(tone, 0.2f), Darker(tone, 0.76f));
        }
        Print(250, 760, 44, 0.4f);
        Print(850, 1190, 58, 2.2f);

        void Spot(float y, float r, SKColor tone)
        {
            float x = random.NextSingle() * Width;
            Around(x, r, x => c.DrawOval(x, y, r * 1.6f, r * 0.6f, Fill(tone.WithAlpha(150))));
        }

        void Pebble(float y, float r, SKColor light, SKColor dark)
        {
            float x = random.NextSingle() * Width;
            // Twice the radius is more than the pebble's half width, 1.3 r + 2, for radii from 8
            // to 18, so no overhang is missed.
            Around(x, r * 2, x =>
            {
                c.DrawOval(x, y + 3, r * 1.3f + 2, r + 2, Fill(dark));
                c.DrawOval(x, y, r * 1.3f, r, Fill(light));
            });
        }

        void Print(float x, float y, float r, float turn)
        {
            string way = "";
            for (int i = 0; i <= 60; i++)
            {
                (float sin, float cos) = MathF.SinCos(i / 60f * MathF.Tau * 2.4f + turn);
                // The spiral shrinks to an eleventh of its radius and not to nothing: from 44 to
                // 4.
                float away = r * (1 - i / 66f);
                way += At($"{(i == 0 ? 'M' : 'L')}{x + cos * away} {y + sin * away} ");
            }
            Stroke(c, SKColors.White.WithAlpha(26), 8, way);
        }

        // Paints a thing near a side edge once more, one width away, so that what is cut off on
        // one side appears on the other: x = 5 comes again at 1085.
        static void Around(float x, float reach, Action<float> draw)
        {
            draw(x);
            if (x < reach) draw(x + Width);
            if (x > Width - reach) draw(x - Width);
        }
    }

    public static void Grass(SKCanvas c)
    {
        Random random = new(4);
        SKColor green = new(0x5c, 0x9a, 0x4a);
        c.DrawRect(0, 22, Width, 14, Fill(Darker(green, 0.8f)));
        for (int i = 0; i < 72; i++)
        {
            // Drawn once per tuft, before the loop below, so that both copies are the same. Tips
            // end between 2 and 14 and roots between 39 and 57, inside the height of 64.
            float x = i * 15, lean = random.NextSingle() * 12 - 6, up = 12 + random.NextSingle() * 12, down = 8 + random.NextSingle() * 18;
            // The 72 tufts divide by three, so the order of tones also runs on across the edge.
            SKColor tone = (i % 3) switch { 0 => Lighter(green, 0.16f), 1 => green, _ => Darker(green, 0.86f) };
            // The tuft at 0 comes again at 1080, and each edge shows one half of it.
            foreach (float at in (float[])[x, x < 20 ? x + Width : x - Width])
            {
                Shape(c, Darker(tone, 0.8f), At($"M{at - 9} 28 Q{at} {34 + down * 2} {at + 9} 28 Z"));
                Shape(c, tone, At($"M{at - 10} 34 Q{at - 3} 24 {at + lean} {26 - up} Q{at + 6} 24 {at + 10} 34 Z"));
            }
        }
    }

    /// <summary>Where the first digging was done: half a round, its middle at the middle of the upper edge.</summary>
    public static void Pit(SKCanvas c)
    {
        SKColor dark = new(0x43, 0x2c, 0x30);
        Random random = new(3);
        c.DrawCircle(PitRadius + 20, 0, PitRadius + 10, Fill(Darker(earth, 0.7f)));
        c.DrawCircle(PitRadius + 20, 0, PitRadius, Round(PitRadius + 20, -60, PitRadius + 60, Darker(dark, 0.76f), dark));
        // One clod for each 26th of the half round, at a random place within it: uneven, but
        // without big gaps. Angles from 0 to 180 degrees point downwards here.
        for (int i = 0; i < 26; i++) // clods break the edge
        {
            (float sin, float cos) = MathF.SinCos((i + random.NextSingle()) * MathF.PI / 26);
            float r = 8 + random.NextSingle() * 14;
            c.DrawOval(PitRadius + 20 + cos * (PitRadius + 3), sin * (PitRadius + 3), r, r * 0.8f,
                Fill(Darker(earth, i % 2 == 0 ? 0.7f : 0.84f)));
        }
    }
}
