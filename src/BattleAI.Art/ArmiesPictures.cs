/*
 * Paints the sprites of the battle and hands each to the generator's output as a file name, a size
 * and a function that draws. Run goes through both camps: its local functions Figure and Frames
 * turn the poses of each fighter into numbered frames, and Wolf, Castle and Tower take the camp as
 * a flag that picks colours and horns. What the camps share, from the arrow to the ground, follows
 * once after the loop. Within a picture later shapes cover earlier ones, so the order of the calls
 * decides what stands in front.
 */
namespace BattleAI.Art;

/// <summary>What the battle of two armies is painted with. Both have the same kinds of units; the red ones have horns.</summary>
sealed class ArmiesPictures : Generator
{
    const string Folder = "armies/art/";

    public override void Run(GeneratorOutput output)
    {
        foreach (bool red in (bool[])[false, true])
        {
            string camp = red ? "red" : "blue";
            Figures.Look sword = red ? Figures.Enemy : Figures.Soldier;
            Figure("sword", sword);
            // The bow and the staff copy the camp's sword bearer and change only tool, cloth and
            // helmet, so a change to that look reaches all three fighters.
            Figure("bow", sword with
                { Tool = Tool.Bow, Cloth = Lighter(sword.Cloth, 0.25f), Helmet = red ? new(0x7a, 0x2c, 0x3c) : new(0x3a, 0x6a, 0xa8) });
            Figure("staff", sword with
                { Tool = Tool.Staff, Cloth = Darker(sword.Cloth, 0.8f), Helmet = red ? new(0x8c, 0x24, 0x4c) : new(0x4a, 0x4c, 0xc0) });
            Frames("wolf-idle", Figures.IdleSteps, (c, i) => Wolf(c, red, 0, i % 2 * 1.5f));
            // The steps divide one full turn of the phase evenly, so the step after the last would
            // be the first again and the run loops without a jump.
            Frames("wolf-run", Figures.RunSteps, (c, i) => Wolf(c, red, 1, 0, i * MathF.Tau / Figures.RunSteps));
            // Steps 2 and 3 are the leap, 10 high instead of 2; the jaws are open from step 1 on.
            // With fewer than three steps there would be no leap.
            Frames("wolf-strike", Figures.StrikeSteps, (c, i) => Wolf(c, red, 0.4f, i is 2 or 3 ? 10 : 2, 1.5f, bites: i > 0));
            Frames("wolf-cheer", Figures.CheerSteps, (c, i) => Wolf(c, red, 0, i % 3 * 5));
            output.Picture($"{Folder}{camp}-castle.png", 400, 400, c => Castle(c, red));
            output.Picture($"{Folder}{camp}-tower.png", 180, 280, c => Tower(c, red));

            void Figure(string name, Figures.Look look)
            {
                Frames(name + "-idle", Figures.IdleSteps, (c, i) => Figures.Idle(c, look, i));
                Frames(name + "-run", Figures.RunSteps, (c, i) => Figures.Run(c, look, i));
                Frames(name + "-strike", Figures.StrikeSteps, (c, i) => Figures.Strike(c, look, i));
                Frames(name + "-cheer", Figures.CheerSteps, (c, i) => Figures.Cheer(c, look, i));
            }

            void Frames(string name, int count, Action<SKCanvas, int> draw)
            {
                for (int i = 0; i < count; i++)
                {
                    // The loop has a single i for all its rounds. A drawing function that captured
                    // it and ran later would see its final value, so each round gets its own copy.
                    int step = i;
                    output.Picture($"{Folder}{camp}-{name}{i}.png", Figures.Size, Figures.Size, c => draw(c, step));
                }
            }
        }
        output.Picture(Folder + "arrow.png", 64, 16, static c => Outlined(c, 1.5f, static c =>
        {
            c.DrawLine(8, 8, 50, 8, Line(Palette.Wood, 3));
            Shape(c, Palette.Steel, "M48 3 L61 8 L48 13 Z");
            Shape(c, Palette.Cream, "M3 3 L12 8 L3 13 L8 8 Z");
        }));
        output.Picture(Folder + "spark.png", 64, 64, static c =>
        {
            Glow(c, 32, 32, 32, SKColors.White);
            c.DrawCircle(32, 32, 10, Fill(SKColors.White));
        });
        output.Picture(Folder + "shadow.png", 128, 48, static c =>
        {
            // Draws as if on a square of 128 and squeezes the height to 48: the round glow with
            // radius 62 becomes an oval about 23 high on each side of its centre.
            c.Scale(1, 48 / 128f);
            Glow(c, 64, 64, 62, Palette.Plum.WithAlpha(150));
        });
        output.Picture(Folder + "ring.png", 128, 64, static c =>
        {
            // Squeezing also thins the line: the ring is 9 thick at its left and right, but 4.5 at
            // its top and bottom.
            c.Scale(1, 0.5f);
            c.DrawCircle(64, 64, 54, Line(SKColors.White, 9));
        });
        output.Picture(Folder + "hit.png", 64, 64, static c =>
            Shape(c, SKColors.White, "M32 2 L39 22 L58 12 L46 30 L63 38 L44 41 L48 60 L32 46 L18 61 L21 42 L1 40 L18 30 L6 13 L25 22 Z"));
        output.Picture(Folder + "puff.png", 64, 64, static c => Glow(c, 32, 32, 32, SKColors.White));
        output.Picture(Folder + "bar.png", 16, 16, static c => c.Clear(SKColors.White));
        output.Text(Folder + "bar.png.xml", """<Texture><sprite pivot="0 0.5" pixelsPerUnit="16"/></Texture>"""); // one unit, from its left end
        output.Picture(Folder + "ground.png", 1200, 540, Ground);
    }

