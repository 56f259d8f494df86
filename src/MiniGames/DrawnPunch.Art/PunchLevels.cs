/*
 * Turns the text plans into level files: for each plan a ground mesh, a prefab with colliders,
 * enemies, boxes and traps, and at last one list of all levels. Run wraps each plan in a Plan,
 * which answers what stands on a field and where that field lies in the world. Ground and Level
 * both read from it, so what is seen and what is stood on fit together. Ground draws only, and the
 * colliders come from Level and Floors. A plan needs an H, at least one enemy, and a digit for
 * each trap, or the run fails.
 */
namespace DovrikEnter.Art;

/// <summary>
/// The thirty levels. Each is a plan, seen from above, of fields two units wide:
/// <code>
/// .  floor       H  the hero       o  a box
/// b  bat         p  plunger        s  shield     B  the boss
/// g  gun         x  crossbow       c  cannon     those shoot at who is near, in capitals at who is anywhere
/// V  spikes and  W  a ball over an enemy with a bat          m  a hammer and  k  a cannon that aim at the nearest enemy
/// 1 to 9  the button of the first trap, of the second...
/// </code>
/// Around the first ones stand ropes that hold the hero, until he knows how far a stroke carries him. His enemies fly through.
/// </summary>
sealed class PunchLevels : Generator
{
    const string Folder = "casualgame/dovrik/";
    /// <summary>
    /// World units along a field's side; places, meshes and colliders are computed from it.
    /// </summary>
    const float Field = 2;
    /// <summary>
    /// Compared with the index from 0, so these are Level_1 to Level_3.
    /// </summary>
    const int Roped = 3; // levels

    /// <summary>
    /// The top row is the far end, with the greatest z, and a space means no floor. Rows may differ
    /// in length. The order matters: it gives the level its number, and each ten levels share a
    /// ground.
    /// </summary>
    static readonly string[][] plans =
    [
        // somebody to strike
        ["  ....  ", " ...... ", "........", "...p....", "........", "........", "...H....", " ...... ", "  ....  "],
        [" ...... ", "..p..p..", "........", "...b....", "........", "........", "...H....", " ...... "], // bats
        [" ...... ", "..b..b..", "........", "..oooo..", "........", "........", "...H....", " ...... "], // boxes
        [".g....  ", "......  ", "....b...", "........", "........", "  ......", "  ..H...", "  ...... "], // guns
        [" .V.V.. ", " ...... ", " ...... ", "........", "...1....", "........", "..2.H...", " ...... "], // spikes
        ["...s....", "........", ".s....b.", "........", "  ....  ", "  ....  ", " ..H... ", " ...... "], // shields
        ["x.   .x ", "...  ...", "........", " ..b... ", "........", "........", "...H....", "  ....  "], // crossbows
        ["  .b..  ", " .b.b.. ", " ...... ", " ..m... ", " ...... ", ".....1..", "..H.....", " ...... "], // a hammer
        ["...c....", "........", "b......b", "........", "  ....  ", "........", "...H....", "........"], // cannons
        // the boss, who needs room behind the hero
        [" ...... ", "...B....", "........", "........", "........", "...H....", "........", "........", "........", "........", "  ....  "],

        ["..b.b.b.", "........", "........", "...k....", "........", " ..1... ", " .H.... ", " ...... "], // a cannon of one's own
        [" ..W... ", " ...... ", "g......b", "........", "....1...", "........", "...H....", " ...... "], // a ball
        ["b..  ..b", "...  ...", "..oooo..", "........", "...p....", "........", "...H....", "........", " ...... "],
        [" ..s..  ", " .....  ", " .x.x.  ", " .....  ", "........", "..b..b..", "........", "...H....", " ...... "],
        ["V.V.V.V.", "........", "........", ".1.2.3.4", "........", "........", "...H....", " ...... "],
        ["..b....b..", "..........", "....g.....", "..........", "b........b", "..........", "....oo....", "..........", "....H.....", "  ......  "],
        ["p.p.p.p.", "........", "oooooooo", "........", "........", "..H.....", " ...... "],
        ["   c    ", "  ...   ", " .....  ", "b.....b ", "....... ", " .....  ", "  .H.   ", "  ...   "],
        ["........", "..m.b...", "......b.", "........", ".b.x....", "........", "........", ".1.H....", " ...... "],
        [" ...... ", "b..B...b", "........", "........", "........", "...H....", "........", "........", "........", " ...... ", " ...... "],

        ["g..  ..g", "...  ...", "...oo...", "........", "..s..s..", "........", "........", "...H....", " ...... "],
        ["  .V.   ", "  ...   ", "b.....b ", "....... ", "V.....V ", "....... ", ".1.2.3. ", "...H... ", " .....  "],
        [".b.b.b.b", "........", "b.b.b...", "........", "........", "........", "...H....", "........"],
        ["c......c", "........", "........", "..o..o..", "...bb...", "........", "........", "...H....", "  ....  "],
        ["  W..W  ", "  ....  ", "x......x", "........", "..1..2..", "........", "...H....", " ...... "],
        ["........", "s.s..s.s", "...  ...", "........", "..b..b..", "........", "........", "...H....", "  ....  "],
        ["..g..g..", "........", "..b..b..", "..k..k..", "........", "...12...", "........", "...H....", " ...... "],
        [" x.cc.x ", " ...... ", " ...... ", " .oooo. ", "........", "b......b", "........", "...H....", " ...... "],
        ["b.V..V.b", "........", ".g....g.", "...m....", "........", ".1.2.3..", "........", "...H....", "........"],
        ["........", ".B....B.", "........", "........", "........", "........", "...H....", "........", "........", "........", " ...... "],
    ];

