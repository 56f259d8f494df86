/*
 * Plays the whole way of an update: Publish builds changed content into a release folder and puts
 * it on two local servers, Go starts the updater, and OpenGame and Ask show which content the game
 * then gets. The stage holds the program's own content, which counts as version 1, so the first
 * release is 2. The updater keeps its state in statics; Forget clears them around a test, and a
 * new start of the program is imitated by resetting them while files and preferences stay. Tests
 * judge by the answers, the requests the servers saw, the log and the saved files.
 */
using System.IO.Compression;
using System.IO.Hashing;
using System.Security.Cryptography;
using System.Text;
using ContentBuilder;
using Engine;
using Newtonsoft.Json.Linq;
using Ostra.Base;
using Ostra.Common;
using Ostra.Script;
using Publisher;
using Zorvo;

namespace Framework.Tests;

/// <summary>A published folder on two servers, and the start-up's road to it.</summary>
public sealed class UpdateTests : IDisposable
{
    readonly LocalServer server = new(), mirror = new();
    /// <summary>
    /// The bundle hero needs art, so asking for hero proves that a dependency is found as well.
    /// </summary>
    readonly BundleStage stage = new(BundleStage.Parts("hero needs art", "art", "ui"));
    readonly List<string> told = [];
    readonly List<string> answers = [];
    /// <summary>
    /// Signs the releases. A program checks signatures when its own update.json names this key,
    /// which TrustPublisher arranges.
    /// </summary>
    readonly ECDsa key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
    (string, string)? program; // that is published, too
    bool completed;

    public UpdateTests()
    {
        // Has to come before the handlers are set, since it sets them to null.
        Forget();
        stage.House.Folder.Write("package/AssetBundles/Android/update.json", """{"version": 1}""");
        AssetsUpdator.OnCompleted = () => completed = true;
        AssetsUpdator.OnError = (code, _) => told.Add($"{code}");
        AssetsUpdator.OnStatusChanged = status => told.Add($"{status}");
    }

    /// <summary>
    /// Brings the updater's statics to what a fresh process has. With first set to true the next
    /// updater goes through the start-up again.
    /// </summary>
    static void Forget()
    {
        AssetsUpdator.first = true;
        AssetsUpdator.UpdateConfig = AssetsUpdator.ApkUpdateConfig = AssetsUpdator.ExtParams = null;
        AssetsUpdator.OnCompleted = null;
        AssetsUpdator.OnError = null;
        AssetsUpdator.OnStatusChanged = null;
        AssetsUpdator.OnDownload = null;
        AssetLoader.trackEvent = null;
        ZorvoSDK_Android.UpdateAddresses = [];
        Config.userData.Clear();
        AssetBundleManager.UPDATE_CONFIG = "update.json";
        AssetsUpdator.isGarbleUpdateJson = false;
    }

    public void Dispose()
    {
        // The stage stops before the statics are cleared and the servers close, so nothing still
        // running meets them half gone.
        stage.Dispose();
        Forget();
        server.Dispose();
        mirror.Dispose();
    }

    string Served => stage.House.Folder["release"];

    /// <summary>Publishes other content than what is here.</summary>
    void Publish(params (string Path, string Text)[] files)
    {
        string here = stage.House.Folder["here"], builtIn = stage.House.BuiltIn.TrimEnd('/');
        // The stage builds into the folder of the built-in content, so that content is moved aside
        // for the time and moved back in the finally block, also when publishing throws.
        Directory.Move(builtIn, here);
        try
        {
            stage.Build(files);
            File.Copy(here + "/update.json", builtIn + "/update.json");
            new ReleaseFolder(Served, key).Publish(builtIn, [server.Url("").TrimEnd('/'), mirror.Url("").TrimEnd('/')], program);
        }
        finally
        {
            Directory.Delete(builtIn, true);
            Directory.Move(here, builtIn);
            // Serves what the release folder holds even after a failure, which lets a test see
            // what an unfinished release does to players.
            Serve();
        }
    }

    void Serve()
    {
        // Adds and overwrites but removes nothing: files of earlier releases stay on both servers,
        // and what a test had damaged is right again if it is still in the release folder.
        foreach (string file in Directory.GetFiles(Served, "*", SearchOption.AllDirectories))
        {
            string name = Path.GetRelativePath(Served, file);
            server.Files[name] = mirror.Files[name] = File.ReadAllBytes(file);
        }
        // The addresses are set here and nowhere else, so a test that hasn't published has no
        // server to ask.
        ZorvoSDK_Android.UpdateAddresses = [server.Url("update.json"), mirror.Url("update.json")];
    }

    AssetsUpdator Go() => new SceneObject("updator").Add<AssetsUpdator>();

    void OpenGame()
    {
        stage.House.Run(AssetBundleManager.Initialize("Android"));
        // If the manifest is missing, the last twenty log lines become the message, since the
        // cause lies in an earlier step.
        Assert.True(AssetBundleManager.HasManifest, string.Join('\n', stage.Log.Lines.TakeLast(20)));
    }

    /// <summary>
    /// Answers are added as they arrive, which needn't be the order of asking; tests with several
    /// therefore sort them.
    /// </summary>
    void Ask(string bundle) => AssetLoader.LoadAssetAsync(bundle, "", answer => answers.Add(((Part)answer!).text));

    /// <summary>
    /// Counts over both servers, without the query and by the end of the path, so "/ui" finds
    /// resource/2/ui whichever release and server it came from.
    /// </summary>
    int Asked(string path) => server.Requests.Concat(mirror.Requests).Count(request => request.Path.Split('?')[0].EndsWith(path));

    static (string, string)[] Changed => With("ui of today");

    /// <summary>
    /// Same as the built-in parts except for the text of ui, so ui is the one bundle that a release
    /// has to bring.
    /// </summary>
    static (string, string)[] With(string ui) => [.. BundleStage.Parts("hero needs art", "art"), ("ui/ui.xml", $"""<Part text="{ui}"/>""")];

    [Fact]
    public void Without_a_server_the_game_opens_at_once_with_what_is_here()
    {
        Go();
        stage.Until(() => completed);
        OpenGame();
        Ask("hero");
        stage.Until(() => answers.Count == 1);
        // Codes of errors begin with an E, so this says that having no server isn't reported as
        // one.
        Assert.DoesNotContain(told, text => text.StartsWith('E'));
        Assert.Empty(server.Requests);

        completed = false;
        Go(); // the road is gone once in a process
        // Fifty steps would be ample for a second start-up, yet OnCompleted must not be called
        // again.
        stage.Step(50);
        Assert.False(completed);
    }

