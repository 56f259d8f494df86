namespace ryxTessolin.Art;

/// <summary>What all riddles and panels share.</summary>
sealed class RiddlePictures : Generator
{
    const string Folder = "casualgame/tessolin/art/";

    public override void Run(GeneratorOutput output)
    {
        RiddlePainter painter = new(output, Folder);
        painter.Save("cross", 120, 120, static c => Mark(c, Palette.Red, "M30 30 L90 90 M90 30 L30 90"));
        painter.Save("tick", 120, 120, static c => Mark(c, Palette.Green, "M24 64 L50 90 L98 32"));
        painter.Save("bulb", 110, 110, Bulb);
        painter.Save("star", 64, 64, static c => Outlined(c, 2.4f, static c =>
            Solid(c, Palette.Gold, "M32 6 L40 24 L59 26 L45 39 L49 58 L32 48 L15 58 L19 39 L5 26 L24 24 Z", 3)));
        painter.Save("wall", 750, 1700, Wall);
    }

    static void Mark(SKCanvas c, SKColor color, string path)
    {
        Outlined(c, 5, c => Stroke(c, SKColors.White, 26, path));
        Stroke(c, color, 17, path);
    }

    static void Bulb(SKCanvas c)
    {
        Outlined(c, 3.4f, static c => c.DrawCircle(55, 55, 49, Fill(Palette.Cream)));
        Glow(c, 55, 46, 42, Palette.Gold.WithAlpha(150));
        Outlined(c, 3, static c =>
        {
            Solid(c, Palette.Gold, "M55 16 C82 16 88 46 74 60 C68 66 67 70 67 74 H43 C43 70 42 66 36 60 C22 46 28 16 55 16 Z", 5);
            Solid(c, Palette.Steel, "M43 76 H67 V86 C67 94 43 94 43 86 Z", 3);
        });
        Stroke(c, Palette.Amber, 3.4f, "M48 72 V52 L55 58 L62 52 V72");
    }

    /// <summary>Questions, as on the paper of a wall.</summary>
    static void Wall(SKCanvas c)
    {
        Down(c, new(0, 0, 750, 1700), 0, 1700, new(0xb8, 0xe6, 0xd8), new(0x8c, 0xcc, 0xc4));
        for (int row = 0; row < 12; row++)
            for (int column = 0; column < 5; column++)
            {
                c.Save();
                c.Translate(column * 170 + (row & 1) * 85 - 10, row * 150 + 40);
                c.RotateDegrees((row * 3 + column * 5) % 7 * 8 - 24);
                Stroke(c, SKColors.White.WithAlpha(56), 13, "M-20 -24 C-16 -52 26 -48 22 -20 C20 -4 0 -4 0 16 M0 38 V39");
                c.Restore();
            }
    }
}
