/*
 * Builds the riddle in which a ball of wool has to get to the cactus before the cat. Riddle holds
 * the scene as text and a painter callback that draws the pictures the scene names. The wool lies
 * on the layer that Falling.Good uses, while three hazards cover the cactus, so what counts is
 * which of them the cat meets first. Cat draws her in both moods at the same place and size.
 */
namespace ryxTessolin.Art;

/// <summary>The cat would fall onto the cactus, whatever one does with her board. So something else has to fall before.</summary>
static class CatWool
{
    const string Pictures = "casualgame/tessolin/riddles/wool/";

    /// <summary>
    /// Where each arm ends at the top, in pixels of the cactus picture. The thorns hazards follow
    /// these at 100 pixels to a unit: the arm at 250, 18 ends at 1.7, -2.18 in the scene, just
    /// under the top of thorns3 at -2.1. Move them together.
    /// </summary>
    static readonly (int, int)[] tops = [(50, 98), (150, 140), (250, 18)];

    /// <summary>
    /// Peg 1 holds the wool on a ramp that drops to the right, so it has to go before board 2,
    /// which carries the cat. MainSpriteWin names glad.png, so the painter must save a picture
    /// called "glad".
    /// </summary>
    public static readonly Riddle Riddle = new(24, "wool",
        new("让猫咪软着陆！", "Give the cat a soft landing!", "¡Un aterrizaje suave para la gata!", "Um pouso macio para a gata!"),
        new("先别动猫咪。", "Leave the cat for later.", "Deja a la gata para después.", "Deixe a gata para depois."),
        new("九条命，一条也没用上！", "Nine lives, and she needed none!", "¡Siete vidas y no gastó ninguna!", "Sete vidas, e não gastou nenhuma!"),
        "PS_Emotion01",
        $"""
        <object>
          {Falling.Rules($"MainSpriteWin=\"{Pictures}glad.png\"")}
          {Stage.Backdrop("desert")}
          {Falling.Item("0.7 3.05 0", "BoxCollider2D size=\"1.1 1.3\"", Pictures + "cat.png", "freezeRotation=\"true\"")}
          <object name="obstacles">
            {Falling.Obstacle("2", "0.7 2.15 0", 0, "BoxCollider2D size=\"1.9 0.34\"", Stage.Thing("board"))}
            {Falling.Obstacle("1", "-1.15 1.1 0", -25, "BoxCollider2D size=\"0.34 1.1\"", Pictures + "peg.png")}
          </object>
          <object name="ramp" position="-2.5 0.85" rotation="0 0 -25"><BoxCollider2D size="3.2 0.3" friction="0"/><SpriteRenderer sprite="{Pictures}ramp.png" sortingOrder="4"/></object>
          <object name="wool" layer="L12" position="-2.1 1.6"><Body2D mass="3"/><CircleCollider2D radius="0.72" friction="1"/>
            <object name="figure" layer="Default"><SpriteRenderer sprite="{Stage.Thing("wool")}" sortingOrder="5"/></object></object>
          {Falling.Bad("thorns1", "-0.3 -3.7", "BoxCollider2D size=\"0.8 1.6\"")}
          {Falling.Bad("thorns2", "0.7 -3.9", "BoxCollider2D size=\"1.2 1.2\"")}
          {Falling.Bad("thorns3", "1.7 -3.3", "BoxCollider2D size=\"0.8 2.4\"")}
          {Stage.Still("cactus", "0.7 -3.3 0", Pictures + "cactus.png", 3)}
        </object>
        """,
        static painter =>
        {
            painter.Save("cat", 130, 140, static c => Cat(c, Mood.Calm));
            Falling.Winner(painter, "glad", 130, 140, static c => Cat(c, Mood.Asleep));
            painter.Save("peg", 44, 116, static c => Falling.Post(c, 44, 116));
            painter.Save("ramp", 330, 40, static c => Falling.Board(c, 330, 40, Palette.Stone));
            painter.Save("cactus", 300, 260, static c =>
            {
                SKColor green = new(0x4c, 0x9c, 0x5c);
                Outlined(c, 4.5f, c =>
                {
                    foreach ((int x, int y) in tops) Solid(c, green, $"M{x - 42} 252 V{y + 40} C{x - 42} {y - 14} {x + 42} {y - 14} {x + 42} {y + 40} V252 Z", 9);
                });
                foreach ((int x, int y) in tops)
                {
                    Stroke(c, Palette.Ink, 4, $"M{x} {y + 4} v-14 M{x - 18} {y + 10} l-6 -11 M{x + 18} {y + 10} l6 -11");
                    // Rows of spines stop above the foot at 252: the arm at y 140 gets them at
                    // 170, 200 and 230, and the right-hand ones sit 14 lower, at 244 at most.
                    for (int at = y + 30; at < 240; at += 30) Stroke(c, SKColors.White, 4, $"M{x - 18} {at} l-6 -9 m6 9 l7 -8 M{x + 16} {at + 14} l-6 -9 m6 9 l7 -8");
                }
            });
        });

    static void Cat(SKCanvas c, Mood mood)
    {
        // Shifting before scaling keeps 65, 134 in picture pixels; the other way round the shift
        // would shrink to about 21, 44.
        c.Translate(65, 134);
        c.Scale(0.33f);
        (Animals.Cat with { Mood = mood }).Draw(c);
    }
}
