namespace ryxTessolin.Art;

/// <summary>This is the ninetieth riddle. But it isn't solved yet.</summary>
static class Finale
{
    const string Pictures = "casualgame/tessolin/riddles/finale/";

    public static readonly Riddle Riddle = new(90, "finale",
        new("解开了几道谜题，才来到这一道？", "How many riddles did you solve to get to this one?", "¿Cuántos acertijos resolviste para llegar a este?",
            "Quantos enigmas você resolveu para chegar a este?"),
        new("这一道解开了吗？", "Is this one solved yet?", "¿Este ya está resuelto?", "Este já está resolvido?"),
        new("现在，才是90道！恭喜通关！", "Now it's 90! Congratulations!", "¡Ahora sí son 90! ¡Felicidades!", "Agora sim são 90! Parabéns!"),
        "PS_Emotion01",
        $"""
        <object>
          {Stage.Answers(0, "89", "90", "91")}
          {Stage.Backdrop("theatre")}
          {Guests([("elephant", -2.2f), ("lion", 0), ("bear", 2.2f)], 1, 0.66f, 2)}
          {Guests([("king", -2.9f), ("father", -1.45f), ("mother", 0), ("grandfather", 1.45f), ("cook", 2.9f)], -0.9f, 0.62f, 4)}
          {Guests([("monkey", -2.6f), ("girl", -1.1f), ("boy", 0.2f), ("cow", 1.5f), ("pig", 2.9f)], -2.4f, 0.52f, 6)}
          {Guests([("mouse", -3), ("rabbit", -1.9f), ("frog", -0.8f), ("cat", 0.4f), ("dog", 1.6f), ("penguin", 2.7f)], -3.6f, 0.42f, 8)}
          {Stage.Still("flags", "0 3.9 0", Pictures + "flags.png", 10)}
        </object>
        """,
        static painter => painter.Save("flags", 750, 130, static c =>
        {
            SKColor[] colors = [Palette.Red, Palette.Blue, Palette.Green, Palette.Apricot];
            Stroke(c, Palette.Ink, 5, "M0 10 Q375 90 750 10");
            Outlined(c, 3, c =>
            {
                for (int i = 0; i < 10; i++)
                {
                    int x = 22 + i * 74, y = 18 + (int)(40 * (1 - Math.Pow((x + 28 - 375) / 375.0, 2)));
                    Solid(c, colors[i % 4], $"M{x} {y} H{x + 56} L{x + 28} {y + 60} Z", 4);
                }
            });
        }));

    static string Guests((string Name, float X)[] guests, float y, float size, int order) => string.Concat(guests.Select(guest =>
        Stage.Living(guest.Name, FormattableString.Invariant($"{guest.X} {y} 0"), Stage.Thing(guest.Name), order, size: size, moves: "sighing")));
}
