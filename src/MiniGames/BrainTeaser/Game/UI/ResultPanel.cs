/*
 * Shows the screen after a solved riddle and pays out its reward. Show resets the panel and puts
 * the single reward into owed; Collect, reached from Btn_Get or through GetDouble once an
 * advertisement has answered, replaces that sum and starts the flight, and FlyAniCallBack then
 * moves it to the player's money coin by coin. Leave runs on hiding and on destruction and pays
 * the rest of owed, so that field must at any moment hold just what is still unpaid. OnButtonClick
 * also starts the purchase and the ways on, which hide this panel and so settle the reward.
 */
namespace ryxTessolin.Scripts.UI;

using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.RovoveRidor02.Scripts.UI;
using ryxTessolin.Scripts.BC;
using ryxTessolin.Scripts.Common;
using ryxTessolin.Scripts.Tables;

/// <summary>
/// What follows a solved riddle: its last word, a reward, and the ways on. The reward comes once each time: by coins that fly to
/// the top, and what hasn't arrived when the panel goes is the player's all the same.
/// </summary>
public class ResultPanel : BasePanel
{
    /// <summary>The coins that are seen to fly, for the single reward and for the multiplied one.</summary>
    public int getAniCount = 10, getAniDCount = 10;
    /// <summary>The figure that is counted up to.</summary>
    public double IQ;
    /// <summary>An advertisement follows the next "Next".</summary>
    [Runtime] public bool showAd;

    Transform? Light;
    Text? Text_Main, Txt_IQ;
    /// <summary>
    /// Seconds since Show, counted until just past 1; it drives the count up to IQ.
    /// </summary>
    float timer;
    int AimMoney, owed; // for each coin that arrives; what the player hasn't got yet
    /// <summary>
    /// Set by the first Collect and cleared by Show. It keeps a tap on Btn_Get and a late
    /// advertisement from both paying.
    /// </summary>
    bool collected;

    public override void InitComponents()
    {
        FindComponent<Button>();
        FindComponent<Text>();
        FindComponent<Image>();
        Text_Main = GetUIComponent<Text>("Text_Main");
        Txt_IQ = GetUIComponent<Text>("Txt_IQ");
        Light = Transform.Child(0);
    }

    /// <summary>What a solved riddle brings, paid by coins of equal worth.</summary>
    internal static int Reward(int coins = 10) => Base / coins * coins;

    static int Base => StaticPool.GetInstance().Get<GlobalConfigStatic>().GetByKey(5)?.Param1 ?? 0;
    /// <summary>
    /// Param1 is a factor in ten-thousandths, so a Base of 25 with 20000 gives 50, and a missing
    /// row leaves Base as it is. The product is formed as a long because it could overflow an int
    /// before the division.
    /// </summary>
    static int DoubleReward =>
        (int)((long)Base * (StaticPool.GetInstance().Get<GlobalConfigStatic>().GetByKey(2)?.Param1 ?? 10000) / 10000);

    void Write(string name, string text)
    {
        if (GetUIComponent<Text>(name) is { Alive: true } place) place.text = text;
    }

    void Group(string name, bool shown)
    {
        if (Transform.Find(name) is { Alive: true } group) group.SceneObject.Active = shown;
    }

    public override void Show(object? info = null)
    {
        base.Show(info);
        GameDataMgr data = GameDataMgr.Instance;
        Write("Txt_Next", I18nUtil.Instance.Get("Next"));
        Write("Txt_Com", I18nUtil.Instance.Get("Comp"));
        Write("Text_Main", data.LevelInfo?.TAG ?? "");
        // Removed before it is added, so that a second Show without a Hide between doesn't leave
        // the listener registered twice. It has to be in place before the top bar is opened below,
        // whose MoveEnd raises this event.
        EventManager.Instance.RemoveListener(EventDefine.TOPBAR_MOVE_END, ReFreshMoneyPos);
        EventManager.Instance.AddListener(EventDefine.TOPBAR_MOVE_END, ReFreshMoneyPos);
        Stay(false);
        ThrowConfetti();
        Play("Endlihua", 0);
        SetClickable("Btn_GetDouble", true);
        SetShown<Button>("Btn_GetDouble", true);
        SetClickable("Btn_RemoveADS", true);
        // Held back at first, while the button for the double reward is there at once;
        // EnterCallBack schedules its return.
        SetShown<Button>("Btn_Get", false);
        SetShown<Button>("Btn_RemoveADS", GameMgr.Instance is { Alive: true, WonAnew: true });
        timer = 0;
        Group("PL_ADS", true);
        Group("PL_Normal", false);
        SetShown<Image>("Img_Ad_Load", false);
        if (!data.Subs) AdU.PlayBannerAd(GameDataMgr.AD_Banner05, Screen.Width, 300, false);
        if (GameMgr.Instance is { Alive: true } game) game.ResultShown();
        (showAd, collected) = (false, false);
        // Owed from the start, so a player who leaves without pressing a button still gets the
        // single reward. It is rounded as in Collect, which makes the sum on the button the sum
        // that is paid.
        owed = Reward(getAniCount);
        Write("Txt_Get", $"+{owed}");
        Write("Txt_GetDouble", $"+{DoubleReward / getAniDCount * getAniDCount}");
        UIManager.Instance.OpenSafeImmediately<TopBarPanel>(UIDefine.TopBarPanel, UILayer.top);
    }