    [Fact]
    public void A_release_brings_what_changed_and_nothing_else()
    {
        Publish(Changed);
        Go();
        stage.Until(() => completed);
        OpenGame();
        Ask("hero");
        Ask("ui");
        stage.Until(() => answers.Count == 2);
        Assert.Equal(["hero", "ui of today"], answers.Order());
        // The unchanged hero and art come from the program without a request, and ui is fetched
        // once.
        Assert.Equal((0, 0, 1), (Asked("/hero"), Asked("/art"), Asked("/ui")));
        // The number is read from the list's address: the program has 1, so the first release is
        // 2.
        Assert.Equal(2, AssetsUpdator.GetFileVer((string)AssetsUpdator.UpdateConfig!["files_url"]!));

        // Where nothing changed the next release has only its list.
        Publish(Changed);
        Assert.Equal(["files2.txt", "signed.txt", "update.json"],
            Directory.GetFiles(Served + "/resource/3").Select(Path.GetFileName).Order());
    }

    /// <summary>A program may be handed out before the release that was made for it.</summary>
    [Theory]
    [InlineData("program_version", "1.0.0", "ui", 0)]
    [InlineData("program_version", "99.0", "ui of today", 1)]
    [InlineData("program_version", "newest", "ui of today", 1)]
    [InlineData("downdload_url", "http://127.0.0.1/Ostra_99999999999.apk", "ui of today", 1)]
    public void Content_is_taken_from_whoever_has_the_newer_one(string key, string value, string ui, int asked)
    {
        // The key isn't named in the program, so a changed configuration is accepted. Version
        // 1.0.0 makes the release older than the program, whose own ui then wins without a
        // request; 99.0, an unreadable version and a high number in the download address count as
        // newer.
        Publish(Changed);
        JObject config = JObject.Parse(Encoding.UTF8.GetString(server.Files["update.json"]));
        config[key] = value;
        server.Files["update.json"] = mirror.Files["update.json"] = Encoding.UTF8.GetBytes(config.ToString());
        Go();
        stage.Until(() => completed);
        OpenGame();
        Ask("ui");
        stage.Until(() => answers.Count == 1);
        Assert.Equal((ui, asked), (answers[0], Asked("/ui")));
    }

    [Fact]
    public void A_dead_mirror_makes_no_difference_and_the_next_start_needs_no_list()
    {
        Publish(Changed);
        // The first address in the configuration now leads nowhere, so each step of the start has
        // to turn to the mirror.
        server.Dispose();
        Go();
        stage.Until(() => completed);
        OpenGame();
        Ask("ui");
        stage.Until(() => answers.Count == 1);
        // Remembered after the first start. The second must not raise it, as the list was kept,
        // nor fetch ui again, as its file was saved.
        int lists = Asked("files2.txt");

        // The downloader and the updater forget what a process knows, while the saved files and
        // preferences stay.
        BundleDownloads.Restart();
        (AssetsUpdator.first, AssetsUpdator.UpdateConfig, completed) = (true, null, false);
        Go();
        stage.Until(() => completed);
        OpenGame();
        Ask("ui");
        stage.Until(() => answers.Count == 2);
        Assert.Equal((lists, 1), (Asked("files2.txt"), Asked("/ui")));
    }

    /// <summary>Programs that came with a release's files begin after some seconds, on a slow line each time without its list.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_list_that_comes_when_the_game_has_begun_is_for_the_next_start(bool wrongAtFirst)
    {
        // These settings let the game begin with its own files when the list takes too long;
        // naming the key makes signatures count.
        stage.House.Folder.Write("package/AssetBundles/Android/update.json", $$"""
            {"version": 1, "wholepackage": true, "use_inner_files": true, "release_keys": "{{SignedRelease.NameOf(key)}}"}
            """);
        Publish(Changed);
        bool wrong = wrongAtFirst;
        // Holds the list back on both servers until the game has been opened, however fast the
        // machine is.
        TaskCompletionSource begun = new();
        // The answer reads the variables begun and wrong when a request comes, so giving them new
        // values changes later requests too.
        foreach (LocalServer host in (LocalServer[])[server, mirror])
            host.Answer = async (request, to) =>
            {
                byte[] file = host.Files[request.Path.Split('?')[0]];
                if (request.Path.Contains("files2.txt"))
                {
                    await begun.Task;
                    // One blank more keeps the list readable as JSON, but its bytes are no longer
                    // those that were signed.
                    if (wrong) file = [.. file, (byte)' '];
                }
                await LocalServer.Send(to, 200, file);
            };
        for (int start = 0; start < (wrongAtFirst ? 2 : 1); start++)
        {
            AssetsUpdator updator = StartAnew();
            stage.Until(() => completed, 0.1);
            OpenGame();
            // The list is still on its way when the updater's object goes, so its arrival must not
            // depend on that object.
            EngineObject.Destroy(updator.SceneObject);
            int asked = Asked("files2.txt");
            begun.SetResult();
            if (wrong) stage.Until(() => stage.Log.Lines.Any(static line => line.Text.Contains("parse error")));
            else stage.Until(() => Preferences.Has(AssetBundleManager.KeptListKey));
            stage.Step(50, 0.1);
            // A wrong list isn't kept, and in neither case is the list asked for again within
            // these five seconds.
            Assert.Equal((!wrong, asked), (Preferences.Has(AssetBundleManager.KeptListKey), Asked("files2.txt")));
            Ask("ui");
            stage.Until(() => answers.Count == 1);
            // The game has begun with its own content and stays with it, though the newer list has
            // arrived meanwhile.
            Assert.Equal("ui", answers[0]);
            (wrong, begun) = (false, new());
        }

        // The variable begun is a new one that nobody completes, so a list asked for now would not
        // come. The new ui proves that the kept one is used.
        StartAnew();
        stage.Until(() => completed);
        OpenGame();
        Ask("ui");
        stage.Until(() => answers.Count == 1);
        Assert.Equal("ui of today", answers[0]);
    }

    /// <summary>All of it is of that release, what wasn't fetched before as well. A newer program has newer content than that.</summary>
    [Theory]
    [InlineData("", "ui of today", "art of today")]
    [InlineData("the list is to be asked for anew", "ui of today", "art of today")]
    [InlineData("a newer program", "ui", "art")]
    public void Who_has_a_release_goes_on_with_it_while_the_next_ones_list_is_late(string since, string ui, string art)
    {
        stage.House.Folder.Write("package/AssetBundles/Android/update.json", $$"""
            {"version": 1, "wholepackage": true, "use_inner_files": true, "release_keys": "{{SignedRelease.NameOf(key)}}"}
            """);
        Publish(Of("today"));
        StartAnew();
        stage.Until(() => completed);
        OpenGame();
        Ask("ui");
        stage.Until(() => answers.Count == 1);
        // Without the kept list the next start has to ask for it, but which list was last used is
        // still known under the other key.
        if (since == "the list is to be asked for anew") Preferences.Delete(AssetBundleManager.KeptListKey);
        string used = AssetBundleManager.UsedListKey;
        // The record now begins with "0.", so it reads as made by an older program. The content of
        // the running program is then the newer one.
        if (since == "a newer program") Preferences.SetText(used, "0." + Preferences.GetText(used));

        // Release 3 leaves the files of release 2 on the servers, so "art of today", which wasn't
        // fetched before, can still be had.
        Publish(Of("tomorrow"));
        TaskCompletionSource begun = new();
        foreach (LocalServer host in (LocalServer[])[server, mirror])
            host.Answer = async (request, to) =>
            {
                if (request.Path.Contains("files2.txt")) await begun.Task;
                await LocalServer.Send(to, 200, host.Files[request.Path.Split('?')[0]]);
            };
        StartAnew();
        stage.Until(() => completed, 0.1);
        OpenGame();
        foreach (string bundle in (string[])["ui", "art"]) Ask(bundle);
        stage.Until(() => answers.Count == 2);
        // Both answers must be of the same release. Sorted, the text of art comes before that of
        // ui.
        Assert.Equal([art, ui], answers.Order());

        begun.SetResult();
        // The address in the kept text names the release, so "/3/" shows that the late list has
        // arrived and waits for the next start.
        stage.Until(() => Preferences.GetText(AssetBundleManager.KeptListKey).Contains("/3/"));
        StartAnew();
        stage.Until(() => completed);
        OpenGame();
        foreach (string bundle in (string[])["ui", "art"]) Ask(bundle);
        stage.Until(() => answers.Count == 2);
        Assert.Equal(["art of tomorrow", "ui of tomorrow"], answers.Order());

        static (string, string)[] Of(string day) =>
        [
            .. BundleStage.Parts("hero"),
            ("art/art.xml", $"""<Part text="art of {day}"/>"""),
            ("ui/ui.xml", $"""<Part text="ui of {day}"/>"""),
        ];
    }

