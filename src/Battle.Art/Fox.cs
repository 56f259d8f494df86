/*
 * Builds a fox with two knives as one Figure: a skeleton, drawings hung on its bones, and
 * key-framed moves. Make runs Bones, Paint and Move over the same object, and the later steps
 * refer by name to what Bones set up. Bones and drawings use absolute pixels of the resting pose,
 * so a joint and the shape around it carry nearly the same numbers. The small drawing methods are
 * called from the actions that Paint stores; those run only when Figure.Make cuts the parts for
 * the sheet.
 */
namespace Ostra.Battle.Art;

/// <summary>Two knives, one scarf, and gone before the tail is: he strikes twice and stands where he stood.</summary>
static class Fox
{
    /// <summary>
    /// Parts further back take darker mixes of these same colours: armF is drawn in fur darkened by
    /// 0.78, armN in plain fur. A change here therefore tints both.
    /// </summary>
    static readonly SKColor fur = Mix(Palette.Red, Palette.Gold, 0.46f), white = Palette.Cream, vest = Lighter(Palette.Night, 0.14f),
        scarf = Mix(Palette.Day, Palette.Green, 0.25f), paw = Darker(Palette.Plum, 0.9f), leather = Darker(Palette.Wood, 0.7f),
        steel = Lighter(Palette.Steel, 0.2f);

    /// <summary>
    /// Bones must come before Paint, because Figure.Draw looks its bones up in the skeleton at
    /// once. What is returned has parts and moves but no pictures yet; Sheet is null until
    /// Figure.Make has run.
    /// </summary>
    public static Figure Make()
    {
        // These are units of 75 pixels with y up, so Source lies at 135, 225, close to the grip of
        // knifeF at 122, -222 on the canvas. Target keeps the default.
        Figure f = new() { Source = new(1.8f, 3), Head = new(0.2f, 5) };
        Bones(f);
        Paint(f);
        Move(f);
        return f;
    }

    /// <summary>
    /// Places are absolute with y down, as in the drawings; Figure.Bone turns y round, and
    /// ToElement subtracts the parent's place. So foreF ends up 38 right of and 42 below armF, or
    /// 0.51 and -0.56 units. Keep parents above their children, since ToElement needs the parent's
    /// element when it reaches a child.
    /// </summary>
    static void Bones(Figure f)
    {
        // One setting serves a whole chain: tail goes to four bones, cloth to three, ear to both
        // ears. Tuning a single bone needs a value of its own.
        Softness tail = new(1.5f, 0.24f, 0.1f, 0.7f, 6, Most: 34), cloth = new(2, 0.22f, 0.3f, 0.9f, 7, Most: 40),
            ear = new(4, 0.3f, 0, 0.35f, 1, Most: 16);
        f.Bone("ground", "", 0, 0);
        // The feet do not hang from the hip, so the hip can sink or lean while they stay planted.
        // The price is that a move which carries him away has to key hip, feet and ground
        // together.
        f.Bone("footF", "", 44, -14);
        f.Bone("footN", "", -38, -12);
        f.Bone("hip", "", 0, -126);
        // Each tail bone is the child of the one before. WeightOf tests the first pair for this
        // and then bends the drawing around the joints instead of stretching it.
        f.Bone("tail1", "hip", -36, -140, soft: tail);
        f.Bone("tail2", "tail1", -110, -146, soft: tail);
        f.Bone("tail3", "tail2", -168, -210, soft: tail);
        f.Bone("tail4", "tail3", -180, -296, soft: tail);
        f.Bone("chest", "hip", 0, -166);
        f.Bone("armF", "chest", 50, -258);
        f.Bone("foreF", "armF", 88, -216);
        f.Bone("knifeF", "foreF", 122, -222);
        f.Bone("armN", "chest", -52, -258);
        f.Bone("foreN", "armN", -94, -212);
        f.Bone("knifeN", "foreN", -82, -160);
        f.Bone("scarf1", "chest", -40, -284, soft: cloth);
        f.Bone("scarf2", "scarf1", -94, -290, soft: cloth);
        f.Bone("scarf3", "scarf2", -150, -276, soft: cloth);
        f.Bone("head", "chest", 4, -292);
        f.Bone("earF", "head", 66, -470, soft: ear);
        f.Bone("earN", "head", -44, -466, soft: ear);
        // Both cuts turn and grow around 130, -220, about the middle of the crescent. Hidden bones
        // start at scale 0 and are left out of Figure.Paint, so a cut shows only while a move
        // scales it up.
        f.Bone("cut1", "", 130, -220, hidden: true);
        f.Bone("cut2", "", 130, -220, hidden: true);
        f.Bone("rush", "", 0, -180, hidden: true);
    }

