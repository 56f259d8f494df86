/*
 * Builds a puzzle about a campfire and a rain cloud that can be dragged over it. Before holds
 * smoke, flame and a frightened girl; Done holds the rain and the relieved girl at the same
 * position and size, so that she doesn't jump when one group takes the place of the other. Cloud,
 * bucket and fan stand outside both groups and don't depend on which is active. The callback
 * paints the pictures, and the markup finds them by the names they are saved under.
 */
namespace ryxTessolin.Art;

/// <summary>The bucket against the fire is empty. But something above it is full of water.</summary>
static class RainCloud
{
    const string Pictures = "casualgame/tessolin/riddles/rain/";

    /// <summary>
    /// The cloud lists two places, "over" at height 0.4 and "fire" at -2.6, but its target is
    /// "over" alone. So aiming at the flames is provided for too, while the cloud's own place stays
    /// above them, with the drops of Done in between.
    /// </summary>
    public static readonly Riddle Riddle = new(29, "rain",
        new("快把火灭掉！", "Put out the fire!", "¡Apaga el fuego!", "Apague o fogo!"),
        new("桶是空的。哪里还有水？", "The bucket is empty. Where else is water?", "El cubo está vacío. ¿Dónde más hay agua?",
            "O balde está vazio. Onde mais há água?"),
        new("及时雨来了！", "A shower at the right time!", "¡Un chaparrón muy oportuno!", "Uma chuva bem na hora!"),
        "PS_Emotion02",
        $"""
        <object>
          <DragLevelBehavior1 bg_k="#Before/flame" find="#Before/smoke"/>
          {Stage.Backdrop("meadow")}
          {Stage.Still("logs", "0 -3.7 0", Pictures + "logs.png", 4)}
          <object name="Before">
            <object name="smoke" position="0.1 -0.9 0" scale="0.8 0.8 1"><SpriteRenderer sprite="{Pictures}smoke.png" sortingOrder="3"/></object>
            <object name="flame" position="0 -3.6 0" scale="0.75 0.75 1"><SpriteRenderer sprite="{Pictures}flame.png" sortingOrder="5"/></object>
            {Stage.Living("scared", "-2.3 -2.9 0", Stage.Thing("girl-sad"), 5, size: 0.62f)}
          </object>
          <object name="Done" active="false">
            {Stage.Living("rain", "0 -1.6 0", Pictures + "drops.png", 6, moves: "hovering")}
            {Stage.Living("relieved", "-2.3 -2.9 0", Stage.Thing("girl"), 5, size: 0.62f)}
          </object>
          {Stage.Place("over", "0 0.4 0")}
          {Drags.Fitting("cloud", "2.1 3.2 0", Pictures + "cloud.png", 9, "2.6 1.5", "#over; #fire", moves: "hovering", rules: """target="#over" firmTarget="true" """)}
          {Stage.Place("fire", "0 -2.6 0")}
          {Drags.Decoy("bucket", "2.5 -4.1 0", Pictures + "bucket.png", 8, "1.5 1.4")}
          {Drags.Decoy("fan", "-2.4 -4.9 0", Pictures + "fan.png", 8, "1.6 1.5")}
        </object>
        """,
        static painter =>
        {
            painter.Save("logs", 340, 130, static c => Outlined(c, 4.5f, static c =>
            {
                Solid(c, Palette.Wood, "M20 74 L300 30 L308 62 L30 108 Z", 6);
                Solid(c, Darker(Palette.Wood, 0.85f), "M40 30 L320 76 L312 108 L30 62 Z", 6);
                // The cut ends come after both logs, so neither log covers them. This one is the
                // end of the second log, and the next, at (304, 46), is midway between the corners
                // (300, 30) and (308, 62) of the first.
                c.DrawOval(306, 92, 12, 17, Fill(Palette.Apricot));
                c.DrawOval(304, 46, 12, 17, Fill(Palette.Apricot));
            }));
            painter.Save("flame", 340, 400, static c =>
            {
                // The flame is built from large to small, red, gold, cream. Each layer covers the
                // middle of the one before, so another order would hide the small ones.
                Outlined(c, 5, static c => Solid(c, Palette.Red,
                    "M170 10 C190 100 270 130 262 200 C276 180 284 160 280 130 C330 200 330 300 280 350 C240 392 100 392 60 350 C10 300 20 210 70 150 C70 190 80 210 98 220 C90 140 150 100 170 10 Z", 12));
                Shape(c, Palette.Gold, "M176 130 C190 200 246 220 240 290 C236 352 110 356 100 290 C96 240 120 230 124 196 C134 214 140 220 150 222 C144 186 164 160 176 130 Z");
                Shape(c, Palette.Cream, "M172 250 C184 286 206 296 200 326 C192 352 148 350 142 322 C140 298 164 284 172 250 Z");
            }, "0.5 0.06");
            painter.Save("smoke", 240, 320, static c =>
            {
                // The puffs grow from radius 34 at the bottom to 58 at the top. Neighbours
                // overlap, and since they are half transparent the smoke looks denser there.
                foreach ((int x, int y, int r) in ((int, int, int)[])[(120, 270, 34), (96, 212, 42), (140, 150, 50), (104, 80, 58)])
                    c.DrawCircle(x, y, r, Fill(Palette.Stone.WithAlpha(110)));
            }, "0.5 0");
            painter.Save("cloud", 270, 170, static c =>
            {
                Outlined(c, 4.5f, static c => Solid(c, new(0x7c, 0x8c, 0xb0),
                    "M50 146 C8 146 8 92 48 88 C50 40 110 24 138 58 C170 20 232 44 226 92 C266 96 262 146 222 146 Z", 11));
                c.Translate(136, 104);
                Faces.Eyes(c, Mood.Calm, 0, 26, 0.8f);
            });
            painter.Save("drops", 260, 330, static c =>
            {
                // The remainders scatter the drops without chance. Drop 3 starts at x = 20 + 249 %
                // 220 = 49 and y = 10 + 183 % 270 = 193. Starts stay within 20 to 239 and 10 to
                // 279, so with the stroke of -6 and 32 a drop still ends inside the 260 by 330
                // picture.
                for (int i = 0; i < 22; i++) Stroke(c, new(0x5a, 0xb4, 0xf0), 7, $"M{20 + i * 83 % 220} {10 + i * 61 % 270} l-6 32");
            });
            painter.Save("bucket", 160, 150, static c => Outlined(c, 4, static c =>
            {
                // It lies on its side, and a spider lives in it.
                Solid(c, Palette.Steel, "M20 40 L110 16 C138 20 138 126 110 130 L20 108 C8 100 8 48 20 40 Z", 8);
                c.DrawOval(112, 73, 22, 55, Fill(Palette.Plum));
                // The web's threads end inside the dark oval, which reaches from 90 to 134 across
                // and from 18 to 128 down.
                Stroke(c, Palette.Cream, 2.5f, "M96 73 H130 M112 22 V124 M100 38 L126 110 M126 38 L100 110 M104 58 H122 M104 88 H122");
            }));
            painter.Save("fan", 170, 160, static c => Outlined(c, 4, static c =>
            {
                Solid(c, Palette.Rose, "M85 140 L12 70 C30 20 140 20 158 70 Z", 8);
                Stroke(c, Palette.Cream, 4, "M85 136 L40 48 M85 136 L70 36 M85 136 L100 36 M85 136 L130 48");
                // The handle comes last, to cover the point (85, 136) where the four ribs meet.
                Solid(c, Palette.Wood, "M78 126 H92 V156 H78 Z", 3);
            }));
        });
}