    [Fact]
    public void A_release_that_was_made_anew_under_its_number_is_asked_for_anew()
    {
        // The folder is deleted below and published again, so both releases have the number 2
        // though their parts differ. The number alone can't tell whether a kept list is still
        // right.
        Publish([.. Changed, .. BundleStage.Parts("one")]);
        Go();
        stage.Until(() => completed);
        Directory.Delete(Served, true);
        Publish([.. Changed, .. BundleStage.Parts("other")]);

        (AssetsUpdator.first, AssetsUpdator.UpdateConfig, completed) = (true, null, false);
        Go();
        stage.Until(() => completed);
        OpenGame();
        // This bundle is in the second list alone, so an answer proves that the kept list was
        // replaced.
        Ask("other");
        stage.Until(() => answers.Count == 1);
    }

    /// <summary>A server's mistake must not outlast its repair, on the machines of those who came in between.</summary>
    [Theory]
    [InlineData("sum")]
    [InlineData("name")]
    [InlineData("release")]
    public void A_wrong_list_is_forgotten_when_it_leads_nowhere(string mistake)
    {
        Publish(Changed);
        const string List = "resource/2/files2.txt";
        byte[] right = server.Files[List];
        JObject wrong = JObject.Parse(Encoding.UTF8.GetString(right));
        // A wrong sum makes a good download fail its test, release 99 leads to an address that
        // doesn't exist, and without its entry ui isn't in the list at all.
        if (mistake == "sum") wrong["list"]!["ui"]![3] = "12345";
        else if (mistake == "release") wrong["list"]!["ui"]![0] = "99";
        else ((JObject)wrong["list"]!).Remove("ui");
        server.Files[List] = mirror.Files[List] = Encoding.UTF8.GetBytes(wrong.ToString());
        Go();
        stage.Until(() => completed);
        OpenGame();
        Ask("ui");
        // Nothing can satisfy the request for ui by this list, so the list itself has to be
        // dropped for the next start to ask anew.
        stage.Until(() => !Preferences.Has(AssetBundleManager.KeptListKey), 0.1);

        server.Files[List] = mirror.Files[List] = right;
        BundleDownloads.Restart();
        (AssetsUpdator.first, AssetsUpdator.UpdateConfig, completed) = (true, null, false);
        Go();
        stage.Until(() => completed);
        OpenGame();
        // The first start's request may have been answered meanwhile; only what the second one
        // brings shall count.
        answers.Clear();
        Ask("ui");
        stage.Until(() => answers.Contains("ui of today"), 0.1);
    }

    // ---- programs that take only what is signed ----

    /// <summary>Names the publisher's key in what the program came with.</summary>
    void TrustPublisher(bool alone = false)
    {
        // The names may be a single text or an array. In the array another name stands first, so
        // the search mustn't end at the first one.
        string name = SignedRelease.NameOf(key);
        JToken keys = alone ? name : new JArray("of somebody else", name);
        stage.House.Folder.Write("package/AssetBundles/Android/update.json",
            new JObject { ["version"] = 1, ["release_keys"] = keys }.ToString());
    }

    /// <summary>
    /// Imitates a new process: files and preferences remain, and what the downloader, the updater,
    /// the guard and the test remember is dropped. The caller still has to wait for completed.
    /// </summary>
    AssetsUpdator StartAnew()
    {
        BundleDownloads.Restart();
        ContentFolders.Current = ContentFolders.Current with { }; // whose guard has heard of nothing yet
        (AssetsUpdator.first, AssetsUpdator.UpdateConfig, completed) = (true, null, false);
        answers.Clear();
        return Go();
    }

    /// <summary>Other bytes of the same length and with the same CRC-32, which is blind for multiples of its polynomial.</summary>
    static byte[] Forge(byte[] bytes)
    {
        byte[] forged = [.. bytes];
        // Changes the last five bytes by 41, 06, 71, DB and 01 in hexadecimal, the polynomial's
        // bytes from the lowest up. The array therefore has to have at least five bytes.
        for (int i = 0; i < 5; i++) forged[^(5 - i)] ^= (byte)(0x1DB710641 >> 8 * i);
        Assert.Equal(Crc32.HashToUInt32(bytes), Crc32.HashToUInt32(forged));
        return forged;
    }

    /// <summary>
    /// Adds a script to the changed content, because scripts travel in luascript.zip and take
    /// another way than ui.
    /// </summary>
    static readonly (string, string)[] changedScript = [.. Changed, ("lua/init.lua", "-- the first script of today")];

