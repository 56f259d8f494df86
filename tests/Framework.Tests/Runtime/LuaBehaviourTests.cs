/*
 * Runs the components that tie a Lua script to an engine object and reads back what the scripts
 * wrote. The constructor starts a BundleStage with small bundles, adds a LuaEnvironment and
 * creates the global table "log"; tests then make objects, step frames and compare Taken() with
 * the expected words. Make fills a component while its object is inactive, because activation is
 * what starts the script. The last test uses a bench component with a Lua environment apart from
 * the shared one.
 */
using System.Text;
using Engine;
using Framework.Tests;
using Ostra.Script;
using ryx.MiniGameBase;
using Scripting;

namespace Framework.Tests;

/// <summary>Objects with a script of their own. What the scripts see ends up in their global "log".</summary>
public sealed class LuaBehaviourTests : IDisposable
{
    /// <summary>
    /// A script module as LuaBehaviour expects it: it returns a table whose New gets that table and
    /// makes the object. The arguments arrive as zero-based arrays, so arguments[0] is the first
    /// and arguments[1] the second.
    /// </summary>
    const string Diary = """
        local Diary = {}
        Diary.__index = Diary
        function Diary.New(module) return setmetatable({}, module) end
        function Diary:Awake(arguments) self.name = arguments[0].Name log[#log + 1] = 'awake ' .. self.name end
        function Diary:Open(arguments) log[#log + 1] = 'open ' .. #arguments .. arguments[1] end
        function Diary:Start() log[#log + 1] = 'start ' .. self.name end
        function Diary:OnDestroy() log[#log + 1] = 'gone ' .. self.name end
        return Diary
        """;

    /// <summary>
    /// In shelf.xml, names and monos are matched by position: "other" has an empty entry, "diary"
    /// has ./diary.txt. The flag bundle has a configuration without any item and no script.
    /// </summary>
    readonly BundleStage stage = new(("diary/diary.txt", Diary),
        ("shelf/shelf.xml", """<object><ScrollRectItem names="other;diary" monos=";./diary.txt"/></object>"""), ("shelf/diary.txt", Diary),
        ("flag/flag.xml", "<object/>"));
    readonly Lua lua;

    public LuaBehaviourTests()
    {
        stage.Start();
        new SceneObject("Lua").Add<LuaEnvironment>();
        lua = LuaEnvironment.LuaEnv!;
        lua.Run("log = {}", "test");
    }

    public void Dispose()
    {
        lua.Run("log = nil", "test");
        stage.Dispose();
    }

    /// <summary>
    /// Joins the log and empties it in one call, so each assertion sees only what was written since
    /// the one before.
    /// </summary>
    string Taken() => (string)lua.Run("local text = table.concat(log, ', ') log = {} return text", "test")[0]!;

    /// <summary>
    /// The object stays inactive until fill has run; added to an active one, the behaviour would
    /// wake before its script and names were set.
    /// </summary>
    static LuaBehaviour Make(Action<LuaBehaviour> fill)
    {
        SceneObject o = new("hero") { Active = false };
        LuaBehaviour behaviour = o.Add<LuaBehaviour>();
        fill(behaviour);
        o.Active = true;
        return behaviour;
    }

    static TextAsset Script(string text) => new(Encoding.UTF8.GetBytes(text)) { Name = "script" };

    [Fact]
    public void The_script_lives_with_its_object()
    {
        LuaBehaviour behaviour = Make(b =>
        {
            b.luaScript = Script(Diary);
            b.luaScriptAssetBundleName = "of no matter";
            (b.luaInitFncName, b.strParams) = ("Open", ["at", "noon"]);
        });
        // Awake and the named init function have both run by the time activation returns, before
        // any frame. "2noon" is the length of strParams followed by its second entry.
        Assert.Equal("awake hero, open 2noon", Taken());
        stage.Step(2);
        // Start waits for a frame and runs once, though two have passed.
        Assert.Equal("start hero", Taken());
        EngineObject.Destroy(behaviour.SceneObject);
        stage.Step(1);
        Assert.Equal("gone hero", Taken());
    }

    /// <summary>
    /// A database with a named part wins over the bundle name, as "of no matter" shows. The error
    /// cases are a part with an empty entry, a configuration without the part, and a bundle that
    /// holds no script.
    /// </summary>
    [Theory]
    [InlineData("", "", "diary", "awake hero, start hero")]
    [InlineData("shelf", "diary", "of no matter", "awake hero, start hero")]
    [InlineData("shelf", "", "diary", "awake hero, start hero")] // no part is named
    [InlineData("shelf", "other", "", "", "OnDatabaseLoadComplete 初始化接口需要为TextAsset")]
    [InlineData("flag", "diary", "", "", "OnDatabaseLoadComplete 未找到资源配置")]
    [InlineData("", "", "flag", "", "Can not load asset bundle:flag, asset path:")]
    public void It_can_come_from_a_bundle(string database, string part, string bundle, string heard, string? error = null)
    {
        int opened = Bundle.Opened.Count;
        Make(b => (b.prefabDatabase, b.doTextAssetName, b.luaScriptAssetBundleName) = (database, part, bundle));
        stage.Step();
        Assert.Equal(heard, Taken());
        string[] errors = stage.Log.Lines.Where(line => line.Level >= LogLevel.Error).Select(line => line.Text).ToArray();
        if (error == null) Assert.Empty(errors);
        else Assert.StartsWith(error, Assert.Single(errors));
        // Whatever was opened to find the script must be closed again, after a failure as well as
        // after success.
        Assert.Equal(opened, Bundle.Opened.Count);
    }

