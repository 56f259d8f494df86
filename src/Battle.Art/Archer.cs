/*
 * Builds the figure of an archer with a bow: her bones, the parts painted on them and her moves.
 * Make fills one new Figure through Bones, Paint and Move in that order, and Paint hands over
 * callbacks that take the canvas. Strings tie the three together: Draw and At name the bones that
 * Bones declares, so a renamed bone must change there too. Bones and paths share one space, with
 * the ground at y 0 and smaller y higher up; a bone's numbers are its place in the resting figure,
 * not its distance from its parent.
 */
namespace Ostra.Battle.Art;

/// <summary>Light on her feet: a green cap with a long feather, a braid, and a bow as high as herself.</summary>
static class Archer
{
    static readonly SKColor green = Darker(Palette.Green, 0.82f), hair = Darker(Palette.Red, 0.66f), skin = Lighter(Palette.Skin, 0.15f),
        leather = Darker(Palette.Wood, 0.8f), shirt = Palette.Cream, wood = Palette.Wood;

    public static Figure Make()
    {
        Figure f = new() { Source = new(2.2f, 3.8f) };
        Bones(f);
        Paint(f);
        Move(f);
        return f;
    }

    static void Bones(Figure f)
    {
        // One Softness serves a whole chain of bones, so a changed number alters all links of the
        // braid, feather, cloak or skirt together.
        Softness braid = new(1.7f, 0.26f, 0.5f, 0.9f, 4), feather = new(2.8f, 0.28f, 0.1f, 0.4f, 5, Most: 24),
            cloak = new(1.6f, 0.3f, 0.5f, 0.8f, 4), skirt = new(2.6f, 0.4f, 0.6f, 0.6f, 2, Most: 22);
        f.Bone("ground", "", 0, 0);
        // The feet have no parent, so they don't follow the hip when it sinks or sways. A move
        // that carries the whole body must therefore move them itself, as die and chuchang do.
        f.Bone("footF", "", 34, -14);
        f.Bone("footN", "", -30, -12);
        f.Bone("hip", "", 0, -142);
        f.Bone("skirt1", "hip", 0, -152, soft: skirt);
        f.Bone("skirt2", "skirt1", 0, -110, soft: skirt);
        f.Bone("chest", "hip", 0, -182);
        f.Bone("cloak1", "chest", -22, -296, soft: cloak);
        f.Bone("cloak2", "cloak1", -52, -222, soft: cloak);
        f.Bone("cloak3", "cloak2", -74, -148, soft: cloak);
        f.Bone("armF", "chest", 50, -278);
        f.Bone("foreF", "armF", 86, -244);
        f.Bone("bow", "foreF", 128, -240);
        // Both ends and the nock lie on x 112, the line along which the string is painted, and the
        // ends are also those of the arc in Bow. Shift one of these and the others have to follow.
        f.Bone("bowTop", "bow", 112, -408);
        f.Bone("nock", "bow", 112, -240);
        f.Bone("bowEnd", "bow", 112, -74);
        // The arrow hangs on the nock, so it goes back with the string. The shot has no parent and
        // can fly off without the bow; both are declared hidden, and attack brings them out in
        // turn.
        f.Bone("arrow", "nock", 112, -240, hidden: true);
        f.Bone("shot", "", 150, -290, hidden: true);
        f.Bone("armN", "chest", -54, -278);
        f.Bone("foreN", "armN", -92, -226);
        f.Bone("head", "chest", 4, -316);
        f.Bone("braid1", "head", -92, -388, soft: braid);
        f.Bone("braid2", "braid1", -116, -322, soft: braid);
        f.Bone("braid3", "braid2", -122, -256, soft: braid);
        f.Bone("feather1", "head", -34, -536, soft: feather);
        f.Bone("feather2", "feather1", -100, -572, soft: feather);
        f.Bone("feather3", "feather2", -168, -574, soft: feather);
    }

