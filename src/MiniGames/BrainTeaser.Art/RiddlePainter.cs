using System.Globalization;
using System.Runtime.CompilerServices;

namespace ryxTessolin.Art;

/// <summary>Saves a riddle's pictures. A unit of the world is 100 wide here, and sharp on a large screen.</summary>
sealed class RiddlePainter(GeneratorOutput output, string folder)
{
    public const float Fineness = 1.44f;
    /// <summary>As wide as all that is seen.</summary>
    const int Whole = 750;
    /// <summary>Texels that a picture may need beyond each of its edges, for outlines above all.</summary>
    const int Spare = 24;

    /// <summary>
    /// What is drawn a little beyond an edge gets the room that it needs there, and the pivot stays where it is. What would
    /// be cut all the same is refused, unless it belongs to a backdrop.
    /// </summary>
    /// <param name="ends">How much at the top and at the bottom stays as it is when the picture is drawn longer.</param>
    /// <param name="fills">It is meant to end at its edges.</param>
    public void Save(string name, int width, int height, Action<SKCanvas> draw, string pivot = "0.5 0.5",
        (int Top, int Bottom) ends = default, bool fills = false, [CallerFilePath] string from = "", [CallerLineNumber] int line = 0)
    {
        string file = $"{folder}{name}.png";
        int wide = (int)(width * Fineness), high = (int)(height * Fineness);
        using SKSurface surface = SKSurface.Create(new SKImageInfo(wide + 2 * Spare, high + 2 * Spare, SKColorType.Rgba8888));
        surface.Canvas.Translate(Spare, Spare);
        surface.Canvas.Scale(Fineness);
        draw(surface.Canvas);
        (int left, int top, int right, int bottom) = fills || width >= Whole ? default : Beyond(surface);
        if (Math.Max(Math.Max(left, right), Math.Max(top, bottom)) > Spare)
            output.Problems.Add(new(from, line), $"{file} is cut at an edge: draw it smaller, or save it larger");

        (int Wide, int High) size = (wide + left + right, high + top + bottom);
        output.Picture(file, size.Wide, size.High, c => c.DrawSurface(surface, left - Spare, top - Spare));
        float[] at = [.. pivot.Split(' ').Select(static part => float.Parse(part, CultureInfo.InvariantCulture))];
        string middle = FormattableString.Invariant($"{(at[0] * wide + left) / size.Wide:0.####} {(at[1] * high + bottom) / size.High:0.####}");
        string border = FormattableString.Invariant($"0 {ends.Bottom * Fineness + bottom} 0 {ends.Top * Fineness + top}");
        output.Text($"{file}.xml", $"""<Texture><sprite pixelsPerUnit="144" pivot="{middle}" border="{border}"/></Texture>""");
    }

    /// <summary>How many texels are needed beyond each edge, the last one of which is clear.</summary>
    static (int Left, int Top, int Right, int Bottom) Beyond(SKSurface surface)
    {
        const byte faint = 12;
        using SKPixmap pixels = surface.PeekPixels();
        ReadOnlySpan<byte> texels = pixels.GetPixelSpan();
        int width = pixels.Width, height = pixels.Height, left = width, top = height, right = -1, bottom = -1;
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++)
            {
                if (texels[y * pixels.RowBytes + x * 4 + 3] <= faint) continue;
                (left, top, right, bottom) = (Math.Min(left, x), Math.Min(top, y), Math.Max(right, x), y);
            }
        return (Needed(left), Needed(top), Needed(width - 1 - right), Needed(height - 1 - bottom));

        static int Needed(int clear) => Math.Max(0, Spare + 1 - clear);
    }
}
