/*
 * Runs the controls around the current level. Show subscribes to the level's events and resets the
 * buttons; Hide and OnDestroyed unsubscribe. A click on the hint button either spends a bulb and
 * shows the hint as text, as a picture or through an event, or opens the shop. Skipping goes
 * through a rewarded advertisement whose callback shows the result. isShowHint ties these paths
 * together, since ReFresh and Show decide by it what is visible.
 */
namespace ryxTessolin.Scripts.UI;

using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.RovoveRidor02.Scripts.UI;
using ryxTessolin.Scripts.BC;
using ryxTessolin.Scripts.Common;
using ryxTessolin.Scripts.Level;

/// <summary>What stands around a riddle: its number, the way back, and the hint.</summary>
public class GamePanel : BasePanel
{
    Text? txt_Title, txt_Hint;
    Image? img_Hint;
    Transform? pl_Hint;
    /// <summary>
    /// Set by ShowHint and cleared by Hide and HideTxtHint. While it is true, Btn_Hint stays
    /// hidden.
    /// </summary>
    bool isShowHint;

    /// <summary>
    /// The delegates are made anew on each call, but those with the same target and method are
    /// equal, so a later list can still remove what an earlier one added.
    /// </summary>
    static (string Name, Action Call)[] Handlers(GamePanel panel) =>
    [
        (EventDefine.UPDATE_TITLE, panel.OnUpdateTitle), (EventDefine.LEVEL_PASSED, panel.OnLevelPassed),
        (EventDefine.OPEN_RESULT_PANEL, panel.OnOpenResultPanel), (EventDefine.HIDE_Hint, panel.HideTxtHint),
    ];

    public override void InitComponents()
    {
        FindComponent<Button>();
        FindComponent<Image>();
        FindComponent<Text>();
        // The title's text is taken as the first child of its image, so that child must stay in
        // first place.
        if (GetUIComponent<Image>("Img_Title") is { Alive: true } title) txt_Title = title.Transform.Child(0).SceneObject.Get<Text>();
        img_Hint = GetUIComponent<Image>("Img_Hint");
        txt_Hint = GetUIComponent<Text>("Txt_Hint");
        if (txt_Hint) pl_Hint = txt_Hint!.Transform.Parent;
    }

    void Listen(bool on)
    {
        foreach ((string name, Action call) in Handlers(this))
        {
            // Removing before adding keeps a second Show without a Hide between them from
            // subscribing twice, which would run the handlers twice per event.
            EventManager.Instance.RemoveListener(name, call);
            if (on) EventManager.Instance.AddListener(name, call);
        }
    }

    public override void Show(object? info = null)
    {
        base.Show(info);
        Listen(true);
        UIManager.Instance.Hide(UIDefine.TopBarPanel);
        OnUpdateTitle();
        // After a Hide the flag is false and the plate starts out hidden. If Show is repeated
        // while a hint is open, the hint stays.
        ShowPlate(isShowHint);
        ReFresh();
        if (!GameDataMgr.Instance.Subs) AdU.PlayBannerAd(GameDataMgr.AD_Banner04, Screen.Width, 300, false);
        SetShown<Image>("Img_Ad_Load", false);
        SetShown<Image>("Img_Ad_Load1", false);
    }

    public override void Hide(object? info = null)
    {
        base.Hide(info);
        isShowHint = false;
        Listen(false);
    }

    protected override void OnDestroyed()
    {
        Listen(false);
        ADCenter.Instance.ClearByTarget(this);
    }

    void ShowPlate(bool shown)
    {
        if (pl_Hint is { Alive: true } plate) plate.SceneObject.Active = shown;
    }

    public override void ReFresh()
    {
        base.ReFresh();
        SetShown<Button>("Btn_Hint", !isShowHint);
        // With a hint open, the skip button and Img_ADS are left as they are.
        if (isShowHint) return;
        SetClickable("Btn_Hint", true);
        SetShown<Button>("Btn_Skip", false);
        SetClickable("Btn_Skip", false);
        SetShown<Image>("Img_ADS", false);
    }

    public void OnUpdateTitle()
    {
        if (txt_Title is { Alive: true } title) title.text = I18nUtil.Instance.Get("Quiz") + GameDataMgr.Instance.LevelIndex;
    }

    public void OnLevelPassed() => Enabled = false; // no clicks until the result
    public void OnOpenResultPanel() => Enabled = true;

    /// <summary>
    /// Brings the hint button back without a ReFresh, so the same hint can be asked for again, at
    /// the usual price.
    /// </summary>
    public void HideTxtHint()
    {
        if (pl_Hint is not { Alive: true }) return;
        isShowHint = false;
        ShowPlate(false);
        SetShown<Button>("Btn_Hint", true);
        if (txt_Title is { Alive: true } title) title.SceneObject.Active = true;
    }

