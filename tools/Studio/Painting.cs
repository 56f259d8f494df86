using SkiaSharp;

namespace ContentBuilder;

/// <summary>Short words for what drawn pictures are made of. Paths are written as in SVG.</summary>
public static partial class Painting
{
    public static void Shape(SKCanvas c, SKColor color, string path)
    {
        using SKPath shape = SKPath.ParseSvgPathData(path);
        c.DrawPath(shape, Fill(color));
    }

    public static void Stroke(SKCanvas c, SKColor color, float width, string path)
    {
        using SKPath shape = SKPath.ParseSvgPathData(path);
        c.DrawPath(shape, Line(color, width));
    }

    public static SKPaint Fill(SKColor color) => new() { Color = color, IsAntialias = true };
    public static SKPaint Line(SKColor color, float width) =>
        new() { Color = color, IsAntialias = true, IsStroke = true, StrokeWidth = width, StrokeCap = SKStrokeCap.Round,
            StrokeJoin = SKStrokeJoin.Round };
    public static SKPaint Round(float x, float y, float radius, SKColor inner, SKColor outer) =>
        new() { IsAntialias = true, Shader = SKShader.CreateRadialGradient(new(x, y), radius, [inner, outer], SKShaderTileMode.Clamp) };

    /// <summary>A solid thing in the light that all pictures share, from the upper left: a shine there, a shade across.</summary>
    /// <param name="depth">How broad both are.</param>
    public static void Solid(SKCanvas c, SKColor color, string path, float depth = 5)
    {
        using SKPath shape = SKPath.ParseSvgPathData(path);
        c.DrawPath(shape, Fill(color));
        Side(-depth, Darker(color, 0.76f));
        Side(depth * 0.6f, Lighter(color, 0.45f));

        void Side(float by, SKColor tone)
        {
            using SKPath rest = new(shape), moved = new(shape);
            moved.Transform(SKMatrix.CreateTranslation(by * 0.6f, by));
            using SKPath? side = rest.Op(moved, SKPathOp.Difference);
            if (side is not null) c.DrawPath(side, Fill(tone));
        }
    }

    /// <summary>Draws something with a line of ink around all of it. What is half clear in it gets a dark ground.</summary>
    public static void Outlined(SKCanvas c, float width, Action<SKCanvas> draw)
    {
        using SKPictureRecorder recorder = new();
        draw(recorder.BeginRecording(SKRect.Create(-4096, -4096, 8192, 8192)));
        using SKPicture picture = recorder.EndRecording();
        using SKPaint ink = new() { ColorFilter = SKColorFilter.CreateBlendMode(Palette.Ink, SKBlendMode.SrcIn) };
        const int around = 20;
        for (int i = 0; i < around; i++)
        {
            (float y, float x) = MathF.SinCos(i * MathF.Tau / around);
            c.Save();
            c.Translate(x * width, y * width);
            c.DrawPicture(picture, ink);
            c.Restore();
        }
        c.DrawPicture(picture);
    }

    public static SKColor Lighter(SKColor color, float by) => new((byte)(color.Red + (255 - color.Red) * by),
        (byte)(color.Green + (255 - color.Green) * by), (byte)(color.Blue + (255 - color.Blue) * by), color.Alpha);

    public static SKColor Darker(SKColor color, float by) =>
        new((byte)(color.Red * by), (byte)(color.Green * by), (byte)(color.Blue * by), color.Alpha);
}
