namespace Olmeth;

/// <summary>The kinds of ore, in the order of their types.</summary>
public partial class OreConfig
{
    public List<OreData> OreDatas = [];

    /// <summary>The table of a game without content.</summary>
    public static string GenerateOreConfig()
    {
        (string Name, int Value, float Radius)[] kinds =
        [
            ("Diamond", 450, 0.5f), ("SmallGold", 100, 0.5f), ("MidGold", 200, 0.8f), ("BigGold", 300, 1.5f), ("SmallStone", 10, 0.5f),
            ("MidStone", 20, 0.8f), ("BigStone", 30, 1.5f), ("SmallBone", 12, 0.5f), ("MidBone", 24, 0.8f), ("LargeBone", 36, 0.7f),
            ("TNT", 0, 1), ("Squirrel", 0, 1), ("Squirrel_Diamond", 600, 1),
        ];
        OreConfig table = new();
        foreach ((string name, int value, float radius) in kinds)
            table.OreDatas.Add(new() { OreName = name, Type = table.OreDatas.Count + 1, Value = value, Radius = radius, Mass = 1 });
        return TableText.Write(table);
    }

    /// <exception cref="InvalidDataException">A type would not be found at its place.</exception>
    public static OreConfig Parse(string text)
    {
        OreConfig table = TableText.Read<OreConfig>(text);
        for (int i = 0; i < OreType.Count; i++)
            if (table.OreDatas.ElementAtOrDefault(i)?.Type != i + 1) throw new InvalidDataException($"there is no ore {i + 1} at its place");
        return table;
    }
}

/// <summary>The types that the game itself knows.</summary>
static class OreType
{
    public const int Diamond = 1, Explosive = 11, Squirrel = 12, RichSquirrel = 13, Count = 13;
}
