/*
 * Ties three hands to the things they beat and paints the six cards. The hands come from one local
 * function, Hand, which is told how many fingers are stretched, while stone, scissors and paper
 * are each drawn on their own. Board.Of looks for the pictures by the names in its lists, so these
 * must match the names that the painter saves.
 */
namespace ryxTessolin.Art;

/// <summary>A fist looks like the stone beside it. But whoever knows the game knows what a fist is for.</summary>
static class HandGame
{
    const string Pictures = "casualgame/tessolin/riddles/hands/";

    /// <summary>
    /// By their places in the lists, "0 1" ties the fist to the scissors, "1 2" the two fingers to
    /// the paper and "2 0" the palm to the stone. The things stand in another order than the hands,
    /// so no right line runs straight across.
    /// </summary>
    public static readonly Riddle Riddle = new(57, "hands",
        new("每只手能赢谁？连起来！", "What does each hand beat? Connect them!", "¿A qué le gana cada mano? ¡Únelos!", "Cada mão ganha de quê? Ligue!"),
        new("石头、剪刀、布！", "Rock, paper, scissors!", "¡Piedra, papel o tijera!", "Pedra, papel e tesoura!"),
        new("三局两胜，再来！", "Best of three?", "¿Al mejor de tres?", "Melhor de três?"),
        "PS_Emotion01",
        Board.Of(Stage.Backdrop("sky"), Pictures, ["fist", "fingers", "palm"], ["stone", "scissors", "paper"], "0 1; 1 2; 2 0"),
        static painter =>
        {
            Hand("fist", 0);
            Hand("fingers", 2);
            Hand("palm", 4);
            painter.Save("stone", 220, 240, static c =>
            {
                Outlined(c, 5, static c => Solid(c, Palette.Stone, "M30 168 C14 120 44 64 92 54 C140 40 190 70 200 124 C208 176 176 196 112 196 C66 196 40 190 30 168 Z", 12));
                Stroke(c, Darker(Palette.Stone, 0.74f), 5, "M84 96 l16 14 M136 140 l22 -6 M76 150 l10 8");
            });
            painter.Save("scissors", 220, 240, static c =>
            {
                Outlined(c, 4.5f, static c =>
                {
                    Solid(c, Palette.Steel, "M74 26 C92 60 118 120 126 152 L106 160 C94 120 74 70 74 26 Z M146 26 C128 60 102 120 94 152 L114 160 C126 120 146 70 146 26 Z", 5);
                    foreach (int x in (int[])[76, 144]) c.DrawCircle(x, 184, 25, Line(Palette.Red, 15));
                });
                c.DrawCircle(110, 132, 6, Fill(Palette.Plum));
            });
            painter.Save("paper", 220, 240, static c =>
            {
                Outlined(c, 4.5f, static c => Solid(c, SKColors.White, "M48 28 H142 L176 62 V212 H48 Z", 7));
                Solid(c, Palette.Steel, "M142 28 L176 62 H142 Z", 3);
                Stroke(c, Palette.Blue.WithAlpha(150), 6, "M70 92 H152 M70 120 H152 M70 148 H152 M70 176 H122");
            });

            // The order of drawing makes the hand: sleeve, stretched fingers, palm, curled
            // fingers, thumb. The palm hides where the stretched fingers begin, and the curled
            // ones have to come after it or they would vanish beneath it.
            void Hand(string name, int fingers) => painter.Save(name, 220, 240, c => Outlined(c, 4.5f, c =>
            {
                Solid(c, Palette.Blue, "M76 186 H150 V226 H76 Z", 6);
                (int Top, int Tip)[] all = [(64, 52), (93, 32), (122, 26), (150, 44)]; // where each is, and how far it reaches
                // Two fingers leave out the outermost one, so 1 and 2 are stretched while 0 and 3
                // are curled. With none or four the count starts at 0, and all are curled or all
                // are stretched.
                int first = fingers == 2 ? 1 : 0;
                for (int i = 0; i < 4; i++)
                    if (i >= first && i < first + fingers)
                    {
                        // Two fingers spread into a V, by -16 and 18. Four fan out gently: -10,
                        // -4, 2 and 8. Top is used as the finger's x and Tip as the y of its end,
                        // so a smaller Tip reaches higher.
                        int lean = fingers == 2 ? (i == 1 ? -16 : 18) : (i - 1) * 6 - 4;
                        Limb(c, Palette.Skin, 27, FormattableString.Invariant($"M{all[i].Top + 4} 120 L{all[i].Top + 4 + lean} {all[i].Tip}"));
                    }
                Solid(c, Palette.Skin, "M54 116 C54 96 166 96 168 116 C176 160 164 192 146 196 H80 C62 190 50 156 54 116 Z", 9);
                for (int i = 0; i < 4; i++)
                    if (i < first || i >= first + fingers)
                        Solid(c, Palette.Skin, FormattableString.Invariant($"M{all[i].Top - 12} 100 q16 -16 32 0 v34 q-16 16 -32 0 Z"), 5);
                // An open hand holds its thumb out to the side. Otherwise it is laid across the
                // palm, and over any curled finger it meets, because it is drawn last.
                if (fingers == 4) Limb(c, Palette.Skin, 27, "M62 160 L24 112");
                else Limb(c, Palette.Skin, 25, "M66 164 Q92 146 124 152");
            }));
        });
}
