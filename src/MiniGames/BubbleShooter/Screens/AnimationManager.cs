/*
 * Runs one window of the game, whose object name chooses what its play button and its closing do.
 * Closing by button or by timer ends in Close, which moves GameStatus on according to the name and
 * the status at that moment. A method that wants another outcome has to set the status before it
 * closes the window, as GoOn does.
 */
namespace BrylloEnter;

/// <summary>A window and what its buttons do; its object's name tells which one it is.</summary>
public sealed class AnimationManager : Component
{
    const int MovesToGoOn = 12;

    /// <summary>What grows when the window appears.</summary>
    public SceneObject? panel;
    /// <summary>Seconds after which the window closes by itself; 0 for never.</summary>
    public float leaves;

    static GameEvent Game => GameEvent.Instance!;

    protected override void OnEnabled()
    {
        // The timer calls Close and not CloseMenu, so a window that times out makes no click.
        if (leaves > 0) CallLater(nameof(Close), leaves);
        if (panel == null) return;
        panel.Transform.LocalScale = new(0.6f, 0.6f, 1);
        Tween.Scale(panel, 1, 0.25f).Eased(Ease.OutBack);
    }

    /// <summary>
    /// Drops a timed Close that is still pending, so a window closed early and shown again gets its
    /// full time.
    /// </summary>
    protected override void OnDisabled() => CancelCalls();

    public void CloseMenu()
    {
        if (!SceneObject.Active) return;
        SoundBase.Play(s => s.click);
        Close();
    }

    void Close()
    {
        MenuManager.Instance!.OnCloseMenuEvent();
        SceneObject.Active = false;
        SoundBase.Play(s => s.swish.ElementAtOrDefault(1));
        if (Name == "PreFailedBanner" && Game.GameStatus == GameState.PreFailed) Game.GameStatus = GameState.GameOver;
        else if (Name == "PrePlayBanner" && Game.GameStatus == GameState.PrePlayBanner) Game.ShowPreTutorial();
        else if (Name == "MenuPlay") Game.GameStatus = GameState.Map;
        else if (BrylloEnter.Instance.GetStage() == 3 && Game.GameStatus == GameState.Pause) Game.GameStatus = GameState.WaitAfterClose;
    }

    /// <summary>Goes on after a loss for gems, if there are enough.</summary>
    public void Play()
    {
        SoundBase.Play(s => s.click);
        if (Name == "MenuPlay") MenuManager.Instance!.SetShowLoading(true);
        if (Name != "PreFailedBanner") return;
        LevelEditorBase settings = LevelEditorBase.Instance!;
        // Exactly the price is enough: with 12 gems and a cost of 12 the player goes on and keeps
        // 0.
        if (InitScript.Gems < settings.FailedCost)
        {
            MenuManager.Instance!.ShowCurrencyShop();
            return;
        }
        InitScript.Gems -= settings.FailedCost;
        GoOn(settings.ExtraFailedMoves);
    }

    /// <summary>Goes on after a loss.</summary>
    public void GoOnFailed() => GoOn(MovesToGoOn);

    void GoOn(int moves)
    {
        if (Game.GameStatus != GameState.PreFailed) return;
        LevelData.LimitAmount += moves;
        // Has to come before CloseMenu: with PreFailed still set, Close would turn the status of
        // PreFailedBanner into GameOver.
        Game.GameStatus = GameState.WaitAfterClose;
        CloseMenu();
    }

    public void Pause() => BrylloEnter.Instance.Pause();
    public void PlayTutorial() => Game.GameStatus = GameState.Playing;

    public void ShowGameOver()
    {
        SoundBase.Play(s => s.gameOver);
        SceneObject.Active = true;
    }
}
