/*
 * Builds a golem of loose stones as one Figure, in the order skeleton, drawings, moves. Nearly all
 * its parts hang on a single bone and stay rigid, so it moves by stones shifting against each
 * other, with a glowing core behind the gaps. Rock draws the stones and their wear, while the rune
 * and the eyes are separate glowing parts that moves can switch without touching the stone
 * beneath. The moves tell his state through the same few bones: core and rune go out when he falls
 * and light up when he rises.
 */
namespace Ostra.Battle.Art;

/// <summary>Older than the mountain he came from: stones that something blue holds together, and moss where he rested too long.</summary>
static class Golem
{
    /// <summary>
    /// The glow is a fixed colour of its own, while stone and moss follow the palette. Core, rune,
    /// eyes and the mark on the fist share it, so they change together.
    /// </summary>
    static readonly SKColor stone = Palette.Stone, dark = Darker(Palette.Stone, 0.74f), moss = Darker(Palette.Green, 0.86f),
        glow = new(0x62, 0xd8, 0xff);

    /// <summary>
    /// The bones must exist before Paint asks for them by name. Some are added even later: Eyes,
    /// called from Paint, makes those of the faces just before it draws on them.
    /// </summary>
    public static Figure Make()
    {
        // At 75 pixels a unit, Source is 165, 195, within the fist of foreF, and Target is 15,
        // 270, on the chest near the rune. Head is 45, 420, by the head bone.
        Figure f = new() { Head = new(0.6f, 5.6f), Source = new(2.2f, 2.6f), Target = new(0.2f, 3.6f) };
        Bones(f);
        Paint(f);
        Move(f);
        return f;
    }

    static void Bones(Figure f)
    {
        f.Bone("ground", "", 0, 0);
        f.Bone("footF", "", 66, -30);
        f.Bone("footN", "", -62, -30);
        f.Bone("hip", "", 0, -130);
        // The core hangs from the hip and not from the chest, so the chest can heave or tip
        // without dragging the light along.
        f.Bone("core", "hip", 4, -200);
        f.Bone("chest", "hip", 0, -220);
        // Placed at the middle of the sign, which spans x -34 to 44 and y -336 to -248, so scaling
        // it draws it together where it stands.
        f.Bone("rune", "chest", 5, -292, switched: true);
        f.Bone("armF", "chest", 128, -350);
        f.Bone("foreF", "armF", 168, -240);
        f.Bone("armN", "chest", -134, -350);
        f.Bone("foreN", "armN", -176, -236);
        f.Bone("head", "chest", 44, -410);
        f.Bone("jaw", "head", 52, -400);
        // The sprout grows from its root: scaling sprout1 in the look move enlarges stalk and
        // leaves together, since sprout2 hangs from it.
        f.Bone("sprout1", "chest", -70, -452, soft: new(3, 0.2f, 0.2f, 0.6f, 5, Most: 30));
        f.Bone("sprout2", "sprout1", -74, -490, soft: new(3, 0.2f, 0.2f, 0.6f, 7, Most: 34));
        // The wave stands on the ground line, at the middle of its width from -40 to 340, so it
        // swells upwards and to both sides. It and the clods are not below any bone of the body
        // and stay where the fists struck.
        f.Bone("wave", "", 150, 0, hidden: true);
        f.Bone("clod1", "", 110, -10, hidden: true);
        f.Bone("clod2", "", 190, -10, hidden: true);
        f.Bone("clod3", "", 40, -10, hidden: true);
    }

