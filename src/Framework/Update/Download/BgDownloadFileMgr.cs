using System.Collections.Concurrent;
using System.IO.Hashing;
using Engine;
using Ostra.Common;

namespace Ostra.Base;

/// <summary>
/// The download cache: where each bundle's file lies, and the pass that looks through what earlier runs left there.
/// A file's place is root/name/hash/__data, so that a new version never meets the old one.
/// </summary>
public static class BgDownloadFileMgr
{
    public const int CHECK_SUM_NUM = 300;        // files after which the pass writes the list
    public const int CHECK_SUM_BREAK_NUM = 50;
    public const int MAX_DOWNLOAD_COUNT = 5000;

    const int ListInterval = 2000;               // milliseconds between looks at whether the list needs writing

    public static string? rootPath;
    public static readonly ConcurrentDictionary<string, string> cachDataPathDic = new(Environment.ProcessorCount, MAX_DOWNLOAD_COUNT);
    public static readonly UInt128 HashEmpty = 0;
    public static DateTime lastT;
    public static readonly Crc32 checker = new();

    public static void InitCachingFileMgr()
    {
        if (rootPath is not null) return;
        var path = BaseLoader.GetPersistentRelativeUrl().Replace("file://", "") + "/NewCaching/";
        Directory.CreateDirectory(path);
        rootPath = path;
    }

    /// <summary>
    /// Where the version of the remote list belongs; the same for the rest of the run once its hash was known. Empty for
    /// a name that leads out of the cache.
    /// </summary>
    public static string GetNewCachingDataPath(string abName)
    {
        if (cachDataPathDic.TryGetValue(abName, out var known)) return known;
        var hash = HashOf(BgDownloadMgr.Bundles?.Remote(abName));
        var path = DataPath(abName, hash);
        if (hash != HashEmpty) cachDataPathDic[abName] = path;
        return path;
    }

    /// <summary>Where the version lies that the cache has, by its own list.</summary>
    public static string GetCurNewCachingDataPath(string abName) => DataPath(abName, HashOf(BgDownloadMgr.Bundles?.Cached(abName)));

    public static void SetNewCachingPath(string abName) => GetNewCachingDataPath(abName);

    /// <summary>Starts the pass on a thread of its own, which then keeps the list written until the bundle manager goes.</summary>
    public static void CheckSum()
    {
        if (BgDownloadMgr.Bundles is not { } bundles) return;
        CancellationTokenSource stop = new();
        bundles.OnDestroyAction += stop.Cancel;
        new Thread(() => ThreadCheckSum(bundles, stop.Token))
        {
            IsBackground = true,
            Priority = ThreadPriority.BelowNormal,
            Name = "Download cache check",
        }.Start();
    }

    public static void CheckSaveCacheFileTxt()
    {
        var now = DateTime.UtcNow;
        if ((now - lastT).TotalMilliseconds <= ListInterval) return;
        lastT = now;
        WriteList(BgDownloadMgr.Bundles);
    }

    public static void SaveInfo(string path, string text) => File.WriteAllText(path, text + Environment.NewLine);

    static void ThreadCheckSum(IBundleIndex bundles, CancellationToken stop)
    {
        var start = Environment.TickCount64;
        var buffer = new byte[65536];
        int verified = 0, deleted = 0, known = 0;
        foreach (var name in bundles.RemoteNames ?? [])
        {
            if (stop.IsCancellationRequested) return;
            CheckSaveCacheFileTxt();
            var wanted = bundles.Remote(name);
            if (wanted.Crc == 0 || wanted.Crc == bundles.Cached(name).Crc)
            {
                known++;
                continue;
            }
            var path = GetNewCachingDataPath(name);
            if (InProgress(name) || !File.Exists(path)) continue;
            try
            {
                if (IsWhole(path, wanted, buffer) is not { } whole) continue;
                if (whole)
                {
                    bundles.SaveCachingHash(name);
                    if (++verified % CHECK_SUM_NUM == 0) WriteList(bundles);
                }
                else
                {
                    deleted++;
                    Dispatcher.Post(() => DeleteUnlessWanted(bundles, name, path));
                }
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Log.Warning("ThreadCheckSum FS: " + e);
            }
        }
        WriteList(bundles);
        Dispatcher.Post(() =>
        {
            LogHelpBase.Instance.Log("ThreadCheckSum End");
            LogHelpBase.Instance.PrintAll();
            Log.Info($"ThreadCheckSum Del:{deleted} duration:{Environment.TickCount64 - start} breakCount:{known}");
        });
        while (!stop.WaitHandle.WaitOne(ListInterval)) WriteList(bundles);
    }

    // None for a part of a file, which the next download goes on with.
    static bool? IsWhole(string path, BundleFile wanted, byte[] buffer)
    {
        using FileStream file = new(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete, bufferSize: 0);
        if (file.Length < wanted.Size) return null;
        if (file.Length > wanted.Size) return false;
        checker.Reset();
        for (int count; (count = file.Read(buffer)) > 0;) checker.Append(buffer.AsSpan(0, count));
        return checker.GetCurrentHashAsUInt32() == wanted.Crc;
    }

    // On the main thread, where downloads begin and end: one may have begun, or even ended well, since the file was read.
    static void DeleteUnlessWanted(IBundleIndex bundles, string name, string path)
    {
        if (InProgress(name) || bundles.Cached(name).Crc == bundles.Remote(name).Crc) return;
        try
        {
            File.Delete(path);
        }
        catch (Exception e)
        {
            Log.Error("ThreadCheckSum bDiff:" + e);
        }
    }

    static bool InProgress(string name) => BgDownloadMgr.instance is { } downloads && downloads.GetTask(name) != 0;

    static void WriteList(IBundleIndex? bundles)
    {
        if (bundles is { CachingIsDirty: true }) bundles.UpdateCachingFileTxt();
    }

    static UInt128 HashOf(BundleFile? file) =>
        UInt128.TryParse(file?.Hash, System.Globalization.NumberStyles.AllowHexSpecifier, null, out var hash) ? hash : HashEmpty;

    static string DataPath(string abName, UInt128 hash)
    {
        InitCachingFileMgr();
        if (SafePath.Inside(rootPath!, abName) is not null) return $"{rootPath}{abName}/{hash:x32}/__data";
        Log.Error($"\"{abName}\" is no name for a bundle: it leads out of the download cache");
        return "";
    }
}
