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
        SKRectI added = output.Picture(file, wide, high, Spare, grows: !fills && width < Whole, c =>
        {
            c.Scale(Fineness);
            draw(c);
        });
        if (Math.Max(Math.Max(added.Left, added.Right), Math.Max(added.Top, added.Bottom)) > Spare)
            output.Problems.Add(new(from, line), $"{file} is cut at an edge: draw it smaller, or save it larger");

        (int Wide, int High) size = (wide + added.Left + added.Right, high + added.Top + added.Bottom);
        float[] at = [.. pivot.Split(' ').Select(static part => float.Parse(part, CultureInfo.InvariantCulture))];
        string middle = FormattableString.Invariant($"{(at[0] * wide + added.Left) / size.Wide:0.####} {(at[1] * high + added.Bottom) / size.High:0.####}");
        string border = FormattableString.Invariant($"0 {ends.Bottom * Fineness + added.Bottom} 0 {ends.Top * Fineness + added.Top}");
        output.Text($"{file}.xml", $"""<Texture><sprite pixelsPerUnit="144" pivot="{middle}" border="{border}"/></Texture>""");
    }
}
