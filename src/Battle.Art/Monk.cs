/*
 * Builds the battle figure of a bearded monk: its bones, the vector shapes bound to them and the
 * named moves that pose them. Make runs these three steps in order on one Figure, and bone names
 * are the thread between them, since shapes and poses refer to bones by name. Bone places and path
 * data count downwards, so what is above the ground is negative, while poses count upwards, so a
 * positive y lifts.
 */
namespace Ostra.Battle.Art;

/// <summary>Round, old and in no hurry. His beard is as long as his patience, and his palm is open.</summary>
static class Monk
{
    /// <summary>
    /// This white is a lightened cream for beard, brows and hands; pure white comes from
    /// SKColors.White.
    /// </summary>
    static readonly SKColor skin = Mix(Palette.Skin, Palette.Wood, 0.45f), robe = Mix(Palette.Apricot, Palette.Red, 0.34f),
        sash = Mix(Palette.Red, Palette.Plum, 0.4f),
        white = Lighter(Palette.Cream, 0.5f), bead = Darker(Palette.Wood, 0.72f), breath = Lighter(Palette.Apricot, 0.5f);

    public static Figure Make()
    {
        Figure f = new() { Source = new(1.9f, 3.4f), Head = new(0.1f, 5.4f) };
        Bones(f);
        Paint(f);
        Move(f);
        return f;
    }

    /// <summary>
    /// A parent has to come before its children: Skeleton.Add finds it by name and throws when it
    /// is missing. A place is absolute in the drawing, not an offset from the parent; foreF at 112,
    /// -240 lies 42 right of and 50 below armF.
    /// </summary>
    static void Bones(Figure f)
    {
        // The numbers go by position: stiffness, damping, hanging, drag, wind. The hem's hanging
        // of 0.5 lets it follow half of its parent's turn, so a hip turned by 10 degrees draws it
        // towards 5, and Most keeps it within 22 degrees of the parent.
        Softness hem = new(1.9f, 0.36f, 0.5f, 0.6f, 2, Most: 22), beard = new(2, 0.3f, 0.55f, 0.7f, 3, Most: 30),
            beads = new(2.2f, 0.26f, 0.6f, 0.7f, 1.5f, Most: 24),
            cloth = new(1.8f, 0.26f, 0.6f, 0.8f, 5, Most: 34);
        // Ground, feet and hip hang on the root alone, so a pose can lower the hip while feet and
        // shadow stay.
        f.Bone("ground", "", 0, 0);
        f.Bone("footF", "", 48, -12);
        f.Bone("footN", "", -44, -10);
        f.Bone("hip", "", 0, -140);
        // Move.Hang works out the angle of soft bones and replaces any curve they had for it.
        // Poses may shift or scale them, but a turn given there is lost.
        f.Bone("sash1", "hip", -66, -166, soft: cloth);
        f.Bone("sash2", "sash1", -86, -112, soft: cloth);
        f.Bone("hem1", "hip", 0, -150, soft: hem);
        f.Bone("hem2", "hem1", 0, -92, soft: hem);
        f.Bone("chest", "hip", 0, -190);
        f.Bone("armF", "chest", 70, -290);
        f.Bone("foreF", "armF", 112, -240);
        f.Bone("armN", "chest", -76, -290);
        f.Bone("foreN", "armN", -122, -232);
        f.Bone("beads1", "chest", 4, -318, soft: beads);
        f.Bone("beads2", "beads1", 4, -230, soft: beads);
        f.Bone("head", "chest", 4, -322);
        f.Bone("beard1", "head", 66, -360, soft: beard);
        f.Bone("beard2", "beard1", 62, -300, soft: beard);
        f.Bone("beard3", "beard2", 52, -236, soft: beard);
        // These two hang on the root and not on an arm, so the attack has to carry them forwards
        // itself. Each stands at the centre of its picture, so scaling swells it evenly.
        f.Bone("palm", "", 170, -270, hidden: true);
        f.Bone("ring", "", 200, -270, hidden: true);
    }

