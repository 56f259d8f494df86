/*
 * Builds the knight as a Figure: a tree of bones, the parts painted on them, and the moves that
 * pose them. Make runs the three steps in that order, since the parts and the moves refer to bones
 * by name. A bone's name therefore has to be the same in Bones, in the second argument of Draw and
 * in the key strings of Move. Shapes and joints share one coordinate system, with the ground at y
 * 0 and negative y upward, so a joint can be read straight off the drawing. The colours at the top
 * are the only state the methods share.
 */
namespace Ostra.Battle.Art;

/// <summary>Stands firm: steel, a blue tabard, a red plume; a sword behind him and a shield before him.</summary>
static class Knight
{
    static readonly SKColor steel = Palette.Steel, cloth = Palette.Blue, plume = Palette.Red, skin = Palette.Skin,
        leather = Darker(Palette.Wood, 0.7f);

    public static Figure Make()
    {
        Figure f = new();
        Bones(f);
        Paint(f);
        Move(f);
        return f;
    }

    /// <summary>
    /// The arguments are name, parent and resting joint. The joint is given in drawing coordinates
    /// and not relative to the parent: chest hangs from hip at -138 but is itself written as -180.
    /// Parents stand before their children. The feet have no parent, so they stay on the ground
    /// when the hip sways or sinks, and a move that carries the body away has to take them along
    /// itself.
    /// </summary>
    static void Bones(Figure f)
    {
        // Cape, skirt and plume hang on chains of soft bones. No move below names these bones, so
        // what stirs them is their softness and the parent they hang from, never a key. A new move
        // needs no entries for them.
        Softness cape = new(1.5f, 0.3f, 0.55f, 0.8f, 3), feather = new(3, 0.3f, 0.1f, 0.35f, 3, Most: 16),
            skirt = new(2.6f, 0.4f, 0.6f, 0.6f, 2, Most: 25);
        f.Bone("ground", "", 0, 0);
        f.Bone("footF", "", 42, -16);
        f.Bone("footN", "", -40, -14);
        f.Bone("hip", "", 0, -138);
        f.Bone("skirt1", "hip", 2, -150, soft: skirt);
        f.Bone("skirt2", "skirt1", 2, -104, soft: skirt);
        f.Bone("chest", "hip", 0, -180);
        f.Bone("cape1", "chest", -34, -296, soft: cape);
        f.Bone("cape2", "cape1", -66, -212, soft: cape);
        f.Bone("cape3", "cape2", -92, -128, soft: cape);
        f.Bone("armF", "chest", 62, -284);
        f.Bone("foreF", "armF", 96, -236);
        f.Bone("shield", "foreF", 118, -200);
        f.Bone("armN", "chest", -66, -284);
        f.Bone("foreN", "armN", -104, -232);
        f.Bone("sword", "foreN", -112, -176);
        f.Bone("head", "chest", 4, -322);
        f.Bone("plume1", "head", -14, -536, soft: feather);
        f.Bone("plume2", "plume1", -68, -560, soft: feather);
        f.Bone("plume3", "plume2", -122, -530, soft: feather);
        // Without a parent the arc stays in its place in front of him while body and arm swing
        // through. It starts hidden, and only the attack scales it up, for about 0.15 seconds.
        f.Bone("swoosh", "", 40, -240, hidden: true);
    }

