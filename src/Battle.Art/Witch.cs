/*
 * Builds an animated figure from bones, drawn parts and moves, all joined by the names of the
 * bones; Make runs Bones, Paint and Move in that order on one Figure. Bones and drawings share a
 * space with the ground at y 0 and up as negative, whereas the moves count y upwards. Her light is
 * made of several parts: the spark at her hand, the orb on the staff, and the ball and ring of the
 * attack. The remaining methods draw single parts or shapes for Paint.
 */
namespace Ostra.Battle.Art;

/// <summary>Her hat has a will of its own, her staff a light; what she throws, she gathers first.</summary>
static class Witch
{
    static readonly SKColor dress = Lighter(Palette.Dusk, 0.22f), hat = Lighter(Palette.Plum, 0.14f), hair = Palette.Apricot,
        skin = Lighter(Palette.Skin, 0.35f), band = Palette.Rose, wood = Darker(Palette.Wood, 0.72f), magic = new(0x6e, 0xe6, 0xd2);

    public static Figure Make()
    {
        Figure f = new() { Source = new(1.9f, 5.2f), Head = new(0.1f, 5.2f) };
        Bones(f);
        Paint(f);
        Move(f);
        return f;
    }

    static void Bones(Figure f)
    {
        Softness tip = new(1.8f, 0.24f, 0.15f, 0.5f, 5, Most: 30), locks = new(1.9f, 0.28f, 0.45f, 0.7f, 3, Most: 30),
            hem = new(1.7f, 0.32f, 0.5f, 0.6f, 2.5f, Most: 22);
        // Has no parent, so moves key the shadow themselves: in chuchang it grows from 0.3 to 1
        // while she nears the ground.
        f.Bone("ground", "", 0, 0);
        // The feet don't hang on the hip, so they stay planted while the body leans. A move that
        // carries her off has to key them too: chuchang begins with the hip at y560 and the feet
        // at y540 and y550.
        f.Bone("footF", "", 30, -12);
        f.Bone("footN", "", -26, -10);
        // In die it sinks by 74 before she tips over. That brings the root of the hem from 160
        // down to 86 above the ground, and hem1 squashes the dress to half its height, about 80,
        // so that it still fits beneath her.
        f.Bone("hip", "", 0, -140);
        f.Bone("hem1", "hip", 0, -160, soft: hem);
        f.Bone("hem2", "hem1", 0, -96, soft: hem);
        f.Bone("chest", "hip", 0, -180);
        f.Bone("armF", "chest", 48, -268);
        f.Bone("foreF", "armF", 84, -232);
        // Follows the arm, with keys of its own on top. Hop tosses it twice, and its turns run on
        // from 0 through 360 to 720, because a return to 0 would spin it backwards. 720 looks the
        // same as 0, so the end shows no jump.
        f.Bone("spark", "foreF", 150, -262);
        f.Bone("armN", "chest", -52, -268);
        f.Bone("foreN", "armN", -92, -220);
        // Lies in the hand, so the staff turns in her grip. Turns add up along chest, armN, foreN
        // and staff: in attack they go from 15 + 128 + 26 - 124 = 45 at 0.46 s to -20 + 80 + 20 -
        // 122 = -42 at 0.56 s. The staff's own key hardly changes; chest and arm swing it over.
        f.Bone("staff", "foreN", -104, -176);
        // Hidden like ball and ring, and attack is the one move here that names them. There the
        // orb grows as the spark shrinks, and it is gone at 0.55, just before the ball appears, so
        // the eye sees a single light on its way.
        f.Bone("orb", "staff", -128, -452, hidden: true);
        f.Bone("head", "chest", 4, -302);
        f.Bone("back1", "head", -70, -400, soft: locks);
        f.Bone("back2", "back1", -92, -322, soft: locks);
        f.Bone("back3", "back2", -100, -250, soft: locks);
        f.Bone("hat1", "head", 0, -500, soft: new(3.2f, 0.4f, 0.05f, 0.3f, 1, Most: 8));
        f.Bone("hat2", "hat1", -24, -572, soft: tip);
        f.Bone("hat3", "hat2", -78, -616, soft: tip);
        f.Bone("hat4", "hat3", -132, -604, soft: tip);
        // Has no parent, so the ball flies straight whatever her body does. Attack keys it to 0 at
        // 0.555 and 0.6 at 0.56, then 1 at 0.69 and 0 at 0.695: with 5 ms between them it appears
        // and vanishes at once.
        f.Bone("ball", "", 130, -420, hidden: true);
        f.Bone("ring", "", 130, -420, hidden: true);
    }

