/*
 * Checks what happens when bundles are missing, damaged or refused by the disk, with a real
 * manager and downloader on local servers. Most tests follow one path: publish the built content,
 * delete or spoil the built-in copy, start online, ask for a bundle, and step frames until the
 * callback adds to answers. Asked counts the requests for a path, which shows whether something
 * was fetched again or taken from disk. The order matters: Publish copies the built-in files, so
 * they may be spoiled only afterwards.
 */
using System.Text;
using Engine;
using Ostra.Base;
using Ostra.HotUpdate;

namespace Framework.Tests;

/// <summary>Bundles that aren't on this machine, or no longer whole: the manager and the downloader together, on local servers.</summary>
public sealed class DeliveryTests : IDisposable
{
    readonly LocalServer server = new(), other = new();
    readonly BundleStage stage = new(BundleStage.Parts("hero needs art", "art", "ui"));
    readonly List<string> answers = [];

    public void Dispose()
    {
        stage.Dispose();
        server.Dispose();
        other.Dispose();
    }

    /// <summary>
    /// The encrypted scripts answer with a TextAsset and the other bundles with a Part, whose text
    /// is the bundle's name. An answer of null throws here, so it never counts as one.
    /// </summary>
    void Ask(string bundle) => AssetLoader.LoadAssetAsync(bundle, "",
        answer => answers.Add(answer is TextAsset script ? script.Text : ((Part)answer!).text));

    /// <summary>
    /// Both servers are counted together, so a change of host doesn't hide a request.
    /// </summary>
    int Asked(string path) => server.Requests.Concat(other.Requests).Count(request => request.Path == path);

    [Fact]
    public void What_is_missing_or_damaged_is_fetched_and_kept()
    {
        stage.Publish(server);
        File.Delete(stage.House.BuiltIn + "art");
        byte[] damaged = File.ReadAllBytes(stage.House.BuiltIn + "ui");
        // One bit changes and the length stays the same, so the size alone can't reveal the
        // damage.
        damaged[^1] ^= 1;
        File.WriteAllBytes(stage.House.BuiltIn + "ui", damaged);
        stage.StartOnline();
        Ask("hero");
        Ask("ui");
        stage.Until(() => answers.Count == 2);
        // hero is whole and isn't requested, although it needs art, which is missing.
        Assert.Equal((0, 1, 1), (Asked("hero"), Asked("art"), Asked("ui")));

        // The next start has them.
        answers.Clear();
        stage.StartOnline();
        Ask("hero");
        Ask("ui");
        stage.Until(() => answers.Count == 2);
        Assert.Equal((0, 1, 1), (Asked("hero"), Asked("art"), Asked("ui")));
    }

    [Fact]
    public void Another_host_takes_over()
    {
        stage.Publish(server, other);
        File.Delete(stage.House.BuiltIn + "ui");
        // The configuration names this server first, so the start meets the failure before it
        // turns to the other.
        server.Files.Remove("update.json", out _);
        server.Files.Remove("ui", out _);
        stage.StartOnline();
        Assert.Contains("update_config_error", stage.Events);

        other.Files.Remove("ui", out byte[]? ui);
        Ask("ui");
        stage.Until(() => Asked("ui") > 3); // from one to the other, until it is there
        other.Files["ui"] = ui!;
        stage.Until(() => answers.Count == 1);
        // Without this, the test would also pass if only the other host had ever been asked.
        Assert.Contains(server.Requests, request => request.Path == "ui");
    }

    [Fact]
    public void A_host_without_a_list_gives_way_to_the_next()
    {
        stage.Publish(server, other);
        File.Delete(stage.House.BuiltIn + "ui");
        other.Files["update.json"] = [.. Encoding.UTF8.GetBytes(Encoding.UTF8.GetString(server.Files["update.json"])
            .Replace(server.Url("files.txt"), other.Url("files.txt")))]; // each names its own
        server.Files["files2.txt"] = "<html>Welcome to our hotel</html>"u8.ToArray();
        // StartOnline can't be used, because it asserts that there is a manifest, and this start
        // has to end without one.
        stage.House.Run(AssetBundleManager.Initialize("Android"));
        Assert.False(AssetBundleManager.HasManifest);

        // The first server now has nothing at all, so both the list and the bundle can only come
        // from the other.
        server.Files.Clear();
        stage.House.Run(AssetBundleManager.Initialize("Android"));
        Ask("ui");
        stage.Until(() => answers.Count == 1);
        Assert.False(AssetBundleManager.isLocal); // as it was while there was no list
    }