    /// <summary>
    /// Parts are added from back to front, so the order of the calls decides what covers what:
    /// shadow and cape first, the arc of light last. Limbs ending in F come before the body and
    /// take a lower factor in Darker than those ending in N (0.66 against 0.82 for the legs), which
    /// makes them darker and sets them back. A part that names several bones bends between them;
    /// one that names a single bone moves stiffly with it.
    /// </summary>
    static void Paint(Figure f)
    {
        f.Draw("shadow", "ground", c => Shadow(c, 0, 260), outlined: false);
        f.Draw("cape", "cape1 cape2 cape3", c =>
        {
            const string shape = "M-60 -306 C-20 -322 30 -318 56 -300 C40 -220 10 -120 -8 -52 C-30 -34 -46 -58 -68 -42 C-92 -26 -112 -54 -146 -44 C-140 -120 -104 -226 -60 -306 Z";
            Form(c, Darker(plume, 0.86f), shape, 12);
            // The folds start and end near the cape's edge or beyond it. Within keeps them inside
            // the same outline that Form has just filled, so both calls must get the same string.
            Within(c, shape, () =>
            {
                Stroke(c, Darker(plume, 0.6f), 7, "M-36 -270 C-60 -180 -84 -110 -104 -40 M-6 -270 C-20 -180 -38 -110 -54 -40");
                Stroke(c, Lighter(plume, 0.2f), 4, "M-52 -262 C-80 -180 -100 -120 -122 -60");
            });
        });

        f.Draw("legs", "hip footF", c => Form(c, Darker(steel, 0.66f), "M14 -160 L72 -160 C74 -110 70 -60 64 -22 L24 -22 C18 -70 14 -110 14 -160 Z"));
        f.Draw("legs", "footF", c => Boot(c, 44, Darker(steel, 0.74f)));
        // The leg spans hip and foot: its upper end goes with the body while the lower end stays
        // with the planted foot. The knee plate is drawn in the same part, after the leg, so it
        // bends along with it. The boot below is tied to the foot alone and keeps its shape.
        f.Draw("legsN", "hip footN", c =>
        {
            Form(c, Darker(steel, 0.82f), "M-70 -160 L-10 -160 C-10 -110 -16 -60 -20 -20 L-60 -20 C-66 -70 -70 -110 -70 -160 Z");
            Form(c, steel, "M-64 -96 C-56 -112 -24 -112 -18 -96 C-16 -78 -30 -66 -42 -66 C-56 -66 -66 -78 -64 -96 Z", 7);
        });
        f.Draw("legsN", "footN", c => Boot(c, -40, steel));

        f.Draw("armF", "armF foreF", c => Limb(c, Darker(steel, 0.7f), 42, "M62 -280 C84 -270 94 -254 98 -236"));
        f.Draw("armF", "foreF", c => Limb(c, Darker(steel, 0.78f), 38, "M98 -238 L114 -206"));

        f.Draw("body", "chest", Torso);
        f.Draw("skirt", "skirt1 skirt2", c =>
        {
            const string shape = "M-72 -172 C-30 -160 34 -160 72 -172 C82 -130 84 -96 80 -72 L44 -60 L6 -74 L-34 -60 L-80 -74 C-84 -110 -80 -140 -72 -172 Z";
            Form(c, cloth, shape, 10);
            Within(c, shape, () =>
            {
                // The hem runs from x 84 to -84, wider than the skirt, so that the clip cuts it
                // off flush at both sides and no round stroke end shows.
                Stroke(c, Palette.Cream, 9, "M84 -80 L46 -68 L6 -82 L-34 -68 L-84 -82");
                Stroke(c, Darker(cloth, 0.66f), 6, "M-36 -150 C-38 -120 -36 -100 -36 -84 M38 -150 C42 -120 44 -100 46 -84");
            });
        });
        f.Draw("belt", "chest", c =>
        {
            // The belt comes after torso and skirt because it hides the seam between them: the
            // torso ends near y -150, the skirt begins at -172, and the belt covers about -182 to
            // -144. It follows the chest, so the skirt can swing beneath it.
            Form(c, leather, "M-78 -182 C-30 -168 36 -168 78 -182 L76 -154 C36 -140 -30 -140 -76 -154 Z", 5);
            Form(c, steel, "M6 -176 H44 V-142 H6 Z", 5);
            Shape(c, Darker(leather, 0.8f), "M16 -166 H34 V-152 H16 Z");
        });

        f.Draw("head", "head", Head);
        // The face goes between head and helmet, so the helmet's edge may overlap it. At x 67 it
        // lies well right of the head's middle, which is about 11: he looks to the right, where
        // his attack goes.
        Faces.Add(f, "head", 67, -408, leather, skin);
        f.Draw("helmet", "head", Helmet);
        f.Draw("plume", "plume1 plume2 plume3", Plume);

        f.Draw("shield", "shield", Shield);
        f.Draw("sword", "sword", Sword);
        // The arm is added after the sword so that the glove, drawn with the forearm below, closes
        // over the grip. The sword's bone hangs from foreN, so hand and grip stay together in
        // every pose.
        f.Draw("armN", "armN foreN", c => Limb(c, Darker(steel, 0.86f), 46, "M-68 -280 C-92 -268 -102 -252 -106 -230"));
        f.Draw("armN", "foreN", c =>
        {
            Limb(c, Darker(steel, 0.9f), 42, "M-106 -232 L-112 -196");
            Form(c, steel, "M-134 -232 C-126 -244 -90 -244 -84 -230 L-90 -194 L-134 -196 Z", 7);
            Form(c, leather, "M-138 -186 C-138 -208 -90 -208 -88 -186 C-86 -164 -98 -152 -114 -152 C-130 -152 -140 -164 -138 -186 Z", 7);
            Stroke(c, Darker(leather, 0.6f), 4, "M-126 -178 L-100 -176 M-124 -166 L-102 -165");
        });
        f.Draw("shoulderN", "armN", c =>
        {
            Form(c, steel, "M-122 -262 C-126 -316 -66 -330 -36 -300 C-34 -280 -46 -258 -62 -250 C-84 -242 -110 -246 -122 -262 Z", 10);
            Stroke(c, Darker(steel, 0.66f), 5, "M-114 -270 C-90 -256 -62 -262 -44 -284");
            Oval(c, Lighter(steel, 0.6f), -88, -296, 12, 9);
        });

        // The gradient runs from clear at the upper left, where the stroke begins, to pale blue at
        // the lower right, where the blade arrives, so the arc fades out behind the sword. It is
        // light and not a body, hence no outline.
        f.Draw("swoosh", "swoosh", c => Light(c,
            "M-40 -540 C110 -590 304 -450 304 -220 C304 -120 250 -50 190 -10 C250 -90 266 -170 246 -260 C212 -400 110 -520 -40 -540 Z",
            new(-40, -540), new(250, -60), SKColors.White.WithAlpha(0), new(0xd8, 0xf2, 0xff, 190), SKColors.White), outlined: false);
    }

