/*
 * Draws two small icons and an animated WebP of a lantern boat, and hands them to the output in
 * Run. Disc and Shape do the drawing that icons and film share. Film lets Frame draw the numbered
 * pictures in parallel, encodes them in order and then disposes of them. Frame works out what it
 * shows from its number alone, so no picture depends on another.
 */
namespace Ostra.Player.Art;

/// <summary>What stands between the words on the gallery's page of texts, and a short film of a lantern that crosses a lake.</summary>
sealed class TextPictures : Generator
{
    const int Width = 480, Height = 200, Frames = 120;

    public override void Run(GeneratorOutput output)
    {
        output.Picture("gallery/texts/coin.png", 64, 64, static canvas =>
        {
            // The darker disc spans 2 to 62 from top to bottom and the gold one over it 3 to 57,
            // so 5 pixels of rim show below and 1 above.
            Disc(canvas, 32, 32, 30, new(0xffd8921c));
            Disc(canvas, 32, 30, 27, Palette.Gold);
            Disc(canvas, 32, 30, 18, new(0xfff0b03f));
        });
        output.Picture("gallery/texts/gem.png", 64, 64, static canvas =>
        {
            Shape(canvas, new(0xff3fb98a), new(32, 60), new(4, 24), new(16, 8), new(48, 8), new(60, 24));
            Shape(canvas, new(0xff8ff0c8), new(32, 60), new(20, 24), new(44, 24));
            Shape(canvas, new(0xff68d9ac), new(20, 24), new(16, 8), new(48, 8), new(44, 24));
        });
        output.Bytes("gallery/texts/lake.video", Film());
    }

    static void Disc(SKCanvas canvas, float x, float y, float radius, SKColor color)
    {
        using SKPaint paint = new() { Color = color, IsAntialias = true };
        canvas.DrawCircle(x, y, radius, paint);
    }

    static void Shape(SKCanvas canvas, SKColor color, params SKPoint[] corners)
    {
        using SKPaint paint = new() { Color = color, IsAntialias = true };
        using SKPathBuilder builder = new();
        builder.MoveTo(corners[0]);
        foreach (SKPoint corner in corners) builder.LineTo(corner);
        builder.Close();
        using SKPath path = builder.Detach();
        canvas.DrawPath(path, paint);
    }

    static byte[] Film()
    {
        SKBitmap[] pictures = [.. Enumerable.Range(0, Frames).AsParallel().AsOrdered().Select(Frame)];
        // 120 pictures of 100 ms each make 12 seconds.
        SKWebpEncoderFrame[] frames = [.. pictures.Select(p => new SKWebpEncoderFrame(p, TimeSpan.FromMilliseconds(100)))];
        using MemoryStream file = new();
        SKWebpEncoder.EncodeAnimated(file, frames, new(SKWebpEncoderCompression.Lossy, 88));
        foreach (SKBitmap picture in pictures) picture.Dispose();
        return file.ToArray();
    }

    static SKBitmap Frame(int number)
    {
        // Marked as opaque, so sky and water together have to cover the whole picture.
        SKBitmap picture = new(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Opaque));
        using SKCanvas canvas = new(picture);
        // Time stops at 119/120, one step short of 1, so whatever makes whole turns in it, as
        // stars and waves do, joins up when the film repeats.
        float time = number / (float)Frames, shore = Height * 0.55f;
        using SKPaint sky = new(), water = new() { Color = new(0xff101a3a) }, hill = new() { Color = new(0xff141b33), IsAntialias = true };
        sky.Shader = SKShader.CreateLinearGradient(default, new(0, shore), [new(0xff0a1030), new(0xff4a3a70)], SKShaderTileMode.Clamp);
        canvas.DrawRect(0, 0, Width, shore, sky);
        // The same seed for each frame keeps the stars in place; one more draw inside the loop
        // would move those that follow.
        RandomSource random = new(5);
        for (int i = 0; i < 50; i++)
        {
            // One to three whole turns a film. The result lies between 0 and 1, which keeps alpha
            // between 60 and 220.
            float twinkle = 0.5f + 0.5f * MathF.Sin(i * 1.7f + time * MathF.Tau * (1 + i % 3));
            SKColor color = SKColors.White.WithAlpha((byte)(60 + 160 * twinkle));
            Disc(canvas, random.Range(0f, Width), random.Range(0f, shore), random.Range(0.6f, 1.2f), color);
        }
        for (int i = 0; i < 6; i++) canvas.DrawCircle(i * 100 - 10, shore + 60, 80 + i % 3 * 14, hill);
        // Comes after the hills to hide their lower parts, as their centres lie 60 below the
        // shore.
        canvas.DrawRect(0, shore, Width, Height, water);

        // Goes from 48 left of the picture to about 43 right of it, so the hull, which reaches 20
        // to either side, is out of sight at both ends.
        float x = Width * (time * 1.2f - 0.1f), y = shore + 34 + 3 * MathF.Sin(time * MathF.Tau * 4);
        using SKPaint glow = new() { BlendMode = SKBlendMode.Plus };
        glow.Shader = SKShader.CreateRadialGradient(new(x, y), 90, [new(0x90ff9a40), new(0x00ff9a40)], SKShaderTileMode.Clamp);
        canvas.DrawCircle(x, y, 90, glow);
        for (int i = 0; i < 9; i++) // its light on the waves
        {
            // Lower strips are narrower and fainter, alpha falling from 150 to 30, and sway more:
            // the first stays still, the last moves by up to 14 * 8 / 9, about 12.
            float wave = 14 * MathF.Sin(i * 1.3f + time * MathF.Tau * 6), wide = 26 - i * 2;
            using SKPaint light = new() { Color = new SKColor(0xffffb45a).WithAlpha((byte)(150 - i * 15)) };
            canvas.DrawRect(x - wide / 2 + wave * i / 9, y + 16 + i * 7, wide, 2, light);
        }
        Shape(canvas, new(0xff5a2a1c), new(x - 20, y + 8), new(x + 20, y + 8), new(x + 12, y + 16), new(x - 12, y + 16));
        using SKPaint lantern = new() { Color = new(0xffffc56a), IsAntialias = true };
        canvas.DrawRoundRect(x - 9, y - 18, 18, 26, 6, 6, lantern);
        Disc(canvas, x, y - 4, 6, new(0xfffff0c8));
        return picture;
    }
}
