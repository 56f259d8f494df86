using Ostra.Base;
using Ostra.Common;
using Scripting;

namespace Ostra.Script;

/// <summary>
/// Holds the scripts in memory, serves each once to <c>require</c>, runs the first one, "init", and keeps the script
/// functions that <see cref="MainLoop"/> calls every frame.
/// </summary>
public partial class LuaManager : Component
{
    public const string LuaScriptAssetBundleName = "luascript";
    public const string LuaScriptPath = "Assets/Lua";

    public static LuaManager? Instance { get; private set; }

    public static bool bSimulatAbAndLocalLua;
    public static LuaFunction? m_luaDestroy;

    [Runtime] public Lua? luaEnv;
    [Runtime] public Dictionary<string, byte[]>? m_ScriptTextBytes;
    [Runtime] public Action<bool>? ClickBackBtn;
    [Runtime] public Action<float>? FixedUpdateFunc;
    [Runtime] public Action<float>? UpdateFunc;
    [Runtime] public Action? LateUpdateFunc;

    protected override void OnCreated()
    {
        Instance = this;
        SceneObject.KeepAcrossScenes();
        m_ScriptTextBytes = [];
    }

    protected override void OnDestroyed()
    {
        m_ScriptTextBytes = null;
        ClickBackBtn = null;
        FixedUpdateFunc = UpdateFunc = null;
        LateUpdateFunc = null;
        Instance = null;
    }

    /// <summary>Puts the scripts of a table into the store, in place of those of the same name.</summary>
    public void AddRKLoader(ResKey resKey)
    {
        foreach (ResKey.KeyValuePair pair in resKey.keys) m_ScriptTextBytes![pair.key] = pair.value;
    }

    /// <summary>Each script is served once; later Lua's own cache of modules answers.</summary>
    public byte[]? ScriptLoader(ref string filename) =>
        m_ScriptTextBytes is not null && m_ScriptTextBytes.Remove(filename, out byte[]? script) ? script : null;

    /// <summary>Runs "init" from the store and connects the scripts with the frame pump.</summary>
    public void RunScripts()
    {
        luaEnv = LuaEnvironment.LuaEnv!;
        luaEnv.AddSearcher(ScriptLoader);
        luaEnv.Run("require \"init\"", "chunk");
        Log.Warning("cost time, lua环境初始化完成:" + Clock.RealTime);
        GameObjectPool.PrintTraceBack = () => luaEnv is null ? "" : string.Concat(luaEnv.Run("return debug.traceback()", "chunk"));
        ClickBackBtn = luaEnv.Get<Action<bool>>("ClickBackBtn");
        FixedUpdateFunc = luaEnv.Get<Action<float>>("FixedUpdate");
        UpdateFunc = luaEnv.Get<Action<float>>("Update");
        LateUpdateFunc = luaEnv.Get<Action>("LateUpdate");
    }

    public static void RegisterDestroy(Action? callback) { }
}
