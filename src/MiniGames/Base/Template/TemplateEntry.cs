using ryx;

namespace Ulvane;

/// <summary>The entry of a game that is made from the template, whose assets lie under one object.</summary>
public abstract class TemplateEntry : GameEntry
{
    /// <summary>Where the copy's LocalAssetMgr finds things by name: the root's inactive child "Pool".</summary>
    public SceneObject? poolGO;

    protected override void OnRoot(SceneObject root)
    {
        if (root.Transform.Find("Pool") is { Alive: true } pool)
        {
            poolGO = pool.SceneObject;
            return;
        }
        Log.Error($"{root.Path} has no child 'Pool' with the game's assets");
        state = GAME_STATE.LOADING; // it can't be played
    }
}

/// <summary>One whose root bears a <see cref="Launch{T}"/>.</summary>
public abstract class TemplateEntry<TLaunch> : TemplateEntry where TLaunch : Launch<TLaunch>
{
    protected abstract string Game { get; }
    protected override string RootPath => $"casualgame/{Game}/prefab/levelcomponents/minigame.prefab";

    TLaunch? Launcher => gameObj is { Alive: true } root ? root.GetInChildren<TLaunch>(true) : null;

    protected override bool IsComing => Launcher is { IsWaiting: true };
    protected override bool IsLoading => base.IsLoading || Launcher is { isInit: false };

    protected override void OnClosed()
    {
        if (Launcher is { Alive: true } launch) launch.Clear();
    }

    /// <summary>Begins the level again; a game that is still starting does so anyway.</summary>
    protected abstract void Replay();

    protected override void Restart(SceneObject root)
    {
        if (Launcher is { Alive: true, isInit: true }) Replay();
    }

    public override void Suspend() => Enter(GAME_STATE.SUSPEND, "Suspend");
}
