using System.Collections;
using System.IO.Hashing;
using Ostra.Common;

namespace Ostra.Base;

// The four lists that say which version of each bundle the current build wants (remote), and which copies are here: with the
// program, among the saved bundles, in the download cache.
public partial class AssetBundleManager
{
    public const string HashCachingPath = "ncfiles.txt";
    const string ListFile = "files.txt";
    const int AttemptsPerHost = 6;
    const float PauseBetweenRounds = 1; // seconds, when every host was asked once

    /// <summary>The preference that tells which remote list the start-up screen has kept.</summary>
    internal const string KeptListKey = "filesVer";

    /// <summary>The preference that tells which remote list a start went by last, behind the version of the program that did.</summary>
    internal const string UsedListKey = "filesUsed";

    static readonly int[] time_list = [5, 10, 15, 20];
    static readonly Crc32 checker = new();
    static readonly byte[] buff = new byte[65536];
    static readonly Dictionary<string, int> m_AssetBundleName2Size = [];

    public static hashCheck? hashRemote;
    public static hashCheck? hashStreamingAssets;
    public static hashCheck? hashPersistent;
    public static hashCheck? hashCaching;

    /// <summary>Where saved downloads are recorded: the persistent list.</summary>
    public static hashCheck? hashLocal;

    /// <summary>Stored names of bundles whose built-in copy proved damaged or missing.</summary>
    static readonly HashSet<string> damagedBuiltIns = [];

    /// <summary>The order in which places are asked for a valid copy.</summary>
    public static List<hashCheck?> mCacheList = [];

    /// <summary>The configuration's keys to a variant of the content.</summary>
    public static string? res_key;
    public static string? ch_res_key;

    /// <summary>The stored names of built-in files.</summary>
    public static ABPathKey? abpathInstance;

    // ---- set-up ----

    /// <summary>Loads the lists that nobody has handed over yet. Ends early when no host gives the remote list.</summary>
    public static IEnumerator PrepareHashCheck(string? fileUrl)
    {
        LogHelpBase.LogMessage($"hashRemote:{hashRemote},hashPersistent:{hashPersistent},hashStreamingAssets:{hashStreamingAssets}");
        LogHelpBase.LogMessage("remote file.txt url:" + fileUrl);
        if (!string.IsNullOrEmpty(fileUrl) && !s_IsLocalReviewing && hashRemote == null)
        {
            string url = fileUrl.Replace(ListFile, "files2.txt");
            for (int i = 0; ; i++)
            {
                using Engine.WebRequest request = Engine.WebRequest.Get(url);
                request.Timeout = GetTimeout(i);
                TrackList("update_file_start", url, i);
                yield return request.Send();
                string? error = request.Error ?? (ReleaseGuard.Game.Takes(url, request.Data) ? null : "it isn't signed");
                if (error == null)
                {
                    TrackList("update_file_finish", url, i);
                    hashRemote = hashCheck.Parse(request.Text, res_key, "");
                    break;
                }
                TrackList("update_file_error", url, i, error);
                LogHelpBase.LogError($"Download fileUrl list {url} failed!");
                if (i + 1 == URL_LENGTH * AttemptsPerHost) yield break;
                yield return Wait.RealSeconds(PauseBetweenRounds);
            }
        }
        LogHelpBase.Instance.Log("ABM:hashRemote");

        if (hashPersistent == null)
        {
            string path = m_BaseDownloadingPath + ListFile;
            LogHelpBase.LogMessage("basePersistentPath:" + path);
            hashPersistent = ReadList(path);
            if (hashPersistent == null) Log.Info($"Download basePersistentPath filetxt {path} failed!");
        }
        hashPersistent ??= new hashCheck { list = [] };
        hashPersistent.isDirty = false;
        LogHelpBase.Instance.Log("ABM:hashPersistent");
        hashLocal = hashPersistent;

        isLocal = hashRemote == null && (isLocal || hashStreamingAssets == null);
        yield return InitHashStreamingCheck();
        InitHashCachingCheck();
        InitHashCheck();
    }

    public static IEnumerator InitHashStreamingCheck()
    {
        string url = BaseLoader.GetStreamingAssetsPath() + ListFile;
        LogHelpBase.LogMessage("GetStreamingAssetsPath:" + url);
        if (hashStreamingAssets == null)
        {
            using Engine.WebRequest request = Engine.WebRequest.Get(url);
            request.Timeout = 5;
            yield return request.Send();
            if (request.Error != null) LogHelpBase.LogError($"Download fileUrl list {url} failed!");
            else hashStreamingAssets = hashCheck.Parse(request.Text, "", "");
        }
        LogHelpBase.Instance.Log("ABM:hashStreamingAssets");
        if (hashStreamingAssets == null) yield break;
        hashStreamingAssets.name = nameof(hashStreamingAssets);
        hashStreamingAssets.pathFunc = name => BaseInternalPath + GetEncryAssetBundleName(name);
    }

