/*
 * Times the game's download manager against the curl program, for one large file and for many
 * small ones. Bundles makes the files and enters them in the list that the game reads, while Nginx
 * serves their folder. Files must be made and Url set before Compare runs, as both ways of
 * fetching build on them. Run returns true only if both comparisons reach their ratio.
 */
using System.Diagnostics;
using System.IO.Hashing;
using Engine;
using Ostra.Base;

/// <summary>Downloads the way the game does, beside curl from the same nginx.</summary>
static class DownloadBench
{
    const int LargeSize = 1_000_000_000, SmallSize = 20_000, SmallCount = 500;

    public static bool Run()
    {
        using Bundles bundles = new();
        using Nginx nginx = new(bundles.Served);
        // The port is known only once Nginx is constructed. As the last one declared, nginx is
        // also disposed first, while its folder still exists.
        bundles.Url = $"http://127.0.0.1:{nginx.Port}/";
        string large = bundles.Make("large", LargeSize);
        string[] small = Enumerable.Range(0, SmallCount).Select(i => bundles.Make($"small/{i}", SmallSize)).ToArray();
        // A single & runs the second comparison even when the first has failed, so both results
        // are printed.
        return Compare(bundles, "one file of 1 GB", [large], rounds: 5, leastRatio: 0.9)
            & Compare(bundles, "500 files of 20 KB", small, rounds: 30, leastRatio: 1);
    }

    static bool Compare(Bundles bundles, string what, string[] names, int rounds, double leastRatio)
    {
        double ours = double.MaxValue, curls = double.MaxValue, start = double.MaxValue;
        for (int i = 0; i < rounds; i++)
        {
            // The three are measured in turn and the best of each is kept, so a disturbance in one
            // round does not decide the result.
            curls = Math.Min(curls, bundles.Curl(names));
            start = Math.Min(start, Bundles.Run("--version"));
            ours = Math.Min(ours, bundles.Download(names));
        }
        curls -= start; // what a process takes to start is no part of a download
        // With curl at 0.52 s, its start at 0.01 s and the game at 0.55 s, this is 0.51 / 0.55 =
        // 0.93, enough for a leastRatio of 0.9.
        double ratio = curls / ours;
        double megabytes = bundles.Size(names) / 1e6;
        Console.WriteLine($"{what}: game {ours * 1000:0} ms ({megabytes / ours:0} MB/s), " +
            $"curl {curls * 1000:0} ms ({megabytes / curls:0} MB/s); {ratio:0.00} times curl's speed, at least {leastRatio:0.0} wanted");
        return ratio >= leastRatio;
    }
}

/// <summary>Files to serve, the list that names them, and the two ways to fetch them.</summary>
sealed class Bundles : IDisposable
{
    readonly string root = Directory.CreateTempSubdirectory("ostra-net-").FullName;
    readonly hashCheck files = new() { list = [] };
    readonly World world = new(followRealTime: true);

    public Bundles()
    {
        Directory.CreateDirectory(Served);
        // These settings are static, so two Bundles at once would overwrite each other's.
        ContentFolders.Current = ContentFolders.Below(root);
        AssetBundleManager.hashRemote = files;
        AssetBundleManager.hashCaching = new() { list = [] };
        // Throws, so that a failed file is not passed over while Download waits for its count to
        // reach zero.
        BgDownloadMgr.OnDownloadTaskError = (name, url, code, text) =>
            throw new InvalidOperationException($"{name} from {url}: {code} {text}");
    }

    public string Served => root + "/served";
    public string Url { get => AssetBundleManager.resource_url ?? ""; set => AssetBundleManager.resource_url = value; }
    /// <summary>
    /// Widened before summing, since three files of 1 GB would already exceed an int.
    /// </summary>
    public long Size(IEnumerable<string> names) => names.Sum(name => (long)files.GetSize(name));

    public string Make(string name, int size)
    {
        byte[] data = new byte[size];
        // Seeded with the size, so files of one size have the same content, in each run.
        new Random(size).NextBytes(data);
        Directory.CreateDirectory(Path.GetDirectoryName($"{Served}/{name}")!);
        File.WriteAllBytes($"{Served}/{name}", data);
        // The second value numbers the files in 32 hex digits, starting at 1 for an empty list.
        // Curl uses the entry as part of its output path.
        files.Update(name, ["1", (files.Names().Length + 1).ToString("x32"), $"{size}", $"{Crc32.HashToUInt32(data)}", "0"]);
        return name;
    }

    /// <summary>Seconds from the request to the last report, checksums included.</summary>
    public double Download(string[] names)
    {
        // Removes what an earlier round fetched, before the watch starts, so that each round
        // downloads in full.
        if (Directory.Exists(BgDownloadFileMgr.rootPath)) Directory.Delete(BgDownloadFileMgr.rootPath, true);
        int missing = names.Length;
        BgDownloadMgr.OnDownloadTaskFinish = _ => missing--;
        Stopwatch watch = Stopwatch.StartNew();
        foreach (string name in names) BgDownloadMgr.Instance.RequestObj(name, forceRemote: true)!.Start();
        // The world has to be stepped here for the downloads to be reported. The pause of a
        // millisecond bounds how finely the end is seen.
        while (missing > 0)
        {
            Thread.Sleep(1);
            world.Step(0.001);
        }
        return watch.Elapsed.TotalSeconds;
    }

    /// <summary>Seconds of the same with curl, five transfers at once, into the same places.</summary>
    public double Curl(string[] names)
    {
        string to = root + "/curl";
        if (Directory.Exists(to)) Directory.Delete(to, true);
        // Each file gets a pair of lines, its address and its output path.
        File.WriteAllLines(root + "/curl.conf",
            names.Select(name => $"url = {Url}{name}\noutput = {to}/{name}/{files[name]}/__data"));
        return Run("--config", root + "/curl.conf", "--fail", "--create-dirs", "--parallel", "--parallel-max", "5");
    }

    /// <summary>
    /// The time includes starting the process, which Compare takes off again by timing --version.
    /// An exit code other than 0 throws; with --fail, that covers HTTP errors too.
    /// </summary>
    public static double Run(params string[] arguments)
    {
        Stopwatch watch = Stopwatch.StartNew();
        ProcessStartInfo start = new("curl", arguments) { RedirectStandardOutput = true, RedirectStandardError = true };
        using Process curl = Process.Start(start)!;
        curl.WaitForExit();
        if (curl.ExitCode != 0) throw new InvalidOperationException("curl: " + curl.StandardError.ReadToEnd());
        return watch.Elapsed.TotalSeconds;
    }

    public void Dispose()
    {
        DownloadMgr.Instance.Dispose();
        world.Dispose();
        // This takes the state folder of Nginx with it, which lies beside Served.
        Directory.Delete(root, true);
    }
}
