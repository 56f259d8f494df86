using ryx;

namespace Kestrin;

/// <summary>
/// The army-drawing game as its host sees it: one level at a time, which reports how it ended, and physics of its own as long as it
/// is open.
/// </summary>
public class KestrinEnter : GameEntry
{
    /// <summary>Levels measure in pixels; the solver wants its things to be a metre or so.</summary>
    const float UnitsPerMetre = 50;

    public static KestrinEnter Instance => Singleton<KestrinEnter>.Instance;

    /// <summary>Where <see cref="LocalAssetMgr"/> looks for children by name.</summary>
    public SceneObject? poolGO;
    public int maxLevel = 30;

    float hostUnitsPerMetre;

    protected override string RootPath => $"casualgame/kestrin/prefab/wembric/pass/lurq_{levelID}.prefab";

    public override void Open(int levelId, Action<string, Action<EngineObject?>> loader, Action<string, object[]?> messager)
    {
        Physics2D physics = World.Current.Physics2D;
        if (state == GAME_STATE.NONE) hostUnitsPerMetre = physics.Settings.UnitsPerMetre;
        physics.Settings = physics.Settings with
            { Gravity = new(0, 8), BounceThreshold = 0.001f, MaxMove = 10, UnitsPerMetre = UnitsPerMetre };
        base.Open(levelId, loader, messager);
    }

    protected override void Begin(SceneObject root)
    {
        if (root.Get<WembricMain>() is { Alive: true } main) main.SetResultCallback(OnFinish);
        else Log.Error($"{root.Path}: a level needs a {nameof(WembricMain)}, or it never ends");
    }

    protected override void End()
    {
        Physics2D physics = World.Current.Physics2D;
        physics.Settings = physics.Settings with
            { Gravity = new(0, -9.85f), BounceThreshold = 1, MaxMove = 100, UnitsPerMetre = hostUnitsPerMetre };
    }

    public override void Reset()
    {
        Log.Info("Reset");
        if (Load is not { } loader || messager is not { } host)
        {
            Log.Warning("The army-drawing game is closed: there is no level to begin again");
            return;
        }
        state = GAME_STATE.PLAYING;
        DestroyRoot();
        Open(levelID, loader, host);
    }

    public void OnFinish(bool won)
    {
        if (won) Finish();
        else Fail();
    }

    public override void Finish() => Report("Finish", true);
    public override void Fail() => Report("Fail", false);

    /// <summary>The first result counts.</summary>
    void Report(string log, bool won)
    {
        if (state == GAME_STATE.FINISH) return;
        Enter(GAME_STATE.FINISH, log);
        messager?.Invoke("Finish", [won, won, 0]);
    }
}