    [Theory]
    [InlineData("update.json", "a byte")]
    [InlineData("resource/3/signed.txt", "a byte")]
    [InlineData("resource/3/signed.txt", "another key")]
    [InlineData("resource/3/signed.txt", "no signature")]
    [InlineData("resource/3/signed.txt", "another release")]
    [InlineData("resource/3/signed.txt", "nothing")]
    [InlineData("resource/3/files2.txt", "a byte")]
    [InlineData("resource/2/ui", "forged")]
    [InlineData("resource/2/luascript.zip", "forged")]
    public void What_the_publisher_has_not_signed_is_no_answer_and_leaves_nothing(string name, string fault)
    {
        TrustPublisher();
        Publish(changedScript);
        // The second release has no new files, so its lists are in resource/3 while the bundles
        // stay in resource/2, as the names above expect.
        Publish(changedScript);
        byte[] right = server.Files[name];
        // The last digit below 9 can be raised by one and still be a digit. The text stays well
        // formed, and the signature alone can tell the difference.
        int digit = Array.FindLastIndex(right, static letter => letter is >= (byte)'0' and < (byte)'9');
        // Another key signs the same list for release 3 correctly, and another release has a
        // genuine signature for 2; both have to be refused all the same. For "nothing" the result
        // is null, and the file is taken off the servers.
        byte[]? wrong = fault switch
        {
            "a byte" => [.. right[..digit], (byte)(right[digit] + 1), .. right[(digit + 1)..]],
            "another key" => SignedRelease.Sign(3, SignedRelease.Read(right, [SignedRelease.NameOf(key)]).Files,
                ECDsa.Create(ECCurve.NamedCurves.nistP256)),
            "no signature" => right[89..],
            "another release" => server.Files["resource/2/signed.txt"],
            "forged" => Forge(right),
            _ => null,
        };
        foreach (LocalServer host in (LocalServer[])[server, mirror])
        {
            if (wrong == null) host.Files.Remove(name, out _);
            else host.Files[name] = wrong;
        }
        Go();
        // With a forged bundle the configuration and lists are right, so the start ends normally
        // and the fault shows when the bundle is asked for.
        bool isBundle = fault == "forged";
        if (isBundle)
        {
            stage.Until(() => completed);
            OpenGame();
            Ask("ui");
            AssetLoader.LoadAssetBundleLoadAllAssetsAsync("luascript",
                all => answers.Add(((EngineObject[])all!).OfType<TextAsset>().Single().Text));
        }
        int asked = Asked(name);
        // More than four further requests along with a complaint in the log show that the wrong
        // file is refused and asked for again, not accepted after some tries.
        stage.Until(() => Asked(name) > asked + 4 && stage.Log.Lines.Any(static line => line.Text.Contains("isn't taken")
            || line.Text.Contains("can't be had") || line.Text.Contains("has signed")), 0.1);
        // Of the two bundles asked for, the one that wasn't forged has been answered and the other
        // still waits. With a faulty configuration or list the start itself waits.
        Assert.Equal((isBundle, isBundle ? 1 : 0), (completed, answers.Count));

        // One server with the right file is enough; the other keeps the wrong one.
        mirror.Files[name] = right;
        stage.Until(() => completed, 0.05);
        if (!isBundle) OpenGame();
        if (!isBundle) Ask("ui");
        stage.Until(() => answers.Contains("ui of today"), 0.1);
        if (isBundle) stage.Until(() => answers.Contains("-- the first script of today"), 0.1);
        // Saving goes on in the background, so it has to end and the .new files have to be gone
        // before the folder can be searched for the wrong bytes.
        SavedFile.Finish();
        stage.Until(() => Directory.GetFiles(stage.House.Folder["persistent"], "*.new", SearchOption.AllDirectories).Length == 0);
        Assert.DoesNotContain(Directory.GetFiles(stage.House.Folder["persistent"], "*", SearchOption.AllDirectories),
            file => wrong != null && File.ReadAllBytes(file).AsSpan().SequenceEqual(wrong));
    }

    [Fact]
    public void What_was_saved_is_tested_by_each_start_and_an_older_release_takes_no_newer_ones_place()
    {
        Publish(Changed); // before there were keys
        Go();
        stage.Until(() => completed);
        OpenGame();
        Ask("ui");
        stage.Until(() => answers.Count == 1);

        // What was downloaded then is still good, but for what somebody changed since.
        TrustPublisher();
        StartAnew();
        stage.Until(() => completed);
        OpenGame();
        Ask("ui");
        stage.Until(() => answers.Count == 1);
        // The key came after the download, yet the saved file agrees with the signed list, so it
        // isn't fetched again.
        Assert.Equal(1, Asked("/ui"));

        string ui = BgDownloadFileMgr.GetNewCachingDataPath("ui");
        byte[] right = File.ReadAllBytes(ui);
        // Three saved files are changed: the bundle with an equal CRC-32, the list by a blank, and
        // the configuration to a version 77 at another address.
        File.WriteAllBytes(ui, Forge(right));
        File.AppendAllText(stage.House.Saved + "localfiles.txt", " ");
        File.WriteAllText(stage.House.Saved + "update.json", """{"version": 77, "update_url": "http://127.0.0.1:1/"}""");
        AssetsUpdator updator = StartAnew();
        stage.Until(() => completed);
        // The saved configuration isn't signed, so its 77 is ignored and the program's own 1
        // holds.
        Assert.Equal(1, updator.assetsVersion);
        OpenGame();
        Ask("ui");
        stage.Until(() => answers.Count == 1, 0.1);
        // A bundle that fails the test is fetched again and replaces the changed file.
        Assert.Equal(right, File.ReadAllBytes(ui));

        // Somebody offers yesterday's release.
        Dictionary<string, byte[]> yesterday = new(server.Files);
        Publish(With("ui of tomorrow"));
        StartAnew();
        stage.Until(() => completed);
        (byte[] config, byte[] old) = (server.Files["update.json"], yesterday["update.json"]);
        server.Files["update.json"] = mirror.Files["update.json"] = old;
        StartAnew();
        stage.Until(() => stage.Log.Lines.Any(static line => line.Text.Contains("release 2 is older than 3")));
        Assert.False(completed);
        // The start has been waiting, not given up, and goes on as soon as one server has the
        // newer configuration.
        mirror.Files["update.json"] = config;
        stage.Until(() => completed, 0.05);
    }

    [Fact]
    public void Servers_may_be_a_release_apart()
    {
        TrustPublisher(alone: true);
        Publish(Changed);
        Dictionary<string, byte[]> behind = new(mirror.Files);
        Publish(With("ui of tomorrow"));
        // The mirror gets back what it had before the second release, so it offers 2 while the
        // other server offers 3.
        mirror.Files.Clear();
        foreach ((string name, byte[] file) in behind) mirror.Files[name] = file;

        // What the newer one has is known only when the other's release is in use already.
        TaskCompletionSource chosen = new(), learned = new();
        foreach (LocalServer host in (LocalServer[])[server, mirror])
            host.Answer = async (request, to) =>
            {
                string name = request.Path.Split('?')[0];
                if (name == "resource/3/signed.txt") await chosen.Task;
                if (name == "resource/2/files2.txt") await learned.Task;
                // An answer of its own replaces the usual one, so files that are missing need
                // their 404 from here.
                await (host.Files.TryGetValue(name, out byte[]? file) ? LocalServer.Send(to, 200, file) : LocalServer.Send(to, 404, []));
            };
        Go();
        stage.Until(() => AssetsUpdator.UpdateConfig != null, 0.05);
        chosen.SetResult();
        stage.Until(() => ReleaseGuard.Game.Newest!.Number == 3, 0.05);
        learned.SetResult();
        stage.Until(() => completed, 0.05);
        // A release that was chosen in good order is carried through, though a newer one became
        // known on the way. Otherwise servers that differ could keep a start from ending.
        Assert.Equal(2, ReleaseGuard.Game.Kept!.Number);
        foreach (LocalServer host in (LocalServer[])[server, mirror]) host.Answer = null;
        OpenGame();
        Ask("ui");
        stage.Until(() => answers.Contains("ui of today"), 0.05);
    }

