namespace ryxTessolin.Art;

/// <summary>Saves a riddle's pictures. A unit of the world is 100 wide here, and sharp on a large screen.</summary>
sealed class RiddlePainter(GeneratorOutput output, string folder)
{
    public const float Fineness = 1.44f;

    /// <param name="ends">How much at the top and at the bottom stays as it is when the picture is drawn longer.</param>
    public void Save(string name, int width, int height, Action<SKCanvas> draw, string pivot = "0.5 0.5",
        (int Top, int Bottom) ends = default)
    {
        output.Picture($"{folder}{name}.png", (int)(width * Fineness), (int)(height * Fineness), c =>
        {
            c.Scale(Fineness);
            draw(c);
        });
        string border = FormattableString.Invariant($"0 {ends.Bottom * Fineness} 0 {ends.Top * Fineness}");
        output.Text($"{folder}{name}.png.xml", $"""<Texture><sprite pixelsPerUnit="144" pivot="{pivot}" border="{border}"/></Texture>""");
    }
}