    /// <summary>
    /// The order of the calls is the depth, from back to front. Parts of one group must stay next
    /// to each other, because Figure.Make only joins neighbours; a part put between them would
    /// split the group and draw an ink edge across the limb.
    /// </summary>
    static void Paint(Figure f)
    {
        f.Draw("shadow", "ground", c => Shadow(c, 0, 240), outlined: false);
        f.Draw("rush", "rush", c =>
        {
            SKColor clear = SKColors.White.WithAlpha(0), light = SKColors.White.WithAlpha(170);
            Light(c, "M-330 -330 L40 -352 L40 -300 Z M-380 -230 L50 -250 L50 -196 Z M-320 -120 L40 -150 L40 -100 Z M-260 -50 L30 -64 L30 -36 Z", new(-340, 0), new(40, 0), clear, light);
        }, outlined: false);
        // Several bones give a part a finer mesh: this one, about 228 wide and 275 high, gets 5
        // columns and 9 rows, where a part on one bone is a single cell.
        f.Draw("tail", "tail1 tail2 tail3 tail4", Tail);
        f.Draw("scarfEnds", "scarf1 scarf2 scarf3", c =>
        {
            Form(c, Darker(scarf, 0.72f), "M-30 -288 C-70 -300 -110 -286 -140 -262 C-160 -246 -176 -240 -190 -244 L-176 -212 C-150 -204 -124 -222 -100 -244 C-76 -262 -50 -262 -26 -262 Z", 6);
            Form(c, scarf, "M-30 -300 C-70 -322 -110 -318 -150 -296 C-172 -284 -190 -286 -206 -296 L-204 -258 C-180 -246 -150 -252 -124 -270 C-96 -288 -60 -282 -26 -270 Z", 7);
        });

        // As footF is no child of the hip, the leg stretches in a straight blend between the two.
        // Halfway down, each bone has a share of one half, so when the hip drops by 44 the knee
        // drops by 22.
        f.Draw("legs", "hip footF", c => Form(c, Darker(vest, 0.74f), "M8 -150 L66 -150 C72 -110 72 -60 62 -20 L28 -20 C20 -60 10 -110 8 -150 Z"));
        // The paw follows the foot alone and keeps its shape while the leg stretches; being in the
        // same group, it shares the leg's outline.
        f.Draw("legs", "footF", c => Paw(c, 46, Darker(paw, 0.8f)));
        f.Draw("legsN", "hip footN", c => Form(c, vest, "M-66 -150 L-6 -150 C-8 -110 -14 -60 -20 -18 L-54 -18 C-64 -60 -70 -110 -66 -150 Z"));
        f.Draw("legsN", "footN", c => Paw(c, -38, paw));

        // Drawn before the arm, so that the paw covers the handle. The place given is that of the
        // bone, which makes the knife spin around its grip.
        f.Draw("knifeF", "knifeF", c => Knife(c, 122, -222, -64));
        // The sleeve bends at the elbow, 88, -216. Up to 69, -237, midway between the joints, it
        // follows armF alone; at the elbow both bones have half, and foreF takes over fully at
        // 107, -195.
        f.Draw("armF", "armF foreF", c => Limb(c, Darker(fur, 0.78f), 32, "M48 -256 C62 -242 74 -226 88 -216"));
        f.Draw("armF", "foreF", c =>
        {
            Limb(c, Darker(fur, 0.8f), 30, "M88 -216 L108 -220");
            Form(c, Darker(paw, 0.9f), "M100 -238 C110 -248 138 -244 140 -224 C140 -206 124 -198 110 -202 C98 -206 92 -230 100 -238 Z", 6);
        });

        f.Draw("body", "chest", c =>
        {
            const string body = "M-60 -256 C-56 -288 -26 -298 2 -298 C32 -298 58 -288 62 -254 C70 -210 66 -160 58 -126 C30 -112 -30 -112 -56 -126 C-68 -164 -68 -214 -60 -256 Z";
            Form(c, vest, body, 10);
            // The bib and the shadow under the chin reach beyond the vest and count on Within to
            // end them at its edge. The belt comes after it and has its own outline.
            Within(c, body, () =>
            {
                Form(c, white, "M-4 -300 C30 -310 56 -290 56 -262 C58 -224 44 -190 26 -178 C6 -190 -6 -230 -4 -300 Z", 7);
                Stroke(c, Darker(vest, 0.5f), 5, "M26 -176 V-110");
                c.DrawOval(8, -300, 76, 26, Fill(Palette.Plum.WithAlpha(120)));
            });
            Form(c, leather, "M-62 -158 C-26 -146 30 -146 64 -158 L62 -134 C30 -122 -26 -122 -60 -134 Z", 5);
            Form(c, leather, "M-44 -146 H-12 L-14 -110 H-40 Z", 5);
            Oval(c, Palette.Steel, -28, -136, 9, 9);
        });
        // The ring sits on the chest and covers the place where the loose ends begin, scarf1 at
        // -40, -284, so no gap shows when they swing.
        f.Draw("scarf", "chest", c =>
        {
            Form(c, scarf, "M-58 -276 C-64 -304 -30 -318 6 -318 C44 -318 72 -304 68 -276 C60 -252 -46 -252 -58 -276 Z", 8);
            Stroke(c, Darker(scarf, 0.66f), 5, "M-44 -272 C-10 -258 30 -258 56 -274");
        });

        // Ears come before the head, which hides their roots while they sway.
        f.Draw("ears", "earF", c => Ear(c, 66, 1, 0.86f));
        f.Draw("ears", "earN", c => Ear(c, -44, -1, 1));
        f.Draw("head", "head", Head);
        Faces.Add(f, "head", 50, -392, Darker(fur, 0.5f), white, 56);
        // It is filled with ink, the colour Silhouette would give an outline, so it does without
        // one. It comes after the face to lie on top.
        f.Draw("nose", "head", c => Form(c, Palette.Ink, "M110 -362 C112 -374 138 -374 140 -362 C140 -350 128 -344 124 -344 C118 -344 110 -352 110 -362 Z", 3), outlined: false);

        f.Draw("knifeN", "knifeN", c => Knife(c, -82, -160, 112));
        f.Draw("armN", "armN foreN", c => Limb(c, fur, 36, "M-52 -254 C-74 -244 -88 -230 -94 -214"));
        f.Draw("armN", "foreN", c =>
        {
            Limb(c, fur, 33, "M-94 -212 L-88 -184");
            Form(c, leather, "M-114 -206 C-104 -216 -80 -214 -72 -204 L-68 -182 L-106 -180 Z", 5);
            Form(c, paw, "M-106 -164 C-106 -186 -64 -188 -62 -166 C-62 -146 -74 -140 -84 -140 C-98 -140 -106 -150 -106 -164 Z", 6);
        });
        f.Draw("cuts", "cut1", c => Cut(c), outlined: false);
        // Mirrored about y -220, the height of the bone: a point at -390 goes to -50. The same
        // crescent so serves as the stroke upwards.
        f.Draw("cuts", "cut2", c => { c.Scale(1, -1, 0, -220); Cut(c); }, outlined: false);
    }

