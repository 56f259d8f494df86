namespace ryxTessolin.Scripts.Tables;

/// <summary>A table in a database of its own. Its places are numbered from 0 on. One that can't be opened is empty.</summary>
public abstract class SqliteStatic<T>(string name) : IStatic where T : class
{
    protected readonly Dictionary<int, T> m_listItem = [], m_mapItem = []; // by place and by key
    protected int m_count;
    protected string? m_tableName;
    protected SQLiteStaticReader? m_reader;

    public int Count => m_count;

    public void Parse()
    {
        m_reader = SQLiteStaticReader.Create($"Release/DB/{name}.db");
        if (!m_reader.OpenTable(name)) return;
        m_tableName = name;
        m_count = m_reader.GetTableRowCount();
    }

    /// <summary>Reads the columns behind the row's number, from left to right.</summary>
    protected abstract (int Id, T Row) Read(SQLiteStaticReader reader, int place);

    T Keep()
    {
        int place = m_reader!.GetRow() - 1;
        (int id, T row) = Read(m_reader, place);
        return m_mapItem[id] = m_listItem[place] = row;
    }

    public T? GetByKey(int key) => m_mapItem.TryGetValue(key, out T? known) ? known
        : m_tableName is not null && m_reader!.ReadByKey(m_tableName, "id", $"{key}") ? Keep() : null;

    public T? Get(int index) => index < 0 || index >= m_count ? null
        : m_listItem.TryGetValue(index, out T? known) ? known
        : m_reader!.ReadAtIndex(m_tableName!, index) ? Keep() : null;

    /// <summary>All rows that have these values; none if that can't be asked.</summary>
    public List<T>? GetByComboKey(Dictionary<string, string> keyValues)
    {
        if (m_tableName is null || !m_reader!.ReadByComboKey(m_tableName, keyValues)) return null;
        List<T> found = [];
        while (m_reader.ReadNextRow()) found.Add(Keep());
        return found;
    }
}