    public override void OnButtonClick(string? name)
    {
        // Enabled is false between LEVEL_PASSED and OPEN_RESULT_PANEL, so clicks in that time end
        // here, before the sound.
        if (!Enabled || GameMgr.Instance is not { Alive: true } game) return;
        // The "or" belongs to the pattern, so both names are refused only after a win.
        if (game.Won && name is "Btn_Hint" or "Btn_Skip") return; // nobody pays for help with a solved riddle
        game.PlaySound(false, "Click", 0);
        switch (name)
        {
            case "Btn_Return":
                EventManager.Instance.TriggerEvent(EventDefine.CANCEL_LEVEL);
                game.HideTitle();
                UIManager.Instance.Hide(UIDefine.GamePanel);
                LevelMgr.Instance.CloseCur();
                TessolinEnter.Instance.Close();
                break;
            case "Btn_Hint":
                // A level with an IdeaLevelBehavior needs no bulb. For the others this check keeps
                // ShowHint from taking the count below zero.
                if (IsAnswer || GameDataMgr.Instance.Bulb > 0) ShowHint(game);
                else UIManager.Instance.OpenSafeImmediately<ShopPanel>(UIDefine.ShopPanel, UILayer.mid);
                break;
            case "Btn_Skip":
                SetShown<Image>("Img_Ad_Load", true);
                // The mask stays up until SkipLevel hides it, which it does with or without an
                // error.
                UIManager.Instance.OpenSafeImmediately<AdMaskPanel>(UIDefine.AdMaskPanel, UILayer.mid);
                SetClickable("Btn_Skip", false);
                ADCenter.Instance.PlayRewardAD(ADNameConst.RewardAd, false, "", SkipLevel);
                break;
        }
    }

    /// <summary>The advertisement that lets a level be skipped has ended.</summary>
    public void SkipLevel(Error? error)
    {
        if (error is null && GameMgr.Instance is { Alive: true } game)
        {
            game.ShowResult();
            AnalysisCenter.Instance.OnLevelSkip(GameDataMgr.Instance.LevelIndex, game.GetTimeCost());
        }
        SetShown<Image>("Img_Ad_Load", false);
        UIManager.Instance.Hide(UIDefine.AdMaskPanel);
    }

    /// <summary>The advertisement that brings a bulb has ended.</summary>
    public void GetBulb(Error? error)
    {
        if (error is null) GameDataMgr.Instance.Bulb++;
        SetShown<Image>("Img_Ad_Load1", false);
        UIManager.Instance.Hide(UIDefine.AdMaskPanel);
        SetClickable("Btn_Hint", true);
        ReFresh();
    }

    /// <summary>Whoever asks for a hint has solved the riddle.</summary>
    static bool IsAnswer => LevelMgr.Instance.curLevel is { Alive: true } riddle && riddle.Get<IdeaLevelBehavior>() != null;

    void ShowHint(GameMgr game)
    {
        GameDataMgr data = GameDataMgr.Instance;
        AnalysisCenter.Instance.OnLevelTip(data.LevelIndex, game.GetTimeCost());
        game.PlaySound(false, "Tips", 0);
        if (!IsAnswer) data.Bulb--;
        // Must be set before the ReFresh at the end, which would otherwise show the hint button
        // again.
        isShowHint = true;
        if (data.LevelInfo is { } level)
        {
            // For OTHER the plate stays closed, and whoever listens to SHOW_HINT presents the
            // hint.
            if (level.hintType == HintType.OTHER) EventManager.Instance.TriggerEvent(EventDefine.SHOW_HINT);
            else
            {
                ShowPlate(true);
                SetShown<Image>("Img_Hint", level.hintType == HintType.IMAGE);
                SetShown<Text>("Txt_Hint", level.hintType == HintType.STRING);
                if (txt_Hint is { Alive: true } text) (text.text, text.Color) = (level.Hint, level.HintColor); // the plate's depends on it
                // Hint has two meanings: for IMAGE it is the name of a texture, for STRING the
                // words themselves.
                if (level.hintType == HintType.IMAGE) ShowPicture(level.Hint);
            }
        }
        ReFresh();
    }

    void ShowPicture(string name) => ResMgr.Instance.LoadAsync<Texture>(name, picture =>
    {
        // Loading may end after the image is gone, so both are checked here and not before the
        // request.
        if (picture is { Alive: true } && img_Hint is { Alive: true } image) image.Sprite = new(picture);
    });
}