    /// <summary>
    /// The parts are listed from back to front, the cloak and quiver before the torso, the cap
    /// after the hair, so a new part belongs at its depth in the list. Calls that share a first
    /// name, such as legs or armN, paint pieces that belong together but hang on different bones.
    /// </summary>
    static void Paint(Figure f)
    {
        f.Draw("shadow", "ground", c => Shadow(c, 0, 230), outlined: false);
        f.Draw("cloak", "cloak1 cloak2 cloak3", c =>
        {
            // The outline is a constant because Form and Within need the very same one, and the
            // folds are laid out to fit it.
            const string shape = "M-50 -302 C-16 -316 22 -312 44 -298 C30 -230 10 -150 -14 -86 L-44 -104 L-64 -78 L-92 -98 L-122 -76 C-118 -150 -90 -240 -50 -302 Z";
            Form(c, Darker(green, 0.74f), shape, 11);
            Within(c, shape, () => Stroke(c, Darker(green, 0.5f), 6, "M-30 -270 C-50 -190 -66 -140 -82 -90 M-4 -270 C-18 -200 -32 -150 -46 -100"));
        });
        f.Draw("quiver", "chest", c =>
        {
            // The three shafts start at x -112, -94 and -76, the middle one 8 higher and with a
            // pale vane. The quiver is painted after the loop and so covers their lower ends.
            for (int i = 0; i < 3; i++)
            {
                // Without Save and Restore the shifts would add up: the second arrow would land at
                // x -206 instead of -94.
                c.Save();
                c.Translate(-112 + i * 18, i == 1 ? -352 : -344);
                Stroke(c, wood, 6, "M0 0 L34 90");
                Form(c, i == 1 ? shirt : Palette.Red, "M-12 2 L-4 -18 L10 -12 L14 16 L2 20 Z", 4);
                c.Restore();
            }
            Form(c, leather, "M-112 -310 L-62 -330 L-14 -196 L-50 -180 Z", 8);
            Stroke(c, Darker(leather, 0.6f), 6, "M-106 -296 L-58 -314");
        });

        f.Draw("legs", "hip footF", c => Form(c, Darker(leather, 0.82f), "M10 -166 L62 -166 C62 -110 58 -60 52 -20 L18 -20 C14 -70 10 -110 10 -166 Z"));
        // The boot reaches up to y -70 and the leg down to -20, so about 50 units overlap and hide
        // the joint when the foot moves.
        f.Draw("legs", "footF", c => Boot(c, 36, Darker(leather, 0.78f)));
        f.Draw("legsN", "hip footN", c => Form(c, leather, "M-58 -166 L-6 -166 C-6 -110 -10 -60 -14 -20 L-48 -20 C-54 -70 -58 -110 -58 -166 Z"));
        f.Draw("legsN", "footN", c => Boot(c, -30, Lighter(leather, 0.08f)));

        f.Draw("armF", "armF foreF", c => Limb(c, Darker(shirt, 0.8f), 34, "M48 -276 C62 -262 74 -252 86 -244"));
        f.Draw("armF", "foreF", c => Limb(c, Darker(shirt, 0.84f), 30, "M86 -244 L118 -240"));

        f.Draw("skirt", "skirt1 skirt2", c =>
        {
            const string shape = "M-62 -178 C-26 -168 30 -168 62 -178 C76 -140 80 -108 78 -88 L50 -72 L28 -92 L4 -72 L-24 -92 L-50 -72 L-76 -90 C-78 -116 -74 -146 -62 -178 Z";
            Form(c, green, shape, 9);
            Within(c, shape, () => Stroke(c, Darker(green, 0.62f), 5, "M-28 -160 L-26 -100 M26 -160 L28 -100"));
        });
        f.Draw("body", "chest", Torso);
        f.Draw("hairBack", "head", c => Form(c, Darker(hair, 0.86f), "M-100 -420 C-112 -360 -84 -322 -30 -322 L20 -330 L10 -500 L-70 -490 Z", 10));
        f.Draw("hairBack", "braid1 braid2 braid3", Braid);
        f.Draw("head", "head", Head);
        Faces.Add(f, "head", 62, -402, Darker(hair, 0.8f), skin, 48, lashes: true);
        f.Draw("fringe", "head", Hair);
        f.Draw("feather", "feather1 feather2 feather3", c =>
        {
            const string shape = "M-18 -528 C-50 -580 -110 -610 -206 -590 C-222 -586 -222 -576 -206 -572 L-176 -570 C-188 -562 -180 -552 -164 -552 C-110 -546 -70 -530 -26 -512 Z";
            Form(c, Palette.Red, shape, 8);
            Stroke(c, Darker(Palette.Red, 0.6f), 4, "M-26 -522 C-70 -562 -130 -586 -196 -582");
        });
        // The cap comes after the feather, whose root near -18 -528 lies within the crown and is
        // covered by it.
        f.Draw("cap", "head", Cap);

        f.Draw("bow", "bow", Bow);
        // The line is straight here; it bends because it hangs on three bones, of which pluck and
        // attack pull the middle one.
        f.Draw("string", "bowTop nock bowEnd", c => Stroke(c, Lighter(Palette.Mauve, 0.7f), 4, "M112 -408 V-74"), outlined: false);
        f.Draw("arrow", "arrow", c => Arrow(c, 112, -240));
        f.Draw("handF", "foreF", c => Form(c, leather, "M106 -258 C118 -268 144 -264 146 -246 C146 -228 132 -218 118 -220 C106 -222 100 -248 106 -258 Z", 6));

        f.Draw("armN", "armN foreN", c => Limb(c, shirt, 38, "M-54 -274 C-74 -262 -86 -246 -92 -228"));
        f.Draw("armN", "foreN", c =>
        {
            Limb(c, Darker(shirt, 0.95f), 34, "M-92 -228 L-84 -190");
            Form(c, leather, "M-112 -222 C-104 -232 -78 -232 -72 -220 L-66 -184 L-104 -180 Z", 6);
            Form(c, skin, "M-104 -170 C-106 -190 -64 -194 -62 -172 C-62 -152 -74 -146 -84 -146 C-96 -146 -104 -156 -104 -170 Z", 6);
        });
        f.Draw("shot", "shot", c =>
        {
            // The trail goes from clear at x -250 to nearly opaque at 150, where it is 20 high,
            // and is painted first so that the arrow lies on top.
            Light(c, "M-250 -290 L150 -300 V-280 Z", new(-250, 0), new(150, 0), SKColors.White.WithAlpha(0), SKColors.White.WithAlpha(200));
            Arrow(c, 60, -290);
        }, outlined: false);
    }

