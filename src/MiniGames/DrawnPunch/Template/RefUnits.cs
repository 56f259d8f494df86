namespace DovrikEnter;

/// <summary>What stands behind large amounts. This game loads no such table, so nothing does.</summary>
public class RefUnits : RefBase
{
    public static readonly OrderedDictionary<int, RefUnits> cacheMap = [];

    public int UnitsID;
    public string Part = "";

    public override string GetFirstKeyName() => "UnitsID";

    public override void LoadByLine(Dictionary<string, string> _value, int _line)
    {
        base.LoadByLine(_value, _line);
        UnitsID = GetInt("UnitsID");
        Part = GetString("Part");
    }

    public static RefUnits? GetRef(int taskId) => Find(cacheMap, taskId);
}
