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

    const float Moment = 1; // seconds

    Action<string, Action<EngineObject?>>? host; // as it was given
    Opening? opening; // the latest one, until the game is closed; over before that if its level was given up while it came
    /// <summary>The host has heard a result since it opened the game or began it again.</summary>
    protected bool told;

    protected abstract string RootPath { get; }

    /// <summary>An opening begins: the place to change what the game needs outside of its root.</summary>
    protected virtual void OnOpened() { }

    /// <summary>The root is there; its components were created, and start before the next frame.</summary>
    protected virtual void OnRoot(SceneObject root) { }

    /// <summary>An opening ends, perhaps before its root came: puts back what <see cref="OnOpened"/> and the game changed.</summary>
    protected virtual void OnClosed() { }

    /// <summary>The game is closed, and not only opened anew: drops what it keeps from one opening to the next.</summary>
    protected virtual void OnDone() { }

    /// <summary>
    /// Whoever goes on while a game still cheers has won: tells the host now what it would hear later. Comes before the game is given up,
    /// closed, opened anew or begun again.
    /// </summary>
    /// <returns>Whether there was a win to tell. The host may have begun again since.</returns>
    protected virtual bool TellWin() => false;

    public virtual void Open(int levelId, Action<string, Action<EngineObject?>> loader, Action<string, object[]?> messager)
    {
        if (IsOpen) TellWin();
        Leave();
        told = false;
        (host, opening) = (loader, new(loader));
        Load = opening.Load;
        (this.messager, levelID, state) = (messager, levelId, GAME_STATE.LOADING);
        OnOpened();
        LoadRoot();
    }

    /// <summary>Asks the host for the root. Whoever needs other things before it asks for those first.</summary>
    protected virtual void LoadRoot() => Load?.Invoke(RootPath, Arrive);

    /// <summary>For games that begin a level again by opening it once more.</summary>
    protected void OpenAgain()
    {
        (Action<string, Action<EngineObject?>> loader, Action<string, object[]?> hearer) = (host!, messager!);
        Leave(); // what the last play came to has been told
        Open(levelID, loader, hearer);
    }

    /// <summary>Brings a sound that belongs to what happens now: one that comes too late for it isn't played.</summary>
    public void LoadEffect(string path, Action<SoundClip> play)
    {
        float asked = Clock.RealTime;
        Load?.Invoke(path, asset =>
        {
            if (asset is SoundClip { Alive: true } clip && Clock.RealTime - asked < Moment) play(clip);
        });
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

    bool IsOpen => opening is { Over: false };

    /// <summary>Something that can't be missing is still on its way, though the root is there.</summary>
    protected virtual bool IsComing => false;

    /// <summary>Whether the game begins without something that it has asked for while it loads, and takes it whenever it comes.</summary>
    public virtual bool BeginsWithout(string path) => false;

    /// <summary>There is nothing to play yet.</summary>
    protected virtual bool IsLoading => state == GAME_STATE.LOADING || gameObj is not { Alive: true } || IsComing;

    void Leave()
    {
        if (!IsOpen) return;
        opening!.End();
        Load = null;
        OnClosed();
    }

    public virtual GAME_STATE State() => state == GAME_STATE.PLAYING && IsComing ? GAME_STATE.LOADING : state;

    public virtual void Reset()
    {
        if (opening is { Over: true })
        {
            OpenAgain();
            return;
        }
        if (gameObj is not { Alive: true } root)
        {
            Log.Warning($"{GetType().Name}: there is no level to begin again");
            return;
        }
        TellWin();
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

    /// <summary>Gives the level up, unless it is won. One that still loads doesn't come any more.</summary>
    public virtual void Fail()
    {
        if (!IsOpen || TellWin()) return;
        if (IsLoading)
        {
            Leave();
            DestroyRoot();
        }
        Lose();
    }

    /// <summary>Reports that the level is lost.</summary>
    protected abstract void Lose();

    /// <summary>
    /// The play has ended: tells the host how. The game shows its end until the host closes it or begins again; until then the first result
    /// counts, whatever a battle that goes on behind it still decides.
    /// </summary>
    protected void Report(string log, params object[] results)
    {
        if (told) return;
        Enter(GAME_STATE.FINISH, log);
        Tell(results);
    }

    /// <summary>As <see cref="Report"/>, but the state stays as it is.</summary>
    protected void Tell(params object[] results)
    {
        if (told) return;
        told = true;
        messager?.Invoke("Finish", results);
    }

    public virtual void Close()
    {
        if (opening is not { } mine) return;
        if (IsOpen) TellWin();
        if (opening != mine) return; // the host closed the game inside the message, or opened it anew
        SceneObject? root = gameObj;
        Leave();
        (opening, host) = (null, null);
        OnDone();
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
