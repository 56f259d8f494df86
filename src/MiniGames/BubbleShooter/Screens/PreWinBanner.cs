namespace BrylloEnter;

/// <summary>Shown before the end of a won level.</summary>
public sealed class PreWinBanner : Component
{
    public void Stop() => GameEvent.Instance!.GameStatus = GameState.WinMenu;
}
