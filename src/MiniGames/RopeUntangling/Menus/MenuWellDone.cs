/*
 * Shows a win or loss banner over a darkened background and moves on through GetReward. ShowWin
 * only sets the text, so Open has to be called as well.
 */
namespace SnarvelMiniGame;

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
        // Comes first because a MenuComponent slides only while it is active in the hierarchy.
        base.Open();
        FadeBackground(ref fade, _bg, 0.5f, _menuSpeed, shows: true);
        foreach (MenuComponent part in _menuComponents) part.Open(_menuSpeed);
    }

    public override void Close()
    {
        // ResetAllUI closes menus whether they are open or not; a closed one has nothing to fade.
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
