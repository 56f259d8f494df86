/*
 * Runs a week of daily rewards, of which one can be taken per calendar day. CheckSignIn decides
 * whether today's is open; SignCount and dateTime in the game data hold the progress. Show draws
 * the days and starts CountDown, whose ReFresh updates the clock, notices midnight and begins a
 * new week. Take is the one way to a reward, for the plain button and for GetDouble alike: it
 * records the day first and then hands the bulbs to flight.
 */
namespace ryxTessolin.Scripts.UI;

using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.RovoveRidor02.Scripts.UI;
using ryxTessolin.Scripts.Common;
using ryxTessolin.Scripts.Tables;

/// <summary>Seven days of signing in. Each brings bulbs, twice as many after an advertisement.</summary>
public class SignInPanel : BasePanel
{
    public const int Week = 7;

    /// <summary>The tile of the day that can be taken now, and that of the one taken today.</summary>
    public Texture? curTexture, defaultTexture;

    /// <summary>
    /// Item i is the tile of day i + 1.
    /// </summary>
    [Runtime] public List<Image> Items = [];
    [Runtime] public Text? Txt_Time;

    readonly BulbFlight flight = new();
    /// <summary>
    /// False from the click on Btn_Return until the next Show, so clicks during the exit clip do
    /// nothing.
    /// </summary>
    bool isClickable = true;
    /// <summary>
    /// Holds the wait passed to the last ReFreshItem. Above 0 it means the days were drawn as
    /// closed.
    /// </summary>
    int shownWait; // as the days were shown last

    static GameDataMgr Data => GameDataMgr.Instance;

    /// <summary>0 if today's reward can be taken, else the seconds until midnight.</summary>
    public static int CheckSignIn()
    {
        DateTime now = DateTime.Now, taken = Data.dateTime;
        // Compares dates, not elapsed time, so a reward taken just before midnight is followed by
        // the next one shortly after. At 22:30:15 the result is 86400 - 79200 - 1800 - 15 = 5385.
        // At 23:59:59 it is still 1, so 0 can't mean a day already taken.
        return now.Date == taken.Date ? 86400 - now.Hour * 3600 - now.Minute * 60 - now.Second : 0;
    }

    static int BulbsOf(int day) => StaticPool.GetInstance().Get<SignStatic>().GetByKey(day)?.Count ?? 0;

    public override void InitComponents()
    {
        FindComponent<Button>();
        FindComponent<Image>();
        FindComponent<Text>();
        if (GetUIComponent<Image>("Background") is { Alive: true } paper && paper.Transform.Find("Content") is { Alive: true } days)
        {
            foreach (Transform day in days.Children)
                if (day.SceneObject.Get<Image>() is { Alive: true } tile) Items.Add(tile);
            // The last day's tile lies outside Content and is named by the next number: with six
            // children it is Img_Item7. It has to be added last to keep the order of the days.
            if (paper.Transform.Find($"Img_Item{days.ChildCount + 1}") is { Alive: true } last
                && last.SceneObject.Get<Image>() is { Alive: true } large) Items.Add(large);
        }
        for (int i = 0; i < Items.Count; i++)
            if (Part(i, "Txt_Count") is { Alive: true } place && place.Get<Text>() is { Alive: true } count) count.text = $"x{BulbsOf(i + 1)}";
        if (GetUIComponent<Image>("Img_Time") is { Alive: true } plate && Below(plate, "Txt_Time") is { Alive: true } clock)
            Txt_Time = clock.Get<Text>();
        // Called once by hand, as the event comes only with a change. The listener stays until
        // destruction, so a hidden panel changes its language too.
        RefreshI18n(ResourceLoad.CurLang);
        EventManager.Instance.AddListener<LanguageType>(EventDefine.CHANGE_LANGUAGE, RefreshI18n);
    }

    protected override void OnDestroyed()
    {
        flight.Settle();
        ADCenter.Instance.ClearByTarget(this);
        EventManager.Instance.RemoveListener<LanguageType>(EventDefine.CHANGE_LANGUAGE, RefreshI18n);
    }

    SceneObject? Part(int day, string name) => Below(Items[day], name);

    public void RefreshI18n(LanguageType language)
    {
        int day = 0;
        foreach (Text? text in GetUIComponents<Text>("Txt_Day") ?? [])
            if (text is { Alive: true }) text.text = $"{I18nUtil.Instance.Get("Day")}{++day}";
        foreach ((string name, string key) in ((string, string)[])
            [("Txt_Get", "Get Reward"), ("Txt_DGet", "Reward"), ("Txt_NextDay", "NextDay")])
            if (GetUIComponent<Text>(name) is { Alive: true } text) text.text = I18nUtil.Instance.Get(key);
    }

    public override void Show(object? info = null)
    {
        base.Show(info);
        isClickable = true;
        SetClickable("Btn_GetDouble", true);
        SetShown<Image>("Img_Ad_Load", false);
        StartRoutine(CountDown());
        if (Get<Animator>() is { Alive: true } moves) moves.SetTrigger("Enter");
        // Draws the days first, which also sets shownWait; ReFresh then starts a new week if the
        // old one is full.
        ReFreshItem(CheckSignIn());
        ReFresh();
        if (!Data.Subs) AdU.PlayBannerAd(GameDataMgr.AD_Banner03, Screen.Width, 300, false);
    }

    public override void Hide(object? info = null)
    {
        base.Hide(info);
        flight.Settle();
        if (UIManager.Instance.GetPanel<TopBarPanel>(UIDefine.TopBarPanel) is { Alive: true } bar) bar.MyReset();
    }

