namespace SnarvelMiniGame;

/// <summary>Shows the level's number and the moves that are left, and begins play.</summary>
public sealed class MenuMain : MenuAbs<MenuMain>
{
    const float Seconds = 0.5f;

    [Authored] Text? _currentLevelText, _currentNumberOfStepsText;
    [Authored] List<MenuComponent> _menuComponents = [];
    [Authored] Image? _bg;
    Routine? fade;

    protected override void OnCreated()
    {
        base.OnCreated();
        foreach (MenuComponent part in _menuComponents) part.SetAsClosed();
    }

    protected override void OnStart()
    {
        TarrowGameUtilities.OnChangeCurrentLevel += ShowLevel;
        TarrowGameUtilities.OnChangeCurrentNumberOfSteps += ShowSteps;
        ShowLevel(TarrowGameUtilities.LevelCurrent);
        ShowSteps(TarrowGameUtilities.NumberOfStepsCurrent);
        Open();
    }

    protected override void OnDestroyed()
    {
        TarrowGameUtilities.OnChangeCurrentLevel -= ShowLevel;
        TarrowGameUtilities.OnChangeCurrentNumberOfSteps -= ShowSteps;
    }

    void ShowLevel(int level) => Write(_currentLevelText, level);
    void ShowSteps(int steps) => Write(_currentNumberOfStepsText, steps);

    static void Write(Text? label, int number)
    {
        if (label != null) label.text = number.ToString();
    }

    public override void Open()
    {
        _isOpened = true;
        FadeBackground(ref fade, _bg, 0, Seconds, shows: true);
        foreach (MenuComponent part in _menuComponents) part.Open(Seconds);
    }

    public override void Close() => Leave(null);

    public void PlayGame() => Leave(static () =>
    {
        if (SnarvelGame.instance is { Alive: true } game) game.StartGame();
    });

    void Leave(Action? then)
    {
        _isOpened = false;
        FadeBackground(ref fade, _bg, 0, Seconds, shows: false, then);
        foreach (MenuComponent part in _menuComponents) part.Close(Seconds);
    }
}

/// <summary>Tells how a level ended, and leads to the next one.</summary>
public sealed class MenuWellDone : MenuAbs<MenuWellDone>
{
    [Authored] List<MenuComponent> _menuComponents = [];
    [Authored] Image? _bg;
    [Authored] Text? bannerWellDoneText;
    [Authored] float _menuSpeed = 0.5f;
    Routine? fade;

    public void ShowWin(bool isWin)
    {
        if (bannerWellDoneText != null) bannerWellDoneText.text = isWin ? "Win" : "Lose";
    }

    public override void Open()
    {
        base.Open();
        FadeBackground(ref fade, _bg, 0.5f, _menuSpeed, shows: true);
        foreach (MenuComponent part in _menuComponents) part.Open(_menuSpeed);
    }

    public override void Close()
    {
        if (!isOpened) return;
        FadeBackground(ref fade, _bg, 0, _menuSpeed, shows: false);
        foreach (MenuComponent part in _menuComponents) part.Close(_menuSpeed);
        base.Close();
    }

    public void GetReward()
    {
        if (SnarvelGame.instance is { Alive: true } game) game.LoadNextLevel();
        Close();
    }
}

public sealed class MenuSetLock : MenuAbs<MenuSetLock>;
