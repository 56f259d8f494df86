namespace SnarvelMiniGame;

/// <summary>As many frames as there are, on a screen that stays on.</summary>
public sealed class GameManager : PersistentSingleton<GameManager>
{
    internal static readonly object FrameEnd = Wait.EndOfFrame;

    protected override void OnStart()
    {
        Clock.TargetFrameRate = 60;
        Screen.NeverSleeps = true;
    }
}