    /// <summary>
    /// Parts go in from back to front: back hair, feet and far arm, then dress, body and head, then
    /// the staff with the near arm over it. Swapping two calls changes what covers what.
    /// </summary>
    static void Paint(Figure f)
    {
        f.Draw("shadow", "ground", c => Shadow(c, 0, 230), outlined: false);
        f.Draw("hairBack", "back1 back2 back3", c =>
        {
            const string shape = "M-40 -470 C-110 -470 -118 -390 -112 -340 C-106 -300 -134 -280 -126 -236 C-112 -250 -104 -250 -98 -244 C-98 -222 -84 -204 -64 -200 C-66 -216 -60 -226 -50 -232 C-40 -216 -22 -212 -8 -216 C-18 -240 -10 -300 0 -340 L10 -460 Z";
            Form(c, Darker(hair, 0.84f), shape, 11);
            Within(c, shape, () => Stroke(c, Darker(hair, 0.62f), 5, "M-70 -420 C-90 -340 -92 -290 -104 -250 M-44 -400 C-60 -320 -50 -260 -62 -212"));
        });
        f.Draw("feet", "footF", c => Shoe(c, 32, Darker(Palette.Rose, 0.7f)));
        f.Draw("feet", "footN", c => Shoe(c, -26, Darker(Palette.Rose, 0.84f)));

        f.Draw("armF", "armF foreF", c => Form(c, Darker(dress, 0.76f), "M34 -284 C62 -286 92 -264 106 -242 L122 -256 C130 -234 116 -198 88 -190 C70 -204 40 -236 34 -284 Z", 8));
        f.Draw("armF", "foreF", c => Form(c, Darker(skin, 0.94f), "M98 -226 C104 -246 142 -252 148 -236 C150 -220 132 -206 116 -208 C104 -208 96 -214 98 -226 Z", 6));

        f.Draw("dress", "hem1 hem2", c =>
        {
            const string shape = "M-48 -192 C-18 -184 26 -184 50 -192 C70 -140 92 -90 104 -40 C84 -24 66 -40 44 -26 C22 -12 4 -32 -18 -20 C-42 -8 -58 -34 -100 -34 C-92 -90 -70 -140 -48 -192 Z";
            Form(c, dress, shape, 12);
            Within(c, shape, () =>
            {
                Stroke(c, Darker(dress, 0.6f), 6, "M-26 -170 C-40 -120 -52 -80 -58 -40 M8 -170 C8 -120 10 -80 8 -30 M34 -170 C48 -120 60 -90 66 -40");
                Stroke(c, band, 12, "M-104 -52 C-58 -52 -42 -26 -18 -38 C4 -50 22 -30 44 -44 C66 -58 84 -42 108 -58");
                (float X, float Y)[] stars = [(-34, -96), (30, -110), (60, -76), (-70, -76), (-4, -72)];
                foreach ((float x, float y) in stars) Star(c, Lighter(magic, 0.4f), x, y, 7);
            });
        });
        f.Draw("body", "chest", c =>
        {
            const string body = "M-60 -262 C-56 -296 -28 -306 2 -306 C32 -306 58 -296 62 -260 C62 -226 56 -200 52 -180 C26 -170 -26 -170 -50 -180 C-58 -200 -64 -230 -60 -262 Z";
            Form(c, dress, body, 10);
            // A shade under the head: the oval is centred on the top edge of the body, so the clip
            // leaves just its lower half.
            Within(c, body, () => c.DrawOval(8, -306, 74, 30, Fill(Palette.Plum.WithAlpha(120))));
            // The belt lies over the joint, where body and dress overlap between about -192 and
            // -170, and hides it when she bends.
            Form(c, band, "M-54 -194 C-24 -182 28 -182 56 -194 L54 -170 C28 -160 -24 -160 -52 -170 Z", 5);
            Form(c, Palette.Cream, "M-46 -300 C-20 -270 34 -270 56 -298 C60 -282 44 -258 30 -252 L8 -264 L-14 -252 C-32 -258 -48 -280 -46 -300 Z", 5);
            Form(c, magic, "M8 -274 L20 -258 L8 -240 L-4 -258 Z", 4);
        });

        // Head, face, fringe, cone and brim keep this order: the hair falls over the face, and the
        // brim covers the foot of the cone. The brim hangs on the head, so it keeps still while
        // the cone sways.
        f.Draw("head", "head", Head);
        Faces.Add(f, "head", 62, -380, Darker(hair, 0.66f), skin, 50, lashes: true);
        f.Draw("fringe", "head", Fringe);
        f.Draw("hat", "hat1 hat2 hat3 hat4", Cone);
        f.Draw("hat", "head", Brim);

        f.Draw("spark", "spark", c =>
        {
            Glow(c, 150, -270, 46, magic.WithAlpha(190), magic.WithAlpha(70), magic.WithAlpha(0));
            Form(c, Lighter(magic, 0.2f), "M150 -318 C158 -296 180 -288 176 -266 C174 -250 162 -244 150 -244 C138 -244 126 -252 126 -266 C126 -282 146 -292 150 -318 Z", 6);
            Shape(c, SKColors.White, "M152 -284 C156 -274 164 -270 162 -260 C160 -252 140 -252 140 -260 C140 -268 150 -272 152 -284 Z");
        }, outlined: false);

        f.Draw("staff", "staff", Staff);
        f.Draw("orb", "orb", c =>
        {
            Glow(c, -128, -452, 90, SKColors.White, magic.WithAlpha(200), magic.WithAlpha(60), magic.WithAlpha(0));
            Star(c, SKColors.White, -128, -452, 52);
        }, outlined: false);
        f.Draw("armN", "armN foreN", c => Form(c, dress, "M-38 -284 C-70 -286 -98 -256 -110 -226 L-134 -216 C-128 -186 -100 -166 -70 -170 C-64 -200 -38 -240 -38 -284 Z", 9));
        f.Draw("armN", "foreN", c =>
        {
            Stroke(c, band, 9, "M-132 -212 C-124 -188 -100 -172 -74 -174");
            Form(c, skin, "M-126 -178 C-124 -198 -84 -196 -84 -174 C-84 -156 -96 -148 -106 -148 C-120 -148 -128 -160 -126 -178 Z", 6);
        });
        f.Draw("ball", "ball", c =>
        {
            // The tail fades out to the left because the ball flies to the right; turned round, it
            // would seem to run ahead.
            Light(c, "M-120 -420 C-20 -446 60 -470 130 -474 C200 -470 200 -370 130 -366 C60 -370 -20 -394 -120 -420 Z",
                new(-120, 0), new(130, 0), magic.WithAlpha(0), magic.WithAlpha(220));
            Glow(c, 130, -420, 74, SKColors.White, SKColors.White, magic, magic.WithAlpha(0));
        }, outlined: false);
        f.Draw("ring", "ring", c =>
        {
            c.DrawCircle(130, -420, 90, Line(magic.WithAlpha(200), 12));
            c.DrawCircle(130, -420, 90, Line(SKColors.White, 5));
        }, outlined: false);
    }

