/*
 * Fills the "news" folder of a release folder with the files beside this tool and two drawn
 * pictures. AddTo puts the server addresses into the texts; Draw paints from back to front: sky,
 * three rows of hills, lanterns. A file that is already there is left alone, so a changed text or
 * picture outlives the next publishing, and a new address doesn't reach the old texts.
 */
using Engine;
using SkiaSharp;

namespace Publisher;

/// <summary>A notice board and a list of servers to begin with. A release folder that has its own keeps them.</summary>
static class Board
{
    public static void AddTo(string folder, string[] addresses)
    {
        string news = Path.Combine(folder, "news");
        Directory.CreateDirectory(news);
        foreach (string file in Directory.GetFiles(Path.Combine(AppContext.BaseDirectory, "Board")))
        {
            string to = Path.Combine(news, Path.GetFileName(file));
            if (File.Exists(to)) continue;
            // With a single address, both placeholders get the same one.
            WholeFile.Write(to, File.ReadAllText(file).Replace("$address", addresses[0]).Replace("$second", addresses[^1]));
        }
        Draw(Path.Combine(news, "lanterns.png"), new(0x1b, 0x1a, 0x3c), new(0x74, 0x3d, 0x70), lanterns: 14);
        Draw(Path.Combine(news, "mountains.png"), new(0x5b, 0x8f, 0xc7), new(0xf6, 0xd0, 0xa2), lanterns: 0);
    }

    /// <summary>Hills under a sky that goes from one colour to the other, with lights in it or without.</summary>
    static void Draw(string file, SKColor high, SKColor low, int lanterns)
    {
        if (File.Exists(file)) return;
        using SKBitmap picture = new(960, 400);
        using SKCanvas canvas = new(picture);
        using SKPaint paint = new() { IsAntialias = true };
        using (SKShader sky = SKShader.CreateLinearGradient(new(0, 0), new(0, 300), [high, low], SKShaderTileMode.Clamp))
        {
            paint.Shader = sky;
            canvas.DrawRect(0, 0, 960, 400, paint);
            // A shader goes before the paint's colour, so it must be gone before the hills are
            // filled.
            paint.Shader = null;
        }
        for (int i = 0; i < 3; i++)
        {
            using SKPathBuilder hills = new();
            hills.MoveTo(0, 400);
            for (int x = 0; x <= 960; x += 8)
                hills.LineTo(x, 230 + i * 50 + MathF.Sin(x / (150f - i * 30) + i * 2) * (lanterns > 0 ? 24 : 60 - i * 18));
            hills.LineTo(960, 400);
            paint.Color = new((byte)(0x6a - i * 0x18), (byte)(0x3f - i * 0x0c), (byte)(0x78 - i * 0x14));
            using SKPath path = hills.Detach();
            canvas.DrawPath(path, paint);
        }
        // The fixed seed puts the lanterns in the same places at every run.
        Random random = new(5);
        for (int i = 0; i < lanterns; i++)
        {
            float x = random.Next(40, 920), y = random.Next(30, 230), size = random.Next(8, 18);
            paint.Color = new(0xff, 0xc8, 0x4a, 0x38);
            canvas.DrawCircle(x, y, size * 2.4f, paint);
            paint.Color = new(0xff, 0xd9, 0x80);
            canvas.DrawRoundRect(x - size * 0.7f, y - size, size * 1.4f, size * 2, 5, 5, paint);
        }
        using WholeFile output = new(file);
        picture.Encode(output, SKEncodedImageFormat.Png, 100);
        output.Keep();
    }
}