    [Fact]
    public void A_bundle_that_is_damaged_on_every_host_is_asked_for_in_rounds()
    {
        stage.Publish(server, other);
        File.Delete(stage.House.BuiltIn + "ui");
        byte[] ui = server.Files["ui"];
        // The last byte is inverted on both hosts. The length still fits, so the failure has to
        // come from the checksum.
        server.Files["ui"] = other.Files["ui"] = [.. ui[..^1], (byte)~ui[^1]];
        stage.StartOnline();
        Ask("ui");
        // Nine seconds cover the waits of three and six. This clock moves with the frames, not
        // with the wall clock.
        float later = Clock.RealTime + 9;
        stage.Until(() => Clock.RealTime > later);
        Assert.InRange(Asked("ui"), 3, 8); // both hosts after three seconds, then after six
        Assert.Contains(stage.Log.Lines,
            line => line.Level == LogLevel.Error && line.Text.StartsWith("Downloading ") && line.Text.Contains("crc"));

        server.Files["ui"] = other.Files["ui"] = ui;
        stage.Until(() => answers.Count == 1);
    }

    /// <returns>What the start-up screen shows then.</returns>
    SceneObject AskForWhatNobodyHas(out byte[] ui)
    {
        // The panel has to exist, switched off, before the manager runs, since the tests watch for
        // it to be switched on.
        SceneObject panel = new("panel", new SceneObject("ConfirmRoot").Transform) { Active = false };
        stage.Publish(server);
        File.Delete(stage.House.BuiltIn + "ui");
        stage.StartOnline();
        // The file is taken away only after the start, so the list names a bundle that the server
        // no longer has.
        Assert.True(server.Files.Remove("ui", out ui!));
        Ask("ui");
        return panel;
    }

    [Fact]
    public void What_cannot_be_had_is_told_to_the_player_and_less_and_less_to_the_log()
    {
        SceneObject panel = AskForWhatNobodyHas(out byte[] ui);
        stage.Until(() => panel.Active);
        Assert.Equal("fetch_failed", AssetBundleManager.Trouble);
        float later = Clock.RealTime + 600;
        // Ten minutes take about 6,000 frames of 0.1. With the usual 0.01 there would be 60,000,
        // too many for the 20 real seconds that Until allows.
        stage.Until(() => Clock.RealTime > later, 0.1);
        // In 600 seconds this means one request every 30 to 50 seconds on average, so the pauses
        // must grow well beyond the first few seconds.
        Assert.InRange(Asked("ui"), 12, 20);
        Assert.InRange(stage.Log.Lines.Count(line => line.Text.StartsWith("Downloading ")), 3, 5);

        server.Files["ui"] = ui;
        int asked = Asked("ui");
        AssetBundleManager.TryAgain();
        stage.Until(() => answers.Count == 1);
        // TryAgain cuts the long pause short, and a single request is enough. Trouble and panel
        // are gone once the answer is there.
        Assert.Equal((asked + 1, null, false), (Asked("ui"), AssetBundleManager.Trouble, panel.Active));

        // No list names this bundle, so the trouble is a failed load and not a failed fetch. The
        // callback is still called, and unloading the bundle clears the trouble.
        AssetLoader.LoadAssetAsync("nowhere", "", _ => answers.Add("none"));
        stage.Until(() => answers.Count == 2);
        Assert.Equal(("load_failed", true), (AssetBundleManager.Trouble, panel.Active));
        AssetLoader.UnloadAssetBundle("nowhere", false);
        Assert.Null(AssetBundleManager.Trouble);
    }

