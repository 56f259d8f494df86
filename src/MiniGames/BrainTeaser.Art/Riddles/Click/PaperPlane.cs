/*
 * Describes a click riddle in which the thing to touch is the peg, not the plane it holds. The
 * plane, an object called Paper, carries a movement towards the object sky that is switched off at
 * first. The painter draws yard, plane and peg separately, since plane and peg are objects of
 * their own in the scene. Yard paints the background from the sky forward and uses its local
 * function Sock for the washing.
 */
namespace ryxTessolin.Art;

/// <summary>Pushing the plane doesn't help: a peg holds it on the line.</summary>
static class PaperPlane
{
    const string Pictures = "casualgame/tessolin/riddles/plane/";

    /// <summary>
    /// ClickLevelBehavior2 is named twice, as the level's behaviour and in the call for the peg,
    /// and both must stay the same. The target sky has no picture; it only marks a place up to the
    /// right.
    /// </summary>
    public static readonly Riddle Riddle = new(3, "plane",
        new("让纸飞机飞起来！", "Let the paper plane fly!", "¡Haz volar el avión de papel!", "Faça o avião de papel voar!"),
        new("是什么把它夹住了？", "What holds it back?", "¿Qué lo sujeta?", "O que o está segurando?"),
        new("没有夹子，一路顺风！", "No peg, no problem!", "¡Sin pinza, a volar!", "Sem pregador, boa viagem!"),
        "PS_Emotion01",
        $"""
        <object>
          <ClickLevelBehavior2 MainItem="#peg"/>
          {Stage.Backdrop(Pictures + "yard.png")}
          <object name="Paper" position="0.1 -0.4"><MoveToTarget enabled="false" Target="#sky" Speed="5.5"/>
            <object name="figure"><Animator controller="casualgame/tessolin/moves/breathing.xml"/><SpriteRenderer sprite="{Pictures}plane.png" sortingOrder="5"/></object></object>
          <object name="sky" position="6.5 4.6"/>
          <object name="peg" position="0.25 0.62 -1">
            <ClickBehavior/><TouchSound/><BoxCollider2D size="0.9 1.3"/>{Stage.Pulled("peg", "ClickLevelBehavior2")}
            <object name="figure"><SpriteRenderer sprite="{Pictures}peg.png" sortingOrder="7"/></object>
          </object>
        </object>
        """,
        static painter =>
        {
            painter.Save("yard", 750, 1700, Yard);
            painter.Save("plane", 330, 230, static c => Outlined(c, 5, static c =>
            {
                // The grey shape is the whole plane. The two lighter ones share its corners at 316
                // 20 and 138 138, so moving such a corner means moving it in all three.
                Solid(c, Palette.Steel, "M12 96 L316 20 L168 206 L138 138 Z", 5);
                Solid(c, SKColors.White, "M12 96 L316 20 L138 138 Z", 5);
                Solid(c, Lighter(Palette.Steel, 0.5f), "M138 138 L316 20 L206 172 L168 150 Z", 5);
            }));
            painter.Save("peg", 60, 130, static c => Outlined(c, 4, static c =>
            {
                Solid(c, Palette.Red, "M12 10 H27 L28 118 H16 Z M33 10 H48 L44 118 H32 Z", 4);
                // The spring crosses both legs, so it comes after them.
                c.DrawRect(10, 46, 40, 9, Fill(Palette.Steel));
            }));
        });

    static void Yard(SKCanvas c)
    {
        Down(c, new(0, 0, 750, 1250), 100, 1150, new(0x8f, 0xd0, 0xf0), new(0xf2, 0xf6, 0xe6));
        Cloud(c, SKColors.White.WithAlpha(220), 150, 560, 1.2f);
        Cloud(c, SKColors.White.WithAlpha(180), 560, 480, 0.9f);
        Shape(c, new(0xb5, 0xdc, 0xc6), "M0 1130 C160 1060 330 1100 420 1130 C560 1070 660 1080 750 1120 V1400 H0 Z");
        Light(c, "M0 1200 C240 1160 520 1170 750 1206 V1700 H0 Z", new(0, 1160), new(0, 1650),
            new(0x7c, 0xba, 0x58), new(0x46, 0x88, 0x42));
        Outlined(c, 4, static c =>
        {
            Solid(c, Palette.Wood, "M56 700 H84 L90 1330 H50 Z M660 700 H688 L694 1330 H654 Z", 7);
            // The line sags to y = 795 in the middle. The socks' positions are set by hand to hang
            // on it and must follow if the curve changes.
            Stroke(c, Palette.Cream, 6, "M70 740 Q375 850 674 740");
        });
        Sock(90, 757, Palette.Blue);
        Sock(540, 778, Palette.Green);
        // The fixed seed keeps the grass the same on each painting.
        Random random = new(4);
        for (int i = 0; i < 70; i++)
        {
            float x = random.NextSingle() * 750, y = 1240 + random.NextSingle() * 440;
            Stroke(c, new SKColor(0x35, 0x74, 0x3a).WithAlpha(90), 4, FormattableString.Invariant($"M{x} {y} l-5 -13 M{x} {y} l1 -17 M{x} {y} l7 -12"));
        }

        void Sock(float x, float y, SKColor color)
        {
            // Save and Restore keep the shift to this sock. Without them the second sock and the
            // grass would be shifted too.
            c.Save();
            c.Translate(x, y);
            Outlined(c, 4, c =>
            {
                Solid(c, color, "M10 0 H66 V84 C66 96 78 100 96 106 C122 116 116 148 90 148 H44 C22 148 10 134 10 112 Z", 7);
                Solid(c, Palette.Cream, "M8 0 H68 V22 H8 Z", 4);
            });
            c.Restore();
        }
    }
}
