/*
 * Runs the downloader without a real bundle manager by handing it this object as its index. Add
 * lists a bundle and may put it on a server, Fetch asks the downloader for it, and Until steps the
 * world until a condition holds. The downloader answers through static handlers, which fill the
 * lists that tests read. Those statics outlive an object, so the constructor clears what was there
 * before and Dispose clears them again.
 */
using System.Collections.Concurrent;
using System.IO.Hashing;
using Engine;
using Ostra.Base;
using Ostra.Common;
using BundleFile = Ostra.Base.BundleFile;

namespace Framework.Tests.Update;

/// <summary>
/// A world in which the downloader runs, with a bundle manager reduced to its lists and its way to retry: after every
/// failure the next server, inside the error handler.
/// </summary>
sealed class BundleDownloads : IBundleIndex, IDisposable
{
    public readonly TempFolder Folder = new();
    public readonly List<string> Servers = [];
    public readonly ConcurrentDictionary<string, BundleFile> RemoteList = [], CachedList = [];
    public readonly List<string> Finished = [], Refused = [];
    public readonly List<(string Name, int Code, string Text)> Errors = [];
    /// <summary>
    /// The number of errors, counted over all names, after which the handler gives up: with 2 the
    /// third error starts no new fetch.
    /// </summary>
    public int Retries = int.MaxValue;

    readonly World world = new();
    /// <summary>
    /// Failures by name. GetResUrlOffset picks the server with it: of two servers, one failure
    /// leads to the second and two failures back to the first.
    /// </summary>
    readonly Dictionary<string, int> retried = [];

    public BundleDownloads()
    {
        ContentFolders.Current = ContentFolders.Below(Folder.Path);
        Restart();
        BgDownloadMgr.Bundles = this;
        BgDownloadMgr.OnDownloadTaskFinish = Finished.Add;
        BgDownloadMgr.OnDownloadTaskCancle = Refused.Add;
        BgDownloadMgr.OnDownloadTaskError = (name, _, code, text) =>
        {
            Errors.Add((name, code, text));
            if (code == -121 || Errors.Count > Retries) return;
            // Counted before the fetch, so that the address asked for next is already that of the
            // next server.
            retried[name] = retried.GetValueOrDefault(name) + 1;
            Fetch(name);
        };
    }

    /// <summary>Leaves of the downloader what a new start of the program would find: the files.</summary>
    public void Restart()
    {
        // The root path and the remembered paths are static; left as they are, the next downloader
        // would look in the previous folder.
        BgDownloadMgr.instance?.Dispose();
        FSMgr.Instance.Dispose();
        BgDownloadFileMgr.rootPath = null;
        BgDownloadFileMgr.cachDataPathDic.Clear();
    }

    /// <summary>
    /// The size is also the seed, so equal sizes give equal bytes. Without a server the bundle is
    /// listed but nobody has it, which makes its download fail.
    /// </summary>
    public byte[] Add(string name, int size, LocalServer? on = null)
    {
        var data = new byte[size];
        new System.Random(size).NextBytes(data);
        RemoteList[name] = new(HashOf(name), size, Crc32.HashToUInt32(data));
        if (on is not null) on.Files[name] = data;
        return data;
    }

    /// <summary>
    /// The folder below the name is a hash of the name, as in Add, not of the content.
    /// </summary>
    public string PathOf(string name) => $"{Folder.Path}/persistent/NewCaching/{name}/{HashOf(name)}/__data";

    public void Fetch(string name) => BgDownloadMgr.Instance.RequestObj(name, forceRemote: true)?.Start();

    public void Until(Func<bool> condition)
    {
        // Each round sleeps a real millisecond, as the servers work in real time, and moves the
        // world by a hundredth of a second. The condition is tested before the first step.
        for (var end = DateTime.UtcNow.AddSeconds(20); !condition(); Thread.Sleep(1))
        {
            Assert.True(DateTime.UtcNow < end, $"nothing happened for 20 seconds; errors: {string.Join("; ", Errors)}");
            world.Step(0.01);
        }
    }

    public void Dispose()
    {
        // The downloader goes first, while its handlers and folder still exist; the folder is
        // deleted last.
        Restart();
        OnDestroyAction?.Invoke();
        BgDownloadMgr.Bundles = null;
        BgDownloadMgr.OnDownloadTaskFinish = null;
        BgDownloadMgr.OnDownloadTaskCancle = null;
        BgDownloadMgr.OnDownloadTaskError = null;
        world.Dispose();
        Folder.Dispose();
    }

    static string HashOf(string name) => AlgorithmUtils.HashUtf8MD5(name);

    // ---- the lists ----

    public event Action? OnDestroyAction;
    public IReadOnlyCollection<string> RemoteNames => [.. RemoteList.Keys];
    public bool CachingIsDirty { get; private set; }
    public BundleFile Remote(string name) => RemoteList.GetValueOrDefault(name);
    public BundleFile Cached(string name) => CachedList.GetValueOrDefault(name);
    public bool IsLocalFile(string name) => CachedList.ContainsKey(name);
    /// <summary>
    /// A name that isn't listed has no address. For a listed one there must be at least one server,
    /// as the remainder is taken by their number.
    /// </summary>
    public string? GetResUrlOffset(string name) =>
        RemoteList.ContainsKey(name) ? Servers[retried.GetValueOrDefault(name) % Servers.Count] + name : null;
    public void UpdateCachingFileTxt() => CachingIsDirty = false;

    /// <summary>
    /// Takes the remote entry over as the cached one, so the name has to be in the remote list. The
    /// dirty mark stays until UpdateCachingFileTxt, which here writes nothing.
    /// </summary>
    public void SaveCachingHash(string name)
    {
        CachedList[name] = RemoteList[name];
        CachingIsDirty = true;
    }
}
