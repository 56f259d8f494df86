/*
 * Builds the riddle in which an elephant on a pair of scales has to be made weightless with
 * balloons. The Riddle field joins the texts, the scene with its weighed items, and the callback
 * that paints them. Balance provides the scales and their pictures, and the elephant starts at the
 * left one, with the scales in the state "LeftLose". The local Balloons paints both bunches from
 * one pattern, differing in colour and lean.
 */
namespace ryxTessolin.Art;

/// <summary>Counterweights don't make the elephant lighter. Balloons do.</summary>
static class WeightlessElephant
{
    const string Pictures = "casualgame/tessolin/riddles/weight/";

    /// <summary>
    /// The weights follow the order of the Items: elephant 6, red -2, blue -4, mouse 3, iron 5.
    /// Both bunches are needed, since 6 - 2 - 4 = 0, while one alone leaves 4 or 2. Mouse and iron
    /// by themselves come to 3, 5 or 8, and so don't match the elephant's 6.
    /// </summary>
    public static readonly Riddle Riddle = new(45, "weight",
        new("让大象一点重量也没有！", "Make the elephant weigh nothing!", "¡Que el elefante no pese nada!", "Faça o elefante não pesar nada!"),
        new("什么能往上拉？", "What pulls upwards?", "¿Qué tira hacia arriba?", "O que puxa para cima?"),
        new("气球把大象提起来了！", "Up, up and away!", "¡Arriba, arriba!", "Para o alto e avante!"),
        "PS_Emotion01",
        $"""
        <object>
          <EquationLevelBehavior1 ItemSpeed="10" Targets="#left; #right" Items="#elephant; #red; #blue; #mouse; #iron" ItemWeight="6; -2; -4; 3; 5"/>
          {Stage.Backdrop("theatre")}
          {Balance.Scales(Pictures, "LeftLose")}
          {Pieces.Piece("elephant", "-2.1 0.75 0", Pictures + "elephant.png", "1.7 1.8", 5, Stage.EndsHand)}
          {Pieces.Piece("iron", "-2.6 -3.6 0", Pictures + "iron.png", "1.5 1.4", 6, Stage.EndsHand, "0 -0.2")}
          {Pieces.Piece("mouse", "-0.9 -3.6 0", Pictures + "mouse.png", "1.4 1.4", 7, Stage.EndsHand, "0 -0.2")}
          {Pieces.Piece("red", "1.3 -4.9 0", Pictures + "red.png", "1.4 1.7", 4, Stage.EndsHand, "-0.3 1.1")}
          {Pieces.Piece("blue", "2.2 -4.9 0", Pictures + "blue.png", "1.4 1.7", 3, Stage.EndsHand, "0.4 1.1")}
          {Stage.Hand("0.2 -4.3 0", "left")}
        </object>
        """,
        static painter =>
        {
            Balance.Paint(painter);
            painter.Save("elephant", 200, 184, static c => At(c, 96, 180, 0.47f, Animals.Elephant.Draw));
            painter.Save("mouse", 170, 184, static c => At(c, 80, 180, 0.4f, Animals.Mouse.Draw));
            painter.Save("iron", 150, 184, static c => Outlined(c, 4.5f, static c =>
            {
                Stroke(c, Palette.Stone, 14, "M50 72 C40 36 110 36 100 72");
                Solid(c, new(0x5a, 0x5c, 0x70), "M36 70 H114 L136 178 H14 Z", 9);
            }));
            // The lean of -30 pixels is repeated as -0.3 in the scene's last argument for red, and
            // blue's 40 as 0.4; change them in pairs.
            Balloons("red", Palette.Red, -30);
            Balloons("blue", Palette.Blue, 40);

            // They hang above their thread's end, which is the picture's middle.
            void Balloons(string name, SKColor color, int aside) => painter.Save(name, 240, 400, c =>
            {
                // Both threads start at 120 200. For red, 120 - 30 = 90 gives balloons at 64 and
                // 116. The threads end 2 pixels inside the balloons, which are painted later and
                // hide the ends.
                Stroke(c, Palette.Ink, 3.4f, $"M120 200 Q{120 + aside / 2} 150 {120 + aside - 26} 110 M120 200 Q{120 + aside / 2} 150 {120 + aside + 26} 90");
                Outlined(c, 4, c =>
                {
                    foreach ((int x, int y) in ((int, int)[])[(120 + aside - 26, 66), (120 + aside + 26, 46)])
                        Solid(c, color, $"M{x} {y - 40} C{x + 42} {y - 40} {x + 42} {y + 14} {x} {y + 46} C{x - 42} {y + 14} {x - 42} {y - 40} {x} {y - 40} Z", 7);
                });
            });
        });
}
