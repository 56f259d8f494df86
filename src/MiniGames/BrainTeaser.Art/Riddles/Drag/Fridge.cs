namespace ryxTessolin.Art;

/// <summary>A refrigerator with a door to open, into which large animals are put.</summary>
static class Fridge
{
    /// <summary>Where it stands, and where its door stands open.</summary>
    const string Place = "-2 -2.3 0", Open = "0.8 -2.3 0";

    /// <summary>
    /// The open inside, and the door, which is pulled open or touched: it has to be the first piece. With it moves the place "inside",
    /// which lies in the refrigerator when the door stands open, and until then beyond the picture's left edge.
    /// </summary>
    public static string Body(string pictures) => $"""
        {Stage.Still("fridge", Place, pictures + "fridge.png", 3)}
        <object name="door" position="{Place}"><DragBehavior/><TouchSound/><BoxCollider2D size="2.5 5"/><SpriteRenderer sprite="{pictures}door.png" sortingOrder="6"/>
          <PointerEvents><entry kind="Click" calls="#/ DragLevelBehavior4.Place 0"/></PointerEvents>
          <object name="inside" position="-2.8 -2.2 0"/></object>
        {Stage.Place("open", Open)}
        """;

    /// <summary>Shut, and something looks out.</summary>
    public static string Shut(string pictures) => $"""
        <object name="Done" active="false">{Stage.Living("full", "-2 -5 0", pictures + "full.png", 6)}</object>
        """;

    /// <param name="guest">What is seen of who is in it: on a picture 460 by 700, whose door begins at 95 and 160.</param>
    public static void Paint(RiddlePainter painter, Action<SKCanvas> guest)
    {
        painter.Save("fridge", 270, 540, static c =>
        {
            Outlined(c, 5, static c => Solid(c, Palette.Steel, "M20 8 H250 Q262 8 262 20 V510 H236 V532 H206 V510 H64 V532 H34 V510 H8 V20 Q8 8 20 8 Z", 9));
            Down(c, new(26, 28, 244, 490), 28, 490, new(0xe8, 0xf8, 0xff), new(0xa8, 0xcc, 0xe0));
            Glow(c, 135, 100, 90, Palette.Cream);
            Stroke(c, SKColors.White, 7, "M26 130 H244");
        });
        painter.Save("door", 270, 540, Door);
        painter.Save("full", 460, 700, c =>
        {
            guest(c);
            c.Translate(95, 160);
            Door(c);
        }, "0.5 0");
    }

    static void Door(SKCanvas c)
    {
        Outlined(c, 5, static c =>
        {
            Solid(c, Darker(Palette.Steel, 0.8f), "M34 500 H64 V532 H34 Z M206 500 H236 V532 H206 Z", 3);
            Solid(c, new(0x8c, 0xd0, 0xc8), "M20 8 H250 Q262 8 262 20 V510 H8 V20 Q8 8 20 8 Z", 12);
        });
        Stroke(c, Darker(new(0x8c, 0xd0, 0xc8), 0.7f), 5, "M12 170 H258");
        Outlined(c, 3, static c => Solid(c, Palette.Cream, "M28 70 H44 V140 H28 Z M28 200 H44 V300 H28 Z", 4));
        // A magnet holds a drawing.
        Solid(c, Palette.Cream, "M110 220 H210 V310 H110 Z", 3);
        Stroke(c, Palette.Red, 5, "M130 290 Q160 240 190 290");
        c.DrawCircle(160, 222, 8, Fill(Palette.Blue));
    }
}
