namespace ryxTessolin.Art;

/// <summary>What riddles have in common in which things are dragged.</summary>
static class Drags
{
    /// <summary>Something that can be dragged anywhere, and stays there.</summary>
    /// <param name="touched">How much of it can be seized, around this offset.</param>
    public static string Loose(string name, string place, string picture, int order, string touched, string more = "", float size = 1,
        string moves = "breathing", string offset = "0 0") => Stage.Living(name, place, picture, order,
            $"""<DragBehavior/><TouchSound/><BoxCollider2D size="{touched}" offset="{offset}"/>{more}""", size, moves);

    /// <summary>Something that only tempts: wherever it is dragged, it soon flies back.</summary>
    public static string Decoy(string name, string place, string picture, int order, string touched, string more = "",
        float size = 1, string offset = "0 0") =>
        Loose(name, place, picture, order, touched, "<FliesHome/>" + more, size, offset: offset);

    /// <summary>The right piece, which glides to where it belongs, if it is let go within its picture's size, and home otherwise.</summary>
    /// <param name="slots">Such as <c>#tyre</c>.</param>
    public static string Fitting(string name, string place, string picture, int order, string touched, string slots, string more = "",
        float size = 1, string moves = "breathing", string rules = "") =>
        Piece(name, place, picture, order, touched, $"""TargetController targetPoses="{slots}" {rules}""", more, size, moves);

    /// <summary>What has to go from where it is, no matter where to. Then it glides on to a place.</summary>
    public static string Stuck(string name, string place, string picture, int order, string touched, string goes, string more = "",
        float size = 1, string offset = "0 0") => Piece(name, place, picture, order, touched,
            $"""StuckController targetPoses="{goes}" target="{goes}" """, more, size, offset: offset);

    static string Piece(string name, string place, string picture, int order, string touched, string rules, string more = "",
        float size = 1, string moves = "breathing", string offset = "0 0") => Stage.Living(name, place, picture, order, $"""
            <{rules} moveSpeed="10"/><FliesHome/><TouchSound/><BoxCollider2D size="{touched}" offset="{offset}"/>{more}
            """, size, moves);
}
