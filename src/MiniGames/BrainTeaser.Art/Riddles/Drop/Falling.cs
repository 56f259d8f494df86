namespace ryxTessolin.Art;

/// <summary>What riddles have in common in which something falls.</summary>
static class Falling
{
    // The rules know these layers by their numbers.
    const string Goal = "L12", Hazard = "Snapshot";

    /// <summary>What falls is called "item"; what can be taken away lies below "obstacles". Beyond the picture all is lost.</summary>
    public static string Rules(string more = "", string item = "item") => $"""
        <DropLevelBehavior0 MainItem="#{item}" OtherItem="#obstacles" {more}/>
        {Bad("below", "0 -9.5", "BoxCollider2D size=\"40 1\"")}{Bad("above", "0 10", "BoxCollider2D size=\"40 1\"")}
        {Bad("left", "-5.2 0", "BoxCollider2D size=\"1 24\"")}{Bad("right", "5.2 0", "BoxCollider2D size=\"1 24\"")}
        """;

    public static string Item(string place, string collider, string picture, string body = "", string more = "") => $"""
        <object name="item" position="{place}"><PhysicsCB/><Body2D {body}/><{collider}/><SpriteRenderer sprite="{picture}" sortingOrder="6"/>{more}</object>
        """;

    /// <summary>Can't be seen: pictures lie beside it.</summary>
    public static string Good(string name, string place, string collider) => Place(Goal, name, place, collider);
    public static string Bad(string name, string place, string collider) => Place(Hazard, name, place, collider);

    static string Place(string layer, string name, string place, string collider) =>
        $"""<object name="{name}" layer="{layer}" position="{place}"><{collider}/></object>""";

    /// <summary>Something firm that a touch takes away.</summary>
    /// <param name="name">A number is the turn in which it has to go; whatever else stays.</param>
    public static string Obstacle(string name, string place, float turned, string collider, string picture) => FormattableString.Invariant($"""
        <object name="{name}" position="{place}" rotation="0 0 {turned}"><TouchSound/><{collider}/><SpriteRenderer sprite="{picture}" sortingOrder="5"/></object>
        """);

    /// <summary>The game shows the picture of a won thing with 100 texels in a unit.</summary>
    public static void Winner(RiddlePainter painter, string name, int width, int height, Action<SKCanvas> draw)
    {
        const float size = 1 / RiddlePainter.Fineness;
        painter.Save(name, (int)(width * size), (int)(height * size), c =>
        {
            c.Scale(size);
            draw(c);
        });
    }

    public static void Post(SKCanvas c, float width, float height) => Outlined(c, 4, c =>
        Solid(c, Palette.Wood, FormattableString.Invariant($"M10 10 H{width - 10} V{height - 10} H10 Z"), 5));

    /// <summary>A board with its grain, around the picture's middle line.</summary>
    public static void Board(SKCanvas c, float width, float height, SKColor color) => Outlined(c, 4, c =>
    {
        Solid(c, color, FormattableString.Invariant($"M12 8 H{width - 12} q6 {height / 2 - 8} 0 {height - 16} H12 q-8 {8 - height / 2} 0 {16 - height} Z"), 6);
        Stroke(c, Darker(color, 0.74f), 3, FormattableString.Invariant($"M30 {height * 0.42f} h{width * 0.4f} M{width * 0.5f} {height * 0.64f} h{width * 0.36f}"));
        foreach (float x in (float[])[26, width - 26]) c.DrawCircle(x, height / 2, 5, Fill(Palette.Plum));
    });
}
