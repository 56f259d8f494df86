namespace ryx;

/// <summary>
/// The entry of a mini-game that stands under one root object: asks the host's loader for its template, copies it, destroys it at the
/// end. The host may call back inside a message, so each message comes after the entry's own change of state.
/// </summary>
public abstract class GameEntry : IFGame
{
    public Action<string, object[]?>? messager;
    public SceneObject? gameObj;
    public GAME_STATE state;
    /// <summary>The host's loader; none after the game was closed.</summary>
    public Action<string, Action<EngineObject?>>? Load;
    public int levelID = 1;

    int opening; // the latest one's number: answers to an older one come too late

    /// <summary>The template of the level asked for.</summary>
    protected abstract string RootPath { get; }

    /// <summary>The root is there; its components were created, and start before the next frame.</summary>
    protected virtual void Begin(SceneObject root) { }

    /// <summary>Puts back what the game changed outside of its root.</summary>
    protected virtual void End() { }

    public virtual void Open(int levelId, Action<string, Action<EngineObject?>> loader, Action<string, object[]?> messager)
    {
        (this.messager, levelID, Load, state) = (messager, levelId, loader, GAME_STATE.LOADING);
        int mine = ++opening;
        loader(RootPath, asset =>
        {
            if (mine == opening) Arrive(asset);
        });
    }

    void Arrive(EngineObject? asset)
    {
        DestroyRoot();
        if (asset is not SceneObject template)
        {
            Log.Error($"{GetType().Name}: there is no object template '{RootPath}'");
            return;
        }
        gameObj = EngineObject.Copy(template);
        Begin(gameObj);
        state = GAME_STATE.PLAYING;
    }

    protected void DestroyRoot()
    {
        SceneObject? root = gameObj;
        gameObj = null;
        EngineObject.DestroyNow(root);
    }

    public GAME_STATE State() => state;

    public abstract void Reset();

    // Only what State tells changes: the game itself goes on.
    public void Pause() => Enter(GAME_STATE.PAUSE, "Pause");
    public void Resume() => Enter(GAME_STATE.PLAYING, "Resume");
    public virtual void Suspend() => state = GAME_STATE.SUSPEND;

    protected void Enter(GAME_STATE next, string log)
    {
        Log.Info(log);
        state = next;
    }

    public abstract void Fail();
    public abstract void Finish();

    public void Close()
    {
        if (state == GAME_STATE.NONE) return;
        SceneObject? root = gameObj;
        (gameObj, Load) = (null, null);
        opening++;
        End();
        Enter(GAME_STATE.NONE, "Close");
        messager?.Invoke("Close", null);
        EngineObject.DestroyNow(root);
        Resources.ReleaseUnused();
    }
}