    /// <summary>
    /// X and Z are steps in the plan, Way is the direction in the world. Rows count downwards while
    /// z grows upwards, so a step of +1 in Z goes with -UnitZ.
    /// </summary>
    static readonly (int X, int Z, Vector3 Way)[] sides =
        [(1, 0, Vector3.UnitX), (-1, 0, -Vector3.UnitX), (0, 1, -Vector3.UnitZ), (0, -1, Vector3.UnitZ)];

    /// <summary>
    /// Chosen by index / 10, so the three entries last for thirty plans; a thirty-first needs a
    /// fourth entry here.
    /// </summary>
    static readonly (SKColor Light, SKColor Dark, SKColor Edge, SKColor Below)[] grounds =
    [
        (new(0xe6, 0xd6, 0xf2), new(0xd6, 0xc2, 0xe8), Palette.Red, new(0x8c, 0x6a, 0xb0)),
        (new(0xd4, 0xec, 0xc0), new(0xc2, 0xe0, 0xac), Palette.Blue, new(0x5e, 0x92, 0x58)),
        (new(0xfb, 0xe2, 0xc0), new(0xf4, 0xd2, 0xa8), Palette.Plum, new(0xb8, 0x78, 0x4a)),
    ];

    /// <summary>
    /// Brings bytes into the range 0 to 1, so 0xe6 becomes 230 / 255, about 0.9. A factor below 1
    /// darkens.
    /// </summary>
    static Color Tone(SKColor c, float by = 1) => new(c.Red / 255f * by, c.Green / 255f * by, c.Blue / 255f * by);

    public override void Run(GeneratorOutput output)
    {
        Element all = new("object");
        for (int i = 0; i < plans.Length; i++)
        {
            string name = "Level_" + (i + 1);
            Plan plan = new(plans[i]);
            // The same test for ropes goes to Ground and to Level, so drawn ropes and the
            // colliders that hold the hero come together. Level refers to this mesh by the very
            // name used here.
            output.Markup($"{Folder}levels/{name}-ground.xml", Ground(plan, i / 10, i < Roped).ToElement());
            output.Markup($"{Folder}levels/{name}.xml", Level(plan, name, i < Roped));
            all.Add(new Element("object", ("template", $"./levels/{name}.xml"), ("name", name)));
        }
        output.Markup(Folder + "Levels.xml", all);
    }

    sealed class Plan(string[] rows)
    {
        /// <summary>
        /// Spaces at the end of a row don't count, or the level would lie off centre. If the
        /// longest row is "b.....b ", there are 7 columns and the middle one, 3, lies at x 0;
        /// counted as 8 it would lie at -1.
        /// </summary>
        public readonly int Rows = rows.Length, Columns = rows.Max(r => r.TrimEnd().Length);

        /// <summary>
        /// Whatever lies outside the plan, or beyond the end of a short row, reads as a space.
        /// Callers can therefore ask for neighbours at -1 or past the edge without checking.
        /// </summary>
        public char this[int x, int z] => z >= 0 && z < Rows && x >= 0 && x < rows[z].Length ? rows[z][x] : ' ';
        /// <summary>
        /// A sign stands on floor too, so spikes, buttons and enemies leave no hole in it.
        /// </summary>
        public bool IsFloor(int x, int z) => this[x, z] != ' ';

        /// <summary>The middle of a field; the plan's lies a little before the origin.</summary>
        public Vector3 At(int x, int z) => new((x - (Columns - 1) / 2f) * Field, 0, ((Rows - 1) / 2f - z) * Field - 2);

