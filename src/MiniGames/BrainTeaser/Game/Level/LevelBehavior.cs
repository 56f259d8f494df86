namespace ryxTessolin.Scripts.Level;

using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.RovoveRidor02.Scripts.UI;
using ryxTessolin.Scripts.Common;
using ryxTessolin.Scripts.UI;

/// <summary>A riddle's rules. It stands on the riddle's outermost object, and its title is shown as long as it lives.</summary>
public abstract class LevelBehavior : Component
{
    /// <summary>The tick that is shown.</summary>
    [Runtime] public SceneObject? tempT;
    bool restarted;

    /// <summary>The title stands in the riddle's own picture.</summary>
    protected virtual bool OwnTitle => false;

    protected override void OnStart()
    {
        if (!OwnTitle) EventManager.Instance.TriggerEvent(EventDefine.SHOW_TITLE);
    }

    protected override void OnDestroyed()
    {
        Destroy(tempT);
        if (!OwnTitle && !restarted) EventManager.Instance.TriggerEvent(EventDefine.HIDE_TITLE);
    }

    /// <summary>After a failure the riddle begins anew, unless another one stands there by now.</summary>
    protected void Restart()
    {
        if (restarted || !LevelMgr.Instance.Holds(this)) return;
        restarted = true;
        LevelMgr.Instance.CloseCur();
        if (GameMgr.Instance is { Alive: true } game) game.HideTitle();
        LevelMgr.Instance.Open(GameDataMgr.Instance.LevelIndex);
    }

    /// <summary>As <see cref="Restart"/>, once a clip has shown the failure, if there is one.</summary>
    protected void Restart(AniCallBack? after)
    {
        if (after is not { Alive: true } || after.Get<Animator>() is not { Alive: true } animator)
        {
            Restart();
            return;
        }
        if (GameMgr.Instance is { Alive: true } game) game.PlayFailure();
        after.SceneObject.Active = true;
        after.DeadEndCallback = _ => Restart();
        animator.SetTrigger("Play");
    }

    /// <summary>The riddle is solved, and something is yet to be seen before <see cref="Win"/>.</summary>
    protected static void Decide()
    {
        if (GameMgr.Instance is { Alive: true } game) game.Decide();
    }

    /// <summary>Changes the picture to that of a solved riddle: what lies below it as "Before" gives way to "Done".</summary>
    static void ShowSolved()
    {
        Decide();
        if (LevelMgr.Existing?.curLevel is not { Alive: true } riddle) return;
        ShowChild(riddle, "Before", false);
        ShowChild(riddle, "Done", true);
    }

    /// <summary>The riddle is solved, and its picture shows it.</summary>
    protected static void Win()
    {
        ShowSolved();
        if (GameMgr.Instance is { Alive: true } game) game.PlayEndParticle();
    }

    /// <summary>A tick swells in the changed picture, and then the riddle is solved, unless there is something else to do.</summary>
    protected void Tick(SceneObject at, Action? then = null)
    {
        ShowSolved();
        if (GameMgr.Instance is { Alive: true } game) tempT = game.PlayErrorX(true, at.Transform.Position, 0, false, then ?? Win);
    }

    protected static void Cross(SceneObject at, Action done)
    {
        if (GameMgr.Instance is { Alive: true } game) game.PlayErrorX(false, at.Transform.Position, 1, true, done);
    }

    /// <summary>While something is judged, the riddle's panel offers nothing.</summary>
    protected static void AllowPanel(bool allowed)
    {
        if (UIManager.Existing?.GetPanel<GamePanel>(UIDefine.GamePanel) is { Alive: true } panel) panel.Enabled = allowed;
    }

    /// <summary>Writes the riddle's title on a thing's child "Text", if it has one.</summary>
    protected static void WriteTitle(Component thing)
    {
        if (thing.Transform.Find("Text") is { Alive: true } place && place.SceneObject.Get<Text>() is { Alive: true } text)
            text.text = GameDataMgr.Instance.LevelInfo?.Title ?? "";
    }

    protected static void ShowChild(SceneObject of, string name, bool shown)
    {
        if (of.Transform.Find(name) is { Alive: true } child) child.SceneObject.Active = shown;
    }
}
