using System.Globalization;
using Task = System.Threading.Tasks.Task;

namespace Olmeth;

/// <summary>
/// The player's settings by key, as texts. One file has them all, and takes over each change that is to be saved. Several programs can
/// share it.
/// </summary>
public static class SettingData
{
    static Dictionary<string, string> dic = [];
    static volatile Dictionary<string, string> known = []; // of these, what the file has
    static Task saving = Task.CompletedTask;

    static string File => Path.Combine(ContentFolders.Current.Persistent, "SettingData.json");

    static SettingData() => Load();

    public static bool ContainsKey(string key) => dic.ContainsKey(TextValues.Sound(key));
    public static string? Get(string key) => dic.GetValueOrDefault(TextValues.Sound(key));

    /// <summary>The default of the type if there is no such key.</summary>
    public static T? Get<T>(string key) => TextValues.Read<T>(dic, key);

    /// <summary>What was saved, or the other value if that is missing or can't be read.</summary>
    internal static T Get<T>(string key, T otherwise)
    {
        if (!ContainsKey(key)) return otherwise;
        try { return Get<T>(key) ?? otherwise; }
        catch (Exception e) when (e is FormatException or OverflowException or ArgumentException or InvalidCastException)
        {
            Log.Warning($"The setting {key} is '{Get(key)}', which can't be read: {otherwise} is taken instead");
            return otherwise;
        }
    }

    public static void Set(string key, string value) => dic[TextValues.Sound(key)] = value;
    public static void Set<T>(string key, T value) => Set(key, Convert.ToString(value, CultureInfo.InvariantCulture) ?? "");

    public static void SetAndSave(string key, string value)
    {
        Set(key, value);
        Save();
    }

    public static void SetAndSave<T>(string key, T value)
    {
        Set(key, value);
        Save();
    }

    /// <summary>Returns at once.</summary>
    public static void Save()
    {
        Dictionary<string, string> present = new(dic);
        saving = SavedFile.Save(File, there => Merge(there, present), error => known = error is null ? present : known);
    }

    /// <summary>What this program has changed, over what is there.</summary>
    static byte[] Merge(byte[]? there, Dictionary<string, string> present)
    {
        Dictionary<string, string> all = there is null ? [] : Parse(there);
        foreach ((string key, string value) in present)
            if (!all.ContainsKey(key) || known.GetValueOrDefault(key) != value) all[key] = value;
        return Morvane.Utility.File.BytesOf(Morvane.Utility.Serialization.Serialize_Json(all));
    }

    public static void Load()
    {
        saving.Wait(); // what is on its way there belongs to it
        known = [];
        try
        {
            if (SavedFile.Read(File) is { } content) known = Parse(content);
        }
        catch (Exception e) { Log.Error(e.Message + e.StackTrace); } // or nobody could use this class any more
        dic = new(known);
    }

    /// <summary>Nothing if it is damaged.</summary>
    static Dictionary<string, string> Parse(byte[] content)
    {
        try
        {
            string text = Morvane.Utility.File.ReadTextRegular(content);
            return Morvane.Utility.Serialization.Deserialize_Json(text) as Dictionary<string, string> ?? [];
        }
        catch (Exception e)
        {
            Log.Error(e.Message + e.StackTrace);
            return [];
        }
    }
}

/// <summary>Values by key that nobody changes.</summary>
public static class GlobalData
{
    static readonly Dictionary<string, string> dic = [];

    public static bool ContainsKey(string key) => dic.ContainsKey(TextValues.Sound(key));
    public static string? Get(string key) => dic.GetValueOrDefault(TextValues.Sound(key));
    public static T? Get<T>(string key) => TextValues.Read<T>(dic, key);
}

static class TextValues
{
    public static string Sound(string key) => string.IsNullOrEmpty(key) ? throw new Exception() : key;

    public static T? Read<T>(Dictionary<string, string> from, string key)
    {
        if (!from.TryGetValue(Sound(key), out string? text)) return default;
        if (typeof(T).IsEnum) return (T)Enum.Parse(typeof(T), text);
        // Earlier versions wrote as the device does, some with a comma.
        if (typeof(T) == typeof(float) || typeof(T) == typeof(double)) text = text.Replace(',', '.');
        return (T)Convert.ChangeType(text, typeof(T), CultureInfo.InvariantCulture);
    }
}
