/*
 * Builds a riddle whose typed answer is 42, written in the sky with golden stars among white ones.
 * Sky yields one object after another, first the golden stars along the strokes of both digits,
 * then the scattered sparks, and the template joins them. Only the spark is painted here; the
 * golden star is a shared picture.
 */
namespace ryxTessolin.Art;

/// <summary>Nobody can count the stars. But the golden ones can be read.</summary>
static class StarNumber
{
    public static readonly Riddle Riddle = new(13, "stars",
        new("星星说的是哪个数？", "Which number do the stars tell?", "¿Qué número dicen las estrellas?", "Que número dizem as estrelas?"),
        new("别数，要读！", "Don't count them. Read them!", "No las cuentes. ¡Léelas!", "Não conte. Leia!"),
        new("星星也会写字！", "Stars can write!", "¡Las estrellas saben escribir!", "As estrelas sabem escrever!"),
        "PS_Emotion01",
        $"""
        <object>
          {TypedAnswer.Rules(42)}
          {Stage.Backdrop("night")}
          {string.Concat(Sky())}
          {TypedAnswer.Field("0 -3.2 0")}
        </object>
        """,
        static painter => painter.Save("spark", 40, 40, static c =>
            Shape(c, SKColors.White, "M20 2 Q22 18 38 20 Q22 22 20 38 Q18 22 2 20 Q18 18 20 2 Z")));

    static IEnumerable<string> Sky()
    {
        // The fixed seed gives the same sky each time. Every star draws from this one sequence, so
        // an added or removed draw shifts all that come after it.
        Random random = new(11);
        Vector2[][] lines = [[new(-1.2f, 4), new(-2.7f, 1.5f), new(-0.5f, 1.5f)], [new(-1.2f, 2.4f), new(-1.2f, 0.3f)],
            [new(0.7f, 3.2f), new(1.2f, 3.9f), new(2.1f, 3.9f), new(2.5f, 3.1f), new(2.2f, 2.2f), new(0.7f, 0.4f), new(2.7f, 0.4f)]];
        List<Vector2> golden = [];
        foreach (Vector2[] line in lines)
            for (int i = 1; i < line.Length; i++)
            {
                // Stars stand about 0.5 apart: a stroke of 2.92 gets 6 steps. At least 1 keeps a
                // very short stroke from dividing by zero below.
                int steps = (int)MathF.Max(1, MathF.Round(Vector2.Distance(line[i - 1], line[i]) / 0.5f));
                // Only the first stretch of a line includes its start; later ones would put a
                // second star on the corner.
                for (int step = i == 1 ? 0 : 1; step <= steps; step++) golden.Add(Vector2.Lerp(line[i - 1], line[i], step / (float)steps));
            }
        foreach (Vector2 at in golden) yield return Star(at + new Vector2(Off(0.05f), Off(0.05f)), 0.62f, "casualgame/tessolin/art/star.png");
        // Sparks spread over x -3.6 to 3.6 and y -1.8 to 5, in sizes from 0.4 up to 0.9.
        for (int i = 0; i < 70; i++) yield return Star(new(Off(3.6f), 1.6f + Off(3.4f)), 0.4f + random.NextSingle() * 0.5f, "casualgame/tessolin/riddles/stars/spark.png");

        float Off(float most) => (random.NextSingle() * 2 - 1) * most;
    }

    /// <summary>
    /// Numbers are cut to two decimals and written with a point in any culture, as spaces separate
    /// them here.
    /// </summary>
    static string Star(Vector2 at, float size, string picture) => FormattableString.Invariant($"""
        <object name="star" position="{at.X:0.##} {at.Y:0.##}"><Animator controller="casualgame/tessolin/moves/twinkling.xml"/><object name="light" scale="{size:0.##} {size:0.##} 1"><SpriteRenderer sprite="{picture}" sortingOrder="2"/></object></object>
        """);
}
