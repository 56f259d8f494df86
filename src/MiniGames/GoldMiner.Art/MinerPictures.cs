/*
 * Writes the pictures of the game's field: the treasures, the steps of the squirrel and the miner,
 * the scenery and the parts of the hook, with a wrap setting beside each tile. Run names and sizes
 * a picture and hands over the function that paints it. What is painted around 0,0 goes through
 * Thing, which moves the origin to the middle. Claw and Eye serve for their own pictures, for the
 * hook's sign and for Poster, so a change to their shapes shows in all three.
 */
using static Olmeth.Art.Treasures;

namespace Olmeth.Art;

/// <summary>What the gold miner is painted with.</summary>
sealed class MinerPictures : Generator
{
    const string Folder = "casualgame/olmeth/art/";

    public override void Run(GeneratorOutput output)
    {
        Thing("diamond", 50, static c => Diamond(c, 50));
        (string Size, float Radius)[] sizes = [("small", 50), ("mid", 80), ("big", 150)];
        foreach ((string size, float radius) in sizes)
        {
            Thing(size + "gold", radius, c => Gold(c, radius, 7 + (int)radius));
            Thing(size + "stone", radius, c => Stone(c, radius, 2 + (int)radius));
        }
        Thing("smallbone", 50, static c => Bone(c, 50));
        Thing("midbone", 80, static c => Ribs(c, 80));
        Thing("largebone", 70, static c => Skull(c, 70));
        Thing("tnt", 110, Dynamite);
        // The lambda holds the loop's one variable, not a copy of it, so each step comes out right
        // only if Picture paints before it returns. The same goes for the miner's two loops below.
        for (int i = 0; i < RunSteps; i++) Thing($"squirrel{i}", 108, c => Squirrel(c, i));

        for (int i = 0; i < Miner.StandSteps; i++)
            output.Picture($"{Folder}stand{i}.png", Miner.Width, Miner.Height, c => Miner.Stand(c, i));
        for (int i = 0; i < Miner.WorkSteps; i++) output.Picture($"{Folder}work{i}.png", Miner.Width, Miner.Height, c => Miner.Work(c, i));

        output.Picture(Folder + "sky.png", Scenery.Width, Scenery.SkyHeight, Scenery.Sky);
        output.Picture(Folder + "earth.png", Scenery.Width, Scenery.EarthHeight, Scenery.Earth);
        output.Picture(Folder + "grass.png", Scenery.Width, Scenery.GrassHeight, Scenery.Grass);
        // The round's middle is at x = 320, so 640 by 330 leaves room for its rim, and below for
        // clods that reach up to 21 past the radius.
        output.Picture(Folder + "pit.png", Scenery.PitRadius * 2 + 40, Scenery.PitRadius + 30, Scenery.Pit);
        // These names must match the pictures written above and below, or a setting stands beside
        // no picture.
        foreach (string tile in (string[])["sky", "earth", "grass", "rope", "dots"])
            output.Text($"{Folder}{tile}.png.xml", """<Texture wrap="Repeat"/>""");

        // The two strands lie 16 apart, half the height, so the twist runs on where the tile is
        // repeated downwards.
        output.Picture(Folder + "rope.png", 16, 32, Rope);
        output.Picture(Folder + "dots.png", 12, 40, static c => c.DrawCircle(6, 20, 6, Fill(Palette.Cream)));
        output.Picture(Folder + "claw.png", 72, 104, static c => Claw(c, 1));
        output.Picture(Folder + "eye.png", 64, 72, Eye);

        Thing("coin", 40, static c => Coin(c, 36));
        Thing("flag", 40, Flag);
        Thing("hook", 40, static c =>
        {
            // Before scaling, the eye's middle, x = 32, comes to 0. The claws then start at -68
            // and, after a step of 136, at +68, and as the second is mirrored the two hang evenly
            // about the rope's line.
            c.Scale(0.52f);
            c.Translate(-32, -76);
            Eye(c);
            c.Translate(-36, 44);
            Claw(c, 1);
            c.Translate(136, 0);
            Claw(c, -1);
        });
        Thing("gear", 44, Gear);
        Thing("sign", 70, Sign);
        Thing("glint", 32, static c => Star(c, 0, 0, 30));
        Thing("glow", 64, static c => Glow(c, 0, 0, 64, SKColors.White));
        Thing("chip", 16, static c => Shape(c, SKColors.White, "M-12 4 L-6 -11 L9 -9 L13 6 L-2 13 Z"));
        output.Poster("miner", Poster);

        void Thing(string name, float reach, Action<SKCanvas> draw)
        {
            // The cast comes before the doubling, so the size is even and the middle falls on a
            // whole pixel: a reach of 50 gives 60 to each side, 120 in all, with a margin of 10.
            int size = (int)(reach + 10) * 2;
            output.Picture($"{Folder}{name}.png", size, size, c =>
            {
                c.Translate(size / 2f, size / 2f);
                draw(c);
            });
        }
    }

    // ---- the hook ----

    static void Rope(SKCanvas c)
    {
        c.DrawRect(0, 0, 16, 32, Fill(Palette.Ink));
        c.DrawRect(3, 0, 10, 32, Fill(Darker(Palette.Bone, 0.84f)));
        Stroke(c, Darker(Palette.Bone, 0.56f), 3, "M3 12 L13 4 M3 28 L13 20");
    }

