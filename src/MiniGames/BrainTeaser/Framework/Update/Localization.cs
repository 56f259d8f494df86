namespace ryxTessolin.Plugins.Corvane.VemCore.Update;

[Authored]
public struct LocalizationItem
{
    public string key, zh_cn, zh_tw, en_us, es_es, pt_pt, ja_jp, hi_in;
}

/// <summary>What the framework itself says, in the language that is shown.</summary>
public class Localization : DataAsset
{
    const string Place = "riddles/Texts"; // among the program's own content

    public LocalizationItem[]? configs;
    readonly Dictionary<string, LocalizationItem> _localizationMap = [];

    static Localization? s_instance;

    static Localization Instance => s_instance is { Alive: true } known ? known : Load();

    public static void LazyInit() => _ = Instance;

    /// <summary>Without a table there are no texts.</summary>
    public static Localization Load()
    {
        if (s_instance is not { Alive: true }) s_instance = Resources.Load<Localization>(Place) is { Alive: true } table ? table : new();
        s_instance._localizationMap.Clear();
        LocalizationItem[] rows = s_instance.configs ??= [];
        for (int i = 0; i < rows.Length; i++)
            if (!s_instance._localizationMap.TryAdd(rows[i].key, rows[i])) Log.Error($"already has key: {rows[i].key} at line {i}");
        return s_instance;
    }

    public static int GetCount() => Instance.configs!.Length;
    public static LocalizationItem GetByIndex(int index) => Instance.configs![index];

    /// <summary>Empty if there is no such text, or none in this language.</summary>
    public static string GetByKey(string key)
    {
        if (!Instance._localizationMap.TryGetValue(key, out LocalizationItem row)) return "";
        string? text = ResourceLoad.CurLang switch
        {
            LanguageType.None => string.IsNullOrEmpty(row.zh_cn) ? row.en_us : row.zh_cn,
            LanguageType.zh_cn => row.zh_cn,
            LanguageType.en_us => row.en_us,
            LanguageType.es_es => row.es_es,
            LanguageType.pt_pt => row.pt_pt,
            LanguageType.ja_jp => row.ja_jp,
            _ => "",
        };
        return text ?? "";
    }

    public static string GetByKey(string key, params object?[] args) => string.Format(GetByKey(key), args);

    /// <summary>The table is read again when it is next needed.</summary>
    public static void ClearInstance() => s_instance = null;
}
