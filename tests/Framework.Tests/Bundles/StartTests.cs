/*
 * Brings the bundle system up from a stage's built-in files and checks what each step needs: the
 * channel's settings, the update configuration, the manifest, then assets and scenes. BundleStage
 * supplies the files, the log and the clock, so a test first arranges files and static fields and
 * then steps the time until a state or a log line appears. The managers keep their state in static
 * members, which outlive a test, while xUnit builds a new instance with its own stage for every
 * case.
 */
using System.Text;
using AssetLoadCfg;
using Engine;
using Ostra.Base;
using Ostra.Common;

namespace Framework.Tests;

/// <summary>From the configuration to the manifest, and what the loader's component offers then.</summary>
public sealed class StartTests : IDisposable
{
    /// <summary>
    /// A request for hero brings in art as well, because hero refers to it. The pier in the level's
    /// scene shows later that the scene was really built.
    /// </summary>
    readonly BundleStage stage = new(
    [
        .. BundleStage.Parts("hero needs art", "art"),
        ("level/Harbour.xml", """<scene><object name="pier"/></scene>"""),
    ]);

    public void Dispose()
    {
        // Both are static and would carry over: the callback would write to a finished test's
        // variable, and the next test would read its settings from k3.
        AssetLoader.trackEvent = null;
        AssetBundleManager.UPDATE_CONFIG = "update.json";
        stage.Dispose();
    }

    static void AddLoader() => new SceneObject("Loader").Add<AssetLoader>();

    [Fact]
    public void The_loader_tries_until_there_is_a_manifest()
    {
        string told = "";
        AssetLoader.trackEvent = (name, properties) => told = name + properties;
        _ = new SceneObject("panel", new SceneObject("ConfirmRoot").Transform) { Active = false };
        AssetBundleManager.s_IsLocalReviewing = true; // by itself it isn't enough: the configuration is missing
        AddLoader();
        // Five seconds of tries. The panel is inactive but has to be found still, since it goes
        // only when the loader is ready.
        stage.Step(50, 0.1);
        Assert.False(AssetLoader.IsReady);
        Assert.True(SceneObject.Find("/ConfirmRoot/panel") != null);

        byte[] manifest = File.ReadAllBytes(stage.House.BuiltIn + "Android");
        File.WriteAllText(stage.House.BuiltIn + "Android", "damaged");
        // The empty object completes the configuration, so the loader now gets as far as the
        // manifest, which is damaged.
        AssetBundleManager.serverUpdateJson = "{}";
        // Waiting for the timeout makes sure that a try has failed before the file is restored;
        // becoming ready afterwards proves the retry.
        stage.Until(() => stage.Log.Lines.Any(line => line.Text == "TimeOut:Android"), 0.1);

        File.WriteAllBytes(stage.House.BuiltIn + "Android", manifest);
        stage.Until(() => AssetLoader.IsReady, 0.1);
        Assert.True(SceneObject.Find("/ConfirmRoot/panel") == null);
        // Each event overwrites told, so this is the last one, its name and properties run
        // together.
        Assert.Matches("""^abm_initialize_end\{"since_start_time":[0-9.]+,"consume":[0-9.]+,"loop_times":[0-9]+\}$""", told);
    }

    [Fact]
    public void A_second_start_in_the_same_process_begins_anew()
    {
        stage.Start();
        int answers = 0;
        AssetLoader.LoadAssetAsync("hero", "", _ => answers++);
        stage.Step();
        stage.Start();
        // The second start drops what the first had open: one bundle remains, and it isn't hero.
        // Two requests then make two answers in total.
        Assert.Equal((0, 1), (BundleStage.CountOf("hero"), Bundle.Opened.Count));
        AssetLoader.LoadAssetAsync("hero", "", _ => answers++);
        stage.Step();
        Assert.Equal(2, answers);
    }

    [Fact]
    public void The_built_in_list_can_stand_in_for_the_one_of_a_host()
    {
        string list = File.ReadAllText(stage.House.BuiltIn + "files.txt");
        // Both lists are the same object, so nothing differs: hero counts as local and the list of
        // differences is empty.
        AssetBundleManager.hashRemote = AssetBundleManager.hashStreamingAssets = hashCheck.Parse(list, "", "");
        AssetBundleManager.serverUpdateJson = "{}";
        stage.House.Run(AssetBundleManager.Initialize("Android"));
        Assert.True(AssetBundleManager.HasManifest);
        Assert.Equal((true, false), (AssetBundleManager.IsLocalFile("hero"), AssetBundleManager.IsRemote("hero")));
        Assert.Empty(AssetBundleManager.GetDiffList()!);
        int answers = 0;
        AssetLoader.LoadAssetAsync("hero", "", _ => answers++);
        stage.Step();
        Assert.Equal(1, answers);
    }

