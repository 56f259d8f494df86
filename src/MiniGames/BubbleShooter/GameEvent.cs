namespace BrylloEnter;

/// <summary>The numbers are what scripts may hold.</summary>
public enum GameState
{
    Loading, Map, PlayMenu, Playing, Highscore, OutOfMoves, GameOver, PreFailed, Pause, WinProccess, WinBanner, WinMenu, WaitForPopup,
    WaitAfterClose, BlockedGame, Tutorial, PrePlayBanner, WaitForTarget2,
}

/// <summary>
/// How far a level is. Whoever changes the status sets off what belongs to it: the end with its cheers, the question for more moves.
/// </summary>
public sealed class GameEvent : Component
{
    public static GameEvent? Instance { get; private set; }
    public static event Action<GameState>? OnStatus;
    public static event Action? OnMapState, OnEnterGame;
    /// <summary>The canvas of the level.</summary>
    public static Transform? canvasRoot;

    static int introduced; // the level that was explained last

    GameState gameStatus;
    bool winStarted, asked; // for more moves, once in a level

    protected override void OnCreated()
    {
        if (Instance is { Alive: true }) Destroy(SceneObject);
        else Instance = this;
    }

    protected override void OnDestroyed()
    {
        if (ReferenceEquals(Instance, this)) Instance = null;
    }

    public GameState GameStatus
    {
        get => gameStatus;
        set
        {
            if (value == GameState.Tutorial)
            {
                if (Preferences.GetInt("OpenLevel", 1) == 1) ShowTutorial();
                value = GameState.Playing;
            }
            bool changed = value != gameStatus;
            gameStatus = value;
            if (changed) Enter(value);
            if (value == GameState.WaitAfterClose) StartRoutine(ResumeAfterClose());
        }
    }

    /// <summary>The player has the word, or a shot of theirs is under way.</summary>
    public bool Playable => gameStatus is GameState.Playing or GameState.BlockedGame or GameState.WaitForTarget2;

    void Enter(GameState status)
    {
        Log.Info($"{status}");
        OnStatus?.Invoke(status);
        switch (status)
        {
            case GameState.Map:
                Preferences.SetInt("Won", 0);
                OnMapState?.Invoke();
                break;
            case GameState.OutOfMoves:
                StartRoutine(Lose());
                break;
            case GameState.GameOver:
                BoostVariables.ResetBoosts();
                BrylloEnter.Instance.Finish(0, false);
                break;
            case GameState.WinProccess:
                BoostVariables.ResetBoosts();
                if (!winStarted) StartRoutine(Win());
                break;
        }
    }

    /// <summary>For a new level. What the old one had under way ends here.</summary>
    public void Reset()
    {
        StopAllRoutines();
        (gameStatus, winStarted, asked) = (GameState.Loading, false, false);
    }

    public void OnLevelFinishedLoading(int stage)
    {
        if (Enabled) OnEnterGame?.Invoke();
    }

    public void ShowTutorial()
    {
        if (MenuManager.Instance is { Alive: true } menus) menus.ShowTutorial();
    }

    /// <summary>Shows what the level asks for and what is new in it. Who begins the same level again has seen that.</summary>
    internal void Introduce() =>
        GameStatus = introduced == Preferences.GetInt("OpenLevel", 1) ? GameState.Tutorial : GameState.PrePlayBanner;

    public void ShowPreTutorial()
    {
        introduced = Preferences.GetInt("OpenLevel", 1);
        Show("PreTutorial", true);
    }

    static void Show(string part, bool shown)
    {
        if (canvasRoot is { Alive: true } root && root.Find(part) is { Alive: true } found) found.SceneObject.Active = shown;
    }

    /// <summary>Offers to go on once; the second time it is over.</summary>
    IEnumerator Lose()
    {
        SoundBase.Play(s => s.OutOfMoves);
        Show("OutOfMoves", true);
        yield return Wait.Seconds(1.5f);
        Show("OutOfMoves", false);
        if (!asked && MenuManager.Instance is { Alive: true, PreFailedBanner: { Alive: true } banner })
        {
            asked = banner.Active = true;
            GameStatus = GameState.PreFailed;
        }
        else GameStatus = GameState.GameOver;
    }

    IEnumerator ResumeAfterClose()
    {
        yield return Wait.Seconds(1);
        if (gameStatus == GameState.WaitAfterClose) BrylloEnter.Instance.Resume();
    }

    IEnumerator Win()
    {
        const int patience = 60; // frames for which the shooter may be without a ball
        winStarted = true;
        mainscript main = mainscript.Instance!;
        InitScript.AddLife(1);
        Show("LevelCleared", true);
        if (SceneObject.Find("Music") is { Alive: true } music) music.Active = false;
        SoundBase.Play(s => s.winSound);
        yield return Wait.Seconds(0.5f);
        foreach (Ball ball in creatorBall.Instance!.GridBalls) ball.StartFall();
        yield return Wait.Seconds(0.5f);

        for (int missed = 0; LevelData.LimitAmount > 0 && missed < patience; missed++) // each move left is a ball for the sky
        {
            if (main.boxSecond!.Busy is { Alive: true } ball)
            {
                yield return Wait.Seconds(0.1f);
                LevelData.LimitAmount--;
                main.boxSecond.Busy = null;
                ball.PushBallAFterWin();
                missed = 0;
            }
            yield return null;
        }
        foreach (Ball ball in creatorBall.Instance.GridBalls) ball.StartFall(); // the last shot may have landed meanwhile
        foreach (Square slot in main.Slots)
            if (slot.Busy is { Alive: true } left) left.PushBallAFterWin();
        for (float waited = 0; main.BallsInTheAir && waited < 5; waited += 0.1f) yield return Wait.Seconds(0.1f);
        yield return Wait.Seconds(0.5f);

        GameStatus = GameState.WinBanner;
        SoundBase.Play(s => s.aplauds);
        Show("LevelCleared", false);
        GameStatus = GameState.WinMenu;
        CountWin();
    }

    /// <summary>Who leaves while the cheers go on has won all the same.</summary>
    public bool CountWin()
    {
        if (!winStarted || mainscript.Instance is not { Alive: true } main) return false;
        int level = main.currentLevel;
        Preferences.SetInt("Won", 1);
        Raise($"Level.{level:000}.StarsCount", main.stars);
        Raise($"Score{level}", mainscript.Score);
        Preferences.Save();
        BrylloEnter.Instance.Finish(80, true);
        return true;

        static void Raise(string key, int value)
        {
            if (value > Preferences.GetInt(key)) Preferences.SetInt(key, value);
        }
    }
}
