namespace Ulvane;

public interface ISaveKeys
{
    /// <summary>Stands before every key of the game; may be empty.</summary>
    static abstract string Prefix { get; }

    /// <summary>Whether a key of the preferences is one of the game's.</summary>
    static abstract bool Owns(string stored);
}

/// <summary>What a game remembers: the program's preferences, under the game's own keys.</summary>
public abstract class LocalSave<T> where T : LocalSave<T>, ISaveKeys
{
    public static float GetFloat(string key, float defaultValue = 0) => Preferences.GetFloat(T.Prefix + key, defaultValue);
    public static int GetInt(string key, int defaultValue = 0) => Preferences.GetInt(T.Prefix + key, defaultValue);
    public static int GetInt(object obj, int defaultValue = 0) => GetInt(obj.ToString()!, defaultValue);
    public static string GetString(string key, string defaultValue = "") => Preferences.GetText(T.Prefix + key, defaultValue);
    public static bool GetBool(string key, bool defaultValue = false) => GetInt(key, defaultValue ? 1 : 0) == 1;
    public static bool HasKey(string key) => Preferences.Has(T.Prefix + key);

    public static void SetFloat(string key, float value) => Preferences.SetFloat(T.Prefix + key, value);
    public static void SetInt(string key, int value) => Preferences.SetInt(T.Prefix + key, value);
    public static void SetInt(object obj, int value) => SetInt(obj.ToString()!, value);
    public static void SetString(string key, string value) => Preferences.SetText(T.Prefix + key, value);
    public static void SetBool(string key, bool value) => SetInt(key, value ? 1 : 0);

    /// <summary>Forgets everything of this game, and nothing else.</summary>
    public static void DeleteAll()
    {
        foreach (string key in Preferences.Keys)
            if (T.Owns(key)) Preferences.Delete(key);
    }
}