    /// <summary>
    /// The calls go from back to front, so moving one changes what covers what. The near arm has to
    /// follow the beard, as it passes in front when he strokes it.
    /// </summary>
    static void Paint(Figure f)
    {
        f.Draw("shadow", "ground", c => Shadow(c, 0, 290), outlined: false);
        f.Draw("armF", "armF foreF", c => Form(c, Darker(robe, 0.74f), "M48 -312 C84 -322 116 -292 138 -246 C142 -214 128 -186 108 -176 C86 -200 56 -250 48 -312 Z", 9));
        f.Draw("armF", "foreF", c => Hand(c, 120, -196, Darker(skin, 0.82f)));

        f.Draw("feet", "footF", c => Sandal(c, 50, Darker(skin, 0.8f)));
        f.Draw("feet", "footN", c => Sandal(c, -44, skin));
        // The trim runs from x -116 to 118, wider than the robe at that height. Within gets the
        // same shape as Form, so that such strokes end at the robe's edge.
        f.Draw("robe", "hem1 hem2", c =>
        {
            const string shape = "M-92 -190 C-40 -176 50 -176 96 -190 C112 -140 116 -80 112 -34 C76 -20 40 -34 4 -24 C-34 -34 -72 -20 -108 -34 C-112 -90 -108 -140 -92 -190 Z";
            Form(c, robe, shape, 12);
            Within(c, shape, () =>
            {
                Stroke(c, Darker(robe, 0.66f), 6, "M-50 -160 C-60 -110 -60 -70 -62 -30 M4 -160 C10 -110 8 -70 4 -24 M56 -160 C66 -110 70 -70 68 -30");
                Stroke(c, sash, 12, "M-116 -46 C-72 -32 -34 -46 4 -36 C40 -46 76 -32 118 -46");
            });
        });
        f.Draw("body", "chest", c =>
        {
            const string body = "M-90 -286 C-82 -324 -36 -330 4 -330 C46 -330 88 -322 94 -284 C114 -230 112 -184 100 -156 C50 -136 -44 -136 -96 -156 C-110 -188 -108 -236 -90 -286 Z";
            Form(c, robe, body, 13);
            Within(c, body, () =>
            {
                Form(c, skin, "M18 -340 L110 -340 L112 -230 C84 -236 56 -262 18 -340 Z", 6);
                Stroke(c, sash, 13, "M-20 -340 C10 -270 60 -220 116 -206");
                Stroke(c, Darker(robe, 0.66f), 6, "M-56 -300 C-20 -230 30 -190 90 -176 M-84 -260 C-60 -210 -20 -180 30 -166");
                c.DrawOval(10, -330, 88, 30, Fill(Palette.Plum.WithAlpha(110)));
            });
        });
        // The ends swing on their own bones and are drawn before the belt, whose knot hides where
        // they begin.
        f.Draw("sashEnd", "sash1 sash2", c => Form(c, Darker(sash, 0.86f), "M-88 -176 L-54 -170 C-62 -140 -70 -110 -74 -76 L-94 -86 L-112 -72 C-112 -110 -102 -144 -88 -176 Z", 7));
        f.Draw("sash", "chest", c =>
        {
            Form(c, sash, "M-98 -186 C-46 -168 52 -168 102 -186 L102 -152 C52 -134 -46 -134 -98 -152 Z", 7);
            Form(c, Lighter(sash, 0.12f), "M-86 -182 C-70 -192 -44 -186 -44 -168 C-44 -148 -70 -142 -86 -150 C-94 -158 -94 -174 -86 -182 Z", 6);
        });
        f.Draw("beads", "beads1 beads2", c =>
        {
            // Eleven beads lie on an open arc from -1.7 to 1.7 radians around 4, -316. The first
            // lands near -61, -328 beside the neck, the middle one, i = 5, at the lowest point 4,
            // -220, larger and in the sash's colour.
            for (int i = 0; i <= 10; i++)
            {
                (float sin, float cos) = MathF.SinCos((i / 10f - 0.5f) * 3.4f);
                float x = 4 + sin * 66, y = -316 + cos * 96, size = i == 5 ? 36 : 27;
                Form(c, i == 5 ? sash : bead, Round(x, y, size), 5);
            }
        });

        f.Draw("head", "head", Head);
        Faces.Add(f, "head", 62, -412, skin, skin, 50);
        f.Draw("beard", "beard1 beard2 beard3", c =>
        {
            const string beard = "M-4 -394 C4 -368 30 -366 56 -374 C70 -378 84 -376 96 -370 C108 -374 118 -384 120 -396 C128 -360 122 -330 110 -304 C100 -276 96 -246 74 -206 C66 -214 62 -222 60 -230 C52 -220 42 -214 32 -212 C38 -240 18 -270 6 -306 C-4 -336 -12 -366 -4 -394 Z";
            Form(c, white, beard, 10);
            Within(c, beard, () => Stroke(c, Palette.Steel, 5, "M36 -352 C40 -310 54 -270 58 -232 M84 -350 C86 -310 80 -270 74 -240"));
        });
        f.Draw("moustache", "head", c => Form(c, white, "M66 -376 C52 -392 24 -388 6 -364 C22 -360 34 -352 42 -346 C54 -348 62 -356 70 -364 C78 -354 90 -350 100 -352 C108 -360 116 -366 126 -370 C112 -390 82 -392 66 -376 Z", 6));
        f.Draw("brows", "head", c => Form(c, white, "M14 -440 C22 -460 50 -462 60 -446 C48 -448 38 -446 30 -440 C20 -430 12 -422 2 -420 C4 -428 8 -434 14 -440 Z M80 -446 C88 -460 108 -460 114 -444 C120 -436 126 -430 134 -428 C124 -424 114 -428 108 -436 C98 -444 90 -446 80 -446 Z", 4));

        f.Draw("armN", "armN foreN", c =>
        {
            const string sleeve = "M-54 -312 C-96 -318 -128 -284 -152 -228 C-152 -194 -132 -170 -106 -164 C-84 -196 -58 -250 -54 -312 Z";
            Form(c, robe, sleeve, 10);
            Within(c, sleeve, () => Stroke(c, sash, 12, "M-158 -214 C-148 -186 -126 -168 -100 -166"));
        });
        f.Draw("armN", "foreN", c => Hand(c, -126, -178, skin));

        f.Draw("palm", "palm", c =>
        {
            Glow(c, 170, -270, 130, breath.WithAlpha(170), breath.WithAlpha(70), breath.WithAlpha(0));
            SKColor light = SKColors.White.WithAlpha(235);
            Shape(c, light, "M140 -210 C120 -240 124 -300 140 -316 C150 -336 162 -330 162 -312 L166 -350 C170 -368 188 -366 188 -348 L190 -312 L200 -342 C206 -356 222 -350 220 -334 L212 -298 L226 -314 C236 -324 248 -314 242 -302 C232 -276 226 -230 204 -206 C186 -192 154 -192 140 -210 Z");
            Stroke(c, breath, 6, "M156 -232 C170 -250 196 -250 208 -236 M158 -256 C172 -276 196 -276 212 -262");
        }, outlined: false);
        // The narrow white line covers the middle of the tinted one and leaves (14 - 6) / 2 = 4
        // pixels of tint on each side.
        f.Draw("ring", "ring", c =>
        {
            c.DrawOval(200, -270, 60, 120, Line(breath.WithAlpha(200), 14));
            c.DrawOval(200, -270, 60, 120, Line(SKColors.White, 6));
        }, outlined: false);
    }