    /// <summary>
    /// The path reaches 10 from its middle, so size / 10 makes size the distance to the tips: the
    /// orb's 52 scales it by 5.2. Restore keeps that scale away from what is drawn next.
    /// </summary>
    static void Star(SKCanvas c, SKColor color, float x, float y, float size)
    {
        c.Save();
        c.Translate(x, y);
        c.Scale(size / 10);
        Shape(c, color, "M0 -10 C1.5 -2.5 2.5 -1.5 10 0 C2.5 1.5 1.5 2.5 0 10 C-1.5 2.5 -2.5 1.5 -10 0 C-2.5 -1.5 -1.5 -2.5 0 -10 Z");
        c.Restore();
    }

    static void Shoe(SKCanvas c, float x, SKColor color)
    {
        c.Save();
        c.Translate(x, 0);
        Form(c, color, "M-22 -44 L20 -44 C22 -30 34 -26 46 -28 C56 -30 58 -44 52 -48 C66 -46 70 -24 60 -10 C52 0 40 0 34 0 L-22 0 C-28 -14 -22 -30 -22 -44 Z", 6);
        c.Restore();
    }

    static void Head(SKCanvas c)
    {
        const string face = "M-86 -396 C-86 -462 -44 -494 10 -494 C72 -494 110 -450 110 -392 C110 -336 70 -300 18 -300 C-42 -300 -86 -336 -86 -396 Z";
        Form(c, skin, face, 9);
        Within(c, face, () =>
        {
            c.DrawOval(20, -344, 16, 10, Fill(Palette.Rose.WithAlpha(110)));
            // Reaches x 116 where the face ends at 110; the clip cuts it there, as if the cheek
            // turned away.
            c.DrawOval(104, -344, 12, 9, Fill(Palette.Rose.WithAlpha(110)));
            c.DrawOval(20, -462, 110, 26, Fill(Palette.Plum.WithAlpha(70))); // the brim's shadow
        });
        Oval(c, Palette.Ink, 12, -340, 6, 6); // a beauty spot
    }

