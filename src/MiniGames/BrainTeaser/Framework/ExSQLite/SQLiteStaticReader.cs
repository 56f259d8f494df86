namespace ryxTessolin.Plugins.Corvane.VemCore.ExSQLite;

/// <summary>
/// Reads a table row by row, and each row from left to right; the first column is always the row's number, from 1 on. A row can be asked
/// for by its place, from 0 on, or by what stands in it.
/// </summary>
public class SQLiteStaticReader
{
    SQLite? m_sqlite;
    int m_columnIndex, m_columnCount;
    string m_curTableName = "";
    readonly Dictionary<string, string> m_comboKey = [];

    /// <summary>A reader of a file, or of nothing if it can't be had.</summary>
    public static SQLiteStaticReader Create(string path)
    {
        SQLiteStaticReader reader = new();
        reader.Init(path);
        return reader;
    }

    public bool Init(string path) => (m_sqlite = SQLite.Create(path)) is not null;

    public void Close()
    {
        m_sqlite?.Close();
        m_sqlite = null;
    }

    public bool OpenTable(string tableName)
    {
        if (m_sqlite is null) return false;
        m_sqlite.Finalized();
        (m_columnCount, m_curTableName) = (0, tableName);
        return true;
    }

    public int GetTableRowCount() => Ask($"select count(*) from {Quoted(m_curTableName)};") && ReadNextRow() ? NextIntColumn() : 0;
    public int ColumnCount() => m_columnCount;

    public bool ReadAtIndex(string tableName, int index) =>
        Ask($"select rowid, * from {Quoted(tableName)} where rowid = {index + 1};") && ReadNextRow();

    /// <summary>The rows follow by <see cref="ReadNextRow"/>.</summary>
    public bool PreReadAtIndex(string tableName, int index, int count) =>
        Ask($"select rowid, * from {Quoted(tableName)} where rowid >= {index + 1} and rowid <= {index + 1 + count};");

    /// <summary>The first row that fits.</summary>
    public bool ReadByKey(string tableName, string keyName, string keyValue) =>
        Ask($"select rowid, * from {Quoted(tableName)} where {Quoted(keyName)} = ?;", keyValue) && ReadNextRow();

    public void AddComboKey(string key, string value) => m_comboKey[key] = value;
    public void ClearComboKey() => m_comboKey.Clear();

    public bool ReadByComboKeyEnd(string tableName)
    {
        bool found = ReadByComboKey(tableName, m_comboKey);
        ClearComboKey();
        return found;
    }

    /// <summary>All rows that fit every pair; they follow by <see cref="ReadNextRow"/>.</summary>
    public bool ReadByComboKey(string tableName, Dictionary<string, string> keyValues) =>
        Ask($"select rowid, * from {Quoted(tableName)} where {string.Join(" and ", keyValues.Keys.Select(key => $"{Quoted(key)} = ?"))};",
            [.. keyValues.Values]);

    public bool ReadNextRow()
    {
        m_columnIndex = 0;
        return m_sqlite?.Step() == SQLite.SQLITE_ROW;
    }

    /// <summary>The row's number, as long as nothing of it was read; then -1.</summary>
    public int GetRow() => m_columnIndex == 0 ? NextIntColumn() : -1;

    public int NextIntColumn() => Next() is { } column ? m_sqlite!.ColumnInt(column) : 0;
    public double NextDoubleColumn() => Next() is { } column ? m_sqlite!.ColumnDouble(column) : 0;
    public long NextLongColumn() => Next() is { } column ? m_sqlite!.ColumnLong(column) : 0;
    public string NextTextColumn() => Next() is { } column ? m_sqlite!.ColumnText(column) ?? "" : "";

    int? Next() => m_sqlite is not null && m_columnIndex < m_columnCount ? m_columnIndex++ : null;

    bool Ask(string sql, params string[] values)
    {
        m_columnIndex = m_columnCount = 0;
        if (m_sqlite is null || m_sqlite.Prepare(sql, values) != SQLite.SQLITE_OK) return false;
        m_columnCount = m_sqlite.ColumnCount();
        return true;
    }

    // Between other quotes an unknown column would be taken for a text.
    static string Quoted(string name) => $"`{name.Replace("`", "``")}`";
}
