namespace ryxTessolin.Art;

/// <summary>What riddles have in common in which pieces are dragged somewhere, and are judged there.</summary>
static class Pieces
{
    const string Art = "casualgame/tessolin/art/", Breathing = "casualgame/tessolin/moves/breathing.xml";

    /// <summary>Something to drag. Its picture has its true size, since the game measures by it how near is near enough.</summary>
    /// <param name="size">What can be touched of it.</param>
    public static string Piece(string name, string place, string picture, string size, int order = 6, string more = "",
        string offset = "0 0") => $"""
        <object name="{name}" position="{place}"><SpriteRenderer sprite="{picture}" sortingOrder="{order}"/><BoxCollider2D size="{size}" offset="{offset}"/>
          <TouchSound/><Animator controller="{Breathing}"/>{more}</object>
        """;

    /// <summary>A place that waits for a piece.</summary>
    public static string Slot(string name, string place, float size = 1, string color = "#fff", int order = 2) =>
        FormattableString.Invariant($"""
        <object name="{name}" position="{place}"><object name="figure"><Animator controller="{Breathing}"/>
          <object name="ring" scale="{size} {size} 1"><SpriteRenderer sprite="{Art}slot.png" color="{color}" sortingOrder="{order}"/></object></object></object>
        """);

    /// <summary>One of several pieces belongs into a slot, where sand runs before the choice is judged.</summary>
    /// <param name="right">The number of the right one.</param>
    /// <param name="pieces">Their pictures are called like them.</param>
    /// <param name="more">For each piece.</param>
    public static string Choice(string folder, int right, string slot, string size, (string Name, string Place)[] pieces,
        string more = "") => $"""
        <DragLevelBehavior2 PassIndex="{right}" FragSpeed="10" LoadTime="1.5" TargetPos="#slot Transform" True="#true" False="#false"
          Flags="{List(pieces, "#{0}")}" ResetPos="{List(pieces, "#{0}-home Transform")}"/>
        {Slot("slot", slot)}
        <object name="true" position="{slot}"/>
        <object name="false" position="{slot}"/>
        {string.Concat(pieces.Select(piece => Piece(piece.Name, piece.Place, $"{folder}{piece.Name}.png", size, 6, more) + Home(piece.Name, piece.Place)))}
        """;

    /// <summary>A piece that glides into blanks. The picture is a plate if it bears a text.</summary>
    public static string Term(string name, string place, string picture, string text = "", string more = "") =>
        Piece(name, place, picture, "1.3 1.3", 6, $"""<TargetController moveSpeed="10"/>{(text.Length > 0 ? Stage.Label(text, "0 0 0", 0.8f, order: 7) : "")}{more}""");

    public static string Home(string name, string place) => Stage.Place(name + "-home", place);

    static string List((string Name, string Place)[] pieces, string form) =>
        string.Join("; ", pieces.Select(piece => string.Format(form, piece.Name)));
}
