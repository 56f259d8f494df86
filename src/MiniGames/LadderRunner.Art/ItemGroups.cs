namespace VelkorEnter.Art;

/// <summary>
/// The groups of things that lie on roads. Wheels roll 0.6 beside the middle with closed legs, and up to 3.1 with open ones: what lies
/// within, between and beyond makes the rider spread and close them.
/// </summary>
sealed class ItemGroups : Generator
{
    const float Inner = 0.85f, Middle = 1.85f, Outer = 2.85f;

    /// <summary>Its length, and what lies on it.</summary>
    sealed record Group(float Length, params Element[][] Things);

    static readonly Group[] all =
    [
        // 1 to 5: only good things
        new(24, Pads(Inner, 0, 20)),
        new(24, Pads(Outer, 0, 20)),
        new(26, Pads(Inner, 0, 8), Pads(Outer, 14, 22)),
        new(24, Pads(Middle, 0, 20), Coins(0, 2, 18)),
        new(28, Pads(Outer, 0, 8), Pads(Inner, 14, 26), Coins(Outer, 10, 12)),
        // 6 to 12: walls that cut a cube
        new(30, Wall(true, 2), Pads(Outer, 6, 26)),
        new(30, Wall(false, 2), Pads(Inner, 6, 26)),
        new(34, Pads(Outer, 0, 12), Wall(true, 8), Pads(Inner, 18, 30)),
        new(34, Pads(Inner, 0, 12), Wall(false, 8), Pads(Outer, 18, 30)),
        new(38, Wall(true, 2), Pads(Outer, 2, 10), Wall(false, 18), Pads(Inner, 18, 34)),
        new(32, Wall(true, 4), Wall(true, 12), Pads(Outer, 2, 28)),
        new(32, Wall(false, 4), Wall(false, 12), Pads(Inner, 2, 28)),
        // 13 to 17: embers that wear the legs down
        new(30, Embers(Inner, 0, 10), Pads(Outer, 0, 26)),
        new(30, Embers(Outer, 0, 10), Pads(Inner, 0, 26)),
        new(36, Embers(Inner, 0, 8), Pads(Outer, 0, 10), Embers(Outer, 18, 26), Pads(Inner, 18, 34)),
        new(32, Embers(Middle, 4, 10), Pads(Inner, 0, 28)),
        new(34, Embers(Inner, 0, 6), Wall(true, 12), Pads(Outer, 0, 30)),
        // 18 to 25: saws
        new(30, Saw(0, 6), Pads(Outer, 4, 26)),
        new(30, Saws(Outer, 6), Pads(Inner, 4, 26)),
        new(38, Saw(0, 4), Pads(Outer, 0, 12), Saws(Outer, 22), Pads(Inner, 18, 34)),
        new(34, Saw(0, 4), Saw(0, 14), Pads(Outer, 0, 30)),
        new(34, Saws(Outer, 4), Saws(Outer, 14), Pads(Inner, 0, 30)),
        new(36, Wall(true, 3), Saw(0, 14), Pads(Outer, 2, 32)),
        new(36, Wall(false, 3), Saws(Outer, 14), Pads(Inner, 2, 32)),
        new(38, Saws(Outer, 4), Pads(Inner, 0, 14), Wall(true, 24), Pads(Outer, 22, 34)),
        // 26 to 28: rows of coins, which may come at any time
        new(22, Coins(Inner, 0, 18)),
        new(22, Coins(Outer, 0, 18)),
        new(26, Coins(Inner, 0, 6), Coins(Middle, 9, 12), Coins(Outer, 15, 21)),
        // 29 to 34: coins that tempt
        new(34, Pads(Inner, 0, 30), Coins(Outer, 6, 18)),
        new(34, Pads(Outer, 0, 30), Coins(Inner, 6, 18)),
        new(36, Wall(true, 10), Coins(Outer, 4, 16), Pads(Middle, 18, 34)),
        new(36, Saw(0, 12), Coins(Middle, 4, 18), Pads(Middle, 4, 30)),
        new(34, Embers(Inner, 0, 12), Coins(Middle, 2, 12), Pads(Outer, 14, 30)),
        new(38, Wall(false, 6), Coins(Inner, 2, 12), Pads(Inner, 14, 34)),
        // 35 to 40: quick changes, for those who have learnt
        new(44, Wall(true, 2), Wall(false, 16), Wall(true, 30), Pads(Outer, 0, 8), Pads(Inner, 13, 21), Pads(Outer, 27, 40)),
        new(44, Saw(0, 2), Wall(false, 16), Saw(0, 30), Pads(Outer, 0, 8), Pads(Inner, 13, 21), Pads(Outer, 27, 40)),
        new(44, Saws(Outer, 2), Saw(0, 18), Saws(Outer, 34), Pads(Inner, 0, 8), Pads(Outer, 13, 24), Pads(Inner, 30, 42)),
        new(42, Embers(Outer, 0, 8), Saw(0, 18), Pads(Inner, 0, 10), Pads(Outer, 14, 38)),
        new(42, Embers(Inner, 0, 8), Saws(Outer, 20), Pads(Outer, 0, 10), Pads(Inner, 16, 38)),
        new(46, Wall(true, 4), Saws(Outer, 20), Saw(0, 36), Pads(Outer, 0, 10), Pads(Inner, 15, 26), Pads(Outer, 32, 44)),
    ];

    public static float LengthOf(int group) => all[group - 1].Length;

    public override void Run(GeneratorOutput output)
    {
        Element items = new("object");
        for (int i = 0; i < all.Length; i++)
        {
            Element group = new("object", ("name", $"ItemGroup_{i + 1:000}"), ("active", false)) { new Element("QuenlarItem") };
            foreach (Element[] things in all[i].Things) group.Add(things);
            group.Add(Kit.Object("finalPoint", new(0, 0, all[i].Length)));
            items.Add(group);
        }
        output.Markup(Kit.Folder + "Items.xml", items);
    }

    // Long things are rows of short ones: each finds its own place on a bend.

    static Element[] Both(string thing, float aside, float from, float to, float step)
    {
        List<Element> row = [];
        for (float z = from; z < to + 0.01f; z += step)
            foreach (int side in (ReadOnlySpan<int>)[-1, 1]) row.Add(Kit.Thing(thing, new(side * aside, 0, z)));
        return [.. row];
    }

    static Element[] Pads(float aside, float from, float to) => Both("Pad", aside, from + 1, to - 1, 2);
    static Element[] Embers(float aside, float from, float to) => Both("Ember", aside, from + 1, to - 1, 2);

    /// <summary>One in the middle, or one on each side, changing.</summary>
    static Element[] Coins(float aside, float from, float to)
    {
        List<Element> row = [];
        for (float z = from; z < to + 0.01f; z += 3) row.Add(Kit.Thing("Coin", new(row.Count % 2 == 0 ? aside : -aside, 0, z)));
        return [.. row];
    }

    /// <param name="inside">Wide legs pass over it; else it stands outside, and closed ones pass between.</param>
    static Element[] Wall(bool inside, float z) => inside ? [Kit.Thing("WallInside", new(0, 0, z))]
        : [Kit.Thing("WallOutside", new(-2.75f, 0, z)), Kit.Thing("WallOutside", new(2.75f, 0, z))];

    static Element[] Saw(float aside, float z) => [Kit.Thing("Saw", new(aside, 0, z))];
    static Element[] Saws(float aside, float z) => [Kit.Thing("Saw", new(-aside, 0, z)), Kit.Thing("Saw", new(aside, 0, z))];
}
