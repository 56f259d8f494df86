/*
 * Paints two upright story pictures and sets the battle's own figures into them. Draw builds each
 * from back to front, so what comes later covers what came before; Picture names and clips the
 * file, and Stand puts one figure in its place. The function passed in is asked for figures by
 * name and has to know the names used here.
 */
namespace Ostra.Battle.Art;

/// <summary>The picture story before a battle: the heroes are on their way home, and somebody bars it.</summary>
static class StoryScenes
{
    /// <summary>
    /// The paths in Draw hold these measures as plain numbers, so a new size means redrawing them.
    /// </summary>
    const int Width = 720, Height = 900;

    public static void Draw(GeneratorOutput output, Func<string, Figure> figure)
    {
        Picture("journey", c =>
        {
            Sky(c, Palette.Apricot, Palette.Rose, Palette.Dusk);
            c.DrawCircle(560, 220, 80, Fill(Lighter(Palette.Gold, 0.4f)));
            Shape(c, Palette.Dusk, "M0 560 L120 470 L230 540 L380 430 L520 540 L640 480 L720 540 L720 900 L0 900 Z");
            Shape(c, Darker(Palette.Green, 0.5f), "M0 660 Q200 590 380 650 Q560 700 720 640 L720 900 L0 900 Z");
            Stand(c, "golem", 370, 740, 0.66f);
            Stand(c, "witch", 200, 760, 0.5f);
            Stand(c, "monk", 550, 770, 0.5f);
            Stand(c, "archer", 110, 850, 0.54f);
            Stand(c, "knight", 320, 870, 0.6f);
            Stand(c, "fox", 560, 870, 0.54f);
        });
        Picture("cavern", c =>
        {
            Sky(c, Palette.Night, Palette.Plum, Palette.Cave);
            Shape(c, Darker(Palette.Cave, 0.6f), "M0 0 L720 0 L720 900 L0 900 Z");
            Shape(c, Palette.Night, "M60 900 C30 420 110 60 400 60 C690 60 700 460 690 900 Z");
            Glow(c, 430, 420, 330, Palette.Red.WithAlpha(150), Palette.Red.WithAlpha(0));
            Stand(c, "golem", 440, 770, 1.05f, toLeft: true);
            // Comes after the golem and before the heroes: at his x its edge lies near y 771,
            // right at his feet at 770, while they stand in front of it.
            Shape(c, Palette.Ink, "M0 800 Q360 740 720 800 L720 900 L0 900 Z");
            Stand(c, "archer", 80, 860, 0.3f);
            Stand(c, "fox", 260, 870, 0.3f);
            Stand(c, "knight", 170, 880, 0.34f);
        });

        void Picture(string name, Action<SKCanvas> draw) =>
            output.Picture($"art/maps/battle/story/{name}.png", Width, Height, c =>
            {
                c.ClipRoundRect(new(new(0, 0, Width, Height), 36), antialias: true);
                draw(c);
            });

        void Stand(SKCanvas c, string name, float x, float y, float size, bool toLeft = false)
        {
            c.Save();
            // Translate before Scale keeps x and y in picture pixels, and they mark the spot on
            // the ground where the figure's origin lands. A negative x scale mirrors it.
            c.Translate(x, y);
            c.Scale(toLeft ? -size : size, size);
            Shadow(c, 0, 300);
            figure(name).Paint(c);
            c.Restore();
        }
    }

    static void Sky(SKCanvas c, params SKColor[] colors) => Down(c, new(0, 0, Width, Height), 0, Height, colors);
}