    [Theory]
    [InlineData("patch/2.json")]
    [InlineData("patch/2/all.zip")]
    [InlineData("program/Ostra_99.0.1.apk")]
    public void Patches_and_programs_must_be_signed_as_well(string name)
    {
        TrustPublisher();
        PublishProgram();
        byte[] right = server.Files[name];
        server.Files[name] = mirror.Files[name] = Forge(right);
        AssetsUpdator updator = Go();
        stage.Until(() => updator.shouldInstallApk);
        // The newer program holds the start up until the player declines it.
        updator.SkipUpdateJumpAppStore();
        stage.Until(() => completed, 0.05);

        completed = false;
        // What is still being saved has to be on disk first, or the comparison of names below
        // would change by itself.
        SavedFile.Finish();
        string Saved() => string.Join(' ', Directory.GetFiles(stage.House.Saved).Order());
        string before = Saved();
        updator.StartRoutine(Take());
        stage.Until(() => stage.Log.Lines.Any(line => line.Text.Contains(name) && line.Text.Contains("isn't taken")), 0.05);
        // The refused download must also be cleared away, until the folder has the same names as
        // before.
        stage.Until(() => Saved() == before);

        server.Files[name] = mirror.Files[name] = right;
        updator.StartRoutine(Take());
        stage.Until(() => File.Exists(stage.House.Saved + (name.EndsWith("apk") ? "Ostra_99.0.1.apk" : "ui")), 0.05);

        // Packages have a download of their own, while the description and the archive of a patch
        // are both reached through the patches from 1 to 2.
        System.Collections.IEnumerator Take() => name.EndsWith("apk") ? updator.DownloadApk(server.Url(name), null)
            : updator.HandlePatchsFromServer((string)AssetsUpdator.UpdateConfig!["patch_url"]!, 1, 2);
    }

    /// <summary>Else no start would ever come to its end.</summary>
    [Theory]
    [InlineData("setting utc0_timestamp")]
    [InlineData("file persistent")]
    [InlineData("file persistent/AssetBundles")]
    [InlineData("file persistent/NewCaching")]
    [InlineData("file persistent/AssetBundles/Android/files.txt")]
    [InlineData("file persistent/AssetBundles/Android/localfiles.txt")]
    [InlineData("file persistent/AssetBundles/Android/update.json")]
    [InlineData("file persistent/NewCaching/ncfiles.txt")]
    public void What_cannot_be_read_counts_as_missing(string what)
    {
        if (what.Split(' ') is ["file", var name])
        {
            // Where there was a folder, a file now has its name, so creating or listing that
            // folder fails as well as reading a file.
            string place = stage.House.Folder[name];
            if (Directory.Exists(place)) Directory.Delete(place, true);
            stage.House.Folder.Write(name, "nonsense");
        }
        else Preferences.SetText(what.Split(' ')[1], "nonsense");
        Analytics.Properties.Clear();
        Publish(Changed);
        Go();
        stage.Until(() => completed);
        OpenGame();
        Ask("ui");
        stage.Until(() => answers.Contains("ui of today"));
    }

    [Fact]
    public void A_folder_in_the_place_of_a_bundle_gives_way()
    {
        Publish(Changed);
        Go();
        stage.Until(() => completed);
        OpenGame();
        // Writing a file below the bundle's own path turns that path into a folder, so the
        // download can't be put there until it is removed.
        WholeFile.Write(BgDownloadFileMgr.GetNewCachingDataPath("ui") + "/in the way.txt", "x");
        Ask("ui");
        stage.Until(() => answers.Count == 1, 0.1);
    }

    [Fact]
    public void A_driver_that_a_script_makes_goes_on_where_the_start_ended()
    {
        Publish(Changed);
        // The way from 1 to 3 thus also leads over a patch that has no bundle to bring.
        Publish(Changed); // a release without a new file
        Go();
        stage.Until(() => completed);
        OpenGame();
        completed = false;
        AssetsUpdator later = Go();
        // An updater made after the start gets version and saved list from what the start left
        // behind; without them it would have nothing to compare patches with.
        Assert.Equal((1, AssetBundleManager.hashPersistent), (later.assetsVersion, later.hashPersistent));
        later.StartRoutine(later.HandlePatchsFromServer((string)AssetsUpdator.UpdateConfig!["patch_url"]!, later.assetsVersion, 3));
        stage.Until(() => completed, 0.05);
        // Patches change files under a running game, which therefore asks to be started again.
        Assert.True(stage.House.World.RestartRequested);
        Assert.Contains("ui", File.ReadAllText(stage.House.Saved + "files.txt"));
        Assert.Equal(3, Go().assetsVersion); // nothing is due any more

        // The program has the same "art" itself, so that of the player is given up, whether it is there or not.
        hashCheck saved = BundleHouse.List(("art", "a"), ("gone/b", "b"));
        later.CombineHashCheck(BundleHouse.List(("art", "a"), ("gone/b", "b")), saved, BundleHouse.List(("art", "a"), ("gone/b", "b")));
        Assert.False(saved.isDirty);
    }

    [Fact]
    public void The_publisher_hears_that_the_content_is_ready()
    {
        Publish(Changed);
        Go();
        stage.Until(() => completed);
        new SceneObject("loader").Add<AssetLoader>();
        stage.Until(() => AssetLoader.IsReady);
        stage.Step();
        // Events are collected before they reach the file, so they have to be written out before
        // it is read.
        Zorvo.Desktop.EventFile.Flush();
        Assert.Contains("abm_initialize_end", File.ReadAllText(Zorvo.Desktop.EventFile.Folder + "/events.jsonl"));
    }

    [Fact]
    public void Servers_that_refuse_are_asked_again_without_a_pause()
    {
        AssetsUpdator updator = Go();
        float start = Clock.RealTime;
        stage.House.Run(updator.UpdateServerInfo(server.Url("servers")));
        // The file isn't there, so each request is refused at once. After twelve the routine ends
        // by itself, within six seconds of the engine's clock.
        Assert.Equal(12, Asked("servers"));
        Assert.InRange(Clock.RealTime - start, 0, 6);
    }

    /// <summary>Read, they would take many times their room.</summary>
    [Theory]
    [InlineData("update.json", 5, "it has ")]
    [InlineData("resource/2/files2.txt", 17, "a list has ")]
    public void A_text_of_many_megabytes_is_no_configuration(string name, int megabytes, string complaint)
    {
        Publish(Changed);
        byte[] right = server.Files[name];
        // Blanks at the end leave the JSON valid, so the size is the one reason to refuse it. It
        // is 5 or 17 times 1,048,576 bytes more.
        server.Files[name] = mirror.Files[name] = [.. right, .. Enumerable.Repeat((byte)' ', megabytes << 20)];
        Go();
        stage.Until(() => stage.Log.Lines.Any(line => line.Text.Contains(complaint)));
        Assert.False(completed);
        server.Files[name] = mirror.Files[name] = right;
        stage.Until(() => completed);
    }