    /// <summary>Also called before the game scene, by what looks after the downloads.</summary>
    public static hashCheck InitHashCachingCheck()
    {
        abpathInstance = ABPathKey.Instance;
        if (hashCaching == null)
        {
            hashCaching = ReadList(HttpDownloadingPath + HashCachingPath);
            if (hashCaching == null) Log.Info("hashCaching is null, cachingPath is not exist");
        }
        hashCaching ??= new hashCheck { list = [] };
        hashCaching.isDirty = false;
        LogHelpBase.Instance.Log("ABM:hashCaching");
        hashCaching.name = nameof(hashCaching);
        hashCaching.pathFunc = name => BgDownloadFileMgr.GetNewCachingDataPath(GetEncryAssetBundleName(name));
        return hashCaching;
    }

    static void InitHashCheck()
    {
        // Where the built-in list says what is wanted, it does so in a list of its own: each one stands for one place.
        if (hashRemote != null && hashRemote == hashStreamingAssets) hashRemote = hashStreamingAssets.Copy();
        // What came with the program needs no signature, even where the release in use has another version of it.
        mCacheList = ReleaseGuard.Game.IsOn ? [hashStreamingAssets, hashCaching, hashPersistent, hashRemote]
            : [hashCaching, hashStreamingAssets, hashPersistent, hashRemote];
        if (hashRemote != null && !isLocal)
        {
            hashRemote.name = nameof(hashRemote);
            hashRemote.pathFunc = name => GetResUrlOffset(GetEncryAssetBundleName(name));
        }
        hashPersistent!.name = nameof(hashPersistent);
        hashPersistent.pathFunc = name => m_BaseDownloadingPath + GetEncryAssetBundleName(name);
    }

    /// <summary>As before the start; what was remembered about their names goes with them.</summary>
    internal static void ForgetLists()
    {
        hashRemote = hashStreamingAssets = hashPersistent = hashCaching = hashLocal = null;
        mCacheList = [];
        isLocal = false;
        damagedBuiltIns.Clear();
        droppedConfig = null;
        EncryNameDic.Clear();
        cachPathDic.Clear();
        checkCachPathExistDic.Clear();
        BgDownloadFileMgr.cachDataPathDic.Clear();
        m_AssetBundleName2Size.Clear();
        cacheRetryTimesDic.Clear();
        resource_url = null;
        resource_urls = null;
        DNS_IND = 0;
    }

    /// <summary>The remote list led to no manifest: the next attempt asks the hosts again.</summary>
    static void DropRemote()
    {
        if (s_IsLocalReviewing) return;
        hashRemote = null;
        DropConfig();
        ForgetKeptList();
        Preferences.Delete(UsedListKey);
    }

    /// <summary>
    /// The list that was kept doesn't fit what the servers have: the next start asks for it anew, and a mistake in it doesn't last.
    /// </summary>
    static void ForgetKeptList()
    {
        if (!s_IsLocalReviewing) Preferences.Delete(KeptListKey);
    }

    static void TrackList(string ev, string url, int times, string? error = null)
    {
        Dictionary<string, object?> properties = new() { ["url"] = url, ["times"] = times };
        if (error != null) properties["error"] = error;
        TrackEvent(ev, properties, JsonModule.Indented);
    }

    /// <summary>Seconds for the attempt of this number, from 0.</summary>
    public static int GetTimeout(int i)
    {
        int timeout = time_list[i % time_list.Length];
        Log.Warning($"GetTimeout:{i} time_list.Length:{time_list.Length} timeout:{timeout}");
        return timeout;
    }

    // ---- questions ----

    /// <summary>
    /// The first list whose copy of the bundle is the one that the remote list wants; the remote list when there is none here.
    /// </summary>
    public static hashCheck? GetHashCheck(string assetBundleName)
    {
        string key = GetEncryAssetBundleName(assetBundleName);
        if (s_IsLocalReviewing && (hashRemote == null || !damagedBuiltIns.Contains(key))) return hashStreamingAssets;
        if (hashRemote == null) return null;
        long wanted = hashRemote.GetCheckSum(key);
        if (wanted == 0) return null;
        foreach (hashCheck? place in mCacheList)
            if (place != null && place.GetCheckSum(key) == wanted) return place;
        return null;
    }

    /// <summary>Bytes of the bundle and its known dependencies; the first answer about a name is kept.</summary>
    public static int GetResSize(string assetBundleName)
    {
        if (m_AssetBundleName2Size.TryGetValue(assetBundleName, out int size)) return size;
        if (hashRemote == null) return 0;
        size = hashRemote.GetSize(assetBundleName);
        foreach (LoadedAssetBundle needed in GetLoadState(assetBundleName)?.Dependencies ?? []) size += hashRemote.GetSize(needed.Name);
        return m_AssetBundleName2Size[assetBundleName] = size;
    }

