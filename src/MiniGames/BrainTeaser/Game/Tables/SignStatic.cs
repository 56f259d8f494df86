/*
 * Supplies the column mapping for the "sign" table. SqliteStatic places the reader on a row, calls
 * Read, and caches the item under the returned Id and its place.
 */
namespace ryxTessolin.Scripts.Tables;

public class SignStaticItem
{
    public int Id { get; set; }
    public int RewardType { get; set; }
    public int Count { get; set; }
    public int SelfIndex { get; set; }
}

/// <summary>What each day of signing in brings.</summary>
public class SignStatic() : SqliteStatic<SignStaticItem>("sign")
{
    protected override (int, SignStaticItem) Read(SQLiteStaticReader reader, int place)
    {
        // Initialisers run as written, so this order must match the columns.
        SignStaticItem row = new()
        {
            Id = reader.NextIntColumn(), RewardType = reader.NextIntColumn(), Count = reader.NextIntColumn(), SelfIndex = place,
        };
        return (row.Id, row);
    }
}