        /// <summary>Where the floor ends: the middle of each field's side, and the way out.</summary>
        public IEnumerable<(Vector3 Place, Vector3 Out)> Edges =>
            from z in Enumerable.Range(0, Rows)
            from x in Enumerable.Range(0, Columns)
            where IsFloor(x, z)
            from side in sides
            where !IsFloor(x + side.X, z + side.Z)
            select (At(x, z) + side.Way * (Field / 2), side.Way);

        /// <summary>
        /// Goes row by row from the far end, and from left to right within a row. Level numbers the
        /// traps in this order, so it decides which button belongs to which trap.
        /// </summary>
        public IEnumerable<(char Sign, Vector3 Place)> Signs
        {
            get
            {
                for (int z = 0; z < Rows; z++)
                    for (int x = 0; x < Columns; x++)
                        if (this[x, z] is not (' ' or '.')) yield return (this[x, z], At(x, z));
            }
        }
    }

    static Model Ground(Plan plan, int theme, bool roped)
    {
        (SKColor light, SKColor dark, SKColor edge, SKColor below) = grounds[theme];
        Model ground = new();
        // The seed comes from the plan's size, 9 * 31 + 8 = 287 for the first level, so the clouds
        // come out alike in each run and the files don't change without cause.
        RandomSource chance = new((uint)(plan.Rows * 31 + plan.Columns));
        if (roped) Ropes(ground, plan, edge);
        // Goes two fields beyond the plan on all sides, as far as the clouds reach.
        for (int z = -2; z < plan.Rows + 2; z++)
            for (int x = -2; x < plan.Columns + 2; x++)
            {
                Vector3 at = plan.At(x, z);
                if (!plan.IsFloor(x, z))
                {
                    // clouds around it, into which one falls
                    if (!sides.Any(s => plan.IsFloor(x + s.X, z + s.Z) || plan.IsFloor(x + s.X * 2, z + s.Z * 2))) continue;
                    for (int i = 0; i < 2; i++)
                    {
                        float size = chance.Range(1f, 1.35f);
                        // The middles lie between 1.35 and 1.85 below the floor's surface, so the
                        // clouds stay under the edge and don't hide the field.
                        ground.Ball(at + new Vector3(chance.Range(-0.5f, 0.5f), -1.35f - chance.Range(0, 0.5f), chance.Range(-0.5f, 0.5f)),
                            new Vector3(size * 1.1f, size * 0.8f, size), i == 0 ? Color.White : new(0.9f, 0.94f, 1), 12);
                    }
                    continue;
                }
                // The upper box spans y from -0.5 to 0, so its top is the height at which the
                // colliders of Floors end. The lower one goes on to -1.5 and is a little narrower,
                // which makes the tile jut out.
                ground.Box(at - new Vector3(0, 0.25f, 0), new(Field, 0.5f, Field), Tone((x + z) % 2 == 0 ? light : dark));
                ground.Box(at - new Vector3(0, 1, 0), new(Field * 0.96f, 1, Field * 0.96f), Tone(below));
                foreach ((int dx, int dz, Vector3 way) in sides)
                {
                    // Only sides without a neighbour get a border.
                    if (plan.IsFloor(x + dx, z + dz)) continue;
                    // Half a side long and at right angles to the way out: for the way (1, 0, 0)
                    // it is (0, 0, 1).
                    Vector3 along = new Vector3(MathF.Abs(way.Z), 0, MathF.Abs(way.X)) * (Field / 2);
                    // Two pieces per side, one coloured and one cream, give a striped border. For
                    // a side facing x the size is (0.22, 0.05, 1 + 0.22 - 0.22), so each piece is
                    // 1 long and both together fill the field's 2. The lift of 0.005 leaves its
                    // top 0.03 above the floor.
                    for (int half = -1; half <= 1; half += 2)
                        ground.Box(at + way * (Field / 2 - 0.1f) + along * (half * 0.5f) + new Vector3(0, 0.005f, 0),
                            new Vector3(0.22f, 0.05f, 0.22f) + along with { Y = 0 } - Vector3.Abs(along) / (Field / 2) * 0.22f,
                            half < 0 ? Tone(edge) : Tone(Palette.Cream));
                }
            }
        return ground;
    }