    /// <summary>
    /// Tests the cached file of a bundle before it is downloaded again. A good one is recorded, a bad one deleted. Main thread.
    /// </summary>
    public static bool CheckLocalHash(string abName)
    {
        if (hashRemote == null || hashCaching == null || !hashCaching.Contains(abName)) return false;
        try
        {
            string path = BgDownloadFileMgr.GetNewCachingDataPath(abName);
            if (!GameFiles.Exists(path))
            {
                hashCaching.Remove(abName);
                return false;
            }
            FileStream? file = FSMgr.Instance.Get(path);
            if (file == null)
            {
                Delete(path, "CheckHash no fs:");
                return false;
            }

            string? fault = null;
            try
            {
                int size = hashRemote.GetSize(abName);
                if (file.Length != size) fault = $"len error- {file.Length} | {size}";
                else if (Crc(file) is var crc && crc != hashRemote.GetCheckSum(abName))
                    fault = $"crc error- {hashRemote.GetCheckSum(abName)} | {crc}";
                else if (!ReleaseGuard.Game.Takes(PathInRelease(abName), file)) fault = "it isn't signed";
            }
            finally
            {
                FSMgr.Instance.Return(path, file);
            }
            if (fault == null) return hashCaching.Update(abName, hashRemote.Entry(abName));

            Log.Error($"CheckHash:{abName} check {fault}");
            Delete(path, "CheckHash bDiff:");
        }
        catch (Exception e)
        {
            Log.Warning("CheckHash FS: " + e);
        }
        hashCaching.Remove(abName);
        return false;
    }

    static long Crc(FileStream file)
    {
        checker.Reset();
        file.Position = 0;
        for (int count; (count = file.Read(buff)) > 0;) checker.Append(buff.AsSpan(0, count));
        return checker.GetCurrentHashAsUInt32();
    }

    static void Delete(string path, string complaint)
    {
        try
        {
            GameFiles.Delete(path);
        }
        catch (Exception e)
        {
            Log.Error(complaint + e);
        }
    }

    // ---- records and files ----

    /// <summary>A download was saved: the persistent list takes the entry of the remote one.</summary>
    public static void SaveLocalHash(string assetbundleName)
    {
        string key = GetEncryAssetBundleName(assetbundleName);
        hashLocal?.Update(key, hashRemote?.Entry(key));
    }

    /// <summary>The same for the download cache. Any thread.</summary>
    public static void SaveCachingHash(string assetbundleName)
    {
        string key = GetEncryAssetBundleName(assetbundleName);
        hashCaching?.Update(key, hashRemote?.Entry(key));
    }

    /// <summary>Writes the persistent list. After a failure, which is logged, the next change tries again.</summary>
    /// <param name="wait">Until it is there, as scripts do and frames don't.</param>
    public static void UpdateFileTxt(bool wait = true)
    {
        if (hashLocal == null) return;
        LogHelpBase.LogMessage("UpdateFileTxt");
        SaveList(hashLocal, m_BaseDownloadingPath + ListFile, static (path, text) => SaveFile(path, text, ListFile), wait);
    }

    /// <summary>Changes from here on make the list dirty again.</summary>
    internal static void SaveList(hashCheck list, string path, Action<string, string> save, bool wait)
    {
        list.isDirty = false;
        Task<Exception?> saving = SavedFile.InOrder(() => save(path, TextOf(list, path, JsonModule.Indented)));
        saving.ContinueWith(static saving =>
        {
            if (saving.Result is { } e) Log.Error($"The list of saved bundles can't be written: {e.Message}");
        });
        if (wait) saving.Wait();
    }

    /// <summary>Writes the download cache's list, which stays dirty after a failure. Any thread.</summary>
    public static void UpdateCachingFileTxt()
    {
        if (hashCaching is not { } list) return;
        string path = HttpDownloadingPath + HashCachingPath;
        try
        {
            SaveFile(path, TextOf(list, path, JsonModule.Compact), HashCachingPath);
        }
        catch (Exception e)
        {
            list.isDirty = true;
            Log.Error(e.ToString());
        }
    }

    /// <summary>What is to be saved of a list: with it what other programs have written to its file.</summary>
    internal static string TextOf(hashCheck list, string path, JsonModule form)
    {
        list.TakeOver(ReadList(path));
        return list.TakeJson(form);
    }

    /// <param name="bytes">A text or a byte array.</param>
    public static void SaveFile(string path, object bytes, string assetbundleName)
    {
        LogHelpBase.LogMessage("SaveFile:" + path);
        if (Directory.Exists(path)) GameFiles.DeleteFolder(path); // else it keeps the file away for good
        if (bytes is string text) WholeFile.Write(path, text);
        else WholeFile.Write(path, (byte[])bytes);
        GameFiles.Delete(path + "backup");
    }

    /// <summary>None when neither the file nor the backup that older versions left beside it can be read.</summary>
    public static string? ReadLocalFile(string path)
    {
        try
        {
            string? text = FileEd.ReadAllText(path);
            if (!string.IsNullOrEmpty(text)) return text;
        }
        catch (Exception e)
        {
            Log.Error($"Read [{path}] failed! error: {e.Message}");
        }
        return path.EndsWith("backup", StringComparison.Ordinal) ? null : ReadLocalFile(path + "backup");
    }

    public static void CheckDir(string path) => GameFiles.CreateFolder(Path.GetDirectoryName(path)!);

    static hashCheck? ReadList(string path)
    {
        foreach (string file in new[] { path, path + "backup" })
            if (hashCheck.Parse(ReadLocalFile(file), "", "") is { list: not null } list) return list;
        return null;
    }
}
