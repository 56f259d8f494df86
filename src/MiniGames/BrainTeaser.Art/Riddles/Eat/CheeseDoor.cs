/*
 * Builds the riddle in which touches eat up the cheese around a mouse. The scene in Riddle gives
 * ClickChange six pictures, cheese0 to cheese5, and the painter callback draws each of them with
 * Cheese. Cheese cuts circles out of one outline, more with each number, and draws only crumbs for
 * the last. The tables holes, crumbs and taken share the pixel measure of the 620 by 430 picture.
 */
namespace ryxTessolin.Art;

/// <summary>Pulling doesn't free the mouse from the cheese. A door can also be eaten.</summary>
static class CheeseDoor
{
    const string Pictures = "casualgame/tessolin/riddles/cheese/";

    /// <summary>
    /// The mouse sits behind the cheese and looks out through its hole. Its face has a clear sprite
    /// in front of the cheese, so a touch there meets the face. The cheese's collider, once scaled,
    /// covers about 5.97 by 4.1 units. The painter reads tables declared further down, which are
    /// still null while this field is being set, so it must not run before the class is
    /// initialized.
    /// </summary>
    public static readonly Riddle Riddle = new(36, "cheese",
        new("老鼠卡住了，救它出来！", "The mouse is stuck. Help it out!", "El ratón está atascado. ¡Sácalo!", "O rato está preso. Ajude-o a sair!"),
        new("别拉它！想想它被什么卡住了。", "Don't pull! What is it stuck in?", "¡No tires! ¿En qué está atascado?", "Não puxe! Onde é que ele está preso?"),
        new("这扇门真好吃！", "What a tasty door!", "¡Qué puerta tan rica!", "Que porta mais gostosa!"),
        "PS_Emotion01",
        $"""
        <object>
          <EatLevelBehavior0/>
          {Stage.Backdrop("kitchen")}
          {Stage.Still("plate", "0 -3.25 0", Pictures + "plate.png", 2)}
          <object name="mouse" position="0 -3.05 0">
            {Stage.Figure(Stage.Thing("mouse"), 3, 0.86f)}
            <object name="face" position="0 1.9 -1"><TouchSound/><CircleCollider2D radius="0.85"/><SpriteRenderer sprite="casualgame/tessolin/art/star.png" color="#fff0" sortingOrder="7"/></object>
          </object>
          <object name="cheese" position="0 -1.1 0" scale="0.694444 0.694444 1">
            <ClickChange TextureArray="{string.Join("; ", Enumerable.Range(0, 6).Select(static i => $"{Pictures}cheese{i}.png"))}" offset="1"/>
            <TouchSound/><BoxCollider2D size="8.6 5.9"/><SpriteRenderer sprite="{Pictures}cheese0.png" sortingOrder="6"/>
          </object>
        </object>
        """,
        static painter =>
        {
            painter.Save("plate", 720, 110, static c => Outlined(c, 5, static c =>
            {
                Oval(c, new(0xd8, 0xe4, 0xf0), 360, 55, 690, 88);
                Oval(c, SKColors.White, 360, 48, 640, 66);
            }));
            // The count must match the range of six in the scene's TextureArray.
            for (int i = 0; i < 6; i++)
            {
                // A for loop has one i for all its turns, so the callback gets a copy of its own.
                int eaten = i;
                painter.Save($"cheese{i}", 620, 430, c => Cheese(c, eaten));
            }
        });

    // x, y and size
    static readonly (int, int, int)[] holes =
        [(140, 210, 34), (180, 340, 46), (470, 130, 40), (490, 320, 34), (90, 300, 18), (420, 390, 24), (320, 80, 24), (540, 220, 20)];
    static readonly (int, int, int)[] crumbs =
        [(90, 400, 26), (140, 410, 14), (210, 404, 18), (430, 406, 16), (500, 398, 28), (556, 410, 13)];
    /// <summary>
    /// One row for each bite, in the order of eating: upper right, upper left, lower right, lower
    /// left. Two overlapping circles make a bite.
    /// </summary>
    static readonly (int, int, int)[][] taken =
        [[(600, 70, 110), (500, 20, 70)], [(20, 90, 120), (110, 20, 80)],
        [(590, 270, 130), (600, 400, 110)], [(10, 300, 130), (60, 410, 100)]];

    /// <summary>Each bite takes some circles away, and the last one leaves crumbs.</summary>
    static void Cheese(SKCanvas c, int bites)
    {
        SKColor gold = new(0xff, 0xc8, 0x3c);
        // This must return before the slice below: taken has four rows, and taken[..5] would
        // throw.
        if (bites == 5)
        {
            Outlined(c, 4, c =>
            {
                foreach ((int x, int y, int size) in crumbs)
                    Solid(c, gold, $"M{x - size} {y + size / 2} L{x - size / 3} {y - size} L{x + size} {y - size / 4} L{x + size / 2} {y + size / 2} Z", 4);
            });
            return;
        }
        SKPath left = SKPath.ParseSvgPathData("M20 150 L300 20 H540 C580 20 600 60 600 110 V380 C600 404 590 416 570 416 H50 C30 416 20 404 20 380 Z");
        Take((310, 235, 104)); // where the mouse looks out
        // Bites add up: with 2 the first two rows go, four circles in all.
        foreach ((int, int, int) bite in taken[..bites].SelectMany(static bite => bite)) Take(bite);
        string shape = left.ToSvgPathData();
        Outlined(c, 5, c => Solid(c, gold, shape, 12));
        // Holes keep to what is left of the cheese. The one at 90, 300 lies wholly within the
        // fourth bite and is gone with it.
        Within(c, shape, () =>
        {
            foreach ((int x, int y, int size) in holes)
            {
                c.DrawCircle(x, y, size, Fill(Darker(gold, 0.8f)));
                // A smaller, lighter circle, moved down and right, leaves a dark crescent at the
                // upper left. Sizes in holes must stay above 6.
                c.DrawCircle(x + 4, y + 5, size - 6, Fill(Darker(gold, 0.9f)));
            }
        });

        void Take((int, int, int) bite)
        {
            (int x, int y, int r) = bite;
            using SKPath round = SKPath.ParseSvgPathData($"M{x - r} {y} a{r} {r} 0 1 0 {r * 2} 0 a{r} {r} 0 1 0 {-r * 2} 0 Z");
            // The path becomes text afterwards, and SVG path data carries no fill rule. ToWinding
            // makes the cut-outs stay empty under the default rule when the text is read again.
            left = left.Op(round, SKPathOp.Difference).ToWinding();
        }
    }
}