    /// <summary>
    /// Two half arcs make the circle, as a single arc can't end where it starts. For x 4 and size
    /// 36 they run from -14 to 22 and back. The invariant culture keeps the decimal point, which a
    /// culture with decimal commas would break in path data.
    /// </summary>
    static string Round(float x, float y, float size) =>
        FormattableString.Invariant($"M{x - size / 2} {y} A{size / 2} {size / 2} 0 1 0 {x + size / 2} {y} A{size / 2} {size / 2} 0 1 0 {x - size / 2} {y} Z");

    /// <summary>
    /// The hand is drawn around its own origin and then shifted, so one path serves both arms.
    /// </summary>
    static void Hand(SKCanvas c, float x, float y, SKColor color)
    {
        c.Save();
        c.Translate(x, y);
        Form(c, color, "M-26 4 C-28 -24 24 -26 26 2 C28 26 14 36 0 36 C-16 36 -26 24 -26 4 Z", 7);
        Stroke(c, white, 8, "M-25 -2 C-10 6 10 6 25 -4 M-24 10 C-10 17 10 17 25 8");
        c.Restore();
    }

    /// <summary>
    /// There is no y to give: the sole lies between -10 and 2, on the ground line.
    /// </summary>
    static void Sandal(SKCanvas c, float x, SKColor color)
    {
        c.Save();
        c.Translate(x, 0);
        Form(c, color, "M-26 -40 C-24 -48 20 -48 22 -38 C42 -34 52 -20 48 -6 L-30 -6 C-34 -18 -32 -30 -26 -40 Z", 7);
        Form(c, bead, "M-34 -10 L52 -10 L52 2 L-34 2 Z", 3);
        Stroke(c, bead, 8, "M2 -42 C12 -34 24 -20 30 -10 M22 -38 C14 -30 6 -20 2 -10");
        c.Restore();
    }