    /// <summary>
    /// One boot serves both feet: it is drawn around x 0 with its sole at y 0, then shifted to x.
    /// Restore takes the shift back; without it whatever is drawn next on this canvas would be
    /// displaced too.
    /// </summary>
    static void Boot(SKCanvas c, float x, SKColor color)
    {
        c.Save();
        c.Translate(x, 0);
        Form(c, color, "M-30 -48 C-30 -60 22 -60 24 -48 L26 -34 C50 -30 58 -14 56 0 L-32 0 C-36 -16 -34 -34 -30 -48 Z", 8);
        Stroke(c, Darker(color, 0.6f), 4, "M-30 -34 C-10 -28 8 -30 26 -34 M30 -4 C32 -16 40 -22 48 -22");
        c.Restore();
    }

    static void Torso(SKCanvas c)
    {
        const string body = "M-78 -284 C-76 -318 -30 -326 2 -326 C40 -326 78 -316 80 -282 C90 -236 84 -190 76 -160 C40 -146 -38 -146 -76 -160 C-88 -196 -88 -242 -78 -284 Z";
        Form(c, steel, body, 12);
        const string tabard = "M-50 -330 L62 -330 C70 -270 72 -210 66 -150 L-46 -150 C-58 -210 -58 -270 -50 -330 Z";
        // The tabard starts at y -330, above the torso's top at -326, and the clip trims it to the
        // neckline. The head's shadow works the same way: its oval reaches from -360 to -300, and
        // only the part that falls on the chest remains.
        Within(c, body, () =>
        {
            Form(c, cloth, tabard, 10);
            Stroke(c, Palette.Cream, 7, "M-50 -330 C-58 -270 -58 -210 -46 -150 M62 -330 C70 -270 72 -210 66 -150");
            // a tower, for those who stand behind it
            Shape(c, Palette.Cream, "M-12 -272 H0 V-262 H10 V-272 H24 V-262 H34 V-272 H46 V-246 L38 -240 V-198 H-4 V-240 L-12 -246 Z");
            // The gate is painted in the tabard's own blue over the cream tower, so it looks cut
            // out. It has to follow the tower.
            Shape(c, cloth, "M10 -198 V-214 C10 -226 26 -226 26 -214 V-198 Z");
            c.DrawOval(8, -330, 84, 30, Fill(Palette.Plum.WithAlpha(110))); // the head's shadow
        });
    }

