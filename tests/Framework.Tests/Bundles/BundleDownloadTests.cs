/*
 * Tests bundle downloads against two local servers, from the request to the file in the cache. Add
 * makes up content and enters it in the list of wanted bundles, and on a server if one is given;
 * Fetch asks for it, and Until waits while errors and finished names collect in bundles. What an
 * earlier download left behind is continued from its last byte, and a bundle enters the cached
 * list only when its content is right. The requests that the servers recorded show which bytes
 * were asked for.
 */
using Ostra.Base;
using static Framework.Tests.BundleDownloads;

namespace Framework.Tests;

public sealed class BundleDownloadTests : IDisposable
{
    readonly LocalServer server = new(), other = new();
    readonly BundleDownloads bundles;

    public BundleDownloadTests() => bundles = new(server.Url(""), other.Url(""));

    public void Dispose()
    {
        // The downloads end before the servers that they talk to.
        bundles.Dispose();
        server.Dispose();
        other.Dispose();
    }

    [Fact]
    public void A_bundle_goes_on_where_the_last_run_stopped()
    {
        byte[] crate = Add("demo/crate", 5_000_000, server);
        server.CutAfter = 3_000_000;
        // Without retries the broken transfer stays broken, and the part on disk can be measured.
        bundles.Retries = 0;
        Fetch("demo/crate");
        bundles.Until(() => bundles.Errors.Count == 1);
        Assert.Equal(3_000_000, new FileInfo(bundles.PathOf("demo/crate")).Length);

        Restart();
        server.CutAfter = int.MaxValue;
        Fetch("demo/crate");
        bundles.Until(() => bundles.Finished.Count == 1);

        // 3,000,000 bytes are there, numbered 0 to 2,999,999, and the request starts at the last
        // of them, not after it. So one byte is fetched twice.
        Assert.Equal(["bytes=0-", "bytes=2999999-"], server.Requests.Select(request => request.Header("Range")));
        Assert.Equal(crate, File.ReadAllBytes(bundles.PathOf("demo/crate")));
        Assert.Equal(Wanted.Entry("demo/crate"), Cached.Entry("demo/crate"));
    }

    [Fact]
    public void Another_server_takes_over_in_the_middle()
    {
        byte[] crate = Add("crate", 5_000_000, server);
        other.Files["crate"] = crate;
        server.CutAfter = 3_000_000;
        Fetch("crate");
        bundles.Until(() => bundles.Errors.Count == 1);
        // With the first server gone, the rest can come only from the other one, which must be
        // asked for the missing part and not for the whole.
        server.Dispose();
        bundles.Until(() => bundles.Finished.Count == 1);

        Assert.Equal("bytes=2999999-", Assert.Single(other.Requests).Header("Range"));
        Assert.Equal(crate, File.ReadAllBytes(bundles.PathOf("crate")));
    }

    // What lies in the cache before, what the server does wrong at first, and the error that leads to a second, whole download.
    [Theory]
    [InlineData("nothing", "a changed byte", -11)]
    [InlineData("nothing", "a byte less", -11)]
    [InlineData("a half", "no ranges", -11)]
    [InlineData("a half of something else", "nothing", -11)]
    [InlineData("more than all", "nothing", -7)]
    public void What_is_damaged_is_thrown_away_and_fetched_again(string before, string wrong, int code)
    {
        byte[] crate = Add("crate", 1_000_000, server);
        // A half makes the download start at byte 499,999. The 1,000,002 bytes make it start at
        // 1,000,001, past the end of the real file, which the server refuses: hence -7 and not the
        // -11 of wrong content.
        if (before != "nothing")
            bundles.Leave("crate", before switch
            {
                "a half" => crate[..500_000],
                "a half of something else" => new byte[500_000],
                _ => new byte[1_000_002],
            });
        server.Ranges = wrong != "no ranges";
        // The complement of a byte always differs from it, so the length is right and the content
        // is surely wrong.
        if (wrong == "a changed byte") server.Files["crate"] = [.. crate[..^1], (byte)~crate[^1]];
        if (wrong == "a byte less") server.Files["crate"] = crate[..^1];
        bundles.Retries = 0;
        Fetch("crate");
        bundles.Until(() => bundles.Errors.Count == 1);
        Assert.Equal(code, bundles.Errors[0].Code);
        // Neither the file nor an entry may remain, or the next Fetch would build on damaged data
        // instead of asking from byte 0.
        Assert.False(File.Exists(bundles.PathOf("crate")));
        Assert.Empty(Cached.Names());

        server.Files["crate"] = crate;
        Fetch("crate");
        bundles.Until(() => bundles.Finished.Count == 1);
        Assert.Equal("bytes=0-", server.Requests.Last().Header("Range"));
        Assert.Equal(crate, File.ReadAllBytes(bundles.PathOf("crate")));
    }