    /// <summary>A beast that a caller brings: it looks like a wolf of mist, in the colours of its camp.</summary>
    /// <param name="stride">How far its legs swing.</param>
    static void Wolf(SKCanvas c, bool red, float stride, float lift, float phase = 0.8f, bool bites = false)
    {
        SKColor fur = red ? new(0x8c, 0x5a, 0x6c) : new(0x8f, 0xb4, 0xdc), dark = Darker(fur, 0.75f);
        Outlined(c, 3.2f, c =>
        {
            // Lifts all that follows. Leg adds lift again to the height of the paws, so they stay
            // on the ground at 116 while the body rises and the legs stretch.
            c.Translate(0, -lift);
            // The body rises twice in each turn of the phase, by up to 4 at full stride. Without
            // stride it is 0, and the legs stand straight whatever the phase is.
            float bob = MathF.Abs(MathF.Sin(phase)) * 4 * stride;
            Leg(38, phase + 0.6f, dark);
            Leg(82, phase + 2.6f, dark);
            // The tail's root rises with the body while its tip sinks. Invariant matters here: bob
            // has a fraction, and in a culture with decimal commas 1.6 would be written "1,6",
            // which a path reads as two numbers.
            Stroke(c, fur, 11, FormattableString.Invariant($"M28 {84 - bob} C14 {80 - bob} 12 {66 - bob} 8 {58 + bob}"));
            // Body, collar and head are shifted by bob through the canvas, but Leg and the tail
            // have it in their own numbers. So the shift is undone before the near legs and made
            // again after them, or their hips would rise twice.
            c.Translate(0, -bob);
            Solid(c, fur, "M24 86 C22 70 50 70 70 70 C88 66 98 78 90 92 C78 104 36 104 24 86 Z", 4);
            c.Translate(0, bob);
            Leg(32, phase + 3.1f, fur);
            Leg(88, phase, fur);
            c.Translate(0, -bob);
            Stroke(c, red ? Palette.Red : Palette.Blue, 7, "M80 68 C84 78 88 84 94 86");
            if (red) Stroke(c, Palette.Bone, 5, "M92 50 C88 42 90 36 96 32");
            Solid(c, fur, "M82 62 C80 50 92 46 100 50 L118 62 C122 68 116 72 108 72 L98 80 C88 80 84 72 82 62 Z", 4);
            Shape(c, dark, "M86 54 L82 38 L96 48 Z");
            if (bites) Shape(c, SKColors.White, "M102 72 L118 66 L116 78 Z");
            c.DrawCircle(116, 62, 3.4f, Fill(Palette.Ink));
            c.DrawOval(101, 59, 2.8f, 4, Fill(red ? new(0xff, 0xe0, 0x6a) : Palette.Ink));

            // Swings the paw up to 20 to each side of the hip and raises it only while the cosine
            // is positive, which is while it moves forward. With stride 1, at = 0 puts it below
            // the hip, 9 above the ground; a quarter turn later it is 20 ahead and down.
            void Leg(float x, float at, SKColor color)
            {
                float foot = x + MathF.Sin(at) * 20 * stride, up = MathF.Max(0, MathF.Cos(at)) * 9 * stride;
                c.DrawLine(x, 90 - bob, foot, 116 + lift - up, Line(color, 9));
            }
        });
    }

