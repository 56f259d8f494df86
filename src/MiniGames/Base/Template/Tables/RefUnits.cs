namespace Ulvane;

/// <summary>What stands behind large amounts: the record 0 names thousands. A game that loads no such table writes nothing there.</summary>
public abstract class RefUnits<T> : RefBase<T> where T : RefUnits<T>
{
    public static readonly OrderedDictionary<int, T> cacheMap = [];

    public int UnitsID;
    public string Part = "";

    public override string GetFirstKeyName() => "UnitsID";

    public override void LoadByLine(Dictionary<string, string> _value, int _line)
    {
        base.LoadByLine(_value, _line);
        UnitsID = GetInt("UnitsID");
        Part = GetString("Part");
    }

    public static T? GetRef(int taskId) => Find(cacheMap, taskId);
}