    /// <summary>
    /// A coloured crescent with a narrower white one over it, both running from the upper left to
    /// the lower right. Its middle must stay near the bones cut1 and cut2, or the cut would slide
    /// as it grows.
    /// </summary>
    static void Cut(SKCanvas c)
    {
        (SKPoint from, SKPoint to, SKColor white) = (new(-40, -390), new(290, -50), SKColors.White);
        Light(c, "M-40 -390 C90 -350 230 -220 290 -50 C180 -180 80 -280 -40 -390 Z", from, to, scarf.WithAlpha(60), scarf);
        Light(c, "M-20 -376 C90 -334 220 -214 282 -64 C186 -186 90 -280 -20 -376 Z", from, to, white.WithAlpha(120), white);
    }

    static void Paw(SKCanvas c, float x, SKColor color)
    {
        c.Save();
        c.Translate(x, 0);
        Form(c, color, "M-24 -40 C-22 -50 18 -50 20 -40 C42 -36 52 -16 46 0 L-28 0 C-34 -14 -30 -30 -24 -40 Z", 7);
        Stroke(c, Lighter(color, 0.35f), 4, "M18 -2 L20 -14 M32 -2 L33 -13");
        c.Restore();
    }

    /// <summary>
    /// The knife is laid out along x with the grip around 0, 0 and the point at 132, then turned
    /// and moved. Positive turns go clockwise on the canvas: -64 points up and forward, 112 down
    /// and slightly back.
    /// </summary>
    static void Knife(SKCanvas c, float x, float y, float turn)
    {
        c.Save();
        c.Translate(x, y);
        c.RotateDegrees(turn);
        Form(c, steel, "M18 -12 L96 -12 C116 -10 128 0 132 10 C100 14 60 14 18 12 Z", 4);
        Shape(c, Darker(steel, 0.78f), "M18 2 L126 5 L132 10 C100 14 60 14 18 12 Z");
        Form(c, leather, "M-26 -9 H14 V9 H-26 Z", 3);
        Form(c, Darker(Palette.Steel, 0.7f), "M10 -20 H20 V20 H10 Z", 3);
        c.Restore();
    }