    static void Castle(SKCanvas c, bool red) => Outlined(c, 5, c =>
    {
        SKColor stone = red ? new(0x7c, 0x6a, 0x72) : new(0xa8, 0xb0, 0xc4), roof = red ? Palette.Red : Palette.Blue;
        // the keep behind
        Solid(c, Darker(stone, 0.9f), "M150 150 H250 V300 H150 Z", 7);
        Battlements(140, 130, 120, Darker(stone, 0.9f));
        Shape(c, Palette.Ink, "M190 180 Q200 164 210 180 V210 H190 Z");
        c.DrawLine(200, 128, 200, 30, Line(Palette.Wood, 6));
        Solid(c, roof, "M203 32 C226 22 244 46 272 34 L268 74 C244 86 226 62 203 74 Z", 5);
        // the wall and its gate
        Solid(c, stone, "M70 250 H330 V380 H70 Z", 8);
        Battlements(62, 228, 276, stone);
        Shape(c, Palette.Ink, "M158 380 V318 Q158 276 200 276 Q242 276 242 318 V380 Z");
        Shape(c, Palette.Wood, "M168 380 V320 Q168 288 200 288 Q232 288 232 320 V380 Z");
        Stroke(c, Darker(Palette.Wood, 0.6f), 4, "M184 292 V380 M200 288 V380 M216 292 V380");
        Stroke(c, Darker(stone, 0.78f), 4, "M86 280 H116 M100 306 H132 M84 334 H112 M284 284 H314 M270 310 H300 M288 340 H318 M104 360 H140 M262 362 H296");
        // The corner towers come last and cover the ends of the wall: the left one spans 18 to
        // 102, the wall begins at 70. Their shapes are given relative to the middle x.
        foreach (float x in (float[])[60, 340])
        {
            Solid(c, Lighter(stone, 0.08f), FormattableString.Invariant($"M{x - 42} 210 H{x + 42} V384 H{x - 42} Z"), 7);
            Solid(c, roof, FormattableString.Invariant($"M{x - 54} 212 L{x} 112 L{x + 54} 212 Z"), 7);
            Shape(c, Palette.Ink, FormattableString.Invariant($"M{x - 9} 276 V254 Q{x} 240 {x + 9} 254 V276 Z"));
            if (red)
            {
                // The second horn mirrors the first at x, with the sign of each sideways offset
                // turned; change both together.
                Stroke(c, Palette.Bone, 10, FormattableString.Invariant($"M{x - 34} 206 C{x - 56} 196 {x - 54} 172 {x - 42} 158"));
                Stroke(c, Palette.Bone, 10, FormattableString.Invariant($"M{x + 34} 206 C{x + 56} 196 {x + 54} 172 {x + 42} 158"));
            }
        }

        // Teeth and gaps are equally wide, and a tooth stands at both ends: 120 gives 3 teeth and
        // 2 gaps, each 24 wide. Teeth reach 2 into the strip below, so no seam shows. A width
        // below 40 gives no teeth.
        void Battlements(float x, float y, float width, SKColor color)
        {
            int count = (int)(width / 40);
            float step = width / (count * 2 - 1);
            c.DrawRect(x, y + 18, width, 16, Fill(color));
            for (int i = 0; i < count; i++)
            {
                c.DrawRect(x + i * 2 * step, y, step, 20, Fill(color));
                c.DrawRect(x + i * 2 * step, y, step, 5, Fill(Lighter(color, 0.4f)));
            }
        }
    });

