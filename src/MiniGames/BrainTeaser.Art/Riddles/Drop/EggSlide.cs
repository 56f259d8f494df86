/*
 * Builds the riddle in which an egg has to roll along a sloping board into a nest. The scene text
 * in Riddle keeps the egg under "Before" and the hatched chick under "Done", which starts
 * inactive, so Falling.Rules gets the longer path "Before/item". The painter callback draws the
 * pictures that the scene names by Pictures and a file name. An invisible goal lies in the nest,
 * and the whole ground is a hazard.
 */
namespace ryxTessolin.Art;

/// <summary>Who clears everything out of the way breaks the egg. One of the two boards is the way.</summary>
static class EggSlide
{
    const string Pictures = "casualgame/tessolin/riddles/egg/";

    /// <summary>
    /// Only board 1 has a number, so it is the one to take away; "slide" has to stay. Tilted by -9
    /// degrees, the slide drops to the right and ends near 0.38, 0.33, short of the nest at 2.3.
    /// The rim is a plain collider at the nest's far side that stops the egg from rolling over it.
    /// The ground's top at -4.2 lies well below the hay's at -2.6, so an egg in the nest never
    /// touches it.
    /// </summary>
    public static readonly Riddle Riddle = new(10, "egg",
        new("把鸡蛋送回窝里！", "Bring the egg back to its nest!", "¡Devuelve el huevo a su nido!", "Leve o ovo de volta ao ninho!"),
        new("点一下，木板就不见了。两块都要拿掉吗？", "A board vanishes at a touch. Must both of them go?", "Una tabla desaparece al tocarla. ¿Sobran las dos?", "Uma tábua some com um toque. As duas precisam sair?"),
        new("不是每样挡路的东西都挡路！", "Not all that is in the way is in the way!", "¡No todo lo que estorba, estorba!", "Nem tudo que atrapalha atrapalha!"),
        "PS_Emotion01",
        $"""
        <object>
          {Falling.Rules(item: "Before/item")}
          {Stage.Backdrop("meadow")}
          {Stage.Still("post", "-2.3 -0.9 0", Pictures + "post.png", 2)}
          <object name="Before">{Falling.Item("-1.9 3.1 0", "CircleCollider2D radius=\"0.36\"", Pictures + "egg.png")}</object>
          <object name="Done" active="false">{Stage.Living("chick", "2.3 -2.75 0", Pictures + "chick.png", 6)}</object>
          <object name="obstacles">
            {Falling.Obstacle("1", "-1.9 2.5 0", 0, "BoxCollider2D size=\"1.9 0.34\"", Stage.Thing("board"))}
            {Falling.Obstacle("slide", "-1.3 0.6 0", -9, "BoxCollider2D size=\"3.4 0.34\"", Stage.Thing("long-board"))}
          </object>
          {Falling.Good("hay", "2.3 -2.75", "BoxCollider2D size=\"1.7 0.3\"")}
          <object name="rim" position="3.08 -2.3"><BoxCollider2D size="0.2 1.2"/></object>
          {Stage.Still("stump", "2.3 -3.9 0", Pictures + "stump.png", 3)}
          {Stage.Still("nest", "2.3 -2.85 0", Pictures + "nest.png", 8)}
          {Stage.Living("hen", "-0.4 -4.5 0", Stage.Thing("hen"), 7, "<TouchSound/><BoxCollider2D size=\"1.6 2.2\" offset=\"0 1.1\" trigger=\"true\"/>", 0.75f)}
          {Falling.Bad("ground", "0 -4.7", "BoxCollider2D size=\"20 1\"")}
        </object>
        """,
        static painter =>
        {
            painter.Save("egg", 84, 96, static c => Outlined(c, 4, static c => Solid(c, Palette.Cream, "M42 8 C66 8 76 42 74 60 C72 80 58 88 42 88 C26 88 12 80 10 60 C8 42 18 8 42 8 Z", 7)));
            painter.Save("chick", 130, 140, static c =>
            {
                c.Translate(65, 128);
                c.Scale(0.56f);
                Animals.Chick(c);
                // Drawn after the chick, so the shell hides its lower part. The path is still in
                // the chick's scaled measure: 168 across becomes about 94 pixels of the 130.
                Outlined(c, 6, static c => Solid(c, Palette.Cream, "M-84 -86 L-56 -66 L-30 -92 L0 -66 L30 -92 L56 -66 L84 -86 C88 -20 50 6 0 6 C-50 6 -88 -20 -84 -86 Z", 9));
            }, "0.5 0.05");
            // At 100 pixels to a unit this is 7.8 units high and reaches from -4.8 to 3 in the
            // scene, so it passes behind both boards, which have the higher sortingOrder.
            painter.Save("post", 60, 780, static c => Outlined(c, 4, static c =>
                Solid(c, new(0x94, 0x68, 0x44), "M14 8 H46 L50 770 H10 Z", 7)));
            painter.Save("stump", 190, 170, static c =>
            {
                Outlined(c, 4, static c => Solid(c, new(0x94, 0x68, 0x44), "M30 20 H160 L164 120 Q184 140 182 162 H8 Q10 140 26 120 Z", 8));
                Stroke(c, new(0x6c, 0x48, 0x30), 4, "M60 50 V110 M92 40 V130 M126 56 V116");
            });
            painter.Save("nest", 230, 130, static c =>
            {
                // The rim's corners at y 40 lie 25 pixels above the picture's middle, which is
                // -2.6 in the scene, just the top of the hay. Move the nest and the hay together.
                Outlined(c, 4, static c => Solid(c, new(0xc0, 0x8c, 0x4c), "M8 40 C50 66 180 66 222 40 C222 96 180 122 115 122 C50 122 8 96 8 40 Z", 8));
                Stroke(c, new(0x86, 0x5c, 0x30), 4, "M24 66 Q90 100 200 70 M40 92 Q120 104 190 92 M30 54 L80 108 M200 56 L150 112 M96 70 L130 116");
                Stroke(c, new(0xec, 0xc8, 0x80), 4, "M20 58 Q70 86 130 82 M150 80 L208 60 M60 100 L110 80");
            });
        });
}
