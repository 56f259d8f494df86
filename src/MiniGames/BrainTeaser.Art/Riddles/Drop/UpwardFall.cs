/*
 * Builds the riddle in which a balloon has to rise along a sloping board to a girl. The item's
 * negative gravityScale turns the usual order round: the board above holds it and the one below
 * does nothing. Riddle holds the scene text and the painter callback, which draws balloon, thorns
 * and cloud. Goal and hazard lie side by side at the top.
 */
namespace ryxTessolin.Art;

/// <summary>Two boards again, one above it and one below. But a balloon doesn't rest on what is below it.</summary>
static class UpwardFall
{
    const string Pictures = "casualgame/tessolin/riddles/balloon/";

    /// <summary>
    /// Only board 1 has a number and has to go; "slide" must stay. Without the slide the balloon
    /// would rise at x -1.7 into the thorns, which span -3.8 to -0.6. The slide rises to the right
    /// and ends near 0.28, 1.84, under the goal that begins at 0.2. The girl's collider is a
    /// trigger, so she can be touched without being in the balloon's way.
    /// </summary>
    public static readonly Riddle Riddle = new(42, "balloon",
        new("把气球送到女孩手里！", "Get the balloon to the girl!", "¡Haz llegar el globo a la niña!", "Faça o balão chegar à menina!"),
        new("气球往哪边掉？", "Which way does a balloon fall?", "¿Hacia dónde cae un globo?", "Para que lado cai um balão?"),
        new("有些东西是往上掉的！", "Some things fall upwards!", "¡Hay cosas que caen hacia arriba!", "Certas coisas caem para cima!"),
        "PS_Emotion01",
        $"""
        <object>
          {Falling.Rules()}
          {Stage.Backdrop("sky")}
          {Falling.Item("-1.7 -2.6 0", "CircleCollider2D radius=\"0.5\" friction=\"0\"", Pictures + "balloon.png", "gravityScale=\"-0.3\" damping=\"0.4\" freezeRotation=\"true\"")}
          <object name="obstacles">
            {Falling.Obstacle("slide", "-1.3 1.2 0", 22, "BoxCollider2D size=\"3.4 0.34\" friction=\"0\"", Stage.Thing("long-board"))}
            {Falling.Obstacle("1", "-1.7 -1.8 0", 0, "BoxCollider2D size=\"1.9 0.34\"", Stage.Thing("board"))}
            {Falling.Obstacle("floor", "-1.7 -4 0", 0, "BoxCollider2D size=\"1.9 0.34\"", Stage.Thing("board"))}
          </object>
          {Falling.Bad("thorns", "-2.2 4", "BoxCollider2D size=\"3.2 0.8\"")}
          {Stage.Still("thorn", "-2.2 3.8 0", Pictures + "thorns.png", 3)}
          {Falling.Good("hands", "2.2 3.9", "BoxCollider2D size=\"4 0.8\"")}
          {Stage.Still("cloud", "1.6 0.9 0", Pictures + "cloud.png", 3)}
          {Stage.Living("girl", "1.7 1 0", Stage.Thing("girl"), 4, "<TouchSound/><BoxCollider2D size=\"1 1\" trigger=\"true\" offset=\"0.4 1\"/>", 0.62f)}
        </object>
        """,
        static painter =>
        {
            painter.Save("balloon", 110, 200, static c =>
            {
                // The string goes first, so that the knot covers its upper end.
                Stroke(c, Palette.Plum, 4, "M55 118 q-14 24 0 44 t0 32");
                Outlined(c, 4, static c => Solid(c, Palette.Red, "M55 8 C92 8 106 38 100 64 C94 92 70 108 62 110 L68 120 H42 L48 110 C40 108 16 92 10 64 C4 38 18 8 55 8 Z", 8));
                // The last argument puts the pivot at 0.7 of the height from below, which is y 60
                // of 200: the middle of the balloon without its string, where the round collider
                // sits.
                Oval(c, SKColors.White.WithAlpha(170), 36, 36, 16, 24);
            }, "0.5 0.7");
            painter.Save("thorns", 350, 110, static c => Outlined(c, 4, static c =>
            {
                Solid(c, new(0x5c, 0x7c, 0x44), "M6 30 C90 6 250 50 344 22 L344 46 C250 76 90 32 6 56 Z", 6);
                // Nine spikes, from x 24 to 328. They point down, since the balloon comes from
                // below.
                for (int x = 24; x < 330; x += 38) Solid(c, Palette.Bone, $"M{x - 12} 44 L{x + 4} 100 L{x + 14} 46 Z", 3);
            }));
            painter.Save("cloud", 320, 110, static c => Cloud(c, SKColors.White, 160, 78, 1.5f));
        });
}
