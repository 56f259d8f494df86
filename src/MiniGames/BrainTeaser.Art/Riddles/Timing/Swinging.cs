namespace ryxTessolin.Art;

/// <summary>What riddles have in common in which something swings until a touch lets it go.</summary>
static class Swinging
{
    /// <summary>Swings between two places, like <c>-2 3 0; 2 3 0</c>.</summary>
    public static string Item(string name, string place, string way, float speed, string collider, string picture, int order,
        string rules = "", string more = "") => FormattableString.Invariant($"""
        <object name="{name}" position="{place}"><MoveBothPoint Poses="{way}" Speed="{speed}" {rules}/><Body2D gravityScale="0" freezeRotation="true"/><{collider}/><SpriteRenderer sprite="{picture}" sortingOrder="{order}"/>{more}</object>
        """);

    /// <summary>Stands where it is, and may be what the other one has to meet.</summary>
    public static string Mark(string name, string place, string collider, string picture, int order) => $"""
        <object name="{name}" position="{place}"><MoveBothPoint/><{collider}/><SpriteRenderer sprite="{picture}" sortingOrder="{order}"/></object>
        """;

    /// <summary>Shows a failure, before the riddle begins anew: give it to the rules as "Ani".</summary>
    public static string Miss(string place) => $"""
        <object name="miss" position="{place}" active="false">
          <AniCallBack/><Animator controller="casualgame/tessolin/moves/missing.xml"/>
          <object name="cross" scale="0 0 1"><SpriteRenderer sprite="casualgame/tessolin/art/cross.png" sortingLayer="Foreground"/></object>
        </object>
        """;

    /// <summary>What it mustn't fall into.</summary>
    public static string Trap(string name, string place, string size) =>
        $"""<object name="{name}" position="{place}"><BoxCollider2D size="{size}" trigger="true"/></object>""";
}
