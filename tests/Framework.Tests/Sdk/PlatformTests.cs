using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using Engine;
using Zorvo;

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
        Assert.Equal((false, true, true),
            (config.TryGetBool("zero", true), config.TryGetBool("yes", false), config.TryGetBool("missing", true)));
        Assert.Equal(("", "0", "x"), (config.TryGetString("none", "x"), config.TryGetString("zero", "x"), config.TryGetString("missing", "x")));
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
        Assert.Null(chosen.AttributionConfig);
        chosen.attributionChannelAsset = DataAsset.Create<AttributionChannelAsset>();
        chosen.attributionChannelAsset.attributionCfg.channelCfgLst.AddRange([new(), new() { appToken = "token" }]);
        chosen.channelTag = channel;
        Assert.Equal(token, chosen.AttributionConfig?.appToken);
        Assert.Equal([.. (string[])["Attribution can not find config asset"], .. complaint == null ? [] : (string[])[complaint]],
            log.Lines.Select(line => line.Text));
    }

    [DllImport("libc")]
    static extern nint write(int descriptor, byte[] bytes, nint count);

    [Fact]
    public void Native_output_is_heard_but_not_the_programs_own()
    {
        if (OperatingSystem.IsWindows()) return;
        ConcurrentQueue<string> heard = [];
        LogcatManager logcat = new() { logMessageReceivedThreaded = heard.Enqueue };
        Assert.True(logcat.isEnable);
        logcat.Start();
        try
        {
            Say("a driver's word\n");
            Assert.True(SpinWait.SpinUntil(() => heard.Any(line => line.EndsWith("a driver's word")), 5000));
            Assert.Contains($" {Environment.ProcessId} ", heard.First(line => line.EndsWith("a driver's word")));
            logcat.AddPattern("ow");
            logcat.AddPattern("owl");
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
        logcat.ClearPattern();
        Say("after the end\n");
        Thread.Sleep(50);
        Assert.DoesNotContain(heard, line => line.EndsWith("after the end"));

        static void Say(string text) => write(2, System.Text.Encoding.UTF8.GetBytes(text), text.Length);
    }
}
