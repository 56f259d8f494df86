/*
 * Declares the riddle of the balloon and the birds as one static field, which RiddleBook finds by
 * its type. The template places five birds and the balloon in Before, and the bang and some
 * feathers in Done, which starts inactive. The action at the end paints the pictures that the
 * template names, so names, sizes and positions in the two halves must fit together.
 */
namespace ryxTessolin.Art;

/// <summary>A balloon takes no bird away. But its bang takes all of them.</summary>
static class BirdsOnWire
{
    /// <summary>
    /// Has to match the folder that RiddleBook builds from the riddle's key, here "wire", or the
    /// template points to pictures that aren't there.
    /// </summary>
    const string Pictures = "casualgame/tessolin/riddles/wire/";

    /// <summary>
    /// The first argument of Answers is the index of the right one, counted from 0, so "0" wins.
    /// The birds sit 1.42 apart, and the square in their height, 0.057 for one step from the middle
    /// and 0.228 for two, follows the sag of the wire.
    /// </summary>
    public static readonly Riddle Riddle = new(7, "wire",
        new("气球一爆，电线上还剩几只鸟？", "The balloon bursts. How many birds stay on the wire?",
            "El globo explota. ¿Cuántos pájaros quedan en el cable?", "O balão estoura. Quantos pássaros ficam no fio?"),
        new("砰！！！", "BANG!!!", "¡¡¡PUM!!!", "BUM!!!"),
        new("全都吓飞了！", "Off they all flew!", "¡Todos salieron volando!", "Todos voaram de susto!"),
        "PS_Emotion01",
        $"""
        <object>
          {Stage.Answers(0, "0", "4", "5")}
          {Stage.Backdrop("desert")}
          {Stage.Still("wire", "0 1.9 0", Pictures + "wire.png", 2)}
          {Stage.Living("girl", "-1.6 -3.5 0", Stage.Thing("girl"), 4, size: 0.78f)}
          {Stage.Still("cactus", "1.9 -1.9 0", Pictures + "cactus.png", 4)}
          <object name="Before">
            {string.Concat(Enumerable.Range(0, 5).Select(static i => Stage.Living($"bird{i}",
                FormattableString.Invariant($"{i * 1.42 - 2.84} {1.87 + (i - 2) * (i - 2) * 0.057} 0"), Stage.Thing("bird"), 5, size: i % 2 == 0 ? 0.4f : -0.4f)))}
            <object name="balloon" position="-1.06 -2.78 0" rotation="0 0 -32">{Stage.Figure(Pictures + "balloon.png", 6, moves: "swaying")}</object>
          </object>
          <object name="Done" active="false">
            {Stage.Still("bang", "0.4 -1 0", Pictures + "bang.png", 8)}
            {Stage.Still("feathers", "0 2.9 0", Pictures + "feathers.png", 5)}
          </object>
        </object>
        """,
        static painter =>
        {
            // The curve's lowest point is at y 60, the picture's middle, and its ends are 40
            // higher. In the world that is 0.4 over a half width of 3.75, from which the birds'
            // 0.057 comes: 0.4 * (1.42 / 3.75)². Bend the wire and the birds must move, too.
            painter.Save("wire", 750, 120, static c => Stroke(c, Palette.Ink, 6, "M0 20 Q375 100 750 20"));
            painter.Save("cactus", 260, 360, static c =>
            {
                SKColor green = new(0x4d, 0x97, 0x55);
                Outlined(c, 4, c =>
                {
                    // The arms start at the trunk's middle, x 130, and the trunk is drawn over
                    // them, so the joints don't show.
                    Stroke(c, green, 44, "M130 220 H52 V130 M130 260 H212 V170");
                    Solid(c, green, "M92 356 V70 C92 10 168 10 168 70 V356 Z", 9);
                });
                Stroke(c, Palette.Cream, 4, "M20 120 l-12 -8 M18 160 l-14 0 M40 98 l-4 -16 M110 60 l-12 -12 M130 110 v-16 M150 180 l12 -10 M110 240 l-12 -8 M130 300 v-16 "
                    + "M234 170 l14 -8 M236 200 l14 2 M214 140 l4 -16");
            });
            painter.Save("balloon", 190, 330, static c =>
            {
                // The string ends at 60 328 of 190 by 330, which is where the pivot comes from: 60
                // / 190 is 0.316, and it lies almost at the bottom. The template's tilt thus turns
                // the balloon around that end.
                Stroke(c, Palette.Plum, 4, "M95 216 C70 250 110 280 60 328");
                Outlined(c, 4, static c => Solid(c, Palette.Red, "M95 8 C160 8 188 60 180 112 C172 164 124 200 106 204 L116 222 H74 L84 204 C66 200 18 164 10 112 C2 60 30 8 95 8 Z", 10));
                c.DrawOval(60, 64, 16, 26, Fill(SKColors.White.WithAlpha(150)));
            }, "0.316 0.01"); // the string's end, in her hand
            painter.Save("bang", 360, 320, static c =>
            {
                Outlined(c, 5, static c => Solid(c, Palette.Cream, "M180 6 L214 84 L288 34 L270 116 L354 130 L286 176 L338 250 L252 234 L240 312 L184 250 L120 312 L114 232 L22 254 L80 180 L6 134 L92 118 L68 36 L146 82 Z", 8));
                // The arc for the dot stops at 184.9 instead of 185, because an arc that ends
                // where it starts isn't drawn at all.
                Solid(c, Palette.Red, "M166 90 H204 L196 188 H174 Z M185 204 A17 17 0 1 1 184.9 204 Z", 4);
            });
            painter.Save("feathers", 640, 200, static c => Outlined(c, 3, static c =>
            {
                for (int i = 0; i < 7; i++)
                {
                    // The remainder scatters the heights without chance: 60, 113, 76, 129, 92,
                    // 145, 108.
                    int x = 40 + i * 88, y = 60 + i * 53 % 90;
                    Solid(c, new(0x5c, 0xae, 0xe8), $"M{x} {y} q26 -34 48 -26 q4 30 -40 36 Z", 3);
                }
            }));
        });
}
