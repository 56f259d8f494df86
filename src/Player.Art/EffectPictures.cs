/*
 * Paints the particle pictures: one glow, a sheet of four puffs, a strip of eight confetti frames
 * and a log. Blob is the soft ball behind both the glow and the puffs. The sheets are laid out by
 * arithmetic on the frame number, so a picture's size in Run and the cell size in its method must
 * change together.
 */
namespace Ostra.Player.Art;

/// <summary>Particles, white where an effect gives them their colour.</summary>
sealed class EffectPictures : Generator
{
    public override void Run(GeneratorOutput output)
    {
        output.Picture("gallery/effects/glow.png", 64, 64, static canvas => Blob(canvas, 32, 32, 32, 1));
        output.Picture("gallery/effects/puffs.png", 256, 256, Puffs);
        foreach (string place in (string[])["gallery/effects", "arena"]) output.Picture(place + "/confetti.png", 256, 32, Confetti);
        output.Picture("gallery/effects/log.png", 320, 64, Log);
    }

    static void Blob(SKCanvas canvas, float x, float y, float radius, float alpha)
    {
        // Alpha is a fraction from 0 to 1, since the cast to byte needs at most 255. For 0.34 the
        // three stops get 86, 33 and 0.
        SKColor full = SKColors.White.WithAlpha((byte)(alpha * 255));
        Glow(canvas, x, y, radius, full, full.WithAlpha((byte)(alpha * 98)), full.WithAlpha(0));
    }

    /// <summary>Four clouds, each of many soft balls.</summary>
    static void Puffs(SKCanvas canvas)
    {
        RandomSource random = new(7);
        for (int n = 0; n < 4; n++)
        {
            // The remainder picks the column and the quotient the row, so n = 3 is centred on
            // (192, 192).
            Vector2 center = new(n % 2 * 128 + 64, n / 2 * 128 + 64);
            for (int i = 0; i < 26; i++)
            {
                Vector2 away = random.InsideCircle() * 34;
                // An offset of up to 34 and a radius of up to 28 reach 62 from the centre, inside
                // the cell's 64, as long as InsideCircle keeps to the unit circle.
                float radius = random.Range(12f, 28f);
                Blob(canvas, center.X + away.X, center.Y + away.Y, radius, 0.34f);
            }
        }
    }

    /// <summary>A scrap of paper in eight positions of a somersault, its back a little darker.</summary>
    static void Confetti(SKCanvas canvas)
    {
        for (int n = 0; n < 8; n++)
        {
            (float sin, float cos) = MathF.SinCos((n + 0.25f) * MathF.Tau / 8);
            // A positive cosine shows the front, from 175 to 255; otherwise the back, from 135 to
            // 195. Frame 0 stands at 11.25 degrees and gets 222.
            byte light = (byte)(cos > 0 ? 215 + 40 * sin : 165 + 30 * sin);
            using SKPaint paint = new() { Color = new(light, light, light), IsAntialias = true };
            // The scrap is flattened by the cosine, and its top and bottom edges shift opposite
            // ways by the lean. At most 3 pixels of lean keep it between 5 and 27 of its 32 pixel
            // frame.
            float height = MathF.Max(2, MathF.Abs(cos) * 22), lean = sin * 3;
            using SKPathBuilder path = new();
            path.MoveTo(n * 32 + 8 + lean, 16 - height / 2);
            path.LineTo(n * 32 + 24 + lean, 16 - height / 2);
            path.LineTo(n * 32 + 24 - lean, 16 + height / 2);
            path.LineTo(n * 32 + 8 - lean, 16 + height / 2);
            path.Close();
            using SKPath scrap = path.Detach();
            canvas.DrawPath(scrap, paint);
        }
    }

    static void Log(SKCanvas canvas)
    {
        using SKPaint paint = new() { IsAntialias = true };
        paint.Shader = SKShader.CreateLinearGradient(new(0, 0), new(0, 64),
            [new(0x8a, 0x5a, 0x36), new(0x4a, 0x2c, 0x1a), new(0x26, 0x16, 0x10)], SKShaderTileMode.Clamp);
        canvas.DrawRoundRect(0, 4, 320, 56, 26, 26, paint);
        using SKPaint end = new() { IsAntialias = true, Color = new(0xc8, 0x96, 0x5c) },
            ring = new() { IsAntialias = true, Color = new(0x8a, 0x5a, 0x36), IsStroke = true, StrokeWidth = 3 };
        // The cut end lies over the body's right side and must follow it, with the rings last.
        canvas.DrawOval(292, 32, 20, 25, end);
        canvas.DrawOval(292, 32, 12, 15, ring);
        canvas.DrawOval(292, 32, 5, 6, ring);
    }
}
