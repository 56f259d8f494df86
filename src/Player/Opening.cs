using Engine;
using Ostra.Script;
using Scripting;

namespace Ostra.Player;

/// <summary>What the program shows first.</summary>
static class Opening
{
    /// <summary>
    /// Starts a scene. For those of the content every bundle that came with the program is opened, so that any of them finds what it needs;
    /// the program's own see to that themselves.
    /// </summary>
    public static void LoadScene(string name)
    {
        if (World.Current.Scenes.Has(name))
        {
            World.Current.Scenes.Load(name);
            return;
        }
        string folder = Path.Combine(AppContext.BaseDirectory, "package", "AssetBundles", "Android");
        Bundle? table = Bundle.Open(Path.Combine(folder, "Android"));
        if (table == null) return;
        List<string> scenes = [];
        foreach (string bundle in table.LoadAll<BundleManifest>()[0].AllBundles)
        {
            string file = Path.Combine(folder, bundle);
            if (!File.Exists(file)) continue; // stored encrypted, for the game alone
            Bundle? opened = Bundle.Open(file);
            if (opened != null) scenes.AddRange(opened.SceneNames.Select(Path.GetFileNameWithoutExtension)!);
        }
        if (!scenes.Contains(name, StringComparer.OrdinalIgnoreCase))
            throw new UsageException($"There is no scene {name}; there are {string.Join(", ", scenes.Order())}.");
        World.Current.Scenes.Load(name);
    }

    /// <summary>
    /// Runs a Lua file as the game's own first script: it may define Update, FixedUpdate, LateUpdate and ClickBackBtn,
    /// and require the files beside it.
    /// </summary>
    public static void RunScript(string file)
    {
        string folder = Path.GetDirectoryName(Path.GetFullPath(file))!;
        SceneObject pump = new("Script");
        pump.Add<LuaEnvironment>();
        LuaManager scripts = pump.Add<LuaManager>();
        pump.Add<MainLoop>();
        pump.Add<UtilityManager>();
        LuaEnvironment.LuaEnv!.AddSearcher((ref string name) =>
        {
            string? path = name == "init" ? file : SafePath.Inside(folder, name.Replace('.', '/') + ".lua");
            if (path is null || !File.Exists(path)) return null;
            name = path;
            return GameFiles.Read(path);
        });
        try { scripts.RunScripts(); }
        catch (LuaException e) { Log.Exception(e); }
    }
}
