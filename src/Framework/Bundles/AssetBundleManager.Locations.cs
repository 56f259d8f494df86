using System.Collections;
using System.Collections.Concurrent;
using Ostra.Common;

namespace Ostra.Base;

// Where a bundle lies: with the program, among the saved ones, in the download cache, in the engine's cache, or on a host.
// An encrypted bundle is stored, listed and downloaded under its name with ".zip" behind it.
public partial class AssetBundleManager
{
    const string EncryptedEnding = ".zip";
    const string VersionMark = "$file_ver";

    /// <summary>The tables of bundles have room for so many from the start.</summary>
    public const int SUGGEST_MAX_ASSETBUNDLE_COUNT = 8000;

    static string m_BaseDownloadingURL = "";
    static string m_BaseDownloadingPath = "";

    public static List<string> sAssetEncrptSets = [];

    /// <summary>Without a remote list everything is taken from this machine.</summary>
    public static bool isLocal;
    public static bool s_IsLocalReviewing;

    public static string? resource_url;
    public static string[]? resource_urls;
    public static int DNS_IND;

    /// <summary>Set by scripts; its length is the number of hosts that take turns.</summary>
    public static List<object>? DNS_LIST;

    /// <summary>Number of update hosts; the start tries each of them several times.</summary>
    public static int URL_LENGTH = 2;

    /// <summary>Retries by stored name: each takes the next host.</summary>
    public static Dictionary<string, int> cacheRetryTimesDic = [];

    static readonly ConcurrentDictionary<string, string> EncryNameDic = new(Environment.ProcessorCount, SUGGEST_MAX_ASSETBUNDLE_COUNT);
    static readonly Dictionary<string, string> cachPathDic = new(SUGGEST_MAX_ASSETBUNDLE_COUNT);
    static readonly Dictionary<string, bool> checkCachPathExistDic = new(SUGGEST_MAX_ASSETBUNDLE_COUNT);

    // ---- folders ----

    /// <summary>The saved bundles' folder as a "file://" address.</summary>
    public static string BaseDownloadingURL
    {
        get => m_BaseDownloadingURL;
        set
        {
            m_BaseDownloadingURL = value;
            m_BaseDownloadingPath = FileAddress.PathOf(value);
        }
    }

    public static string BaseDownloadingPath => m_BaseDownloadingPath;

    /// <summary>The folder of the bundles that came with the program.</summary>
    public static string BaseInternalPath { get; set; } = "";

    public static string HttpDownloadingPath => ContentFolders.Current.DownloadCache;

    /// <summary>The engine's own cache.</summary>
    public static string PersistentCachingPath => ContentFolders.Current.WebCache;

    // ---- names and paths ----

    public static void SetEncryptSets() => sAssetEncrptSets = ["luascript"];

    public static bool IsEncryptType(string? fileName)
    {
        foreach (string ending in sAssetEncrptSets)
            if (fileName.CEndsWith(ending)) return true;
        return false;
    }

    /// <summary>The path with the ending of an encrypted bundle, where the name is one's.</summary>
    public static string GetEncryPath(string path, bool isManifest, string fileName) =>
        isManifest || !IsEncryptType(fileName) || path.CEndsWith(EncryptedEnding) ? path : path + EncryptedEnding;

    /// <summary>The name in lists and on hosts. Any thread.</summary>
    public static string GetEncryAssetBundleName(string fileName)
    {
        if (!EncryNameDic.TryGetValue(fileName, out string? stored))
            EncryNameDic[fileName] = stored = IsEncryptType(fileName) ? fileName + EncryptedEnding : fileName;
        return stored;
    }

    /// <summary>The saved copy where there is one, else the built-in one, whatever the lists say.</summary>
    public static string LocalPathNoVer(string assetBundleName, bool isLoadingAssetBundleManifest)
    {
        string saved = GetEncryPath(m_BaseDownloadingPath + assetBundleName, isLoadingAssetBundleManifest, assetBundleName);
        return GameFiles.Exists(saved) ? saved
            : GetEncryPath(BaseInternalPath + assetBundleName, isLoadingAssetBundleManifest, assetBundleName);
    }

    public static string LocalPath(string assetBundleName, bool isLoadingAssetBundleManifest)
    {
        if (GetHashCheck(assetBundleName)?.pathFunc is { } path) return path(assetBundleName) ?? "";
        Log.Warning("LocalPath pathFunc not found");
        return "";
    }

    /// <summary>The path under which a built-in file is really stored; false when it keeps its own.</summary>
    public static bool GetMixedRealABPath(string assetBundlePath, out string mixedABPath)
    {
        mixedABPath = assetBundlePath;
        string root = BaseLoader.GetStreamingAssetsPath();
        if (!assetBundlePath.StartsWith(root, StringComparison.Ordinal) || ABPathKey.Instance is not { Alive: true } table) return false;
        string? stored = table.Get(assetBundlePath[root.Length..]);
        if (string.IsNullOrEmpty(stored)) return false;
        mixedABPath = root + stored;
        return true;
    }

    /// <summary>The name under which this build stores a file of the program.</summary>
    internal static string StoredName(string fileName) =>
        ABPathKey.Instance is { Alive: true } names && names.Get(fileName) is { Length: > 0 } stored ? stored : fileName;

    /// <summary>Where a bundle begins in its file, by the length of its name.</summary>
    public static int GetABOffset(int baseOffset, int nameMod, string abName) =>
        baseOffset + (nameMod == 0 ? abName.Length : abName.Length % nameMod);

