/*
 * Tests the framework from boot to shutdown: configuration, threads, timers, tables, saved data,
 * files, archives, the advertisement, analysis and share centres, and object pools. Much of it
 * lives in static instances, so the constructor points ContentFolders at a new temporary directory
 * and clears what earlier tests left, and Dispose undoes this. A typical test writes its files
 * below root, calls Boot, advances the world with Step and looks at the results. Several shut down
 * and boot again, to see what outlives a visit.
 */
using System.Text;
using ICSharpCode.SharpZipLib.Zip;
using ryxTessolin.Plugins.Corvane.VemCore.Behaviour;
using ryxTessolin.Plugins.Corvane.VemCore.ExSQLite;
using ryxTessolin.Plugins.Corvane.VemCore.Manager;
using ryxTessolin.Plugins.Corvane.VemCore.Pool;
using ryxTessolin.Plugins.Corvane.VemCore.ResourceManager;
using ryxTessolin.Plugins.Corvane.VemCore.Sdk;
using ryxTessolin.Plugins.Corvane.VemCore.Sdk.Center;
using ryxTessolin.Plugins.Corvane.VemCore.Utils;
using SQLitePCL;
using TimerCallback = ryxTessolin.Plugins.Corvane.VemCore.Utils.TimerCallback;

namespace MiniGames.Tests.BrainTeaser;

/// <summary>The framework under the brain-teaser, each time in folders of its own.</summary>
public sealed class FrameworkTests : IDisposable
{
    readonly World world = new();
    /// <summary>
    /// Field initializers run before the constructor's body, so this still holds the folders that
    /// were current before the test.
    /// </summary>
    readonly ContentFolders folders = ContentFolders.Current;
    readonly string root = Directory.CreateTempSubdirectory("brain").FullName;
    readonly List<LogMessage> log = [];

    public FrameworkTests()
    {
        // The folders change first, so that whatever is built anew after the clearing below finds
        // its paths under root.
        ContentFolders.Current = ContentFolders.Below(root);
        FileUtils.ClearInstance();
        StaticPool.GetInstance().destory();
        DataPool.Clear();
        Log.Message += log.Add;
    }

    /// <summary>
    /// The order matters: the game shuts down while the world and its folders still exist, and
    /// saves are finished before their directory is deleted.
    /// </summary>
    public void Dispose()
    {
        GameManager.Shutdown();
        Log.Message -= log.Add;
        world.Dispose();
        ContentFolders.Current = folders;
        SavedFile.Finish();
        Directory.Delete(root, recursive: true);
    }

    string Package => ResourceLoad.GetPackageResPath();

    /// <summary>
    /// The 30 is the frame rate that the first test reads back from Clock.
    /// </summary>
    void Boot() => GameManager.Instance.Init("Test", 30, 1080, 1920, null, true);

    void Step(int frames = 1, double seconds = 0.02)
    {
        for (int i = 0; i < frames; i++) world.Step(seconds);
    }

