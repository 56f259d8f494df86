/*
 * Checks how the program learns its channel and settings, and how lines written by native
 * libraries reach the log. Configuration comes from a game_config.json that a test puts into the
 * built-in content; the attribution and crash components look up their channel in assets built on
 * the spot. GameConfig.instance, Device.Profile, the stored consent and CrashReporter are shared
 * by the whole process, so the tests that use them clear or restore them.
 */
using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using Engine;
using Zorvo;
using Zorvo.Desktop;

namespace Framework.Tests;

/// <summary>Which channel this program is for, and what libraries write.</summary>
public class PlatformTests
{
    [Fact]
    public void The_programs_configuration_is_read_by_key()
    {
        using BuiltInContent content = new(("game_config.json", """{"zero":0,"yes":"TRUE","none":null,"word":"maybe"}"""));
        using World world = new();
        GameConfig config = new();
        // The number 0 is false even against a default of true, and "TRUE" counts in capitals. The
        // default serves for a missing key alone.
        Assert.Equal((false, true, true),
            (config.TryGetBool("zero", true), config.TryGetBool("yes", false), config.TryGetBool("missing", true)));
        // A key that is there with null gives an empty text, not the default.
        Assert.Equal(("", "0", "x"), (config.TryGetString("none", "x"), config.TryGetString("zero", "x"), config.TryGetString("missing", "x")));
        // A word that is no truth value throws, so a typing error isn't hidden by the default.
        Assert.Throws<FormatException>(() => config.TryGetBool("word", true));
    }

    [Theory]
    [InlineData(1, "token", null)]
    [InlineData(-1, null, "AttributionCfg channelTag 配置错误:-1")]
    [InlineData(2, null, "AttributionCfg channelTag 配置错误:2")]
    public void A_channel_finds_its_settings(int channel, string? token, string? complaint)
    {
        using World world = new();
        using LogCapture log = new();
        AttributionCfgBehaviour chosen = new SceneObject().Add<AttributionCfgBehaviour>();
        // Without an asset the answer is null and one line is logged, the first of those expected
        // below.
        Assert.Null(chosen.AttributionConfig);
        chosen.attributionChannelAsset = DataAsset.Create<AttributionChannelAsset>();
        // The tag is a place in this list: 1 finds the second entry, while -1 and 2 lie just
        // outside and are complained of.
        chosen.attributionChannelAsset.attributionCfg.channelCfgLst.AddRange([new(), new() { appToken = "token" }]);
        chosen.channelTag = channel;
        Assert.Equal(token, chosen.AttributionConfig?.appToken);
        Assert.Equal([.. (string[])["Attribution can not find config asset"], .. complaint == null ? [] : (string[])[complaint]],
            log.Own.Select(line => line.Text));
    }

    /// <summary>
    /// A channel in debug mode takes debugAppID. Where the entry is for another platform, is
    /// missing, or no channel is set, the reporter still starts, under one common id, and an error
    /// tells why.
    /// </summary>
    [Theory]
    [InlineData("""{"CHANNEL_TAG":"shop"}""", "own")]
    [InlineData("""{"CHANNEL_TAG":"shop","ENABLE_ZORVO_DEBUG_MODE":true}""", "trial")]
    [InlineData("""{"CHANNEL_TAG":"fruit"}""", "a4f60c2b8d", "选择的渠道:fruit与当前平台不一致:Android")]
    [InlineData("""{"CHANNEL_TAG":"market"}""", "a4f60c2b8d", "CrashReportCfg channelTag 配置错误:market")]
    [InlineData("{}", "a4f60c2b8d", "未配置 CHANNEL_TAG，使用:com.ostra.game")]
    public void The_crash_reporter_starts_under_the_channels_number(string config, string id, string? complaint = null)
    {
        using BuiltInContent content = new(("game_config.json", config));
        using World world = new();
        _ = ZorvoSDK.Instance; // complains of this program
        using LogCapture log = new();
        // The instance is kept once made; clearing it lets this test's configuration be read, and
        // clearing it again below keeps it from later tests.
        GameConfig.instance = null;
        // With 0 stored the player has not agreed, and the starter waits through the steps below.
        // Deleting the key lets it go on at the next step.
        Preferences.SetInt(ZorvoSDK_Android.ConsentKey, 0);
        CrashReportInitializerEx starter = new SceneObject().Add<CrashReportInitializerEx>();
        starter.crashReportChannelAsset = DataAsset.Create<CrashReportChannelAsset>();
        starter.crashReportChannelAsset.crashReportCfg.channelCfgLst.AddRange(
        [
            new() { channelTag = "fruit", platform = 8, appID = "other" },
            new() { channelTag = "shop", platform = 11, appID = "own", debugAppID = "trial" },
        ]);
        for (int i = 0; i < 3; i++) world.Step(0.1);
        Assert.DoesNotContain(log.Lines, line => line.Text.Contains("初始化crashReport")); // the player hasn't agreed yet
        Preferences.Delete(ZorvoSDK_Android.ConsentKey);
        world.Step(0.1);
        GameConfig.instance = null;
        CrashReporter.End(); // the next tests' errors are no crashes
        Assert.Equal(id, CrashReporter.App);
        if (complaint == null) Assert.DoesNotContain(log.Lines, line => line.Level == LogLevel.Error);
        else Assert.Contains((LogLevel.Error, complaint), log.Lines);
    }

