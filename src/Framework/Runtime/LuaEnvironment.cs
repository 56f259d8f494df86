using System.Reflection;
using System.Text;
using ICSharpCode.SharpZipLib.Zip;
using Scripting;
using UI.WidgetExtend;

namespace Ostra.Script;

/// <summary>Owns the one Lua environment of the process, makes it on first use and ticks it every frame.</summary>
public class LuaEnvironment : Component
{
    /// <summary>What scripts print is a line of the log like any other.</summary>
    const string Print = """
        local info = native.Engine.Log.Info
        function print(...)
            local texts = table.pack(...)
            for i = 1, texts.n do texts[i] = tostring(texts[i]) end
            info(table.concat(texts, "\t"))
        end
        """;

    static Lua? _luaEnv;
    static LuaEnvironment? instance;
    static bool isDestroyed;

    /// <summary>Whose public types scripts see. What others bring, mini-games for example, is added before the first script runs.</summary>
    public static List<Assembly> Assemblies { get; } = [typeof(EngineObject).Assembly, typeof(LuaEnvironment).Assembly];

    /// <summary>None once the component has died without anyone having asked.</summary>
    public static Lua? LuaEnv => _luaEnv ??= isDestroyed ? null : Open();

    public static LuaEnvironment? GetInstance() => instance;

    static Lua Open()
    {
        Lua lua = Make(Assemblies);
        // Scripts open the archives themselves that Utility packs and unpacks.
        lua.Types.Add(typeof(ZipInputStream), typeof(ZipOutputStream), typeof(Stream), typeof(FileMode), typeof(FileAccess),
            typeof(FileShare), typeof(SearchOption), typeof(Encoding));
        lua.Types.Add("System.IO.FileStream", typeof(ScriptFile));
        lua.Run(Print, "print");
        GameSchemeMgr.Environment = ScrollRectTable.Environment = lua;
        return lua;
    }

    /// <summary>
    /// A new environment that knows when engine objects die. Its scripts, which may come over the network, see the public types of these
    /// assemblies.
    /// </summary>
    public static Lua Make(IEnumerable<Assembly> assemblies)
    {
        Lua lua = new() { IsDestroyed = static o => o is EngineObject { Alive: false }, Remains = static o => ((EngineObject)o).Remains() };
        foreach (Assembly assembly in assemblies) lua.Types.Add(assembly, extends: GameFolderAttribute.Of(assembly) is null);
        return lua;
    }

    protected override void OnCreated()
    {
        SceneObject.KeepAcrossScenes();
        if (instance)
        {
            Log.Error("已经存在LuaEnvironment组件，节点名:" + instance!.Name);
            Destroy(this);
            return;
        }
        instance = this;
        isDestroyed = false;
    }

    protected override void OnUpdate() => _luaEnv?.Tick();

    protected override void OnDestroyed()
    {
        if (instance != this) return;
        instance = null;
        isDestroyed = true;
    }
}
