/*
 * Supplies a small sign that explains the stretching gesture. Sign returns scene markup that sets
 * a key and a mouse side by side, and Run paints the two pictures this markup asks for. The names
 * given to Save must stay equal to the file names in Sign; both build on the folder in Pictures.
 * The flea riddle puts the sign into its own scene through Sign.
 */
namespace ryxTessolin.Art;

/// <summary>Shows how two fingers draw a thing larger: one of them is the mouse, the other one a key.</summary>
sealed class Fingers : Generator
{
    const string Pictures = "casualgame/tessolin/things/";

    public static string Sign(string place) => $"""
        <object name="fingers" position="{place}"><Animator controller="casualgame/tessolin/moves/spreading.xml"/>
          <object name="key" position="-0.5 0"><SpriteRenderer sprite="{Pictures}finger-key.png" sortingOrder="30"/></object>
          <object name="mouse" position="1.15 0"><SpriteRenderer sprite="{Pictures}finger-mouse.png" sortingOrder="30"/></object>
        </object>
        """;

    public override void Run(GeneratorOutput output)
    {
        RiddlePainter painter = new(output, Pictures);
        painter.Save("finger-key", 190, 150, static c =>
        {
            Touch(c, 95, 36);
            Outlined(c, 4, static c => Solid(c, SKColors.White, "M22 78 H168 q10 0 10 10 V132 q0 10 -10 10 H22 q-10 0 -10 -10 V88 q0 -10 10 -10 Z", 6));
            // an arrow and the key's name
            Stroke(c, Palette.Plum, 5, "M38 126 V112 H28 L44 94 L60 112 H50 V126 Z");
            Letters(c, Palette.Plum, 5, "Shift", 117, 122, 23);
        });
        painter.Save("finger-mouse", 130, 180, static c =>
        {
            Touch(c, 65, 36);
            Outlined(c, 4, static c =>
            {
                Solid(c, SKColors.White, "M65 78 C94 78 100 98 100 122 C100 152 88 172 65 172 S30 152 30 122 C30 98 36 78 65 78 Z", 6);
                // Blue marks the left button alone. The dividing lines are stroked afterwards and
                // so stay visible on top of it.
                Shape(c, Palette.Blue, "M62 82 V118 H34 C34 98 42 82 62 82 Z");
            });
            Stroke(c, Palette.Plum, 4, "M65 80 V118 M32 118 H98");
        });
    }

    /// <summary>
    /// Paints from the outside in, since each disc covers the middle of the one before. Radius 30
    /// around y 36 leaves 6 units free at the top of both pictures.
    /// </summary>
    static void Touch(SKCanvas c, float x, float y)
    {
        c.DrawCircle(x, y, 30, Fill(SKColors.White.WithAlpha(120)));
        c.DrawCircle(x, y, 26, Line(SKColors.White, 6));
        c.DrawCircle(x, y, 14, Fill(Palette.Blue));
    }
}
