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
        new(26, Pads(Inner, 0, 24), Coins(Inner, 4, 20)),
        new(28, Pads(Outer, 0, 26), Coins(Outer, 4, 22)),
        new(34, Pads(Inner, 0, 14), Pads(Outer, 18, 32), Coins(Outer, 20, 30)),
        new(28, Pads(Middle, 0, 26), Coins(Inner, 4, 10), Coins(Outer, 14, 22)),
        new(36, Pads(Outer, 0, 16), Pads(Inner, 20, 34), Coins(Outer, 4, 14)),
        // 6 to 12: walls that cut a cube
        new(32, Wall(true, 4), Pads(Outer, 2, 30), Coins(Outer, 8, 26)),
        new(32, Wall(false, 4), Pads(Inner, 2, 30), Coins(Inner, 8, 26)),
        new(40, Pads(Outer, 0, 18), Wall(true, 10), Pads(Inner, 22, 38), Coins(Inner, 24, 36)),
        new(40, Pads(Inner, 0, 18), Wall(false, 10), Pads(Outer, 22, 38), Coins(Outer, 24, 36)),
        new(42, Wall(true, 4), Pads(Outer, 2, 16), Wall(false, 24), Pads(Inner, 20, 40), Coins(Inner, 28, 38)),
        new(36, Wall(true, 6), Wall(true, 20), Pads(Outer, 0, 34), Coins(Outer, 8, 18)),
        new(36, Wall(false, 6), Wall(false, 20), Pads(Inner, 0, 34), Coins(Inner, 8, 18)),
        // 13 to 17: embers that wear the legs down
        new(32, Embers(Inner, 2, 22), Pads(Outer, 0, 30), Coins(Outer, 6, 24)),
        new(32, Embers(Outer, 2, 22), Pads(Inner, 0, 30), Coins(Inner, 6, 24)),
        new(42, Embers(Inner, 2, 14), Pads(Outer, 0, 18), Embers(Outer, 22, 36), Pads(Inner, 22, 40)),
        new(34, Embers(Middle, 4, 26), Pads(Inner, 0, 32), Coins(Outer, 6, 26)),
        new(36, Embers(Inner, 2, 10), Wall(true, 18), Pads(Outer, 0, 34), Coins(Outer, 20, 32)),
        // 18 to 25: saws
        new(32, Saw(0, 8), Pads(Outer, 2, 30), Coins(Outer, 12, 26)),
        new(32, Saws(Outer, 8), Pads(Inner, 2, 30), Coins(Inner, 12, 26)),
        new(42, Saw(0, 6), Pads(Outer, 2, 18), Saws(Outer, 28), Pads(Inner, 22, 40), Coins(Inner, 30, 38)),
        new(36, Saw(0, 6), Saw(0, 20), Pads(Outer, 0, 34), Coins(Outer, 8, 18)),
        new(36, Saws(Outer, 6), Saws(Outer, 20), Pads(Inner, 0, 34), Coins(Inner, 8, 18)),
        new(38, Wall(true, 6), Saw(0, 20), Pads(Outer, 2, 36), Coins(Outer, 22, 34)),
        new(38, Wall(false, 6), Saws(Outer, 20), Pads(Inner, 2, 36), Coins(Inner, 22, 34)),
        new(42, Saws(Outer, 6), Pads(Inner, 0, 20), Wall(true, 30), Pads(Outer, 24, 40), Coins(Outer, 32, 38)),
        // 26 to 28: rows of coins, which may come at any time
        new(20, Coins(Inner, 0, 18)),
        new(20, Coins(Outer, 0, 18)),
        new(26, Coins(Inner, 0, 6), Coins(Middle, 9, 13), Coins(Outer, 16, 22)),
        // 29 to 34: coins that tempt
        new(36, Pads(Inner, 0, 34), Coins(Outer, 6, 28)),
        new(36, Pads(Outer, 0, 34), Coins(Inner, 6, 28)),
        new(38, Wall(true, 10), Coins(Outer, 4, 16), Pads(Middle, 0, 36)),
        new(38, Saw(0, 12), Coins(Outer, 4, 24), Pads(Middle, 0, 36)),
        new(38, Embers(Inner, 2, 16), Coins(Middle, 2, 16), Pads(Outer, 8, 36)),
        new(40, Wall(false, 6), Coins(Inner, 2, 14), Pads(Inner, 4, 38)),
        // 35 to 40: quick changes, for those who have learnt
        new(48, Wall(true, 4), Wall(false, 20), Wall(true, 36), Pads(Outer, 0, 12), Pads(Inner, 16, 28), Pads(Outer, 32, 46)),
        new(48, Saw(0, 4), Wall(false, 20), Saw(0, 36), Pads(Outer, 0, 12), Pads(Inner, 16, 28), Pads(Outer, 32, 46)),
        new(48, Saws(Outer, 4), Saw(0, 20), Saws(Outer, 36), Pads(Inner, 0, 12), Pads(Outer, 16, 28), Pads(Inner, 32, 46)),
        new(44, Embers(Outer, 2, 12), Saw(0, 24), Pads(Inner, 0, 14), Pads(Outer, 18, 42), Coins(Outer, 26, 38)),
        new(44, Embers(Inner, 2, 12), Saws(Outer, 24), Pads(Outer, 0, 14), Pads(Inner, 18, 42), Coins(Inner, 26, 38)),
        new(48, Wall(true, 4), Saws(Outer, 22), Saw(0, 38), Pads(Outer, 0, 14), Pads(Inner, 18, 30), Pads(Outer, 34, 46)),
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
        for (float z = from; z < to + 0.01f; z += 2) row.Add(Kit.Thing("Coin", new(row.Count % 2 == 0 ? aside : -aside, 0, z)));
        return [.. row];
    }

    /// <param name="inside">Wide legs pass over it; else it stands outside, and closed ones pass between.</param>
    static Element[] Wall(bool inside, float z) => inside ? [Kit.Thing("WallInside", new(0, 0, z))]
        : [Kit.Thing("WallOutside", new(-2.75f, 0, z)), Kit.Thing("WallOutside", new(2.75f, 0, z))];

    static Element[] Saw(float aside, float z) => [Kit.Thing("Saw", new(aside, 0, z))];
    static Element[] Saws(float aside, float z) => [Kit.Thing("Saw", new(-aside - 0.1f, 0, z)), Kit.Thing("Saw", new(aside + 0.1f, 0, z))];
}