    /// <summary>
    /// Everything is laid out from the tail at 0 0, so the caller gives the point where the string
    /// holds it. The dark line of 13 under the wooden one of 6 leaves 3.5 on each side, which gives
    /// the shaft an edge even in the shot, drawn with outlined: false.
    /// </summary>
    static void Arrow(SKCanvas c, float x, float y)
    {
        c.Save();
        c.Translate(x, y);
        Stroke(c, Palette.Ink, 13, "M0 0 H176");
        Stroke(c, wood, 6, "M0 0 H180");
        Form(c, Palette.Steel, "M176 -13 L208 0 L176 13 L182 0 Z", 3);
        Form(c, Palette.Red, "M-8 -13 L26 -13 L38 -2 L26 0 L-2 0 Z M-2 2 L26 2 L38 4 L26 14 L-8 14 Z", 3);
        c.Restore();
    }

    static void Bow(SKCanvas c)
    {
        const string arc = "M112 -408 C152 -388 176 -310 130 -240 C176 -170 152 -92 112 -74";
        Stroke(c, Darker(wood, 0.7f), 17, arc);
        Stroke(c, wood, 12, arc);
        Stroke(c, Lighter(wood, 0.4f), 4, "M122 -396 C150 -372 160 -310 128 -256 M128 -222 C160 -176 150 -104 122 -84");
        Stroke(c, leather, 20, "M132 -262 C130 -250 130 -230 132 -218");
        Oval(c, Palette.Red, 112, -408, 18, 18);
        Oval(c, Palette.Red, 112, -74, 18, 18);
    }

    /// <summary>
    /// The boot is drawn around x 0 with its sole on y 0 and then shifted, so both feet share it.
    /// At 36 its left edge falls on 10, which is also the left edge of that leg.
    /// </summary>
    static void Boot(SKCanvas c, float x, SKColor color)
    {
        c.Save();
        c.Translate(x, 0);
        Form(c, color, "M-26 -64 L22 -64 L20 -32 C40 -28 48 -12 46 0 L-26 0 C-30 -20 -24 -40 -26 -64 Z", 7);
        Form(c, Lighter(color, 0.25f), "M-30 -70 C-10 -64 8 -64 26 -70 L24 -50 C8 -46 -10 -46 -28 -50 Z", 4);
        c.Restore();
    }

