/*
 * Runs the downloader against static state that one test sets up and clears again. The constructor
 * points the content folders at a temporary folder, empties both lists, names the servers and
 * hooks the three callbacks, which record what finished, was refused or failed. A test registers
 * files with Add, starts them with Fetch and lets Until step the world until its condition holds.
 * Because lists and callbacks are static, Dispose has to run before another test uses them.
 */
using System.IO.Hashing;
using Engine;
using Ostra.Base;
using Ostra.Common;

namespace Framework.Tests;

/// <summary>
/// A world in which the downloader runs, with the bundle manager's lists and its way to retry: after every failure the next
/// server, from inside the error handler.
/// </summary>
sealed class BundleDownloads : IDisposable
{
    public readonly TempFolder Folder = new();
    public readonly List<string> Finished = [], Refused = [];
    public readonly List<(string Name, int Code, string Text)> Errors = [];
    public int Retries = int.MaxValue;

    readonly World world = new();

    public BundleDownloads(params string[] servers)
    {
        ContentFolders.Current = ContentFolders.Below(Folder.Path);
        AssetBundleManager.ForgetLists();
        AssetBundleManager.hashRemote = new() { list = [] };
        AssetBundleManager.hashCaching = new() { list = [] };
        AssetBundleManager.resource_urls = servers;
        Restart();
        BgDownloadMgr.OnDownloadTaskFinish = Finished.Add;
        BgDownloadMgr.OnDownloadTaskCancle = Refused.Add;
        BgDownloadMgr.OnDownloadTaskError = (name, _, code, text) =>
        {
            Errors.Add((name, code, text));
            // The new error is already counted here. With Retries at 1, the first error leads to
            // another fetch and the second is only recorded; code -121 is not retried at all.
            if (code == -121 || Errors.Count > Retries) return;
            AssetBundleManager.RetryTimes(name);
            Fetch(name);
        };
    }

    public static hashCheck Wanted => AssetBundleManager.hashRemote!;
    public static hashCheck Cached => AssetBundleManager.hashCaching!;

    /// <summary>Leaves of the downloader what a new start of the program would find: the files.</summary>
    public static void Restart()
    {
        SavedFile.Finish();
        BgDownloadMgr.instance?.Dispose();
        FSMgr.Instance.Dispose();
        BgDownloadFileMgr.rootPath = null;
    }

    public static byte[] Add(string name, int size, LocalServer? on = null)
    {
        byte[] data = new byte[size];
        // The size is the seed, so a repeated run gets the same bytes, and of two files with
        // different sizes each has its own.
        new System.Random(size).NextBytes(data);
        // The second field is the MD5 of the name, not of the data, and PathOf builds its folder
        // from the same hash. Size and CRC-32 describe the real bytes.
        Wanted.Update(name, ["1", AlgorithmUtils.HashUtf8MD5(name), $"{size}", $"{Crc32.HashToUInt32(data)}", "0"]);
        if (on is not null) on.Files[name] = data;
        return data;
    }

    public string PathOf(string name) => $"{Folder.Path}/persistent/NewCaching/{name}/{AlgorithmUtils.HashUtf8MD5(name)}/__data";

    /// <summary>Puts a file where an earlier run would have left it.</summary>
    public void Leave(string name, byte[] data)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(PathOf(name))!);
        File.WriteAllBytes(PathOf(name), data);
    }

    public static void Fetch(string name) => BgDownloadMgr.Instance.RequestObj(name, forceRemote: true)?.Start();

    public void Until(Func<bool> condition)
    {
        // The condition is tested before each step, so one that already holds runs no frame. The
        // limit is real time, while the world moves by 0.01 a pass.
        for (DateTime end = DateTime.UtcNow.AddSeconds(20); !condition(); Thread.Sleep(1))
        {
            Assert.True(DateTime.UtcNow < end, $"nothing happened for 20 seconds; errors: {string.Join("; ", Errors)}");
            world.Step(0.01);
        }
    }

    public void Dispose()
    {
        Restart();
        AssetBundleManager.ForgetLists();
        BgDownloadMgr.OnDownloadTaskFinish = null;
        BgDownloadMgr.OnDownloadTaskCancle = null;
        BgDownloadMgr.OnDownloadTaskError = null;
        world.Dispose();
        Folder.Dispose();
    }
}
