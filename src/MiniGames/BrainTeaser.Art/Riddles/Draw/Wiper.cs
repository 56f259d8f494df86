namespace ryxTessolin.Art;

/// <summary>Parts of pictures in which something is wiped away.</summary>
static class Wiper
{
    /// <summary>What can be wiped away, seen through a mask of its own shape.</summary>
    public static string Dirt(string place, string picture, int order) => $"""
        <object name="dirt" position="{place}"><SpriteRenderer sprite="{picture}" sortingOrder="{order}" maskInteraction="VisibleInside"/></object>
        <object name="mask" position="{place}"><SpriteMask sprite="{picture}"/></object>
        """;

    /// <summary>Somebody who breathes, and bears something that can be wiped away.</summary>
    public static string Bearer(string place, string picture, string dirt) => $"""
        <object name="bearer" position="{place}"><Animator controller="casualgame/tessolin/moves/breathing.xml"/><SpriteRenderer sprite="{picture}" sortingOrder="2"/>{Dirt("0 0", dirt, 3)}</object>
        """;

    /// <summary>Something to drag.</summary>
    public static string Loose(string name, string place, string size, string picture, int order, string more = "") => $"""
        <object name="{name}" position="{place}"><SpriteRenderer sprite="{picture}" sortingOrder="{order}"/><BoxCollider2D size="{size}"/><DragBehavior/><TouchSound/>{more}</object>
        """;

    /// <param name="brush">Its size in texels, such as <c>width="90"</c>.</param>
    /// <param name="of">Such as <c>bearer/</c>.</param>
    public static string Eraser(string name, string place, string size, string picture, int order, string brush, string of = "",
        string more = "") =>
        Loose(name, place, size, picture, order, $"<DrawMask mask=\"#{of}mask\" target=\"#{of}dirt\" {brush}/>{more}");
}
