namespace ryxTessolin.Plugins.Corvane.VemCore.Update;

/// <summary>Which materials a group of letters has in which language.</summary>
public class TMPFontManager : DataAsset
{
    [Authored]
    public class TMPLanguageItem
    {
        public LanguageType languageType;
        public Material[] fontMats = [];
    }

    [Authored]
    public class TMPFontGroup
    {
        public string key = "";
        public TMPLanguageItem[] languageItems = [];
        [Runtime] public Dictionary<LanguageType, TMPLanguageItem> languageItemDict = [];

        public void Init() => languageItemDict = languageItems.ToDictionary(static item => item.languageType);
    }

    public TMPFontGroup[] _fontList = [];

    static TMPFontManager? s_instance;

    public static TMPFontManager Instance => s_instance is { Alive: true } known ? known : Load();

    public static TMPFontManager Load()
    {
        if (s_instance is not { Alive: true }) s_instance = new();
        s_instance.Init();
        return s_instance;
    }

    public void Init()
    {
        foreach (TMPFontGroup group in _fontList) group.Init();
    }
}
