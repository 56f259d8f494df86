using System.IO.Compression;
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
    readonly BundleStage stage = new(BundleStage.Parts("hero needs art", "art", "ui"));
    readonly List<string> told = [];
    readonly List<string> answers = [];
    bool completed;

    public UpdateTests()
    {
        Forget();
        stage.House.Folder.Write("package/AssetBundles/Android/update.json", """{"version": 1}""");
        AssetsUpdator.OnCompleted = () => completed = true;
        AssetsUpdator.OnError = (code, _) => told.Add($"{code}");
        AssetsUpdator.OnStatusChanged = status => told.Add($"{status}");
    }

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
        stage.Dispose();
        Forget();
        server.Dispose();
        mirror.Dispose();
    }

    string Served => stage.House.Folder["release"];

    /// <summary>Publishes other content than what is here.</summary>
    ReleaseFolder Publish(params (string Path, string Text)[] files)
    {
        string here = stage.House.Folder["here"], builtIn = stage.House.BuiltIn.TrimEnd('/');
        Directory.Move(builtIn, here);
        stage.Build(files);
        File.Copy(here + "/update.json", builtIn + "/update.json");
        ReleaseFolder release = new(Served);
        release.Publish(builtIn, [server.Url("").TrimEnd('/'), mirror.Url("").TrimEnd('/')]);
        Directory.Delete(builtIn, true);
        Directory.Move(here, builtIn);
        Serve();
        return release;
    }

    void Serve()
    {
        foreach (string file in Directory.GetFiles(Served, "*", SearchOption.AllDirectories))
        {
            string name = Path.GetRelativePath(Served, file);
            server.Files[name] = mirror.Files[name] = File.ReadAllBytes(file);
        }
        ZorvoSDK_Android.UpdateAddresses = [server.Url("update.json"), mirror.Url("update.json")];
    }

    AssetsUpdator Go() => new SceneObject("updator").Add<AssetsUpdator>();

    void OpenGame()
    {
        stage.House.Run(AssetBundleManager.Initialize("Android"));
        Assert.True(AssetBundleManager.HasManifest, string.Join('\n', stage.Log.Lines.TakeLast(20)));
    }

    void Ask(string bundle) => AssetLoader.LoadAssetAsync(bundle, "", answer => answers.Add(((Part)answer!).text));

    int Asked(string path) => server.Requests.Concat(mirror.Requests).Count(request => request.Path.EndsWith(path));

    static (string, string)[] Changed =>
        [.. BundleStage.Parts("hero needs art", "art"), ("ui/ui.xml", """<Part text="ui of today"/>""")];

    [Fact]
    public void Without_a_server_the_game_opens_at_once_with_what_is_here()
    {
        Go();
        stage.Until(() => completed);
        OpenGame();
        Ask("hero");
        stage.Until(() => answers.Count == 1);
        Assert.DoesNotContain(told, text => text.StartsWith('E'));
        Assert.Empty(server.Requests);

        completed = false;
        Go(); // the road is gone once in a process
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
        Assert.Equal((0, 0, 1), (Asked("/hero"), Asked("/art"), Asked("/ui")));
        Assert.Equal(2, AssetsUpdator.GetFileVer((string)AssetsUpdator.UpdateConfig!["files_url"]!));

        // Where nothing changed the next release has only its list.
        Publish(Changed);
        Assert.Equal(["files2.txt"], Directory.GetFiles(Served + "/resource/3").Select(Path.GetFileName));
    }

    /// <summary>A program may be handed out before the release that was made for it.</summary>
    [Theory]
    [InlineData("program_version", "1.0.0", "ui", 0)]
    [InlineData("program_version", "99.0", "ui of today", 1)]
    [InlineData("program_version", "newest", "ui of today", 1)]
    [InlineData("downdload_url", "http://127.0.0.1/Ostra_99999999999.apk", "ui of today", 1)]
    public void Content_is_taken_from_whoever_has_the_newer_one(string key, string value, string ui, int asked)
    {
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
        server.Dispose();
        Go();
        stage.Until(() => completed);
        OpenGame();
        Ask("ui");
        stage.Until(() => answers.Count == 1);
        int lists = Asked("files2.txt");

        BundleDownloads.Restart();
        (AssetsUpdator.first, AssetsUpdator.UpdateConfig, completed) = (true, null, false);
        Go();
        stage.Until(() => completed);
        OpenGame();
        Ask("ui");
        stage.Until(() => answers.Count == 2);
        Assert.Equal((lists, 1), (Asked("files2.txt"), Asked("/ui")));
    }

    [Fact]
    public void A_release_that_was_made_anew_under_its_number_is_asked_for_anew()
    {
        Publish([.. Changed, .. BundleStage.Parts("one")]);
        Go();
        stage.Until(() => completed);
        Directory.Delete(Served, true);
        Publish([.. Changed, .. BundleStage.Parts("other")]);

        (AssetsUpdator.first, AssetsUpdator.UpdateConfig, completed) = (true, null, false);
        Go();
        stage.Until(() => completed);
        OpenGame();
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
        if (mistake == "sum") wrong["list"]!["ui"]![3] = "12345";
        else if (mistake == "release") wrong["list"]!["ui"]![0] = "99";
        else ((JObject)wrong["list"]!).Remove("ui");
        server.Files[List] = mirror.Files[List] = Encoding.UTF8.GetBytes(wrong.ToString());
        Go();
        stage.Until(() => completed);
        OpenGame();
        Ask("ui");
        stage.Until(() => !Preferences.Has(AssetBundleManager.KeptListKey), 0.1);

        server.Files[List] = mirror.Files[List] = right;
        BundleDownloads.Restart();
        (AssetsUpdator.first, AssetsUpdator.UpdateConfig, completed) = (true, null, false);
        Go();
        stage.Until(() => completed);
        OpenGame();
        answers.Clear();
        Ask("ui");
        stage.Until(() => answers.Contains("ui of today"), 0.1);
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
        WholeFile.Write(BgDownloadFileMgr.GetNewCachingDataPath("ui") + "/in the way.txt", "x");
        Ask("ui");
        stage.Until(() => answers.Count == 1, 0.1);
    }

    [Fact]
    public void A_driver_that_a_script_makes_goes_on_where_the_start_ended()
    {
        Publish(Changed);
        Publish(Changed); // a release without a new file
        Go();
        stage.Until(() => completed);
        OpenGame();
        completed = false;
        AssetsUpdator later = Go();
        Assert.Equal((1, AssetBundleManager.hashPersistent), (later.assetsVersion, later.hashPersistent));
        later.StartRoutine(later.HandlePatchsFromServer((string)AssetsUpdator.UpdateConfig!["patch_url"]!, later.assetsVersion, 3));
        stage.Until(() => completed, 0.05);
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
        Zorvo.Desktop.EventFile.Flush();
        Assert.Contains("abm_initialize_end", File.ReadAllText(Zorvo.Desktop.EventFile.Folder + "/events.jsonl"));
    }

    [Fact]
    public void Servers_that_refuse_are_asked_again_without_a_pause()
    {
        AssetsUpdator updator = Go();
        float start = Clock.RealTime;
        stage.House.Run(updator.UpdateServerInfo(server.Url("servers")));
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
        Assert.Equal(3, (int)JObject.Parse(File.ReadAllText(Served + "/update.json"))["version"]!);
        File.Delete(Served + "/resource/3/files2.txt");
        Publish(Changed);
        Assert.True(File.Exists(Served + "/resource/4/ui"));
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
        stage.Until(() => told.Contains(news.Split(", ")[1]), 0.05);
        stage.Step(200, 0.05);
        Assert.EndsWith(news, string.Join(", ", told));
        Assert.False(completed);
        server.Files[missing] = file!;
        stage.Until(() => completed, 0.05);
    }

    [Fact]
    public void A_new_program_comes_in_parts_that_are_tested_and_the_player_may_go_on_without_it()
    {
        ReleaseFolder release = Publish(Changed);
        byte[] program = new byte[14_000_000];
        new System.Random(1).NextBytes(program);
        File.WriteAllBytes(Directory.CreateDirectory(stage.House.Folder["program"]) + "/game", program);
        release.PublishProgram(stage.House.Folder["program"], "99.0.1", server.Url("").TrimEnd('/'));
        Serve();
        byte[] whole = server.Files["program/Ostra_99.0.1.apk"];

        // An earlier run has left a good part, one that is cut off, and one of another version.
        string saved = stage.House.Saved + "Ostra_99.0.1.apk";
        File.WriteAllBytes(saved + "00", whole[..AssetsUpdator._6M]);
        File.WriteAllBytes(saved + "01", whole[AssetsUpdator._6M..(AssetsUpdator._6M + 1000)]);
        File.WriteAllBytes(stage.House.Saved + "Ostra_0.9.apk02", [1, 2, 3]);
        SceneObject root = new("ConfirmRoot");
        _ = new SceneObject("panel", root.Transform);
        SceneObject prompt = new("install", root.Transform) { Active = false };
        int percent = 0;
        AssetsUpdator.OnDownload = (current, _) => percent = current;

        AssetsUpdator updator = Go();
        stage.Until(() => prompt.Active, 0.05);
        Assert.Equal(whole, File.ReadAllBytes(saved));
        Assert.Equal((2, 100, false), (Asked(".apk"), percent, completed));
        Assert.Equal([saved], Directory.GetFiles(stage.House.Saved, "*.apk*"));

        updator.SkipUpdateJumpAppStore();
        stage.Until(() => completed);
        Assert.False(prompt.Active);
    }

    [Fact]
    public void A_program_that_cannot_be_saved_is_told_after_some_tries()
    {
        string name = new string('a', 248) + ".apk"; // too long for a file as soon as anything is added
        server.Files[name] = [1, 2, 3];
        AssetsUpdator updator = Go();
        stage.Until(() => completed);
        stage.House.Run(updator.DownloadApk(server.Url(name), null), 0.5);
        Assert.Equal((AssetsUpdator.MaxTry, "EDownloadPatch"), (updator.downloadTryTimes, told[^1]));
    }

    [Fact]
    public void Patches_that_later_ones_replace_are_left_out_and_none_writes_beside_its_folder()
    {
        static byte[] Zip(params (string Name, string Text)[] files)
        {
            MemoryStream stream = new();
            using (ZipArchive zip = new(stream, ZipArchiveMode.Create, leaveOpen: true))
                foreach ((string name, string text) in files)
                    using (Stream entry = zip.CreateEntry(name).Open())
                        entry.Write(Encoding.UTF8.GetBytes(text));
            return stream.ToArray();
        }
        foreach ((int version, string name) in new[] { (2, "a"), (3, "a"), (4, "b") })
        {
            server.Files[$"patch/{version}.json"] = Encoding.UTF8.GetBytes(new JObject
            {
                ["list"] = new JObject { [name] = new JArray("1", "h", "1", "2", "3") },
                ["patch_list"] = new JArray(server.Url("patch/$version/all.zip")),
            }.ToString());
            server.Files[$"patch/{version}/all.zip"] = Zip((name, $"{name}{version}"));
        }
        AssetsUpdator.first = false;
        AssetsUpdator updator = Go();
        updator.hashPersistent = new() { list = [] };
        updator.StartRoutine(updator.HandlePatchsFromServer(server.Url("patch/$version.json"), 1, 4));
        stage.Until(() => completed, 0.05);
        Assert.Equal(("a3", "b4", 0),
            (File.ReadAllText(stage.House.Saved + "a"), File.ReadAllText(stage.House.Saved + "b"), Asked("2/all.zip")));
        Assert.Equal(["a", "b"], updator.hashPersistent.Names().Order());

        completed = false;
        server.Files["patch/4/all.zip"] = Zip(("c", "fine"), ("../../d", "not"));
        updator.StartRoutine(updator.HandlePatchsFromServer(server.Url("patch/$version.json"), 3, 4));
        stage.Until(() => told.Contains("EDownloadPatch"), 0.05);
        Assert.False(completed || File.Exists(stage.House.Saved + "c"));

        server.Files["patch/4/all.zip"] = Zip(("c", "fine"));
        updator.StartRoutine(updator.HandlePatchsFromServer(server.Url("patch/$version.json"), 3, 4));
        stage.Until(() => completed, 0.05);
        Assert.True(File.Exists(stage.House.Saved + "c"));
    }

    [Theory]
    [InlineData("update.json")]
    [InlineData("k3")] // stored encrypted, with the program and in the patch
    public void A_published_patch_brings_a_release_as_a_whole_and_the_next_start_knows_it(string configuration)
    {
        AssetBundleManager.UPDATE_CONFIG = configuration;
        Publish(Changed);
        Publish([.. BundleStage.Parts("hero needs art", "art"), ("ui/ui.xml", """<Part text="ui of tomorrow"/>""")]);
        if (configuration != "update.json")
        {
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
        Assert.Equal((1, 3), (updator.assetsVersion, Newest()));
        completed = false;
        updator.StartRoutine(updator.HandlePatchsFromServer(Patches(), updator.assetsVersion, Newest()));
        stage.Until(() => completed, 0.05);

        BundleDownloads.Restart();
        (AssetsUpdator.first, AssetsUpdator.UpdateConfig, completed) = (true, null, false);
        updator = Go();
        stage.Until(() => completed);
        Assert.Equal((3, 3), (updator.assetsVersion, Newest()));
        OpenGame();
        Ask("ui");
        stage.Until(() => answers.Count == 1);
        Assert.Equal(("ui of tomorrow", 0, 2), (answers[0], Asked("/ui"), Asked("all.zip")));
        Assert.Equal(configuration == "update.json", File.Exists(stage.House.Saved + "update.json"));
    }

    [Fact]
    public void A_program_that_is_set_so_takes_releases_from_scrambled_configurations()
    {
        stage.House.Folder.Write("package/AssetBundles/Android/update.json", """{"version": 1, "p_encryptUpdateAndServerInfo": true}""");
        Publish(Changed);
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
        server.Files["servers"] = Encoding.UTF8.GetBytes(
            $$"""
            {"server_list": [{"server_id": 7, "server_name": "河岸", "is_new": true, "region_id": 2,
                "tcp_ip_port": ["10.0.0.1:7001", "10.0.0.2:", "nowhere", ":5"], "udp_ip_port": []}],
             "connect_test": [{"ip": ["{{server.Url("x")}}"]}, {"ip": ["{{mirror.Url("way")}}"], "domain": ["{{server.Url("none")}}"]}]}
            """);
        mirror.Answer = (_, to) => LocalServer.Send(to, 200, []);
        Preferences.SetText(ConnectTest.LastTimeKey, "last summer");
        ConnectTest test = new SceneObject("ConnectTest").Add<ConnectTest>();
        AssetsUpdator.first = false;
        stage.House.Run(Go().UpdateServerInfo(server.Url("servers")));
        IpPort listed = Assert.Single(ServerInfo.Instance.GetTcpServerInfo());
        Assert.Equal((7, "河岸", true, false, 2), (listed.serverid, listed.servername, listed.isnew, listed.isrepaired, listed.regionId));
        Assert.Equal("10.0.0.1 7001 10.0.0.1",
            $"{Assert.Single(listed.ipList)} {Assert.Single(listed.portList)} {Assert.Single(listed.realIpList!)}");

        stage.Until(() => test.GetDirectlyConnectComplete() && test.GetIndirectlyConnectComplete());
        Assert.InRange(test.GetDirectlyAverageConnectTime(), 0.001, 9999);
        Assert.Equal(10000, test.GetIndirectlyAverageConnectTime());
        test.SendRequest("", ""); // done lately
        stage.Step();
        Assert.False(test);
    }
}