    static void Fringe(SKCanvas c)
    {
        const string shape = "M-98 -400 C-108 -480 -50 -506 10 -506 C70 -506 116 -472 118 -420 C114 -424 108 -434 100 -440 C100 -430 98 -424 92 -420 C84 -436 70 -446 56 -448 C56 -438 50 -428 42 -424 C28 -440 6 -446 -8 -438 C-26 -420 -28 -390 -24 -364 C-20 -334 -38 -318 -52 -300 C-56 -312 -64 -318 -74 -320 C-70 -346 -92 -360 -98 -400 Z";
        Form(c, hair, shape, 10);
        Within(c, shape, () =>
        {
            Stroke(c, Darker(hair, 0.7f), 5, "M-8 -442 C-44 -430 -56 -390 -50 -340 M40 -430 C20 -456 -20 -470 -50 -460");
            Stroke(c, Lighter(hair, 0.5f), 6, "M-78 -430 C-74 -452 -62 -464 -48 -470");
        });
    }

    static void Cone(SKCanvas c)
    {
        const string cone = "M-82 -462 C-74 -530 -64 -576 -50 -604 C-70 -612 -96 -606 -122 -580 C-136 -566 -152 -576 -146 -592 C-130 -634 -76 -656 -28 -636 C22 -612 68 -540 92 -468 C40 -490 -40 -486 -82 -462 Z";
        Form(c, hat, cone, 12);
        Within(c, cone, () =>
        {
            Stroke(c, band, 26, "M-92 -478 C-40 -508 50 -508 104 -476");
            // Runs 14 below the middle of the band, which is 26 wide, and so marks its lower edge.
            Stroke(c, Darker(band, 0.75f), 4, "M-92 -464 C-40 -494 50 -494 104 -462");
            Stroke(c, Darker(hat, 0.55f), 5, "M-46 -600 C-34 -590 -24 -586 -10 -588 M-40 -560 C-20 -550 10 -550 30 -560");
            Star(c, Lighter(magic, 0.5f), 8, -566, 12);
            Star(c, Lighter(magic, 0.5f), -30, -534, 8);
        });
        Form(c, Palette.Steel, "M24 -514 L56 -512 L56 -482 L24 -484 Z", 5);
        Shape(c, band, "M33 -505 L47 -504 L47 -491 L33 -492 Z");
    }

