namespace Ostra.Battle.Art;

/// <summary>The picture story before a battle: the heroes set out, find the cavern, and are awaited.</summary>
static class StoryScenes
{
    const int Width = 720, Height = 900;

    public static void Draw(GeneratorOutput output, Func<string, Figure> figure)
    {
        Picture(1, c =>
        {
            Sky(c, Palette.Apricot, Palette.Rose, Palette.Dusk);
            c.DrawCircle(520, 300, 90, Fill(Lighter(Palette.Gold, 0.4f)));
            Shape(c, Palette.Dusk, "M0 560 L120 470 L230 540 L380 430 L520 540 L640 480 L720 540 L720 900 L0 900 Z");
            Shape(c, Darker(Palette.Green, 0.5f), "M0 660 Q200 590 380 650 Q560 700 720 640 L720 900 L0 900 Z");
            Stand(c, "archer", 190, 800, 0.62f);
            Stand(c, "monk", 520, 800, 0.62f);
            Stand(c, "knight", 350, 850, 0.82f);
        });
        Picture(2, c =>
        {
            Sky(c, Palette.Night, Palette.Plum, Palette.Cave);
            Shape(c, Darker(Palette.Cave, 0.6f), "M0 0 L720 0 L720 900 L0 900 Z");
            Shape(c, Palette.Night, "M120 900 C90 520 170 190 360 170 C550 190 630 520 600 900 Z");
            Glow(c, 360, 560, 260, Palette.Day.WithAlpha(120), Palette.Day.WithAlpha(0));
            Shape(c, Palette.Ink, "M0 820 Q360 760 720 820 L720 900 L0 900 Z");
            Stand(c, "knight", 360, 850, 0.55f);
        });
        Picture(3, c =>
        {
            Sky(c, Palette.Night, Palette.Dusk, Palette.Red);
            Glow(c, 360, 420, 420, Palette.Red.WithAlpha(150), Palette.Red.WithAlpha(0));
            Shape(c, Darker(Palette.Cave, 0.6f), "M0 760 Q360 700 720 760 L720 900 L0 900 Z");
            Stand(c, "golem", 380, 800, 1);
            Stand(c, "witch", 170, 850, 0.7f);
            Stand(c, "fox", 570, 860, 0.6f);
        });

        void Picture(int number, Action<SKCanvas> draw) =>
            output.Picture($"art/maps/battle/story/tale{number}.png", Width, Height, c =>
            {
                c.ClipRoundRect(new(new(0, 0, Width, Height), 36), antialias: true);
                draw(c);
            });

        void Stand(SKCanvas c, string name, float x, float y, float size)
        {
            c.Save();
            c.Translate(x, y);
            c.Scale(size);
            Shadow(c, 0, 300);
            figure(name).Paint(c);
            c.Restore();
        }
    }

    static void Sky(SKCanvas c, params SKColor[] colors) => Down(c, new(0, 0, Width, Height), 0, Height, colors);
}
