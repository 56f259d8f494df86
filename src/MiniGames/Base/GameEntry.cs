namespace ryx;

/// <summary>
/// The entry of a mini-game, with what each of them must get right once and for all. The host may answer in a later frame or never, open
/// again without closing, and close or open inside any message: what an opening asked for reaches it only while it lasts, and messages
/// come after the entry's own change of state.
/// </summary>
public abstract class GameEntry : IFGame
{
    public Action<string, object[]?>? messager;
    /// <summary>The copy of the root template, under which the whole game stands.</summary>
    public SceneObject? gameObj;
    public GAME_STATE state;
    /// <summary>
    /// The host's loader, for everything that the game needs; none while the game is closed. Answers that come after <see cref="Close"/>
    /// or the next <see cref="Open"/> are dropped.
    /// </summary>
    public Action<string, Action<EngineObject?>>? Load;
    public int levelID = 1;

    Action<string, Action<EngineObject?>>? host; // as it was given
    Opening? opening; // the latest one
    bool told; // the result, since the host opened the game or began it again

    protected abstract string RootPath { get; }

    /// <summary>An opening begins: the place to change what the game needs outside of its root.</summary>
    protected virtual void OnOpened() { }

    /// <summary>The root is there; its components were created, and start before the next frame.</summary>
    protected virtual void OnRoot(SceneObject root) { }

    /// <summary>An opening ends, perhaps before its root came: puts back what <see cref="OnOpened"/> and the game changed.</summary>
    protected virtual void OnClosed() { }

    /// <summary>
    /// The player goes on while the end of a decided level can still be seen: tells the host now what it would hear later. Comes before the
    /// game is closed, opened anew or begun again. Games that cheer ask it in <see cref="Fail"/>, too: who gives up then has won.
    /// </summary>
    /// <returns>Whether there was something to tell. The host may have begun again since.</returns>
    protected virtual bool TellDecided() => false;

    public virtual void Open(int levelId, Action<string, Action<EngineObject?>> loader, Action<string, object[]?> messager)
    {
        if (state != GAME_STATE.NONE) TellDecided();
        if (state != GAME_STATE.NONE) Leave();
        told = false;
        (host, opening) = (loader, new(loader));
        Load = opening.Load;
        (this.messager, levelID, state) = (messager, levelId, GAME_STATE.LOADING);
        OnOpened();
        LoadRoot();
    }

    /// <summary>Asks the host for the root. Whoever needs other things before it asks for those first.</summary>
    protected virtual void LoadRoot() => Load?.Invoke(RootPath, Arrive);

    /// <summary>Opens the level once more, for the same host; false if the game is closed.</summary>
    protected bool OpenAgain()
    {
        if (host is not { } loader || messager is not { } hearer) return false;
        Open(levelID, loader, hearer);
        return true;
    }

    void Arrive(EngineObject? asset)
    {
        DestroyRoot(); // first: parts of the new root would take themselves for duplicates
        if (asset is not SceneObject { Alive: true } template)
        {
            Log.Error($"{GetType().Name}: there is no object template '{RootPath}'");
            return;
        }
        Opening mine = opening!;
        SceneObject root = EngineObject.Copy(template);
        if (mine.Over) // something in it closed the game, or opened it anew
        {
            EngineObject.DestroyNow(root);
            return;
        }
        gameObj = root;
        state = GAME_STATE.PLAYING;
        OnRoot(root);
    }

    protected void DestroyRoot()
    {
        SceneObject? root = gameObj;
        gameObj = null;
        EngineObject.DestroyNow(root);
    }

    void Leave()
    {
        opening?.End();
        (Load, host) = (null, null);
        OnClosed();
    }

    public GAME_STATE State() => state;

    public virtual void Reset()
    {
        if (gameObj is not { Alive: true } root)
        {
            Log.Warning($"{GetType().Name}: there is no level to begin again");
            return;
        }
        TellDecided();
        if (!ReferenceEquals(gameObj, root)) return; // the host closed the game inside the message, or opened it anew
        told = false;
        Enter(GAME_STATE.PLAYING, "Reset");
        Restart(root);
    }

    /// <summary>Begins the level again.</summary>
    protected virtual void Restart(SceneObject root) { }

    // Only what State tells changes: the game itself goes on.
    public virtual void Pause() => Enter(GAME_STATE.PAUSE, "Pause");
    public virtual void Resume() => Enter(GAME_STATE.PLAYING, "Resume");
    public virtual void Suspend() => state = GAME_STATE.SUSPEND;

    protected void Enter(GAME_STATE next, string log)
    {
        Log.Info(log);
        state = next;
    }

    public abstract void Fail();

    /// <summary>
    /// The play has ended: tells the host how. The game shows its end until the host closes it or begins again; until then the first result
    /// counts, whatever a battle that goes on behind it still decides.
    /// </summary>
    protected void Report(string log, params object[] results)
    {
        if (told) return;
        told = true;
        Enter(GAME_STATE.FINISH, log);
        messager?.Invoke("Finish", results);
    }

    public virtual void Close()
    {
        if (state == GAME_STATE.NONE) return;
        Opening? mine = opening;
        TellDecided();
        if (state == GAME_STATE.NONE || opening != mine) return; // the host closed the game inside the message, or opened it anew
        SceneObject? root = gameObj;
        Leave();
        Enter(GAME_STATE.NONE, "Close");
        try { messager?.Invoke("Close", null); }
        finally // also when the host's script fails
        {
            if (ReferenceEquals(gameObj, root)) gameObj = null;
            EngineObject.DestroyNow(root);
            Resources.ReleaseUnused();
        }
    }
}
