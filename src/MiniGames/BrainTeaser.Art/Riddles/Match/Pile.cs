namespace ryxTessolin.Art;

/// <summary>A pile of cards, of which a heart chooses one.</summary>
sealed class Pile : Generator
{
    /// <summary>A pile of cards, and a heart that takes the top one. The riddle's outermost object holds this.</summary>
    /// <param name="right">The number of the right card.</param>
    /// <param name="cards">Their pictures are called like them; the first one lies on top. There are moves for up to four.</param>
    public static string Of(string folder, int right, params string[] cards) => $"""
        <MatchLevelBehavior0 MatchIndex="{right}" LoadTime="1.2" Cards="{string.Join("; ", cards.Select((_, i) => $"#card{i + 1}/card"))}"/>
        <BoxCollider2D size="2.8 3.8" offset="1.8 0.9"/><TouchSound/><Animator controller="casualgame/tessolin/moves/pile.xml"/>
        {string.Concat(cards.Select((card, i) => $"""
        <object name="card{i + 1}" position="1.8 0.9 0" rotation="0 0 {i * 5 % 7 - 3}"><object name="card"><SpriteRenderer sprite="{folder}{card}.png"/></object></object>
        """))}
        {Stage.Canvas("heart", "0 -2.7 0", "330 330", $"""
        <object name="choose" size="330 330"><Image sprite="casualgame/tessolin/art/heart-empty.png"/><Button hoveredColor="#ffe0e0" pressedColor="#e0b0b0" onClick="#/ MatchLevelBehavior0.Match"/>
          <object name="red" stretch="true"><Image sprite="casualgame/tessolin/art/heart-red.png" pointerTarget="false"/></object></object>
        """)}
        """;

    /// <summary>A card of such a pile.</summary>
    public static void Card(RiddlePainter painter, string name, SKColor color, Action<SKCanvas> draw) => painter.Save(name, 280, 380, c =>
    {
        Outlined(c, 5, static c => Solid(c, Palette.Cream, "M30 10 H250 Q270 10 270 30 V350 Q270 370 250 370 H30 Q10 370 10 350 V30 Q10 10 30 10 Z", 7));
        const string inside = "M40 28 H240 Q252 28 252 40 V340 Q252 352 240 352 H40 Q28 352 28 340 V40 Q28 28 40 28 Z";
        Shape(c, color, inside);
        Within(c, inside, () => draw(c));
    });

    /// <summary>How the top card goes below the others: aside, beneath them, and back.</summary>
    public override void Run(GeneratorOutput output)
    {
        int[] cards = [1, 2, 3, 4];
        output.Text("casualgame/tessolin/moves/pile.xml", $"""
            <AnimatorController triggers="{string.Join("; ", cards.Select(static card => $"Move{card}"))}">
              <state name="Rest"/>
              {string.Concat(cards.Select(static card => $"""
              <state name="Move{card}"><clip><AnimationClip>
                <curve path="card{card}/card" field="position.x" keys="0 0; 0.2 3; 0.4 0" smooth="true"/>
                <curve path="card{card}/card" field="rotation.z" keys="0 0; 0.2 -12; 0.4 0" smooth="true"/>
                <event time="0.2" method="SubSortOrder"/>
              </AnimationClip></clip></state>
              <transition from="Rest" to="Move{card}" when="Move{card}"/>
              <transition from="Move{card}" to="Rest" after="1"/>
              """))}
            </AnimatorController>
            """);
    }
}
