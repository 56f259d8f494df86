using Scripting.Replacement;

/// <summary>Named switches that are fixed when the program is built.</summary>
[Replaceable(false)]
public class BConfig
{
    static BConfig? _instance;
    readonly Dictionary<string, bool> cDic = new() { ["IsSMCombineOn"] = true, ["IsOfflineOn"] = true };

    public static BConfig Instance => _instance ??= new();

    /// <summary>False for a name that there isn't.</summary>
    public bool this[string ind] => cDic.GetValueOrDefault(ind);
    public bool GetConfig(string name) => this[name];
}
