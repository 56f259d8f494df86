namespace VelkorEnter.Art;

/// <summary>The sky all around: a warm horizon, and below it a sea of clouds, since half of what one sees lies below the road.</summary>
sealed class RunnerSky : Generator
{
    const int Width = 2048, Height = 1024, Horizon = Height / 2;

    static readonly SKColor top = new(0x3d, 0x8f, 0xea), sky = new(0x9f, 0xd4, 0xf8), warm = new(0xff, 0xec, 0xd2),
        sea = new(0xb4, 0xd3, 0xf6),
        deep = new(0x6f, 0xa4, 0xe4);

    public override void Run(GeneratorOutput output)
    {
        output.Picture(Kit.Folder + "sky.png", Width, Height, Paint);
        output.Text(Kit.Folder + "sky.png.xml", """<Texture wrap="Repeat"/>""");
    }

    static void Paint(SKCanvas c)
    {
        Down(c, new(0, 0, Width, Horizon), 0, Horizon, top, top, sky, warm);
        Down(c, new(0, Horizon, Width, Height), Horizon, Height, warm, sea, deep, deep);
        Glow(c, Width * 0.42f, Horizon - 150, 330, new SKColor(0xff, 0xf6, 0xdc, 0xd0));
        c.DrawCircle(Width * 0.42f, Horizon - 150, 40, Fill(new(0xff, 0xfb, 0xee)));

        RandomSource random = new(11);
        Hills(30, Mix(sky, Palette.Mauve, 0.22f), 0);
        Hills(17, Mix(sky, Palette.Mauve, 0.34f), 2.1f);
        // clouds above lie in rows, the farther the smaller
        for (int row = 0; row < 4; row++)
            for (int n = 0; n < 9; n++)
                Puff(random.Range(0f, Width), Horizon - 44 - row * row * 34 - random.Range(0f, 26f), 16 + row * 15,
                    SKColors.White.WithAlpha(235), 0.55f);
        // and below they close up to a sea
        for (int row = 0; row < 9; row++)
        {
            float y = Horizon + 10 + row * row * 4.6f, size = 13 + row * 9;
            SKColor tone = Mix(Mix(warm, SKColors.White, 0.5f), Mix(sea, SKColors.White, 0.35f),
                row / 9f).WithAlpha((byte)(230 - row * 16));
            for (float x = random.Range(0f, size); x < Width; x += size * random.Range(1.6f, row < 4 ? 3f : 5.5f))
                Puff(x, y + random.Range(-6f, 6f), size, tone, 0.4f);
        }

        void Hills(float high, SKColor tone, float phase)
        {
            using SKPathBuilder path = new();
            path.MoveTo(0, Horizon + 4);
            for (int x = 0; x <= Width; x += 4)
            {
                float angle = x * MathF.Tau / Width;
                float up = MathF.Abs(MathF.Sin(angle * 5 + phase)) * 0.55f + MathF.Abs(MathF.Sin(angle * 13 + phase * 2))
                    * 0.3f + MathF.Abs(MathF.Sin(angle * 29)) * 0.15f;
                path.LineTo(x, Horizon + 2 - up * high);
            }
            path.LineTo(Width, Horizon + 4);
            using SKPath hills = path.Detach();
            c.DrawPath(hills, Fill(tone));
        }

        void Puff(float x, float y, float size, SKColor tone, float flat)
        {
            foreach (float over in (ReadOnlySpan<float>)[-Width, 0, Width]) // it goes on beyond the picture's edge
            {
                if (x + over < -size * 4 || x + over > Width + size * 4) continue;
                SKPaint shade = Fill(Mix(tone, sea, 0.4f).WithAlpha(tone.Alpha)), light = Fill(tone);
                foreach ((float dx, float dy, float r) in (ReadOnlySpan<(float, float, float)>)[(-1.5f, 0.2f, 0.6f), (-0.7f, -0.15f, 0.9f),
                    (0.3f, -0.3f, 1.1f), (1.3f, 0, 0.8f), (2, 0.25f, 0.5f)])
                {
                    c.DrawOval(x + over + dx * size, y + (dy + 0.22f) * size * flat, r * size, r * size * flat, shade);
                    c.DrawOval(x + over + dx * size, y + dy * size * flat, r * size, r * size * flat * 0.9f, light);
                }
            }
        }
    }
}
