using Scripting;

namespace ryx.MiniGameBase;

/// <summary>
/// The Lua environment of a mini-game's scripts: the host's, or one of its own whose modules come through <see cref="LoadMgr"/>.
/// </summary>
public class MiniLuaManager : MonoSingleton<MiniLuaManager>
{
    const int FramesPerCollection = 100;

    Lua? luaEnv;
    bool isSelfLuaEnv;
    readonly string commonMainScriptName = "ryx_common_game_ctrl";

    /// <summary>Without an environment it makes one and loads the games' common module.</summary>
    public void Create(Lua? luaEnv = null)
    {
        if (luaEnv is not null)
        {
            SetCustomLuaEnv(luaEnv);
            return;
        }
        InitLuaEnv();
        LoadCommonLua();
    }

    /// <summary>Works in somebody else's environment, who also closes it.</summary>
    public void SetCustomLuaEnv(Lua luaEnv)
    {
        CloseOwn();
        (this.luaEnv, isSelfLuaEnv) = (luaEnv, false);
    }

    public void InitLuaEnv()
    {
        if (luaEnv is not null && !isSelfLuaEnv) return;
        Log.Info("未传入luaEnv，将自己创建一个");
        CloseOwn();
        Lua lua = new() { IsDestroyed = static o => o is EngineObject { Alive: false }, Remains = static o => ((EngineObject)o).Remains() };
        lua.Types.Add(typeof(EngineObject).Assembly);
        lua.Types.Add(typeof(MiniLuaManager).Assembly);
        lua.AddSearcher(Find);
        (luaEnv, isSelfLuaEnv) = (lua, true);
    }

    /// <summary>Only what the host delivers at once: a script can't wait in the middle of its <c>require</c>.</summary>
    static byte[]? Find(ref string filepath)
    {
        byte[]? text = null;
        LoadMgr.Instance.LoadAsset(filepath, asset => text = asset is TextAsset { Alive: true } script ? script.Bytes : null);
        return text;
    }

    public void LoadCommonLua() => LoadScript(commonMainScriptName);

    public void LoadScript(string scriptName) => Safely(lua => Call(lua, "require", scriptName));

    public void ReloadScript(string scriptName)
    {
        Safely(lua =>
        {
            using LuaTable loaded = lua.Get<LuaTable>("package.loaded")!;
            loaded.Set<object?>(scriptName, null);
            return [];
        });
        LoadScript(scriptName);
    }

    /// <summary>Runs a text and gives its results; none, and a line in the log, if it fails.</summary>
    public object?[]? SafeDoString(string scriptContent) => Safely(lua => lua.Run(scriptContent, "chunk"));

    object?[]? Safely(Func<Lua, object?[]> run)
    {
        if (luaEnv is null) return null;
        try { return run(luaEnv); }
        catch (LuaException e)
        {
            Log.Error($"{e.Message}\n{e.StackTrace}");
            return null;
        }
    }

    static object?[] Call(Lua lua, string function, object? argument)
    {
        using LuaFunction called = lua.Get<LuaFunction>(function)!;
        return called.Call(argument);
    }

    public Lua? GetLuaEnv() => luaEnv;

    /// <summary>Puts a new environment in place of its own; one that was borrowed stays.</summary>
    public void Restart()
    {
        CloseOwn();
        InitLuaEnv();
    }

    public static byte[]? SafeReadAllBytes(string inFile)
    {
        if (string.IsNullOrEmpty(inFile) || !GameFiles.Exists(inFile)) return null;
        try
        {
            return GameFiles.Read(inFile);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"SafeReadAllBytes failed! path = {inFile} with err = {e.Message}");
            return null;
        }
    }

    protected override void OnUpdate()
    {
        if (luaEnv is null) return;
        luaEnv.Tick();
        if (Clock.Frame % FramesPerCollection == 0) luaEnv.CollectGarbage();
    }

    public override void OnDispose() => CloseOwn();

    void CloseOwn()
    {
        if (!isSelfLuaEnv) return;
        Lua own = luaEnv!;
        (luaEnv, isSelfLuaEnv) = (null, false);
        own.Dispose();
    }
}