    static void Paint(Figure f)
    {
        f.Draw("shadow", "ground", c => Shadow(c, 0, 380), outlined: false);
        // No outline here: Silhouette fills whatever has been drawn with ink according to its
        // alpha, so the soft rim of the glow would get a dark haze.
        f.Draw("core", "core", c =>
        {
            Glow(c, 4, -206, 110, glow.WithAlpha(230), glow.WithAlpha(110), glow.WithAlpha(0));
            Glow(c, 4, -206, 50, SKColors.White, glow.WithAlpha(0));
        }, outlined: false);
        // Upper arm and fist are groups of their own, unlike a limb that bends. Each keeps its
        // full outline where they overlap, which makes them read as two stones.
        f.Draw("armF", "armF", c => Rock(c, dark, "M92 -384 C118 -410 170 -400 184 -362 C196 -326 190 -280 168 -266 C136 -264 112 -290 100 -322 Z"));
        f.Draw("foreF", "foreF", c =>
        {
            const string fist = "M126 -252 C142 -276 206 -276 220 -244 C238 -206 238 -140 212 -112 C182 -92 136 -100 122 -128 C108 -164 112 -216 126 -252 Z";
            Rock(c, Darker(stone, 0.84f), fist);
            Within(c, fist, () => Stroke(c, Darker(stone, 0.5f), 6, "M150 -98 L152 -138 M176 -94 L178 -136 M200 -100 L202 -140"));
        });

        f.Draw("legs", "footF", c => Rock(c, Darker(stone, 0.72f), "M26 -112 C44 -126 92 -126 106 -108 C116 -80 122 -40 118 0 L20 0 C14 -40 18 -80 26 -112 Z"));
        f.Draw("legs", "footN", c =>
        {
            Rock(c, Darker(stone, 0.9f), "M-104 -112 C-88 -128 -38 -126 -24 -108 C-14 -80 -12 -40 -14 0 L-118 0 C-122 -40 -114 -82 -104 -112 Z");
            Shape(c, moss, "M-118 0 C-122 -16 -112 -22 -104 -14 C-98 -26 -84 -24 -82 -10 C-74 -18 -64 -12 -64 0 Z");
        });
        // Drawn over the feet, whose tops reach up behind it by some 30 pixels. That overlap hides
        // the joint when the hip rises, as by 12 in the attack.
        f.Draw("hip", "hip", c => Rock(c, Darker(stone, 0.8f), "M-78 -176 C-50 -192 60 -192 84 -174 C92 -140 76 -104 50 -92 C14 -84 -28 -84 -54 -94 C-80 -108 -90 -144 -78 -176 Z"));

        f.Draw("chest", "chest", Chest);
        // Lies over the wider groove that Chest cuts along the same path. When a move scales the
        // rune to 0, the dark groove stays behind as a sign gone out.
        f.Draw("rune", "rune", c =>
        {
            Stroke(c, glow, 9, Rune);
            Stroke(c, SKColors.White, 4, Rune);
        }, outlined: false);
        // The only part on two bones, and so the only one that bends; its stalk starts at -70,
        // -448, by the place of sprout1.
        f.Draw("sprout", "sprout1 sprout2", c =>
        {
            Stroke(c, Darker(moss, 0.7f), 8, "M-70 -448 C-66 -470 -76 -480 -74 -500");
            Form(c, Palette.Green, "M-74 -496 C-100 -500 -118 -520 -114 -540 C-90 -542 -74 -524 -74 -496 Z", 5);
            Form(c, Lighter(Palette.Green, 0.15f), "M-74 -498 C-72 -524 -54 -540 -34 -536 C-34 -514 -52 -498 -74 -498 Z", 5);
        });
        f.Draw("head", "head", c =>
        {
            const string skull = "M-28 -440 C-26 -504 20 -530 66 -524 C118 -518 140 -474 134 -420 C128 -392 96 -380 52 -382 C8 -382 -24 -400 -28 -440 Z";
            Rock(c, Lighter(stone, 0.06f), skull);
            Within(c, skull, () =>
            {
                Shape(c, moss, "M-40 -470 C-20 -540 60 -560 140 -510 L140 -560 L-60 -560 Z M60 -520 C66 -496 80 -500 80 -520 Z M0 -506 C0 -480 20 -480 24 -512 Z M104 -514 C108 -490 124 -494 128 -510 Z");
                // The dark hollow for the eyes, which are drawn later as faces. It belongs to the
                // head, so it stays when the face changes.
                Shape(c, Darker(stone, 0.42f), "M16 -470 C40 -484 110 -484 132 -468 L130 -426 C106 -416 44 -416 18 -428 Z");
            });
        });
        // On its own bone in front of the head, so that a negative y in a move opens the mouth
        // without changing the skull.
        f.Draw("jaw", "jaw", c => Rock(c, Darker(stone, 0.9f), "M4 -414 C30 -402 104 -402 128 -414 C134 -388 120 -358 92 -352 C62 -348 28 -356 14 -376 C6 -388 2 -402 4 -414 Z"));
        // Called after the jaw and before the near arm, which sets the depth of the eyes: over the
        // whole head, but behind a raised armN.
        Eyes(f);

        f.Draw("armN", "armN", c =>
        {
            const string shoulder = "M-200 -352 C-204 -408 -148 -434 -104 -412 C-76 -392 -82 -326 -106 -290 C-128 -258 -172 -258 -192 -288 C-202 -306 -200 -330 -200 -352 Z";
            Rock(c, stone, shoulder);
            Within(c, shoulder, () => Shape(c, moss, "M-210 -360 L-210 -440 L-70 -440 L-76 -392 C-90 -376 -104 -380 -110 -394 C-122 -374 -140 -374 -146 -390 C-156 -366 -182 -362 -190 -378 C-196 -366 -204 -360 -210 -360 Z"));
        });
        f.Draw("foreN", "foreN", c =>
        {
            const string fist = "M-226 -244 C-214 -276 -140 -280 -122 -248 C-104 -206 -104 -140 -126 -108 C-156 -82 -212 -88 -232 -118 C-250 -156 -244 -206 -226 -244 Z";
            Rock(c, Lighter(stone, 0.04f), fist);
            Within(c, fist, () =>
            {
                Stroke(c, Darker(stone, 0.55f), 7, "M-204 -88 L-204 -134 M-176 -82 L-176 -130 M-148 -88 L-148 -132");
                Stroke(c, glow, 7, "M-208 -222 L-180 -206 L-190 -184 L-160 -168");
                Stroke(c, SKColors.White, 3, "M-208 -222 L-180 -206 L-190 -184 L-160 -168");
            });
        });
        f.Draw("wave", "wave", c =>
        {
            Light(c, "M-40 0 C-20 -90 60 -130 150 -130 C240 -130 320 -90 340 0 C300 -50 230 -70 150 -70 C70 -70 0 -50 -40 0 Z",
                new(0, -130), new(0, 0), SKColors.White.WithAlpha(240), Palette.Bone.WithAlpha(0));
            c.DrawOval(150, 0, 200, 22, Fill(Palette.Bone.WithAlpha(130)));
        }, outlined: false);
        // The clods have outlines although their bones are hidden; the outline is a piece on the
        // same bone and so appears and vanishes with the stone.
        f.Draw("clods", "clod1", c => Rock(c, dark, "M92 -24 L112 -34 L130 -20 L126 2 L102 6 Z"));
        f.Draw("clods", "clod2", c => Rock(c, stone, "M176 -20 L192 -28 L206 -14 L200 2 L182 2 Z"));
        f.Draw("clods", "clod3", c => Rock(c, dark, "M28 -18 L44 -26 L54 -12 L46 2 L30 0 Z"));
    }

