using SkiaSharp;

namespace ContentBuilder;

/// <summary>Short words for what drawn pictures are made of. Paths are written as in SVG.</summary>
public static class Painting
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

    public static SKColor Darker(SKColor color, float by) =>
        new((byte)(color.Red * by), (byte)(color.Green * by), (byte)(color.Blue * by), color.Alpha);
}
