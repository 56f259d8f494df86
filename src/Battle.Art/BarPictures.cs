/*
 * Paints the parts that a fighter's bars are put together from: a dark back, empty channels,
 * fillings, and marks such as the tip, the level plate and the horns. The fillings come from the
 * local Bar, which differs only in name, height and colour. A filling has the same size as its
 * channel, 328 by 25 or 328 by 13, so a change to one size has to be made in both.
 */
namespace Ostra.Battle.Art;

/// <summary>The bars of health, energy and shield.</summary>
sealed class BarPictures : Generator
{
    const string folder = "art/maps/battle/bars/";

    public override void Run(GeneratorOutput output)
    {
        output.Picture("battle/plain.png", 100, 100, static c => c.Clear(SKColors.White)); // what covers or darkens the field colours it
        output.Picture(folder + "back.png", 368, 52, static c => c.DrawRoundRect(new(new(0, 0, 368, 52), 16), Fill(Palette.Ink)));
        output.Picture(folder + "noHealth.png", 328, 25, static c => c.DrawRoundRect(new(new(0, 0, 328, 25), 10), Fill(Palette.Plum)));
        output.Picture(folder + "noEnergy.png", 328, 13, static c => c.DrawRoundRect(new(new(0, 0, 328, 13), 5), Fill(Palette.Plum)));
        output.Picture(folder + "danger.png", 416, 100, static c =>
        {
            using SKPaint glow = Fill(Lighter(Palette.Red, 0.15f));
            // The blur spreads past the shape, so the rectangle keeps 14 pixels, twice the blur's
            // sigma, free on each side of the picture.
            glow.MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 7);
            c.DrawRoundRect(new(new(14, 14, 402, 86), 26), glow);
        });
        output.Picture(folder + "spark.png", 32, 32, static c =>
        {
            Glow(c, 16, 16, 15, Palette.Day.WithAlpha(150));
            Shape(c, Lighter(Palette.Day, 0.8f), "M16 2 L18.5 13.5 L30 16 L18.5 18.5 L16 30 L13.5 18.5 L2 16 L13.5 13.5 Z");
        });
        Bar("ours", 25, Palette.Green);
        Bar("theirs", 25, Palette.Red);
        Bar("lost", 25, Palette.Cream);
        Bar("second", 25, Palette.Amber); // the layers of a boss, from below
        Bar("third", 25, Palette.Rose);
        Bar("shield", 25, Palette.Steel);
        Bar("energy", 13, Palette.Day);
        output.Picture(folder + "boss.png", 128, 64, static c => Outlined(c, 4, static c =>
            Solid(c, Palette.Plum, "M14 8 L114 8 L122 32 L114 56 L14 56 L6 32 Z", 5)));
        // The slanted ends take up the outer 14 pixels on the left and right, so a border of 30
        // holds them whole.
        output.Text(folder + "boss.png.xml", """<Texture><sprite border="30 24 30 24"/></Texture>""");
        output.Picture(folder + "tip.png", 16, 64, static c => c.DrawRoundRect(new(new(4, 2, 12, 62), 4), Fill(Palette.Cream)));
        output.Picture(folder + "level.png", 72, 72, static c => Outlined(c, 4, static c =>
            Solid(c, Palette.Plum, "M36 7 L62 22 L62 50 L36 65 L10 50 L10 22 Z", 5)));
        output.Picture(folder + "horns.png", 112, 112, static c => Outlined(c, 5, static c =>
        {
            foreach (int side in (int[])[-1, 1])
            {
                c.Save();
                // Mirrors about x = 56, the picture's middle: a point at 30 moves to 82 for side
                // -1 and stays for side 1. The red shield comes afterwards and covers the roots of
                // both horns.
                c.Scale(side, 1, 56, 0);
                Solid(c, Palette.Cream, "M30 46 C10 40 4 24 10 6 C18 18 30 24 48 26 Z", 4);
                c.Restore();
            }
            Solid(c, Palette.Red, "M56 24 L88 42 L88 78 L56 102 L24 78 L24 42 Z", 6);
        }));

        void Bar(string name, int height, SKColor color) => output.Picture($"{folder}{name}.png", 328, height, c =>
        {
            // The clip rounds everything painted below. Its radius, 10 for a height of 25 and 5.2
            // for 13, follows the corners of the empty channels.
            c.ClipRoundRect(new(new(0, 0, 328, height), height * 0.4f), antialias: true);
            c.Clear(color);
            c.DrawRect(0, height * 0.62f, 328, height, Fill(Darker(color, 0.78f)));
            // The shine's right side is 352, past the bar's end at 328, so it is rounded at the
            // left and runs out through the clip at the right.
            c.DrawRoundRect(new(new(6, height * 0.14f, 352, height * 0.36f), height * 0.1f), Fill(Lighter(color, 0.5f)));
        });
    }
}