    /// <summary>
    /// A negative way mirrors the ear, with its root staying at x. The tip at 34, -104 lands near
    /// 107, -559 for earF and near -85, -559 for earN.
    /// </summary>
    static void Ear(SKCanvas c, float x, int way, float light)
    {
        c.Save();
        c.Translate(x, -470);
        c.Scale(way * 1.2f, 0.86f);
        Form(c, Darker(fur, light), "M-46 32 C-40 -20 0 -86 34 -104 C50 -70 56 -10 44 40 Z", 9);
        Form(c, Darker(Palette.Rose, light), "M-18 24 C-12 -16 8 -50 28 -68 C34 -40 36 -6 28 30 Z", 5);
        Shape(c, paw, "M8 -82 C18 -92 26 -100 34 -104 C40 -92 44 -78 46 -62 C34 -66 20 -72 8 -82 Z");
        c.Restore();
    }

    static void Head(SKCanvas c)
    {
        const string skull = "M-104 -400 C-106 -464 -54 -500 12 -500 C74 -500 112 -462 114 -412 C136 -400 148 -378 144 -358 C136 -326 98 -306 64 -300 C30 -290 -30 -290 -60 -304 C-74 -300 -92 -300 -108 -290 C-103 -306 -104 -318 -109 -328 C-122 -326 -136 -328 -150 -322 C-136 -338 -122 -352 -114 -368 C-108 -378 -104 -388 -104 -400 Z";
        Form(c, fur, skull, 10);
        Within(c, skull, () =>
        {
            Shape(c, white, "M-170 -330 C-130 -356 -60 -392 -10 -374 C10 -362 30 -352 52 -372 C66 -398 96 -384 122 -384 C160 -380 160 -330 120 -300 L40 -270 L-170 -270 Z");
            // Shading over the white muzzle, with the same path as the line above; change both
            // together.
            Light(c, "M-170 -330 C-130 -356 -60 -392 -10 -374 C10 -362 30 -352 52 -372 C66 -398 96 -384 122 -384 C160 -380 160 -330 120 -300 L40 -270 L-170 -270 Z",
                new(0, -340), new(20, -290), Darker(white, 0.8f).WithAlpha(0), Darker(white, 0.8f));
            Shape(c, white, "M70 -440 C82 -444 92 -440 96 -430 C88 -428 76 -430 70 -440 Z M12 -442 C22 -448 34 -446 40 -436 C30 -432 18 -434 12 -442 Z");
            Shape(c, Darker(fur, 0.74f), "M-6 -504 C0 -480 10 -470 14 -452 C20 -470 32 -480 38 -504 Z");
            c.DrawOval(-10, -350, 14, 8, Fill(Palette.Red.WithAlpha(70)));
        });
    }

