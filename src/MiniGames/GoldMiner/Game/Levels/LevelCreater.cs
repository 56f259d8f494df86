namespace Olmeth;

/// <summary>
/// Draws the ores of a level and scatters them over nine cells, three by three, so that none lies on another. The content build runs it
/// for all levels; a running game can show what it makes.
/// </summary>
public static partial class LevelCreater
{
    /// <summary>The size of a cell.</summary>
    public const int unit = 360;

    const int Cells = 9, MostTries = 2000;
    const float Gap = 0.8f; // between two ores in a cell

    /// <summary>Those of the level that was made last.</summary>
    public static List<OreCtrl>? oreList;
    /// <summary>The same by their cells, from the upper left one on.</summary>
    public static List<List<OreCtrl>>? gridList;

    static RandomSource random = new(0);

    /// <summary>The middle of a cell, by its number from 1 to 9.</summary>
    public static int GetCenterRectPosXByIndex(int index) => unit * ((index - 1) % 3) - unit;
    public static int GetCenterRectPosYByIndex(int index) => unit - unit * ((index - 1) / 3);

    /// <summary>The same level for the same number and tables.</summary>
    /// <param name="isEditor">Makes data alone, and nothing to see.</param>
    /// <param name="draw">Each gives another level of this number.</param>
    /// <exception cref="InvalidDataException">The table asks for more ores than it allows.</exception>
    public static LevelConfig Create(int level, SummaryLevelConfig summary, OreConfig ores, bool isEditor, int draw = 0)
    {
        random = new((uint)(level + draw * 1000));
        OreCountConfig counts = summary.OreCountConfigs;
        int count = counts.OreCount[RandomIndex(counts.OreCountWeight)];
        CreateOreObject(DrawTypes(count, summary.GroupOf(level)), ores, isEditor);
        TryPlaceOrePos(isEditor);
        return BuildData();
    }

    public static void ClearPool()
    {
        oreList?.ForEach(static ore => ore.ClearSelf());
        oreList = null;
        gridList = null;
    }

    /// <summary>How many ores of each type, from type 1 on.</summary>
    static int[] DrawTypes(int count, List<OreWeight> rules)
    {
        int[] drawn = new int[rules.Count], weights = [.. rules.Select(static r => r.Weight)];
        for (int i = 0; i < count; i++)
        {
            int index = RandomIndex(weights);
            if (index < 0) throw new InvalidDataException($"the table of levels allows only {i} of {count} ores");
            drawn[index]++;
            if (rules[index].MaxLimit >= 1 && drawn[index] + 1 >= rules[index].MaxLimit) weights[index] = 0;
        }
        return drawn;
    }

    /// <summary>-1 if all weights are 0.</summary>
    static int RandomIndex(int[] weights)
    {
        int sum = weights.Sum(), at = sum > 0 ? random.Range(0, sum) : 0;
        return Array.FindIndex(weights, weight => (at -= weight) < 0);
    }

    static void CreateOreObject(int[] counts, OreConfig ores, bool isEditor)
    {
        oreList = [];
        gridList = [.. Enumerable.Range(0, Cells).Select(static _ => new List<OreCtrl>())];
        for (int type = 1; type <= counts.Length; type++)
            for (int i = 0; i < counts[type - 1]; i++)
            {
                OreCtrl ore = new(ores.OreDatas[type - 1].Clone());
                if (!isEditor) Show(ore);
                oreList.Add(ore);
            }
    }

    /// <summary>The largest first, each into a cell of its own; then the rest beside them. What finds no room is left out.</summary>
    static void TryPlaceOrePos(bool isEditor)
    {
        List<int> free = AllCells();
        foreach ((int i, OreCtrl ore) in oreList!.OrderByDescending(static o => o.data.Radius).ToArray().Index())
        {
            if (InsertInGrid(i < Cells ? free : AllCells(), ore, i >= Cells, isEditor)) continue;
            oreList!.Remove(ore);
            ore.ClearSelf();
        }

        static List<int> AllCells() => [.. Enumerable.Range(1, Cells)];
    }

    static bool InsertInGrid(List<int> cells, OreCtrl ore, bool canRepeat, bool isEditor)
    {
        for (int tries = 0; tries < MostTries; tries++)
        {
            int cell = cells[random.Range(0, cells.Count)];
            float half = unit / 2 - 100 * ore.data.Radius;
            ore.data.X = GetCenterRectPosXByIndex(cell) + random.Range(-half, half);
            ore.data.Y = GetCenterRectPosYByIndex(cell) + random.Range(-half, half);
            if (!CheckIsCanInsert(gridList![cell - 1], ore.data, canRepeat)) continue;
            cells.Remove(cell);
            gridList[cell - 1].Add(ore);
            if (!isEditor) Place(ore);
            return true;
        }
        return false;
    }

    static bool CheckIsCanInsert(List<OreCtrl> there, OreData ore, bool canRepeat) => there.Count == 0 || canRepeat && there.Count == 1
        && Vector2.Distance(new(ore.X, ore.Y), new(there[0].data.X, there[0].data.Y)) > (ore.Radius + there[0].data.Radius + Gap) * 100;

    static LevelConfig BuildData() =>
        new([.. oreList!.Select(static o => new OreDataBase(o.data.OreName, o.data.Type, o.data.X, o.data.Y))]);

    // Only a running game has something to see.
    static partial void Show(OreCtrl ore);
    static partial void Place(OreCtrl ore);
}
