namespace ryxTessolin.Art;

/// <summary>Two holes are easily seen. Behind each is one in the back; and how does one get into a shirt?</summary>
static class Shirt
{
    const string Pictures = "casualgame/tessolin/riddles/shirt/";

    /// <summary>Where the eight are.</summary>
    static readonly (float X, float Y)[] holes =
        [(0, 2.35f), (-2.75f, 0.75f), (2.75f, 0.75f), (0, -2.6f), (-0.95f, 0.6f), (-0.5f, 0.05f), (0.65f, -0.9f), (1.1f, -1.4f)];

    public static readonly Riddle Riddle = new(37, "shirt",
        new("这件T恤有几个洞？", "How many holes has this T-shirt?", "¿Cuántos agujeros tiene esta camiseta?", "Quantos buracos tem esta camiseta?"),
        new("头从哪儿钻出来？", "Where does the head come out?", "¿Por dónde sale la cabeza?", "Por onde sai a cabeça?"),
        new("领口、袖口、下摆，破洞还前后都有！", "Neck, sleeves, waist, and four torn ones!", "Cuello, mangas, cintura ¡y cuatro rotos!",
            "Gola, mangas, barra e quatro rasgos!"),
        "PS_Emotion01",
        $"""
        <object>
          {Stage.Answers(3, "2", "4", "6", "8")}
          {Stage.Backdrop("meadow")}
          {Stage.Still("line", "0 2.9 0", Pictures + "line.png", 2)}
          {Stage.Living("shirt", "0 2.8 0", Pictures + "shirt.png", 4, moves: "swaying")}
          <object name="Done" active="false">{string.Concat(holes.Select(static (hole, i) => FormattableString.Invariant($"""
            <object name="hole{i}" position="{hole.X} {hole.Y} 0"><SpriteRenderer sprite="{Pictures}dot.png" sortingOrder="6"/>
              {Stage.Label($"{i + 1}", "0 0 0", 0.46f, "#fff4e0", 7)}</object>
            """)))}</object>
        </object>
        """,
        static painter =>
        {
            painter.Save("line", 750, 40, static c => Stroke(c, Palette.Plum, 5, "M0 10 Q375 34 750 10"));
            painter.Save("dot", 80, 80, static c => Outlined(c, 3, static c => c.DrawCircle(40, 40, 32, Fill(Palette.Green))));
            painter.Save("shirt", 680, 600, Painted, "0.5 1");
        });

    static void Painted(SKCanvas c)
    {
        SKColor inside = Darker(Palette.Blue, 0.5f);
        using SKPaint nothing = new() { BlendMode = SKBlendMode.Clear, IsAntialias = true };
        Outlined(c, 5, c =>
        {
            Solid(c, inside, "M230 40 H450 V110 H230 Z", 0);
            Solid(c, Palette.Blue, "M220 30 C260 96 420 96 460 30 L560 70 L660 230 L560 290 L512 220 V550 C420 570 260 570 168 550 V220 L120 290 L20 230 L120 70 Z", 12);
            foreach (int x in (int[])[216, 464]) Solid(c, Palette.Wood, $"M{x - 9} 6 H{x + 9} V66 H{x - 9} Z", 4);
        });
        Shape(c, inside, "M168 548 C260 530 420 530 512 548 C420 572 260 572 168 548 Z M20 230 Q84 242 120 290 Q60 276 20 230 Z M660 230 Q596 242 560 290 Q620 276 660 230 Z");
        Stroke(c, Darker(Palette.Blue, 0.7f), 5, "M32 206 L132 268 M648 206 L548 268 M176 520 C260 504 420 504 504 520 M232 50 C276 112 404 112 448 50");
        foreach ((float x, float y) in ((float, float)[])[(266, 252), (424, 396)])
        {
            string torn = FormattableString.Invariant($"M{x - 56} {y - 10} L{x - 26} {y - 44} L{x} {y - 32} L{x + 34} {y - 50} L{x + 58} {y} L{x + 40} {y + 34} L{x + 4} {y + 28} L{x - 30} {y + 46} Z");
            using SKPath hole = SKPath.ParseSvgPathData(torn);
            c.DrawPath(hole, Fill(inside));
            // what is torn at the back lies a little beside it
            using SKPath back = new(hole);
            back.Transform(SKMatrix.CreateTranslation(13, 11));
            c.Save();
            c.ClipPath(hole, antialias: true);
            c.DrawPath(back, nothing);
            c.DrawPath(back, Line(Palette.Ink, 5));
            c.Restore();
            c.DrawPath(hole, Line(Palette.Ink, 5));
        }
    }
}
