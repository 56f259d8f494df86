namespace Ulvane;

/// <summary>A line of a table as an object. Its class says how the columns are called.</summary>
public interface IRecord
{
    /// <summary>The column with the key.</summary>
    string GetFirstKeyName();
    void LoadByLine(Dictionary<string, string> _value, int _line);
    void ClearData();
}

/// <summary>
/// Reads tables that are written as text: a line of notes, a line of column names, then a record a line, with tabs between the cells. A
/// broken line is logged and left out.
/// </summary>
public abstract class D2TableMgr<T> where T : D2TableMgr<T>
{
    /// <summary>The rows by their first cells, in the order of the file.</summary>
    public static OrderedDictionary<string, Dictionary<string, string>> LoadTable(TextAsset? tableText, int fieldLine, int contentLine) =>
        tableText is { Alive: true } ? LoadTableByText(tableText.Name, tableText.Text, fieldLine, contentLine) : [];

    /// <param name="fieldLine">The line with the column names, counted from 1; empty ones don't count.</param>
    public static OrderedDictionary<string, Dictionary<string, string>> LoadTableByText(string tableName, string tableText, int fieldLine,
        int contentLine)
    {
        OrderedDictionary<string, Dictionary<string, string>> rows = [];
        string[]? fields = null;
        string[] lines = tableText.Split('\n', StringSplitOptions.RemoveEmptyEntries);
        for (int i = 1; i <= lines.Length; i++)
        {
            string line = lines[i - 1];
            if (string.IsNullOrWhiteSpace(line)) continue;
            string[] cells = line.Split('\t');
            if (i == fieldLine)
            {
                fields = [.. cells.Select(cell => cell.Trim())];
                continue;
            }
            if (i < contentLine) continue;
            if (fields is null)
            {
                Log.Error($"ParseTable fieldCnt null(fieldLine: {fieldLine}), name: {tableName}");
                return rows;
            }
            if (cells.Length <= 1 && cells.Length < fields.Length)
            {
                Log.Error($"这是一个空行,表:{tableName} , 行:{i}");
                continue;
            }
            Dictionary<string, string> row = [];
            for (int j = 0; j < fields.Length; j++) row[fields[j]] = j < cells.Length ? cells[j].Trim() : "";
            if (!rows.TryAdd(cells[0], row)) Log.Error($"An item with the same key has already been added. {tableName} {cells[0]} {i}");
        }
        return rows;
    }

    /// <summary>Makes the rows records of a map; those whose key is there already take its place.</summary>
    public static bool LoadByTable<TKey, TValue>(OrderedDictionary<TKey, TValue> _table,
        OrderedDictionary<string, Dictionary<string, string>> tableInfo)
        where TKey : notnull where TValue : IRecord, new()
    {
        string name = NameOf(typeof(TValue));
        int line = 3;
        foreach (Dictionary<string, string> row in tableInfo.Values)
        {
            try { LoadGenericLineBySelf(_table, row, line); }
            catch (Exception e)
            {
                Log.Exception(e);
                Log.Error($"{name}表第{line}行解析错误 字段填写错误或是枚举不存在或是存在空行");
            }
            line++;
        }
        Log.Info($"LoadTable:<{name}> end !!! cnt:{_table.Count}");
        return true;
    }

    public static void LoadGenericLineBySelf<TKey, TValue>(OrderedDictionary<TKey, TValue> _table, Dictionary<string, string> _value,
        int _line)
        where TKey : notnull where TValue : IRecord, new()
    {
        TValue record = new();
        TKey key = Key<TKey>(_value.GetValueOrDefault(record.GetFirstKeyName()));
        record.LoadByLine(_value, _line);
        record.ClearData();
        _table[key] = record;
    }

    static TKey Key<TKey>(string? text)
    {
        if (typeof(TKey).IsEnum) return (TKey)Enum.Parse(typeof(TKey), text!, true);
        object? key = typeof(TKey) == typeof(string) ? text : typeof(TKey) == typeof(int) ? int.TryParse(text, out int n) ? n : 0 : null;
        return (TKey)key!;
    }

    /// <summary>A record type is called "Ref" and the table's name.</summary>
    public static string NameOf(Type record) => record.Name[3..].ToLowerInvariant();
}