    /// <summary>
    /// The remaining time is worked out from the clock at each tick, so delays between ticks don't
    /// add up.
    /// </summary>
    IEnumerator CountDown()
    {
        while (true)
        {
            ReFresh();
            yield return Wait.Seconds(MathF.Max(1, Clock.FixedStep));
        }
    }

    public override void ReFresh()
    {
        int wait = CheckSignIn();
        // ReFreshItem sets shownWait to 0, so this redraw happens once and not at every tick.
        if (wait == 0 && shownWait > 0) ReFreshItem(wait); // midnight
        // A full week stays on view with its checks until the day after the seventh reward.
        if (Data.SignCount == Week && wait == 0) StartWeek();
        Tell(wait);
    }

    void Tell(int wait)
    {
        // 5385 seconds become 01:29:45. At 0 the text is left alone, as ReFreshItem hides its
        // plate.
        if (wait > 0 && Txt_Time is { Alive: true } time) time.text = $"{wait / 3600:00}:{wait % 3600 / 60:00}:{wait % 60:00}";
    }

    void StartWeek()
    {
        Data.SignCount = 0;
        ReFreshItem(0);
    }

    // ---- the days ----

    public void ReFreshItem(int timeDiff)
    {
        shownWait = timeDiff;
        int taken = Data.SignCount;
        for (int i = 0; i < Items.Count; i++)
        {
            foreach (string mark in (string[])["Img_Mask", "Img_check"])
                if (Part(i, mark) is { Alive: true } shown) shown.Active = i < taken;
            if (i != taken && taken <= 5) Turn(i, false);
        }
        bool open = timeDiff == 0;
        SetShown<Button>("Btn_Get", open);
        SetShown<Button>("Btn_GetDouble", open);
        if (Txt_Time is { Alive: true } time) time.Transform.Parent!.SceneObject.Active = !open;
        Tell(timeDiff);
        if (!open && taken is >= 1 and <= 6) Mark(taken - 1, defaultTexture, false);
        if (open && taken <= 5) Mark(taken, curTexture, true);
    }

    /// <summary>Gives a day another tile.</summary>
    void Mark(int day, Texture? look, bool on)
    {
        if (day >= Items.Count) return;
        Image tile = Items[day];
        if (look is { Alive: true } picture) tile.Sprite = new(picture);
        tile.Transform.LocalScale = Vector3.One;
        if (tile.Get<Animator>() is { Alive: true } moves) moves.SetBool("Scale", on);
        Turn(day, on);
    }

    void Turn(int day, bool on)
    {
        if (Part(day, "bg") is not { Alive: true } rays) return;
        rays.Active = on;
        if (rays.Get<Animator>() is { Alive: true } moves) moves.SetBool("Rotate", on);
    }

    // ---- the reward ----

    public override void OnButtonClick(string? name)
    {
        if (!isClickable || GameMgr.Instance is not { Alive: true } game) return;
        switch (name)
        {
            case "Btn_Return":
                game.CountReturn();
                if (Get<Animator>() is { Alive: true } moves) moves.SetTrigger("Exit");
                isClickable = false;
                break;
            case "Btn_Get":
                Take(1);
                break;
            // If the day has been taken already, no advertisement is started, and the click merely
            // sounds and redraws.
            case "Btn_GetDouble" when CheckSignIn() == 0:
                SetShown<Image>("Img_Ad_Load", true);
                UIManager.Instance.OpenImmediately<AdMaskPanel>(UIDefine.AdMaskPanel, UILayer.mid);
                SetClickable("Btn_GetDouble", false);
                ADCenter.Instance.PlayRewardAD(ADNameConst.RewardAd, false, "", GetDouble);
                break;
        }
        game.PlaySound(false, "Click", 0);
        ReFreshItem(CheckSignIn());
    }

    /// <summary>Once a day, whatever was clicked twice.</summary>
    void Take(int times)
    {
        // Asked again at this point because an advertisement may answer long after the click, when
        // the day has perhaps been taken with Btn_Get.
        if (CheckSignIn() != 0 || Items.Count < Data.SignCount) return;
        // After a full week the count starts over, so this reward is day 1 and not day 8.
        if (Data.SignCount == Week) Data.SignCount = 0;
        int day = ++Data.SignCount;
        Data.dateTime = DateTime.Now;
        // Saved before the bulbs fly, so the day counts as taken even if the flight is cut short.
        Data.SaveDateTime();
        Data.Save();
        Transform? tile = day <= Items.Count ? Items[day - 1].Transform : null;
        // The picture that flies is the tile's second child; with fewer children flight gets null.
        SceneObject? icon = tile is { Alive: true, ChildCount: > 1 } ? tile.Child(1).SceneObject : null;
        flight.Begin(icon, BulbsOf(day) * times, static bar => bar.Txt_Bulb, ReachBack);
    }

    public void GetDouble(Error? error)
    {
        if (error is null)
        {
            Take(2);
            // This answer comes outside OnButtonClick, which otherwise redraws after a reward.
            ReFreshItem(CheckSignIn());
        }
        SetShown<Image>("Img_Ad_Load", false);
        UIManager.Instance.Hide(UIDefine.AdMaskPanel);
        SetClickable("Btn_GetDouble", true);
    }

    public void ReachBack(int index) => flight.Arrive();

    /// <summary>Called by the clip that takes the panel away, at its end.</summary>
    public void ExitCallBack()
    {
        UIManager.Instance.Hide(UIDefine.SignInPanel);
        UIManager.Instance.OpenSafeImmediately<MainPanel>(UIDefine.MainPanel, UILayer.mid); // it may never have come
    }
}
