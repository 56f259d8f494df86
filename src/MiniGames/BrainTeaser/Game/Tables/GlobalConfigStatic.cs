namespace ryxTessolin.Scripts.Tables;

public class GlobalConfigStaticItem
{
    public int Id { get; set; }
    public int Param1 { get; set; }
    public string Param2 { get; set; } = "";
    public string Desc { get; set; } = "";
    public int SelfIndex { get; set; }
}

/// <summary>The game's numbers: 5 is the coins for a level, 2 by how many ten-thousandths an advertisement multiplies them.</summary>
public class GlobalConfigStatic() : SqliteStatic<GlobalConfigStaticItem>("global_config")
{
    protected override (int, GlobalConfigStaticItem) Read(SQLiteStaticReader reader, int place)
    {
        GlobalConfigStaticItem row = new()
        {
            Id = reader.NextIntColumn(), Param1 = reader.NextIntColumn(), Param2 = reader.NextTextColumn(), Desc = reader.NextTextColumn(),
            SelfIndex = place,
        };
        return (row.Id, row);
    }
}
