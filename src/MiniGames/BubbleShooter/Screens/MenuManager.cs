namespace BrylloEnter;

/// <summary>Shows the window that belongs to the game's status.</summary>
public sealed class MenuManager : Component, IBackKey
{
    public static MenuManager? Instance { get; private set; }
    public static event Action? OnMenuLeadboard;

    public SceneObject? MenuPause, PrePlayBanner, PreFailedBanner;

    protected override void OnCreated()
    {
        Instance = this;
        GameEvent.OnStatus += Show;
    }

    protected override void OnDestroyed()
    {
        GameEvent.OnStatus -= Show;
        if (ReferenceEquals(Instance, this)) Instance = null;
    }

    void Show(GameState status)
    {
        if (status == GameState.PrePlayBanner) PrePlayBanner!.Active = true;
        else if (status == GameState.Pause) MenuPause!.Active = true;
        else if (status == GameState.PlayMenu) OnMenuLeadboard?.Invoke();
    }

    /// <summary>The back key closes the window in front; without one it pauses the game. To leave is the host's business.</summary>
    public bool OnBackKey()
    {
        foreach (SceneObject? window in (SceneObject?[])[PreFailedBanner, MenuPause, PrePlayBanner])
        {
            if (window is not { Alive: true, Active: true }) continue;
            window.Get<AnimationManager>()!.CloseMenu();
            return true;
        }
        if (GameEvent.Instance is not { Playable: true }) return false;
        BrylloEnter.Instance.Pause();
        return true;
    }

    /// <summary>Hides what a level may have left open.</summary>
    public void Reset()
    {
        foreach (SceneObject? window in (SceneObject?[])[MenuPause, PrePlayBanner, PreFailedBanner])
            if (window != null) window.Active = false;
    }

    // What the menus of a larger game would do here; in this one there is nothing behind them.
    public void OnLoadInstancesDone() { }
    public void SetShowLoading(bool shown) { }
    public void ShowTutorial() { }
    public void OnCloseMenuEvent() { }
    public void ShowCurrencyShop() { }
    public void ShowLifeShop() { }
    public void ShowPurchased() { }
}