    static void Ropes(Model ground, Plan plan, SKColor color)
    {
        // Two sides meet at a corner and both would set a post there. All coordinates are whole
        // numbers here, so equal corners compare as equal.
        HashSet<Vector3> posts = [];
        foreach ((Vector3 place, Vector3 way) in plan.Edges)
        {
            // Exchanging x and z gives the direction along the side. Its sign doesn't matter, as
            // both ends are used.
            Vector3 along = new Vector3(way.Z, 0, way.X) * (Field / 2);
            // Ropes at heights 0.5, 0.95 and 1.4, the middle one cream.
            for (int i = 0; i < 3; i++)
                ground.Bar(place - along + new Vector3(0, 0.5f + i * 0.45f, 0), place + along + new Vector3(0, 0.5f + i * 0.45f, 0), 0.04f,
                    i == 1 ? Tone(Palette.Cream) : Tone(color));
            // A post stands only where the rope turns: there, the middle of a side facing the
            // other axis is 1 unit from this end, within the limit of 1.2. Along a straight run
            // the neighbours face the same way and are left out. The end is added to the set last,
            // so that only real corners are remembered.
            foreach (Vector3 end in (Vector3[])[place - along, place + along])
                if (plan.Edges.Any(e => e.Out != way && e.Out != -way && Vector3.Distance(e.Place, end) < Field * 0.6f) && posts.Add(end))
                    ground.Bar(end, end + new Vector3(0, 1.65f, 0), 0.1f, Tone(color, 0.8f));
        }
    }

    static Element Level(Plan plan, string name, bool roped)
    {
        Element floor = new("object", ("name", "ground"))
        {
            new Element("MeshRenderer", ("mesh", $"{Folder}levels/{name}-ground.xml"), ("materials", Folder + "props/soft.xml")),
        };
        floor.Add(Floors(plan));
        // A wall 6 high for each side of the edge. Shifted out by half its thickness of 0.5, it
        // begins just where the floor ends. It is 2.5 long for a field of 2, so neighbours overlap
        // and leave no gap to slip through.
        if (roped)
            floor.Add(plan.Edges.Select(edge => new Element("object", ("name", "ropes"), ("layer", "Ropes"),
                ("position", edge.Place + edge.Out * 0.25f + new Vector3(0, 3, 0)))
                {
                    new Element("BoxCollider3D", ("friction", 0f),
                        ("size", new Vector3(0.5f, 6, 0.5f) + new Vector3(MathF.Abs(edge.Out.Z), 0, MathF.Abs(edge.Out.X)) * Field)),
                }));
        (char Sign, Vector3 Place)[] signs = [.. plan.Signs];
        // Throws if the plan has no H. In the first level H is in column 3 of row 6, which gives x
        // (3 - 3.5) * 2 = -1 and z (4 - 6) * 2 - 2 = -6.
        Vector3 hero = signs.First(s => s.Sign == 'H').Place;
        // These are the signs that get a weapon in the switch below, so a new kind of enemy has to
        // be entered in both. V and W are among them because an enemy stands at the trap.
        Vector3[] foes = [.. signs.Where(s => "bpsgGxXcCBVW".Contains(s.Sign)).Select(s => s.Place)];
        Element enemies = new("object", ("name", "EnemyRoot")), things = new("object", ("name", "things"));
        // Sorted by digit and not by place, so that a plan can put its buttons anywhere. One
        // character per button allows nine at most.
        List<Vector3> buttons = [.. signs.Where(s => char.IsDigit(s.Sign)).OrderBy(s => s.Sign).Select(s => s.Place)];
        int traps = 0;
        foreach ((char sign, Vector3 place) in signs)
        {
            // The boss has to be caught first, since B in lower case would be a bat. H, boxes,
            // digits, m and k yield an empty name and thus no enemy.
            string weapon = char.ToLowerInvariant(sign) switch
            {
                'b' when sign == 'B' => "DoubleAxe", 'b' or 'v' or 'w' => "BaseBall", 'p' => "Plunger", 's' => "Shield", 'g' => "Gun",
                'x' => "CrossBow", 'c' => "Cannon", _ => "",
            };
            // Each enemy starts out facing the hero. The capitals G, X and C stay where they are;
            // B is a capital too but can move.
            if (weapon.Length > 0)
                enemies.Add(new Element("object", ("name", "enemy"), ("position", place),
                    ("rotation", new Vector3(0, Yaw(hero - place), 0)))
                    { new Element("EnemyCreate", ("EnemyWeaponType", weapon), ("IsCanMove", sign is not ('G' or 'X' or 'C'))) });
            // Found for each sign, though only hammer and cannon use it. MinBy throws on an empty
            // array of structs, hence the need for at least one enemy.
            Vector3 near = foes.MinBy(f => Vector3.Distance(f, place));
            switch (sign)
            {
                case 'o':
                    // The collider is raised by half its height of 1.5, so the crate stands on the
                    // floor and doesn't sink in.
                    things.Add(new Element("object", ("name", "box"), ("position", place))
                    {
                        new Element("MeshRenderer", ("mesh", Folder + "props/crate.xml"), ("materials", Folder + "props/inked.xml")),
                        new Element("BoxCollider3D", ("offset", new Vector3(0, 0.75f, 0)), ("size", new Vector3(1.5f)), ("friction", 0.5f)),
                        new Element("Body3D", ("mass", 2)), new Element("BoxProxy"),
                        new Element("SoundSource", ("clip", Folder + "sound/knock.wav"), ("playAtStart", false)),
                    });
                    break;
                case 'V':
                    // The holes are seen from the start, while the spikes themselves wait 0.95
                    // below them.
                    things.Add(new Element("object", ("name", "holes"), ("position", place))
                        { new Element("MeshRenderer", ("mesh", Folder + "props/holes.xml"), ("materials", Folder + "props/soft.xml")) });
                    Trap("Stab", "StabTrap", place - new Vector3(0, 0.95f, 0), 0);
                    break;
                // Hangs 6.8 above the enemy, already swung aside by the 82 degrees that Trap gives
                // it.
                case 'W': Trap("Bob", "BobTrap", place + new Vector3(0, 6.8f, 0), 0); break;
                case 'm': Trap("Hammer", "HammerTrap", place, Yaw(near - place)); break;
                case 'k': Trap("Cannon", "CannonTrap", place, Yaw(near - place)); break;
            }
        }
        return new("object")
        {
            floor, enemies, things, new Element("object", ("name", "PlayerRoot"), ("position", hero)),
        };

        // Adds a trap and its button as a pair; the counter is shared by all calls within a level,
        // so the order of calls gives the numbers. In the fifth level the left V becomes trap1
        // with the button at 1, the right V trap2 with the button at 2. With fewer digits than
        // traps the list is read past its end and throws.
        void Trap(string template, string type, Vector3 place, float yaw)
        {
            string trap = "trap" + ++traps;
            things.Add(new Element("object", ("template", $"{Folder}traps/{template}.xml"), ("name", trap), ("position", place),
                ("rotation", new Vector3(0, yaw, template == "Bob" ? 82 : 0))));
            // The reference consists of the trap's path below things and the component's type, so
            // both the object's name and its parent have to stay as they are.
            things.Add(new Element("object", ("template", Folder + "traps/Button.xml"), ("name", "button" + traps),
                ("position", buttons[traps - 1]))
                { new Element("TrapButton", ("trapProxy", $"#things/{trap} {type}")) });
        }

        // Degrees about y, 0 along +z and 90 along +x. An enemy straight ahead of the hero looks
        // back along -z and gets 180.
        static float Yaw(Vector3 way) => MathF.Atan2(way.X, way.Z) * 180 / MathF.PI;
    }

