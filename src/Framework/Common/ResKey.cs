using System.Text;

namespace Ostra.Common;

/// <summary>Hidden settings and data that came with the program, by key. Main thread.</summary>
public class ResKey : DataAsset
{
    [Authored]
    public class KeyValuePair
    {
        public string key = "";
        public byte[] value = [];
    }

    public static ResKey? instance;

    public List<KeyValuePair> keys = [];

    readonly Dictionary<string, string> configs = []; // texts decoded so far

    public static ResKey? Instance => instance != null ? instance : instance = Resources.Load<ResKey>("bconfig");

    public string? Get(string key)
    {
        if (!configs.TryGetValue(key, out string? value) && GetBytes(key) is { } bytes)
            configs[key] = value = Encoding.UTF8.GetString(bytes);
        return value;
    }

    /// <summary>The stored array itself.</summary>
    public byte[]? GetBytes(string key) => keys.Find(pair => pair.key == key)?.value;

    /// <summary>Only "1" is true.</summary>
    public bool GetB(string key) => Get(key) == "1";

    /// <summary>0 when there is none, or no whole number.</summary>
    public int GetInt(string key) => int.TryParse(Get(key), out int value) ? value : 0;

    /// <summary>Inverts every <paramref name="offset"/>th byte from the first on, in place; the same call undoes it.</summary>
    public static void CalContent(byte[] content, int len, int offset)
    {
        if (offset < 1) return;
        for (long i = 0L; i < len; i += offset) content[i] = (byte)~content[i];
    }
}
