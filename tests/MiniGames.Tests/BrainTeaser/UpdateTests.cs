/*
 * Runs the content update of the game from first question to finished files, against a local
 * server and in a temporary folder. Install lays down what the program came with and Publish what
 * the server offers; both belong before Start, which boots a new program with a Display as its
 * listener. Press then plays the user: it runs the pending button and steps the world until the
 * next view or the beginning of the game. Folders, server list, texts and log are process-wide, so
 * the constructor redirects them and Dispose puts them back or clears them.
 */
using System.Security.Cryptography;
using System.Text;
using Newtonsoft.Json.Linq;
using Ostra.Common;
using ryxTessolin.Plugins.Corvane.VemCore.Manager;
using ryxTessolin.Plugins.Corvane.VemCore.ResourceManager;
using ryxTessolin.Plugins.Corvane.VemCore.Sdk.Center;
using ryxTessolin.Plugins.Corvane.VemCore.Update;
using ryxTessolin.Plugins.Corvane.VemCore.Utils;
using ryxTessolin.Plugins.Corvane.VemCore.VemAnalysis;
using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.RovoveRidor02.Scripts.UI;
using ryxTessolin.Scripts.Common;

namespace MiniGames.Tests.BrainTeaser;

/// <summary>The brain-teaser as a program of its own, and a server that does what servers do.</summary>
public sealed class UpdateTests : IDisposable
{
    /// <summary>Notes what is to be seen. Its button is pressed by the test.</summary>
    sealed class Display : IDownloadListener
    {
        /// <summary>
        /// Keeps each percentage in the order reported, so a test can look at the last ones.
        /// </summary>
        public readonly List<int> Progress = [];
        public string Text = "";
        /// <summary>
        /// Null means that no view is waiting for an answer. Press empties it before it acts and
        /// takes a new value as the sign that the next view is there.
        /// </summary>
        public Action? Button;
        public bool Began;

        public int GetLoadCount() => 4;
        public bool DoLoad(int step) => true;
        public void OnLoadDone() => Began = true;
        public void ShowUpdateView() { }
        public void UpdateProgress(int percent, string text) => Progress.Add(percent);
        /// <summary>
        /// The error is joined to the tip, so one text shows both which message came and why. A
        /// null error adds nothing.
        /// </summary>
        public void ShowTipView(string tip, string buttonText, string? errorText, Action onButton) =>
            (Text, Button) = (tip + errorText, onButton);
        public void ShowConfirmView(string notice, Action onConfirm) => (Text, Button) = (notice, onConfirm);
    }

    /// <summary>
    /// The two paths stand for the two kinds of content: Records puts names that begin with
    /// ResAssetbundle/ in one list and the rest in another.
    /// </summary>
    const string Notes = "Release/DB/store.db", Riddle = "ResAssetbundle/riddle";

    readonly World world = new();
    /// <summary>
    /// Field initializers run before the constructor's body, so this still holds the folders from
    /// before the redirection, for Dispose to give back.
    /// </summary>
    readonly ContentFolders folders = ContentFolders.Current;
    readonly string root = Directory.CreateTempSubdirectory("riddles").FullName;
    readonly LocalServer server = new();
    readonly List<string> log = [];
    /// <summary>
    /// Kept between starts so that the next Start can destroy it. Null until the first one.
    /// </summary>
    SceneObject? program;

    public UpdateTests()
    {
        Log.Message += Note;
        // The folders are redirected before the FileUtils instance is dropped, so one created
        // later finds them already below root.
        ContentFolders.Current = ContentFolders.Below(root);
        FileUtils.ClearInstance();
        UrlManager.Servers = [server.Url("update.json")];
        Localization.ClearInstance();
        // Short texts with their placeholders replace the real ones, so the assertions depend on
        // the message chosen and the values filled in, not on its wording.
        Localization.Load().configs =
        [
            new() { key = "connect_update_server_fail", zh_cn = "no answer, {0}" }, new() { key = "server_error", zh_cn = "answer {0}" },
            new() { key = "update_content", zh_cn = "{0}, {1} MB" }, new() { key = "download_file_error", zh_cn = "not complete" },
            new() { key = "download_app_tips", zh_cn = "newer program" }, new() { key = "download_success_tips", zh_cn = "at the next start" },
        ];
        Localization.Load();
    }

