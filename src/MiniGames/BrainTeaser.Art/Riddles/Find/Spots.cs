namespace ryxTessolin.Art;

/// <summary>Places where two pictures differ.</summary>
static class Spots
{
    /// <summary>What the rules ask for in both pictures: nothing to see in the first, and something to touch in the second.</summary>
    /// <param name="size">Of what can be touched.</param>
    /// <param name="found">What appears when it was; none: a ring.</param>
    /// <param name="marked">Rings in both pictures, which also blink as a hint.</param>
    /// <param name="pointed">To who is stuck, a hand blinks at the first one.</param>
    public static string Of((float X, float Y)[] first, (float X, float Y)[] second, string size, string[]? found = null,
        bool marked = false, bool pointed = false) =>
        FormattableString.Invariant($"""
        <object name="first">{string.Concat(first.Select(at => FormattableString.Invariant($"<object position=\"{at.X} {at.Y}\">{Ring(marked)}</object>")))}</object>
        <object name="second">{string.Concat(second.Select((at, i) => FormattableString.Invariant($"""
            <object position="{at.X} {at.Y}"><SpriteRenderer enabled="false" sprite="{found?[i] ?? Stage.Thing("ring")}" sortingOrder="8"/><BoxCollider2D size="{size}"/><TouchSound/>{Ring(marked)}{(pointed && i == 0 ? "<FindLevelTipBehavior0 tip=\"#help/late/tip\"/>" : "")}</object>
            """)))}</object>
        {(pointed ? Stage.Late(Stage.Still("tip", FormattableString.Invariant($"{second[0].X + 0.2f} {second[0].Y}"), "casualgame/tessolin/art/hand.png", 12)) : "")}
        """);

    static string Ring(bool marked) =>
        marked ? $"<object name=\"Done\" active=\"false\"><SpriteRenderer sprite=\"{Stage.Thing("ring")}\" sortingOrder=\"9\"/></object>" : "";
}
