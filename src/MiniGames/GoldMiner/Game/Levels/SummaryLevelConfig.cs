namespace Olmeth;

/// <summary>How many ores a level may have, and how likely each number is.</summary>
public class OreCountConfig
{
    public int[] OreCount = [], OreCountWeight = [];
}

/// <summary>How likely a kind of ore is.</summary>
public class OreWeight
{
    public string OreName = "";
    public int Weight;
    /// <summary>A level has fewer than this, but always may have one; below 1 there is no limit.</summary>
    public int MaxLimit;

    public OreWeight() { }
    public OreWeight(string name, int weight, int limit) => (OreName, Weight, MaxLimit) = (name, weight, limit);
}

/// <summary>What levels are drawn from: the later ones from the later groups.</summary>
public partial class SummaryLevelConfig
{
    public OreCountConfig OreCountConfigs = new();
    public List<List<OreWeight>> OreWeightConfigs = [];

    internal List<OreWeight> GroupOf(int level) => OreWeightConfigs[level switch { < 10 => 0, <= 20 => 1, _ => 2 }];

    /// <summary>The table of a game without content.</summary>
    public static string GenerateSummaryConfig() => TableText.Write(new SummaryLevelConfig
    {
        OreCountConfigs = new() { OreCount = [8, 10, 11, 12, 13, 14, 15], OreCountWeight = [60, 60, 80, 100, 100, 80, 60] },
        OreWeightConfigs = [Group(-1, 2, 0), Group(2, 1, 27), Group(2, 1, 12)],
    });

    static List<OreWeight> Group(int bigStones, int smallBones, int explosives) =>
    [
        new("Diamond", 60, -1), new("SmallGold", 90, -1), new("MidGold", 60, -1), new("BigGold", 30, 2), new("SmallStone", 90, -1),
        new("MidStone", 60, -1), new("BigStone", 30, bigStones), new("SmallBone", 60, smallBones), new("MidBone", 60, 1),
        new("LargeBone", 60, 1), new("TNT", explosives, 1),
    ];

    /// <exception cref="InvalidDataException">Something is missing that levels are drawn from.</exception>
    public static SummaryLevelConfig Parse(string text)
    {
        SummaryLevelConfig table = TableText.Read<SummaryLevelConfig>(text);
        OreCountConfig counts = table.OreCountConfigs;
        if (counts.OreCount.Length == 0 || counts.OreCount.Length != counts.OreCountWeight.Length || table.OreWeightConfigs.Count < 3)
            throw new InvalidDataException("levels need a weight for each count, and three groups of ores");
        return table;
    }
}