    void Note(LogMessage message) => log.Add(message.Text);

    /// <summary>
    /// The log event is static and would hold on to this object if Note stayed subscribed. The
    /// folder goes last, after game, world and server have been shut down.
    /// </summary>
    public void Dispose()
    {
        Log.Message -= Note;
        GameManager.Shutdown();
        UrlManager.Servers = [];
        Localization.ClearInstance();
        world.Dispose();
        server.Dispose();
        ContentFolders.Current = folders;
        SavedFile.Finish();
        Directory.Delete(root, recursive: true);
    }

    /// <summary>
    /// Describes a file as the records do: the MD5 sum as upper-case hex and the size in bytes, not
    /// characters. File(Notes, "old") has size 3.
    /// </summary>
    static JObject File(string name, string text, int level = 0) => new()
    {
        ["bundleName"] = name, ["hash"] = Convert.ToHexString(MD5.HashData(Encoding.UTF8.GetBytes(text))),
        ["fileSize"] = Encoding.UTF8.GetByteCount(text), ["level"] = level,
    };

    /// <summary>
    /// Both texts are at version 1 and level 3, so a file of a level above 3 isn't needed yet. With
    /// the two constants, Riddle lands in allAssetBundles and Notes in needReleaseAsset.
    /// </summary>
    static (string Own, string Content) Records(string total, params JObject[] files)
    {
        bool Copied(JObject file) => !((string)file["bundleName"]!).StartsWith("ResAssetbundle/", StringComparison.Ordinal);
        return ($$"""{"appVersion":"1","curLevel":3,"updateNotice":"news","assetTotalHash":"{{total}}"}""", new JObject
        {
            ["allAssetBundles"] = new JArray(files.Where(file => !Copied(file))), ["needReleaseAsset"] = new JArray(files.Where(Copied)),
        }.ToString());
    }

    /// <summary>
    /// Writes Notes with the text "old" whatever files are listed. Other listed files are only
    /// recorded, not created.
    /// </summary>
    void Install(string total, params JObject[] files)
    {
        string package = ResourceLoad.GetPackageResPath();
        Directory.CreateDirectory(package + "/Release/DB");
        (string own, string content) = Records(total, files);
        System.IO.File.WriteAllText(package + "/appinfo.json", own);
        System.IO.File.WriteAllText(package + "/assetinfo.json", content);
        System.IO.File.WriteAllText($"{package}/{Notes}", "old");
    }

    /// <summary>
    /// Offers the two records and the address, not the content itself: a test adds that to
    /// server.Files, or the download of it finds nothing.
    /// </summary>
    void Publish(string total, params JObject[] files)
    {
        (string own, string content) = Records(total, files);
        server.Files["new/appinfo.json"] = Encoding.UTF8.GetBytes(own);
        server.Files["new/assetinfo.json"] = Encoding.UTF8.GetBytes(content);
        // The space between the last two braces is needed, because in this kind of string two
        // together would be read as the end of an inserted value.
        server.Files["api/update"] = Encoding.UTF8.GetBytes($$"""{"code":200,"data":{"update_url":"{{server.Url("new/")}}"} }""");
    }

    /// <summary>Whatever ran before is gone, as after a kill.</summary>
    /// <param name="playing">The update comes while the game is open.</param>
    Display Start(bool playing = false)
    {
        // The old program goes before the manager it ran under, and only then is a new manager set
        // up. What is on disk stays, as it would after a kill.
        EngineObject.DestroyNow(program);
        GameManager.Shutdown();
        GameManager.Instance.Init("Mirelo2", 60, 1080, 1920, null, true);
        program = new("program");
        Display display = new();
        DownloadView view = program.Add<DownloadView>();
        // The listener is set before either way of starting, so that no view is shown without it.
        view.SetDownloadListener(display);
        if (playing) view.DownloadByStep();
        else view.StartGame();
        return display;
    }