    static void Tower(SKCanvas c, bool red) => Outlined(c, 4.5f, c =>
    {
        SKColor wood = red ? new(0x8a, 0x56, 0x48) : Palette.Wood, roof = red ? Palette.Red : Palette.Blue;
        Stroke(c, Darker(wood, 0.8f), 13, "M48 264 L64 130 M132 264 L116 130");
        // The braces end on the slanted legs: at heights 230 and 178 the left leg is at about 52
        // and 58. If the legs move, these points have to follow.
        Stroke(c, Darker(wood, 0.65f), 8, "M52 230 L122 178 M128 230 L58 178");
        Solid(c, wood, "M32 94 H148 V146 H32 Z", 6);
        Stroke(c, Darker(wood, 0.7f), 4, "M60 98 V144 M90 98 V144 M120 98 V144");
        Shape(c, Darker(wood, 0.4f), "M44 62 H136 V96 H44 Z");
        Stroke(c, wood, 9, "M44 60 V98 M136 60 V98");
        Solid(c, roof, "M22 66 L90 12 L158 66 Z", 7);
        // Leaves only this drawing function; what follows are the horns of the red camp, mirrored
        // at x = 90, the middle of the roof.
        if (!red) return;
        Stroke(c, Palette.Bone, 9, "M38 62 C18 52 16 36 26 22");
        Stroke(c, Palette.Bone, 9, "M142 62 C162 52 164 36 154 22");
    });

    /// <summary>A meadow in the evening sun: dull, so that all that matters stands out. Half as large as it is shown.</summary>
    static void Ground(SKCanvas c)
    {
        Down(c, new(0, 0, 1200, 140), 0, 130, new(0x7d, 0xb6, 0xd8), new(0xe6, 0xec, 0xd8));
        foreach ((float x, float y, float s) in ((float, float, float)[])[(150, 40, 1), (420, 26, 0.7f), (760, 44, 0.9f), (1040, 30, 1.1f)])
            Cloud(c, SKColors.White.WithAlpha(170), x, y, s);
        Shape(c, new(0x9c, 0xbe, 0xa8), "M0 104 C110 66 220 74 340 98 C470 60 600 62 730 96 C860 62 1010 60 1200 100 V160 H0 Z");
        // The lower edge of these hills is hidden by the meadow, which begins at 124. Their ridge
        // never sinks below 118, so no sky shows between them.
        Shape(c, new(0x86, 0xae, 0x84), "M0 118 C160 92 300 98 460 114 C640 88 800 92 940 114 C1040 98 1130 98 1200 112 V160 H0 Z");
        Down(c, new(0, 124, 1200, 540), 120, 540, new(0x8f, 0xb0, 0x74), new(0x6f, 0x96, 0x5c));
        // The fixed seed gives the same meadow at each run. Patches and grass draw from one
        // sequence: another number of patches, or another order of the draws, also moves all the
        // grass.
        Random random = new(8);
        for (int i = 0; i < 70; i++)
        {
            float y = 140 + random.NextSingle() * 390, x = random.NextSingle() * 1200, r = 26 + random.NextSingle() * 60;
            SKColor patch = i % 2 == 0 ? new(0xb4, 0xc4, 0x86, 36) : new(0x5a, 0x82, 0x54, 36);
            c.DrawOval(x, y, r, r * 0.26f, Fill(patch));
        }
        // the way between the castles, trodden bare
        Stroke(c, new SKColor(0xc2, 0xac, 0x80).WithAlpha(90), 58, "M60 318 C300 298 420 340 600 318 C780 296 920 340 1140 318");
        Stroke(c, new SKColor(0xd0, 0xba, 0x8c).WithAlpha(90), 34, "M60 318 C300 298 420 340 600 318 C780 296 920 340 1140 318");
        for (int i = 0; i < 260; i++)
        {
            // Grass grows longer towards the lower edge, which looks nearer: about 4.3 at the top
            // of the meadow and 7.9 at the bottom. It is drawn after the way, so some stands on
            // it.
            float y = 142 + random.NextSingle() * 390, x = random.NextSingle() * 1200, high = 3 + y / 540 * 5;
            SKColor blade = i % 3 == 0 ? new(0xa6, 0xc4, 0x7c, 150) : new(0x56, 0x80, 0x50, 150);
            c.DrawLine(x, y, x - 2, y - high, Line(blade, 1.4f));
            c.DrawLine(x + 2, y, x + 4, y - high * 0.9f, Line(blade, 1.4f));
        }
    }
}