    static void Play(string sound, int channel)
    {
        if (GameMgr.Instance is { Alive: true } game) game.PlaySound(false, sound, channel);
    }

    void Stay(bool on)
    {
        if (Get<Animator>() is { Alive: true } moves) moves.SetBool("Stay", on);
    }

    /// <summary>
    /// The panel and the particles are seen by different cameras, so the place goes from the first
    /// camera's world to the screen and from there into the second's world. Z is then set to 0, as
    /// the conversion may give another depth. Without a light that has a child, or without either
    /// camera, nothing is thrown.
    /// </summary>
    void ThrowConfetti()
    {
        if (Light is not { Alive: true, ChildCount: > 0 } light || UIManager.Instance.UICamera is not { Alive: true } from
            || ParticleMgr.Instance.particleCamera is not { Alive: true } to) return;
        Vector3 place = to.ScreenToWorld(from.WorldToScreen(light.Child(0).Position));
        ParticleMgr.Instance.Play(ParticleDefine.CaiDai, place with { Z = 0 });
    }

    /// <summary>Called by the clip that brings the panel, at its end.</summary>
    public void EnterCallBack()
    {
        Stay(true);
        // Leave cancels this call, so it doesn't reach a panel that has been hidden in the
        // meantime.
        CallLater(nameof(ShowBtnGet), 2);
    }

    /// <summary>
    /// The double reward may have been collected during the delay; the button then stays hidden.
    /// </summary>
    public void ShowBtnGet() => SetShown<Button>("Btn_Get", !collected);

    /// <summary>Coins fly to where the top bar has its coin.</summary>
    public void ReFreshMoneyPos()
    {
        if (UIManager.Instance.GetPanel<TopBarPanel>(UIDefine.TopBarPanel) is { Alive: true, Img_Money: { Alive: true } coin }
            && Transform.Find("Target01") is { Alive: true } target) target.Position = coin.Transform.Position;
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        // Stops growing once it has passed 1, after which the text stays at IQ itself. With an IQ
        // of 120 the text reads 60 after half a second.
        if (timer <= 1) timer += Clock.Delta;
        if (Txt_IQ is { Alive: true } text) text.text = $"IQ:{(float)Math.Round(timer > 1 ? IQ : IQ * timer, 2)}";
    }

    // ---- the reward ----

    void Collect(int reward, int icons, float speed, bool byAdvertisement)
    {
        if (collected || GameMgr.Instance is not { Alive: true } game) return;
        collected = true;
        AnalysisCenter.Instance.OnLevelGetReward(GameDataMgr.Instance.LevelIndex, byAdvertisement);
        AimMoney = reward / icons;
        owed = AimMoney * icons;
        SetShown<Button>("Btn_RemoveADS", false);
        // The bar may have moved since the target was last placed, and the flight takes the
        // target's position on the next step.
        ReFreshMoneyPos();
        if (GetUIComponent<Image>("Img_Icon") is { Alive: true } icon && Transform.Find("Target01") is { Alive: true } target)
            game.PlayFlyAni(icon.SceneObject, target.LocalPosition, icons, speed, FlyAniCallBack, icon.Transform.Parent, Transform);
        SetShown<Button>("Btn_Get", false);
        SetShown<Button>("Btn_GetDouble", false);
    }

    /// <summary>
    /// Runs for a coin that arrives. The money is paid before the bar is refreshed, so the bar
    /// shows the new total, and MONEY_GET then makes it play its animation.
    /// </summary>
    public void FlyAniCallBack(int index)
    {
        // After hiding, Leave has already paid the rest, so a late coin has nothing left to bring.
        if (!SceneObject.Active) return;
        // Never more than is still owed, so surplus arrivals bring 0.
        Pay(Math.Min(AimMoney, owed));
        Play("Coins", 1);
        UIManager.Instance.ReFresh(UIDefine.TopBarPanel);
        EventManager.Instance.TriggerEvent(EventDefine.MONEY_GET);
    }

    /// <summary>
    /// The one place where owed shrinks and money grows, which keeps the two in step. Paying owed
    /// itself leaves 0, so a second Leave adds nothing.
    /// </summary>
    void Pay(int coins)
    {
        owed -= coins;
        if (coins > 0) GameDataMgr.Instance.Money += coins;
    }