    /// <param name="seconds">Of the game, for each thousandth of a real one.</param>
    void Until(Func<bool> condition, double seconds = 0.001)
    {
        // The condition is tested before each step, so nothing runs if it already holds. The limit
        // is 20 seconds of real time, because the server works in real time while the game's clock
        // advances by the given seconds per round. At 0.05 the game runs up to fifty times faster,
        // which brings its time-outs within reach.
        for (long start = Environment.TickCount64; !condition();)
        {
            Assert.True(Environment.TickCount64 - start < 20_000, "nothing happens any more: " + string.Join('\n', log));
            world.Step(seconds);
            Thread.Sleep(1);
        }
    }

    string Press(Display display, double seconds = 0.001)
    {
        // The button is taken out before it is run, since it may show the next view at once, and
        // emptying it afterwards would lose that one. Without a button, as right after Start, this
        // only waits for the first view.
        Action? last = display.Button;
        display.Button = null;
        last?.Invoke();
        Until(() => display.Button is not null || display.Began, seconds);
        return display.Began ? "began" : display.Text;
    }

    /// <summary>
    /// Reads from the update folder, not from the package, and throws if the file isn't there.
    /// </summary>
    string Saved(string name) => System.IO.File.ReadAllText($"{ResourceLoad.GetUpdateResPath()}/{name}");
    string[] Asked() => [.. server.Requests.Select(static request => request.Path)];

    [Fact]
    public void Newer_content_comes_whatever_the_server_does_meanwhile()
    {
        // One update is followed through its failures in turn. Each failure leaves a button that
        // tries again, so the same display goes on until the program is started anew.
        Install("old", File(Notes, "old"));
        Publish("new", File(Notes, "new"), File(Riddle, "riddle"));

        // First an answer that isn't JSON, then JSON with an error code, then no answer at all.
        // The first and last count as "no answer", the error code has a text of its own.
        server.Answer = static (_, to) => LocalServer.Send(to, 200, "<html>"u8.ToArray());
        Display display = Start();
        Assert.StartsWith("no answer, Unexpected character", Press(display));
        server.Answer = static (_, to) => LocalServer.Send(to, 200, """{"code":500}"""u8.ToArray());
        Assert.Equal("answer 500", Press(display));
        server.Answer = static (_, _) => Task.Delay(-1);
        Assert.StartsWith("no answer, error: time out", Press(display, seconds: 0.05));
        server.Answer = static async (_, to) => // begins to answer, and falls silent
        {
            await to.WriteAsync("HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\n{"u8.ToArray());
            await Task.Delay(-1);
        };
        Assert.StartsWith("no answer, error: time out", Press(display, seconds: 0.05));
        server.Answer = null;
        (byte[] own, byte[] content) = (server.Files["new/appinfo.json"], server.Files["new/assetinfo.json"]);
        // Valid JSON, but a list where an object is expected. The right record goes back before
        // the next one is removed, so each failure has a single cause.
        server.Files["new/appinfo.json"] = "[]"u8.ToArray();
        Assert.StartsWith("no answer, ", Press(display));
        server.Files["new/appinfo.json"] = own;
        server.Files.Remove("new/assetinfo.json", out _);
        Assert.StartsWith("no answer, error: StatusCode : NotFound", Press(display));
        server.Files["new/assetinfo.json"] = content;

        // One file has come, the other has lost a letter: nothing changes before both are there.
        Assert.Equal("news, 0.01 MB", Press(display));
        server.Files["new/" + Notes] = "new"u8.ToArray();
        server.Files["new/" + Riddle] = "riddl"u8.ToArray();
        // The size alone gives the loss away: 5 bytes came, 6 were announced.
        Assert.Contains("size is error : down is 5   server is 6", Press(display));
        Assert.Equal("old", Saved(Notes));
        Assert.False(System.IO.File.Exists($"{ResourceLoad.GetUpdateResPath()}/{Riddle}"));

        // The program is killed while it waits for the rest.
        display = Start();
        Assert.StartsWith("news", Press(display));
        // Cleared so that the wait below ends with a request of this download, not with an earlier
        // one.
        server.Requests.Clear();
        server.Answer = static (_, _) => Task.Delay(-1);
        display.Button!();
        Until(() => !server.Requests.IsEmpty);
        server.Answer = null;
        server.Files["new/" + Riddle] = "riddle"u8.ToArray();
        display = Start();
        Assert.StartsWith("news", Press(display));
        server.Requests.Clear();
        Assert.Equal("began", Press(display));
        // Notes had come whole in the first attempt and was kept through the kill, so only the
        // riddle is asked for.
        Assert.Equal(["new/" + Riddle], Asked());
        Assert.Equal(("riddle", "new"), (Saved(Riddle), ResourceLoad.GetLocalAppInfo().assetTotalHash));
        // The first four numbers fit the four steps of GetLoadCount as quarters of 99 cut to whole
        // numbers: 24.75, 49.5, 74.25 and 99. Then comes 100.
        Assert.Equal([24, 49, 74, 99, 100], display.Progress.TakeLast(5));

        // The game itself leaves it alone.
        ResMgr.Instance.SetLoadFun(static (_, _) => { });
        SceneObject game = new("game");
        game.Add<GameMgr>();
        Until(() => UIManager.Existing is not null);
        Assert.Equal("new", Saved(Notes));
        EngineObject.DestroyNow(game);
        ResMgr.Instance.SetLoadFun(null);

        // Then there is nothing to ask.
        server.Requests.Clear();
        Assert.Equal("began", Press(Start()));
        // The total hash on the server equals the local one, so the list of files isn't even
        // fetched.
        Assert.Equal(["api/update", "new/appinfo.json"], Asked());
        // The package now has another total hash and no server is known. Notes turning from "new"
        // to "old" shows that the package's file has replaced the downloaded one, and the count of
        // 2 that nobody was asked.
        Install("newest", File(Notes, "old"));
        UrlManager.Servers = [];
        Assert.Equal("began", Press(Start()));
        Assert.Equal("old", Saved(Notes)); // older downloads don't hide what a newer program brings
        Assert.Equal(2, server.Requests.Count);
    }