    static void Brim(SKCanvas c) => Form(c, hat, "M-166 -436 C-160 -486 -60 -492 20 -490 C110 -488 196 -466 200 -420 C150 -452 80 -462 10 -460 C-60 -458 -120 -450 -166 -436 Z", 8);

    static void Staff(SKCanvas c)
    {
        Stroke(c, Darker(wood, 0.8f), 16, "M-92 -20 C-104 -120 -104 -250 -118 -380");
        Stroke(c, wood, 11, "M-92 -22 C-104 -120 -104 -250 -118 -380");
        Form(c, wood, "M-110 -372 C-150 -384 -176 -420 -168 -466 C-164 -490 -146 -506 -128 -506 C-138 -496 -148 -484 -148 -462 C-148 -432 -132 -412 -104 -404 C-88 -414 -82 -436 -90 -458 C-70 -440 -68 -396 -96 -376 Z", 6);
        // Sits in the crook around (-123, -457), close to the orb's centre, so the orb seems to
        // light up out of it.
        Form(c, magic, "M-122 -484 L-102 -460 L-112 -426 L-134 -426 L-144 -460 Z", 5);
        Shape(c, SKColors.White.WithAlpha(190), "M-122 -480 L-140 -458 L-128 -456 Z");
    }

    /// <summary>
    /// In a key, a bare number turns a bone, x and y shift it, and s, sx and sy scale it; bones
    /// that don't change are left out. The calls needn't follow the clock: attack gives the body's
    /// keys up to 0.97 and then goes back to 0.555 for ball and ring. Die has Stays, so its last
    /// key, at the full 1.35, spells out the pose she is left in.
    /// </summary>
    static void Move(Figure f)
    {
        // The spark has keys at each quarter of the loop and the hip at each half, so the light
        // bobs twice to a breath. The loop comes back to the key at 0, which therefore names each
        // bone that the later keys move.
        f.Moves.Add(new Move("idle", 2.8f, loop: true)
            .At(0, "hip y0, chest 0 sy1, head 0, armN 0, armF 0, foreF 0, staff 0, spark y0 s1")
            .At(0.7f, "spark x3 y12 s1.08, head -3")
            .At(1.4f, "hip y-6, chest 2 sy1.02, head 2, armN -4, armF 7, foreF 5, staff 3, spark x0 y2 s0.95")
            .At(2.1f, "spark x-3 y14 s1.06, head 4")
            .Face(2.2f, Faces.Shut).Face(2.34f, Faces.Calm));

        // the flame hops, and her eyes go with it
        f.Moves.Add(new Move("hop", 2.1f) { Idly = 4 }
            .At(0.2f, "armF -8, foreF -6, spark y-6 s0.85").At(0.45f, "armF 14, foreF 12, spark x84 y130 0 s1.1, head 9")
            .At(0.66f, "armF 4, foreF 0, spark x46 y150, head 10").At(0.9f, "armF -10, foreF -8, spark x0 y0 360 s0.8, head -5")
            .At(1.12f, "armF 16, foreF 14, spark x120 y160 360 s1.2, head 12").At(1.36f, "spark x60 y190, head 13, armF 4")
            .At(1.66f, "armF -12, foreF -10, spark x0 y0 720 s0.8, head -6").At(1.8f, "armF 3, spark y14 s1.1").At(2.1f, "spark 720"));

        // the light grows above her, and goes where the staff points
        f.Moves.Add(new Move("attack", 1.1f)
            .At(0.3f, "hip x-14 y6, chest 12, head -10, armN 120, foreN 24, staff -120, armF 50, spark s0.2, orb s0.7 0, footN x-10")
            .At(0.46f, "hip x-20 y8, chest 15, head -12, armN 128, foreN 26, staff -124, armF 56, orb s1.15 80, spark s0")
            .At(0.49f, "orb s1.2 100").At(0.55f, "orb s0 130")
            .At(0.56f, "hip x27 y-26, chest -20, head 12, armN 80, foreN 20, staff -122, armF -30, footF x31, spark s0")
            .At(0.66f, "hip x30 y-28, chest -22, head 14, armN 76, foreN 18, staff -126, armF -34")
            .At(0.84f, "hip x22 y-16, chest -12, head 6, armN 66, foreN 10, staff -96, footF x31 y0, spark s0.3")
            .At(0.97f, "footF x14 y12")
            .At(0.555f, "ball s0 x110, ring s0 x130").At(0.56f, "ball s0.6 x110, ring s0.3 x130")
            .At(0.6f, "ball s1 x180, ring s0.7").At(0.69f, "ball s1 x640, ring s1.1 x130").At(0.695f, "ball s0 x640, ring s0 x130")
            .Face(0.1f, Faces.Fierce).Face(0.86f, Faces.Calm));

        // The blow throws her back within 0.05 s, and the rest is recovery. The near foot goes
        // back 26 to catch her, holds until 0.34 and is lifted by 10 at 0.45, so it steps home
        // instead of sliding. The pained face is there from 0, ahead of the body.
        f.Moves.Add(new Move("hit", 0.55f)
            .At(0.05f, "hip x-30 y-10, chest 20, head 18, armN -30, foreN 10, staff 20, armF 46, footF y10, spark x30 y30 s0.5")
            .At(0.14f, "hip x-42 y-8, chest 20, head 6, footN x-26, armF 30, spark x20 y40 s0.6")
            .At(0.34f, "hip x-14 y-3, chest -6, head -6, armN 6, armF -4, staff -6, footN x-26 y0, footF y0")
            .At(0.45f, "footN x-8 y10")
            .Face(0, Faces.Hurt).Face(0.36f, Faces.Calm));

        // she sinks into her dress, and the hat comes last
        f.Moves.Add(new Move("die", 1.35f) { Stays = true }
            .At(0.1f, "hip x-20 y0, chest 20, head 18, armN -30, armF 50, spark y60 s0.4")
            .At(0.3f, "hip x-6 y10, chest 8, head -4, armF 90, foreF 30, armN 10, spark y120 s0, hem1 s1")
            .At(0.62f, "hip x0 y-74, chest -4 sy0.94, head -12, armF 0, foreF 0, armN -30, staff 30, footF x26, footN x-26, hem1 sx1.25 sy0.5")
            .At(0.72f, "hip y-66, chest 0")
            .At(1.0f, "hip x104 y-70 34, chest 24 sy0.94, head 26, armN -70, foreN -10, staff 64, armF 30, footF x104, footN x60, ground sx1.35 x20")
            .At(1.1f, "hip y-64 30, head 20").At(1.2f, "hip y-72 35, head 27")
            .At(1.35f, "hip x104 y-70 34, chest 24 sy0.94, head 25, armN -70, foreN -10, staff 64, armF 30, footF x104, footN x60, ground sx1.35 x20, spark s0, hem1 sx1.15 sy0.75")
            .Face(0, Faces.Hurt).Face(0.62f, Faces.Shut));

        // she comes down slowly on nothing at all
        f.Moves.Add(new Move("chuchang", 1.5f)
            .At(0, "hip y560 8, footF y540 -30, footN y550 -36, armF 10, foreF 0, armN -30, head -8, ground s0.3, spark s1.2")
            .At(0.75f, "hip y90 -4, footF y84 -24, footN y96 -30, armF 16, foreF -6, armN -36, head -10, ground s0.75")
            .At(0.98f, "hip y0 0, footF y0 0, footN y0 0, ground s1, armF 10, armN -10")
            .At(1.08f, "hip y-22, chest -6, head -6, armF 6, ground s1.06")
            .At(1.24f, "hip y4, chest 3, head 7, armF 4, foreF 0, spark y26 s1.4").At(1.36f, "spark y10 s0.9")
            .Face(0, Faces.Shut).Face(0.98f, Faces.Calm));
    }
}
