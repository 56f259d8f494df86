/*
 * Describes a click riddle whose right item is the board with the question, while the girl, the
 * grandfather and the sign are wrong. The board is built in the scene itself as a canvas with its
 * own collider, so it can be touched like any other object. Reader makes the two figures with
 * something to read in front of them. The painter draws only book, newspaper and sign.
 */
namespace ryxTessolin.Art;

/// <summary>A book, a newspaper, a sign: all can be read. But the question asks what you read, and that is the question.</summary>
static class WhatYouRead
{
    const string Pictures = "casualgame/tessolin/riddles/reading/";

    /// <summary>
    /// The board is measured in its own units and scaled down: 960 by 170 times 0.00694 gives about
    /// 6.7 by 1.2 in the scene. The collider lies in the same object and shrinks with it, so its
    /// size must equal the canvas size. Plate and text don't take the pointer themselves.
    /// </summary>
    public static readonly Riddle Riddle = new(60, "reading",
        new("点一下你正在读的东西！", "Touch what you are reading!", "¡Toca lo que estás leyendo!", "Toque no que você está lendo!"),
        new("现在读的不是它们，是你。", "Not what they are reading: you!", "No lo que leen ellos: ¡tú!", "Não o que eles leem: você!"),
        new("读的就是这句话！", "You were reading the question!", "¡Estabas leyendo la pregunta!", "Você estava lendo a pergunta!"),
        "PS_Emotion01",
        $"""
        <object>
          <ClickLevelBehavior0 MainItem="#question" OtherItems="#girl; #grandfather; #sign" useTitle="true"/>
          {Stage.Backdrop("meadow")}
          <object name="question" position="0 5.17 0" scale="0.00694 0.00694 1" size="960 170"><Canvas mode="World" sortingOrder="12"/><BelowTop Distance="1.5"/>
            <ClickBehavior/><TouchSound/><BoxCollider2D size="960 170"/>
            <object name="plate" stretch="true"><Image sprite="resources/startup/panel.png" type="Sliced" color="#fff4e0f0" pointerTarget="false"/></object>
            <object name="Done" active="false" stretch="true"><Image sprite="resources/startup/panel.png" type="Sliced" color="#ffc84a" pointerTarget="false"/></object>
            <object name="Text" stretch="true" offsets="44 14 -44 -14"><Text fontSize="58" style="Bold" bestFit="true" minSize="30" maxSize="58" color="#323232" alignment="MiddleCenter" pointerTarget="false"/></object>
          </object>
          {Stage.Standing("sign", 0.2f, -0.75f, 2.8f, 3.2f, Pictures + "sign.png", 3)}
          {Reader("girl", -1.9f, "book")}
          {Reader("grandfather", 1.7f, "paper")}
        </object>
        """,
        static painter =>
        {
            painter.Save("book", 220, 150, static c =>
            {
                Outlined(c, 4, static c => Solid(c, Palette.Blue, "M8 18 C40 4 90 4 110 20 C130 4 180 4 212 18 V136 C180 122 130 122 110 138 C90 122 40 122 8 136 Z", 7));
                Stroke(c, Darker(Palette.Blue, 0.6f), 5, "M110 24 V134");
                // The star's middle is at x = 160, the centre of the right half between spine and
                // edge.
                Shape(c, Palette.Gold, "M160 44 L168 62 L187 64 L172 77 L177 96 L160 86 L143 96 L148 77 L133 64 L152 62 Z");
            });
            painter.Save("paper", 260, 180, static c =>
            {
                Outlined(c, 4, static c => Solid(c, Palette.Bone, "M10 14 L130 24 L250 14 V166 L130 176 L10 166 Z", 6));
                Stroke(c, Palette.Ink, 9, "M30 42 L112 48");
                // Lines on the left fall by 6 and those on the right rise by 6, following the two
                // halves of the sheet, which meet lower at the fold.
                Stroke(c, Palette.Mauve, 5, "M30 66 L112 72 M30 84 L112 90 M30 102 L112 108 M30 120 L90 126 M148 108 L230 102 M148 126 L230 120 M148 144 L200 140");
                Shape(c, Palette.Stone, "M148 48 L230 42 V86 L148 92 Z");
                Stroke(c, Darker(Palette.Bone, 0.8f), 4, "M130 26 V174");
            });
            painter.Save("sign", 300, 330, static c =>
            {
                Outlined(c, 4, static c =>
                {
                    // The post starts at 140 and the board reaches to 148, so the board drawn
                    // after it hides the joint.
                    Solid(c, Palette.Wood, "M138 140 H162 V322 H138 Z", 5);
                    Solid(c, Lighter(Palette.Wood, 0.2f), "M14 20 H236 L286 84 L236 148 H14 Z", 8);
                });
                // The writing is mere strokes. The longest ends at 226, before the board begins to
                // narrow at 236.
                Stroke(c, Palette.Ink, 8, "M44 62 H200 M44 84 H226 M44 106 H170");
            }, "0.5 0.02");
        });

    /// <summary>
    /// The first name is both object and shared picture, the last a picture from this riddle:
    /// "girl" with "book" shows book.png. Order 7 keeps it before the figure at 5, and the common y
    /// sets both readers on one level.
    /// </summary>
    static string Reader(string who, float x, string what) => Stage.Standing(who, x, -4.3f, 2.6f, 3.6f, Stage.Thing(who), 5,
        $"""<object name="what" position="0 -0.65 0"><SpriteRenderer sprite="{Pictures}{what}.png" sortingOrder="7"/></object>""", 0.95f);
}
