using datatools;
using datatools.DataCenterLite;
using Scripting;

namespace Ostra.Script;

/// <summary>
/// Brings the config tables to scripts. Each of the two data sets, the main one and that of the chosen language, is read
/// from a bundle into memory; then a global function copies single tables into Lua tables.
/// </summary>
public partial class GameSchemeMgr : Component
{
    public const string GameSchemeAssetBundleName = "gametables", BattleSchemeAssetBundleName = "battletables";

    static IBaseToolsLib? pToolsLib;
    public static GameSchemeMgr? Instance;

    /// <summary>The environment that scripts run in; its host sets it.</summary>
    public static Lua? Environment;

    public IDataCenterLite? GameSchemeDataCenter;
    AssetBundleFileSystem? gameSchemeFileSystem;
    IDataCenterLite? langDataCenter;
    AssetBundleFileSystem? langFileSystem;

    protected override void OnCreated()
    {
        Instance = this;
        SceneObject.KeepAcrossScenes();
    }

    /// <summary>
    /// Loads the main data set once; a call while it loads or after it has does nothing. After a failure it may be called again.
    /// </summary>
    public void Init(LuaFunction callback)
    {
        if (gameSchemeFileSystem != null)
        {
            callback.Release();
            return;
        }
        AssetBundleFileSystem files = gameSchemeFileSystem = new();
        files.Init(GameSchemeAssetBundleName, () =>
        {
            using LuaFunction _ = callback;
            if (Open("GameScheme.dsr", files, out string error) is not { } opened)
            {
                gameSchemeFileSystem = null;
                Log.Error("打开GameScheme dataset失败，" + error);
                return;
            }
            GameSchemeDataCenter = opened;
            Register("ExportGameSchemeToLua", ExportGameSchemeToLua);
            callback.Invoke();
        });
    }

    /// <summary>Loads a language's data set, which takes the place of the one before as soon as it is open.</summary>
    public void InitLangScheme(string langAssetBundleName, string langDsrName, LuaFunction? callback)
    {
        AssetBundleFileSystem files = langFileSystem = new();
        files.Init(langAssetBundleName, () =>
        {
            using LuaFunction? _ = callback;
            // The files are those of this load: another one may have begun meanwhile.
            if (Open(langDsrName, files, out string error) is not { } opened)
            {
                Log.Error($"打开{langDsrName} 失败，{error}");
                return;
            }
            langDataCenter = opened;
            Register("ExportGameSchemeToLua_Lang", ExportGameSchemeToLua_Lang);
            callback?.Invoke();
        });
    }

    static IDataCenterLite? Open(string dataSet, AssetBundleFileSystem files, out string error)
    {
        IDataCenterLite center = (pToolsLib ??= CBaseToolsExporter.CreateBaseToolsLib()).CreateDataCenter();
        try
        {
            error = "";
            if (center.OpenDataSet(dataSet, "", files)) return center;
            error = center.GetLastError();
        }
        catch (Exception e) when (e is FormatException or OverflowException) // a number in the data set that is none
        {
            error = e.Message;
        }
        return null;
    }

    static void Register(string name, Func<LuaStack, int> function)
    {
        if (Environment != null) Environment.SetFunction(name, function);
        else Log.Error($"Failed to register {name} to lua");
    }

    /// <summary>
    /// The Lua functions (file, target) → whether the file's table is now in the target. Of more arguments, the last two count.
    /// </summary>
    public static int ExportGameSchemeToLua(LuaStack L) =>
        Export(L, Instance != null ? Instance.GameSchemeDataCenter : null, "导出GameScheme失败 ");
    public static int ExportGameSchemeToLua_Lang(LuaStack L) =>
        Export(L, Instance != null ? Instance.langDataCenter : null, "导出LangScheme失败 ");

    static int Export(LuaStack L, IDataCenterLite? center, string failure)
    {
        bool done = false;
        if (L.Top >= 2 && L.IsTable(-1) && L.To<int?>(-2) is { } file && center != null)
        {
            done = center.ExportDataToLua(new LuaInstance(L), -1, file);
            if (!done) Log.Error(failure + center.GetLastError());
        }
        L.Push(done);
        return 1;
    }
}
