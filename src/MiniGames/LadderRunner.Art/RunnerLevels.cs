namespace VelkorEnter.Art;

/// <summary>
/// The levels that were made by hand. Each is a row of pieces and a row of item groups, which lie one behind the other where the road
/// has a surface; a number below 0 is a pause of so many units.
/// </summary>
sealed class RunnerLevels : Generator
{
    static readonly (string Pieces, string Items)[] all =
    [
        ("1 1 1 1 1 1 1 1", "1 -10 1 -14 26 1 -10 2 28 2 -10 1 26 1 2"),                          // closed legs, then wide ones
        ("1 1 3 1 1 2 1 1 1", "1 2 27 2 1 5 2 28 3 2"),                                     // bends
        ("1 1 2 1 1 3 1 1 1", "4 6 26 6 -6 3 11 27 8 2 1"),                                 // walls inside: spread
        ("1 1 1 8 1 1 9 1 1 14 1 1", "2 4 6 3 4 11 5 2 1"),                                 // rails
        ("1 1 5 1 1 1 2 1 1 1", "1 7 26 7 -6 9 12 28 10 7 1"),                              // walls outside: close
        ("1 1 1 1 3 1 1 2 1 1", "2 18 27 -4 18 4 21 30 6 18 2"),                            // a saw in the middle
        ("1 1 23 1 1 11 1 1 24 1 1 1", "4 6 18 7 2 31 10 4"),                               // up and down on rails
        ("1 1 4 1 1 7 1 1 1 1", "2 13 26 14 -6 15 29 13 16 2 5"),                           // embers
        ("1 1 1 19 1 1 1 20 1 1 1", "1 19 22 26 20 -4 19 2 1"),                             // saws outside
        ("1 1 13 1 1 3 1 1 18 1 1 1", "3 8 20 28 10 33 35 2"),                              // broken rails
        ("1 1 2 5 1 1 12 1 1 3 1 1", "4 23 27 24 9 30 6 20 2"),
        ("1 1 21 1 1 6 1 1 10 1 1 1", "2 17 11 26 25 12 32 4 5"),
        ("1 1 1 7 16 1 1 1 4 1 1", "1 20 34 13 -4 8 36 27 2"),
        ("1 1 22 1 1 1 14 1 1 1 1 1", "3 15 21 22 28 10 37 30 2"),
        ("1 1 5 1 2 1 1 17 1 1 1 1", "2 24 23 29 35 18 38 1"),
        ("1 1 23 12 1 1 1 1 24 1 1 1", "4 11 12 33 20 39 31 2"),
        ("1 1 3 1 1 9 1 1 1 15 1 1", "1 25 36 26 14 13 23 40 4"),
        ("1 1 1 18 1 1 1 1 13 1 1 1", "3 37 8 27 17 22 21 34 2"),
        ("1 1 4 7 1 1 11 1 1 1 1 1", "2 38 10 28 40 9 35 30 1"),
        ("1 1 20 1 1 1 19 1 1 1 21 1 1", "4 39 24 23 32 36 25 2"),
        ("1 1 16 1 1 1 1 17 1 1 1 1 22 1 1", "1 40 37 26 35 38 20 39 36 2"),
    ];

    public override void Run(GeneratorOutput output)
    {
        Element roads = new("object"), items = new("object");
        for (int level = 1; level <= all.Length; level++)
        {
            (string pieces, string groups) = all[level - 1];
            List<RoadPieces.Piece> road = [.. pieces.Split(' ').Select(n => RoadPieces.All[int.Parse(n)])];
            output.Text($"{Kit.Folder}levels/items{level}.txt", string.Join('\n', Lay(road, groups)));
            output.Text($"{Kit.Folder}levels/road{level}.txt", string.Join(' ', road.Select(p => p.Name)));
            roads.Add(Holder("road"));
            items.Add(Holder("items"));

            Element Holder(string kind) => Kit.Object("Level_" + level, default,
                new Element("DataProxy", ("textAsset", $"{Kit.Folder}levels/{kind}{level}.txt")));
        }
        output.Markup(Kit.Folder + "Levels.xml", roads);
        output.Markup(Kit.Folder + "LevelItems.xml", items);
    }

    /// <summary>Puts the groups behind one another, none on rails, and lets the road end behind the last.</summary>
    static List<string> Lay(List<RoadPieces.Piece> road, string groups)
    {
        const float before = 3, behind = 4, last = 12;

        List<(float From, float To)> rails = [];
        float end = 0, at = 20;
        foreach (RoadPieces.Piece piece in road)
        {
            if (piece.Rails) rails.Add((end - before, end + piece.Way + behind));
            end += piece.Way;
        }
        List<string> lines = [];
        foreach (int group in groups.Split(' ').Select(int.Parse))
        {
            if (group < 0)
            {
                at -= group;
                continue;
            }
            float length = ItemGroups.LengthOf(group);
            foreach ((float from, float to) in rails)
                if (at < to && at + length > from) at = to;
            lines.Add(FormattableString.Invariant($"ItemGroup_{group:000} {at:0.##}"));
            at += length;
        }
        RoadPieces.Piece line = RoadPieces.All[1];
        for (; end < at + last; end += line.Length) road.Add(line);
        for (; road[^1] == line && end - line.Length > at + last; end -= line.Length) road.RemoveAt(road.Count - 1);
        return lines;
    }
}
