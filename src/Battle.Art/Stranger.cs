/*
 * Builds an animated figure in code: Make sets up the bones, hangs drawings on them and adds the
 * moves, which refer to the bones by name. A renamed bone therefore has to be changed in all three
 * steps. Bones and drawings share one space with the ground at y 0 and up as negative, while y in
 * the moves counts upwards, so hip y-100 sinks. There are no feet, as the cloak reaches the
 * ground.
 */
namespace Ostra.Battle.Art;

/// <summary>Stands in for a hero that never came: a cloak, two eyes in the dark of its hood, and a lantern.</summary>
static class Stranger
{
    static readonly SKColor cloak = Mix(Palette.Mauve, Palette.Stone, 0.3f), lining = Darker(Palette.Plum, 0.9f),
        wood = Darker(Palette.Wood, 0.8f),
        light = Lighter(Palette.Apricot, 0.3f);

    public static Figure Make()
    {
        Figure f = new() { Source = new(1.9f, 2.6f), Head = new(0.2f, 5) };
        Bones(f);
        Paint(f);
        Move(f);
        return f;
    }

    /// <summary>
    /// A bone names its parent, which is set before it, and its place in the space of the drawings,
    /// not relative to that parent. Ground and hip have none, so the shadow stays behind when the
    /// body moves unless a move shifts it too.
    /// </summary>
    static void Bones(Figure f)
    {
        Softness hem = new(1.5f, 0.3f, 0.5f, 0.6f, 3, Most: 22), hood = new(2.6f, 0.3f, 0.2f, 0.4f, 3, Most: 18);
        f.Bone("ground", "", 0, 0);
        f.Bone("hip", "", 0, -130);
        f.Bone("hem1", "hip", 0, -150, soft: hem);
        f.Bone("hem2", "hem1", 0, -90, soft: hem);
        f.Bone("chest", "hip", 0, -180);
        f.Bone("arm", "chest", 40, -270);
        f.Bone("fore", "arm", 92, -250);
        // Placed at the top of the handle, where the hand holds it, so the lantern swings from
        // there.
        f.Bone("lantern", "fore", 140, -268, soft: new(1.5f, 0.12f, 1, 1.1f, 5, Most: 60));
        // Sits at the centre of the glow, so that scaling makes the light swell on the spot.
        f.Bone("flame", "lantern", 140, -190);
        f.Bone("head", "chest", 4, -300);
        f.Bone("tip1", "head", -70, -480, soft: hood);
        f.Bone("tip2", "tip1", -120, -500, soft: hood);
    }