    /// <summary>Few large boxes, so that feet stumble over no seams.</summary>
    static IEnumerable<Element> Floors(Plan plan)
    {
        // Marks the fields that a box covers already, so that boxes don't overlap.
        bool[,] done = new bool[plan.Columns, plan.Rows];
        for (int z = 0; z < plan.Rows; z++)
            for (int x = 0; x < plan.Columns; x++)
            {
                if (!Free(x, z)) continue;
                // From the first free field the box grows to the right as far as it can, then down
                // while the whole width is free. The first level's 60 fields become five boxes:
                // one of 4 by 9 in the middle, then two of 1 by 7 and two of 1 by 5 at the sides.
                int right = x, down = z;
                while (Free(right + 1, z)) right++;
                while (Enumerable.Range(x, right - x + 1).All(c => Free(c, down + 1))) down++;
                for (int a = x; a <= right; a++)
                    for (int b = z; b <= down; b++) done[a, b] = true;
                // One unit thick and set half a unit down, so that the top is at y 0. The middle
                // between the two corner fields is the middle of the box.
                Vector3 size = new((right - x + 1) * Field, 1, (down - z + 1) * Field);
                yield return new Element("object", ("name", "floor"), ("layer", "Water"),
                    ("position", (plan.At(x, z) + plan.At(right, down)) / 2 - new Vector3(0, 0.5f, 0)))
                    { new Element("BoxCollider3D", ("size", size), ("friction", 0.6f)) };
            }

        // The bounds are tested before the array is read, as growing asks one field too far.
        // Negative values don't occur, because boxes grow only right and down.
        bool Free(int x, int z) => x < plan.Columns && z < plan.Rows && plan.IsFloor(x, z) && !done[x, z];
    }
}