    [Theory]
    [InlineData("casualgame/tessolin/signed.txt")]
    [InlineData("api/update")]
    [InlineData("casualgame/tessolin/appinfo.json")]
    [InlineData("casualgame/tessolin/assetinfo.json")]
    [InlineData("casualgame/tessolin/" + Riddle)]
    public void A_program_that_knows_its_publisher_takes_only_what_he_has_signed(string name)
    {
        using ECDsa key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        // This built-in file names the key of the publisher, and with it the program demands
        // signed releases. The other tests have no such file.
        string own = ContentFolders.Current.BuiltInBundles + "update.json";
        Directory.CreateDirectory(Path.GetDirectoryName(own)!);
        System.IO.File.WriteAllText(own, $$"""{"release_keys":["{{SignedRelease.NameOf(key)}}"]}""");
        const string Folder = "casualgame/tessolin/";
        Install("old", File(Notes, "old"));
        Publish("new", File(Notes, "new"), File(Riddle, "riddle"));
        // The records are offered again below the folder that the signature covers, and the
        // address given out points there.
        foreach (string record in (string[])["appinfo.json", "assetinfo.json"])
            server.Files[Folder + record] = server.Files["new/" + record];
        server.Files["api/update"] = Encoding.UTF8.GetBytes($$"""{"code":200,"data":{"update_url":"{{server.Url(Folder)}}"} }""");
        (server.Files[Folder + Notes], server.Files[Folder + Riddle]) = ("new"u8.ToArray(), "riddle"u8.ToArray());
        // Signs the sum of each file the server has at this moment, so it comes after the last of
        // them is in place. The list is made before signed.txt is stored and therefore doesn't
        // contain it.
        server.Files[Folder + "signed.txt"] = SignedRelease.Sign(2,
            server.Files.ToDictionary(static file => file.Key, static file => FileSum.Of(file.Value)), key);

        byte[] right = server.Files[name];
        // Flips one bit of the last byte but one and keeps the length, so the size can't betray
        // it. "riddle" becomes "riddme".
        byte[] wrong = server.Files[name] = [.. right[..^2], (byte)(right[^2] ^ 1), right[^1]];
        Display display = Start();
        string told = Press(display);
        // A changed riddle is noticed only when it is downloaded, one press after the question.
        // The other four fail before the question is asked.
        if (name.EndsWith("riddle")) told = Press(display);
        Assert.StartsWith(name.EndsWith("riddle") ? "not complete" : "no answer, error: it isn't signed", told);
        // What was refused must not stay on disk, not even under another name or in a folder for
        // unfinished downloads.
        Assert.DoesNotContain(Directory.GetFiles(root, "*", SearchOption.AllDirectories),
            file => System.IO.File.ReadAllBytes(file).AsSpan().SequenceEqual(wrong));

        // With the right bytes back, the same program gets through by trying again: the refusal
        // isn't remembered.
        server.Files[name] = right;
        Assert.StartsWith("news", Press(display));
        Assert.Equal("began", Press(display));
        Assert.Equal("new", Saved(Notes));
        string riddle = $"{ResourceLoad.GetUpdateResPath()}/{Riddle}";
        // After the update, the expected content of a file can still be tested. "puzzle" is as
        // long as "riddle", so more than the length is compared.
        Assert.True(ResourceLoad.TestOf(riddle)!("riddle"u8.ToArray()));
        Assert.False(ResourceLoad.TestOf(riddle)!("puzzle"u8.ToArray()));
    }

