using System.Collections.Concurrent;
using System.Globalization;
using System.IO.Hashing;
using Ostra.Common;

namespace Ostra.Base;

/// <summary>
/// The download cache: where each bundle's file lies, and the pass that looks through what earlier runs left there.
/// A file's place is root/name/hash/__data, so that a new version never meets the old one.
/// </summary>
public static class BgDownloadFileMgr
{
    public const int CHECK_SUM_NUM = 300; // files after which the pass writes the list
    public const int CHECK_SUM_BREAK_NUM = 50;
    public const int MAX_DOWNLOAD_COUNT = 5000;

    const int ListInterval = 2000; // milliseconds between looks at whether the list needs writing

    public static string? rootPath;
    public static readonly ConcurrentDictionary<string, string> cachDataPathDic = new(Environment.ProcessorCount, MAX_DOWNLOAD_COUNT);
    public static readonly UInt128 HashEmpty = 0;
    public static DateTime lastT;

    public static void InitCachingFileMgr()
    {
        if (rootPath is not null) return;
        string path = ContentFolders.Current.DownloadCache;
        GameFiles.ClaimFolder(path);
        rootPath = path;
    }

    /// <summary>
    /// Where the version of the remote list belongs; the same as long as the list is, once its hash was known. Empty for a
    /// name that leads out of the cache.
    /// </summary>
    public static string GetNewCachingDataPath(string abName)
    {
        if (cachDataPathDic.TryGetValue(abName, out string? known)) return known;
        UInt128 hash = HashOf(AssetBundleManager.hashRemote, abName);
        string path = DataPath(abName, hash);
        if (hash != HashEmpty) cachDataPathDic[abName] = path;
        return path;
    }

    /// <summary>Where the version lies that the cache has, by its own list.</summary>
    public static string GetCurNewCachingDataPath(string abName) => DataPath(abName, HashOf(AssetBundleManager.hashCaching, abName));

    public static void SetNewCachingPath(string abName) => GetNewCachingDataPath(abName);

    /// <summary>Starts the pass on a thread of its own, which then keeps the cache's list written until the bundle manager goes.</summary>
    public static void CheckSum()
    {
        if (AssetBundleManager.hashRemote is not { } remote || AssetBundleManager.hashCaching is not { } caching) return;
        ReleaseGuard guard = ReleaseGuard.Game;
        CancellationTokenSource stop = new();
        AssetBundleManager.OnDestroyAction += stop.Cancel;
        Background.Start("Download cache check", () => ThreadCheckSum(remote, caching, guard, stop.Token), ThreadPriority.BelowNormal);
    }

    public static void CheckSaveCacheFileTxt(hashCheck caching)
    {
        DateTime now = DateTime.UtcNow;
        if ((now - lastT).TotalMilliseconds <= ListInterval) return;
        lastT = now;
        WriteList(caching);
    }

    public static void SaveInfo(string path, string text) => WholeFile.Write(path, text + Environment.NewLine);

    static void ThreadCheckSum(hashCheck remote, hashCheck caching, ReleaseGuard guard, CancellationToken stop)
    {
        long start = Environment.TickCount64;
        byte[] buffer = new byte[65536];
        int verified = 0, deleted = 0, known = 0;
        foreach (string name in remote.Names())
        {
            if (stop.IsCancellationRequested) return;
            CheckSaveCacheFileTxt(caching);
            long crc = remote.GetCheckSum(name);
            if (crc == 0 || crc == caching.GetCheckSum(name))
            {
                known++;
                continue;
            }
            string path = GetNewCachingDataPath(name);
            if (InProgress(name) || !GameFiles.Exists(path)) continue;
            try
            {
                if (IsWhole(path, remote.GetSize(name), crc, buffer, guard.SumOf(AssetBundleManager.PathInRelease(name))) is not { } whole)
                    continue;
                if (whole)
                {
                    caching.Update(name, remote.Entry(name));
                    if (++verified % CHECK_SUM_NUM == 0) WriteList(caching);
                }
                else
                {
                    deleted++;
                    Dispatcher.Post(() => DeleteUnlessWanted(name, path, crc, caching));
                }
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Log.Warning("ThreadCheckSum FS: " + e);
            }
        }
        WriteList(caching);
        Dispatcher.Post(() =>
        {
            LogHelpBase.Instance.Log("ThreadCheckSum End");
            LogHelpBase.Instance.PrintAll();
            Log.Info($"ThreadCheckSum Del:{deleted} duration:{Environment.TickCount64 - start} breakCount:{known}");
        });
        while (!stop.WaitHandle.WaitOne(ListInterval)) WriteList(caching);
    }

    // None for a part of a file, which the next download goes on with.
    static bool? IsWhole(string path, long size, long crc, byte[] buffer, FileSum? signed)
    {
        using FileStream file = GameFiles.Open(path);
        if (file.Length < size) return null;
        if (file.Length > size) return false;
        Crc32 checker = new(); // a pass that was stopped may still be at its last file
        for (int count; (count = file.Read(buffer)) > 0;) checker.Append(buffer.AsSpan(0, count));
        return checker.GetCurrentHashAsUInt32() == crc && (signed is not { } sum || sum == FileSum.Of(file));
    }

    // On the main thread, where downloads begin and end: one may have begun, or even ended well, since the file was read.
    static void DeleteUnlessWanted(string name, string path, long crc, hashCheck caching)
    {
        if (InProgress(name) || caching.GetCheckSum(name) == crc) return;
        try
        {
            GameFiles.Delete(path);
        }
        catch (Exception e)
        {
            Log.Error("ThreadCheckSum bDiff:" + e);
        }
    }

    static bool InProgress(string name) => BgDownloadMgr.instance is { } downloads && downloads.GetTask(name) != 0;

    // The manager writes the list that it holds now, which after a restart is another one.
    static void WriteList(hashCheck caching)
    {
        if (caching.isDirty && caching == AssetBundleManager.hashCaching) AssetBundleManager.UpdateCachingFileTxt();
    }

    static UInt128 HashOf(hashCheck? list, string name) =>
        UInt128.TryParse(list?[name], NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out UInt128 hash) ? hash : HashEmpty;

    static string DataPath(string abName, UInt128 hash)
    {
        InitCachingFileMgr();
        if (SafePath.Inside(rootPath!, abName) is not null) return $"{rootPath}{abName}/{hash:x32}/__data";
        Log.Error($"\"{abName}\" is no name for a bundle: it leads out of the download cache");
        return "";
    }
}
