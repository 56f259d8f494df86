namespace ryxTessolin.Scripts.Common;

using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.RovoveRidor02.Scripts.UI;
using ryxTessolin.Scripts.UI;

/// <summary>What the game remembers about its player, as the preferences have it at that moment: another window may add to it.</summary>
public class GameDataMgr : BaseManager<GameDataMgr>
{
    /// <summary>What advertisements are asked for by.</summary>
    public static string AD_Banner01 = "600001", AD_Banner02 = "600002", AD_Banner03 = "600003", AD_Banner04 = "600004",
        AD_Banner05 = "600005";
    public static string AD_Reward01 = "610001", AD_Reward02 = "610002", AD_Reward03 = "610003", AD_Reward04 = "610004",
        AD_Reward05 = "610005", AD_Reward06 = "610006", AD_Reward07 = "610007";
    public static string AD_In01 = "620001", AD_In02 = "620002", AD_In03 = "620003", AD_In04 = "620004", AD_In05 = "620005",
        AD_In06 = "620006", AD_In07 = "620007";

    int _levelIndex;

    /// <summary>When the player last signed in.</summary>
    public DateTime dateTime;

    /// <summary>The player has paid for playing without advertisements.</summary>
    public bool Subs
    {
        get => Preferences.GetInt("_subs") == 1;
        set => Preferences.SetInt("_subs", value ? 1 : 0);
    }

    public int FIRST { get => Preferences.GetInt("_first"); set => Preferences.SetInt("_first", value); }
    public int SignTip { get => Preferences.GetInt("_signTip"); set => Preferences.SetInt("_signTip", value); }
    /// <summary>What hints cost.</summary>
    public int Bulb { get => Math.Max(Preferences.GetInt("_bulb"), 0); set => Preferences.SetInt("_bulb", value); }
    public int Money { get => Preferences.GetInt("_money"); set => Preferences.SetInt("_money", value); }
    public int SignCount
    {
        get => Math.Clamp(Preferences.GetInt("_signCount"), 0, SignInPanel.Week);
        set => Preferences.SetInt("_signCount", value);
    }

    // 1 is heard, whatever the names say.
    public int MuteMusic { get => Preferences.GetInt("_muteMusic", 1); set => Preferences.SetInt("_muteMusic", value); }
    public int MuteSound { get => Preferences.GetInt("_muteSound", 1); set => Preferences.SetInt("_muteSound", value); }
    /// <summary>1: wrong touches are heard, and confetti is thrown.</summary>
    public int Shake { get => Preferences.GetInt("_shake", 1); set => Preferences.SetInt("_shake", value); }

    /// <summary>The level that is played, from 1 on. Whoever opens one further ahead has passed all before it.</summary>
    public int LevelIndex
    {
        get => _levelIndex;
        set
        {
            LevelMgr.Check(value);
            if (value > PassedIndex + 1) PassedIndex = value - 1;
            _levelIndex = value;
            Preferences.SetInt("_levelIndex", value);
        }
    }

    /// <summary>The last level that was passed.</summary>
    public int PassedIndex
    {
        get => Preferences.GetInt("_passedIndex");
        set
        {
            Preferences.SetInt("_passedIndex", Math.Min(value, LevelMgr.maxLevel));
            DebugLog.Write($"Save Passed: {PassedIndex}");
        }
    }

    /// <summary>The level that is played is passed, and that is saved at once.</summary>
    internal void Pass()
    {
        PassedIndex = Math.Max(PassedIndex, LevelIndex);
        Save();
    }

    /// <summary>The first level that isn't passed is the one to play.</summary>
    public void Init()
    {
        _levelIndex = Math.Clamp(PassedIndex + 1, 1, LevelMgr.maxLevel);
        dateTime = ReadDateTime();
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
