/*
 * Routes the menu's buttons to the game, the level list, signing in, the shop, the settings and a
 * purchase. Show opens the top bar, rewrites the texts, sets the red marks and starts the entry
 * animation. The methods at the end are called from animation clips and pass triggers on. The
 * figures share aniState and aniCount: a touch raises the count, and AniSet uses it to leave the
 * first state.
 */
namespace ryxTessolin.Scripts.UI;

using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.RovoveRidor02.Scripts.UI;
using ryxTessolin.Scripts.Common;
using ryxTessolin.Scripts.Tables;

/// <summary>The main menu: play on, choose a level, sign in, buy bulbs, change settings. Two figures pass the time there.</summary>
public class MainPanel : BasePanel
{
    /// <summary>
    /// "Leisure3" is the starting state, and the only one that AniSet replaces.
    /// </summary>
    string aniState = "Leisure3";
    int aniCount;

    public override void InitComponents()
    {
        FindComponent<Button>();
        FindComponent<Image>();
        FindComponent<Text>();
        RefreshI18n(ResourceLoad.CurLang);
        // Kept until OnDestroyed and not just until Hide, so a hidden menu follows a change of
        // language too.
        EventManager.Instance.AddListener<LanguageType>(EventDefine.CHANGE_LANGUAGE, RefreshI18n);
    }

    protected override void OnDestroyed() =>
        EventManager.Instance.RemoveListener<LanguageType>(EventDefine.CHANGE_LANGUAGE, RefreshI18n);

    /// <summary>
    /// Reads the texts from the current language and not from the parameter. The quiz line also
    /// holds the level number, so it goes stale when the level changes.
    /// </summary>
    public void RefreshI18n(LanguageType language)
    {
        Write("Text_Title", Localization.GetByKey("title"));
        Write("Text_Start", I18nUtil.Instance.Get("Start"));
        Write("Text_Quiz", $"{I18nUtil.Instance.Get("Quiz")} {GameDataMgr.Instance.LevelIndex}");

        void Write(string name, string words)
        {
            // A label that isn't in the layout is passed over.
            if (GetUIComponent<Text>(name) is { Alive: true } text) text.text = words;
        }
    }

    public override void Show(object? info = null)
    {
        base.Show(info);
        if (GameMgr.Instance is { Alive: true } game) game.Reveal();
        GameDataMgr data = GameDataMgr.Instance;
        // GamePanel and LevelPanel hide the top bar, so it is opened again on each return to the
        // menu.
        UIManager.Instance.OpenImmediately<TopBarPanel>(UIDefine.TopBarPanel, UILayer.top);
        if (Get<Animator>() is { Alive: true } moves)
        {
            moves.SetTrigger("Enter");
            moves.SetBool("Stay", false);
        }
        // Needed even if the language is the same, as LevelIndex may have moved on since the last
        // Show.
        RefreshI18n(ResourceLoad.CurLang);
        SetShown<Image>("Img_Red_Sign", SignInPanel.CheckSignIn() == 0);
        // The mark appears when the money covers the price in the row with key 2. If that row
        // can't be found, the comparison with null is false and the mark stays hidden.
        SetShown<Image>("Img_Red_Shop", data.Money >= StaticPool.GetInstance().Get<StoreStatic>().GetByKey(2)?.CostCount);
        aniCount = 0;
        if (!data.Subs) AdU.PlayBannerAd(GameDataMgr.AD_Banner01, Screen.Width, 300, false);
        data.SignTipFirstOpenEvent();
        SetShown<Button>("Btn_Ad", false);
    }

    public override void OnButtonClick(string? name)
    {
        // A disabled menu ignores the click altogether, sound included.
        if (!Enabled || GameMgr.Instance is not { Alive: true } game) return;
        switch (name)
        {
            case "Btn_Start":
                game.CountReturn();
                GameStart(null);
                break;
            case "Btn_Level":
                game.CountReturn();
                ShowLevel(null);
                break;
            case "Btn_SignIn":
                UIManager.Instance.Hide(UIDefine.MainPanel);
                UIManager.Instance.OpenSafeImmediately<SignInPanel>(UIDefine.SignInPanel, UILayer.mid);
                break;
            case "Btn_Shop":
                UIManager.Instance.Hide(UIDefine.MainPanel);
                UIManager.Instance.OpenSafeImmediately<ShopPanel>(UIDefine.ShopPanel, UILayer.mid);
                break;
            case "Btn_Setting":
                UIManager.Instance.OpenSafe<SettingPanel>(UIDefine.SettingPanel, UILayer.top);
                break;
            case "Btn_Ad":
                // Off while the purchase runs, so that it can't be started twice;
                // DidPurchaseCancel turns it on again.
                SetClickable("Btn_Ad", false);
                PurchaseCenter.Instance.BindCallBack(null, DidPurchaseCancel, null);
                PurchaseCenter.Instance.StartPurchase(GamekeyU.getSubsProductId());
                break;
            case "SKL_Relax":
                DebugLog.Write("SKL_Relax");
                Answer(name);
                // Must come before AniSet, which changes nothing while the count is below 3.
                aniCount = 3;
                if (aniState == "Leisure3") AniSet();
                break;
            // Raises the count like the other figure, but leaves the change of state to the next
            // call of AniSet.
            case "SKL_Jiansheng":
                Answer(name);
                aniCount = 3;
                break;
        }
        // Also reached by names without a case above.
        game.PlaySound(false, "Click", 0);
    }

    /// <summary>
    /// The figure's name is that of its button, whose own Animator gets the trigger.
    /// </summary>
    void Answer(string figure)
    {
        if (GetUIComponent<Button>(figure) is { Alive: true } touched && touched.Get<Animator>() is { Alive: true } moves)
            moves.SetTrigger("Touch");
    }

    /// <summary>
    /// The button passes null, which counts as success; an error leaves the menu as it is.
    /// </summary>
    public void GameStart(Error? error)
    {
        if (error is null) EventManager.Instance.TriggerEvent(EventDefine.START_GAME);
    }

    public void ShowLevel(Error? error)
    {
        if (error is not null) return;
        UIManager.Instance.Hide(UIDefine.MainPanel);
        UIManager.Instance.OpenSafeImmediately<LevelPanel>(UIDefine.LevelPanel, UILayer.mid);
    }

    public void DidPurchaseCancel() => SetClickable("Btn_Ad", true);
    public void DidPurchaseFinish() => SetShown<Button>("Btn_Ad", false);

    // ---- called by the menu's clips ----

    public void TopBarEnterAni()
    {
        // The bar is animated through its own Animator, and nothing happens if it isn't open.
        if (UIManager.Instance.GetPanel<TopBarPanel>(UIDefine.TopBarPanel) is { Alive: true } bar
            && bar.Get<Animator>() is { Alive: true } moves)
            moves.SetTrigger("Enter");
    }

    /// <summary>
    /// Undoes the false that Show gave "Stay" when the entry began.
    /// </summary>
    public void StayAni()
    {
        if (Get<Animator>() is not { Alive: true } moves) return;
        moves.SetBool("Stay", true);
        moves.SetBool("Red", true);
    }

    public void AniSet()
    {
        // Works once: after one of the four names is chosen, aniState is no longer "Leisure3" and
        // the choice stands.
        if (aniCount >= 3 && aniState == "Leisure3")
            aniState = ((string[])["Leisure1", "Leisure2", "Fitness1", "Fitness2"])[RandomSource.Shared.Range(0, 4)];
        if (aniCount >= 7) aniCount = 0;
    }
}