    [Fact]
    public void A_download_started_by_the_error_handler_keeps_its_file()
    {
        byte[] crate = other.Files["crate"] = Add("crate", 1_000_000, server);
        // Two bytes too many, so the first request starts beyond the end and fails.
        bundles.Leave("crate", new byte[1_000_002]);

        Fetch("crate"); // 416, then again from inside the handler
        bundles.Until(() => bundles.Finished.Count == 1);

        Assert.EndsWith("416", Assert.Single(bundles.Errors).Text);
        Assert.Equal(crate, File.ReadAllBytes(bundles.PathOf("crate")));
        // 0 means that no task is left under this name, neither the failed one nor its successor.
        Assert.Equal(0u, BgDownloadMgr.Instance.GetTask("crate"));
    }

    [Fact]
    public void A_whole_file_asks_for_its_last_byte_only()
    {
        bundles.Leave("crate", Add("crate", 1000, server));
        Fetch("crate");
        bundles.Until(() => bundles.Finished.Count == 1);
        // Starting at the last byte keeps the range valid even for a complete file; one that
        // started at 1000 would be answered with 416.
        Assert.Equal("bytes=999-", Assert.Single(server.Requests).Header("Range"));
    }

    [Fact]
    public void A_cancelled_bundle_can_be_asked_for_at_once_while_the_old_transfer_still_runs()
    {
        // Large enough that the transfer is still running when it is cancelled.
        byte[] crate = Add("crate", 20_000_000, server);
        Fetch("crate");
        bundles.Until(() => server.Requests.Count == 1);

        BgDownloadMgr.Instance.CancleTask("crate");
        // Read without waiting, so the cancelling must report its error before it returns.
        Assert.Equal((-121, "检测超时，主动取消任务"), (bundles.Errors[0].Code, bundles.Errors[0].Text));
        Fetch("crate");
        bundles.Until(() => bundles.Finished.Count == 1);

        // The old transfer ends without an error of its own and without touching the file of the
        // new one.
        Assert.Single(bundles.Errors);
        Assert.Equal(crate, File.ReadAllBytes(bundles.PathOf("crate")));
    }

    [Theory]
    [InlineData("../../outside")]
    [InlineData("/tmp/outside")]
    [InlineData("a/../../b")]
    [InlineData("")]
    [InlineData("unknown")]
    public void Refuses_names_that_leave_the_cache_or_are_not_in_the_list(string name)
    {
        // Listed and on the server, so these names can be refused only for their form; unknown is
        // left out of the list and refused for that.
        if (name != "unknown") Add(name, 10, server);
        Fetch(name);
        Assert.Equal([name], bundles.Refused);
        // Searches the whole test folder, not just the cache, because some of the names point
        // above it.
        Assert.Empty(Directory.GetFiles(bundles.Folder.Path, "*", SearchOption.AllDirectories));
    }

    [Fact]
    public void Plain_http_changes_the_scheme_alone()
    {
        BgDownloadMgr.useHttp = true;
        try
        {
            byte[] crate = Add("crate", 10, server);
            server.Files["?from=https://x/crate"] = crate;
            // The address holds https twice. The server knows the file by a name with the second
            // one intact, so only the scheme in front may change.
            AssetBundleManager.resource_urls![0] = $"https://127.0.0.1:{server.Port}/?from=https://x/";
            Fetch("crate");
            bundles.Until(() => bundles.Finished.Count == 1);
        }
        finally
        {
            BgDownloadMgr.useHttp = false;
        }
    }

    [Fact]
    public void The_check_of_the_cache_takes_what_is_whole_keeps_parts_and_deletes_the_rest()
    {
        // changed and running have the right length and the wrong content, while longer has one
        // byte too many. Only whole matches its entry.
        foreach ((string name, Func<byte[], byte[]> content) in new (string, Func<byte[], byte[]>)[]
        {
            ("whole", data => data), ("part", data => data[..600]), ("changed", data => [.. data[1..], 0]),
            ("longer", data => [.. data, 0]), ("running", data => [.. data[1..], 0]),
        })
        {
            bundles.Leave(name, content(Add(name, 1000)));
        }
        BgDownloadMgr.Instance.RequestObj("running", forceRemote: true); // begun, and not started yet

        using LogCapture log = new();
        BgDownloadFileMgr.CheckSum();
        // The check reports through the log, so the test waits for its line. The two deleted are
        // changed and longer; running has the same damage but is spared because of its task.
        bundles.Until(() => log.Lines.Any(line => line.Text.StartsWith("ThreadCheckSum Del:2")));

        Assert.Equal(["whole"], Cached.Names());
        Assert.Equal(["part", "running", "whole"], Wanted.Names().Where(name => File.Exists(bundles.PathOf(name))).Order());
        // The entry must also be on disk, where the next run can find it.
        Assert.Contains("whole", File.ReadAllText(bundles.Folder["persistent/NewCaching/ncfiles.txt"]));
    }
}
