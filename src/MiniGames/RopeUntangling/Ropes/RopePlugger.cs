using System.Collections;

namespace SnarvelMiniGame;

/// <summary>The plug at a rope's lower end.</summary>
public sealed class RopePlugger : Component, IClickable
{
    [Authored] Rope? _rodHost;

    public Rope rodHost => _rodHost!;

    public void OnClicked()
    {
        if (SnarvelGame.instance is { Alive: true } game) game.OnRodPluggerClicked(this);
    }
}
