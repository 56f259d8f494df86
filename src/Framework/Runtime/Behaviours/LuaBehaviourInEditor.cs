/*
 * Builds a fresh Lua environment whenever the component is enabled, runs the script asset in a
 * table of its own and keeps the script's functions to call them at the matching moments of the
 * component's life. OnEnabled does the whole set-up, so ExeScript calls it again to give a snippet
 * a clean state, and Close takes everything down. The static luaEnv points to the environment made
 * last, while own is the one that this component must dispose.
 */
using System.Text;
using System.Text.RegularExpressions;
using Ostra.Base;
using Scripting;
using Scripting.Replacement;

namespace Ostra.Script;

/// <summary>
/// Runs a script with an environment of its own, for people who make content: it finds modules in their folders, and snippets can be
/// tried on it.
/// </summary>
[Replaceable(false)]
public partial class LuaBehaviourInEditor : Component
{
    public enum UseType { NETGENERATOR, OTHER }

    /// <summary>A global of the script.</summary>
    [Authored]
    public class Injection
    {
        public string name = "";
        public SceneObject? value;
    }

    const float TickSeconds = 1;
    const string ProtoFolder = "/../../../Src/Proto/Message";

    /// <summary>The newest one.</summary>
    public static Lua? luaEnv;
    static float lastGCTime;

    public UseType useType = UseType.OTHER;
    public string rootPath = "协议所在路径";
    public string microServiceType = "None";
    /// <summary>Runs <see cref="Script"/> when the component starts.</summary>
    public bool startWhenPlay;
    public TextAsset? luaScript;
    public string Script = "";
    public Injection[] injections = [];
    /// <summary>Folders whose ".txt" files are modules, those in folders below included.</summary>
    public string[] loaders = ["Assets/Lua"];

    Lua? own;
    LuaTable? scriptEnv;
    Action? luaStart, luaUpdate, luaOnDestroy;
    string chunk = "LuaBehaviour";

    protected override void OnEnabled()
    {
        Close();
        luaEnv = own = LuaEnvironment.Make([typeof(EngineObject).Assembly, typeof(LuaBehaviourInEditor).Assembly]);
        own.AddSearcher(Search);

        scriptEnv = own.NewTable();
        // Reads that miss in the script's table fall through to the globals, while writes stay in
        // it: after "x = 1" the x is in scriptEnv and _G is unchanged.
        own.Load("setmetatable(..., {__index = _G})", "LuaBehaviour").Invoke(scriptEnv);
        chunk = luaScript ? luaScript.Name : "LuaBehaviour";
        scriptEnv.Set("self", this);
        if (useType == UseType.NETGENERATOR)
        {
            scriptEnv.Set("clientPath", ContentFolders.Current.Program + "/../");
            scriptEnv.Set("rootPath", rootPath);
            scriptEnv.Set("microServiceType", microServiceType);
        }
        // Set before the script runs, so that its top-level code can already use them. A later
        // entry with the same name replaces an earlier one, and even "self".
        foreach (Injection injection in injections) scriptEnv.Set(injection.name, injection.value);
        if (luaScript) own.Run(luaScript.Text, chunk, scriptEnv);
        // Looked up only after the run, because the run is what defines them.
        luaStart = scriptEnv.Get<Action>("start");
        luaUpdate = scriptEnv.Get<Action>("update");
        luaOnDestroy = scriptEnv.Get<Action>("ondestroy");
        scriptEnv.Get<Action>("awake")?.Invoke();
    }

    byte[]? Search(ref string name)
    {
        // Folders are tried in order and the first match wins, so an earlier folder hides a module
        // of the same name in a later one.
        foreach (string folder in loaders)
            if (GameFiles.List(folder, name + ".txt", SearchOption.AllDirectories) is [string file, ..])
                return Encoding.UTF8.GetBytes(GameFiles.ReadText(file));
        return null;
    }

    protected override void OnStart()
    {
        luaStart?.Invoke();
        if (startWhenPlay) Exe();
    }

    protected override void OnUpdate()
    {
        luaUpdate?.Invoke();
        if (Clock.Now - lastGCTime <= TickSeconds) return;
        own?.Tick();
        lastGCTime = Clock.Now;
    }

    protected override void OnDestroyed()
    {
        try
        {
            luaOnDestroy?.Invoke();
        }
        finally
        {
            Close();
            injections = [];
        }
    }

    void Close()
    {
        luaStart = luaUpdate = luaOnDestroy = null;
        scriptEnv = null;
        // Another component may have made a newer environment, which must stay reachable.
        if (luaEnv == own) luaEnv = null;
        own?.Dispose();
        own = null;
    }

    /// <summary>Runs the snippet after a fresh start of the script, and gives its results.</summary>
    public object?[] ExeScript(string Script)
    {
        Log.Info(Script);
        OnEnabled();
        // Runs in the script's own table, so the snippet sees the script's globals.
        return own!.Run(Script, chunk, scriptEnv);
    }

    public void Exe() => ExeScript(Script);

    // ---- choices for whoever sets the fields ----

    public static string[] GET_PROTO_PATH() =>
        GameFiles.List(ContentFolders.Current.Program + ProtoFolder, "*.proto", SearchOption.AllDirectories);

    public static string[] GET_MicroServiceType()
    {
        string file = $"{ContentFolders.Current.Program}{ProtoFolder}/lua.proto";
        string text = GameFiles.Exists(file) ? GameFiles.ReadText(file) : "";
        return [.. MicroService.Matches(text).Select(match => match.Groups[1].Value), "None"];
    }

    /// <summary>
    /// Takes the name before the last "=" it can reach on a line: "MicroService_Login = 3;" gives
    /// "MicroService_Login".
    /// </summary>
    [GeneratedRegex(@"(MicroService_\S+).*=")]
    private static partial Regex MicroService { get; }
}
