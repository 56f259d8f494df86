using Ostra.Base;
using Scripting;
using UI.WidgetExtend;

namespace Ostra.Script;

/// <summary>A function of a script's object, which comes first, with an array of arguments.</summary>
public delegate void LuaInitAction(LuaTable luaModule, object?[] arguments);

/// <summary>
/// Gives its object a script of its own. The script returns a module whose <c>New</c> makes the object that gets the calls <c>Awake</c>,
/// <c>Start</c> and <c>OnDestroy</c>. The script is set, or lies in a bundle by itself, or among the parts of a template there.
/// </summary>
public class LuaBehaviour : Component
{
    const string fileExtension = ".txt";

    public TextAsset? luaScript;
    /// <summary>The script is called like the bundle's file.</summary>
    public string luaScriptAssetBundleName = "";
    /// <summary>
    /// A bundle with a template called like its file, whose <see cref="ScrollRectItem"/> has the script under
    /// <see cref="doTextAssetName"/>.
    /// </summary>
    public string prefabDatabase = "";
    public string doTextAssetName = "";
    /// <summary>A function that is called after <c>Awake</c>, with <see cref="strParams"/>.</summary>
    public string luaInitFncName = "";
    public string[] strParams = [];

    Action<LuaTable>? luaStart, luaOnDestroy;
    LuaTable? scriptModule, scriptObject;
    ScrollRectItem? database;

    public ScrollRectItem? Database => database;

    protected override void OnCreated()
    {
        Log.Info("driver behaviour Awak");
        if (luaScript) InitScript(luaScript);
        else if (doTextAssetName.Length > 0 && prefabDatabase.Length > 0)
            StartRoutine(AssetFiles.LoadAsync(prefabDatabase, FileName(prefabDatabase), OnDatabaseLoadComplete));
        else if (luaScriptAssetBundleName.Length > 0)
            StartRoutine(AssetFiles.LoadAsync(luaScriptAssetBundleName, FileName(luaScriptAssetBundleName), OnScriptLoadComplete));
    }

    static string FileName(string bundle) => bundle[(bundle.LastIndexOf('/') + 1)..];

    void OnDatabaseLoadComplete(EngineObject? obj, string assetPath, Bundle? bundle)
    {
        Close(bundle);
        if (!obj) Log.Error("OnDatabaseLoadComplete failed:" + assetPath);
        else if (obj is SceneObject holder)
        {
            database = holder.Get<ScrollRectItem>();
            if (!database) Log.Error("OnDatabaseLoadComplete 未找到资源配置");
            else if (database.Get(doTextAssetName) is TextAsset { Alive: true } script) InitScript(luaScript = script);
            else Log.Error("OnDatabaseLoadComplete 初始化接口需要为TextAsset");
        }
    }

    void OnScriptLoadComplete(EngineObject? obj, string assetPath, Bundle? bundle)
    {
        Close(bundle);
        luaScript = obj as TextAsset;
        if (luaScript) InitScript(luaScript);
        else Log.Error($"Can not load asset bundle:{luaScriptAssetBundleName}, asset path:{assetPath}");
    }

    static void Close(Bundle? bundle)
    {
        if (bundle) bundle.Close(withAssets: false);
    }

    void InitScript(TextAsset script)
    {
        object?[] results = LuaEnvironment.LuaEnv!.Run(script.Text, script.Name + fileExtension);
        scriptModule = results.FirstOrDefault() as LuaTable;
        scriptObject = scriptModule?.Get<Func<LuaTable, LuaTable?>>("New")?.Invoke(scriptModule);
        if (scriptObject == null)
        {
            string lacking = scriptModule == null ? "returns no table" : "returns a table whose New makes no object";
            Log.Warning($"{SceneObject.Path} (LuaBehaviour): {script.Name}{fileExtension} {lacking}, so nothing calls its functions");
            return;
        }
        Call(scriptObject, "Awake", [SceneObject]);
        if (luaInitFncName.Length > 0) Call(scriptObject, luaInitFncName, strParams);
        luaStart = scriptObject.Get<Action<LuaTable>>("Start");
        luaOnDestroy = scriptObject.Get<Action<LuaTable>>("OnDestroy");
    }

    /// <summary>What goes wrong there doesn't stop the rest.</summary>
    void Call(LuaTable target, string function, object?[] arguments)
    {
        try
        {
            target.Get<LuaInitAction>(function)?.Invoke(target, arguments);
        }
        catch (Exception e)
        {
            Log.Exception(e, this);
        }
    }

    protected override void OnStart() => luaStart?.Invoke(scriptObject!);

    protected override void OnDestroyed()
    {
        try
        {
            luaOnDestroy?.Invoke(scriptObject!);
        }
        finally
        {
            luaStart = luaOnDestroy = null;
            scriptModule?.Release();
            scriptObject?.Release();
            scriptModule = scriptObject = null;
        }
    }
}
