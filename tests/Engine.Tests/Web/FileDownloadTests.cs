/*
 * Downloads 100,000 bytes from a LocalServer and checks what lies on the disk after cuts, foreign
 * pieces, errors and silence. A test sets how the server behaves, calls Fetch, which sends and
 * waits, and then looks at Target. xUnit makes a new instance for each case, so server and folder
 * are fresh; TransferPace is static and outlives them, so Dispose puts its values back.
 */
using System.Diagnostics;
using System.Text;
using Engine;

public sealed class FileDownloadTests : IDisposable
{
    readonly LocalServer server = new();
    readonly string folder = Directory.CreateTempSubdirectory("downloads").FullName;
    readonly byte[] content = [.. Enumerable.Range(0, 100_000).Select(i => (byte)(i * i >> 5))];
    readonly (int, int) pace = (TransferPace.Window, TransferPace.Least);

    public FileDownloadTests() => server.Files["a.bin"] = content;

    public void Dispose()
    {
        (TransferPace.Window, TransferPace.Least) = pace;
        server.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    string Target => Path.Combine(folder, "new", "a.bin");

    /// <summary>
    /// Returns when the download is done, well or badly, so callers must look at Error. With
    /// tested, only a stream of the right length that begins with content[0], which is 0, is
    /// accepted.
    /// </summary>
    FileDownload Fetch(bool tested = true)
    {
        FileDownload download = new(server.Url("a.bin"), Target);
        if (tested) download.Test = stream => stream.Length == content.Length && stream.ReadByte() == content[0];
        download.Send();
        for (Stopwatch watch = Stopwatch.StartNew(); !download.Done; Thread.Sleep(1))
            Assert.True(watch.Elapsed.TotalSeconds < 20, "the download does not end");
        return download;
    }

    [Theory]
    [InlineData(true, true, 59_999)] // goes on, from the last byte that is there
    [InlineData(true, false, 59_999)] // the server sends all of it again
    [InlineData(false, true, null)] // nobody could tell whether the halves belong together
    public void An_interrupted_download_goes_on(bool tested, bool ranges, int? from)
    {
        // Bytes 0 to 59,999 arrive. The second request asks for byte 59,999 once more, so 40,001
        // bytes follow with status 206, or all 100,000 with status 200 when Ranges is off.
        server.CutAfter = 60_000;
        Assert.NotNull(Fetch(tested).Error);
        Assert.False(File.Exists(Target));

        (server.CutAfter, server.Ranges) = (int.MaxValue, ranges);
        FileDownload second = Fetch(tested);
        Assert.Equal((null, 1f, content.Length), (second.Error, second.Progress, second.Bytes));
        Assert.Equal(content, File.ReadAllBytes(Target));
        Assert.Equal(from is null ? null : $"bytes={from}-", server.Requests.Last().Header("Range"));
        Assert.Single(Directory.GetFiles(Path.GetDirectoryName(Target)!));
    }

    /// <summary>What an older version left beside must not keep the new one away for good.</summary>
    [Theory]
    [InlineData(50_000)]
    [InlineData(100_000)]
    [InlineData(200_000)]
    public void Pieces_of_another_file_are_given_up(int length)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Target)!);
        File.WriteAllBytes(Target + ".part", Enumerable.Repeat((byte)7, length).ToArray());
        // The first attempt may fail over the foreign piece, but must leave the way free for the
        // second. A range that starts behind the end of the file, as 200,000 bytes can lead to,
        // gets status 416.
        if (Fetch().Error is not null) Assert.Null(Fetch().Error);
        Assert.Equal(content, File.ReadAllBytes(Target));
    }

    [Fact]
    public void A_server_that_answers_with_an_error_or_falls_silent_changes_nothing()
    {
        WholeFile.Write(Target, "old");
        server.Files.Clear();
        Assert.Contains("404", Fetch().Error);

        (TransferPace.Window, TransferPace.Least) = (300, 1000);
        foreach (string beginning in (string[])["", "HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nab"])
        {
            // Sends nothing, or a head with 2 of its 9 body bytes, and then holds the connection
            // open for 5 s or until the server is disposed.
            server.Answer = async (_, to) =>
            {
                await to.WriteAsync(Encoding.UTF8.GetBytes(beginning));
                await Task.Delay(5000);
            };
            Assert.Contains("silent", Fetch().Error);
        }
        Assert.Equal("old", File.ReadAllText(Target));
    }
}