    [Fact]
    public void A_damaged_release_folder_is_published_anew()
    {
        Publish(Changed);
        File.WriteAllText(Served + "/update.json", "");
        Publish(Changed);
        // The configuration is empty and can't tell the last number, yet the next release must be
        // 3 and not begin again at 2.
        Assert.Equal(3, (int)JObject.Parse(File.ReadAllText(Served + "/update.json"))["version"]!);
        File.Delete(Served + "/resource/3/files2.txt");
        Publish(Changed);
        // Without the list of release 3 there is nothing to compare with, so release 4 brings ui
        // itself though it hasn't changed.
        Assert.True(File.Exists(Served + "/resource/4/ui"));
    }

    /// <summary>A publisher is ended, or has no room left, at any moment. Here it ends at a file that a folder is in the way of.</summary>
    [Theory]
    [InlineData("program/other/Ostra_99.0.1.apk")]
    [InlineData("patch/3/all.zip")]
    [InlineData("update.data")] // signed, but nobody was told
    public void A_release_that_was_not_finished_spoils_neither_the_last_nor_the_next(string end)
    {
        TrustPublisher();
        PublishProgram();
        GameFiles.Delete(Path.Combine(Served, end));
        // A folder where the publisher wants to write a file makes the writing throw, which ends
        // the publishing at a chosen point.
        Directory.CreateDirectory(Path.Combine(Served, end));
        // The package differs though its version doesn't, so the publisher can't just take the
        // finished one and comes to the place that is blocked.
        File.AppendAllText(program!.Value.Item1 + "/game", "another one of the same version");
        Assert.ThrowsAny<SystemException>(() => Publish(With("ui of tomorrow")));
        // The half-made release has been copied to the servers too, and players must still get the
        // last finished one, by patch as well as by bundle.
        TakeAll("ui of today");

        Directory.Delete(Path.Combine(Served, end));
        program = null;
        Publish(With("ui of the day after"));
        TakeAll("ui of the day after");

        void TakeAll(string ui)
        {
            AssetsUpdator updator = StartAnew();
            // The package was fetched, or its failure told; either way the start waits for the
            // player's decision.
            stage.Until(() => updator.cachefullfileName != "" || told.Contains("EDownloadPatch"), 0.05);
            updator.SkipUpdateJumpAppStore();
            stage.Until(() => completed, 0.05);
            completed = false;
            // Patches are taken from the program's version 1 up to the newest that the
            // configuration names, so a leftover patch of the unfinished release would show here.
            long newest = (long)AssetsUpdator.UpdateConfig!["version"]!;
            updator.StartRoutine(updator.HandlePatchsFromServer((string)AssetsUpdator.UpdateConfig["patch_url"]!, 1, newest));
            stage.Until(() => completed, 0.05);
            Assert.DoesNotContain(told, static text => text.StartsWith('E'));
            OpenGame();
            Ask("ui");
            stage.Until(() => answers.Count == 1, 0.05);
            Assert.Equal(ui, answers[0]);
        }
    }

    [Fact]
    public void Two_publishers_at_once_make_two_releases()
    {
        long[] numbers = new long[4];
        // Four publishers with objects of their own share nothing but the folder. A number taken
        // twice, or skipped, would break the row from 2 to 5.
        Parallel.For(0, numbers.Length, i =>
            numbers[i] = new ReleaseFolder(Served, key).Publish(stage.House.BuiltIn, ["http://127.0.0.1"]).Version);
        Assert.Equal([2, 3, 4, 5], numbers.Order());
    }

    [Fact]
    public void What_a_half_finished_release_has_left_of_the_riddles_is_replaced()
    {
        const string Game = "casualgame/tessolin/";
        stage.House.Folder.Write($"built/{Game}pkg/assetinfo.json", """{"needReleaseAsset": [{"bundleName": "Release/a.db", "hash": "1"}]}""");
        stage.House.Folder.Write($"built/{Game}pkg/appinfo.json", "{}");
        stage.House.Folder.Write($"built/{Game}pkg/Release/a.db", "rows");
        RiddleRelease.Publish(stage.House.Folder["built"], Served);
        // The file has the right name but other content. A publisher that merely looked whether it
        // exists would leave it.
        stage.House.Folder.Write($"release/{Game}Release/a.db", "rows of a release that nobody was told of");
        RiddleRelease.Publish(stage.House.Folder["built"], Served);
        Assert.Equal("rows", File.ReadAllText($"{Served}/{Game}Release/a.db"));
    }

    [Theory]
    [InlineData("update.json", "RequestingRemoteVersionInfo, ERequestRemoteAssetVersion")]
    [InlineData("resource/2/files2.txt", "RequestingPatchInfo, ERequestPatchList")]
    public void Whoever_waits_for_a_server_is_told_so_and_goes_on_when_it_returns(string missing, string news)
    {
        Publish(Changed);
        server.Files.Remove(missing, out byte[]? file);
        mirror.Files.Remove(missing, out _);
        Go();
        // The error is awaited first, so that the ten seconds below measure what happens after it.
        stage.Until(() => told.Contains(news.Split(", ")[1]), 0.05);
        stage.Step(200, 0.05);
        // The news must end with the request and one error. Were the error told at each new try,
        // the list would end with errors alone.
        Assert.EndsWith(news, string.Join(", ", told));
        Assert.False(completed);
        // One server has the file again and the same start goes on, without a new updater.
        server.Files[missing] = file!;
        stage.Until(() => completed, 0.05);
    }

    void PublishProgram()
    {
        // Random bytes hardly shrink when packed, so the package is large enough for three parts.
        // The fixed seed makes the same program each time.
        byte[] bytes = new byte[14_000_000];
        new System.Random(1).NextBytes(bytes);
        File.WriteAllBytes(Directory.CreateDirectory(stage.House.Folder["program"]) + "/game", bytes);
        // Publish reads this field, so it has to be set before the call below.
        program = (stage.House.Folder["program"], "99.0.1");
        Publish(Changed);
    }

