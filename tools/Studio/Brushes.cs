using SkiaSharp;
using static ContentBuilder.Painting;

namespace ContentBuilder;

/// <summary>
/// Colours that run into each other: the forms of large figures in the light that everything stands in, skies, clouds, glows, shadows.
/// </summary>
public static class Brushes
{
    /// <summary>A solid thing: lighter towards the upper left, with an edge of light there and one of shade across.</summary>
    public static void Form(SKCanvas c, SKColor color, string path, float depth = 9)
    {
        using SKPath shape = SKPath.ParseSvgPathData(path);
        SKRect box = shape.Bounds;
        using SKPaint paint = new()
        {
            IsAntialias = true,
            Shader = SKShader.CreateLinearGradient(new(box.Left, box.Top), new(box.Left + box.Width * 0.5f, box.Bottom),
                [Lighter(color, 0.14f), color, Darker(color, 0.88f)], [0, 0.45f, 1], SKShaderTileMode.Clamp),
        };
        c.DrawPath(shape, paint);
        Side(-depth, Darker(color, 0.72f));
        Side(depth * 0.45f, Lighter(color, 0.5f));

        void Side(float by, SKColor tone)
        {
            using SKPath rest = new(shape), moved = new(shape);
            moved.Transform(SKMatrix.CreateTranslation(by * 0.6f, by));
            using SKPath? side = rest.Op(moved, SKPathOp.Difference);
            if (side is not null) c.DrawPath(side, Fill(tone));
        }
    }

    /// <summary>An arm or a leg: a round bar along a line, lit like a form.</summary>
    public static void Limb(SKCanvas c, SKColor color, float width, string path)
    {
        Stroke(c, Darker(color, 0.78f), width, path);
        c.Save();
        c.Translate(-width * 0.06f, -width * 0.07f);
        Stroke(c, color, width * 0.84f, path);
        c.Translate(-width * 0.2f, -width * 0.12f);
        Stroke(c, Lighter(color, 0.35f), width * 0.16f, path);
        c.Restore();
    }

    public static SKColor Mix(SKColor a, SKColor b, float share) => new((byte)float.Lerp(a.Red, b.Red, share),
        (byte)float.Lerp(a.Green, b.Green, share), (byte)float.Lerp(a.Blue, b.Blue, share));

    /// <summary>Draws something at another place and size.</summary>
    public static void At(SKCanvas c, float x, float y, float size, Action<SKCanvas> draw)
    {
        c.Save();
        c.Translate(x, y);
        c.Scale(size);
        draw(c);
        c.Restore();
    }

    /// <summary>Something painted on a form, cut to it.</summary>
    public static void Within(SKCanvas c, string path, Action draw)
    {
        using SKPath shape = SKPath.ParseSvgPathData(path);
        c.Save();
        c.ClipPath(shape, antialias: true);
        draw();
        c.Restore();
    }

    /// <summary>Something that shines, from one colour at a point to another at the next.</summary>
    public static void Light(SKCanvas c, string path, SKPoint from, SKPoint to, params SKColor[] colors)
    {
        using SKPath shape = SKPath.ParseSvgPathData(path);
        using SKShader light = SKShader.CreateLinearGradient(from, to, colors, SKShaderTileMode.Clamp);
        c.DrawPath(shape, new() { IsAntialias = true, Shader = light });
    }

    /// <summary>An area whose colours run from above to below: the first down to a height, the last from another on.</summary>
    public static void Down(SKCanvas c, SKRect area, float from, float to, params SKColor[] colors)
    {
        using SKShader light = SKShader.CreateLinearGradient(new(0, from), new(0, to), colors, SKShaderTileMode.Clamp);
        c.DrawRect(area, new() { Shader = light });
    }

    /// <summary>One colour that fades outwards until nothing is left.</summary>
    public static void Glow(SKCanvas c, float x, float y, float radius, SKColor color) =>
        Glow(c, x, y, radius, color, color.WithAlpha(0));

    /// <summary>A ball of light, from its middle outwards.</summary>
    public static void Glow(SKCanvas c, float x, float y, float radius, params SKColor[] colors)
    {
        using SKShader light = SKShader.CreateRadialGradient(new(x, y), radius, colors, SKShaderTileMode.Clamp);
        c.DrawCircle(x, y, radius, new() { IsAntialias = true, Shader = light });
    }

    /// <summary>A small round cloud of a far sky, 86 wide at a size of 1.</summary>
    public static void Cloud(SKCanvas c, SKColor color, float x, float y, float size)
    {
        using SKPathBuilder puffs = new(); // one form, so that half clear clouds have no seams
        for (int i = -2; i <= 2; i++) puffs.AddCircle(x + i * 17 * size, y - (i is -2 or 2 ? 0 : 6 * size), (i is -2 or 2 ? 9 : 14) * size);
        using SKPath cloud = puffs.Detach();
        c.DrawPath(cloud, Fill(color));
    }

    public static void Oval(SKCanvas c, SKColor color, float x, float y, float width, float height) =>
        c.DrawOval(x, y, width / 2, height / 2, Fill(color));

    /// <summary>An eye: a dark dot with a light in it.</summary>
    public static void Eye(SKCanvas c, float x, float y, float width, float height)
    {
        Oval(c, Palette.Ink, x, y, width, height);
        Oval(c, SKColors.White, x - width * 0.14f, y - height * 0.22f, width * 0.34f, height * 0.28f);
        Oval(c, SKColors.White.WithAlpha(110), x + width * 0.16f, y + height * 0.22f, width * 0.24f, height * 0.16f);
    }

    public static void Shadow(SKCanvas c, float x, float width) =>
        c.DrawOval(x, 0, width / 2, width * 0.1f, new() { IsAntialias = true, Color = Palette.Plum.WithAlpha(120),
            MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 5) });
}
