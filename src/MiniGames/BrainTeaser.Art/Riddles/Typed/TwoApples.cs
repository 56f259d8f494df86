/*
 * Builds a riddle whose typed answer is 2, with three apples that can be dragged out of a basket.
 * What is dragged doesn't enter the rules, which know only the typed text. The basket is two
 * pictures, its inside and its front, and the apples are sorted between them. Template and painter
 * share the file names.
 */
namespace ryxTessolin.Art;

/// <summary>Three less two is one, and that is what the basket has. Whoever took them has the others.</summary>
static class TwoApples
{
    const string Pictures = "casualgame/tessolin/riddles/apples/";

    /// <summary>
    /// Has to stand above Riddle, whose template reads it as soon as it is initialized. The
    /// position in the array becomes the apple's name and its sorting order, 4 to 6. The basket's
    /// front has 8, so a fifth apple would no longer be behind it.
    /// </summary>
    static readonly string[] places = ["-1.15 1.55 0", "0.05 1.75 0", "1.2 1.5 0"];

    public static readonly Riddle Riddle = new(58, "apples",
        new("三个苹果，你拿走两个。你有几个？", "Take two of the three apples. How many do you have?", "De tres manzanas coges dos. ¿Cuántas tienes?", "De três maçãs você pega duas. Quantas você tem?"),
        new("没人问篮子里还剩几个。", "Nobody asks how many are left.", "Nadie pregunta cuántas quedan.", "Ninguém perguntou quantas sobram."),
        new("拿了两个，就有两个！", "Who takes two has two!", "¡Quien coge dos, tiene dos!", "Quem pega duas, tem duas!"),
        "PS_Emotion01",
        $"""
        <object>
          {TypedAnswer.Rules(2, new("(我有|有|)#(个苹果|个|個|颗|)", "(I have |)#( apples|)", "(tengo |)#( manzanas|)", "(tenho |)#( maçãs|)"))}
          {Stage.Backdrop("table")}
          {Stage.Still("basket-back", "0 0.9 0", Pictures + "inside.png", 2)}
          {string.Concat(places.Select(static (place, i) => $"""
          <object name="apple{i}" position="{place}"><DragBehavior/><TouchSound/><CircleCollider2D radius="0.75"/>{Stage.Figure(Pictures + "apple.png", 4 + i)}</object>
          """))}
          {Stage.Still("basket", "0 0.1 0", Pictures + "basket.png", 8)}
          {TypedAnswer.Field("0 -3 0")}
        </object>
        """,
        static painter =>
        {
            painter.Save("apple", 160, 170, static c => Outlined(c, 4.5f, static c =>
            {
                Stroke(c, Palette.Wood, 9, "M80 46 Q82 24 94 12");
                Solid(c, Palette.Green, "M88 30 C104 6 132 10 138 18 C128 38 104 42 88 30 Z", 4);
                // The fruit comes last and covers the lower end of the stem.
                Solid(c, Palette.Red, "M80 46 C104 26 150 38 148 86 C146 130 112 164 94 160 C86 156 74 156 66 160 C48 164 14 130 12 86 C10 38 56 26 80 46 Z", 10);
            }));
            // Shared by both basket pictures, so that inside and front keep one tone. The lambdas
            // that capture it can't be static.
            SKColor straw = new(0xd8, 0xa4, 0x5c);
            painter.Save("inside", 470, 130, c => Outlined(c, 4.5f, c => Solid(c, Darker(straw, 0.66f), "M14 64 C14 -6 456 -6 456 64 C456 134 14 134 14 64 Z", 8)));
            painter.Save("basket", 470, 270, c =>
            {
                const string shape = "M12 60 C60 110 410 110 458 60 L420 230 C400 272 70 272 50 230 Z";
                Outlined(c, 4.5f, c => Solid(c, straw, shape, 10));
                Within(c, shape, () =>
                {
                    // The staves lean inwards as the basket narrows: the first goes from x 20 to
                    // 60, the fifth straight down at 236, the last from 452 to 412. They run past
                    // the shape at both ends and rely on Within to trim them.
                    for (int i = 0; i < 9; i++) Stroke(c, Darker(straw, 0.76f), 5, FormattableString.Invariant($"M{20 + i * 54} 60 L{60 + i * 44} 270"));
                    Stroke(c, Darker(straw, 0.82f), 7, "M10 120 Q235 190 460 120 M20 170 Q235 236 450 170");
                });
            });
        });
}