    [Fact]
    public void A_new_program_comes_in_parts_that_are_tested_and_the_player_may_go_on_without_it()
    {
        PublishProgram();
        byte[] whole = server.Files["program/Ostra_99.0.1.apk"];

        // An earlier run has left a good part, one that is cut off, and one of another version.
        string saved = stage.House.Saved + "Ostra_99.0.1.apk";
        // The parts are numbered from 00. The first one here is whole and can be kept, and the
        // second has 1000 bytes and must be fetched again.
        File.WriteAllBytes(saved + "00", whole[..AssetsUpdator._6M]);
        File.WriteAllBytes(saved + "01", whole[AssetsUpdator._6M..(AssetsUpdator._6M + 1000)]);
        File.WriteAllBytes(stage.House.Saved + "Ostra_0.9.apk02", [1, 2, 3]);
        // The updater finds these objects by name. The prompt begins inactive, so its becoming
        // active is the sign that the package is ready.
        SceneObject root = new("ConfirmRoot");
        _ = new SceneObject("panel", root.Transform);
        SceneObject prompt = new("install", root.Transform) { Active = false };
        int percent = 0;
        AssetsUpdator.OnDownload = (current, _) => percent = current;

        AssetsUpdator updator = Go();
        stage.Until(() => prompt.Active, 0.05);
        Assert.Equal(whole, File.ReadAllBytes(saved));
        // Of three parts the first was good already, so two requests were enough. The start isn't
        // completed, as the player hasn't decided.
        Assert.Equal((2, 100, false), (Asked(".apk"), percent, completed));
        // The finished package remains alone: its parts are gone, and so is the leftover of the
        // other version.
        Assert.Equal([saved], Directory.GetFiles(stage.House.Saved, "*.apk*"));

        updator.CallInstall();
        stage.Step(100, 0.1);
        Assert.Contains($"{saved}\n", SceneObject.Find("/Question/panel/text")!.Get<Engine.Text>()!.text); // until the player closes it
        SceneObject.Find("/Question/panel/choice0")!.Get<Button>()!.OnClick.Invoke();
        stage.Step();
        Assert.True(SceneObject.Find("/Question") == null);

        updator.SkipUpdateJumpAppStore();
        stage.Until(() => completed);
        Assert.False(prompt.Active);
    }

