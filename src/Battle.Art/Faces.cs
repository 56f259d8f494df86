/*
 * Gives a figure four faces, each a bone on the head with a drawing of the same name, so that a
 * change of face is a change of which bone shows. Add makes the bones first and then draws on
 * them, while Bones alone serves a figure that brings its own drawings.
 */
namespace Ostra.Battle.Art;

/// <summary>What a face can say, one at a time.</summary>
static class Faces
{
    public const string Calm = "calm", Shut = "shut", Fierce = "fierce", Hurt = "hurt";

    /// <summary>The bones that show one face and hide the others.</summary>
    public static void Bones(Figure f, string head, float x, float y)
    {
        // Only the calm face starts visible.
        foreach (string face in (string[])[Calm, Shut, Fierce, Hurt]) f.Bone(face, head, x, y, hidden: face != Calm, switched: true);
    }

    /// <summary>Draws all of them where the head is.</summary>
    /// <param name="x">Between the eyes.</param>
    /// <param name="apart">How far the eyes are; the one that is farther from us is smaller.</param>
    public static void Add(Figure f, string head, float x, float y, SKColor brow, SKColor skin, float apart = 50, bool lashes = false)
    {
        Bones(f, head, x, y);
        SKColor lips = Darker(skin, 0.45f);
        Draw(Calm, c =>
        {
            Eyes(c, 33);
            Stroke(c, brow, 8, "M-41 -32 C-31 -38 -19 -37 -11 -32 M15 -32 C23 -37 31 -36 37 -31");
            Stroke(c, lips, 6, "M-9 52 C-1 59 13 59 21 51");
        });
        Draw(Shut, c =>
        {
            Stroke(c, Palette.Ink, 7, "M-36 4 C-30 10 -20 10 -14 4 M17 4 C22 10 30 10 35 4");
            Stroke(c, brow, 8, "M-41 -28 C-31 -34 -19 -33 -11 -28 M15 -28 C23 -33 31 -32 37 -27");
            Stroke(c, lips, 6, "M-9 52 C-1 59 13 59 21 51");
        });
        Draw(Fierce, c =>
        {
            Eyes(c, 27);
            // The brows drop towards the nose, from -36 to -16; in the hurt face they rise towards
            // it.
            Stroke(c, brow, 10, "M-45 -36 L-9 -16 M13 -16 L41 -34");
            Shape(c, Palette.Ink, "M-19 40 C-7 32 21 32 31 40 C33 62 21 74 5 74 C-9 74 -19 62 -19 40 Z");
            Shape(c, SKColors.White, "M-15 41 C-3 35 19 35 28 41 L27 49 C13 45 -1 45 -14 49 Z");
        });
        Draw(Hurt, c =>
        {
            Stroke(c, Palette.Ink, 8, "M-37 -12 L-15 1 L-37 14 M39 -12 L19 1 L39 14");
            Stroke(c, brow, 9, "M-43 -26 L-11 -38 M15 -38 L41 -26");
            Shape(c, Palette.Ink, "M-13 58 C-9 36 21 36 25 58 C17 50 -5 50 -13 58 Z");
        });

        void Eyes(SKCanvas c, float height)
        {
            Eye(c, -25, 0, 21, height);
            Eye(c, 25, 0, 18, height - 2);
            // Lashes come with open eyes, so the shut and hurt faces have none.
            if (lashes) Stroke(c, Palette.Ink, 6, "M-36 -10 L-44 -17 M-33 -15 L-38 -24 M33 -10 L39 -17");
        }

        void Draw(string face, Action<SKCanvas> draw) => f.Draw("faces", face, c =>
        {
            c.Save();
            c.Translate(x, y);
            // Scaling after the move keeps the middle between the eyes at x. With apart = 40 the
            // left eye goes from -25 to -20, while heights stay as they are.
            c.Scale(apart / 50, 1);
            draw(c);
            c.Restore();
        }, outlined: false);
    }
}
