/*
 * Turns the text cells of one table row into typed values. D2TableMgr calls LoadByLine; an
 * override must call the base first, which puts the row in place, and can then read its columns
 * with the getters. ClearData lets go of the row afterwards. The row is static, shared by the
 * records of one T, so they must be filled one at a time, and a getter called after ClearData
 * finds no cell and logs an error.
 */
using System.Globalization;

namespace Ulvane;

/// <summary>Reads the cells of a table's line by their columns, and says what is wrong with them.</summary>
public abstract class RefBase<T> : IRecord where T : RefBase<T>
{
    static Dictionary<string, string>? lineValue; // of the record that is being filled

    protected int line;

    public virtual string GetFirstKeyName() => "refbase";
    public virtual void LoadByLine(Dictionary<string, string> _value, int _line) => (lineValue, line) = (_value, _line);
    public void ClearData() => lineValue = null;

    /// <summary>The record with that key; none, and a line in the log, if there isn't one.</summary>
    protected static TRecord? Find<TRecord>(OrderedDictionary<int, TRecord> records, int key) where TRecord : class
    {
        if (records.TryGetValue(key, out TRecord? found)) return found;
        Log.Error($"error {typeof(TRecord).Name} key:{key}");
        return null;
    }

    /// <summary>
    /// A missing column is logged by Cell, but a cell that isn't a whole number, such as "" or
    /// "1.5", gives 0 without a log.
    /// </summary>
    protected int GetInt(string key) => Cell(key) is { } cell && int.TryParse(cell, out int value) ? value : 0;
    protected float GetFloat(string key) =>
        Cell(key) is { } cell && float.TryParse(cell, CultureInfo.InvariantCulture, out float value) ? value : 0;
    protected string GetString(string key) => Cell(key) ?? "";

    /// <summary>
    /// Only "true" and "false" are understood, in any case: "1" is logged and read as false, while
    /// an empty cell is false without a log.
    /// </summary>
    protected bool GetBool(string key)
    {
        if (Cell(key) is not { Length: > 0 } cell) return false;
        if (!bool.TryParse(cell, out bool value)) Refuse(key, cell);
        return value;
    }

    protected object GetEnum(string key, Type _type)
    {
        // A missing column throws here, unlike in the other getters; LoadByTable catches it, logs
        // it and goes on without this record.
        string cell = Cell(key) ?? throw new KeyNotFoundException(key);
        if (cell == "") return Enum.ToObject(_type, 0);
        if (Enum.TryParse(_type, cell, true, out object? value)) return value;
        Log.Error($"字段名{key}:填写错误 {_type.Name}枚举不存在{cell}这个值, 将返回一个默认值");
        return Enum.ToObject(_type, 0);
    }

    protected List<object?> GetList(string key, Type _type)
    {
        if (Cell(key) is not { Length: > 0 } cell) return [];
        return Items(cell, _type, ';', () => Refuse(key, cell));
    }

    protected List<object?> GetList(string? orgi, Type _type, char separator)
    {
        if (!string.IsNullOrEmpty(orgi)) return Items(orgi, _type, separator, () => Log.Error($"字符串转换失败,原字符串为{orgi}"));
        Log.Error($"原字符串{orgi}：为空");
        return [];
    }

    /// <summary>
    /// Keeps one item for each piece, so positions hold: read as int, "1;;3" gives 1, 0, 3 and
    /// "1;x;3" gives 1, null, 3. Whoever casts the items must reckon with null.
    /// </summary>
    static List<object?> Items(string text, Type type, char separator, Action refuse)
    {
        List<object?> items = [];
        foreach (string each in text.Split(separator))
        {
            object? value = ParseValue(each, type);
            if (value is null) refuse();
            items.Add(value);
        }
        return items;
    }

    string? Cell(string key)
    {
        if (lineValue is { } row && row.TryGetValue(key, out string? cell)) return cell;
        Refuse(key, "");
        return null;
    }

    void Refuse(string key, string cell) => Log.Error($"表\"{GetType().FullName}\"：第{line}行第{key}列数据填写错误: {cell}");

    /// <summary>
    /// Null means failure, either after a logged exception or because the type is none of those
    /// tested. Empty text isn't a failure for them: it gives "" for a string and otherwise the
    /// type's zero.
    /// </summary>
    static object? ParseValue(string _value, Type _type)
    {
        _value = _value.Trim();
        try
        {
            if (_type == typeof(string)) return _value;
            if (_type.IsEnum) return _value == "" ? Enum.ToObject(_type, 0) : Enum.Parse(_type, _value, true);
            if (_value == "") return Convert.ChangeType(0, _type, CultureInfo.InvariantCulture);
            if (_type == typeof(float)) return float.Parse(_value, CultureInfo.InvariantCulture);
            if (_type == typeof(int)) return int.Parse(_value, CultureInfo.InvariantCulture);
            if (_type == typeof(bool)) return bool.Parse(_value);
            return _type == typeof(long) ? long.Parse(_value, CultureInfo.InvariantCulture) : null;
        }
        catch (Exception e)
        {
            Log.Error($"ParseValue type:{_type.Name}, value:{_value}, failed: {e.Message}");
            return null;
        }
    }
}