    static void Head(SKCanvas c)
    {
        const string face = "M-96 -420 C-96 -490 -50 -520 10 -520 C76 -520 118 -476 118 -416 C118 -360 78 -322 20 -322 C-46 -322 -96 -356 -96 -420 Z";
        Form(c, skin, face, 10);
        // The right cheek's oval reaches x 122, past the edge of the face at 118, so it needs the
        // clip; cut off there, it makes the head look turned.
        Within(c, face, () =>
        {
            c.DrawOval(24, -372, 16, 9, Fill(Palette.Red.WithAlpha(56)));
            c.DrawOval(110, -372, 12, 9, Fill(Palette.Red.WithAlpha(56)));
        });
    }

    /// <summary>
    /// The outline is not a closed dome: on the right it turns back in along the brow and down the
    /// cheek, which leaves the face open. The broad dark stroke inside follows that inner edge and
    /// gives the steel its thickness.
    /// </summary>
    static void Helmet(SKCanvas c)
    {
        const string dome = "M-112 -396 C-122 -500 -66 -548 6 -548 C84 -548 132 -500 128 -430 L118 -446 C90 -470 30 -474 4 -452 C-12 -430 -14 -380 -2 -336 C-40 -320 -104 -336 -112 -396 Z";
        Form(c, steel, dome, 13);
        Within(c, dome, () =>
        {
            Stroke(c, Darker(steel, 0.7f), 12, "M134 -436 C96 -482 26 -488 0 -460 C-22 -434 -24 -380 -10 -330");
            Stroke(c, Lighter(steel, 0.35f), 4, "M126 -446 C96 -478 30 -484 4 -458");
            Stroke(c, Darker(steel, 0.62f), 5, "M10 -552 C6 -520 8 -496 16 -478");
            Stroke(c, SKColors.White.WithAlpha(190), 13, "M-84 -470 C-74 -502 -52 -520 -28 -526");
            (float X, float Y)[] rivets = [(-32, -346), (-36, -394), (-28, -440), (118, -462), (70, -484)];
            foreach ((float x, float y) in rivets)
            {
                // The dark disc is larger, 12 against 9, and sits 1 right and 2 down, so a thin
                // shadow is left at the lower right of the light one. The order matters: the other
                // way round the rivet would vanish.
                Oval(c, Darker(steel, 0.55f), x + 1, y + 2, 12, 12);
                Oval(c, Lighter(steel, 0.5f), x, y, 9, 9);
            }
        });
    }

    /// <summary>
    /// The socket is drawn last because it hides the root of the feathers, which would otherwise
    /// end in a bare point on the helmet.
    /// </summary>
    static void Plume(SKCanvas c)
    {
        Form(c, plume, "M14 -540 C6 -590 -50 -612 -96 -590 C-150 -566 -172 -510 -158 -456 C-146 -480 -134 -488 -118 -488 C-122 -478 -122 -470 -118 -462 C-104 -498 -84 -514 -58 -516 C-60 -508 -58 -502 -54 -498 C-44 -522 -18 -536 14 -540 Z", 11);
        Stroke(c, Darker(plume, 0.62f), 5, "M-6 -552 C-52 -572 -112 -556 -142 -498");
        Form(c, Darker(steel, 0.8f), "M-22 -554 C-10 -566 22 -564 26 -548 C26 -538 -16 -534 -22 -554 Z", 4);
    }

    static void Shield(SKCanvas c)
    {
        const string rim = "M44 -290 C84 -300 140 -300 182 -286 C190 -210 176 -130 116 -84 C56 -124 36 -206 44 -290 Z",
            field = "M58 -278 C92 -286 136 -286 168 -275 C174 -210 160 -144 116 -104 C72 -138 52 -206 58 -278 Z";
        Form(c, steel, rim, 9);
        Form(c, cloth, field, 8);
        Within(c, field, () =>
        {
            // Both bars of the cross overshoot the field, as the upright does from -300 to -80
            // where the field spans about -286 to -104, and the clip gives them the field's curve.
            // The boss below is centred on their crossing, near (114, -207).
            Shape(c, Palette.Cream, "M98 -300 H130 V-80 H98 Z M40 -222 H190 V-192 H40 Z");
            Shape(c, SKColors.White.WithAlpha(60), "M40 -300 H120 L60 -90 H40 Z");
        });
        Form(c, steel, "M94 -208 C94 -226 134 -226 134 -208 C134 -186 94 -186 94 -208 Z", 7);
    }

