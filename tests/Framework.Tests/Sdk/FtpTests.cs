/*
 * Checks FtpWeb against a real pyftpdlib process and against FtpServer, whose Sends, Ends, Refuses
 * and Pause shape its replies. Results are read from return values, the files in two temporary
 * folders, the commands that the server noted and the captured log. FtpConnection.Patience and
 * FtpWeb.LongestFile are static: a test that lowers one keeps the old value and puts it back.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

namespace Framework.Tests;

public sealed class FtpTests : IDisposable
{
    readonly TempFolder here = new(), there = new();
    readonly LogCapture log = new();

    public void Dispose()
    {
        log.Dispose();
        here.Dispose();
        there.Dispose();
    }

    [PythonFact("pyftpdlib")]
    public void Files_go_to_a_real_server_and_back()
    {
        int port = FreePort();
        using Process server = Process.Start(new ProcessStartInfo(PythonFactAttribute.Python,
            ["-m", "pyftpdlib", "-i", "127.0.0.1", "-p", $"{port}", "-w", "-d", there.Path, "-u", "ann", "-P", "secret"])
        {
            RedirectStandardError = true,
        })!;
        // Standard error is redirected, so somebody must read it: once the pipe is full the server
        // would block on its own log. The lines themselves don't matter.
        server.ErrorDataReceived += static (_, _) => { };
        server.BeginErrorReadLine();
        try
        {
            // The process needs a while until it listens; connecting is tried until it succeeds or
            // 20 seconds are over.
            Assert.True(SpinWait.SpinUntil(() => Answers(port), 20_000));
            FtpWeb ftp = new($"127.0.0.1:{port}", "", "ann", "secret");
            // An empty folder is an empty list, whereas null further down means that the listing
            // failed.
            Assert.Equal([], ftp.GetDirectoryList()!);
            Assert.False(ftp.DirectoryExist("存 档"));
            Assert.True(ftp.MakeDir("存 档"));
            Assert.True(ftp.DirectoryExist("存 档"));
            ftp.GotoDirectory("存 档", false);
            Assert.Equal([], ftp.GetFileList("")!);

            // In an address # begins a fragment, ? a query and % an escape, so this name arrives
            // whole only if it is escaped.
            const string Name = "a#1? 50%.txt";
            string content = new('é', 5000);
            Assert.True(ftp.Upload(here.Write(Name, content)));
            Assert.Equal(content, File.ReadAllText(there["存 档/" + Name]));
            // The letter é takes two bytes in UTF-8, so 5000 of them make 10,000.
            Assert.Equal(10_000, ftp.GetFileSize(Name));
            Assert.True(ftp.Upload("b.txt", "bytes"u8.ToArray()));
            Assert.Equal([Name], ftp.GetFileList("a*")!);

            // Removed first, so that the content read below can only come from the download.
            File.Delete(here[Name]);
            Assert.True(ftp.Download(here.Path, Name));
            Assert.Equal(content, File.ReadAllText(here[Name]));
            // The new name is relative to the current folder and leads up to the root, where the
            // file is looked for below.
            Assert.True(ftp.MovieFile("b.txt", "../c.txt"));
            Assert.True(ftp.Delete(Name));
            Assert.False(ftp.FileExist(Name));
            ftp.GotoDirectory("/", true);
            Assert.True(ftp.FileExist("c.txt"));
            ftp.GotoDirectory("missing", true);
            Assert.Null(ftp.GetFileList(""));
            ftp.GotoDirectory("/", true);
            // A file or folder that isn't there is an ordinary answer, so nothing has been logged
            // up to here, not even for the listing that gave null.
            Assert.DoesNotContain(log.Lines, line => line.Text.StartsWith("FtpWeb"));

            // From here on failures are logged: one line for the size of a missing file and one
            // for the refused password, which must not appear in it.
            Assert.Equal(0, ftp.GetFileSize("missing"));
            Assert.False(new FtpWeb($"127.0.0.1:{port}", "", "ann", "swordfish").Upload("d.txt", []));
            string[] errors = [.. log.Lines.Select(line => line.Text).Where(text => text.StartsWith("FtpWeb"))];
            Assert.Equal(2, errors.Length);
            Assert.DoesNotContain("swordfish", errors[1]);
        }
        finally
        {
            server.Kill();
        }
    }

    /// <summary>
    /// Unix lists may start with a total and name the folder itself as a dot, neither of which
    /// counts. Owners may hold spaces and dates may have a time, a year or the ISO form, so columns
    /// can't be counted blindly. In the second case "total 5" is a real folder and "directory" a
    /// plain file. The third is the DOS form, with DIR in place of a size.
    /// </summary>
    [Theory]
    [InlineData("total 8\r\ndrwxr-xr-x 2 ann  big players 4096 Jan  1 12:30 .\r\ndrwxr-xr-x   2 0 0 4096 Dec 31  2025 my maps\r\n", "my maps")]
    [InlineData("drwxr-xr-x 1 0 0 0 2026-01-01 12:30 total 5\n-rw-r--r-- 1 0 0 7 Jan 1 12:30 directory\n", "total 5")]
    [InlineData("01-31-26  12:30PM       <DIR>          my maps\r\n01-31-26  12:30PM   17 a.txt\r\n", "my maps")]
    [InlineData("", null)]
    public void Servers_write_their_folders_in_many_ways(string list, string? folder)
    {
        using FtpServer server = new() { Sends = list };
        FtpWeb ftp = new($"127.0.0.1:{server.Port}", "a", "ann", "secret");
        Assert.Equal(folder == null ? [] : [folder], ftp.GetDirectoryList()!);
        Assert.Contains("CWD a", server.Commands);
    }

    /// <summary>The caller waits, and that is the game.</summary>
    [Theory]
    [InlineData("220-welcome\r\n", 0)] // for ever
    [InlineData("2", 100)]
    public async System.Threading.Tasks.Task A_server_that_comes_to_no_end_is_left(string words, int pause)
    {
        TcpListener listener = new(IPAddress.Loopback, 0);
        listener.Start();
        int patience = FtpConnection.Patience;
        // Half a second, so that the test itself needn't wait long.
        FtpConnection.Patience = 500;
        try
        {
            System.Threading.Tasks.Task server = System.Threading.Tasks.Task.Run(async () =>
            {
                using TcpClient client = await listener.AcceptTcpClientAsync();
                try
                {
                    while (true)
                    {
                        // A reply that starts with "220-" goes on until a line with "220 ", which
                        // never comes. In the other case a single digit arrives every 100 ms
                        // without a line end: each read succeeds well within 500 ms, so a limit on
                        // single reads would never run out.
                        client.GetStream().Write(System.Text.Encoding.ASCII.GetBytes(words));
                        if (pause > 0) await System.Threading.Tasks.Task.Delay(pause);
                    }
                }
                catch (IOException) { } // the visitor has gone
            });
            FtpWeb ftp = new($"127.0.0.1:{((IPEndPoint)listener.LocalEndpoint).Port}", "", "ann", "secret");
            Assert.Null(ftp.GetFileList(""));
            // The server stops writing only when its stream fails, so its end shows that the
            // client really closed the connection.
            await server.WaitAsync(TimeSpan.FromSeconds(10));
        }
        finally
        {
            FtpConnection.Patience = patience;
            listener.Stop();
        }
    }

    [Fact]
    public void A_server_that_drips_is_left()
    {
        int patience = FtpConnection.Patience;
        FtpConnection.Patience = 500;
        using FtpServer server = new() { Sends = new('x', 3000), Pause = 10 };
        // Pauses of 10 are far below the patience of 500, so it is the whole transfer that has to
        // be timed. The lower bound shows that the server was given its time, the upper one that
        // the caller got away.
        Stopwatch time = Stopwatch.StartNew();
        Assert.False(new FtpWeb($"127.0.0.1:{server.Port}", "", "ann", "secret").Download(here.Path, "map.txt"));
        Assert.InRange(time.ElapsedMilliseconds, 400, 5000);
        FtpConnection.Patience = patience;
    }

    [Fact]
    public void A_file_without_end_is_no_success()
    {
        long longest = FtpWeb.LongestFile;
        FtpWeb.LongestFile = 1000;
        using FtpServer server = new() { Sends = new('x', 100_000) };
        Assert.False(new FtpWeb($"127.0.0.1:{server.Port}", "", "ann", "secret").Download(here.Path, "map.txt"));
        FtpWeb.LongestFile = longest;
        // The transfer is given up past 1000 bytes, and what had arrived by then is not left lying
        // in the folder.
        Assert.Empty(Directory.GetFiles(here.Path));
    }

    [Fact]
    public void An_empty_folder_is_an_empty_list()
    {
        using FtpServer server = new() { Refuses = "NLST" };
        // A refusal of NLST counts as a folder without files here, so the answer is an empty list
        // and not null.
        Assert.Equal([], new FtpWeb($"127.0.0.1:{server.Port}", "", "ann", "secret").GetFileList("")!);
    }

    [Fact]
    public void A_download_that_breaks_off_leaves_the_old_file()
    {
        using FtpServer server = new() { Sends = "half", Ends = "426 the disk is broken" };
        // The data arrives, but the closing reply is 426, so the bytes alone must not be taken for
        // success.
        FtpWeb ftp = new($"127.0.0.1:{server.Port}", "", "ann", "secret");
        here.Write("map.txt", "old");
        Assert.False(ftp.Download(here.Path, "map.txt"));
        // The old file is alone in the folder: no half-written neighbour stays behind.
        Assert.Equal([here["map.txt"]], Directory.GetFiles(here.Path));
        Assert.Equal("old", File.ReadAllText(here["map.txt"]));
    }

    [Fact]
    public void Names_are_no_commands_and_lead_nowhere_else()
    {
        using FtpServer server = new();
        FtpWeb ftp = new($"127.0.0.1:{server.Port}", "", "ann", "secret");
        // A line break ends an FTP command, so this name, sent as it is, would make a second
        // command of its rest. It is refused before any DELE goes out.
        Assert.False(ftp.Delete("a\r\nDELE b"));
        Assert.False(ftp.ReName("a", "b\nDELE c"));
        Assert.DoesNotContain(server.Commands, command => command.Contains("DELE"));
        // From "inner" this name leads up into its parent, so the download must fail without
        // writing there.
        Assert.False(ftp.Download(here["inner"], "../a.txt"));
        Assert.False(File.Exists(here["a.txt"]));
    }

    /// <summary>
    /// Slashes around a name are dropped and one is put behind it; # becomes %23. From the root the
    /// earlier folder is forgotten, so "a" and then "b" gives "b/", and an empty name gives the
    /// root itself.
    /// </summary>
    [Theory]
    [InlineData("a", "b", false, "a/b/")]
    [InlineData("/a/", "/b#/", false, "a/b%23/")]
    [InlineData("a", "b", true, "b/")]
    [InlineData("a", "", true, "")]
    public void Folders_are_entered_one_from_another(string first, string next, bool fromRoot, string address)
    {
        FtpWeb ftp = new("host", first, "", "");
        ftp.GotoDirectory(next, fromRoot);
        Assert.Equal("ftp://host/" + address, ftp.ftpURI);
    }

    static int FreePort()
    {
        using TcpListener probe = new(IPAddress.Loopback, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }

    /// <summary>
    /// The constructor of TcpClient connects at once and throws if nobody listens, which here just
    /// means not yet.
    /// </summary>
    static bool Answers(int port)
    {
        try
        {
            using TcpClient client = new("127.0.0.1", port);
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }
}
