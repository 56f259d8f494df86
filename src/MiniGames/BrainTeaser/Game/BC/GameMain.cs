namespace ryxTessolin.Scripts.BC;

using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.RovoveRidor02.Scripts.UI;
using ryxTessolin.Scripts.Common;
using ryxTessolin.Scripts.UI;

/// <summary>
/// Starts the brain-teaser as a program of its own: shows how newer content comes, if a server is to be asked for it, and then plays the
/// game's host. Whoever leaves the game finds it open again.
/// </summary>
public class GameMain : Component, IDownloadListener
{
    const int Steps = 8;
    const float LongestText = 470; // the rest scrolls
    const float BarSpeed = 8; // how much of its way it has left after a second, as a power of e

    /// <summary>What is seen until the game has something to show.</summary>
    public SceneObject cover = null!;
    public Text title = null!, info = null!, percent = null!;
    public Slider bar = null!;
    public SceneObject dialog = null!;
    public Text message = null!;
    /// <summary>The second one lets the player begin without an update.</summary>
    public Button button = null!, play = null!;

    LocalLoader? content;
    DownloadView? view;
    float shown; // of the bar's way
    bool over;

    protected override void OnCreated()
    {
        Screen.Orientation = ScreenOrientation.Portrait;
        GameManager.Instance.Init(GameConst.GameName, GameConst.GameFrameRate, GameConst.designWidth, GameConst.designHeight, null, true);
        ResourceLoad.CurLang = TessolinEnter.Language;
        title.text = Localization.GetByKey("title");
        DownloadView.EnableGM = false;
        view = SceneObject.Add<DownloadView>();
        view.SetDownloadListener(this);
        view.StartGame();
    }

    protected override void OnUpdate()
    {
        // Later openings take a moment, for which the window keeps its last picture.
        if (cover.Active) cover.Active = view is { Alive: true } || TessolinEnter.Instance.State() == ryx.GAME_STATE.LOADING;
        bar.Value = float.Lerp(bar.Value, shown, 1 - MathF.Exp(-BarSpeed * Clock.UnscaledDelta));
        int part = (int)MathF.Round(bar.Value * 100);
        percent.text = part is > 0 and < 100 ? $"{part}%" : "";
    }

    protected override void OnDestroyed()
    {
        over = true;
        TessolinEnter.Instance.Close();
        Listen(false);
        content?.Dispose();
        GameManager.Shutdown(); // in case that the game never began
    }

    // ---- newer content ----

    public void ShowUpdateView() => dialog.Active = false;

    public void UpdateProgress(int percent, string text)
    {
        shown = percent / 100f;
        if (percent == 0) bar.Value = 0;
        info.text = text;
        bar.Transform.Parent!.SceneObject.Active = percent > 0 || text.Length == 0; // questions to a server have no length
    }

    /// <param name="errorText">Addresses and numbers; the log has them.</param>
    public void ShowTipView(string tip, string buttonText, string? errorText, Action onButton) =>
        Ask(tip, buttonText, onButton, canPlay: true);
    public void ShowConfirmView(string notice, Action onConfirm) => Ask(notice, Localization.GetByKey("sure"), onConfirm, canPlay: false);

    void Ask(string text, string answer, Action onAnswer, bool canPlay)
    {
        dialog.Active = true;
        message.text = text;
        LayoutRect window = message.Transform.Parent!.SceneObject.Layout!, panel = window.Transform.Parent!.SceneObject.Layout!;
        panel.SizeDelta = panel.SizeDelta with { Y = MathF.Min(message.PreferredHeight, LongestText) - window.SizeDelta.Y };
        message.Layout.AnchoredPosition = default;
        Offer(button, answer, onAnswer);
        Offer(play, Localization.GetByKey("play_on"), () => view!.GoOn());
        play.SceneObject.Active = canPlay;
    }

    void Offer(Button way, string name, Action chosen)
    {
        way.SceneObject.GetInChildren<Text>(true)!.text = name;
        way.OnClick.Clear();
        way.OnClick.Add(() =>
        {
            dialog.Active = false;
            chosen();
        });
    }

    // ---- the game ----

    public int GetLoadCount() => Steps;

    public bool DoLoad(int step)
    {
        content ??= new();
        content.Open((content.Left + Steps - step) / (Steps - step + 1));
        return true;
    }

    public void OnLoadDone()
    {
        Destroy(view);
        view = null;
        Play();
    }

    /// <summary>At the first riddle that isn't solved, behind the menu.</summary>
    void Play()
    {
        GameDataMgr.Instance.Init();
        Listen(true);
        int level = GameDataMgr.Instance.LevelIndex;
        while (level > 1 && !content!.Has(LevelMgr.TemplateOf(level))) level--; // all are solved
        TessolinEnter.Instance.Open(level, content!.Load, Hear);
    }

    /// <summary>Before the game itself listens, which would begin a riddle at once.</summary>
    void Listen(bool on)
    {
        EventManager.Instance.RemoveListener(EventDefine.RES_LOADED, ShowMenu);
        if (on) EventManager.Instance.AddListener(EventDefine.RES_LOADED, ShowMenu);
    }

    void ShowMenu()
    {
        if (GameMgr.Instance is not { Alive: true } game) return;
        game.onLoadLevel = true;
        UIManager.Instance.OpenSafeImmediately<MainPanel>(UIDefine.MainPanel, UILayer.mid);
        game.StartRoutine(Prepare());
    }

    /// <summary>From then on the player can begin.</summary>
    static IEnumerator Prepare()
    {
        yield return null;
        LevelMgr.Instance.PreloadFirst();
    }

    void Hear(string message, object[]? results)
    {
        if (message == "Finish") TessolinEnter.Instance.Close();
        else if (!over) Play();
    }
}