    /// <summary>The left one of two; it hangs at the upper right.</summary>
    static void Claw(SKCanvas c, int side)
    {
        c.Save();
        // With -1 the claw is mirrored about x = 0 and lies left of the origin, so callers first
        // move to where its outer edge belongs.
        c.Scale(side, 1);
        Outlined(c, 5, static c => Solid(c, Palette.Steel, "M56 8 C66 14 64 26 56 28 C30 34 24 54 34 70 L50 88 Q52 94 46 94 C18 90 4 68 10 44 C16 20 38 8 56 8 Z", 7));
        c.Restore();
    }

    static void Eye(SKCanvas c) => Outlined(c, 5, static c =>
    {
        c.DrawCircle(32, 18, 9, Line(Darker(Palette.Steel, 0.8f), 8));
        Solid(c, Darker(Palette.Steel, 0.86f), "M14 30 H50 Q58 30 56 40 L48 60 Q46 66 38 66 H26 Q18 66 16 60 L8 40 Q6 30 14 30 Z", 6);
    });

    // ---- signs ----

    internal static void Coin(SKCanvas c, float radius) => Outlined(c, 4, c =>
    {
        c.DrawCircle(0, 0, radius, Fill(Palette.Amber));
        // The face sits up and to the left of the rim, which thus shows wider at the lower right.
        // With a radius of 36 the face has 31.
        c.DrawCircle(-1, -2, radius * 0.86f, Fill(Palette.Gold));
        c.DrawCircle(0, 0, radius * 0.62f, Line(Palette.Amber, radius * 0.1f));
        Star(c, -radius * 0.1f, -radius * 0.12f, radius * 0.42f);
    });

    static void Flag(SKCanvas c) => Outlined(c, 4, static c =>
    {
        c.DrawLine(-20, -32, -20, 34, Line(Palette.Wood, 8));
        Solid(c, Palette.Green, "M-16 -32 C0 -42 14 -22 32 -32 V4 C14 14 0 -6 -16 4 Z", 5);
    });

    static void Gear(SKCanvas c) => Outlined(c, 4, static c =>
    {
        // Eight turns of 45 degrees bring the canvas back to where it was. The teeth reach in to
        // 18 and the ring covers 12 to 28, so they join.
        for (int i = 0; i < 8; i++)
        {
            c.DrawRoundRect(-8, -40, 16, 22, 4, 4, Fill(Palette.Steel));
            c.RotateDegrees(45);
        }
        c.DrawCircle(0, 0, 20, Line(Palette.Steel, 16));
    });

    /// <summary>A board on a pole, for a number.</summary>
    static void Sign(SKCanvas c) => Outlined(c, 5, static c =>
    {
        Solid(c, Darker(Palette.Wood, 0.8f), "M-8 -10 H8 V72 H-8 Z", 4);
        Solid(c, Palette.Wood, "M-58 -56 L52 -60 Q62 -58 60 -50 L58 8 Q56 14 50 14 L-54 18 Q-62 16 -62 8 L-64 -48 Q-64 -56 -58 -56 Z", 6);
        foreach (float x in (float[])[-50, 48]) c.DrawCircle(x, -20, 3.5f, Fill(Darker(Palette.Wood, 0.5f)));
    });

    /// <summary>For the home screen: the hook is about to have the best piece.</summary>
    static void Poster(SKCanvas c)
    {
        c.Save();
        // The sky, 640 high, ends at 220 here, and the earth painted after it begins at 196, so no
        // gap can show between them.
        c.Translate(-140, -420);
        Scenery.Sky(c);
        c.Restore();
        c.Save();
        c.Translate(-120, 196);
        Scenery.Earth(c);
        c.Translate(0, -32);
        Scenery.Grass(c);
        c.Restore();
        c.Save();
        c.Translate(56, -26);
        c.Scale(0.74f);
        Miner.Work(c, 3);
        c.Restore();
        // The last arguments 157, 82 and 57 are those that Run gives to big gold, the middle stone
        // and small gold (7 + 150, 2 + 80, 7 + 50); only the radii differ.
        Put(520, 356, 10, static c => Gold(c, 104, 157));
        Put(684, 268, -14, static c => Diamond(c, 54));
        Put(120, 388, 24, static c => Stone(c, 70, 82));
        Put(704, 414, 0, static c => Skull(c, 44));
        Put(302, 424, 8, static c => Gold(c, 40, 57));
        c.Save();
        // The rope starts where the scaled miner lets it out: 56 + 230 * 0.74 is 226. Move or
        // scale him and this must follow. The turn of -68 swings the rope to the right, towards
        // the big gold.
        c.Translate(226, 216);
        c.RotateDegrees(-68);
        Stroke(c, Palette.Ink, 13, "M0 0 V130");
        Stroke(c, Darker(Palette.Bone, 0.84f), 7, "M0 0 V130");
        // The steps between eye and claws are those of the hook's sign in Run; change them
        // together.
        c.Translate(-32, 116);
        Eye(c);
        c.Translate(-36, 44);
        Claw(c, 1);
        c.Translate(136, 0);
        Claw(c, -1);
        c.Restore();

        void Put(float x, float y, float turn, Action<SKCanvas> draw)
        {
            c.Save();
            c.Translate(x, y);
            // Turned after the move, so that a piece turns about its own middle.
            c.RotateDegrees(turn);
            draw(c);
            c.Restore();
        }
    }
}