    [Fact]
    public void A_new_program_that_another_window_has_fetched_first_is_taken()
    {
        PublishProgram();
        byte[] whole = server.Files["program/Ostra_99.0.1.apk"];
        string saved = stage.House.Saved + "Ostra_99.0.1.apk";
        SceneObject root = new("ConfirmRoot");
        _ = new SceneObject("panel", root.Transform);
        SceneObject install = new("install", root.Transform) { Active = false };
        AssetsUpdator.OnDownload = (_, _) =>
        {
            // Once the second part is there, the whole package is put in place and the parts are
            // deleted, as another running copy of the game would do.
            if (!File.Exists(saved + "01")) return;
            File.WriteAllBytes(saved, whole);
            foreach (string part in Directory.GetFiles(stage.House.Saved, "*.apk0?")) File.Delete(part);
        };

        Go();
        stage.Until(() => install.Active || told.Contains("EDownloadPatch"), 0.05);
        // Two of three parts had been asked for when the package appeared. The third isn't
        // fetched, and the missing parts don't count as a failed download.
        Assert.Equal((true, 2), (install.Active, Asked(".apk")));
        Assert.Equal(whole, File.ReadAllBytes(saved));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)] // whole
    public void Nobody_is_locked_out_by_a_new_program_that_cannot_be_had(bool inParts)
    {
        PublishProgram();
        const string Name = "program/Ostra_99.0.1.apk";
        server.Files.Remove(Name, out byte[]? whole);
        if (!inParts)
        {
            JObject config = JObject.Parse(Encoding.UTF8.GetString(server.Files["update.json"]));
            // Without the sums the parts can't be tested, so the package is fetched in one piece,
            // which has a failure path of its own.
            config.Remove("md5");
            server.Files["update.json"] = mirror.Files["update.json"] = Encoding.UTF8.GetBytes(config.ToString());
        }
        SceneObject root = new("ConfirmRoot");
        _ = new SceneObject("panel", root.Transform);
        SceneObject install = new("install", root.Transform) { Active = false };
        SceneObject trouble = new("noPackage", root.Transform) { Active = false };

        AssetsUpdator updator = Go();
        stage.Until(() => trouble.Active, 0.1);
        updator.RetryPackage();
        // The message has to vanish first; otherwise the next line would be satisfied by the old
        // one and prove no second try.
        stage.Until(() => !trouble.Active, 0.1);
        stage.Until(() => trouble.Active, 0.1);
        updator.SkipUpdateJumpAppStore();
        stage.Until(() => completed, 0.1);
        Assert.False(trouble.Active);
        int asked = Asked(Name);
        stage.Step(100, 0.1);
        // After the player has declined, ten seconds bring no further request, so the retries have
        // really ended.
        Assert.Equal(asked, Asked(Name));

        (AssetsUpdator.first, AssetsUpdator.UpdateConfig, completed) = (true, null, false);
        updator = Go();
        stage.Until(() => trouble.Active, 0.1);
        server.Files[Name] = whole!;
        updator.RetryPackage();
        stage.Until(() => install.Active, 0.1);
        Assert.False(trouble.Active);
        updator.SkipUpdateJumpAppStore();
        stage.Until(() => completed, 0.1);
    }

    [Fact]
    public void A_program_that_cannot_be_saved_is_told_after_some_tries()
    {
        string name = new string('a', 248) + ".apk"; // too long for a file as soon as anything is added
        server.Files[name] = [1, 2, 3];
        AssetsUpdator updator = Go();
        stage.Until(() => completed);
        stage.House.Run(updator.DownloadApk(server.Url(name), null), 0.5);
        // A disk that refuses the file must not be tried for ever: the tries end at the limit, and
        // the error is the last thing told.
        Assert.Equal((AssetsUpdator.MaxTry, "EDownloadPatch"), (updator.downloadTryTimes, told[^1]));
    }

    [Fact]
    public void Patches_that_later_ones_replace_are_left_out_and_none_writes_beside_its_folder()
    {
        static byte[] Zip(params (string Name, string Text)[] files)
        {
            MemoryStream stream = new();
            // The archive writes its directory when it is disposed, and leaveOpen keeps the stream
            // usable after that, so the bytes are taken after this block.
            using (ZipArchive zip = new(stream, ZipArchiveMode.Create, leaveOpen: true))
                foreach ((string name, string text) in files)
                    using (Stream entry = zip.CreateEntry(name, CompressionLevel.NoCompression).Open())
                        entry.Write(Encoding.UTF8.GetBytes(text));
            return stream.ToArray();
        }
        // Versions 2 and 3 both bring "a", so 3 makes 2 superfluous, while 4 brings something
        // else.
        foreach ((int version, string name) in new[] { (2, "a"), (3, "a"), (4, "b") })
        {
            server.Files[$"patch/{version}.json"] = Encoding.UTF8.GetBytes(new JObject
            {
                ["list"] = new JObject { [name] = new JArray("1", "h", "1", "2", "3") },
                ["patch_list"] = new JArray(server.Url("patch/$version/all.zip")),
            }.ToString());
            server.Files[$"patch/{version}/all.zip"] = Zip((name, $"{name}{version}"));
        }
        // With first at false the updater skips the start-up, so the saved list it needs is set by
        // hand below.
        AssetsUpdator.first = false;
        AssetsUpdator updator = Go();
        updator.hashPersistent = new() { list = [] };
        updator.StartRoutine(updator.HandlePatchsFromServer(server.Url("patch/$version.json"), 1, 4));
        stage.Until(() => completed, 0.05);
        Assert.Equal(("a3", "b4", 0),
            (File.ReadAllText(stage.House.Saved + "a"), File.ReadAllText(stage.House.Saved + "b"), Asked("2/all.zip")));
        Assert.Equal(["a", "b"], updator.hashPersistent.Names().Order());

        completed = false;
        // The second name climbs out of the folder. The whole patch has to be refused, so "c" may
        // not be left behind although it is fine itself.
        server.Files["patch/4/all.zip"] = Zip(("c", "fine"), ("../../d", "not"));
        updator.StartRoutine(updator.HandlePatchsFromServer(server.Url("patch/$version.json"), 3, 4));
        stage.Until(() => told.Contains("EDownloadPatch"), 0.05);
        Assert.False(completed || File.Exists(stage.House.Saved + "c"));

        // As large as what a request may keep in memory, so the entry must be unpacked without
        // passing through a text of that size.
        server.Files["patch/4/all.zip"] = Zip(("c", new string(' ', Engine.WebRequest.MostInMemory))); // more than any text
        updator.StartRoutine(updator.HandlePatchsFromServer(server.Url("patch/$version.json"), 3, 4));
        stage.Until(() => completed, 0.05);
        Assert.Equal(Engine.WebRequest.MostInMemory, new FileInfo(stage.House.Saved + "c").Length);
    }

    [Theory]
    [InlineData("update.json")]
    [InlineData("k3")] // stored encrypted, with the program and in the patch
    public void A_published_patch_brings_a_release_as_a_whole_and_the_next_start_knows_it(string configuration)
    {
        AssetBundleManager.UPDATE_CONFIG = configuration;
        Publish(Changed);
        Publish(With("ui of tomorrow"));
        if (configuration != "update.json")
        {
            // The plain configuration is replaced by an encrypted one that the builder makes under
            // the other name, so reading the plain one by mistake would find nothing.
            File.Delete(stage.House.BuiltIn + "update.json");
            stage.House.Folder.Write("settings/package/update.json", """{"version": 1}""");
            stage.House.Folder.Write("settings/bundles.xml", """<bundles><bundle folder="package" asFiles="true"/></bundles>""");
            Builder builder = new(stage.House.Folder["settings"], stage.House.Folder["encrypted"], stage.House.Folder["cache2"], 1,
                () => new TypeCatalog([typeof(Part).Assembly])) { UpdateConfig = (configuration, BuildSettings.UpdatePassphrase) };
            Assert.True(builder.Run());
            File.Copy(stage.House.Folder["encrypted/package/AssetBundles/Android/" + configuration], stage.House.BuiltIn + configuration);
        }
        AssetsUpdator updator = Go();
        stage.Until(() => completed);
        long Newest() => (long)AssetsUpdator.UpdateConfig!["version"]!;
        string Patches() => (string)AssetsUpdator.UpdateConfig!["patch_url"]!;
        // The program is at 1 and the servers at 3, so two releases are due as patches.
        Assert.Equal((1, 3), (updator.assetsVersion, Newest()));
        completed = false;
        updator.StartRoutine(updator.HandlePatchsFromServer(Patches(), updator.assetsVersion, Newest()));
        stage.Until(() => completed, 0.05);

        BundleDownloads.Restart();
        (AssetsUpdator.first, AssetsUpdator.UpdateConfig, completed) = (true, null, false);
        updator = Go();
        stage.Until(() => completed);
        // The version reached is known from the saved files alone, since the statics were cleared.
        Assert.Equal((3, 3), (updator.assetsVersion, Newest()));
        OpenGame();
        Ask("ui");
        stage.Until(() => answers.Count == 1);
        // The new ui came out of the archives, two of which were fetched, and not as a bundle of
        // its own.
        Assert.Equal(("ui of tomorrow", 0, 2), (answers[0], Asked("/ui"), Asked("all.zip")));
        // The saved configuration keeps the name and form the program uses, so with the encrypted
        // one no plain copy may lie beside it.
        Assert.Equal(configuration == "update.json", File.Exists(stage.House.Saved + "update.json"));
    }

    [Fact]
    public void A_program_that_is_set_so_takes_releases_from_scrambled_configurations()
    {
        stage.House.Folder.Write("package/AssetBundles/Android/update.json", """{"version": 1, "p_encryptUpdateAndServerInfo": true}""");
        Publish(Changed);
        // With the plain file gone from both servers, the start can succeed through update.data
        // alone.
        foreach (LocalServer host in (LocalServer[])[server, mirror]) host.Files.Remove("update.json", out _);
        Assert.DoesNotContain("version", Encoding.UTF8.GetString(server.Files["update.data"]));
        Go();
        stage.Until(() => completed);
        OpenGame();
        Ask("ui");
        stage.Until(() => answers.Count == 1);
        Assert.Equal(("ui of today", 0), (answers[0], Asked("update.json")));
    }

    [Fact]
    public void The_server_list_takes_what_is_an_address_and_times_the_ways_to_it()
    {
        // Of the four addresses one has both a host and a port; those without a port, a colon or a
        // host are left out. The ip addresses are the direct ways and the domain is the indirect
        // one.
        server.Files["servers"] = Encoding.UTF8.GetBytes(
            $$"""
            {"server_list": [{"server_id": 7, "server_name": "河岸", "is_new": true, "region_id": 2,
                "tcp_ip_port": ["10.0.0.1:7001", "10.0.0.2:", "nowhere", ":5"], "udp_ip_port": []}],
             "connect_test": [{"ip": ["{{server.Url("x")}}"]}, {"ip": ["{{mirror.Url("way")}}"], "domain": ["{{server.Url("none")}}"]}]}
            """);
        mirror.Answer = (_, to) => LocalServer.Send(to, 200, []);
        // A last time that isn't a number must count as none, and a huge number of parallel
        // requests must not keep the test from ending.
        Preferences.SetText(ConnectTest.LastTimeKey, "last summer");
        Preferences.SetInt("ConnectTest_ParallelismNum", int.MaxValue);
        ConnectTest test = new SceneObject("ConnectTest").Add<ConnectTest>();
        AssetsUpdator.first = false;
        stage.House.Run(Go().UpdateServerInfo(server.Url("servers")));
        IpPort listed = Assert.Single(ServerInfo.Instance.GetTcpServerInfo());
        // The entry doesn't say whether it is under repair, and a missing value reads as false.
        Assert.Equal((7, "河岸", true, false, 2), (listed.serverid, listed.servername, listed.isnew, listed.isrepaired, listed.regionId));
        Assert.Equal("10.0.0.1 7001 10.0.0.1",
            $"{Assert.Single(listed.ipList)} {Assert.Single(listed.portList)} {Assert.Single(listed.realIpList!)}");

        stage.Until(() => test.GetDirectlyConnectComplete() && test.GetIndirectlyConnectComplete());
        Assert.InRange(test.GetDirectlyAverageConnectTime(), 0.001, 9999);
        // Nothing is served under this address, so no time was measured and the average stands at
        // 10000, which is beyond what a measured way gave above.
        Assert.Equal(10000, test.GetIndirectlyAverageConnectTime());
        // The time of the test just made was saved, so a further request sends nothing and the
        // component removes itself; a destroyed one converts to false.
        test.SendRequest("", ""); // done lately
        stage.Step();
        Assert.False(test);
    }
}