    /// <summary>A stone with a few chips and cracks that its outline decides.</summary>
    static void Rock(SKCanvas c, SKColor color, string path)
    {
        Form(c, color, path, 13);
        using SKPath shape = SKPath.ParseSvgPathData(path);
        // Bounds takes in the control points of curves too, so the box can be larger than the
        // stone itself.
        SKRect box = shape.Bounds;
        // Small stones stay plain; the clods, 26 to 38 wide, end here.
        if (box.Width < 60) return;
        // The seed comes from the size of the box alone, so a stone looks the same each time it is
        // made. A new outline of another size deals all its chips anew: footF, 108 by 126, has the
        // seed 756 + 1638 = 2394.
        RandomSource chance = new((uint)(box.Width * 7 + box.Height * 13));
        Within(c, path, () =>
        {
            // One chip for each 3600 square pixels of the box, with a fraction counting as one
            // more: footF has 13608 / 3600 = 3.78 and gets 4.
            for (int i = 0; i < box.Width * box.Height / 3600; i++)
            {
                c.Save();
                // The margin of 14 is measured from the box and not from the outline, so a chip
                // may still fall across the edge, where Within ends it. Each chip takes four
                // numbers in a fixed order; drawing one more would shift those of all chips after
                // it.
                c.Translate(chance.Range(box.Left + 14, box.Right - 14), chance.Range(box.Top + 14, box.Bottom - 14));
                c.RotateDegrees(chance.Range(-30f, 30f));
                c.Scale(chance.Range(0.5f, 1.3f));
                Shape(c, Darker(color, 0.78f), "M-10 -2 L-2 -8 L10 -3 L6 5 L-6 6 Z");
                Shape(c, Lighter(color, 0.22f), "M-8 6 L6 6 L11 -1 L12 2 L7 9 L-7 9 Z");
                c.Restore();
            }
        });
    }