    /// <summary>
    /// Answers the rewarded advertisement. An error brings no reward, but the loading image and the
    /// mask go and the button works again either way, so the player can retry.
    /// </summary>
    public void GetDouble(Error? error)
    {
        if (error is null) Collect(DoubleReward, getAniDCount, 2000, true);
        SetShown<Image>("Img_Ad_Load", false);
        UIManager.Instance.Hide(UIDefine.AdMaskPanel);
        SetClickable("Btn_GetDouble", true);
    }

    public override void Hide(object? info = null)
    {
        base.Hide(info);
        Leave();
        if (GameMgr.Instance is { Alive: true } game) game.RecoverFly();
        ParticleMgr.Instance.Stop(ParticleDefine.CaiDai);
        PurchaseCenter.Instance.ClearCallBack();
    }

    /// <summary>
    /// Shared by Hide and OnDestroyed, and harmless when both run: the first call empties owed. The
    /// manager is reached through Existing with a null check, since on destruction there may be
    /// none any more.
    /// </summary>
    void Leave()
    {
        Pay(owed);
        CancelCalls();
        ADCenter.Instance.ClearByTarget(this);
        UIManager.Existing?.Hide(UIDefine.AdMaskPanel); // of an advertisement that hasn't answered
        EventManager.Instance.RemoveListener(EventDefine.TOPBAR_MOVE_END, ReFreshMoneyPos);
    }

    protected override void OnDestroyed() => Leave();

    // ---- the ways on ----

    public override void OnButtonClick(string? name)
    {
        if (GameMgr.Instance is not { Alive: true } game) return;
        game.PlaySound(false, "Click", 0);
        switch (name)
        {
            case "Btn_Get":
                // Base is passed unrounded, as Collect does the rounding.
                Collect(Base, getAniCount, 1200, false);
                break;
            case "Btn_GetDouble":
                // The mask and the disabled button stand until GetDouble answers, which keeps a
                // second advertisement from being asked for meanwhile. Leave takes the mask down
                // if the panel goes first.
                UIManager.Instance.OpenImmediately<AdMaskPanel>(UIDefine.AdMaskPanel, UILayer.mid);
                SetShown<Image>("Img_Ad_Load", true);
                SetClickable("Btn_GetDouble", false);
                ADCenter.Instance.PlayRewardAD(ADNameConst.RewardAd, false, "", GetDouble);
                break;
            case "Btn_Next":
                // Show clears showAd, so it has to be set while the panel is up to count here.
                if (showAd && !GameDataMgr.Instance.Subs)
                {
                    game.count = 0;
                    game.PlayInterstitial(GameDataMgr.AD_In01);
                }
                LevelMgr.Instance.ContinueNext();
                NextLevel(null);
                break;
            case "Btn_Replay":
                // Hiding comes first, so the old reward is paid before the same level is opened
                // again.
                UIManager.Instance.Hide(UIDefine.ResultPanel);
                LevelMgr.Instance.Open(GameDataMgr.Instance.LevelIndex);
                UIManager.Instance.Show(UIDefine.GamePanel);
                if (!GameDataMgr.Instance.Subs) game.PlayInterstitial(GameDataMgr.AD_In05);
                break;
            case "Btn_ReturnToHome":
                game.CountReturn();
                ReturnToHome();
                break;
            case "Btn_Com":
                ReturnToHome();
                break;
            case "Btn_RemoveADS":
                // Blocked while the purchase runs; DidPurchaseCancel makes it clickable again.
                SetClickable(name, false);
                PurchaseCenter.Instance.BindCallBack(game.DidPurchaseFinish, DidPurchaseCancel, null);
                PurchaseCenter.Instance.SetOtherInfo(PurchaseConst.SKU_TYPE, SkuType.SUBS);
                PurchaseCenter.Instance.StartPurchase(GamekeyU.getSubsProductId());
                break;
        }
    }

    public void ReturnToHome()
    {
        UIManager.Instance.Hide(UIDefine.ResultPanel);
        TessolinEnter.Instance.Finish();
    }

    /// <summary>
    /// With an error the panel stays open. Otherwise it is hidden, and its reward thereby settled,
    /// before START_NEXT_LEVEL is raised.
    /// </summary>
    public void NextLevel(Error? error)
    {
        if (error is not null) return;
        UIManager.Instance.Hide(UIDefine.ResultPanel);
        NextLevel();
    }

    public void NextLevel() => EventManager.Instance.TriggerEvent(EventDefine.START_NEXT_LEVEL);

    public void DidPurchaseCancel() => SetClickable("Btn_RemoveADS", true);
    public void DidPurchaseFinish() => SetShown<Button>("Btn_RemoveADS", false);
    public void PlayAni() { }
    public void ShakeAndSound() { }
}
