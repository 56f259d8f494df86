/*
 * Supplies the column mapping for the "store" table, while SqliteStatic does the searching and
 * caching. MainPanel looks up the row with key 2 here to decide on its shop mark.
 */
namespace ryxTessolin.Scripts.Tables;

public class StoreStaticItem
{
    public int Id { get; set; }
    /// <summary>1: an advertisement, 2: coins.</summary>
    public int Cost { get; set; }
    public int CostCount { get; set; }
    public int Goods { get; set; }
    public int GoodsCount { get; set; }
    public int SelfIndex { get; set; }
}

/// <summary>What the shop offers.</summary>
public class StoreStatic() : SqliteStatic<StoreStaticItem>("store")
{
    protected override (int, StoreStaticItem) Read(SQLiteStaticReader reader, int place)
    {
        // Each call moves on to the next column, so reordering these assignments would put values
        // into the wrong properties.
        StoreStaticItem row = new()
        {
            Id = reader.NextIntColumn(), Cost = reader.NextIntColumn(), CostCount = reader.NextIntColumn(), Goods = reader.NextIntColumn(),
            GoodsCount = reader.NextIntColumn(), SelfIndex = place,
        };
        return (row.Id, row);
    }
}