    static void Tail(SKCanvas c)
    {
        const string brush = "M-24 -154 C-60 -168 -96 -164 -114 -178 C-136 -196 -120 -236 -132 -280 C-140 -320 -166 -346 -200 -372 C-232 -340 -248 -290 -246 -240 C-244 -170 -204 -112 -140 -98 C-96 -90 -56 -100 -20 -118 Z";
        Form(c, fur, brush, 13);
        Within(c, brush, () =>
        {
            // Only the zigzag edge of this shape is meant to be seen; the rest runs past the
            // brush, to x -280 against -248, and is cut off by Within.
            Form(c, white, "M-270 -280 L-250 -262 L-236 -284 L-216 -262 L-198 -286 L-178 -262 L-160 -282 L-140 -262 L-110 -290 L-180 -420 L-280 -380 Z", 9);
            Stroke(c, Darker(fur, 0.66f), 6, "M-212 -226 C-206 -180 -176 -146 -130 -136 M-170 -222 C-170 -190 -150 -164 -116 -152");
        });
    }

    /// <summary>
    /// In these keys y points up, unlike in the drawings, and a bare number is a turn in degrees.
    /// Turns may pass 360: the juggled knife ends at -1080, three whole turns, and so matches its
    /// resting angle. Calls need not follow time, as rush has its key at 0.33 written before that
    /// at 0.28. Keys 0.01 apart make an effect appear or vanish almost at once; cut2 appears just
    /// as cut1 goes.
    /// </summary>
    static void Move(Figure f)
    {
        // Has to be the first move: the controller returns to Moves[0] after each move that
        // doesn't stay, and starts those with Idly from it. Its keys lie a quarter of 1.8 apart.
        f.Moves.Add(new Move("idle", 1.8f, loop: true)
            .At(0, "hip x0 y0, chest 0 sy1, head 0, armN 0, foreN 0, armF 0, knifeF 0, knifeN 0")
            .At(0.45f, "hip x6 y-7, chest -3, head 1")
            .At(0.9f, "hip x2 y-1, chest 0 sy1.02, head 3, armN 6, foreN 5, armF 6, knifeF 14, knifeN -8")
            .At(1.35f, "hip x-5 y-8, chest 2, head -1, knifeF -6")
            .Face(0.7f, Faces.Shut).Face(0.8f, Faces.Calm));

        // up goes the knife, three turns, and he doesn't even look
        f.Moves.Add(new Move("juggle", 1.5f) { Idly = 5 }
            .At(0.2f, "armF -10, foreF -16, knifeF x0 y0 0").At(0.34f, "armF 26, foreF 30").At(0.32f, "knifeF x0 y0 0")
            .At(0.62f, "knifeF x110 y230 -540, head 8, armF 8, foreF 8").At(0.94f, "knifeF x0 y0 -1080, armF 14, foreF 16, head 0")
            .At(1.02f, "armF -8, foreF -14, chest -2").At(1.2f, "armF 4, foreF 2, chest 0, head -4").At(1.5f, "knifeF -1080")
            .Face(0.98f, Faces.Shut).Face(1.16f, Faces.Calm));

        // low, gone, one cut down, one cut up, and back with a hop
        f.Moves.Add(new Move("attack", 1)
            .At(0.2f, "hip x-40 y-44, chest -12, head 14, armN -50, foreN -10, armF -30, footN x-30, footF x-14, ground x-20")
            .At(0.26f, "hip x-48 y-48, chest -14, head 15, armN -56")
            .At(0.33f, "hip x60 y-26, chest -30, head 22, armN 120, foreN 30, knifeN 10, armF 20, footN x25 y16 -40, footF x81 y0, ground x50, rush s1 x56")
            .At(0.4f, "hip x64 y-34, chest -34, head 24, armN 62, foreN 10, knifeN 40, footN x37 y0 0")
            .At(0.47f, "hip x66 y-20, chest -10, head 6, armF 36, foreF 14, knifeF 6, armN 20")
            .At(0.54f, "hip x68 y-14, chest -4, head 2, armF 74, foreF 12, knifeF 10, armN -10, footF x81, footN x37")
            .At(0.66f, "hip x62 y-20, chest -6, head 4, armF 68, foreF 10, knifeF 8, footF x81 y0 0, footN x37 y0 0, ground x50")
            .At(0.78f, "hip x27 y40, chest 10, head -6, armF 30, foreF 8, armN 20, footF x37 y50 -10, footN x20 y60 -30, ground x25 s0.8")
            .At(0.9f, "hip x0 y-26, chest -6, head 4, footF x0 y0 0, footN x0 y0 0, ground x0 s1.04")
            .At(0.28f, "rush s0 x0").At(0.29f, "rush s0.6 x0").At(0.36f, "rush s1 x80").At(0.41f, "rush sy0.2").At(0.42f, "rush s0")
            .At(0.33f, "cut1 s0").At(0.34f, "cut1 s0.7").At(0.38f, "cut1 s1.05").At(0.46f, "cut1 s1.12").At(0.47f, "cut1 s0")
            .At(0.46f, "cut2 s0").At(0.47f, "cut2 s0.7").At(0.51f, "cut2 s1.05").At(0.6f, "cut2 s1.12").At(0.61f, "cut2 s0")
            .Face(0.06f, Faces.Fierce).Face(0.8f, Faces.Calm));

        // The blow lands within 0.05, and the rest is the stagger back. The last keys stop short
        // of the resting pose, as the controller's fade to idle closes the gap. The die move has
        // Stays and gets no such way back, so its keys at 1.5 spell out the pose he is left in.
        f.Moves.Add(new Move("hit", 0.5f)
            .At(0.05f, "hip x-34 y-8, chest 22, head 22, armN -40, foreN 20, armF 50, foreF 20, footF y16 10, knifeF 30")
            .At(0.13f, "hip x-48 y4, chest 24, head 10, footN x-30 y6, footF x-10 y20 14")
            .At(0.26f, "hip x-34 y-24, chest -8, head -6, armN 8, armF 0, foreF 0, footN x-30 y0, footF x-10 y0 0")
            .At(0.38f, "hip x-8 y0, footN x-6 y8, footF x0")
            .Face(0, Faces.Hurt).Face(0.3f, Faces.Calm));

        // he plays it a little longer than it takes
        f.Moves.Add(new Move("die", 1.5f) { Stays = true }
            .At(0.09f, "hip x-26 y-6, chest 20, head 20, armN -40, armF 50")
            .At(0.34f, "hip x0 y-10, chest 14, head 20, armN 112, foreN 60, knifeN 60, armF 40, footN x0")
            .At(0.5f, "hip x8 y-8, chest 18, head 26, armN 116, foreN 62").At(0.62f, "hip x-6 y-10, chest 10, head 14")
            .At(0.74f, "hip x6 y-14 0, chest 16, head 22, armN 112, armF 60")
            .At(1.02f, "hip x92 y-44 84, chest 6, head 10, armN -40, foreN 10, knifeN 0, armF 70, foreF 20, footF x96 y8 66, footN x70 y4 56, ground sx1.5")
            .At(1.1f, "hip y-28 78, head 2").At(1.2f, "hip y-44 85, head 8, footF y40 100")
            .At(1.36f, "footF x96 y8 66")
            .At(1.5f, "hip x92 y-42 84, chest 6, head 6, armN -40, foreN 10, knifeN 0, armF 70, foreF 20, footF x96 y8 66, footN x70 y4 56, ground sx1.5")
            .Face(0, Faces.Hurt).Face(1.02f, Faces.Shut));

        // a somersault in, a spin of the knife
        f.Moves.Add(new Move("chuchang", 1.15f)
            .At(0, "hip x-330 y330 330, footF x-330 y420 200, footN x-330 y400 200, ground x-330 s0.5, chest -30, head 20, armN 40, armF 40")
            .At(0.3f, "hip x-60 y130 40, footF x-50 y190 40, footN x-80 y180 30, ground x-60 s0.6, chest -30")
            .At(0.42f, "hip x0 y0 0, footF x14 y0 0, footN x-16 y0 0, ground x0 s0.96, chest -10, head 6")
            .At(0.48f, "hip x6 y-62, chest -22 sy0.9, head 14, armN -70, foreN -10, armF -20, ground s1.14, footF x14, footN x-16")
            .At(0.58f, "hip x4 y-54, chest -18 sy0.96, armN -74, ground s1.1")
            .At(0.74f, "hip x0 y4, chest 6 sy1.02, head -6, armN 10, armF 40, foreF 40, knifeF 0, ground s1")
            .At(1.0f, "hip x0 y0, chest 3, head -4, armF 38, foreF 40, knifeF 360")
            .At(1.15f, "knifeF 360")
            .Face(0, Faces.Fierce).Face(0.7f, Faces.Calm));
    }
}