    static void Torso(SKCanvas c)
    {
        const string body = "M-64 -276 C-60 -308 -26 -318 2 -318 C32 -318 62 -308 66 -274 C72 -232 66 -196 62 -168 C32 -158 -30 -158 -62 -168 C-70 -200 -72 -236 -64 -276 Z";
        Form(c, green, body, 10);
        // The shirt starts at y -330, above the body's top at -318, and the strap runs past both
        // sides, so they are painted within the outline. The shadow comes last and darkens them
        // too.
        Within(c, body, () =>
        {
            Shape(c, shirt, "M-8 -330 L46 -330 L22 -256 Z");
            Stroke(c, Darker(green, 0.6f), 5, "M-10 -322 L22 -254 L48 -322 M22 -252 V-180");
            Stroke(c, leather, 17, "M-76 -300 C-30 -250 20 -210 80 -190");
            Stroke(c, Lighter(leather, 0.3f), 3, "M-72 -306 C-26 -256 22 -217 80 -197");
            c.DrawOval(8, -322, 76, 26, Fill(Palette.Plum.WithAlpha(100)));
        });
        Form(c, leather, "M-66 -184 C-26 -172 30 -172 66 -184 L66 -162 C30 -150 -26 -150 -66 -162 Z", 5);
        Form(c, Palette.Steel, "M8 -178 H36 V-152 H8 Z", 4);
    }

    static void Head(SKCanvas c)
    {
        const string face = "M-86 -414 C-86 -480 -44 -512 10 -512 C72 -512 110 -468 110 -410 C110 -352 72 -316 18 -316 C-42 -316 -86 -352 -86 -414 Z";
        Form(c, skin, face, 9);
        Within(c, face, () =>
        {
            // The cheeks lie 40 and 41 to either side of x 62, which Faces.Add is given in Paint.
            // The right one is narrower, yet reaches 114, past the face's edge at 110, and so has
            // to stay inside Within.
            c.DrawOval(22, -366, 15, 9, Fill(Palette.Red.WithAlpha(70)));
            c.DrawOval(103, -366, 11, 9, Fill(Palette.Red.WithAlpha(70)));
            c.DrawOval(20, -480, 110, 22, Fill(Palette.Plum.WithAlpha(60))); // the cap's shadow
        });
        for (int i = 0; i < 3; i++) Oval(c, Darker(skin, 0.7f), 14 + i * 8, -374 + i % 2 * 7, 4, 4);
    }

    static void Hair(SKCanvas c)
    {
        const string fringe = "M-100 -408 C-114 -500 -60 -536 10 -536 C76 -536 122 -494 118 -438 C112 -458 98 -470 84 -474 C88 -462 88 -454 84 -446 C66 -476 38 -484 14 -480 C6 -450 -12 -432 -34 -424 C-30 -400 -34 -376 -46 -352 C-70 -360 -94 -380 -100 -408 Z";
        Form(c, hair, fringe, 11);
        Within(c, fringe, () =>
        {
            Stroke(c, Darker(hair, 0.6f), 5, "M14 -482 C-20 -470 -50 -440 -56 -400 M-20 -520 C-60 -500 -84 -460 -84 -410");
            Stroke(c, Lighter(hair, 0.35f), 6, "M-72 -470 C-62 -490 -46 -502 -28 -508");
        });
        Form(c, skin, "M-58 -402 C-82 -420 -92 -398 -84 -382 C-78 -368 -58 -364 -50 -376 Z", 5); // an ear
    }

    static void Braid(SKCanvas c)
    {
        // Counting down paints the tip first, so that each knot lies over the one below. The knots
        // are 27 apart but about 46 high, which makes them overlap.
        for (int i = 5; i >= 0; i--)
        {
            float x = -96 - 24 * MathF.Sin(i * 0.42f), y = -392 + i * 27, size = 46 - i * 4;
            c.Save();
            c.Translate(x, y);
            c.Scale(size / 46, 1);
            SKColor tone = i % 2 == 0 ? hair : Darker(hair, 0.88f);
            Form(c, tone, "M-23 -10 C-23 -26 23 -26 23 -8 C23 12 10 22 0 24 C-12 20 -23 10 -23 -10 Z", 6);
            c.Restore();
        }
        // The ribbon and the tail are fixed at the place of the last knot, about -117 -257, and
        // don't follow from the loop: whoever changes its numbers has to move them by hand.
        Form(c, Palette.Green, "M-134 -258 C-124 -264 -106 -262 -102 -254 L-104 -240 L-134 -242 Z", 4);
        Form(c, hair, "M-134 -242 L-104 -242 C-98 -222 -108 -204 -124 -196 C-140 -206 -144 -224 -134 -242 Z", 6);
    }

