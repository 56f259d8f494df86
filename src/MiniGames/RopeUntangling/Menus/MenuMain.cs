/*
 * Follows the level's number and the moves through two static events, and starts play when it is
 * left through PlayGame. LevelsManager.Build calls Explain to choose the texts, while SnarvelGame
 * opens and closes the menu. Open and Close replace the base versions entirely, so components
 * stays untouched.
 */
namespace SnarvelMiniGame;

/// <summary>Shows the level's number and the moves that are left, says what the level holds, and begins play.</summary>
public sealed class MenuMain : MenuAbs<MenuMain>
{
    const float Seconds = 0.5f;

    [Authored] Text? _currentLevelText, _currentNumberOfStepsText;
    [Authored] List<MenuComponent> _menuComponents = [];
    [Authored] Image? _bg;
    /// <summary>What is said of the level: how one plays, or the rules of what it holds.</summary>
    [Authored] SceneObject? _plain, _colours, _bomb, _key;
    Routine? fade;

    protected override void OnCreated()
    {
        base.OnCreated();
        // Puts the parts outside first, so that Open in OnStart has a way to slide them in.
        foreach (MenuComponent part in _menuComponents) part.SetAsClosed();
    }

    protected override void OnStart()
    {
        TarrowGameUtilities.OnChangeCurrentLevel += ShowLevel;
        TarrowGameUtilities.OnChangeCurrentNumberOfSteps += ShowSteps;
        // Changes made before the subscription were missed, so the present values are written once
        // by hand.
        ShowLevel(TarrowGameUtilities.LevelCurrent);
        ShowSteps(TarrowGameUtilities.NumberOfStepsCurrent);
        Open();
    }

    protected override void OnDestroyed()
    {
        // The events are static and would keep calling a destroyed menu.
        TarrowGameUtilities.OnChangeCurrentLevel -= ShowLevel;
        TarrowGameUtilities.OnChangeCurrentNumberOfSteps -= ShowSteps;
    }

    void ShowLevel(int level) => Write(_currentLevelText, level);
    void ShowSteps(int steps) => Write(_currentNumberOfStepsText, steps);

    static void Write(Text? label, int number)
    {
        if (label != null) label.text = number.ToString();
    }

    internal void Explain(Level level)
    {
        // Colours matter if some rope shares its colorID with some place. Bombs count from 1, so
        // -1 and 0 show no bomb text, and a lock needs at least one ID. The plain text appears
        // only when none of the three applies.
        bool colours = level._levelRope.Any(rope => level._levelPlugPlace.Any(place => place.colorID == rope.colorID));
        bool bomb = level._levelRope.Any(static rope => rope.explosionCountdown >= 1);
        bool key = level._levelRope.Any(static rope => rope.ropeLock?.indexs is { Count: > 0 });
        Show(_colours, colours);
        Show(_bomb, bomb);
        Show(_key, key);
        Show(_plain, !colours && !bomb && !key);

        static void Show(SceneObject? text, bool shown)
        {
            if (text != null) text.Active = shown;
        }
    }

    public override void Open()
    {
        _isOpened = true;
        // Opening and closing both fade to alpha 0; what differs is whether the background object
        // is active, and so whether it lies over the scene.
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
        // The game starts only after the half-second fade. If the menu is opened again before
        // that, the fade is stopped and StartGame isn't called.
        FadeBackground(ref fade, _bg, 0, Seconds, shows: false, then);
        foreach (MenuComponent part in _menuComponents) part.Close(Seconds);
    }
}