    /// <summary>In a release's folder; by this path its publisher has signed it.</summary>
    internal static string PathInRelease(string stored) => $"resource/{hashRemote?.GetVer(stored)}/{stored}";

    // ---- where a bundle is ----

    /// <summary>No valid copy is on this machine.</summary>
    public static bool IsRemote(string abname) =>
        !isLocal && hashRemote != null && GetHashCheck(abname) == hashRemote;

    public static bool IsLocalFile(string abname)
    {
        if (string.IsNullOrEmpty(abname))
        {
            Log.Warning("IsLocalFile assetbundleName is Null");
            return false;
        }
        return (hashRemote == null && hashStreamingAssets == null) || (GetHashCheck(abname) is { } found && found != hashRemote);
    }

    public static bool IsInRemote(string abname) => hashRemote != null && hashRemote.Contains(GetEncryPath(abname, false, abname));

    /// <summary>The download cache has the version that the remote list wants.</summary>
    public static bool IsNewCaching(string abname)
    {
        string stored = GetEncryAssetBundleName(abname);
        return hashRemote?.GetCheckSum(stored) is { } wanted and not 0 && hashCaching?.GetCheckSum(stored) == wanted;
    }

    /// <summary>The engine's cache holds the bundle. The first answer about a name is kept.</summary>
    public static bool IsInCaching(string abname)
    {
        if (!cachPathDic.TryGetValue(abname, out string? path))
        {
            if (hashRemote == null) return false;
            cachPathDic[abname] = path = $"{PersistentCachingPath}{abname.Split('.')[0]}/{hashRemote[abname]}/__data";
        }
        if (!checkCachPathExistDic.TryGetValue(path, out bool exists)) checkCachPathExistDic[path] = exists = GameFiles.Exists(path);
        return exists;
    }

    /// <summary>Stored names that must be fetched, the last of the remote list first.</summary>
    public static string[]? GetDiffList()
    {
        if (hashRemote == null) return null;
        string[] missing = hashRemote.Names().Where(name => !IsLocalFile(name)).ToArray();
        Array.Reverse(missing);
        return missing;
    }

    // ---- addresses ----

    /// <summary>None for what the remote list doesn't have.</summary>
    public static string? GetResUrl(string assetbundleName) =>
        hashRemote != null && !hashRemote.Contains(assetbundleName) ? null : Address(resource_url, assetbundleName);

    /// <summary>The same on the host whose turn it is: each retry of the bundle takes the next.</summary>
    public static string? GetResUrlOffset(string assetbundleName)
    {
        if (resource_urls is not { Length: > 0 } hosts) return GetResUrl(assetbundleName);
        if (hashRemote != null && !hashRemote.Contains(assetbundleName)) return null;
        int turn = DNS_IND + cacheRetryTimesDic.GetValueOrDefault(assetbundleName);
        return Address(hosts[turn % hosts.Length], assetbundleName);
    }

    static string Address(string? host, string name) =>
        host?.Replace(VersionMark, hashRemote?.GetVer(name) ?? "current") + name;

    /// <summary>
    /// Finds the second host of the bundles: the addresses of the update configuration differ in one part, and so do those of
    /// the bundles. Where that part can't be told there is only the given host.
    /// </summary>
    internal static void InitResUrls(string? res_url, string[]? args)
    {
        resource_url = res_url;
        resource_urls = [res_url ?? ""];
        if (args is not { Length: > 1 }) return;
        URL_LENGTH = args.Length;
        if (res_url == null) return;

        string first = Folder(args[0]);
        string second = Folder(args[1]);
        int start = first.AsSpan().CommonPrefixLength(second);
        UtilityTool.GetDiffStr(first[start..], second[start..], out string part0, out string part1);
        if (part0 == "" || part1 == "" || start > res_url.Length) return;

        string head = res_url[..start];
        string tail = res_url[start..];
        resource_urls =
        [
            tail.StartsWith(part1, StringComparison.Ordinal) ? head + part0 + tail[part1.Length..] : res_url,
            tail.StartsWith(part0, StringComparison.Ordinal) ? head + part1 + tail[part0.Length..] : res_url,
        ];
        resource_url = resource_urls[DNS_IND % 2];
        LogHelpBase.LogMessage("resource_urls:" + ToJson(resource_urls));

        static string Folder(string url) => url[..Math.Max(url.LastIndexOf('/'), 0)];
    }

    /// <summary>After a failure: the next host takes over.</summary>
    public static void NEXT_DNS()
    {
        if (DNS_LIST == null) return;
        DNS_IND++;
        if (DNS_LIST.Count > 0) DNS_IND %= DNS_LIST.Count;
        if (DNS_IND < resource_urls?.Length) resource_url = resource_urls[DNS_IND];
        LogHelpBase.LogMessage($"NEXT_DNS:{DNS_IND},resource_url:{resource_url}");
    }

    /// <summary>The end of the start: the download cache learns its paths and begins to check itself.</summary>
    public static IEnumerator SetNewCachingPath()
    {
        if (hashRemote == null) yield break;
        LogHelpBase.Instance.Log("SetNewCachingPath");
        foreach (string name in hashRemote.Names()) BgDownloadFileMgr.SetNewCachingPath(name);
        LogHelpBase.Instance.Log("SetNewCachingPath End");
        yield return null;
        BgDownloadFileMgr.CheckSum();
        Log.Info("SetNewCachingPath finish");
    }
}