    /// <summary>
    /// Shared by the groove and the light in it, so that the two can't drift apart.
    /// </summary>
    const string Rune = "M4 -336 L44 -296 L4 -248 L-34 -296 Z M4 -312 V-270 M-14 -296 H24";

    static void Chest(SKCanvas c)
    {
        const string body = "M-150 -352 C-142 -420 -70 -456 10 -450 C92 -446 150 -408 150 -344 C150 -284 118 -214 70 -194 C20 -180 -40 -182 -80 -200 C-122 -224 -156 -290 -150 -352 Z";
        Rock(c, stone, body);
        Within(c, body, () =>
        {
            Shape(c, moss, "M-160 -350 L-150 -470 L140 -470 L120 -420 C104 -398 86 -404 80 -422 C66 -398 40 -400 34 -424 C14 -404 -14 -410 -18 -430 C-40 -400 -66 -402 -72 -420 C-90 -388 -118 -384 -124 -400 C-132 -376 -146 -360 -160 -350 Z");
            Shape(c, Lighter(moss, 0.25f), "M-140 -392 L-130 -470 L120 -470 C80 -440 40 -446 0 -448 C-50 -446 -110 -430 -140 -392 Z");
            // 18 wide against the 9 of the glowing line, which leaves a dark rim around the light.
            // It comes after the moss and so stays free of it.
            Stroke(c, Darker(stone, 0.5f), 18, Rune);
        });
    }

    static void Eyes(Figure f)
    {
        // Has to come before the drawings below, as each is hung on the bone that bears the name
        // of its face.
        Faces.Bones(f, "head", 74, -448);
        Draw(Faces.Calm, "M40 -450 C40 -470 66 -470 66 -450 C66 -432 40 -432 40 -450 Z M92 -450 C92 -468 114 -468 114 -450 C114 -434 92 -434 92 -450 Z");
        Draw(Faces.Shut, "M38 -448 H66 V-440 H38 Z M92 -448 H116 V-440 H92 Z");
        Draw(Faces.Fierce, "M34 -470 L70 -452 C70 -430 40 -428 34 -470 Z M118 -468 L88 -452 C88 -432 114 -430 118 -468 Z");
        Draw(Faces.Hurt, "M36 -462 L66 -450 L36 -436 L42 -450 Z M118 -462 L92 -450 L118 -436 L112 -450 Z");

        void Draw(string face, string path) => f.Draw("faces", face, c =>
        {
            // The glows sit at the middles of the eyes, x 53 and 103, whichever face is drawn; a
            // new pair of eyes should keep to them.
            Glow(c, 53, -450, 34, glow.WithAlpha(150), glow.WithAlpha(0));
            Glow(c, 103, -450, 30, glow.WithAlpha(150), glow.WithAlpha(0));
            Shape(c, glow, path);
            c.Save();
            // Shrinks towards 78, -450, the point between the eyes, so the white core stays within
            // each: y -470 becomes -464, while x hardly changes.
            c.Scale(0.98f, 0.7f, 78, -450);
            Shape(c, SKColors.White.WithAlpha(210), path);
            c.Restore();
        }, outlined: false);
    }

