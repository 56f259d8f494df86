namespace Ulvane;

/// <summary>
/// A game that is made from the template, as the template's shared classes see it. Its entry implements this and closes them:
/// <c>class WindowMgr : WindowMgr&lt;WindowMgr, VelkorEnter&gt;</c>.
/// </summary>
public interface ICopy
{
    static abstract IAssets Assets { get; }
    static abstract UIRoot? Root { get; }

    /// <summary>Starts a routine that lasts as long as this opening of the game.</summary>
    static abstract Routine Run(IEnumerator steps);
}

/// <summary>A game's own things by name; none, and a line in the log, for what it doesn't have.</summary>
public interface IAssets
{
    SceneObject? Load_UI(string name);
    SceneObject? Load_UIPrefab(string name);
    Sprite? Load_UISprite(string pack, string name);
    void Load_RefData(string name, Action<EngineObject?> callback);
}

public interface IWindows
{
    GameWindow? GetWindow(string name);
    void CloseWindow(string winName);
}
