using ryx;
using Ulvane;

[assembly: GameFolder("casualgame/kestrin")]

namespace Kestrin;

/// <summary>
/// The army-drawing game as its host sees it: one level at a time, which reports how it ended, and physics of its own as long as it
/// is open.
/// </summary>
public class KestrinEnter : TemplateEntry
{
    /// <summary>Levels measure in pixels; the solver wants its things to be a metre or so.</summary>
    const float UnitsPerMetre = 50;

    public static KestrinEnter Instance => Singleton<KestrinEnter>.Instance;

    public int maxLevel = 30;

    float hostUnitsPerMetre;

    protected override string RootPath => $"casualgame/kestrin/prefab/wembric/pass/lurq_{levelID}.prefab";

    protected override void OnOpened()
    {
        Physics2D physics = World.Current.Physics2D;
        hostUnitsPerMetre = physics.Settings.UnitsPerMetre;
        physics.Settings = physics.Settings with
            { Gravity = new(0, 8), BounceThreshold = 0.001f, MaxMove = 10, UnitsPerMetre = UnitsPerMetre };
    }

    protected override void OnRoot(SceneObject root)
    {
        if (root.Get<WembricMain>() is { Alive: true } main) main.SetResultCallback(OnFinish);
        else Log.Error($"{root.Path}: a level needs a {nameof(WembricMain)}, or it never ends");
    }

    protected override void OnClosed()
    {
        Physics2D physics = World.Current.Physics2D;
        physics.Settings = physics.Settings with
            { Gravity = new(0, -9.85f), BounceThreshold = 1, MaxMove = 100, UnitsPerMetre = hostUnitsPerMetre };
    }

    protected override void OnDone()
    {
        DestroyRoot(); // first: its things go back to the pool
        GrassObjectPool.Clear();
    }

    protected override void Restart(SceneObject root)
    {
        DestroyRoot();
        OpenAgain();
    }

    protected override bool TellWin() =>
        gameObj is { Alive: true } root && root.Get<GrassGameController>() is { Alive: true } controller && controller.TellWin();

    public void OnFinish(bool won)
    {
        if (won) Finish();
        else Fail();
    }

    public void Finish() => Report("Finish", true, true, 0);
    protected override void Lose() => Report("Fail", false, false, 0);
}
