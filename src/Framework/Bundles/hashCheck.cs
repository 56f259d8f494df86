using Newtonsoft.Json;

namespace Ostra.Base;

/// <summary>
/// What one place holds of the bundle files of a build: per stored name an entry of version, content hash, size, CRC-32 and
/// engine CRC. Safe on any thread; the fields themselves belong to the one who builds the list.
/// </summary>
[JsonObject(MemberSerialization.OptIn)]
public class hashCheck
{
    /// <summary>Changed since it was written to its file.</summary>
    [JsonProperty(Order = 1)] public bool isDirty;
        [JsonProperty(Order = 2)] public Dictionary<string, string[]?>? list;

    /// <summary>Which marks a key chooses, and which files belong to a mark: one list serves several variants of the content.</summary>
    [JsonProperty(Order = 3)] public Dictionary<string, string[]?>? key2mark;
        [JsonProperty(Order = 4)] public Dictionary<string, string[]?>? mark2list;
    [JsonProperty(Order = 5)] public string[]? acc;

    /// <summary>Where the place keeps the bundle of a name: a path or an address.</summary>
    public Func<string, string?>? pathFunc;
    public string? name;

    const int LongestText = 16 << 20; // read, a text takes many times its room

    readonly Lock gate = new();
    readonly HashSet<string> changed = []; // by this program

    /// <summary>The content hash, or an empty text.</summary>
    public string this[string? key] => Part(key, 1) ?? "";

    public string GetVer(string? key) => Part(key, 0) ?? "current";
    public int GetSize(string? key) => int.TryParse(Part(key, 2), out int value) ? value : 0;
    public long GetCheckSum(string? key) => long.TryParse(Part(key, 3), out long value) ? value : 0;

    /// <summary>What the engine tests when it opens the bundle; 0 for no test.</summary>
    public long GetDrumalCrc(string? key) => long.TryParse(Part(key, 4), out long value) ? value : 0;

    public bool Contains(string? key)
    {
        lock (gate) return !string.IsNullOrEmpty(key) && list != null && list.ContainsKey(key);
    }

    public string[]? Entry(string? key)
    {
        lock (gate) return string.IsNullOrEmpty(key) ? null : list?.GetValueOrDefault(key);
    }

    public string[] Names()
    {
        lock (gate) return list == null ? [] : [.. list.Keys];
    }

    string? Part(string? key, int index) => Entry(key) is { } entry && index < entry.Length ? entry[index] : null;

    public bool CheckSame(string? key, string[]? hashR) => hashR != null && Entry(key) is { } entry && entry.AsSpan().SequenceEqual(hashR);

    /// <summary>Keeps the array itself.</summary>
    public bool Update(string? key, string[]? hashR)
    {
        if (string.IsNullOrEmpty(key) || hashR == null) return false;
        lock (gate)
        {
            (list ??= [])[key] = hashR;
            changed.Add(key);
            isDirty = true;
        }
        return true;
    }

    public bool Remove(string? abname)
    {
        if (string.IsNullOrEmpty(abname)) return false;
        lock (gate)
        {
            list?.Remove(abname);
            changed.Add(abname);
            isDirty = true;
        }
        return true;
    }

    /// <summary>Another program may have written to the same file: what this one hasn't changed is taken over.</summary>
    internal void TakeOver(hashCheck? written)
    {
        if (written?.list == null) return;
        lock (gate)
        {
            foreach ((string key, string[]? entry) in written.list)
                if (!changed.Contains(key)) (list ??= [])[key] = entry;
        }
    }

    internal hashCheck Copy()
    {
        lock (gate) return new() { list = list == null ? null : new(list), key2mark = key2mark, mark2list = mark2list, acc = acc };
    }

    public string ToJson()
    {
        lock (gate) return AssetBundleManager.ToJson(this, JsonModule.Compact);
    }

    /// <summary>The text to be written to the list's file; changes from here on make the list dirty again.</summary>
    internal string TakeJson(JsonModule module)
    {
        lock (gate)
        {
            isDirty = false;
            return AssetBundleManager.ToJson(this, module);
        }
    }

    public byte[] ToBytes()
    {
        lock (gate) return BinaryFormat.Serialize(this);
    }

    /// <summary>Reads a list and leaves out what the keys don't choose; none when the text is no list.</summary>
    public static hashCheck? Parse(string? s, string? res_key, string? ch_res_key)
    {
        if (string.IsNullOrEmpty(s)) return null;
        hashCheck? result = null;
        try
        {
            if (s.Length > LongestText) throw new FormatException($"a list has {LongestText} characters at most, not {s.Length}");
            result = JsonConvert.DeserializeObject<hashCheck>(s);
            if (result != null)
            {
                result.RefuseUnsafeNames();
                ChooseMark(result, [res_key, ch_res_key]);
            }
        }
        catch (Exception e)
        {
            Log.Warning($"{e.Message}|{e.StackTrace}");
        }
        return result;
    }

    public static hashCheck? Parse(byte[]? bs, int index, int size)
    {
        if (bs == null) return null;
        try
        {
            hashCheck? result = BinaryFormat.Deserialize(bs, index, size) as hashCheck;
            result?.RefuseUnsafeNames();
            return result;
        }
        catch (Exception e)
        {
            Log.Warning($"{e.Message}|{e.StackTrace}");
            return null;
        }
    }

    /// <summary>Names become paths below the bundles' folders, and lists come from servers.</summary>
    void RefuseUnsafeNames()
    {
        foreach (string key in list?.Keys.Where(key => !IsSafe(key)).ToArray() ?? [])
        {
            Log.Error($"\"{key}\" in a list of bundles leads out of their folder; it is left out");
            list!.Remove(key);
        }
    }

    static bool IsSafe(string name) =>
        name.Length > 0 && name[0] is not ('/' or '\\') && !name.AsSpan().ContainsAny(':', '\0') &&
        (!name.Contains("..") || !name.Split('/', '\\').Contains(".."));

    /// <summary>
    /// Removes the files of all marks that the keys don't choose. A key without marks stands for the mark of its own name; an
    /// empty first key for "allmarks". A preference "mgame_" + key takes the place of the first one.
    /// </summary>
    public static hashCheck ChooseMark(hashCheck n, string?[] keys)
    {
        if (n.key2mark == null) return n;
        if (keys.Length < 2) return ChooseMark(n, keys.FirstOrDefault());

        string first = string.IsNullOrEmpty(keys[0]) ? "allmarks" : keys[0]!;
        string? hook = n.key2mark.Keys.FirstOrDefault(key => Preferences.GetInt("mgame_" + key) == 1);
        if (hook != null)
        {
            n.PrintError("hook res_key", first, "to", hook);
            Config.HookResKey = hook;
            first = hook;
        }
        n.Choose([first, .. keys.Skip(1).Where(key => !string.IsNullOrEmpty(key))!]);
        return n;
    }

    public static hashCheck ChooseMark(hashCheck n, string? key)
    {
        if (n.key2mark != null) n.Choose([string.IsNullOrEmpty(key) ? "allmarks" : key]);
        return n;
    }

    void Choose(IEnumerable<string> keys)
    {
        HashSet<string> unchosen = key2mark!.Values.SelectMany(marks => marks ?? []).ToHashSet();
        foreach (string key in keys) unchosen.ExceptWith(key2mark.GetValueOrDefault(key) is { Length: > 0 } marks ? marks : [key]);
        lock (gate)
        {
            foreach (string mark in unchosen)
            foreach (string file in mark2list?.GetValueOrDefault(mark) ?? []) list?.Remove(file);
        }
    }
}