    static void Sword(SKCanvas c)
    {
        c.Save();
        // The blade is written upright and then tilted 14 degrees anticlockwise about the grip,
        // close to the bone's joint at (-112, -176), so the hand still fits. The tip moves from
        // (-112, -452) to about (-178, -444).
        c.RotateDegrees(-14, -112, -178);
        const string blade = "M-130 -206 L-128 -420 L-112 -452 L-96 -420 L-94 -206 Z";
        Form(c, Lighter(steel, 0.3f), blade, 5);
        Shape(c, Darker(steel, 0.84f), "M-112 -452 L-96 -420 L-94 -206 H-112 Z");
        Stroke(c, Lighter(steel, 0.7f), 5, "M-113 -214 V-426");
        Form(c, Darker(steel, 0.7f), "M-152 -216 C-130 -208 -94 -208 -72 -216 L-70 -198 C-94 -190 -130 -190 -154 -198 Z", 5);
        Form(c, leather, "M-122 -198 H-102 V-138 H-122 Z", 4);
        Form(c, Darker(steel, 0.7f), "M-126 -140 C-126 -152 -98 -152 -98 -140 C-98 -122 -126 -122 -126 -140 Z", 4);
        c.Restore();
    }

    /// <summary>
    /// In a key string x and y shift a bone, s, sx and sy scale it, and a bare number turns it.
    /// Here y counts upward, unlike in the drawing: "hip y640" is high in the air. Turns add up
    /// from parent to child, so at the salute chest 7, armN 206, foreN 6 and sword -206 leave the
    /// blade turned by 13. The feet have no parent, so "die" keys them along with the hip. Times
    /// rise for each bone, not from call to call: the swoosh begins at 0.32 after a body key at
    /// 0.8.
    /// </summary>
    static void Move(Figure f)
    {
        // One breath: rest at 0, the far point at 1.2, which is half of 2.4, and then the loop
        // leads back to the first key. The hip sinks by 5 while the chest stretches by 1.8
        // percent. The eyes close for 0.12 seconds, from 1.9 to 2.02, once in each round.
        f.Moves.Add(new Move("idle", 2.4f, loop: true)
            .At(0, "hip y0, chest 0 sy1, head 0, armN 0, foreN 0, armF 0, sword 0, shield 0")
            .At(1.2f, "hip y-5, chest -1.5 sy1.018, head 2 y1, armN 4, foreN 3, armF -3, sword -3, shield 2")
            .Face(1.9f, Faces.Shut).Face(2.02f, Faces.Calm));

        // he knocks at his shield: it still holds
        f.Moves.Add(new Move("knock", 1.7f) { Idly = 4 }
            .At(0.3f, "armF 24, foreF 10, shield -20, chest 3, head -3, armN 30, foreN 60, sword -70")
            .At(0.5f, "armN 20, foreN 40, sword -60").At(0.6f, "armN 44, foreN 70, sword -74, shield -20, chest 3")
            .At(0.64f, "shield -28, chest 5, head 2")
            .At(0.78f, "armN 24, foreN 44, sword -62, shield -20, chest 3, head -3").At(0.88f, "armN 46, foreN 72, sword -74")
            .At(0.92f, "shield -29, chest 5, head 2")
            .At(1.06f, "armN 30, foreN 50, shield -18, chest 2, head 4").At(1.3f, "armF 20, armN 16, foreN 20, sword -20, head 5"));

        // up over the head, down with the whole weight, and a moment to feel it
        f.Moves.Add(new Move("attack", 0.95f)
            .At(0.24f, "hip x-24 y-14, chest 12, head -4, armN 178, foreN 14, sword -168, armF 16, shield 6, footN x-14, footF x8 y10 14")
            .At(0.31f, "hip x-30 y-16, chest 17, head -6, armN 192, foreN 16, sword -176, footF x10 y14 18")
            .At(0.39f, "hip x36 y-30, chest -22 sy0.96, head 10, armN 74, foreN 6, sword -190, armF -30, shield -8, footN x20, footF x43 y0 0")
            .At(0.46f, "hip x38 y-36, chest -26 sy0.95, head 13, armN 58, foreN 4, sword -186, armF -36, footF x43, footN x20")
            .At(0.64f, "hip x33 y-26, chest -18 sy1, head 8, armN 62, foreN 6, sword -180, armF -24, footF x43 y0, footN x20 y0")
            .At(0.8f, "hip x14 y-2, footF x15 y14, armN 24, foreN 4, sword -40")
            .Face(0.1f, Faces.Fierce).Face(0.72f, Faces.Calm)
            .At(0.32f, "swoosh s0 30").At(0.35f, "swoosh s0.9 24").At(0.4f, "swoosh s1 0").At(0.45f, "swoosh s1.03 -10")
            .At(0.48f, "swoosh s0 -14"));

        // The blow drives the hip back to x-44. footN steps back to x-26 to catch him, is keyed
        // there again at 0.34 so that it stays planted while the hip returns, and lifts by 8 at
        // 0.46 on its way home. The keys stop before the end at 0.55, as in the other moves but
        // "die", whose last pose is keyed at its full length.
        f.Moves.Add(new Move("hit", 0.55f)
            .At(0.05f, "hip x-34 y-10, chest 18 sy0.96, head 16, armN -30, foreN 20, sword 16, armF 34, shield 14, footF x-4 y8")
            .At(0.14f, "hip x-44 y-12, chest 20 sy0.98, head 8, armN -36, foreN 24, armF 28, footN x-26")
            .At(0.34f, "hip x-20 y-4, chest -4 sy1, head -4, armN 6, armF -4, footN x-26 y0, footF y0")
            .At(0.46f, "footN x-8 y8")
            .Face(0, Faces.Hurt).Face(0.36f, Faces.Calm));

        // struck, swaying, and over backwards like a cupboard
        f.Moves.Add(new Move("die", 1.35f) { Stays = true }
            .At(0.1f, "hip x-30 y-8, chest 18, head 18, armN -40, armF 36, shield 10, footN x-20")
            .At(0.38f, "hip x2 y-28, chest -12, head -16, armN 10, armF 8, foreN 10, footN x-20")
            .At(0.6f, "hip x20 y-20 10, chest 2, head -6, armN -20, footN x0, footF x10 y0, ground sx1")
            .At(0.88f, "hip x98 y-50 80, chest 6, head 12, armN -70, foreN -20, sword 50, armF 60, foreF 10, shield -10, footF x96 y20 70, footN x70 y12 60, ground sx1.5")
            .At(0.97f, "hip x98 y-32 74, chest 2, head 2, armN -50, armF 70")
            .At(1.08f, "hip x98 y-50 82, chest 4, head 8, armN -66, armF 54, footF y8 64, footN y4 52")
            .At(1.2f, "hip x98 y-48 80, chest 4, head 6, armN -62, armF 58")
            .At(1.35f, "hip x98 y-48 80, chest 4, head 6, armN -62, foreN -20, sword 50, armF 58, foreF 10, shield -10, ground sx1.5")
            .At(1.35f, "footF x96 y8 66, footN x70 y4 54")
            .Face(0, Faces.Hurt).Face(0.9f, Faces.Shut));

        // out of the sky onto both feet, and a salute
        f.Moves.Add(new Move("chuchang", 1.3f)
            .At(0, "hip y640 -8, footF x6 y620 -20, footN x-6 y640 -30, armN -70, foreN -10, armF 40, chest 8, ground s0.3")
            .At(0.24f, "hip y24 0, footF y0 0, footN y0 0, armN -80, armF 50, chest 4 sy1.08, head -8, ground s0.9")
            .At(0.31f, "hip y-64, chest -18 sy0.86, head -14, armN 20, foreN 20, sword 0, armF -20, footF x18 y0, footN x-18 y0, ground s1.15")
            .At(0.42f, "hip y-58, chest -16 sy0.9, head -10, footF x18, footN x-18, ground s1.12")
            .At(0.64f, "hip y12, chest 7 sy1.05, head 6, armN 206, foreN 6, sword -206, armF -12, footF x4, footN x-4, ground s0.96")
            .At(0.76f, "hip y2, chest 4 sy1, head 4, armN 200, foreN 4, sword -198, ground s1")
            .At(1.02f, "hip y3, chest 5, head 5, armN 203, foreN 5, sword -201")
            .Face(0, Faces.Fierce).Face(1.06f, Faces.Calm));
    }
}
