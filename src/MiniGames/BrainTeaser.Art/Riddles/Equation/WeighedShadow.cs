/*
 * Builds the riddle that asks for the one thing without weight, which is a cat's shadow. The
 * Riddle field holds the texts, a scene with scales and four things to weigh, and the callback
 * that paints them. Balance supplies both the scales in the scene and their pictures, so its
 * Scales and Paint belong together. The cat is scenery: it isn't among the Items, and the shadow
 * is sorted just behind it.
 */
namespace ryxTessolin.Art;

/// <summary>A feather is light, and a balloon even lifts. What weighs nothing lies behind the cat.</summary>
static class WeighedShadow
{
    const string Pictures = "casualgame/tessolin/riddles/shadow/";

    /// <summary>
    /// Items and ItemWeight are read side by side: feather 1, bubble 2, balloon -4, shadow 0.
    /// Adding or moving an item means doing the same in both lists. The balloon's weight is below
    /// zero, which is not the same as none, so only the shadow answers the question.
    /// </summary>
    public static readonly Riddle Riddle = new(77, "shadow",
        new("哪样东西一点重量也没有？", "What weighs nothing at all?", "¿Qué no pesa nada de nada?", "O que não pesa nada mesmo?"),
        new("它总跟着你，你却从没背过它。", "It follows you, but you never carry it.", "Te sigue, pero nunca la cargas.", "Ela segue você, mas você nunca a carrega."),
        new("影子一点也不重！", "A shadow weighs nothing!", "¡Una sombra no pesa nada!", "Uma sombra não pesa nada!"),
        "PS_Emotion01",
        $"""
        <object>
          <EquationLevelBehavior1 ItemSpeed="10" Targets="#left; #right" Items="#feather; #bubble; #balloon; #shadow" ItemWeight="1; 2; -4; 0"/>
          {Stage.Backdrop("meadow")}
          {Balance.Scales(Pictures, "Balance")}
          {Pieces.Piece("feather", "-2.8 -3.8 0", Pictures + "feather.png", "1.4 1.4", 6, "", "0 -0.2")}
          {Pieces.Piece("bubble", "-1.2 -3.8 0", Pictures + "bubble.png", "1.4 1.4", 7, "", "0 -0.2")}
          {Pieces.Piece("balloon", "0.4 -3.6 0", Pictures + "balloon.png", "1.3 1.8", 8)}
          {Stage.Living("cat", "2 -4.3 0", Stage.Thing("cat"), 5, size: 0.45f)}
          {Pieces.Piece("shadow", "2.85 -3.5 0", Pictures + "shadow.png", "1.4 1.5", 4)}
        </object>
        """,
        static painter =>
        {
            Balance.Paint(painter);
            // The things to weigh are all painted 184 high and reach down to nearly the same
            // level, so their lower ends line up although their shapes differ.
            painter.Save("feather", 150, 184, static c => Outlined(c, 4, static c =>
            {
                Solid(c, SKColors.White, "M20 172 C20 110 70 60 132 62 C134 110 90 168 36 164 Z", 7);
                Stroke(c, Palette.Steel, 5, "M14 178 Q60 130 116 78 M60 134 L64 108 M82 112 L108 112");
            }));
            painter.Save("bubble", 140, 184, static c =>
            {
                c.DrawCircle(70, 116, 58, Fill(SKColors.White.WithAlpha(90)));
                c.DrawCircle(70, 116, 58, Line(new(0x8f, 0xd4, 0xff), 6));
                Stroke(c, SKColors.White, 10, "M36 100 Q42 78 62 72");
                Stroke(c, Palette.Rose.WithAlpha(170), 5, "M104 134 Q94 156 74 160");
            });
            painter.Save("balloon", 120, 184, static c =>
            {
                Stroke(c, Palette.Ink, 4, "M60 122 Q46 150 62 182");
                Outlined(c, 4.5f, static c => Solid(c, Palette.Red, "M60 8 C112 8 114 74 60 122 C6 74 8 8 60 8 Z", 8));
            });
            painter.Save("shadow", 200, 184, static c =>
            {
                using SKPaint dark = new() { ColorFilter = SKColorFilter.CreateBlendMode(Palette.Plum.WithAlpha(150), SKBlendMode.SrcIn) };
                // The cat is painted into a layer of its own, and the filter then swaps each of
                // its colours for the same half-clear plum, keeping only the shape. Without the
                // layer, overlapping parts of the cat would show through one another.
                c.SaveLayer(dark);
                At(c, 90, 180, 0.44f, Animals.Cat.Draw);
                // The filter takes effect here, when the layer is put back on the canvas, so the
                // paint must live until then.
                c.Restore();
            });
        });
}