    static void Write(string path, string text)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }

    /// <summary>
    /// Uses the raw SQLite calls and not the framework's reader, so that a table exists
    /// independently of the code under test. Path.Combine drops Package when name is a full path,
    /// which lets a test put a database elsewhere. Init has to come before the first raw call.
    /// </summary>
    void WriteDatabase(string name, string sql)
    {
        string path = Path.Combine(Package, name);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        Batteries_V2.Init();
        raw.sqlite3_open(path, out sqlite3 database);
        Assert.Equal(raw.SQLITE_OK, raw.sqlite3_exec(database, sql));
        raw.sqlite3_close(database);
    }

    // ---- boot ----

    [Fact]
    public void The_host_finds_everything_as_it_left_it()
    {
        Clock.TargetFrameRate = 60;
        // It bears the same name as the game's own object, so a lookup by name would adopt it, or
        // destroy it at shutdown.
        SceneObject foreign = new("GameManager"); // of another game
        for (int visit = 0; visit < 3; visit++)
        {
            Boot();
            Assert.Equal((30, true), (Clock.TargetFrameRate, Screen.NeverSleeps));
            Assert.NotEqual(foreign, GameManager.Instance.SceneObject);
            Assert.Equal(GameManager.Instance.SceneObject, Runloop.Instance.SceneObject);
            Step();
            GameManager.Shutdown();
            Assert.Equal((60, false), (Clock.TargetFrameRate, Screen.NeverSleeps));
        }
        Assert.Equal([foreign], SceneObject.FindAll<Transform>().Select(t => t.SceneObject));
        // Three visits have passed, so a boot that merely appended its search paths would leave
        // more than two.
        Assert.Equal(2, FileUtils.Instance.SearchPathArray.Count);
        // Distinct folds the visits' repeated line into one; any other message, a warning for
        // instance, would fail here.
        Assert.Equal(["TestFramework version is 210826"], log.Select(m => m.Text).Distinct());
    }

    [Theory]
    [InlineData("""{"gameKey":"73-200-596-8-3"}""", true, 0)]
    [InlineData("""{"gameKey":"73-482-596"}""", true, 0)] // neither has a shop, nor a known number
    [InlineData("""{"gameKey":"73-5-x-8-3"}""", false, 1)]
    [InlineData("{", false, 1)]
    public void A_wrong_configuration_ends_no_boot(string json, bool noSdk, int warnings)
    {
        // The configuration must be there before Boot reads it. The third case has a part that
        // isn't a number, the fourth isn't complete JSON; each costs one warning and the boot goes
        // on.
        Write(PathUtil.AppContentPath + "gameconfig.json", json);
        Boot();
        Assert.Equal(warnings, log.Count(m => m.Level == LogLevel.Warning));
        if (noSdk) Assert.True(UrlManager.Instance.IsNosdk());
        Assert.False(UrlManager.Instance.IsChannel5());
        Assert.Equal("", UrlManager.Instance.GetUpdateUrl(true));
    }

    [Fact]
    public void The_players_language_outlives_a_new_version_and_a_damaged_record()
    {
        Write($"{Package}/appinfo.json", """{"appVersion":"2.0","curLevel":3}""");
        Boot();
        Assert.Equal((LanguageType.zh_cn, 3), (ResourceLoad.CurLang, ResourceLoad.GetResourceLevel()));
        ResourceLoad.CurLang = LanguageType.ja_jp;
        Write($"{ResourceLoad.GetUpdateResPath()}/Release/old.txt", "");
        GameManager.Shutdown();

        // The first Finish gets the chosen language onto the disk before it is read again, the
        // second ends the work of the boot before the folders are looked at.
        SavedFile.Finish();
        Boot();
        SavedFile.Finish();
        Assert.Equal("ja_jp", ResourceLoad.GetLanguageMark());
        Assert.Equal([$"{PathUtil.DataPath}/update"], Directory.GetDirectories(PathUtil.DataPath));
        Assert.False(File.Exists($"{ResourceLoad.GetUpdateResPath()}/Release/old.txt"));
        GameManager.Shutdown();

        SavedFile.Finish();
        // Now the player's record breaks off in the middle and the package's isn't JSON at all, so
        // the boot has nothing to read and falls back to zh_cn.
        File.WriteAllText($"{ResourceLoad.GetUpdateResPath()}/appinfo.json", "{\"curLanguage\":");
        File.WriteAllText($"{Package}/appinfo.json", "no record");
        Boot();
        Assert.Equal(LanguageType.zh_cn, ResourceLoad.CurLang);
    }

    /// <summary>On a slow disk the first start's copies come when the player has left and returned, or has a second window open.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)] // nor has the other window's record come
    public void What_somebody_is_writing_stays(bool known)
    {
        Write($"{Package}/appinfo.json", """{"appVersion":"2.0"}""");
        Boot();
        GameManager.Shutdown();
        SavedFile.Finish();
        string update = ResourceLoad.GetUpdateResPath();
        if (!known) File.Delete(update + "/appinfo.json");
        // The first file is complete before the boot, the second is still open during it and gets
        // its name with Keep afterwards. The open one must survive in both cases, the complete one
        // when the record beside it is known.
        Write(update + "/Release/first.db", "");
        using WholeFile second = new(update + "/Release/second.db");
        Boot();
        second.Keep();
        Assert.Equal((known, true), (File.Exists(update + "/Release/first.db"), File.Exists(update + "/Release/second.db")));
    }

    // ---- threads ----

    [Fact]
    public void What_fails_takes_nobody_with_it_and_late_answers_are_dropped()
    {
        Boot();
        List<int> done = [];
        Runloop.Add(new ActionObserver(() => throw new InvalidOperationException()));
        // The inner observer is added while the list is being run and is still expected in the
        // same step, because 1 is there after a single Step. The exceptions before it and in the
        // queue must not stop what follows.
        Runloop.Add(new ActionObserver(() => Runloop.Add(new ActionObserver(() => done.Add(1)))));
        LoomManager.QueueOnMainThread(() => throw new InvalidOperationException());
        LoomManager.QueueOnMainThread(() => done.Add(2));
        // After one step 0.02 s have passed, too little for the delay of 0.05; four more make 0.1.
        LoomManager.QueueOnMainThread(() => done.Add(3), 0.05f);
        Step();
        Assert.Equal([1, 2], done);
        Step(4);
        Assert.Equal([1, 2, 3], done);

        using ManualResetEventSlim gate = new();
        using CountdownEvent jobs = new(12);
        for (int i = 0; i < 12; i++) // more than run at a time: nobody waits for them
        {
            LoomManager.RunAsync(() =>
            {
                gate.Wait();
                LoomManager.QueueOnMainThread(() => done.Add(4));
                jobs.Signal();
            });
        }
        // The jobs are held at the gate while one game ends and another begins. What they queue
        // afterwards belongs to the closed game, so 4 must not appear in the new one.
        GameManager.Shutdown();
        Boot();
        gate.Set();
        // Waits for 8 of the 12, since jobs that had not started at the shutdown may never run. A
        // job signals after it has queued its answer, so those counted here have had their chance
        // to do harm.
        SpinWait.SpinUntil(() => jobs.CurrentCount <= 4, 5000);
        Thread.Sleep(20);
        Step();
        Assert.DoesNotContain(4, done);
    }

    // ---- timers ----

    [Fact]
    public void Timers_end_change_and_revive_themselves_in_their_own_call()
    {
        GameTimers timers = GameTimers.inst;
        string calls = "";
        // Declared before they are assigned, because each callback names its own variable.
        TimerCallback ends = null!, revives = null!, slower = null!;
        ends = _ => { calls += "e"; timers.Remove(ends); };
        revives = _ => { calls += "r"; if (calls.Length < 6) timers.Add(0.02f, 1, revives); };
        slower = param => { calls += param; timers.Add(10, 0, true, slower, "never"); };
        timers.Add(0.02f, 0, ends);
        timers.Add(0.02f, 1, revives);
        timers.Add(0.02f, 0, true, slower, "s");
        timers.Add(0.02f, 0, _ => throw new InvalidOperationException());
        Assert.True(timers.Exists(ends));
        Step(12);
        // The first round gives e, r and s. Then e is removed and slower waits 10 s, while revives
        // adds itself again as long as the text is shorter than 6, which gives three more r. The
        // timer that throws disturbs none of them.
        Assert.Equal("ersrrr", calls);
        Assert.False(timers.Exists(ends));
        Assert.False(timers.Exists(revives));
        Assert.True(timers.Exists(slower));
    }

    [Fact]
    public void Timers_go_by_real_time_or_the_games_and_catch_up_a_little()
    {
        int real = 0, game = 0, hasty = 0;
        GameTimers.inst.Add(0.1f, -1, _ => real++);
        GameTimers.inst.AddIgnoreTimeScale(0.1f, 0, _ => game++);
        GameTimers.inst.AddUpdate(_ => hasty++);
        Step();
        Clock.Scale = 0;
        // With the scale at 0, timers from Add still run and the one from AddIgnoreTimeScale
        // stands still. 0.12 s give one call, 0.02 + 0.085 the second, 0.25 just a third; as the
        // rest is dropped, 0.09 isn't enough for a fourth.
        Step(1, 0.12); // carries 0.02 over
        Step(1, 0.085);
        Step(1, 0.25); // the rest is too much
        Step(1, 0.09);
        Clock.Scale = 1;
        // The update callback ran 4 times in 5 steps: the step right after adding doesn't count.
        Assert.Equal((3, 0, 4), (real, game, hasty));
    }

    // ---- tables ----

    class Shop : IStatic
    {
        public readonly SQLiteStaticReader reader = SQLiteStaticReader.Create("DB/shop.db");
        /// <summary>
        /// Runs while the pool is still creating the Shop, so the pool must know the instance
        /// before it calls Parse; otherwise this request would make another one.
        /// </summary>
        public void Parse() => Assert.Same(this, StaticPool.GetInstance().Get<Shop>()); // what it loads may ask for it
    }

    [Fact]
    public void Tables_read_on_after_the_game_was_closed_or_paused()
    {
        WriteDatabase("DB/shop.db", "create table shop (id integer, name text, price real); insert into shop values (7, 'hat', 1.5), (8, null, 2);");
        Boot();
        SQLiteStaticReader reader = StaticPool.GetInstance().Get<Shop>().reader;
        Assert.True(reader.OpenTable("shop"));
        Assert.Equal(2, reader.GetTableRowCount());
        // The reader is kept across shutdown and boot, so it has to open its database again by
        // itself when it is next read.
        GameManager.Shutdown();
        Boot();
        Assert.True(reader.ReadAtIndex("shop", 0));
        // Tuple parts are evaluated from left to right, and that order is part of the test. Index
        // 0 is row 1, every Next call moves on by one column, and GetRow gives -1 once a column
        // has been read.
        Assert.Equal((1, 7, -1, "hat"), (reader.GetRow(), reader.NextIntColumn(), reader.GetRow(), reader.NextTextColumn()));
        // After the last column the reader gives 0 or an empty text, and doesn't throw.
        Assert.Equal((1.5, 0, ""), (reader.NextDoubleColumn(), reader.NextIntColumn(), reader.NextTextColumn()));
        SQLite.PauseAll();
        SQLite.ResumAll();
        Assert.True(reader.ReadByKey("shop", "id", "8"));
        // The null name of row 8 is read as an empty text.
        Assert.Equal((2, 8, ""), (reader.GetRow(), reader.NextIntColumn(), reader.NextTextColumn()));
        Assert.False(reader.ReadAtIndex("shop", 2));
        Assert.False(SQLiteStaticReader.Create("DB/none.db").OpenTable("shop"));
    }

    [Fact]
    public void What_is_asked_for_is_never_taken_for_a_part_of_the_question()
    {
        WriteDatabase("a.db", """create table t (a text, b text); insert into t values ('x', 'y'), ('b', 'b'), ('" or 1=1 --', 'z');""");
        Boot();
        SQLiteStaticReader reader = SQLiteStaticReader.Create("a.db");
        // The value equals a column's name. Taken for the column, the condition b = b would hold
        // in all three rows instead of the second alone.
        Assert.Equal([2], Rows(("b", "b")));
        Assert.Equal([3], Rows(("a", "\" or 1=1 --"), ("b", "z")));
        Assert.Empty(Rows(("a", "' or '1'='1")));
        // SQLite may take an unknown name in double quotes for a text, and then 'nobody' =
        // 'nobody' would be true for every row. An unknown column has to fail.
        Assert.False(reader.ReadByKey("t", "nobody", "nobody"));
        Assert.False(reader.ReadByKey("t where 1=1 --", "a", "x"));
        // Databases are there to be read: statements that write, or that create another file, must
        // be refused, and the file is looked for afterwards.
        foreach (string way in new[] { $"attach '{root}/secret.db' as s", $"vacuum into '{root}/secret.db'", "delete from t" })
            Assert.NotEqual(SQLite.SQLITE_OK, SQLite.Create("a.db")!.Excute(way));
        Assert.False(File.Exists($"{root}/secret.db"));
        // These have to fail in Prepare, before any step could run them.
        SQLite file = SQLite.Create("a.db")!;
        foreach ((string sql, string[] values) in new (string, string[])[]
        {
            ("select fts3_tokenizer('simple')", []), // tells an address, and with another value calls it
            ("select fts3_tokenizer(?, ?)", ["simple", "12345678"]), ("pragma temp_store_directory = '/tmp'", []),
            ("create temp table u (a)", []), ("select load_extension('x')", []),
        }) Assert.NotEqual(SQLite.SQLITE_OK, file.Prepare(sql, values));
        WriteDatabase("b.db", "create virtual table t using fts4(a); create table rooms (virtual integer); insert into rooms values (3)");
        SQLite modules = SQLite.Create("b.db")!;
        // Whether Prepare or Step refuses is left open; what counts is that no row comes out.
        foreach (string table in new[] { "t", "pragma_database_list" })
            Assert.False(modules.Prepare($"select * from {table}") == SQLite.SQLITE_OK && modules.Step() == SQLite.SQLITE_ROW, table);
        // An ordinary column may be called virtual, so a mere search for that word in the
        // statement would refuse too much.
        Assert.Equal((SQLite.SQLITE_OK, SQLite.SQLITE_ROW, 3),
            (modules.Prepare("select virtual from rooms"), modules.Step(), modules.ColumnInt(0)));

        // Gathers the pairs in the shared reader, runs the query and returns the row numbers,
        // counted from 1. The keys must be gone after a query, or b = 'b' from the first call
        // would still narrow the second.
        List<int> Rows(params (string, string)[] pairs)
        {
            foreach ((string key, string value) in pairs) reader.AddComboKey(key, value);
            List<int> rows = [];
            if (!reader.ReadByComboKeyEnd("t")) return rows;
            while (reader.ReadNextRow()) rows.Add(reader.GetRow());
            return rows;
        }
    }

    class Progress : ISerializableData
    {
        public int level;
        public List<string> friends = [];
        public int saves, fails;
        /// <summary>
        /// These values hold when there is no usable file; the end of the saving test relies on
        /// level 1.
        /// </summary>
        public override void Init() => (level, friends) = (1, ["Ann"]);
        public override void OnSerializeResult(bool isSuccess) => _ = isSuccess ? saves++ : fails++;
    }

    [Fact]
    public void Local_data_are_saved_once_when_they_changed_and_not_tried_in_every_frame()
    {
        Boot();
        Progress data = DataPool.Instance.Get<Progress>();
        // A directory at the file's path makes the save fail for as long as it stands there.
        Directory.CreateDirectory(data.filePath); // in the way
        (data.level, data.IsDataDirty) = (5, true);
        data.friends.Add("Ben");
        // 60 frames are 1.2 s and bring one failure, not 60, so there is a pause between attempts.
        // The 6 s further down are long enough for the next one.
        Step(60);
        Assert.Equal((0, 1), (data.saves, data.fails));
        Directory.Delete(data.filePath);
        Step(300);
        Assert.Equal((1, 1, false), (data.saves, data.fails, data.IsDataDirty));

        // Empties the pool, so that Get must read the file and can't hand back the object in
        // memory.
        DataPool.Clear();
        Progress again = DataPool.Instance.Get<Progress>();
        // Ben was added after the flag was set and is saved nonetheless, and the list from the
        // file replaces the one from Init, or Ann would be there twice.
        Assert.Equal((5, "Ann Ben"), (again.level, string.Join(' ', again.friends)));
        // With this number changed the file is no longer accepted, and the data start again from
        // Init with level 1 instead of 5.
        File.WriteAllText(data.filePath, File.ReadAllText(data.filePath).Replace("20210715", "20210714"));
        DataPool.Clear();
        Assert.Equal(1, DataPool.Instance.Get<Progress>().level);
    }

    // ---- files ----

    [Fact]
    public void Updates_hide_what_the_game_came_with()
    {
        Write($"{Package}/a/b.txt", "old");
        Boot();
        Assert.Equal("old", Encoding.UTF8.GetString(FileUtils.Instance.GetDataFromFile("a\\b.txt")!));
        Write($"{ResourceLoad.GetUpdateResPath()}/a/b.txt", "new");
        // A path once found is remembered, so without this the old file would still be read.
        FileUtils.Instance.PurgeCachedEntries();
        Assert.Equal("new", Encoding.UTF8.GetString(FileUtils.Instance.GetDataFromFile("a/b.txt")!));
        // The file really exists beside the package, so the empty answer comes from the name that
        // leads upwards and not from a missing file.
        Write($"{Package}/../secret.txt", "");
        Assert.Equal("", FileUtils.Instance.FullPathForFilename("../secret.txt"));

        Assert.Equal("assets/x/y.db", ApkReader.Instance.PathTransform(PathUtil.AppContentPath + "x/y.db"));
        Assert.Equal("old"u8, ApkReader.Instance.ReadAll($"{Package}/a/b.txt")!);
        Assert.True(ApkReader.Instance.CopyDirectory("casualgame", "copy"));
        // The copy keeps the whole inner path, from assets down, below the folder it was given.
        Assert.Equal("old", File.ReadAllText($"{ContentFolders.Current.Persistent}/copy/assets/casualgame/tessolin/pkg/a/b.txt"));
        Assert.Null(ApkReader.Instance.ReadAll("../../../secret"));
        Assert.False(ObbReader.Instance.Contains("casualgame"));
    }

    [Fact]
    public void Nothing_outside_of_the_games_folders_is_reached()
    {
        Write($"{root}/other/mine.txt", "mine");
        WriteDatabase($"{root}/other/mine.db", "create table t (a)");
        string persistent = ContentFolders.Current.Persistent;
        Write($"{persistent}/a.txt", "a");
        // The limit is static and would hold for other tests too, hence the finally, which lifts
        // it again.
        GameFiles.Confine(persistent, PathUtil.AppContentPath);
        try
        {
            // Each call refuses in its own way: clearing does nothing and returns, copying throws,
            // reading and opening give null, and zipping gives false. Callers have to know which.
            FileUtils.ClearFolder($"{root}/other");
            Assert.Throws<UnauthorizedAccessException>(() => FileUtils.Copy($"{persistent}/a.txt", "../other/mine.txt"));
            Assert.Null(FileUtils.Instance.GetDataFromFile($"{root}/other/mine.txt"));
            Assert.Null(SQLite.Create($"{root}/other/mine.db"));
            Assert.False(ZipHelper.Zip([$"{root}/other"], $"{persistent}/stolen.zip"));
        }
        finally { GameFiles.Confine(null); }
        Assert.Equal("mine", File.ReadAllText($"{root}/other/mine.txt"));
    }

    class Hearer : UnzipCallback
    {
        public string heard = "";
        /// <summary>
        /// An entry that gets false here is not unpacked and isn't reported to OnPostUnzip either.
        /// </summary>
        public bool OnPreUnzip(ZipEntry entry) => !entry.Name.EndsWith("skip.txt");
        public void OnPostUnzip(ZipEntry entry) => heard += entry.Name + " ";
        public void OnFinished(bool result) => heard += result;
    }

    [Fact]
    public void Archives_come_back_as_they_were_and_reach_nothing_else()
    {
        Write($"{root}/in/one.txt", "1");
        Write($"{root}/in/deep/two.txt", "2");
        Write($"{root}/in/skip.txt", "3");
        Assert.True(ZipHelper.Zip([$"{root}/in"], $"{root}/all.zip", "secret"));
        Hearer hearer = new();
        Assert.True(ZipHelper.UnzipFile($"{root}/all.zip", $"{root}/out", "secret", hearer));
        // Names in the archive begin with the folder that was zipped, not with root. The skipped
        // file is missing, and the result comes last.
        Assert.Equal("in/one.txt in/deep/two.txt True", hearer.heard);
        Assert.Equal("2", File.ReadAllText($"{root}/out/in/deep/two.txt"));
        Assert.False(ZipHelper.UnzipFile($"{root}/all.zip", $"{root}/out2", "guess"));

        // Zip makes no entry that leads upwards, so this archive is written by hand. The inner
        // using must end before ToArray, because the zip's directory is written on closing.
        MemoryStream evil = new();
        using (ZipOutputStream zip = new(evil) { IsStreamOwner = false })
        {
            zip.PutNextEntry(new("../evil.txt"));
            zip.Write("!"u8);
        }
        Assert.False(ZipHelper.UnzipFile(evil.ToArray(), $"{root}/out"));
        // Unpacked below out, the entry would have landed here, one folder higher.
        Assert.False(File.Exists($"{root}/evil.txt"));
        // One missing source spoils the whole archive, and no half-written file may remain.
        Assert.False(ZipHelper.Zip([$"{root}/in", $"{root}/none"], $"{root}/broken.zip"));
        Assert.False(File.Exists($"{root}/broken.zip"));
    }

    // ---- centres ----

    class Adapter : ADSDK
    {
        public string played = "";
        public override void Clear() { }
        /// <summary>
        /// Asks the centre for the name during the call, which shows that the parameters are set
        /// before the adapter is called. It reports no end by itself; the test does that.
        /// </summary>
        public override void PlayRewardAD() => played += ADCenter.Instance.GetOtherInfo(ADCenter.ADConst.ParamVideoName);
    }

    class Report : AnalysisSDK
    {
        public List<string> all = [];
        public override void Clear() { }
        public override void OnCustomEvent(AnalysisType type) => all.Add($"{type} {AnalysisCenter.Instance.GetOtherInfo(AnalysisConst.ParamLevel)}");
    }

    [Fact]
    public void Advertisements_end_once_for_everybody_who_waits()
    {
        ADCenter center = ADCenter.Instance;
        Report report = new();
        AnalysisCenter.Instance.AddSDK(report);
        int ended = 0;
        Action<Error?> hear = null!;
        hear = error =>
        {
            ended++;
            if (ended == 1) center.PlayRewardAD("next", false, "", hear); // from inside the call
        };
        center.PlayRewardAD("first", false, "", hear);
        // Without an adapter an advertisement ends at once. The first end asks for another from
        // inside the callback, which ends too and makes 2; the check for 1 stops the chain there.
        Assert.Equal(2, ended);

        Adapter adapter = new();
        center.AddSDK(adapter);
        center.PlayRewardAD("a", false, "", hear);
        center.PlayRewardAD("b", false, "", hear);
        Assert.Equal((2, "ab"), (ended, adapter.played));
        AnalysisCenter.Instance.OnLevelStart(4);
        center.CallDidGameRewardADEvent(ADCenter.ADEvent.Click, null, false);
        center.CallDidGameBannerADEvent(ADCenter.ADEvent.Click, null, true);
        // The same callback waits for a and b, but one finish calls it once, from 2 to 3. The
        // reward click told with false doesn't reach the report, while the banner click told with
        // true does, with the level from OnLevelStart.
        center.CallDidGameRewardADEvent(ADCenter.ADEvent.CallFinish, new() { Code = 3 }, true);
        Assert.Equal(3, ended);
        Assert.Equal(["LevelStart 4", "BannerClick 4"], report.all);
        // Both centres are shared instances, so their adapters would stay for the tests that
        // follow.
        center.Destroy();
        AnalysisCenter.Instance.Destroy();
    }

    [Fact]
    public void Centres_keep_what_adapters_tell_until_it_is_null()
    {
        ShareCenter center = new();
        center.MergeDiffInfo(new() { ["a"] = "1", ["b"] = "null" });
        Assert.Equal(("1", "null"), (center.GetSDKInfo("a"), center.GetSDKInfo("b")));
        // The text "null" is kept as a value when the key is new, but removes a key that is
        // already there, so b reads as empty now.
        center.MergeDiffInfo(new() { ["a"] = "2", ["b"] = "null" });
        Assert.Equal(("2", ""), (center.GetSDKInfo("a"), center.GetSDKInfo("b")));
        Adapter first = new();
        Report second = new();
        center.AddSDK(first);
        center.AddSDK(second);
        // The default is chosen by type and moves: the adapter added first must lose its mark.
        center.SetDefault(typeof(Report));
        Assert.Equal((second, false, true), (center.GetDefault(), first.IsDefault, second.IsDefault));
    }

    // ---- pools ----

    [Fact]
    public void Objects_go_back_to_their_pools_and_idle_pools_are_emptied()
    {
        PrefabPoolManager pools = PrefabPoolManager.Instance;
        SceneObject plain = new("plain"), effect = new("effect", plain.Transform);
        effect.Add<PrefabInfo>().prefabName = "puff";
        effect.Add<DelayedDestroy>();
        // The plain object has no PrefabInfo and is destroyed, but its child has one and must be
        // taken out and pooled first. The second Recycle of the child must not enter it twice,
        // which the last Get shows with null.
        pools.Recycle(plain);
        pools.Recycle(effect); // twice
        Step();
        Assert.False(plain.Alive);
        Assert.Equal(effect, pools.Get("puff"));
        Assert.True(effect.Active);
        Assert.Null(pools.Get("puff"));

        effect.Transform.Parent = null;
        effect.Get<DelayedDestroy>()!.DelayDestroy(0.1f);
        // 8 steps are 0.16 s, past the delay of 0.1. The effect is switched off but still alive,
        // back in its pool.
        Step(8);
        Assert.False(effect.Active);
        // Allows frames of a whole second, so that the steps below count in full. The idle effect
        // is still there after 115 s and gone after 135.
        Clock.LongestFrame = 1;
        Step(115, 1);
        Assert.True(effect.Alive);
        Step(20, 1);
        Assert.False(effect.Alive);
    }
}
