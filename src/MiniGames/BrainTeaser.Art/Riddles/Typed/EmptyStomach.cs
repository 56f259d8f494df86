/*
 * Builds a riddle whose typed answer is 1, though the picture shows seven pancakes. The template
 * puts the bear, the stack and the answer field on the screen, and TypedAnswer.Rules turns the
 * patterns into the list of accepted answers. The painter draws the stack, which the template
 * finds by its file name.
 */
namespace ryxTessolin.Art;

/// <summary>The bear could eat all seven. But after the first one his stomach isn't empty any more.</summary>
static class EmptyStomach
{
    const string Pictures = "casualgame/tessolin/riddles/pancakes/";

    /// <summary>
    /// Each bracket offers alternatives, and an empty one makes it optional. English gives 3
    /// beginnings, "1" or "one", and 2 endings: 12 answers, among them "only one pancake", before
    /// capitals are varied.
    /// </summary>
    public static readonly Riddle Riddle = new(33, "pancakes",
        new("空着肚子能吃几张煎饼？", "How many pancakes can you eat on an empty stomach?", "¿Cuántas tortitas puedes comer con el estómago vacío?", "Quantas panquecas dá para comer de estômago vazio?"),
        new("吃完第一张，肚子还是空的吗？", "After the first one, is it still empty?", "Después de la primera, ¿sigue vacío?", "Depois da primeira, ele ainda está vazio?"),
        new("第二张已经有伴了！", "The second one already finds company!", "¡La segunda ya encuentra compañía!", "A segunda já encontra companhia!"),
        "PS_Emotion01",
        $"""
        <object>
          {TypedAnswer.Rules(1, new("(只能吃|只|就|)#(张煎饼|张|个|块|)", "(only |just |)#( pancake|)", "(sólo |)#( tortita| panqueque|)", "(só |apenas |)#( panqueca|)"))}
          {Stage.Backdrop("kitchen")}
          {Stage.Living("bear", "-1.5 -1.4 0", Stage.Thing("bear"), 4, "<TouchSound/><BoxCollider2D size=\"2.4 3.4\" offset=\"0 1.7\"/>")}
          {Stage.Living("pancakes", "1.7 -1.5 0", Pictures + "pancakes.png", 5, "<TouchSound/><BoxCollider2D size=\"2.8 2\" offset=\"0 1\"/>")}
          {TypedAnswer.Field("0 -3.2 0")}
        </object>
        """,
        static painter => painter.Save("pancakes", 320, 290, static c =>
        {
            Outlined(c, 4.5f, static c =>
            {
                Oval(c, SKColors.White, 160, 256, 304, 50);
                // Goes from the bottom up, so that each pancake covers part of the one below: y
                // falls from 236 to 86 in steps of 25.
                for (int i = 0; i < 7; i++)
                {
                    // The shift is -9, 0 and 9 in turn, which makes the stack uneven. The last
                    // pancake has x 151.
                    float x = 160 + i % 3 * 9 - 9, y = 236 - i * 25;
                    Solid(c, new(0xe0, 0xa0, 0x54), FormattableString.Invariant($"M{x - 112} {y} C{x - 112} {y - 28} {x + 112} {y - 28} {x + 112} {y} C{x + 112} {y + 30} {x - 112} {y + 30} {x - 112} {y} Z"), 6);
                }
                // Syrup and then butter are placed by fixed numbers on the top pancake, so another
                // count or step in the loop means moving them too.
                Solid(c, new(0xa8, 0x58, 0x1c), "M74 76 C90 56 240 54 254 78 C258 94 246 96 242 128 C238 142 226 140 224 120 C210 104 150 104 138 116 C134 150 118 152 114 120 C92 108 66 96 74 76 Z", 5);
                Solid(c, Palette.Gold, "M136 56 L178 48 L196 64 L154 76 Z M154 76 L196 64 V78 L154 92 Z", 3);
            });
        }, "0.5 0.03"));
}
