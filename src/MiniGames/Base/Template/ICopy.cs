namespace Ulvane;

/// <summary>
/// A game that is made from the template, as the template's shared classes see it. Its entry implements this and closes them:
/// <c>class WindowMgr : WindowMgr&lt;WindowMgr, VelkorEnter&gt;</c>.
/// </summary>
public interface ICopy
{
    static abstract IAssets Assets { get; }
    static abstract IWindows Windows { get; }
    static abstract IMessages Messages { get; }
    static abstract UIRoot? Root { get; }

    /// <summary>Starts a routine that lasts as long as this opening of the game.</summary>
    static abstract Routine Run(IEnumerator steps);
}

/// <summary>A game's own things by name; none, and a line in the log, for what it doesn't have.</summary>
public interface IAssets
{
    /// <summary>Whether the game's root is there; before that everything is missing.</summary>
    bool AreThere { get; }

    SceneObject? Load_UI(string name);
    SceneObject? Load_UIPrefab(string name);
    Sprite? Load_UISprite(string pack, string name);
    SoundClip? Load_Music(string name);
    void Load_RefData(string name, Action<EngineObject?> callback);
}

public interface IWindows
{
    GameWindow? GetWindow(string name);
    void OpenWindow(string winName);
    void CloseWindow(string winName);
    void CloseGroupWindow(int group);
}

/// <summary>The messages that every game's <c>SendType</c> begins with, as far as the template itself uses them.</summary>
public enum SharedMessage { TimeUpdate = 1, LoadingProgress }

public interface IMessages
{
    void Tell(SharedMessage message, params object[] values);
    void Hear(SharedMessage message, BroadcastCallBack callback);
    void Forget(SharedMessage message, BroadcastCallBack callback);
}
