namespace ryxTessolin.Art;

/// <summary>Nobody can push the boat down to the sea. But the sea can come up to the boat.</summary>
static class Tide
{
    const string Pictures = "casualgame/tessolin/riddles/tide/";

    public static readonly Riddle Riddle = new(6, "tide",
        new("让小船下海！", "The boat wants to go to sea!", "¡El barco quiere hacerse a la mar!", "O barco quer ir para o mar!"),
        new("船太重了，推不动。一定要动船吗？", "The boat is too heavy. Does it have to be the boat that moves?",
            "El barco pesa demasiado. ¿Tiene que moverse él?", "O barco é pesado demais. É ele que precisa se mexer?"),
        new("船不去海边，海就来找船！", "If the boat won't go to the sea, the sea comes to the boat!",
            "Si el barco no va al mar, ¡el mar viene al barco!", "Se o barco não vai ao mar, o mar vem ao barco!"),
        "PS_Emotion01",
        $"""
        <object>
          <DragLevelBehavior0 blank="#boat" moveTargetOfBlank="#away"/>
          {Stage.Backdrop("beach")}
          <object name="sea" position="0 -1.75 0">
            <TargetController targetPoses="#near; #far; #half" target="#near" firmTarget="true" moveSpeed="6" hand="#hand"/><FliesHome/><TouchSound/><BoxCollider2D size="7.5 2.6" offset="0 1.3"/>
            <object name="foam"><SpriteRenderer sprite="{Pictures}foam.png" sortingOrder="3"/></object>
            <object name="figure"><Animator controller="casualgame/tessolin/moves/hovering.xml"/><SpriteRenderer sprite="{Pictures}water.png" sortingOrder="2"/></object>
          </object>
          {Stage.Place("near", "0 -4.55 0")}
          {Stage.Place("far", "0 -6.2 0")}
          {Stage.Place("half", "0 -3.3 0")}
          {Stage.Place("away", "2.1 -3.1 0")}
          {Stage.Living("boat", "-0.5 -4.3 0", Pictures + "boat.png", 6, """<TouchSound/><BoxCollider2D size="3 2.6" offset="0 1.4"/>""")}
          {Drags.Decoy("oar", "-2.9 -4.6 0", Pictures + "oar.png", 7, "0.9 3", Stage.EndsHand)}
          {Drags.Decoy("spade", "2.5 -4 0", Pictures + "spade.png", 7, "1 2", Stage.EndsHand)}
          {Stage.Hand("2.5 -4 0", "there")}
          {Stage.Place("there", "0.4 -3.4 0")}
        </object>
        """,
        static painter =>
        {
            painter.Save("water", 1100, 380, Water, "0.5 0.1");
            painter.Save("foam", 750, 90, static c => Stroke(c, SKColors.White.WithAlpha(120), 10, "M-10 40 q60 24 120 0 t120 0 t120 0 t120 0 t120 0 t120 0 t120 0"));
            painter.Save("boat", 330, 330, Boat, "0.5 0.03");
            painter.Save("oar", 90, 320, static c => Outlined(c, 4, static c =>
            {
                Solid(c, Palette.Wood, "M38 10 H52 V200 H38 Z", 3);
                Solid(c, Palette.Apricot, "M26 196 H64 C74 240 72 300 45 308 C18 300 16 240 26 196 Z", 5);
            }));
            painter.Save("spade", 110, 210, static c => Outlined(c, 4, static c =>
            {
                Solid(c, Palette.Red, "M30 10 H80 V26 H62 V110 H48 V26 H30 Z", 4);
                Solid(c, Palette.Green, "M20 106 H90 V160 C90 186 70 200 55 200 C40 200 20 186 20 160 Z", 6);
            }));
        });

    /// <summary>330 by 330.</summary>
    public static void Boat(SKCanvas c)
    {
        Outlined(c, 4.5f, static c =>
        {
            Solid(c, Palette.Wood, "M150 20 H162 V240 H150 Z", 3);
            Solid(c, Palette.Cream, "M170 30 C250 70 282 140 290 206 H170 Z", 8);
            Solid(c, Palette.Red, "M142 60 C90 100 62 150 54 206 H142 Z", 8);
            Solid(c, Palette.Blue, "M14 226 H316 C300 290 270 318 230 318 H100 C60 318 30 290 14 226 Z", 10);
        });
        Stroke(c, Palette.Cream, 9, "M34 252 H296");
    }

    /// <summary>1100 by 380. Its upper edge fades, and the lower one breaks on the sand.</summary>
    public static void Water(SKCanvas c)
    {
        SKColor deep = new(0x98, 0xd2, 0xdc);
        Down(c, new(0, 0, 1100, 120), 70, 98, deep.WithAlpha(0), deep);
        Down(c, new(0, 120, 1100, 336), 120, 336, deep, new(0xb4, 0xe4, 0xe6));
        for (int i = 0; i < 16; i++) Stroke(c, SKColors.White.WithAlpha(100), 4, $"M{i * 211 % 1050} {70 + i * 15} q14 -8 28 0 t28 0");
        Stroke(c, SKColors.White, 16, "M-20 334 q60 24 120 0 t120 0 t120 0 t120 0 t120 0 t120 0 t120 0 t120 0 t120 0 t120 0");
    }
}
