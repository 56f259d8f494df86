namespace ryxTessolin.Scripts.Tables;

/// <summary>A level: the number of its template, what is seen at its end, and the keys of its texts.</summary>
public class LevelStaticItem
{
    public int Id { get; set; }
    public int Level { get; set; }
    public string Tips { get; set; } = "";
    public string EndEffect { get; set; } = "";
    public string EndTips { get; set; } = "";
    public string Title { get; set; } = "";
    /// <summary>It plays in the dark, and what is written there is light.</summary>
    public bool Night { get; set; }
    public int SelfIndex { get; set; }
}

public class LevelStatic() : CsvStatic<LevelStaticItem>("level")
{
    protected override LevelStaticItem Read(List<string> row, int place) => new()
    {
        Id = int.Parse(row[0]), Level = int.Parse(row[1]), Tips = row[2], EndEffect = row[3], EndTips = row[4], Title = row[5],
        Night = row is [_, _, _, _, _, _, "1", ..], SelfIndex = place,
    };

    /// <summary>Levels are only found by their keys.</summary>
    public LevelStaticItem? Get(int index) => null;
}
