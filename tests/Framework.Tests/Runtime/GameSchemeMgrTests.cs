/*
 * Tests how Lua scripts load data sets through GameSchemeMgr and read them as plain tables. The
 * bundle loader is replaced by a queue, so a load stays open until Deliver answers the oldest
 * request with text assets built from the sample's own sheets. Scripts count their callbacks in
 * global variables, and Ask reads the result of an expression back into C#. Init and
 * InitLangScheme must be answered by a Deliver before the export functions find their data.
 */
using ContentBuilder;
using ContentBuilder.Tables;
using Engine;
using Ostra.Script;
using Scripting;

namespace Framework.Tests;

/// <summary>Scripts load the sample's data sets; bundles arrive when a test says so.</summary>
public sealed class GameSchemeMgrTests : IDisposable
{
    readonly World world = new();
    readonly Lua lua = new();
    readonly LogCapture log = new();
    readonly Queue<(string Bundle, Action<EngineObject[]?> Arrived)> requests = [];

    public GameSchemeMgrTests()
    {
        GameSchemeMgr.Environment = lua;
        // Nothing is loaded here; the request is only kept, which lets a test look at the time
        // before the data arrive.
        GameSchemeMgr.AssetBundleFileSystem.LoadAllAssets = (bundle, arrived) => requests.Enqueue((bundle, arrived));
        lua.Set("mgr", new SceneObject("schemes").Add<GameSchemeMgr>());
        lua.Types.Add(typeof(GameSchemeMgr).Assembly);
        lua.Run("ready, texts = 0, 0", "test");
    }

    public void Dispose()
    {
        lua.Dispose();
        world.Dispose();
        log.Dispose();
    }

    /// <summary>
    /// The compiler fills in the path of this source file. The first ".." only removes the file
    /// name, and the other three climb from Runtime to the folder above tests, where content lies.
    /// </summary>
    static string Sample([System.Runtime.CompilerServices.CallerFilePath] string here = "") => Path.Combine(here, "../../../../content");

    /// <summary>The oldest request is answered with the text assets that the content builder makes for the bundle.</summary>
    void Deliver(bool complete = true)
    {
        (string bundle, Action<EngineObject[]?> arrived) = requests.Dequeue();
        Problems problems = new();
        // Sources lie under tables/bundle/set/, so the third part of the path names the set, and
        // the files of one set are imported together.
        IEnumerable<IGrouping<string, Source>> sets = new Sources(Sample()).All.Where(file => file.FilePath.StartsWith($"tables/{bundle}/"))
            .GroupBy(file => file.FilePath.Split('/')[2]);
        IEnumerable<TextAsset> assets = sets.SelectMany(set => SheetImporter.Import(set.Key, set, problems))
            .Select(file => new TextAsset(file.Value) { Name = file.Key });
        Assert.Empty(problems.Lines());
        // An incomplete delivery has only the .dsr files, so the tables that they refer to are
        // missing.
        arrived([.. complete ? assets : assets.Where(asset => asset.Name.EndsWith(".dsr"))]);
    }

    T? Ask<T>(string expression)
    {
        lua.Run($"answer = {expression}", "test");
        return lua.Get<T>("answer");
    }

    [Fact]
    public void A_script_lists_the_items_of_the_main_data_set()
    {
        // The second Init comes while the first still loads. It neither sends another request nor
        // has its callback run, so ready ends at 1 and not 101.
        lua.Run("mgr:Init(function() ready = ready + 1 end) mgr:Init(function() ready = ready + 100 end)", "test");
        Assert.Equal(0, Ask<int>("ready"));
        Deliver();
        Assert.Equal((1, 0), (Ask<int>("ready"), requests.Count));

        lua.Run("t = {} done = ExportGameSchemeToLua(0, t)", "test");
        Assert.True(Ask<bool>("done"));
        // Lists in a row keep their C# numbering, so the first drop is at data[0], while rows
        // start at 1.
        Assert.Equal("铁剑 120 1 3",
            Ask<string>("(function(r) return ('%s %d %d %d'):format(r.name, r.price, r.drops.data[0], r.drops.data[1]) end)(t[0][2][1])"));
        Assert.Equal("青木林 野狼",
            Ask<string>("(function(t) ExportGameSchemeToLua(-1, t) return t[1][2][1].name .. ' ' .. t[1][2][1].monsters[0] end)({})"));

        // Wrong arguments only yield false, without a log line and without touching the table; an
        // unknown id is also logged.
        Assert.False(Ask<bool>("ExportGameSchemeToLua({}, 0)"));
        Assert.False(Ask<bool>("ExportGameSchemeToLua({})"));
        Assert.True(Ask<bool>("(function(t) return not ExportGameSchemeToLua(nil, t) and next(t) == nil end)({})"));
        Assert.DoesNotContain(log.Lines, line => line.Text.StartsWith("导出"));
        Assert.False(Ask<bool>("ExportGameSchemeToLua(7, {})"));
        Assert.Contains(log.Lines, line => line.Text == "导出GameScheme失败 指定的数据文件不存在, id = 7");
    }

    [Fact]
    public void A_failed_load_can_be_repeated()
    {
        lua.Run("mgr:Init(function() ready = ready + 1 end)", "test");
        Deliver(complete: false);
        Assert.Contains(log.Lines, line => line.Text == "打开GameScheme dataset失败，加载数据文件发生错误.  FileID:0   Reason:GameScheme.Item.bin文件不存在");

        lua.Run("mgr:Init(function() ready = ready + 10 end)", "test");
        Deliver();
        // Ten and not eleven: the failed load never ran its callback, nor does the later success
        // make up for it.
        Assert.Equal(10, Ask<int>("ready"));
    }

    [Fact]
    public void Each_language_load_opens_its_own_files()
    {
        lua.Run("""
            function name() local t = {} ExportGameSchemeToLua_Lang(0, t) return t[0][2][1].name end
            mgr:InitLangScheme('langtables', 'LangEn.dsr', function() first = name() end)
            mgr:InitLangScheme('langtables', 'LangZh.dsr')
            """, "test");
        Deliver();
        Deliver();
        // The first callback reads the name before the second load is delivered and so sees
        // English; asked after both, the name comes from the language loaded last.
        Assert.Equal(("Iron sword", "铁剑"), (Ask<string>("first"), Ask<string>("name()")));

        // A language that can't be opened leaves the last one in place.
        lua.Run("mgr:InitLangScheme('langtables', 'LangFr.dsr', function() error('never') end)", "test");
        Deliver();
        Assert.Contains(log.Lines, line => line.Text == "打开LangFr.dsr 失败，");
        Assert.Equal("铁剑", Ask<string>("name()"));
    }
}
