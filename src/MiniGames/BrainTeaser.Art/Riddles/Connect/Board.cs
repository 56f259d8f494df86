namespace ryxTessolin.Art;

/// <summary>Two columns of cards that are tied by lines.</summary>
static class Board
{
    /// <param name="pictures">The riddle's folder; each card shows one, 220 by 240.</param>
    /// <param name="pairs">What belongs together: a card's number on the left, and one on the right.</param>
    /// <param name="hand">Whether a hand shows how lines are drawn. It ends between the cards.</param>
    public static string Of(string backdrop, string pictures, string[] left, string[] right, string pairs, bool hand = false) => $"""
        <object>
          <ConnectLevelBehavior0 Line="#line" winTable="{pairs}"/>
          {backdrop}
          <object name="line" active="false"><LineRenderer sortingOrder="9"><style width="0.17" capVertices="5"><gradient><key time="0" color="#3a2a4d"/></gradient></style></LineRenderer></object>
          {string.Concat(left.Select((name, i) => Card(pictures, name, i, false, hand)))}
          {string.Concat(right.Select((name, i) => Card(pictures, name, i, true, hand)))}
          {(hand ? Stage.Hand("-1.2 2.6 0", "between") + Stage.Place("between", "0.5 1.2 0") : "")}
        </object>
        """;

    static string Card(string pictures, string name, int i, bool right, bool hand) => FormattableString.Invariant($"""
        <object name="{name}" position="{(right ? 2.4 : -2.4)} {2.6f - i * 2.85f}">
          <object name="good" active="false"><SpriteRenderer sprite="{Stage.Thing("card-right")}" sortingOrder="7"/></object>
          <object name="bad" active="false"><SpriteRenderer sprite="{Stage.Thing("card-wrong")}" sortingOrder="7"/></object>
          <object name="connetPos" position="{(right ? -1.2 : 1.2)} 0"><SpriteRenderer sprite="{Stage.Thing("knob")}" sortingOrder="10"/></object>
          <object name="card"><SpriteRenderer sprite="{Stage.Thing("card")}" sortingOrder="3"/></object>
          <object name="picture"><Animator controller="casualgame/tessolin/moves/breathing.xml"/><SpriteRenderer sprite="{pictures}{name}.png" sortingOrder="5"/></object>
          <ConnectBehavior index="{i}" aOrb="{(right ? "true" : "false")}"/><BoxCollider2D size="2.5 2.6"/><TouchSound/>{(hand ? Stage.EndsHand : "")}
        </object>
        """);
}