    /// <summary>Not even the end of the program in the middle of it leaves a mixture, nor does a damaged disk.</summary>
    [Fact]
    public void An_update_is_whole_or_not_there()
    {
        Install("old", File(Notes, "old"));
        Publish("new", File(Notes, "new"), File(Riddle, "riddle"));
        (server.Files["new/" + Notes], server.Files["new/" + Riddle]) = ("new"u8.ToArray(), "riddle"u8.ToArray());
        string[] servers = UrlManager.Servers;
        // A first start without servers puts the package's Notes into the update folder, so there
        // is an old state that the update could mix with.
        UrlManager.Servers = [];
        Assert.Equal("began", Press(Start()));
        UrlManager.Servers = servers;
        Display display = Start(playing: true);
        Assert.StartsWith("news", Press(display));
        Assert.Equal("at the next start", Press(display));
        // While the game is open the download is complete but only waits in the folder "incoming".
        Assert.Equal("old", Saved(Notes));
        string waiting = Directory.GetFiles(ResourceLoad.GetUpdateResPath() + "/incoming", "riddle", SearchOption.AllDirectories).Single();
        Directory.CreateDirectory(ResourceLoad.GetUpdateResPath() + "/ResAssetbundle");
        // Makes the half-done state by hand: the riddle is in its place, Notes still waits. The
        // next start has to finish this without any server.
        System.IO.File.Move(waiting, $"{ResourceLoad.GetUpdateResPath()}/{Riddle}"); // so far it had come when the program was killed

        UrlManager.Servers = [];
        Assert.Equal("began", Press(Start()));
        Assert.Equal(("new", "riddle", "new"), (Saved(Notes), Saved(Riddle), ResourceLoad.GetLocalAppInfo().assetTotalHash));
        Assert.False(Directory.Exists(ResourceLoad.GetUpdateResPath() + "/incoming"));

        // An empty file, one cut short, a wrong type, a missing list and a list with an empty
        // entry. Notes is set to "new" each time, so "old" can only come from the package again.
        foreach (string damaged in (string[])["", "{", "[]", """{"allAssetBundles":null}""", """{"allAssetBundles":[null]}"""])
        {
            System.IO.File.WriteAllText($"{ResourceLoad.GetUpdateResPath()}/assetinfo.json", damaged);
            System.IO.File.WriteAllText($"{ResourceLoad.GetUpdateResPath()}/{Notes}", "new");
            Assert.Equal("began", Press(Start()));
            Assert.Equal("old", Saved(Notes)); // what the program came with
        }
    }

