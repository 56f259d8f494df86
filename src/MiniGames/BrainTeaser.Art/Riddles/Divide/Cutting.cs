namespace ryxTessolin.Art;

/// <summary>A thing that one straight cut has to halve. A cut begins and ends beside it.</summary>
static class Cutting
{
    /// <param name="place">The thing's middle.</param>
    /// <param name="size">What is measured.</param>
    /// <param name="whole">The thing, around its middle.</param>
    /// <param name="halves">What is seen in the picture when it was cut fairly, whichever way.</param>
    /// <param name="counts">How high both shares are told; none: they aren't.</param>
    /// <param name="more">What else is in the picture.</param>
    /// <param name="hand">Whether a hand shows how to cut, by a corner.</param>
    public static string Of(string backdrop, string place, string size, string whole, string halves, float? counts, string more,
        bool hand = false) =>
        FormattableString.Invariant($"""
        <object>
          <DivideLevelBehavior0 line="#line" mainItem="#MainItem" cut="#knife"{(counts is null ? "" : " textLeft=\"#counts/left\" textRight=\"#counts/right\"")}{(hand ? " hand=\"#hand\"" : "")}/>
          <BoxCollider2D size="7.5 18"/><TouchSound/>
          {backdrop}{more}
          <object name="MainItem" position="{place} 1"><BoxCollider2D size="{size}"/>{whole}</object>
          <object name="DividedItem" active="false">{halves}</object>
          <object name="line" active="false"><SpriteRenderer sprite="{Stage.Thing("cut")}" sortingOrder="14"/></object>
          <object name="knife" active="false"><SpriteRenderer sprite="{Stage.Thing("knife")}" sortingOrder="15"/></object>
          {(counts is null ? "" : Stage.Canvas("counts", FormattableString.Invariant($"0 {counts} -1"), "750 150", Share("left", -190) + Share("right", 190)))}
          {(hand ? Stage.Hand("-3 1.7 0", "to") + Stage.Place("to", "-0.6 4.1") : "")}
        </object>
        """);

    static string Share(string name, int x) => $"""
        <object name="{name}" position="{x} 0" size="260 130" active="false"><Text fontSize="100" style="Bold" color="#3a2a4d" alignment="MiddleCenter" pointerTarget="false"/><Outline color="#fff4e0" offset="4 4"/></object>
        """;
}