    static void Cap(SKCanvas c)
    {
        const string crown = "M-104 -462 C-100 -540 -40 -578 30 -566 C84 -556 112 -520 116 -486 C60 -508 -30 -506 -104 -462 Z";
        Form(c, green, crown, 11);
        Within(c, crown, () => Stroke(c, Darker(green, 0.62f), 5, "M-40 -560 C-10 -540 40 -530 100 -530"));
        Form(c, Lighter(green, 0.12f), "M-126 -452 C-70 -520 60 -532 178 -468 C184 -460 180 -452 170 -454 C70 -486 -40 -480 -112 -436 C-126 -430 -136 -440 -126 -452 Z", 7);
    }

    /// <summary>
    /// In At, y counts upwards, against the bones and paths: chuchang leaps at hip y240, where the
    /// ground is at its smallest, and lands by sinking to y-62. Times need not rise from call to
    /// call: pluck sets 0.74 after 0.84, because keys are grouped by what they move. A repeated
    /// value, such as footF x18 in attack, keeps a bone in place between two keys. Only die sets
    /// Stays, and its last key falls on its full length of 1.3.
    /// </summary>
    static void Move(Figure f)
    {
        // The key at 0 names each bone that the later keys touch, so the loop has a full pose to
        // return to.
        f.Moves.Add(new Move("idle", 2.2f, loop: true)
            .At(0, "hip x0 y0, chest 0 sy1, head 0, armN 0, foreN 0, armF 0, bow 0")
            .At(0.6f, "hip x3, head -2")
            .At(1.1f, "hip x0 y-5, chest -2 sy1.02, head 1, armN -5, foreN 6, armF 4, bow -3")
            .At(1.65f, "hip x-3, head 3")
            .Face(1.3f, Faces.Shut).Face(1.41f, Faces.Calm));

        // the string sings when she plucks it
        f.Moves.Add(new Move("pluck", 1.6f) { Idly = 5 }
            .At(0.3f, "armF 30, foreF -30, bow 10, armN -36, foreN 128, head -5")
            .At(0.5f, "nock x0").At(0.66f, "nock x-70, armN -44, foreN 130").At(0.67f, "nock x-70").At(0.69f, "nock x16")
            .At(0.71f, "nock x-12")
            .At(0.73f, "nock x10").At(0.75f, "nock x-8").At(0.77f, "nock x6").At(0.79f, "nock x-4").At(0.81f, "nock x3")
            .At(0.84f, "nock x0")
            .At(0.74f, "armN -56, foreN 116, head 3").At(1.1f, "armN -40, foreN 90, head 6, armF 26, foreF -26")
            .Face(0.8f, Faces.Shut).Face(1.2f, Faces.Calm));

        // the string comes back to her cheek, trembles, and is gone
        const string drawn = "hip x-10 y-8, chest 6, head -5, armF 34, foreF -40, bow 0, armN -70, foreN 136, nock x-176, bowTop x-16, bowEnd x-16, arrow s1";
        // Keys 0.005 apart make the change of arrows sudden: arrow goes from s1 at 0.53 to s0 at
        // 0.535, and shot comes to s1 by 0.54. The shot then covers 520 by 0.62 and is gone at
        // 0.625. Whoever shifts the moment of release must shift these keys together, along with
        // the string's snap to x22 at 0.56 and its dying swings of -12, 7 and -3.
        f.Moves.Add(new Move("attack", 1.05f)
            .At(0.1f, "armN -10, foreN 100, arrow s0, nock x0")
            .At(0.13f, "nock x-60, arrow s1, bowTop x0, bowEnd x0")
            .At(0.34f, drawn + ", footF x18, footN x-16")
            .At(0.42f, "armN -72, foreN 137, nock x-180, chest 6.6, head -5.5").At(0.48f, "armN -70, foreN 136, nock x-177, chest 6")
            .At(0.53f, "armN -74, foreN 138, nock x-182, chest 7, bow 0, arrow s1")
            .At(0.535f, "arrow s0")
            .At(0.56f, "nock x22, bowTop x10, bowEnd x10, bow -12, armF 44, foreF -44, armN -88, foreN 120, chest 12, head -2, hip x-22")
            .At(0.6f, "nock x-12, bowTop x-4, bowEnd x-4").At(0.64f, "nock x7, bowTop x2, bowEnd x2").At(0.69f, "nock x-3")
            .At(0.74f, "nock x0, bowTop x0, bowEnd x0, bow -8, armN -80, foreN 110, hip x-16, chest 8, armF 38, foreF -40, footF x18, footN x-16")
            .At(0.535f, "shot s0 x0").At(0.54f, "shot s1 x0").At(0.62f, "shot s1 x520").At(0.625f, "shot s0 x520")
            .Face(0.08f, Faces.Fierce).Face(0.78f, Faces.Calm));

        // The hip is thrown back and footN steps after it to x-30; the y14 at 0.4 lifts that foot
        // on its way home, so that it doesn't slide.
        f.Moves.Add(new Move("hit", 0.5f)
            .At(0.05f, "hip x-30 y-14, chest 20, head 18, armN -40, foreN 30, armF 40, foreF 10, bow -56, footF y10")
            .At(0.13f, "hip x-44 y-10, chest 22, head 6, footN x-30, footF y6")
            .At(0.3f, "hip x-16 y-2, chest -5, head -5, armN 8, armF -4, foreF 0, bow 6, footN x-30 y0, footF y0")
            .At(0.4f, "footN x-10 y14")
            .Face(0, Faces.Hurt).Face(0.32f, Faces.Calm));

        // a turn on one foot, and down to sleep on her side
        f.Moves.Add(new Move("die", 1.3f) { Stays = true }
            .At(0.09f, "hip x-24 y-12, chest 22, head 20, armN -50, armF 60, bow -70")
            .At(0.36f, "hip x8 y-20, chest -8, head -14, armN 20, armF 10, bow 6, foreF 0, footF x10 y0")
            .At(0.58f, "hip x10 y-66, chest -14, head -18, footN x-16, footF x22, armF -10, bow -10")
            .At(0.72f, "hip x16 y-62 6, chest -4, head -10")
            .At(0.98f, "hip x96 y-56 82, chest 4, head 12, armN -40, foreN 10, armF 64, foreF 10, bow -66, footF x92 y4 60, footN x66 y2 54, ground sx1.5")
            .At(1.06f, "hip y-42 77, head 2").At(1.16f, "hip y-56 83, head 10")
            .At(1.3f, "hip x96 y-54 82, chest 4, head 8, armN -40, foreN 10, armF 64, foreF 10, bow -66, footF x92 y4 60, footN x66 y2 54, ground sx1.5")
            .Face(0, Faces.Hurt).Face(0.98f, Faces.Shut));

        // in with a leap from the side, and a nod with the cap
        f.Moves.Add(new Move("chuchang", 1.2f)
            .At(0, "hip x-460 y150 -24, footN x-500 y150 -60, footF x-400 y200 30, armN -90, armF 50, bow -30, ground x-460 s0.6, head 10")
            .At(0.17f, "hip x-210 y240 -8, footN x-250 y210 -50, footF x-170 y250 20, ground x-210 s0.5")
            .At(0.34f, "hip x0 y16 4, footN x-14 y20 0, footF x20 y0 0, ground x0 s0.9, armN -100, armF 60, bow -66, head -8, chest 0")
            .At(0.42f, "hip x10 y-62, chest -16 sy0.9, head -8, armN -20, armF 0, bow 10, ground s1.12, footN x-14 y0, footF x20")
            .At(0.62f, "hip x0 y10, chest 4 sy1.03, head 6, armN 150, foreN 70, bow 0, ground s0.97, footN x-6, footF x8")
            .At(0.78f, "hip y-6, chest -6 sy1, head -14, armN 158, foreN 74, ground s1")
            .At(0.92f, "hip y-4, chest -4, head -10, armN 154, foreN 70")
            .Face(0, Faces.Calm).Face(0.66f, Faces.Shut).Face(0.98f, Faces.Calm));
    }
}
