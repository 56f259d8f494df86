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
    public static string Decoy(string name, string place, string picture, int order, string touched, float size = 1,
        string offset = "0 0") =>
        Loose(name, place, picture, order, touched, "<FliesHome/>", size, offset: offset);

    /// <summary>The right piece, which glides to where it belongs, if it is let go within its picture's size, and home otherwise.</summary>
    /// <param name="slots">Such as <c>#tyre</c>.</param>
    public static string Fitting(string name, string place, string picture, int order, string touched, string slots, string more = "",
        float size = 1, string moves = "breathing", string rules = "") =>
        Stage.Living(name, place, picture, order, $"""
            <TargetController targetPoses="{slots}" moveSpeed="10" {rules}/><FliesHome/><TouchSound/><BoxCollider2D size="{touched}"/>{more}
            """, size, moves);
}
