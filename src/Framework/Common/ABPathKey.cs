using System.Collections.Concurrent;

namespace Ostra.Common;

/// <summary>
/// The names under which files of the program are really stored, by their own names. A build without such names has no table.
/// </summary>
public class ABPathKey : DataAsset
{
    [Authored]
    public class KeyValuePair
    {
        public string key = "";
        public string value = "";
    }

    public static ABPathKey? instance;

    public List<KeyValuePair> keys = [];

    readonly ConcurrentDictionary<string, string> configs = []; // found so far; the bundle reader's thread asks as well

    /// <summary>Main thread.</summary>
    public static ABPathKey? Instance => instance != null ? instance : instance = Resources.Load<ABPathKey>("garbleABPath");

    public string? Get(string key)
    {
        if (configs.TryGetValue(key, out string? value)) return value;
        value = keys.Find(pair => pair.key == key)?.value;
        if (value != null) configs[key] = value;
        return value;
    }

    /// <summary>0 when there is none, or no whole number.</summary>
    public int GetInt(string key) => int.TryParse(Get(key), out int value) ? value : 0;
}