    static void Head(SKCanvas c)
    {
        const string skull = "M-92 -420 C-94 -494 -44 -532 12 -532 C74 -532 114 -488 114 -424 C114 -362 74 -322 18 -322 C-44 -322 -90 -356 -92 -420 Z";
        Form(c, skin, skull, 11);
        Within(c, skull, () =>
        {
            c.DrawOval(-24, -496, 34, 16, Fill(SKColors.White.WithAlpha(110)));
            // Two rows of three dots: i % 3 gives the column and the whole-number i / 3 the row,
            // so i = 4 lies at 70, -488.
            for (int i = 0; i < 6; i++) Oval(c, Darker(skin, 0.62f), 52 + i % 3 * 18, -504 + i / 3 * 16, 7, 7);
            Stroke(c, Darker(skin, 0.72f), 4, "M30 -470 C50 -476 80 -476 100 -470");
        });
        // The ear stays outside Within because it reaches past the skull's left edge and would be
        // cut there.
        Form(c, skin, "M-74 -420 C-92 -438 -108 -414 -100 -390 C-94 -362 -74 -352 -66 -366 Z", 6);
    }

    /// <summary>
    /// Keys are sorted by time, so the attack can tell the whole body first and then go back to
    /// 0.58 for palm and ring, which appear and vanish within 0.005 seconds. A lowered hip needs a
    /// squeezed hem: in die, hip y-104 brings hem1 from 150 down to 46 above the ground, and its
    /// 126 pixels of cloth at sy0.36 reach about 45 down. Without that the robe would sink into the
    /// ground.
    /// </summary>
    static void Move(Figure f)
    {
        // The body's poses at 0 and 1.6 are enough, as For copies a loop's first values to its end
        // at 3.2.
        f.Moves.Add(new Move("idle", 3.2f, loop: true)
            .At(0, "hip y0, chest 0 s1, head 0, armN 0, foreN 0, armF 0, foreF 0")
            .At(1.6f, "hip y-4, chest 1 sx1.025 sy1.02, head 3, armN -5, foreN 6, armF 5, foreF -5")
            .Face(0.8f, Faces.Shut).Face(2.3f, Faces.Calm));

        // he strokes his beard, twice
        f.Moves.Add(new Move("stroke", 2.4f) { Idly = 3 }
            .At(0.45f, "armN 70 x30, foreN 74, head -4, beard1 x0").At(0.9f, "armN 40 x36, foreN 66, head 3, beard1 sy1.06")
            .At(1.2f, "armN 72 x30, foreN 74, head -3, beard1 sy1").At(1.7f, "armN 38 x36, foreN 66, head 4, beard1 sy1.07")
            .At(1.95f, "beard1 sy0.98")
            .Face(0.4f, Faces.Shut).Face(1.9f, Faces.Calm));

        // he breathes in with both arms, and lets go through one palm
        f.Moves.Add(new Move("attack", 1.2f)
            .At(0.22f, "hip x-10 y-20, chest 4, armN 60, foreN 60, armF 60, foreF 50, footN x-24, footF x20")
            .At(0.44f, "hip x-30 y-34, chest 14 sx1.04, head -6, armN -46, foreN 74, armF 50, foreF 20, footN x-24, footF x20")
            .At(0.52f, "hip x-34 y-36, chest 16 sx1.06, head -7, armN -52 x0 sy1, foreN 78")
            .At(0.59f, "hip x35 y-36, chest -14 sx0.98, head 6, armN 92 x50 sy1.4, foreN 12, armF -50, foreF -20, footF x47, footN x-24")
            .At(0.7f, "hip x37 y-38, chest -16 sx1, head 8, armN 96 x54 sy1.3, foreN 8, armF -54")
            .At(0.86f, "hip x33 y-32, chest -12, head 6, armN 90 x44 sy1.2, foreN 10, armF -46, footF x47 y0, footN x-24 y0")
            .At(1.03f, "hip x14 y-4, footF x20 y10, footN x-10, armN 20 x0 sy1")
            .At(0.58f, "palm s0 x20, ring s0 x30").At(0.585f, "palm s0.4 x20, ring s0.3 x30").At(0.66f, "palm s1.15 x76, ring s0.9 x70")
            .At(0.8f, "palm s1.25 x96, ring s1.3 x130").At(0.84f, "palm sx0.2 sy1.3, ring sx0.3").At(0.845f, "palm s0, ring s0")
            .Face(0.16f, Faces.Shut).Face(0.57f, Faces.Fierce).Face(0.92f, Faces.Calm));

        // The chest's width goes 0.94, 1.06, 0.97, 1.02, a swing that dies away. Without Stays,
        // For adds the keys at 0.6 that bring everything back to rest.
        f.Moves.Add(new Move("hit", 0.6f)
            .At(0.05f, "hip x-20 y-6, chest 12 sx0.94, head 14, armN -24, armF 30")
            .At(0.15f, "hip x-28 y-8, chest 12 sx1.06, head 4, armN -20, armF 24, footN x-16")
            .At(0.27f, "hip x-16, chest -4 sx0.97, head -6, footN x-16 y0").At(0.38f, "chest 2 sx1.02, head 2, footN x-4 y8")
            .Face(0, Faces.Hurt).Face(0.4f, Faces.Calm));

        // he sits down for it
        f.Moves.Add(new Move("die", 1.5f) { Stays = true }
            .At(0.1f, "hip x-18 y-6, chest 12, head 14, armN -20, armF 30")
            .At(0.36f, "hip x-4 y0, chest -4, head -8, armN 10, armF 0, hem1 s1")
            .At(0.62f, "hip x0 y-104, chest 0 sy0.94, head -6, armN 20, foreN 50, armF 0, footF x60 y0, footN x-56, ground sx1.2, hem1 sx1.3 sy0.36")
            .At(0.7f, "hip y-94, chest sy1.02").At(0.8f, "hip y-102, chest sy1, head 0")
            .At(1.0f, "hip y-102, armN 44, foreN 62, armF -34, foreF -66, head 0")
            .At(1.34f, "head -22, chest -8 sy0.97")
            .At(1.5f, "hip x0 y-102, chest -8 sy0.97, head -20, armN 44, foreN 62, armF -34, foreF -66, footF x60 y0, footN x-56, ground sx1.2, hem1 sx1.3 sy0.36")
            .Face(0, Faces.Hurt).Face(0.62f, Faces.Shut));

        // down from the air, seated, then on his feet with a bow
        f.Moves.Add(new Move("chuchang", 1.7f)
            .At(0, "hip y420, footF x-20 y470 0, footN x20 y470 0, armN 44, foreN 62, armF -34, foreF -66, ground s0.4, hem1 sx1.3 sy0.42")
            .At(0.6f, "hip y60, footF x-18 y100, footN x16 y100, ground s0.85, armN 44, foreN 62, armF -34, foreF -66")
            .At(0.78f, "hip y70, footF x-10 y90, footN x10 y90, ground s0.82, hem1 sx1.3 sy0.42")
            .At(0.96f, "hip y-30, footF x0 y0, footN x0 y0, ground s1.08, chest -4 sy0.95, hem1 s1")
            .At(1.1f, "hip y2, chest 2 sy1, ground s1, armN 44, foreN 62, armF -34, foreF -66, head 0")
            .At(1.3f, "hip y-6, chest -18, head -12").At(1.42f, "hip y-6, chest -18, head -12, armN 44, foreN 62, armF -34, foreF -66")
            .Face(0, Faces.Shut).Face(1.5f, Faces.Calm));
    }
}