    [Fact]
    public void A_package_may_name_its_channel()
    {
        DeviceProfile before = Device.Profile;
        // A package without the property gives null, not an empty text.
        Assert.Null(PackageChannelReader.getChannel());
        Device.Profile = new() { AppProperties = new() { ["CHANNEL"] = System.Text.Json.JsonSerializer.SerializeToElement("shop") } };
        Assert.Equal("shop", PackageChannelReader.getChannel());
        Device.Profile = before;
    }

    /// <summary>
    /// Writes to a descriptor directly, past .NET's Console, as a native library would.
    /// </summary>
    [DllImport("libc")]
    static extern nint write(int descriptor, byte[] bytes, nint count);

    [Fact]
    public void Native_output_is_heard_but_not_the_programs_own()
    {
        // There is no libc to call on Windows.
        if (OperatingSystem.IsWindows()) return;
        // Lines are delivered from another thread while the test reads them, hence the concurrent
        // queue.
        ConcurrentQueue<string> heard = [];
        LogcatManager logcat = new() { logMessageReceivedThreaded = heard.Enqueue };
        Assert.True(logcat.isEnable);
        logcat.Start();
        try
        {
            // No pattern is set yet, so any native line is let through, with the process id in it.
            Say("a driver's word\n");
            Assert.True(SpinWait.SpinUntil(() => heard.Any(line => line.EndsWith("a driver's word")), 5000));
            Assert.Contains($" {Environment.ProcessId} ", heard.First(line => line.EndsWith("a driver's word")));
            logcat.AddPattern("ow");
            // "an owl" fits both patterns and must still be heard just once.
            logcat.AddPattern("owl");
            // This line fits the patterns too, so its absence is due to its origin and not to the
            // filter.
            Console.Error.WriteLine("an owl of our own");
            Say("nothing\nan owl\n");
            Assert.True(SpinWait.SpinUntil(() => heard.Any(line => line.EndsWith("owl")), 5000));
            Assert.Single(heard, line => line.EndsWith("owl"));
            Assert.DoesNotContain(heard, line => line.EndsWith("nothing") || line.EndsWith("of our own"));
        }
        finally
        {
            logcat.Destroy();
        }
        // Without patterns nothing could hold the next line back except that listening has ended.
        logcat.ClearPattern();
        Say("after the end\n");
        // A wrongly delivered line would come late, from another thread, so it gets a moment to
        // show up.
        Thread.Sleep(50);
        Assert.DoesNotContain(heard, line => line.EndsWith("after the end"));

        // Descriptor 2 is standard error. The count is in bytes and equals the text's length
        // because the texts here are plain ASCII.
        static void Say(string text) => write(2, System.Text.Encoding.UTF8.GetBytes(text), text.Length);
    }
}
