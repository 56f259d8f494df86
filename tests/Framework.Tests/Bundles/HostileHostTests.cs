/*
 * Puts the download path in front of hosts that misbehave and checks that a request still ends in
 * an answer or a clear error. A BundleStage publishes bundles on one or two LocalServers; a case
 * deletes the built-in copy to force a download, starts online, changes what a host sends, and
 * steps until the answer arrives. The order matters: hosts turn bad only after StartOnline, so
 * that the start-up itself succeeds, except where the start-up is what is examined.
 */
using System.IO.Hashing;
using System.Text;
using Engine;
using Ostra.Base;

namespace Framework.Tests;

/// <summary>Hosts that are slow, lie, never end, or are in the middle of an update.</summary>
public sealed class HostileHostTests : IDisposable
{
    readonly LocalServer server = new(), other = new();
    readonly BundleStage stage = new(BundleStage.Parts("ui", "art"));
    /// <summary>
    /// The limits are static, so they are remembered here and put back in Dispose for whichever
    /// test comes next.
    /// </summary>
    readonly (int, int) pace = (TransferPace.Window, TransferPace.Least);
    int answers;

    public void Dispose()
    {
        (TransferPace.Window, TransferPace.Least) = pace;
        stage.Dispose();
        server.Dispose();
        other.Dispose();
    }

    int Asked(string path) => server.Requests.Concat(other.Requests).Count(request => request.Path == path);
    void Ask(string bundle) => AssetLoader.LoadAssetAsync(bundle, "", _ => answers++);

    static async System.Threading.Tasks.Task Endless(Stream to, byte[] piece, int pause)
    {
        // The promised length is beyond the range of an int, and the loop has no end of its own:
        // it stops when writing fails because the client has hung up.
        await to.WriteAsync("HTTP/1.1 200 Test\r\nContent-Length: 9000000000\r\nConnection: close\r\n\r\n"u8.ToArray());
        while (true)
        {
            await to.WriteAsync(piece);
            if (pause > 0) await System.Threading.Tasks.Task.Delay(pause);
        }
    }

    [Fact]
    public void A_wrong_list_holds_the_start_up_only_until_the_right_one_is_there()
    {
        stage.Publish(server);
        byte[] list = server.Files["files.txt"];
        // The list holds the checksum as decimal text. With 7 in its place, neither the built-in
        // manifest nor the same file from the server matches.
        server.Files["files2.txt"] = Encoding.UTF8.GetBytes(
            Encoding.UTF8.GetString(list).Replace(Crc32.HashToUInt32(File.ReadAllBytes(stage.House.BuiltIn + "Android")).ToString(), "7"));
        stage.House.Run(AssetBundleManager.Initialize("Android"), 0.1);
        Assert.False(AssetBundleManager.HasManifest);
        server.Files["files2.txt"] = list;
        stage.House.Run(AssetBundleManager.Initialize("Android"));
        Assert.True(AssetBundleManager.HasManifest);
    }

    // A host that drips keeps a worker, one that never ends fills the disk.
    [Theory]
    [InlineData(1, 20)] // the second host is asked first: the missing file counts as a failure
    [InlineData(100_000, 0)]
    public void Whoever_drips_or_never_ends_gives_way_to_the_next_host(int piece, int pause)
    {
        (TransferPace.Window, TransferPace.Least) = (300, 1000);
        stage.Publish(server, other);
        File.Delete(stage.House.BuiltIn + "ui");
        stage.StartOnline();
        other.Answer = (_, to) => Endless(to, new byte[piece], pause);
        Ask("ui");
        stage.Until(() => answers == 1);
        Assert.InRange(Asked("ui"), 2, 3); // what the first one sent may have to be thrown away
    }

    [Fact]
    public void Scripts_without_end_are_not_taken_into_memory()
    {
        stage.Publish(server, other);
        File.Delete(stage.House.BuiltIn + "luascript.zip");
        stage.StartOnline();
        other.Answer = (_, to) => Endless(to, new byte[100_000], 0);
        Ask("luascript");
        stage.Until(() => answers == 1, 0.1);
        // The announced length alone is enough to refuse the file, and the answer then comes from
        // the other host.
        Assert.Contains(stage.Log.Lines, line => line.Text.Contains("9000000000 bytes are more than"));
    }

    [Theory]
    [InlineData("ui")]
    [InlineData("luascript")]
    public void What_arrives_whole_but_does_not_open_is_asked_for_less_and_less(string bundle)
    {
        stage.Publish(server);
        string file = AssetBundleManager.GetEncryAssetBundleName(bundle);
        File.Delete(stage.House.BuiltIn + file);
        byte[] good = server.Files[file], bad = Encoding.UTF8.GetBytes(new string('x', 4000));
        stage.StartOnline();
        string[] entry = AssetBundleManager.hashRemote!.Entry(file)!;
        // Size and checksum are made to fit the bad bytes, so the download passes those tests and
        // fails only when it is opened.
        AssetBundleManager.hashRemote.Update(file, [entry[0], entry[1], "4000", $"{Crc32.HashToUInt32(bad)}", entry[4]]);
        server.Files[file] = bad;
        Ask(bundle);
        float later = Clock.RealTime + 60;
        stage.Until(() => Clock.RealTime > later, 0.1);
        // Within sixty seconds of Clock.RealTime there must be at least one retry, but the growing
        // gaps keep the requests to six at most.
        Assert.InRange(Asked(file), 2, 6);

        server.Files[file] = good;
        AssetBundleManager.hashRemote.Update(file, entry);
        // The first request is still waiting and is answered without being made again.
        stage.Until(() => answers == 1, 0.1);
    }

    [Fact]
    public void A_file_that_cannot_be_written_ends_its_transfer()
    {
        stage.Publish(server);
        File.Delete(stage.House.BuiltIn + "ui");
        stage.StartOnline();
        List<int> codes = [];
        BgDownloadMgr.OnDownloadTaskError += (_, _, code, _) => codes.Add(code);
        BgDownloadMgr.DownloadData download = BgDownloadMgr.Instance.RequestObj("ui", true)!;
        // RequestObj has already opened the stream, so closing it before Start makes the first
        // write fail.
        download.DataFs!.Dispose(); // as a full disk does
        download.Start();
        stage.Until(() => codes.Count > 0);
        Assert.Equal([BgDownloadMgr.DiskError], codes);
    }
}
