/*
 * Builds the riddle in which a fish has to slide into a pool and not onto a ball of wool. Two
 * frictionless boards slope opposite ways, one above the other, and the upper one leads to the
 * wrong side. Riddle holds the scene text and the painter callback, which draws the fish and the
 * pool; boards and wool come from Stage.Thing.
 */
namespace ryxTessolin.Art;

/// <summary>The ball of wool was right for the cat. A fish lands softly somewhere else.</summary>
static class FishLanding
{
    const string Pictures = "casualgame/tessolin/riddles/landing/";

    /// <summary>
    /// Board 1 tilts by 14 degrees and drops to the left, towards the wool, which is a hazard here.
    /// It must go before board 2 lets the fish fall, so that the fish lands on "slide", which drops
    /// to the right and ends near 1.65, -1.11, before the pool.
    /// </summary>
    public static readonly Riddle Riddle = new(63, "landing",
        new("让小鱼安全着陆！", "Give the fish a safe landing!", "¡Un aterrizaje seguro para el pez!", "Um pouso seguro para o peixe!"),
        new("毛线球是给猫咪的。", "The wool was for the cat.", "La lana era para la gata.", "A lã era para a gata."),
        new("对鱼来说，水最软！", "To a fish, nothing is as soft as water!", "¡Para un pez no hay nada más blando que el agua!", "Para um peixe, nada é mais macio que a água!"),
        "PS_Emotion01",
        $"""
        <object>
          {Falling.Rules()}
          {Stage.Backdrop("beach")}
          {Falling.Item("0.3 3.2 0", "CircleCollider2D radius=\"0.42\" friction=\"0\"", Pictures + "fish.png", "freezeRotation=\"true\"")}
          <object name="obstacles">
            {Falling.Obstacle("2", "0.3 2.6 0", 0, "BoxCollider2D size=\"1.9 0.34\"", Stage.Thing("board"))}
            {Falling.Obstacle("1", "0.3 1.1 0", 14, "BoxCollider2D size=\"3.4 0.34\" friction=\"0\"", Stage.Thing("long-board"))}
            {Falling.Obstacle("slide", "0 -0.7 0", -14, "BoxCollider2D size=\"3.4 0.34\" friction=\"0\"", Stage.Thing("long-board"))}
          </object>
          {Falling.Bad("ground", "-1.4 -4.3", "BoxCollider2D size=\"5 1\"")}
          {Stage.Still("wool", "-2.4 -3.3 0", Stage.Thing("wool"), 4)}{Falling.Bad("ball", "-2.4 -3.3", "CircleCollider2D radius=\"0.72\"")}
          {Falling.Good("water", "2.7 -4", "BoxCollider2D size=\"3 0.8\"")}
          {Stage.Still("pool", "2.2 -3.6 0", Pictures + "pool.png", 8)}
        </object>
        """,
        static painter =>
        {
            painter.Save("fish", 120, 90, static c =>
            {
                // The origin goes near the picture's middle, since the fish's round collider is
                // centred on its object.
                c.Translate(62, 45);
                c.Scale(0.33f);
                Animals.Fish(c);
            });
            painter.Save("pool", 300, 150, static c =>
            {
                // The rim at y 40 is -3.25 in the scene, but the water's collider begins at -3.6.
                // The fish, with the lower sortingOrder, dips behind this picture before it meets
                // the goal.
                Outlined(c, 4.5f, static c =>
                {
                    Oval(c, new(0x5c, 0xbc, 0xe8), 150, 40, 270, 56);
                    Solid(c, Palette.Blue, "M10 40 C40 76 260 76 290 40 V108 C260 152 40 152 10 108 Z", 9);
                });
                Stroke(c, SKColors.White, 12, "M14 84 Q150 140 286 84");
                Stroke(c, SKColors.White.WithAlpha(170), 5, "M80 34 q16 -8 32 0 M160 42 q20 -8 40 0");
            });
        });
}
