/*
 * Loads the unit and skin tables, and describes the rows of the skin and language tables. Each row
 * class names its key column and fills its fields from the column texts in LoadByLine; lookups go
 * through its static cacheMap. Setting CurLang sends LangChange, on which living LangProxy
 * components write their texts again.
 */
namespace VelkorEnter;

public class RefDataMgr : BaseRefDataMgr<RefDataMgr, VelkorEnter, D2TableMgr>
{
    protected override IEnumerable<IEnumerator> Loads => [Co_LoadGeneric(RefUnits.cacheMap), Co_LoadGeneric(RefSkin.cacheMap)];
}

/// <summary>
/// Counting starts at 1, so Player is 2 and 0 matches no member.
/// </summary>
public enum SkinType { Item = 1, Player }

public class RefSkin : RefBase
{
    public static readonly OrderedDictionary<int, RefSkin> cacheMap = [];

    public int SkinId, OtherID;
    public SkinType SkinType;
    public UnLockType UnLockType;

    public override string GetFirstKeyName() => "SkinId";

    public override void LoadByLine(Dictionary<string, string> _value, int _line)
    {
        base.LoadByLine(_value, _line);
        SkinId = GetInt("SkinId");
        SkinType = (SkinType)GetEnum("SkinType", typeof(SkinType));
        UnLockType = (UnLockType)GetEnum("UnLockType", typeof(UnLockType));
        OtherID = GetInt("OtherID");
    }

    public static RefSkin? GetRef(int itemID) => Find(cacheMap, itemID);
}

/// <summary>The game's texts. The key is also what is shown in every language but Chinese.</summary>
public class RefLanguage : RefBase
{
    public static readonly OrderedDictionary<string, RefLanguage> cacheMap = [];
    public static int curLang = (int)SystemLanguage.English;

    public string Key = "", CN = "";

    public static int CurLang
    {
        get => curLang;
        set
        {
            curLang = value;
            Send.SendMsg(SendType.LangChange);
        }
    }

    public override string GetFirstKeyName() => "Key";

    public override void LoadByLine(Dictionary<string, string> _value, int _line)
    {
        base.LoadByLine(_value, _line);
        Key = GetString("Key");
        CN = GetString("CN");
    }

    public static string GetValue(string? _key)
    {
        if (string.IsNullOrEmpty(_key)) return "";
        // An unknown key is shown as it is, so a text missing from the table still appears.
        if (!cacheMap.TryGetValue(_key, out RefLanguage? found)) return _key;
        bool chinese = (SystemLanguage)curLang is SystemLanguage.Chinese or SystemLanguage.ChineseSimplified;
        // The table writes a line break as a backslash and an n, which becomes a real one here; an
        // empty cell falls back to the key.
        string text = (chinese ? found.CN : found.Key).Replace("\\n", "\n");
        return text == "" ? _key : text;
    }

    public static string GetValueParam(string _key, params object[] _obj) => string.Format(GetValue(_key), _obj);
}
