/*
 * Defines a riddle that is solved by dragging a flowerpot instead of chasing a mouse. The layout
 * holds the mouse twice: "free" runs off when pressed, and "caught" stays switched off until the
 * pot is let go. Only "#caught/mouse" is named as the main item, so that switch has to come first.
 * The painter supplies the hole, the pot, the cheese and the caught mouse, while the free mouse,
 * like the cat, comes from Stage.Thing.
 */
namespace ryxTessolin.Art;

/// <summary>The mouse is always faster. A pot in front of its hole, and it has nowhere to run to.</summary>
static class CornerMouse
{
    const string Pictures = "casualgame/tessolin/riddles/mouse/";

    /// <summary>
    /// Letting go of the pot starts its move to "before", hides the free mouse and shows the caught
    /// one. "before" has the hole's x of -2.35, and the pot's sorting order of 5 is above the
    /// hole's 2, so it ends up covering the hole. Both mice are at 0, -5.6 and scaled by 0.45, so
    /// that the swap happens on the spot.
    /// </summary>
    public static readonly Riddle Riddle = new(69, "mouse",
        new("抓住小老鼠！", "Catch the mouse!", "¡Atrapa al ratón!", "Pegue o rato!"),
        new("它总往哪儿逃？", "Where does it always run to?", "¿Adónde huye siempre?", "Para onde ele sempre foge?"),
        new("家门堵住了，看你往哪儿跑！", "With the door shut, it can't run!", "¡Sin puerta no hay huida!", "Sem porta, não há fuga!"),
        "PS_Emotion01",
        $"""
        <object>
          <ClickLevelBehavior0 MainItem="#caught/mouse" OtherItems="#cat; #hole" useAni="true"/>
          {Stage.Backdrop("bedroom", "#fff0d8")}
          <object name="hole" position="-2.35 -2.75 0"><ClickBehavior/><TouchSound/><BoxCollider2D size="1.5 1.4"/><SpriteRenderer sprite="{Pictures}hole.png" sortingOrder="2"/></object>
          {Stage.Standing("cat", 2.1f, -3.5f, 2.8f, 3.3f, Stage.Thing("cat-asleep"), 3, size: 0.84f)}
          <object name="pot" position="-0.3 -3.6 -1"><TouchSound/><BoxCollider2D size="1.6 2.9" offset="0 1.4"/><DragBehavior/><MoveToTarget enabled="false" Target="#before" Speed="8"/>
            {Stage.Figure(Pictures + "pot.png", 5)}
            <PointerEvents><entry kind="Up" calls="#pot MoveToTarget.StartMove; #free SceneObject.SetActive false; #caught SceneObject.SetActive true"/></PointerEvents></object>
          <object name="before" position="-2.35 -3.6 -1"/>
          {Stage.Still("cheese", "1.1 -5.35 0", Pictures + "cheese.png", 6)}
          <object name="free" position="0 -5.6 -2"><TouchSound/><BoxCollider2D size="1.7 1.7" offset="0 0.8"/>
            <PointerEvents><entry kind="Down" calls="#free/figure Animator.SetTrigger flee"/></PointerEvents>
            <object name="figure"><Animator controller="casualgame/tessolin/moves/mouse.xml"/><object name="picture" scale="0.45 0.45 1"><SpriteRenderer sprite="{Stage.Thing("mouse")}" sortingOrder="8"/></object></object></object>
          <object name="caught" active="false">
            {Stage.Standing("mouse", 0, -5.6f, 1.7f, 1.7f, Pictures + "caught.png", 8, size: 0.45f, moves: "sighing", z: -2)}
          </object>
        </object>
        """,
        static painter =>
        {
            painter.Save("hole", 150, 140, static c =>
            {
                Outlined(c, 4, static c => Solid(c, Palette.Wood, "M8 136 V70 C8 -14 142 -14 142 70 V136 Z", 6));
                // The dark opening leaves 18 pixels of wooden frame at either side, and both
                // shapes end at 136, so there is no sill.
                Shape(c, Palette.Ink, "M26 136 V74 C26 10 124 10 124 74 V136 Z");
            });
            painter.Save("pot", 180, 310, static c => Outlined(c, 4, static c =>
            {
                // The upright leaf is last and lies over the other two. The stems end at 190 and
                // 200, which the rim, painted later from 176 to 208, hides.
                foreach (string leaf in (string[])["M90 190 C20 170 4 90 16 70 C60 80 90 130 90 190 Z", "M90 190 C160 170 176 90 164 70 C120 80 90 130 90 190 Z",
                    "M90 200 C50 130 60 30 90 10 C120 30 130 130 90 200 Z"]) Solid(c, Palette.Green, leaf, 7);
                Solid(c, new(0xd0, 0x70, 0x48), "M26 196 H154 L138 300 H42 Z", 8);
                Solid(c, new(0xd0, 0x70, 0x48), "M16 176 H164 V208 H16 Z", 6);
            }), "0.5 0.03");
            painter.Save("cheese", 130, 90, static c =>
            {
                Outlined(c, 4, static c => Solid(c, Palette.Gold, "M8 50 L112 8 C122 20 124 34 124 50 V84 H8 Z", 6));
                foreach ((int x, int y, int r) in ((int, int, int)[])[(40, 66, 9), (78, 56, 7), (102, 72, 6)])
                    c.DrawCircle(x, y, r, Fill(Palette.Amber));
            });
            painter.Save("caught", 390, 405, static c =>
            {
                // Half of 390 centers the mouse, and 397 leaves 8 of 405 pixels below it, in line
                // with the anchor's 0.02.
                c.Translate(195, 397);
                (Animals.Mouse with { Mood = Mood.Sad }).Draw(c);
            }, "0.5 0.02");
        });
}