    [Fact]
    public void The_start_up_screen_calls_the_game_broken_only_if_it_is()
    {
        SceneObject panel = AskForWhatNobodyHas(out byte[] ui), words = new("text", panel.Transform);
        words.Add<Text>();
        BundleProgress screen = new SceneObject("downloads").Add<BundleProgress>();
        (screen.text, screen.trouble) = (new SceneObject("tip").Add<Text>(), words.Add<I18NText>());
        screen.trouble.i18nKey = "load_failed";
        HashSet<string> read = [], tips = [];
        // Four of the five turns begin with an impatient player, and each lasts until the panel is
        // shown and two seconds have passed.
        for (int time = 0; time < 5; time++)
        {
            if (time > 0) screen.TryAgain();
            float later = Clock.RealTime + 2;
            // The condition also takes samples: it runs before each frame, so even a message that
            // is shown for one frame ends up in the sets.
            stage.Until(() =>
            {
                if (panel.Active) read.Add(screen.trouble.i18nKey);
                tips.Add(screen.text.text);
                return panel.Active && Clock.RealTime > later;
            });
        }
        Assert.Equal(["fetch_failed"], read);
        Assert.DoesNotContain("download_bundles", tips); // of some bytes "0.00 MB"

        float since = Clock.RealTime;
        server.Files["ui"] = ui;
        stage.Until(() => answers.Count == 1 && !panel.Active);
        Assert.InRange(Clock.RealTime - since, 0, 10); // who was impatient doesn't wait longer
        AssetBundleManager.ShowConfirm(true); // the scripts don't run
        stage.Until(() => true);
        Assert.Equal("load_failed", screen.trouble.i18nKey);
    }

    [Fact]
    public void Whoever_waits_is_told_of_trouble_only_until_bytes_come_again()
    {
        SceneObject panel = AskForWhatNobodyHas(out byte[] ui);
        Ask("hero"); // is here
        stage.Until(() => panel.Active && answers.Count == 1);
        // Trouble is told per bundle: hero was served from this machine and has none, although ui
        // is failing at the same time.
        Assert.Equal(("fetch_failed", null), (AssetBundleManager.TroubleOf(["ui"]), AssetBundleManager.TroubleOf(["hero"])));

        TaskCompletionSource rest = new();
        // The header promises the full length, but after 10 bytes the server waits for the test.
        // This holds the download half-way for as long as the assertions need.
        server.Answer = async (_, to) =>
        {
            await to.WriteAsync(Encoding.UTF8.GetBytes($"HTTP/1.1 200 OK\r\nContent-Length: {ui.Length}\r\n\r\n"));
            await to.WriteAsync(ui.AsMemory(0, 10));
            await rest.Task;
            await to.WriteAsync(ui.AsMemory(10));
        };
        stage.Until(() => !panel.Active);
        Assert.Equal((null, null), (AssetBundleManager.Trouble, AssetBundleManager.TroubleOf(["ui"])));
        // Of ui everything but the first 10 bytes is left. hero is already here and adds 0, alone
        // or in the sum.
        Assert.Equal((ui.Length - 10, 0), (AssetBundleManager.BytesLeftOf(["ui", "hero"]), AssetBundleManager.BytesLeftOf(["hero"])));
        rest.SetResult();
        stage.Until(() => answers.Count == 2);
    }

    [Fact]
    public void A_download_that_failed_for_nobody_is_begun_anew_for_the_next()
    {
        stage.Publish(server);
        File.Delete(stage.House.BuiltIn + "ui");
        stage.StartOnline();
        server.Files.Remove("ui", out byte[]? ui);
        Ask("ui");
        // The bundle is given up before any frame has run, so the download fails when nobody needs
        // it any longer.
        AssetLoader.UnloadAssetBundle("ui", false);
        stage.Until(() => AssetBundleManager.IsIdle);
        server.Files["ui"] = ui!;
        Ask("ui");
        stage.Until(() => answers.Count == 2); // the first one still waits
    }