    /// <summary>
    /// Without New no object is made, so the Awake in that table is not called. An error in Awake
    /// is reported but does not keep Start from running. Text that can't be parsed runs not at all.
    /// </summary>
    [Theory]
    [InlineData("return 5", "", "returns no table")]
    [InlineData("return {Awake = function() log[1] = 'awake' end}", "", "returns a table whose New makes no object")]
    [InlineData("return {New = function() return {Awake = function() error 'on purpose' end, Start = function() log[1] = 'start' end} end}",
        "start", "on purpose")]
    [InlineData("log[1] = ", "", "unexpected symbol")]
    public void A_script_that_lacks_something_says_so_and_disturbs_nobody(string script, string heard, string told)
    {
        LuaBehaviour behaviour = Make(b => b.luaScript = Script(script));
        stage.Step(1);
        EngineObject.DestroyNow(behaviour.SceneObject);
        Assert.Equal(heard, Taken());
        // The message opens with the path of the object, which tells an author whose script it
        // was.
        Assert.Contains(stage.Log.Lines, line => line.Level >= LogLevel.Warning
            && line.Text.StartsWith("/hero (LuaBehaviour)") && line.Text.Contains(told));
    }

    [Fact]
    public void A_table_can_be_bound_to_the_life_of_an_object()
    {
        SceneObject hero = new("hero"), hand = new("hand", hero.Transform);
        lua.Set("hero", hero);
        // note drops a word that equals the last one, so runs of the same event count once. The
        // asserts require one container per object, and that 'hand/' leads to the same child as
        // 'hand'; a missing component or child gives nothing.
        lua.Run("""
            local Coms = native.ryx.MiniGameBase.GameObjectComs
            local function note(what) return function() if log[#log] ~= what then log[#log + 1] = what end end end
            local container = Coms.AddOrGetLuaContainer(hero)
            container:BindLuaGameObject {OnEnable = note 'enable', Update = note 'update', FixedUpdate = note 'fixed', OnDisable = function() note 'disable'() error 'unheard' end, OnDestroy = note 'destroy'}
            assert(container == Coms.AddOrGetLuaContainer(hero) and container == Coms.GetLuaContainer(hero))
            assert(Coms.AddCom(hero, native.Engine.Animator, 'hand') == Coms.RegisterCom(hero, native.Engine.Animator, 'hand/'))
            assert(not Coms.RegisterCom(hero, native.Engine.Animator) and not Coms.AddCom(hero, native.Engine.Animator, 'foot'))
            """, "test");
        stage.Step(3, 0.02);
        hero.Active = false;
        stage.Step(3, 0.02);
        hero.Active = true;
        EngineObject.DestroyNow(hero);
        // No "enable" comes first, since the object was already active when the table was bound.
        // No "update" stands between "disable" and "enable", so the three inactive frames reached
        // nobody. The error raised in OnDisable does not keep the later events away.
        Assert.Equal("fixed, update, fixed, update, fixed, update, disable, enable, disable, destroy", Taken());
        Assert.DoesNotContain(stage.Log.Lines, line => line.Level >= LogLevel.Error);
    }

    [Fact]
    public void Authors_try_snippets_on_a_script_of_its_own_environment()
    {
        stage.House.Folder.Write("modules/deep/greeting.txt", "return 'Hello '");
        SceneObject o = new("workbench") { Active = false };
        LuaBehaviourInEditor bench = o.Add<LuaBehaviourInEditor>();
        bench.luaScript =
            Script(
                "updates = 0 function awake() greeting = require 'greeting' .. friend.Name end function update() updates = updates + 1 end");
        bench.injections = [new() { name = "friend", value = o }];
        // The first folder doesn't exist and must be passed over; the module is then found by its
        // bare name in a subfolder of the second.
        bench.loaders = ["nowhere", stage.House.Folder["modules"]];
        o.Active = true;
        stage.Step(3);
        // ExeScript runs the script from its start before the snippet, so updates is 0 although
        // three frames have passed.
        Assert.Equal(["Hello workbench", 0], bench.ExeScript("return greeting, updates")); // begun anew
        // A global of the bench must not show up in the shared environment.
        Assert.Null(lua.Run("return greeting", "test")[0]);
        EngineObject.DestroyNow(o);
        Assert.Null(LuaBehaviourInEditor.luaEnv);
    }
}
