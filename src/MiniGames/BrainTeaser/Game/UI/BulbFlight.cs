namespace ryxTessolin.Scripts.UI;

using ryxTessolin.RovoveRidor02.Scripts.UI;
using ryxTessolin.Scripts.Common;

/// <summary>
/// Bulbs on their way into the top bar. Each is the player's when it arrives, and all others when the flight is cut short.
/// </summary>
sealed class BulbFlight
{
    const float Speed = 500;

    int owed;

    /// <param name="icon">What flies, from where it is.</param>
    /// <param name="goal">The part of the top bar that it flies to.</param>
    public void Begin(SceneObject? icon, int count, Func<TopBarPanel, Component?> goal, Action<int> arrived)
    {
        Settle();
        owed = count;
        if (icon is { Alive: true, ActiveInHierarchy: true } && GameMgr.Instance is { Alive: true } game
            && UIManager.Instance.GetPanel<TopBarPanel>(UIDefine.TopBarPanel) is { Alive: true, SceneObject.ActiveInHierarchy: true } bar
            && goal(bar) is { Alive: true, Transform: { Parent: { Alive: true } home } target })
            game.PlayFlyAni(icon, target.LocalPosition, count, Speed, arrived, icon.Transform, home);
        else Settle(); // nobody would see it
    }

    /// <summary>One more has arrived.</summary>
    public void Arrive() => Credit(Math.Min(owed, 1));

    /// <summary>The player gets what hasn't arrived.</summary>
    public void Settle()
    {
        if (owed == 0) return;
        Credit(owed);
        if (GameMgr.Instance is { Alive: true } game) game.RecoverFly();
    }

    void Credit(int bulbs)
    {
        owed -= bulbs;
        if (bulbs > 0) GameDataMgr.Instance.Bulb += bulbs;
        UIManager.Existing?.ReFresh(UIDefine.TopBarPanel);
    }
}
