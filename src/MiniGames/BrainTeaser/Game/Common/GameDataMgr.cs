namespace ryxTessolin.Scripts.Common;

using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.RovoveRidor02.Scripts.UI;
using ryxTessolin.Scripts.UI;

/// <summary>What the game remembers about its player. Each value is saved when it is set.</summary>
public class GameDataMgr : BaseManager<GameDataMgr>
{
    /// <summary>What advertisements are asked for by.</summary>
    public static string AD_Banner01 = "600001", AD_Banner02 = "600002", AD_Banner03 = "600003", AD_Banner04 = "600004",
        AD_Banner05 = "600005";
    public static string AD_Reward01 = "610001", AD_Reward02 = "610002", AD_Reward03 = "610003", AD_Reward04 = "610004",
        AD_Reward05 = "610005", AD_Reward06 = "610006", AD_Reward07 = "610007";
    public static string AD_In01 = "620001", AD_In02 = "620002", AD_In03 = "620003", AD_In04 = "620004", AD_In05 = "620005",
        AD_In06 = "620006", AD_In07 = "620007";

    bool _subs;
    int _first, _signTip, _levelIndex, _passedIndex, _bulb, _money, _signCount, _muteMusic = 1, _muteSound = 1, _shake;

    /// <summary>When the player last signed in.</summary>
    public DateTime dateTime;

    static void Keep(ref int field, int value, string key)
    {
        field = value;
        Preferences.SetInt(key, value);
    }

    /// <summary>The player has paid for playing without advertisements.</summary>
    public bool Subs
    {
        get => _subs;
        set
        {
            _subs = value;
            Preferences.SetInt("_subs", value ? 1 : 0);
        }
    }

    public int FIRST { get => _first; set => Keep(ref _first, value, "_first"); }
    public int SignTip { get => _signTip; set => Keep(ref _signTip, value, "_signTip"); }
    /// <summary>What hints cost.</summary>
    public int Bulb { get => _bulb; set => Keep(ref _bulb, value, "_bulb"); }
    public int Money { get => _money; set => Keep(ref _money, value, "_money"); }
    public int SignCount { get => _signCount; set => Keep(ref _signCount, value, "_signCount"); }

    // 1 is heard, whatever the names say.
    public int MuteMusic { get => _muteMusic; set => Keep(ref _muteMusic, value, "_muteMusic"); }
    public int MuteSound { get => _muteSound; set => Keep(ref _muteSound, value, "_muteSound"); }
    /// <summary>1: wrong touches are heard, and confetti is thrown.</summary>
    public int Shake { get => _shake; set => Keep(ref _shake, value, "_shake"); }

    /// <summary>The level that is played, from 1 on. Whoever opens one further ahead has passed all before it.</summary>
    public int LevelIndex
    {
        get => _levelIndex;
        set
        {
            LevelMgr.Check(value);
            if (value > PassedIndex + 1) PassedIndex = value - 1;
            Keep(ref _levelIndex, value, "_levelIndex");
        }
    }

    /// <summary>The last level that was passed.</summary>
    public int PassedIndex
    {
        get => _passedIndex;
        set
        {
            Keep(ref _passedIndex, Math.Min(value, LevelMgr.maxLevel), "_passedIndex");
            DebugLog.Write($"Save Passed: {_passedIndex}");
        }
    }

    /// <summary>The level that is played is passed.</summary>
    internal void Pass() => PassedIndex = Math.Max(PassedIndex, LevelIndex);

    /// <summary>Reads everything anew. The first level that isn't passed is the one to play.</summary>
    public void Init()
    {
        _passedIndex = Preferences.GetInt("_passedIndex");
        _signTip = Preferences.GetInt("_signTip");
        _first = Preferences.GetInt("_first");
        _subs = Preferences.GetInt("_subs") == 1;
        _levelIndex = Math.Clamp(_passedIndex + 1, 1, LevelMgr.maxLevel);
        (_bulb, _money, _signCount) = (Preferences.GetInt("_bulb"), Preferences.GetInt("_money"), Preferences.GetInt("_signCount"));
        dateTime = ReadDateTime();
        (_muteMusic, _muteSound) = (Preferences.GetInt("_muteMusic", 1), Preferences.GetInt("_muteSound", 1));
        _shake = Preferences.GetInt("_shake", 1);
    }

    static DateTime ReadDateTime()
    {
        static int Part(string name, int otherwise = 1) => Preferences.GetInt("signIn" + name, otherwise);
        try { return new(Part("Year", 2020), Part("Month"), Part("Day"), Part("Hour"), Part("Minute"), Part("second")); }
        catch (ArgumentOutOfRangeException) { return new(2020, 1, 1, 1, 1, 1); } // a damaged file is no reason not to play
    }

    public void SaveDateTime()
    {
        foreach ((string name, int value) in ((string, int)[])[("Year", dateTime.Year), ("Month", dateTime.Month), ("Day", dateTime.Day),
            ("Hour", dateTime.Hour), ("Minute", dateTime.Minute), ("second", dateTime.Second)])
            Preferences.SetInt("signIn" + name, value);
    }

    public void Save() => Preferences.Save();

    /// <summary>The level that is played, in the language that is shown; none if the table doesn't have it.</summary>
    public LevelInfo? LevelInfo => LevelConfig.Instance.Of(LevelIndex);

    /// <summary>True once: at the first level of a new player.</summary>
    public bool FirstEvent()
    {
        if (FIRST != 0 || LevelIndex != 1) return false;
        FIRST = 1;
        return true;
    }

    static void OpenSignIn()
    {
        UIManager.Instance.Hide(UIDefine.MainPanel); // it may not even have come, and brought the bar to which bulbs fly
        UIManager.Instance.OpenSafeImmediately<TopBarPanel>(UIDefine.TopBarPanel, UILayer.top);
        UIManager.Instance.OpenSafeImmediately<SignInPanel>(UIDefine.SignInPanel, UILayer.mid);
    }

    /// <summary>Shows the player once where he signs in.</summary>
    public void SignTipEvent()
    {
        if (SignTip != 0) return;
        OpenSignIn();
        SignTip = 1;
    }

    /// <summary>Asks to sign in once a day, from the second day on.</summary>
    public void SignTipFirstOpenEvent()
    {
        DateTime today = DateTime.Today;
        int year = Preferences.GetInt("LoginYear"), day = Preferences.GetInt("LoginDay");
        if (year >= today.Year && day >= today.DayOfYear) return;
        Preferences.SetInt("LoginYear", today.Year);
        Preferences.SetInt("LoginDay", today.DayOfYear);
        if (year > 0) OpenSignIn();
    }
}
