/*
 * Passes each request to the loader function given to Create and converts the asset that comes
 * back. The typed methods all go through LoadAsset, and the handler gets null when the asset
 * doesn't fit. MiniLuaManager reads its result as soon as LoadAsset returns, so for scripts the
 * loader must call back before it returns.
 */
namespace ryx.MiniGameBase;

/// <summary>Brings a game's assets through the host's loader, which it has to be given first.</summary>
public class LoadMgr
{
    static LoadMgr? instance;
    public static LoadMgr Instance => instance ??= new();

    Action<string, Action<EngineObject?>>? loadFunc;

    public void Create(Action<string, Action<EngineObject?>> loadFunc) => this.loadFunc = loadFunc;

    public void LoadAsset(string path, Action<EngineObject?> handler)
    {
        if (loadFunc is { } load)
        {
            load(path, handler);
            return;
        }
        // The handler is still called, at once and with null, so that a caller waiting for it can
        // go on.
        Log.Error($"{path} can't be loaded: LoadMgr was given no loader");
        handler(null);
    }

    /// <summary>Copies the template into the scene; none if there isn't one.</summary>
    public void LoadPrefab(string path, Action<SceneObject?>? handler = null) => LoadAsset(path, asset =>
    {
        SceneObject? made = EngineObject.Copy(Expect<SceneObject>(asset, path));
        handler?.Invoke(made);
    });

    /// <summary>
    /// Unlike the other typed loads, this one gives null for another type without a line in the
    /// log.
    /// </summary>
    public void LoadTexture2D(string path, Action<Texture?> handler) => LoadAsset(path, asset => handler(asset as Texture));

    public void LoadText(string path, Action<string?>? handler = null) =>
        LoadAsset(path, asset => handler?.Invoke(Expect<TextAsset>(asset, path) is { Alive: true } text ? text.Text : null));

    static T? Expect<T>(EngineObject? asset, string path) where T : EngineObject
    {
        // Null, a destroyed asset and one of another type all end in the same log line and null.
        if (asset is T { Alive: true } found) return found;
        Log.Error($"{path} is no {typeof(T).Name}");
        return null;
    }

    public void TestLoader(string path, Action<EngineObject?> handler) { }
}