    static void Paint(Figure f)
    {
        f.Draw("shadow", "ground", c => Shadow(c, 0, 250), outlined: false);
        f.Draw("lantern", "lantern", c =>
        {
            Stroke(c, wood, 6, "M140 -268 V-240");
            Form(c, wood, "M112 -232 L168 -232 L158 -246 L122 -246 Z M112 -150 L168 -150 L166 -138 L114 -138 Z", 4);
            Shape(c, light.WithAlpha(150), "M118 -232 H162 V-150 H118 Z");
            Stroke(c, wood, 6, "M118 -232 V-150 M162 -232 V-150");
        });
        f.Draw("flame", "flame", c =>
        {
            Glow(c, 140, -190, 120, light.WithAlpha(170), light.WithAlpha(50), light.WithAlpha(0));
            Shape(c, Palette.Apricot, "M140 -222 C152 -204 158 -190 154 -176 C148 -164 132 -164 126 -176 C122 -192 134 -204 140 -222 Z");
            Shape(c, SKColors.White, "M140 -202 C147 -190 149 -182 146 -176 C142 -170 137 -170 134 -176 C131 -184 137 -192 140 -202 Z");
        }, outlined: false);
        f.Draw("arm", "arm fore", c => Form(c, Darker(cloak, 0.82f), "M24 -296 C70 -300 110 -290 134 -276 L126 -236 C92 -214 50 -222 24 -236 Z", 8));
        // On the forearm alone and after the lantern, so the hand covers the top of the handle.
        f.Draw("arm", "fore", c => Form(c, lining, "M120 -280 C130 -292 158 -286 158 -266 C158 -248 140 -242 126 -248 C114 -254 112 -272 120 -280 Z", 5));
        f.Draw("cloak", "hem1 hem2", c =>
        {
            const string shape = "M-66 -200 C-30 -190 36 -190 70 -200 C90 -140 104 -80 112 -6 C90 2 76 -12 54 -4 C30 4 16 -10 -6 0 C-30 6 -44 -10 -66 -2 C-82 2 -96 -4 -110 -8 C-104 -80 -88 -140 -66 -200 Z";
            Form(c, cloak, shape, 12);
            // Clips the lining and the folds to the very path the cloak is drawn with, so they
            // can't spill over its edge.
            Within(c, shape, () =>
            {
                Shape(c, lining, "M14 -200 C30 -140 40 -80 40 0 L84 0 C70 -80 50 -140 30 -200 Z");
                Stroke(c, Darker(cloak, 0.62f), 6, "M-40 -180 C-56 -120 -66 -70 -70 -10 M-10 -180 C-14 -120 -18 -70 -18 -10");
            });
        });
        // Its lower edge reaches down to about -171 while the cloak begins near -195; the overlap
        // hides the joint when the chest turns.
        f.Draw("body", "chest", c => Form(c, cloak, "M-76 -262 C-70 -300 -30 -312 4 -312 C40 -312 76 -300 82 -260 C86 -230 80 -200 72 -180 C36 -168 -32 -168 -68 -180 C-78 -204 -82 -234 -76 -262 Z", 11));
        f.Draw("hood", "tip1 tip2", c => Form(c, Darker(cloak, 0.92f), "M-40 -500 C-70 -520 -110 -524 -146 -510 C-130 -496 -112 -470 -80 -440 Z", 8));
        f.Draw("hood", "head", c =>
        {
            const string hood = "M-104 -404 C-108 -480 -54 -526 14 -526 C84 -526 128 -476 126 -404 C126 -346 84 -300 18 -298 C-52 -298 -102 -338 -104 -404 Z";
            Form(c, cloak, hood, 13);
            Form(c, lining, "M-34 -398 C-34 -460 10 -490 52 -490 C96 -490 122 -452 120 -402 C118 -350 86 -316 46 -316 C2 -318 -34 -348 -34 -398 Z", 6);
            Stroke(c, Lighter(cloak, 0.3f), 7, "M-40 -398 C-42 -462 6 -498 54 -498 C96 -498 122 -464 126 -416");
        });
        // Goes before the eyes, since a face's name serves as the bone they are drawn on. The eyes
        // lie on either side of x 60, the place given here.
        Faces.Bones(f, "head", 60, -400);
        Eyes(Faces.Calm, "M22 -400 C22 -424 46 -424 46 -400 C46 -376 22 -376 22 -400 Z M74 -400 C74 -422 96 -422 96 -400 C96 -378 74 -378 74 -400 Z");
        Eyes(Faces.Shut, "M20 -402 H48 V-395 H20 Z M74 -402 H98 V-395 H74 Z");
        Eyes(Faces.Fierce, "M18 -416 L48 -402 C46 -378 22 -378 18 -416 Z M100 -416 L74 -402 C76 -380 96 -380 100 -416 Z");
        Eyes(Faces.Hurt, "M20 -412 L48 -398 L20 -384 L28 -398 Z M100 -412 L74 -398 L100 -384 L92 -398 Z");

        void Eyes(string face, string path) => f.Draw("faces", face, c => Shape(c, light, path), outlined: false);
    }