    [Fact]
    public void A_server_writes_only_where_content_belongs_and_nothing_that_has_to_wait()
    {
        Install("old");
        // Names that climb out of their folder, lie outside both folders, or name a folder and no
        // file. The last resolves to Release2, which begins like Release but is another folder.
        string[] names = ["Release/../appinfo.json", "ResAssetbundle/../../x", "appinfo.json", "Release/", "Release/a/../../Release2"];
        // Sum and size are those of "evil", which the server will send, so the name is the only
        // reason left to refuse these files.
        Publish("new", [.. names.Select(static name => File(name, "evil"))]);
        Display display = Start();
        Assert.StartsWith("news", Press(display));
        server.Answer = static (_, to) => LocalServer.Send(to, 200, "evil"u8.ToArray());
        // Taken after the question, so that what the start itself wrote is counted. The paths are
        // sorted because their order isn't guaranteed.
        string before = string.Join(' ', Directory.GetFiles(root, "*", SearchOption.AllDirectories).Order());
        Assert.StartsWith("not complete", Press(display));
        Assert.Equal(before, string.Join(' ', Directory.GetFiles(root, "*", SearchOption.AllDirectories).Order()));
        // The comparison of names wouldn't notice a file written over, so the one that two of the
        // names aim at is read as well.
        Assert.DoesNotContain("evil", Saved("appinfo.json"));

        server.Answer = null;
        // The file belongs to level 4 while the record says 3, so it has to wait and the game
        // begins. The old total hash stays.
        Publish("newer", File(Riddle, "later", level: 4));
        Assert.Equal("began", Press(display));
        Assert.Equal("old", ResourceLoad.GetLocalAppInfo().assetTotalHash); // it is looked for again

        // A newer program is a page in the browser, nothing that runs. Whoever comes back finds the question again.
        foreach (string other in (string[])["0.9", "2"]) // without such a page, and for an older program, there is nothing to ask
        {
            server.Files["new/appinfo.json"] = Encoding.UTF8.GetBytes($$"""{"appVersion":"{{other}}"}""");
            Assert.Equal("began", Press(Start()));
        }
        // Relies on the loop having left version 2 on the server: with 0.9 as the last there would
        // be no question about a newer program.
        server.Files["api/update"] = Encoding.UTF8.GetBytes(Encoding.UTF8.GetString(server.Files["api/update"])
            .Replace("\"update_url\"", "\"force_update_url\":\"file:///bin/sh\",\"update_url\""));
        display = Start();
        Assert.Equal("newer program", Press(display));
        // This press runs the button that would open the page. The address is refused, which the
        // last line of the log tells, and the question is shown again.
        Assert.Equal("newer program", Press(display));
        Assert.Equal("Not opened, because only http and https pages are: file:///bin/sh", log[^1]);
    }

    [Fact]
    public void Reports_tell_what_happened_and_the_time_since_the_last_one()
    {
        Install("old");
        // 45.7 seconds are left over from before. The first report takes the whole 45 and the 0.7
        // stays saved for a later one.
        Preferences.SetFloat("vemdata_online_time", 45.7f);
        server.Files["api/report/log"] = "{}"u8.ToArray();
        int answers = 0;
        // Counts the answers, so the wait below ends when all three reports have gone through, not
        // merely when they were sent.
        VemDataGA.Instance.Answered = _ => answers++;
        AnalysisCenter center = AnalysisCenter.Instance;
        VemAnalysis adapter = new() { appKey = "key" };
        center.AddSDK(adapter);
        GameManager.Instance.Init("Mirelo2", 60, 1080, 1920, null, true);
        center.OnLevelRestart(7, 30);
        center.OnCompletedTutorial("first", true); // nothing that the server knows
        Until(() => answers == 3);

        // The body is JSON whose field "message" holds the report as JSON text, hence parsed
        // twice. Sorting by type makes the result independent of the order of arrival.
        JObject[] reports = [.. server.Requests.Select(static request => JObject.Parse((string)JObject.Parse(
            Encoding.UTF8.GetString(request.Body))["message"]!)).OrderBy(static report => (string?)report["type"])];
        Assert.Equal(["100 1 45", "200 1 0", "201 1 0"], reports.Select(static r => $"{r["type"]} {r["appVersion"]} {r["duration"]}"));
        // The third by type is 201, which carries the level 7 and the 30 seconds given to
        // OnLevelRestart.
        Assert.Equal(("7", "0", "30"), ((string?)reports[2]["level"], (string?)reports[2]["res"], (string?)reports[2]["levelDuration"]));
        Assert.Equal(0.7f, Preferences.GetFloat("vemdata_online_time"), 0.01f);

        center.Destroy();
        VemDataGA.Instance.Answered = null;
        // After Destroy the adapter is no longer attached, so neither a new level nor a hundred
        // seconds of the game may send anything.
        AnalysisCenter.Instance.OnLevelStart(1);
        for (int i = 0; i < 100; i++) world.Step(1);
        Assert.Equal(3, server.Requests.Count);
    }
}
