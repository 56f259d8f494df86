/*
 * Builds the game's meshes from simple solids and writes them as XML under mesh/, next to the
 * riders, which Cast writes itself. Run calls Things for what lies on the road, Islands for the
 * scenery, and Stick once per row of the sticks table; their models end in the local function
 * Save, which turns a name into a path. The groups share nothing but constant tones, so their
 * order is free. In the models y points up and z points ahead, so a rider comes from the side of
 * negative z. RunnerParts refers to the cube, wheel and seat meshes by name, so those names must
 * stay in step.
 */
namespace VelkorEnter.Art;

/// <summary>What lies on the road and below it, the rider's stick, and the riders themselves.</summary>
sealed class RunnerModels : Generator
{
    /// <summary>
    /// Kit.Tone makes the Color that the model calls take out of an SKColor. The sticks table keeps
    /// raw SKColor values, which Stick converts when it builds a skin.
    /// </summary>
    static readonly Color grass = Kit.Tone(new(0x7c, 0xc9, 0x4a)), meadow = Kit.Tone(new(0x9a, 0xd9, 0x5c)),
        rock = Kit.Tone(new(0xb5, 0x8a, 0x74)),
        deep = Kit.Tone(new(0x8a, 0x68, 0x78)), wood = Kit.Tone(Palette.Wood), cream = Kit.Tone(Palette.Cream), red = Kit.Tone(Palette.Red),
        gold = Kit.Tone(Palette.Gold), amber = Kit.Tone(Palette.Amber), ink = Kit.Tone(Palette.Ink), steel = Kit.Tone(Palette.Steel),
        stone = Kit.Tone(Palette.Stone), blue = Kit.Tone(Palette.Blue), green = Kit.Tone(Palette.Green), white = Kit.Tone(SKColors.White);

    /// <summary>
    /// RunnerParts loops up to this count, so a new row in the table brings both the meshes and the
    /// templates of one more stick.
    /// </summary>
    public static int Sticks => sticks.Length;
    /// <summary>
    /// Index into sticks, counted from 0, so it means the third row. Moving rows about gives the
    /// head to another skin.
    /// </summary>
    const int Alone = 2;

    /// <summary>Two tones for the cubes of each stick, and one for its wheels.</summary>
    static readonly (SKColor Light, SKColor Dark, SKColor Wheel)[] sticks =
    [
        (Palette.Gold, Palette.Amber, Palette.Red),
        (new(0x5a, 0xc8, 0xf5), Palette.Blue, Palette.Cream),
        (new(0xc4, 0x8a, 0xf0), new(0x8a, 0x54, 0xd0), Palette.Gold),
        (Palette.Wood, Palette.Earth, Palette.Steel),
        (new(0xf5, 0x9a, 0xb8), Palette.Rose, Palette.Plum),
        (new(0x9a, 0xe0, 0x6a), Palette.Green, Palette.Ink),
    ];