    [Fact]
    public void A_scene_starts_when_its_bundle_is_open()
    {
        AddLoader();
        stage.Start();
        bool loaded = false;
        AssetLoader.LoadLevelAsync("level", "", true, () => loaded = true);
        stage.Step(10);
        Assert.True(loaded);
        Assert.True(SceneObject.Find("/pier") != null);

        // Without its file the bundle can't open. The callback has to come all the same, or a
        // caller would wait forever; the failure shows in the log.
        File.Delete(stage.House.BuiltIn + "art");
        loaded = false;
        AssetLoader.LoadLevelAsync("art", "", true, () => loaded = true);
        stage.Step(10);
        Assert.True(loaded); // there is no host that it could still come from
        Assert.Contains(stage.Log.Lines, line => line.Level == LogLevel.Error && line.Text.StartsWith("art: "));
    }

    [Theory]
    [InlineData("update.json")]
    [InlineData("k3")] // stored encrypted
    public void The_channels_settings_are_read_once_and_a_failure_can_be_repeated(string file)
        {
            AssetBundleManager.UPDATE_CONFIG = file;
            // An array is no table of settings, and for the encrypted case it isn't cipher text
            // either, so the first load fails both times.
            stage.House.Folder.Write("package/AssetBundles/Android/" + file, "[1, 2]");
            List<string> calls = [];
            LoadChannelCfg.LoadConfig(_ => calls.Add("first"));
        // LoadConfig has created channelCfg by the time it returns, so the flag can be set before
        // the first wait.
        LoadChannelCfg.channelCfg!.isGarbleUpdateJson = file != "update.json";
        stage.Until(() => LoadChannelCfg.channelCfg.loadState == LoadState.LOADFAILED);
        // A failure calls nobody. The first callback stays registered and is answered, ahead of
        // the others, when a later load succeeds.
        Assert.Empty(calls);

        const string json = """{"worker":3,"half":3.5,"name":"渠道","map":{"list":[1,"two"]}}""";
        // The key is the passphrase's digest as 32 hex digits, the vector the middle 16 digits of
        // the file name's digest. Encrypted settings are UTF-16, plain ones UTF-8.
        string key = AlgorithmUtils.HashUtf8MD5(BuildSettings.UpdatePassphrase);
        File.WriteAllBytes(stage.House.BuiltIn + file, file == "update.json" ? Encoding.UTF8.GetBytes(json)
            : Aes.Encryptor(Encoding.Unicode.GetBytes(json), key, AlgorithmUtils.HashUtf8MD5(file)[8..24]));
        LoadChannelCfg.LoadConfig(_ => calls.Add("second"));
        LoadChannelCfg.LoadConfig(_ => calls.Add("third"));
        stage.Until(() => calls.Count == 3);
        // Once the settings are loaded the callback runs inside the call: no step comes before the
        // comparison.
        LoadChannelCfg.LoadConfig(channel => calls.Add(channel.TryGetValue("name", out string? name) ? name! : ""));
        Assert.Equal(["first", "second", "third", "渠道"], calls);

        // 3.5 is no whole number and gives 0 like a missing key, but it leaves a line in the log.
        Assert.Equal([3, 0, 0], new[] { "worker", "half", "none" }.Select(LoadChannelCfg.TryGetResKeyInt));
        Assert.Contains(stage.Log.Lines, line => line.Text.StartsWith("将 half 属性转换为 Int64 类型失败"));
        Assert.True(LoadChannelCfg.channelCfg.TryGetValue("map", out Dictionary<string, object?>? map));
        Assert.True(LoadChannelCfg.channelCfg.TryGetValue(map, "list", out List<object?>? list));
        Assert.Equal([1L, "two"], list!);
        Assert.DoesNotContain(stage.Log.Lines, line => line.Text.Contains("\"worker\""));
    }

    [Fact]
    public void The_tap_code_tells_the_managers_state()
    {
        stage.Start();
        // Holding art back keeps it loading while the taps ask for the state.
        stage.Hold("art");
        AssetLoader.LoadAssetAsync("hero", "", null);
        stage.Step();

        // Thirds of the screen; a wrong tap doesn't matter, a pause does.
        void Tap(int column, float pause)
        {
            // Columns count from 1 and a tap hits the middle of its third: column 1 at 1/6 of the
            // width, column 3 at 5/6.
            Vector2 at = new((column - 0.5f) * Screen.Width / 3, 100);
            Input.Post(InputEvent.Press(at));
            Input.Post(InputEvent.Release(at));
            stage.Step(1, pause);
        }
        bool Told() => stage.Log.Lines.Any(line => line.Text.Contains("\nla:-hero,rc:1,IsResValid:True\nla:-art,rc:1,IsResValid:True\n"));
        int[] code = BuildSettings.DebugTaps;
        foreach (int column in code[..^1]) Tap(column, 0.1f);
        // All columns are right, but the step of 1.5 seconds at the last tap spoils the code.
        Tap(code[^1], 1.5f);
        stage.Step();
        Assert.False(Told());

        // A wrong tap goes before each right one, 2 before 1 and 1 before 3. At 0.4 seconds a tap
        // the code still counts.
        foreach (int column in code.SelectMany(column => new[] { column % 3 + 1, column })) Tap(column, 0.4f);
        stage.Step();
        Assert.True(Told());
        Assert.Contains(stage.Log.Lines, line => line.Text == "Loading-art,IsResValid:True,:rc:1,IsIdle:False");
    }
}
