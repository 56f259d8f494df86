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
