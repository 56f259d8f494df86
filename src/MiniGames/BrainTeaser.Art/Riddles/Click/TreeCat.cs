/*
 * Describes a click riddle where touching the basket is right. The cat sits in an object called
 * Paper with a movement towards the object place, switched off at first. Ladder, saw and boy are
 * marked as decoys where they are built and don't appear in the level behaviour's list. The
 * painter draws the tree and the three tools, while cat and boy use shared pictures.
 */
namespace ryxTessolin.Art;

/// <summary>Ladder, saw and shouting are of no use. A cat comes by itself, for the fish in the basket.</summary>
static class TreeCat
{
    const string Pictures = "casualgame/tessolin/riddles/treecat/";

    /// <summary>
    /// The behaviour's name is repeated in the basket's Pulled call and must match the one at the
    /// top. The cat's target lies at the foot of the tree, to the right of the basket. At order 6
    /// the cat is drawn over the tree at 2.
    /// </summary>
    public static readonly Riddle Riddle = new(19, "treecat",
        new("让小猫下来！", "Get the cat down!", "¡Haz bajar al gato!", "Faça o gato descer!"),
        new("小猫闻到了什么？", "What does the cat smell?", "¿Qué huele el gato?", "O que o gato está cheirando?"),
        new("有鱼吃，它自己就来了！", "For a fish, it comes by itself!", "¡Por un pescado baja solo!", "Por um peixe, ele desce sozinho!"),
        "PS_Emotion01",
        $"""
        <object>
          <ClickLevelBehavior2 MainItem="#basket"/>
          {Stage.Backdrop("street")}
          {Stage.Still("tree", "0.9 0.2 0", Pictures + "tree.png", 2)}
          <object name="Paper" position="0.2 0.55 0"><MoveToTarget enabled="false" Target="#place" Speed="6"/>{Stage.Figure(Stage.Thing("cat"), 6, 0.5f)}</object>
          <object name="place" position="-0.9 -4.6 0"/>
          {Stage.Standing("ladder", 2.5f, -4, 1.5f, 5, Pictures + "ladder.png", 4, rules: "Decoy")}
          {Stage.Standing("saw", 0.9f, -5.3f, 2.2f, 1, Pictures + "saw.png", 5, rules: "Decoy")}
          {Stage.Standing("boy", -2.6f, -3.4f, 1.9f, 3, Stage.Thing("boy-sad"), 4, size: 0.84f, rules: "Decoy")}
          {Stage.Standing("basket", -2, -5.6f, 2.4f, 1.7f, Pictures + "basket.png", 7, Stage.Pulled("basket", "ClickLevelBehavior2"))}
        </object>
        """,
        static painter =>
        {
            painter.Save("tree", 560, 860, static c => Outlined(c, 5, static c =>
            {
                // Trunk and branch come first; the crown then hides the trunk's upper end, while
                // the branch stays visible below it.
                Solid(c, Palette.Wood, "M236 850 C256 700 250 560 240 470 L60 410 L66 380 L244 410 L240 300 H320 L322 500 C322 640 326 760 350 850 Z", 10);
                Solid(c, Palette.Green, "M120 330 C40 330 20 240 90 210 C70 110 170 60 230 100 C270 20 400 20 420 110 C520 90 570 210 500 260 C520 340 420 370 380 330 C330 380 250 370 230 330 C200 360 150 360 120 330 Z", 14);
            }));
            painter.Save("ladder", 160, 520, static c => Outlined(c, 4, static c =>
            {
                // The sides spread towards the ground, so whole rungs grow from 76 wide at the top
                // to 108 at the bottom.
                Stroke(c, Palette.Amber, 15, "M24 508 L44 14 M136 508 L116 14");
                Stroke(c, Palette.Amber, 12, "M42 80 H118 M38 160 L70 164 M34 240 H124 M100 316 L128 320 M28 400 H130 M26 470 H134"); // some rungs are broken
            }), "0.5 0");
            painter.Save("saw", 240, 110, static c => Outlined(c, 4, static c =>
            {
                Solid(c, Palette.Steel, "M70 22 L232 50 L226 74 L212 66 L206 80 L190 70 L184 84 L168 74 L162 88 L146 78 L140 92 L122 82 L116 94 L70 84 Z", 4);
                // The inner rectangle runs the opposite way round to the outer one, which keeps it
                // open as the hole of the handle.
                Solid(c, Palette.Red, "M10 20 H74 V92 H10 Z M28 40 V72 H54 V40 Z", 5);
            }), "0.5 0");
            painter.Save("basket", 260, 190, static c =>
            {
                Outlined(c, 4, static c =>
                {
                    // The fish tail goes before the basket, which hides its lower end, so it seems
                    // to stick out.
                    Solid(c, new(0xff, 0x8a, 0x3c), "M168 100 C170 60 190 46 176 12 C200 20 214 26 220 44 C232 34 244 36 254 40 C240 66 220 70 206 104 Z", 6);
                    Stroke(c, Palette.Earth, 12, "M40 92 C40 10 170 0 176 92");
                    Solid(c, new(0xd0, 0x98, 0x5c), "M14 88 H236 L214 182 H36 Z", 8);
                    // The cloth covers the ends of the handle and the basket's upper edge, so it
                    // has to follow both.
                    Solid(c, Palette.Red, "M10 76 H240 V100 L220 116 L200 100 L180 116 L160 100 L140 116 L120 100 L100 116 L80 100 L60 116 L40 100 L24 112 Z", 5);
                });
                // The upright lines of the weave start at 120, below the cloth's points at 116.
                // The colour is the basket's own, darkened, so change the two together.
                Stroke(c, Darker(new(0xd0, 0x98, 0x5c), 0.72f), 4, "M36 134 H216 M42 158 H210 M80 120 V180 M124 120 V180 M168 120 V180");
            }, "0.5 0.04");
        });
}