    /// <summary>
    /// No move keys the feet or the ground, so he stays rooted and an x on the hip only leans him
    /// over them. Offsets pull the stones apart, with y up: in the die move hip and chest sink by
    /// 46 and 42 and the head rolls off to 114, -160. That move stays, so its last keys hold the
    /// whole heap. The chuchang move begins from a similar heap, with core and rune at 0, and the
    /// rune flickers by pairs of keys 0.01 apart.
    /// </summary>
    static void Move(Figure f)
    {
        // Kept first, as Moves[0] is the state the controller comes back to. The core swells twice
        // in each breath of the chest, at 0.9 and 2.6.
        f.Moves.Add(new Move("idle", 3.4f, loop: true)
            .At(0, "chest y0 0, head y0 0, jaw y0, armN y0 0, foreN 0, armF y0 0, foreF 0, core s1, hip y0")
            .At(0.9f, "core s1.16")
            .At(1.7f, "chest y9 1, head y5 3, jaw y-3, armN y6 -3, foreN 4, armF y7 3, foreF -4, core s0.96, hip y3")
            .At(2.6f, "core s1.14")
            .Face(2.5f, Faces.Shut).Face(2.66f, Faces.Calm));

        // he looks whether it has grown
        f.Moves.Add(new Move("look", 2.6f) { Idly = 3 }
            .At(0.5f, "head x-16 y12 20, jaw y0, chest 3").At(0.9f, "head x-18 y12 23, jaw y-4")
            .At(1.1f, "sprout1 x0 y0 s1").At(1.2f, "sprout1 s1.2").At(1.32f, "sprout1 s1.08").At(1.46f, "sprout1 s1.18, jaw y-8")
            .At(1.7f, "sprout1 s1.1, jaw y-2")
            .At(1.9f, "head x-16 y12 21, chest 3").At(2.2f, "sprout1 s1")
            .Face(0.96f, Faces.Shut).Face(1.08f, Faces.Calm));

        // both fists above the head, and the ground answers
        const string up = "hip y8, chest 12 y10, head -8, armN 172 x26, foreN 20, armF 150 x-10, foreF 30, core s1.5";
        // A slow lift up to 0.6, then the blow in a tenth: armN goes from 180 to 76. Wave and
        // clods are set to nothing at 0.69 and shown at 0.7, when the fists arrive, so these times
        // must move together. The keys at 0.69 also put the clods back at their start.
        f.Moves.Add(new Move("attack", 1.35f)
            .At(0.16f, "hip y-14, chest -4, armN -14, armF -10")
            .At(0.46f, up).At(0.6f, "hip y12, chest 15 y12, head -10, armN 180 x26, foreN 22, armF 157 x-10, foreF 32, core s1.6")
            .At(0.7f, "hip x25 y-34, chest -26 y0, head 14, armN 76 x40 y-40, foreN 8, armF 44 x0 y-40, foreF -6, core s0.9")
            .At(0.76f, "hip x26 y-42, chest -29 y-4, head 18, armN 72 x40 y-46, armF 40 x0 y-46")
            .At(0.84f, "hip x26 y-36, chest -26, head 14")
            .At(1.04f, "hip x24 y-34, chest -24 y0, head 12, armN 70 x36 y-40, foreN 8, armF 40 x0 y-40, foreF -6, core s1")
            .At(0.69f, "wave s0 y0, clod1 s0 x0 y0, clod2 s0 x0 y0, clod3 s0 x0 y0")
            .At(0.7f, "wave s0.5, clod1 s1 x0 y0 0, clod2 s1 x0 y0 0, clod3 s1 x0 y0 0")
            .At(0.86f, "wave sx1.1 sy1, clod1 x10 y150 160, clod2 x50 y110 -140, clod3 x-50 y90 200")
            .At(0.98f, "wave sx1.3 sy0.2").At(0.985f, "wave s0")
            .At(1.06f, "clod1 x18 y0 300 s1, clod2 x90 y0 -260 s1, clod3 x-90 y0 380 s1").At(1.07f, "clod1 s0, clod2 s0, clod3 s0")
            .Face(0.2f, Faces.Fierce).Face(1.12f, Faces.Calm));

        // The core flares to 1.7 at the blow and dips below its usual size before he steadies. The
        // small offsets left at 0.36 are taken up by the fade back to idle.
        f.Moves.Add(new Move("hit", 0.6f)
            .At(0.05f, "hip x-16 y-4, chest 9, head x-14 16, jaw y-8, armN x-8 -12, armF x14 14, core s1.7")
            .At(0.16f, "hip x-22, chest 10, head x-6 6, jaw y-4, armN x-10 -10, armF x8 10, core s1.3")
            .At(0.36f, "hip x-6, chest -3, head x3 -4, jaw y0, armN x2 4, armF x-2 -3, core s0.9")
            .Face(0, Faces.Hurt).Face(0.38f, Faces.Calm));

        // what held him together goes out, and he is a heap of stones
        f.Moves.Add(new Move("die", 1.5f) { Stays = true }
            .At(0.12f, "chest 8, head 12, core s1.8, armN -10, armF 12")
            .At(0.4f, "chest -3, head -8, core s0.3, armN 4 y0, armF -4 y0, hip y0, jaw y0")
            .At(0.4f, "rune s1").At(0.42f, "rune s0").At(0.46f, "rune s1").At(0.48f, "rune s0")
            .At(0.5f, "core s0, armN y0, armF y0, head y0, chest y0")
            .At(0.72f, "armF y-130 -20, foreF 30 y0, head y-6 -10")
            .At(0.78f, "armN y-116 16, foreN -30, armF y-122 -24")
            .At(0.86f, "hip y-44 0, chest y-40 -6, armN y-70 30, armF y-62 -40, head y-4 -14, jaw y0")
            .At(0.94f, "hip y-40, chest y-34").At(1.0f, "hip y-46 0, chest y-42 -7, head x0 y-6 -16")
            .At(1.2f, "head x90 y-160 -70, jaw x8 y-12 -24").At(1.27f, "head x104 y-146 -84").At(1.34f, "head x112 y-160 -96")
            .At(1.5f, "hip y-46 0, chest y-42 -7, head x114 y-160 -98, jaw x8 y-12 -24, armN y-70 30, foreN -30, armF y-62 -40, foreF 30, core s0")
            .Face(0, Faces.Hurt).Face(0.42f, Faces.Shut));

        // a heap of stones that gets up
        f.Moves.Add(new Move("chuchang", 1.7f)
            .At(0, "hip y-46, chest y-60 -7, head x20 y-80 -30, armN y-60 30, foreN -30, armF y-50 -40, foreF 30, core s0, rune s0")
            .At(0.3f, "rune s0").At(0.31f, "rune s1").At(0.34f, "rune s1").At(0.35f, "rune s0").At(0.38f, "rune s0").At(0.39f, "rune s1")
            .At(0.3f, "hip y-46, chest y-62 -6, head x20 y-84 -28, core s0.2").At(0.36f, "hip y-44, chest y-56 -8, core s1")
            .At(0.42f, "hip y-46, chest y-62 -6, head y-84, core s0.7")
            .At(0.8f, "hip y12, chest y16 6, head x0 y12 6, armN y14 -20, foreN 10, armF y14 24, foreF 0, core s1.7")
            .At(0.98f, "hip y4, chest y6 4, head y4 2, armN 60 x10, foreN 40, armF 60, foreF 50, core s1.4")
            .At(1.1f, "hip y-10, chest -8, head 8, armN 44 x20, foreN 70, armF 30, foreF 90, core s1.9")
            .At(1.2f, "armN 50, armF 38, foreF 80, hip y-6, chest -5")
            .At(1.3f, "armN 44 x20, foreN 70, armF 30, foreF 90, hip y-10, chest -8")
            .Face(0, Faces.Shut).Face(0.36f, Faces.Fierce).Face(1.5f, Faces.Calm));
    }
}