    public override void Run(GeneratorOutput output)
    {
        // The index becomes part of the file name, from rider0 up to one below RiderCount.
        for (int i = 0; i < Cast.RiderCount; i++) Cast.Rider(i).Write(output, $"{Kit.Folder}rider{i}", Cast.RiderMoves);
        Things();
        Islands();
        for (int i = 0; i < sticks.Length; i++) Stick(i);

        // The name is the whole identity of a mesh: two models saved under the same name would go
        // to the same path.
        void Save(string name, Model model) => output.Markup($"{Kit.Folder}mesh/{name}.xml", model.ToElement());

        void Things()
        {
            Color leaf = Kit.Tone(new(0x4f, 0xd8, 0x6a)), glow = Kit.Tone(new(0xd8, 0xff, 0xc8));
            // A box is given by its middle and its full size, so this plate fills the heights 0 to
            // 0.1. The arrows are laid at 0.11, a little above its top, to stay visible.
            Model pad = new Model().Box(new(0, 0.05f, 0), new(0.94f, 0.1f, 1.9f), leaf);
            foreach (float z in (ReadOnlySpan<float>)[-0.5f, 0.4f]) // arrows that point ahead
                foreach (int side in (ReadOnlySpan<int>)[-1, 1])
                    pad.Bar(new(side * 0.3f, 0.11f, z - 0.22f), new(0, 0.11f, z + 0.12f), 0.08f, glow, 0.05f);
            Save("pad", pad);

            Color hot = Kit.Tone(new(0xff, 0x7a, 0x2e)), coal = Kit.Tone(new(0x5a, 0x30, 0x38));
            Model ember = new Model().Box(new(0, 0.05f, 0), new(0.94f, 0.1f, 1.9f), coal);
            // The seed is a constant and the loop draws one number per ball, so the pattern stays
            // put between runs. Another draw in the loop would shift the balls after it.
            RandomSource random = new(5);
            for (int n = 0; n < 7; n++)
                ember.Ball(new(random.Range(-0.35f, 0.35f), 0.12f, -0.75f + n * 0.25f), new(0.13f, 0.12f, 0.13f), n % 2 == 0 ? hot : gold,
                    8);
            Save("ember", ember);

            // The pairs of a rod are radius and distance along its axis; starting and ending at
            // radius 0 closes both faces. This one runs from -0.08 to 0.08, so the coin turns
            // about its own middle, and the amber core runs from -0.1 to 0.1 to stand out by 0.02
            // on either side.
            Model coin = new Model().Rod(new(0, 0, -0.08f), Vector3.UnitZ, gold, 22, (0, 0), (0.42f, 0), (0.46f, 0.03f), (0.46f, 0.13f),
                (0.42f, 0.16f), (0, 0.16f))
                .Rod(new(0, 0, -0.1f), Vector3.UnitZ, amber, 22, (0, 0), (0.26f, 0), (0.26f, 0.2f), (0, 0.2f));
            Save("coin", coin);

            Save("wallInside", Wall(3));
            Save("wallOutside", Wall(2));

            // its flat side towards who comes
            Model saw = new Model()
                .Rod(new(0, 0, -0.05f), Vector3.UnitZ, steel, 28, (0, 0), (0.78f, 0), (0.78f, 0.1f), (0, 0.1f))
                .Rod(new(0, 0, -0.12f), Vector3.UnitZ, red, 16, (0, 0), (0.4f, 0), (0.4f, 0.24f), (0, 0.24f))
                .Rod(new(0, 0, -0.15f), Vector3.UnitZ, cream, 12, (0, 0), (0.14f, 0), (0.14f, 0.3f), (0, 0.3f));
            // Twelve teeth, 30 degrees apart. One starts at radius 0.72, inside the blade's 0.78
            // so that no gap shows, and ends at 1.06 but 0.6 of a step further round, which slants
            // it. The first goes from (0.72, 0) to about (1.01, 0.33), 18 degrees on.
            for (int n = 0; n < 12; n++)
            {
                (float sin, float cos) = MathF.SinCos(n * MathF.Tau / 12);
                (float next, float ahead) = MathF.SinCos((n + 0.6f) * MathF.Tau / 12);
                saw.Bar(new(cos * 0.72f, sin * 0.72f, 0), new(ahead * 1.06f, next * 1.06f, 0), 0.17f, steel, 0.045f, pointed: true);
            }
            Save("saw", saw);
            // The dark strip reaches from 0.02 to 0.06 and the red plate ends at 0.04, so the
            // strip shows on top instead of lying in the same plane.
            Save("slot", new Model().Box(new(0, 0.02f, 0), new(2, 0.04f, 0.9f), red).Box(new(0, 0.04f, 0), new(1.8f, 0.04f, 0.3f), ink));

            Save("tie", new Model().Box(new(0, -0.48f, 0), new(4.6f, 0.14f, 0.55f), wood));

            Model gate = new();
            foreach (int side in (ReadOnlySpan<int>)[-1, 1])
            {
                gate.Rod(new(side * 5.2f, -2, 0), Vector3.UnitY, cream, 12, (0.35f, 0), (0.35f, 9));
                // Bands 0.9 high at steps of 1.8 leave equal stripes of cream between them. Their
                // radius is 0.02 more than the post's, without which the two surfaces would
                // coincide.
                for (int n = 0; n < 4; n++) gate.Rod(new(side * 5.2f, n * 1.8f - 0.4f, 0), Vector3.UnitY, red, 12, (0.37f, 0),
                    (0.37f, 0.9f));
                gate.Ball(new(side * 5.2f, 7.4f, 0), new(0.6f), gold, 14);
                gate.Box(new(side * 4.5f, -0.5f, 0), new(1.6f, 0.4f, 0.8f), cream);
                gate.Bar(new(side * 5.2f, 6.6f, 0), new(side * 7.4f, 5.9f, 0), 0.7f, side < 0 ? blue : red, 0.04f, pointed: true);
            }
            Save("gate", gate);
        }

        // Builds a wall of the given width with a row of spikes towards the comer. The spikes
        // start at z -0.4, within the body that ends at -0.45, so they look rooted in it.
        static Model Wall(float wide)
        {
            Model wall = new Model().Box(new(0, 0.26f, 0), new(wide, 0.52f, 0.9f), red).Box(new(0, 0.56f, 0), new(wide + 0.08f, 0.1f, 1),
                cream);
            // About one spike for every half unit, rounded down: 6 for a width of 3, 4 for a width
            // of 2. They sit in the middle of equal shares, for width 2 at -0.75, -0.25, 0.25 and
            // 0.75. A width below 0.5 would give none.
            int count = (int)(wide / 0.5f);
            for (int n = 0; n < count; n++)
                wall.Bar(new((n + 0.5f) * wide / count - wide / 2, 0.3f, -0.4f), new((n + 0.5f) * wide / count - wide / 2, 0.42f, -0.95f),
                    0.16f, steel,
                    pointed: true);
            return wall;
        }

        void Islands()
        {
            // Makes a floating island whose ground is near height 0 and whose tip hangs at
            // -deepness. The lower rings scale with deepness but those from -0.9 up are fixed, so
            // deepness must stay above 4.5 for the heights to keep rising: at 7 the ring before
            // them lies at -1.4. Callers add trees and houses to the returned model before saving
            // it.
            Model Island(uint seed, float wide, float deepness)
            {
                RandomSource random = new(seed);
                Model island = new Model().Loft(default, deep, 11, new(-deepness, 0, 0),
                    new(-deepness * 0.8f, wide * 0.16f, wide * 0.14f, wide * 0.08f),
                    new(-deepness * 0.5f, wide * 0.45f, wide * 0.4f, 0, wide * 0.05f, rock),
                        new(-deepness * 0.2f, wide * 0.82f, wide * 0.74f),
                    new(-0.9f, wide, wide * 0.9f, Color: grass), new(-0.25f, wide * 1.04f, wide * 0.94f),
                        new(0, wide * 0.9f, wide * 0.82f, Color: meadow),
                    new(0.3f, wide * 0.4f, wide * 0.35f), new(0.34f, 0, 0));
                // Five lumps are strewn at 0.4 to 0.75 of the width, inside the rim at 0.9. The
                // first two are stone, the others grass. Angle, distance and size are drawn in
                // this order, so swapping the draws changes the islands.
                for (int n = 0; n < 5; n++)
                {
                    float angle = random.Value * MathF.Tau, far = wide * random.Range(0.4f, 0.75f);
                    island.Ball(new(MathF.Cos(angle) * far, 0.1f, MathF.Sin(angle) * far * 0.9f),
                        new Vector3(0.5f, 0.4f, 0.5f) * random.Range(0.8f, 1.5f), n < 2 ? stone : grass, 8);
                }
                return island;
            }

            // Adds a tree to the given model, with its foot at height 0, a little inside the domed
            // ground. The pointed kind stacks three cones, 0.9 apart but 1.5 high, so they overlap
            // and the top comes to 4.3 times size; the round kind sinks the end of its trunk into
            // the larger ball.
            void Tree(Model to, float x, float z, float size, bool pointed = false)
            {
                to.Rod(new(x, 0, z), Vector3.UnitY, wood, 7, (0.22f * size, 0), (0.15f * size, 1.6f * size));
                if (pointed)
                    for (int n = 0; n < 3; n++)
                        to.Turned(new(x, (1 + n * 0.9f) * size, z), Kit.Tone(Mix(new SKColor(0x3f, 0x9a, 0x5a), Palette.Green, n * 0.3f)),
                            9, ((1.15f - n * 0.27f) * size, 0), (0, 1.5f * size));
                else
                {
                    to.Ball(new(x, 2.3f * size, z), new Vector3(1.15f, 1.05f, 1.15f) * size, green, 10);
                    to.Ball(new(x - 0.5f * size, 2.9f * size, z + 0.2f), new Vector3(0.75f, 0.7f, 0.75f) * size, meadow, 9);
                }
            }

            // Adds a house of fixed size. Door and window are thin boxes set across the front wall
            // at z - 0.9, so they stand out by 0.04, and the roof starts at 1.75, just under the
            // wall's top at 1.8, to leave no slit.
            void House(Model to, float x, float z, Color roof)
            {
                to.Box(new(x, 0.9f, z), new(2, 1.8f, 1.8f), cream).Box(new(x, 0.55f, z - 0.91f), new(0.5f, 1.1f, 0.06f), wood)
                    .Box(new(x + 0.62f, 1.1f, z - 0.91f), new(0.4f, 0.4f, 0.06f), blue);
                to.Turned(new(x, 1.75f, z), roof, 4, (1.75f, 0), (0, 1.5f));
                to.Box(new(x + 0.6f, 2.7f, z + 0.2f), new(0.3f, 0.9f, 0.3f), stone);
            }

            Model woods = Island(1, 7, 9);
            foreach ((float x, float z, float size, bool pointed) in ((float, float, float, bool)[])[(-2.8f, 1, 1.3f, false),
                (0.4f, 2.6f, 1.5f, true), (2.6f, 0.4f, 1.2f, true),
                (-0.6f, -2, 1, false), (3.4f, -2.6f, 0.9f, true), (-4.4f, -1.8f, 0.9f, true)]) Tree(woods, x, z, size, pointed);
            Save("islandWood", woods);

            Model village = Island(2, 8, 8);
            House(village, -2.4f, 1, red);
            House(village, 1.6f, 2.4f, Kit.Tone(Palette.Apricot));
            House(village, 2.8f, -2.2f, blue);
            Tree(village, -4.4f, -1.6f, 1.1f);
            Tree(village, 5, 0.6f, 1);
            Save("islandHouse", village);

            Model cliff = Island(3, 5, 14);
            cliff.Loft(new(0.5f, 0, 0.5f), rock, 7, new(0, 2.6f, 2.2f), new(2.2f, 2, 1.9f), new(2.2f, 2, 1.9f),
                new(4.6f, 1.4f, 1.2f, Color: grass), new(5, 0.7f, 0.7f), new(5.1f, 0, 0));
            Tree(cliff, -2.6f, -1, 0.9f, true);
            Save("islandRock", cliff);

            Model pond = Island(4, 8, 7);
            // The water must lie above the island's highest point, 0.34 in the middle, or the
            // ground would cover it.
            pond.Turned(new(0.5f, 0.36f, -0.4f), Kit.Tone(Palette.Day), 18, (3.2f, 0), (0, 0.02f));
            foreach ((float x, float z) in ((float, float)[])[(-4.6f, 1.6f), (-3.6f, 3), (4.6f, 2), (3.4f, -4)]) Tree(pond, x, z, 1.05f);
            Save("islandPond", pond);

            Model mill = Island(5, 7, 9);
            // Three rings share the height 4.6: the wall ends at 1.1 and the cap starts at 1.35,
            // which gives a flat ledge under the roof.
            mill.Loft(new(0, 0, 0.6f), cream, 10, new(0, 1.7f, 1.7f), new(4.6f, 1.1f, 1.1f), new(4.6f, 1.35f, 1.35f, Color: red),
                new(4.6f, 1.35f, 1.35f), new(6.1f, 0, 0));
            Tree(mill, -4, -1, 1);
            Tree(mill, 3.6f, -1.6f, 0.8f, true);
            House(mill, 4, 1.6f, Kit.Tone(Palette.Apricot));
            Save("islandMill", mill);
            // The sails are a mesh apart from the mill, with the hub at the origin, so they can be
            // placed and turned on their own.
            Model sails = new Model().Ball(default, new(0.3f), wood, 8);
            for (int n = 0; n < 4; n++)
            {
                (float sin, float cos) = MathF.SinCos(n * MathF.Tau / 4 + 0.4f);
                sails.Bar(default, new(cos * 3.4f, sin * 3.4f, 0), 0.08f, wood);
                // The cloth runs beside its arm from 1 to 3.3 along it. Adding (-sin, cos) times
                // 0.35 moves both ends at a right angle to the arm, by the same amount for all
                // four.
                sails.Bar(new(cos * 1 - sin * 0.35f, sin * 1 + cos * 0.35f, 0), new(cos * 3.3f - sin * 0.35f, sin * 3.3f + cos * 0.35f, 0),
                    0.04f, white, 0.38f);
            }
            Save("sails", sails);

            Model cloud = new();
            Color shade = Kit.Tone(new(0xd9, 0xe2, 0xf8));
            // The height picks the tone: the four balls below -0.3 get the shade and make a darker
            // underside, the three above it are white.
            foreach ((Vector3 at, float size) in ((Vector3, float)[])[(new(-3.4f, -0.2f, 0), 2), (new(0, 0.5f, 0.4f), 3),
                (new(3.2f, 0, -0.2f), 2.3f), (new(5.2f, -0.5f, 0.3f), 1.4f),
                (new(-5.2f, -0.6f, 0.4f), 1.3f), (new(1.2f, -0.4f, -1.8f), 1.9f), (new(-1.6f, -0.5f, -1.6f), 1.7f)])
                cloud.Ball(at, new(size, size * 0.62f, size * 0.85f), at.Y < -0.3f ? shade : white, 12);
            Save("cloud", cloud);

            Model balloon = new Model();
            SKColor[] gores = [Palette.Red, Palette.Cream, Palette.Gold, Palette.Cream];
            balloon.Loft(new(0, 3, 0), Kit.Tone(gores[0]), 16, new(-2.6f, 0.6f, 0.6f), new(-1.4f, 1.7f, 1.7f),
                new(-0.2f, 2.4f, 2.4f, Color: cream), new(0.8f, 2.5f, 2.5f),
                new(1.7f, 2.1f, 2.1f, Color: gold), new(2.5f, 1.1f, 1.1f), new(2.75f, 0, 0));
            balloon.Box(new(0, -0.9f, 0), new(0.9f, 0.7f, 0.9f), wood);
            // One rope per corner, from 0.6 below the origin, just inside the basket's top, to 0.5
            // above it, a little past the envelope's lower rim at 0.4.
            foreach ((int x, int z) in ((int, int)[])[(-1, -1), (1, -1), (-1, 1), (1, 1)])
                balloon.Bar(new(x * 0.4f, -0.6f, z * 0.4f), new(x * 0.5f, 0.5f, z * 0.5f), 0.03f, ink);
            Save("balloon", balloon);
        }

        // a stick on which nobody rides has a head of its own
        static void Driver(Model seat, Color side, Color edge, Color tyre)
        {
            // Adds the head to the seat model it is given, so it has to run before that model is
            // saved. Neighbouring pieces overlap on purpose: the neck starts at 0.2 inside the
            // cushion, which ends at 0.32, and the aerial starts at 1.75 under a crown at 1.81.
            // Eyes and mouth are on the side of positive z, so it looks ahead.
            seat.Rod(new(0, 0.2f, 0), Vector3.UnitY, edge, 14, (0.3f, 0), (0.3f, 0.3f))
                .Loft(new(0, 0.45f, 0), side, 18, new(0, 0, 0), new(0, 0.72f, 0.6f), new(0.12f, 0.86f, 0.72f), new(0.9f, 0.82f, 0.7f),
                    new(1.25f, 0.55f, 0.48f), new(1.36f, 0, 0))
                .Rod(new(0, 1.75f, 0), Vector3.UnitY, ink, 8, (0.05f, 0), (0.05f, 0.45f)).Ball(new(0, 2.28f, 0), new(0.17f), tyre, 12);
            foreach (int x in (ReadOnlySpan<int>)[-1, 1])
                seat.Rod(new(x * 0.78f, 0.98f, 0), new(x, 0, 0), edge, 14, (0.26f, 0), (0.2f, 0.2f), (0, 0.2f))
                    .Ball(new(x * 0.3f, 1.02f, 0.66f), new(0.2f, 0.24f, 0.1f), white, 12)
                    .Ball(new(x * 0.28f, 1.02f, 0.74f), new(0.09f, 0.12f, 0.06f), ink, 10);
            seat.Box(new(0, 0.66f, 0.69f), new(0.44f, 0.07f, 0.08f), ink);
        }

        // Writes the three meshes of one skin, with the row's index as suffix. RunnerParts builds
        // the same names, so suffix and prefixes can't change here alone.
        void Stick(int which)
        {
            (SKColor light, SKColor dark, SKColor wheel) = sticks[which];
            Color side = Kit.Tone(light), edge = Kit.Tone(dark), tyre = Kit.Tone(wheel);
            // hangs down from its joint, as high as a cube is
            Model cube = new Model().Box(new(0, -0.9f, 0), new(0.62f, 1.66f, 0.62f), side)
                .Box(new(0, -0.07f, 0), new(0.72f, 0.14f, 0.72f), edge).Box(new(0, -1.73f, 0), new(0.72f, 0.14f, 0.72f), edge)
                .Box(new(0, -0.9f, -0.32f), new(0.3f, 0.9f, 0.04f), edge);
            // The two end plates close the cube at 0 and at -1.8, so another one hung 1.8 lower
            // joins without a gap.
            Save("cube" + which, cube);
            // The axle is the x axis and the disc is centred on it, from -0.2 to 0.2, so one mesh
            // serves on either side. The skin's wheel colour goes on the inner disc, while the rim
            // of radius 0.7 is ink.
            Model disc = new Model().Rod(new(-0.2f, 0, 0), Vector3.UnitX, ink, 26, (0, 0), (0.56f, 0), (0.7f, 0.06f), (0.7f, 0.34f),
                (0.56f, 0.4f), (0, 0.4f))
                .Rod(new(-0.23f, 0, 0), Vector3.UnitX, tyre, 20, (0, 0), (0.46f, 0), (0.46f, 0.46f), (0, 0.46f));
            for (int n = 0; n < 5; n++)
            {
                (float sin, float cos) = MathF.SinCos(n * MathF.Tau / 5);
                // Spokes are laid on both faces at 0.24, just outside the inner disc's 0.23, and
                // end at 0.42, within its radius of 0.46.
                disc.Bar(new(-0.24f, 0, 0), new(-0.24f, sin * 0.42f, cos * 0.42f), 0.05f, edge).Bar(new(0.24f, 0, 0),
                    new(0.24f, sin * 0.42f, cos * 0.42f), 0.05f, edge);
            }
            Save("wheel" + which, disc);
            Model seat = new Model().Ball(new(0, 0.02f, 0), new(0.62f, 0.3f, 0.62f), tyre, 16).Ball(new(0, -0.1f, 0), new(0.42f), edge, 12);
            if (which == Alone) Driver(seat, side, edge, tyre);
            Save("seat" + which, seat);
        }
    }
}