    [Fact]
    public void Scripts_have_a_bundle_cache_that_keeps_to_its_size()
    {
        stage.Publish(server);
        // Loads a bundle through the cache and tells whether there was one. It is closed again
        // with its assets, so that the next call can open the same bundle.
        bool Fetch(string name)
        {
            using WWW download = WWW.LoadFromCacheOrDownload(server.Url(name), new(name, 7), 0);
            stage.Until(() => download.isDone);
            Bundle? bundle = download.assetBundle;
            if (bundle != null) bundle.Close(withAssets: true);
            return bundle is not null;
        }
        Assert.True(Fetch("ui") && Fetch("ui"));
        // The second call was served from the cache.
        Assert.Equal(1, Asked("ui"));

        // Single also asserts that the cache holds exactly one file at this point.
        File.WriteAllText(Directory.GetFiles(AssetBundleManager.PersistentCachingPath, "__data", SearchOption.AllDirectories).Single(),
            "damaged");
        // The damaged file costs one failed call, and the call after it downloads the bundle
        // again.
        Assert.False(Fetch("ui"));
        Assert.True(Fetch("ui"));
        Assert.Equal(2, Asked("ui"));

        long size = WWW.BundleCacheSize;
        WWW.BundleCacheSize = server.Files["art"].Length; // room for one
        // art takes the only room and pushes ui out, so ui has to be downloaded a third time.
        Assert.True(Fetch("art") && Fetch("ui"));
        WWW.BundleCacheSize = size;
        Assert.Equal(3, Asked("ui"));
    }

    [Fact]
    public void Downloaded_scripts_are_tested_before_they_are_saved_or_run()
    {
        stage.Publish(server);
        byte[] scripts = server.Files["luascript.zip"];
        File.Delete(stage.House.BuiltIn + "luascript.zip");
        // The first 16 bytes replace the last 16, so the length is right and only the content is
        // wrong.
        server.Files["luascript.zip"] = [.. scripts[..^16], .. scripts[..16]];
        stage.StartOnline();
        Ask("luascript");
        stage.Until(() => stage.Log.Lines.Any(line => line.Text.Contains("luascript.zip its CRC-32 is")));
        Assert.False(File.Exists(stage.House.Saved + "luascript.zip"));

        using ManualResetEventSlim disk = new(); // answers when this is set
        // Saves run one after the other, so this wait holds up every later one until the test sets
        // the event.
        SavedFile.InOrder(disk.Wait);
        server.Files["luascript.zip"] = scripts;
        stage.Until(() => answers.Count == 1);
        Assert.Equal(["-- the first script"], answers);
        stage.Step();
        // The scripts have already been served from memory. Until the disk has answered, there is
        // neither a file nor an entry in the local list.
        Assert.False(File.Exists(stage.House.Saved + "luascript.zip") || AssetBundleManager.hashLocal!.Contains("luascript.zip"));
        disk.Set();
        stage.Until(() => AssetBundleManager.hashLocal!.Contains("luascript.zip"));
        Assert.Equal(scripts, File.ReadAllBytes(stage.House.Saved + "luascript.zip"));
        Assert.Contains("repeat_load", stage.Events);

        int asked = Asked("luascript.zip");
        stage.StartOnline();
        Ask("luascript");
        stage.Until(() => answers.Count == 2);
        // The saved copy serves the new start, so the count of requests stays the same.
        Assert.Equal(asked, Asked("luascript.zip"));
    }

    [Fact]
    public void Scripts_that_the_disk_refuses_are_run_and_no_list_names_them()
    {
        stage.Publish(server);
        File.Delete(stage.House.BuiltIn + "luascript.zip");
        stage.StartOnline();
        SavedFile.Finish(); // which would make the folder again
        Directory.Delete(stage.House.Saved, recursive: true);
        // A file now has the folder's name, so nothing can be written below it.
        File.WriteAllText(Path.TrimEndingDirectorySeparator(stage.House.Saved), "in the way");
        Ask("luascript");
        // The answer doesn't depend on the save, so the test waits for both before it looks at the
        // list.
        stage.Until(() => answers.Count == 1 && stage.Log.Lines.Any(line => line.Text.Contains("CheckSaveFile fail")));
        stage.Step();
        Assert.False(AssetBundleManager.hashLocal!.Contains("luascript.zip"));
    }
}
