/*
 * Builds a riddle whose typed answer is 5, with four boys outside a tent and their one sister in
 * it. The array of brothers feeds both halves: the template places boy0 to boy3 from it, and the
 * painter saves a picture for each under the same index. The tent is painted twice, shut with a
 * shadow in it and open, for the objects "Before" and "Done".
 */
namespace ryxTessolin.Art;

/// <summary>Four brothers and four sisters make eight. But all four have the same sister, and she is in the tent.</summary>
static class FourBrothers
{
    const string Pictures = "casualgame/tessolin/riddles/brothers/";

    /// <summary>
    /// Has to stand above Riddle: static fields are set in the order of the text, and Riddle's
    /// template reads this array at once. Below it, the array would still be null and the class
    /// would fail to load. Later entries get a higher sorting order, so in each pair the boy who
    /// stands lower is in front.
    /// </summary>
    static readonly (float X, float Y, float Size, SKColor Cloth)[] brothers =
    [
        (-2.9f, -0.9f, 0.74f, Palette.Green), (-1.75f, -1.7f, 0.66f, Palette.Blue), (3, -1, 0.58f, Palette.Gold),
        (2, -1.9f, 0.5f, Palette.Red),
    ];

    /// <summary>
    /// "Done" starts inactive, which hides the open tent and the girl at first. Her order 4 puts
    /// her before the tent with 3 and behind the boys, who begin at 5.
    /// </summary>
    public static readonly Riddle Riddle = new(13, "brothers",
        new("四兄弟，每人都有一个妹妹。一共几个孩子？", "Four brothers each have one sister. How many children are there?",
            "Cuatro hermanos, y cada uno tiene una hermana. ¿Cuántos son entre niños y niñas?",
            "Quatro irmãos, e cada um tem uma irmã. Quantas crianças são?"),
        new("他们的妹妹叫什么名字？都一样吗？", "What are their sisters called? All the same?", "¿Cómo se llama la hermana de cada uno? ¿Igual?",
            "Como se chama a irmã de cada um? Igual?"),
        new("一个妹妹，四个哥哥疼！", "One sister is enough for all four!", "¡Una hermana basta para los cuatro!", "Uma irmã basta para os quatro!"),
        "PS_Emotion02",
        $"""
        <object>
          {TypedAnswer.Rules(5, new("(一共|)#(个孩子|个小孩|個|个|人|)", "#( children| kids|)", "#( niños| hijos| hermanos|)", "#( crianças| filhos| irmãos|)"))}
          {Stage.Backdrop("night")}
          {Stage.Still("hill", "0 -7 0", Pictures + "hill.png", 1)}
          <object name="Before">{Stage.Living("tent", "0.9 -0.4 0", Pictures + "tent.png", 3, moves: "sighing")}</object>
          <object name="Done" active="false">{Stage.Still("open", "0.9 -0.4 0", Pictures + "open.png", 3)}
            {Stage.Living("girl", "0.9 -0.5 0", Stage.Thing("girl"), 4, size: 0.5f)}</object>
          {string.Concat(brothers.Select(static (brother, i) =>
              Stage.Living($"boy{i}", FormattableString.Invariant($"{brother.X} {brother.Y} 0"), $"{Pictures}boy{i}.png", 5 + i, size: brother.Size)))}
          {TypedAnswer.Field("0 -3.4 0")}
        </object>
        """,
        static painter =>
        {
            for (int i = 0; i < brothers.Length; i++)
            {
                // The copy changes the cloth alone and leaves the shared People.Boy as it is.
                // Declared inside the loop, it is a separate variable for each picture's lambda.
                Person brother = People.Boy with { Cloth = brothers[i].Cloth };
                // The last argument matches the point where the boy is drawn: 135 of 270 is 0.5,
                // and 402 is 8 above the bottom of 410, about 0.02.
                painter.Save($"boy{i}", 270, 410, c => At(c, 135, 402, 0.86f, brother.Draw), "0.5 0.02");
            }
            painter.Save("hill", 750, 1300, static c =>
            {
                Shape(c, new(0x50, 0x3a, 0x6c), "M0 50 C200 0 520 0 750 60 V1300 H0 Z");
                Glow(c, 460, 70, 330, Palette.Amber.WithAlpha(90), Palette.Amber.WithAlpha(0));
            });
            // Both tents have one size and one anchor, so the open one appears exactly where the
            // shut one was.
            painter.Save("tent", 460, 350, static c => Tent(c, false), "0.5 0.03");
            painter.Save("open", 460, 350, static c => Tent(c, true), "0.5 0.03");
        });

    /// <summary>There is a light in it.</summary>
    static void Tent(SKCanvas c, bool open)
    {
        // As constants, these can be used in the static lambda below, which may not capture
        // variables.
        const string cloth = "M230 20 L446 338 H14 Z", door = "M230 90 L330 338 H130 Z";
        Outlined(c, 5, static c =>
        {
            Stroke(c, Palette.Wood, 11, "M230 20 L216 12 M230 20 L244 12");
            Solid(c, Palette.Amber, cloth, 9);
        });
        Within(c, cloth, () =>
        {
            Glow(c, 230, 260, 220, Palette.Cream.WithAlpha(220), Palette.Gold.WithAlpha(0));
            if (open) Shape(c, Darker(Palette.Wood, 0.5f), door);
            else
            {
                // who is in there is seen as a shadow
                SKColor dark = Palette.Earth.WithAlpha(190);
                using SKPaint shadow = new() { ColorFilter = SKColorFilter.CreateBlendMode(dark, SKBlendMode.SrcIn) };
                // The girl is drawn into a layer of her own, and the filter works on it as a whole
                // at Restore. All her colours become one dark shape, and parts that overlap don't
                // get darker.
                c.SaveLayer(shadow);
                At(c, 230, 350, 0.52f, People.Girl.Draw);
                c.Restore();
            }
        });
        // Drawn after the cloth's inside, because the door's lower line lies on the cloth's edge
        // at y 338 and would be cut in half there.
        if (open) Stroke(c, Darker(Palette.Amber, 0.6f), 5, door);
    }
}