    static void Move(Figure f)
    {
        // The breath turns at 1.3, half the loop, while the flame has uneven times of its own, so
        // the two don't beat together. No key stands at 2.6, because the loop runs back into the
        // one at 0. The blink lasts 0.12 s.
        f.Moves.Add(new Move("idle", 2.6f, loop: true)
            .At(0, "hip y0, chest 0 sy1, head 0, arm 0, flame s1")
            .At(0.3f, "flame s0.93").At(0.6f, "flame s1.05").At(0.95f, "flame s0.96")
            .At(1.3f, "hip y-5, chest 1 sy1.02, head 3, arm 4, flame s1.04")
            .At(1.7f, "flame s0.94").At(2.2f, "flame s1.06")
            .Face(1.9f, Faces.Shut).Face(2.02f, Faces.Calm));
        f.Moves.Add(new Move("search", 2.2f) { Idly = 4 }
            .At(0.5f, "arm 26, fore 10, head 4, chest 3, flame s1.25").At(0.9f, "arm 30, fore 12, head -8 x10")
            .At(1.4f, "arm 26, fore 10, head 8 x-8, flame s1.2")
            .At(1.8f, "head 0 x0").Face(1.1f, Faces.Shut).Face(1.2f, Faces.Calm));
        // Draws back until 0.26 and strikes by 0.38; the flame peaks at 0.5, when the reach is
        // greatest.
        f.Moves.Add(new Move("attack", 0.95f)
            .At(0.26f, "hip x-24 y-8, chest 14, head -8, arm -60, flame s1")
            .At(0.38f, "hip x33 y-18, chest -18, head 10, arm 46, fore 10, flame s1.9")
            .At(0.5f, "hip x36 y-20, chest -20, head 12, arm 52, flame s2.4")
            .At(0.68f, "hip x27 y-12, chest -10, head 6, arm 30, fore 0, flame s1.2")
            .Face(0.1f, Faces.Fierce).Face(0.72f, Faces.Calm));
        f.Moves.Add(new Move("hit", 0.5f)
            .At(0.05f, "hip x-30 y-6, chest 16, head 16, arm 30, flame s0.5")
            .At(0.13f, "hip x-38 y-6, chest 18, head 6, arm 24, flame s0.7")
            .At(0.32f, "hip x-8, chest -5, head -5, arm -4, flame s1.1")
            .Face(0, Faces.Hurt).Face(0.34f, Faces.Calm));
        // The hip, 130 above the ground, drops by 100. The head is a child of the chest and undoes
        // its squash: 1.16 * 0.86 is about 1, and 0.6 * 1.6 is 0.96. The move stays, so its last
        // key stands exactly at the end and spells the pose out again.
        f.Moves.Add(new Move("die", 1.2f) { Stays = true }
            .At(0.1f, "hip x-20 y-4, chest 16, head 16, arm 30, hem1 s1").At(0.36f, "hip x0 y-6, chest -4, head -10, arm 10, flame s0.5")
            .At(0.8f, "hip x0 y-100, chest -8 sy0.6 sx1.16, head -6 y-6 sx0.86 sy1.6, arm -30, hem1 sx1.35 sy0.3, flame s0.2, ground sx1.25")
            .At(0.9f, "hip y-92, chest sy0.64")
            .At(1.2f, "hip x0 y-100, chest -8 sy0.6 sx1.16, head -10 y-6 sx0.86 sy1.6, arm -34, hem1 sx1.35 sy0.3, flame s0, ground sx1.25")
            .Face(0, Faces.Hurt).Face(0.7f, Faces.Shut));
        // Comes in from 420 to the left in two low bounds, touches down at 0.4 and goes 10 too far
        // at 0.74. Ground is keyed along with the hip so that the shadow keeps up.
        f.Moves.Add(new Move("chuchang", 1.1f)
            .At(0, "hip x-420 y10, chest -10, ground x-420").At(0.2f, "hip x-260 y22 -4").At(0.4f, "hip x-130 y0 3, ground x-130")
            .At(0.6f, "hip x-20 y14 -2, chest -8, ground x-20")
            .At(0.74f, "hip x10 y-10 0, chest 8, head -6, ground x10, arm 16").At(0.9f, "hip x0 y0, chest -2, head 4, arm 20, ground x0"));
    }
}
