using System.Globalization;
using System.Numerics;

namespace Ostra.Base;

/// <summary>
/// All that is known of one bundle: how often it is wanted, what is bringing it, what it needs, who waits for it. How far it has
/// come follows from these fields and is stored nowhere. A record is kept while the program runs, and used again.
/// </summary>
public class LoadedAssetBundle
{
    public readonly string Name;

    /// <summary>Requests that nobody has released yet, those for the sake of other bundles included.</summary>
    public int m_ReferencedCount;

    // What brings the bundle. A download becomes a file or bytes, encrypted bytes go through a reader, the engine opens the result.
    public WWW? m_cWWW;
    public uint m_bgId; // the background downloader's task; 0 for none
    public EncryptResourceLoader? m_WWW;
    public BundleOperation? m_AssetBundleRequest;
    public Bundle? m_AssetBundle;

    /// <summary>Why the last attempt failed.</summary>
    public string? Error;

    // What can't be had, or is of no use, isn't asked for again at once: each time the pause doubles.
    const int FirstPause = 3, LongestPause = 48;
    int failures;
    internal float NotBefore { get; private set; } // seconds of real time

    /// <summary>Whether the log shall tell of the next failure. The more there were, the rarer it does.</summary>
    internal bool IsNews => BitOperations.IsPow2(failures + 1);

    /// <summary>Why the bundle has to wait, as the key of a text for the player.</summary>
    internal string? Trouble { get; private set; }

    /// <summary>It couldn't be had, and hasn't been opened since.</summary>
    internal bool HasFailed => failures > 0;

    /// <summary>The list that named the copy which is being opened.</summary>
    internal hashCheck? Place;

    /// <summary>Times that this bundle forgot who waited for it.</summary>
    internal int Forgotten;

    /// <summary>The bundles whose assets this one refers to, on all levels; none before it was asked for itself.</summary>
    internal LoadedAssetBundle[]? Dependencies;
    /// <summary>The bundles asked for that have this one among their dependencies.</summary>
    internal readonly List<LoadedAssetBundle> Owners = [];

    internal readonly BundleAnswer First = new(LoadConfig.SINGLE), All = new(LoadConfig.ALL);

    // Places in the manager's lists.
    internal readonly LinkedListNode<LoadedAssetBundle> Loading;
    internal bool ToBeServed;

    public LoadedAssetBundle(string name)
    {
        Name = name;
        Loading = new(this);
    }

    /// <summary>What the bundle is about: its first asset. Empty when it has none, or isn't open.</summary>
    public string AssetName => IsMem && m_AssetBundle!.AssetNames is [var first, ..] ? first : "";

    public bool IsMem => m_AssetBundle;
    public bool IsResValid => IsMem || m_AssetBundleRequest != null;

    /// <summary>Neither open nor on its way.</summary>
    public bool IsIdle => !IsResValid && m_WWW == null && m_cWWW == null && m_bgId == 0;

    /// <summary>Somebody wants the bundle, but nothing will ever bring it.</summary>
    public bool MissOperate => m_ReferencedCount > 0 && IsIdle;

    /// <summary>Nobody wants it.</summary>
    public bool IsDispose => m_ReferencedCount == 0;

    public bool m_IsLoadingAssetBundleManifest => Name == BaseLoader.GetPlatformFolderForAssetBundles();

    /// <summary>The version that the remote list wants, as the engine's cache knows it.</summary>
    public CachedAssetBundle m_cachedAssetBundle
    {
        get
        {
            string? digits = AssetBundleManager.hashRemote?[AssetBundleManager.GetEncryAssetBundleName(Name)];
            _ = UInt128.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out UInt128 hash);
            return new(Name, hash);
        }
    }

    /// <summary>The last load of its assets.</summary>
    public AssetOperation? m_LoadAssetRequest => First.Request ?? All.Request;

    /// <summary>Open, together with all that its assets refer to.</summary>
    internal bool IsUsable => IsMem && Array.TrueForAll(Dependencies ?? [], static needed => needed.IsMem);

    /// <summary>A host sends it.</summary>
    internal bool IsComing => m_cWWW is { IsComing: true }
        || m_bgId != 0 && BgDownloadMgr.Instance.taskList.TryGetValue(m_bgId, out BgDownloadMgr.DownloadData? download)
        && download.mTask is { Length: > 0 };

    internal void Postpone(string trouble)
    {
        Trouble = trouble;
        NotBefore = Clock.RealTime + Math.Min(FirstPause << Math.Min(failures++, 10), LongestPause);
    }

    /// <summary>Whatever it was may be over: the next attempt tells. If it isn't, the pauses are short again.</summary>
    internal void Hurry()
    {
        (NotBefore, failures) = (0, Math.Min(failures, 1));
        if (Trouble == AssetBundleManager.FetchFailed) Trouble = null;
    }

    internal void Recovered() => (Trouble, failures, NotBefore) = (null, 0, 0);

    /// <summary>Loads what a caller wants; true when it is there. One load serves all who want the same.</summary>
    public bool LoadAsset(LoadConfig lc)
    {
        int starts = 1;
        return AssetName != "" && lc.loadType != LoadConfig.LEVEL && (lc.loadType == LoadConfig.ALL ? All : First).Load(this, ref starts);
    }

    /// <summary>Closes the bundle with all that was loaded from it, and forgets who waited.</summary>
    public void Dispose()
    {
        if (IsMem) m_AssetBundle!.Close(withAssets: true);
        m_AssetBundle = null;
        if (m_AssetBundleRequest != null) Log.Error("Dispose find m_AssetBundleRequest un finish: " + Name);
        Abandon();
        m_ReferencedCount = 0;
        Forgotten++;
        First.Forget();
        All.Forget();
    }

    /// <summary>Stops the download in one piece and the reader.</summary>
    public void ClearLoadState()
    {
        m_cWWW?.Dispose();
        m_cWWW = null;
        m_WWW = null;
    }

    /// <summary>What is still on its way has nowhere to go any more.</summary>
    internal void Abandon()
    {
        ClearLoadState();
        m_bgId = 0;
        if (m_AssetBundleRequest is { } opening) opening.Completed += _ => Close(opening.Bundle);
        m_AssetBundleRequest = null;

        static void Close(Bundle? late)
        {
            if (late) late.Close(withAssets: true);
        }
    }
}

/// <summary>One kind of answer that a bundle gives, its first asset or all of them: loaded once, for everybody who waits.</summary>
sealed class BundleAnswer(int loadType)
{
    readonly LoadConfig config = new(null, loadType);

    public AssetOperation? Request { get; private set; }
    public List<LoadConfig> Callers { get; private set; } = [];

    public bool Wanted => Callers.Count > 0;

    /// <summary>None before it is loaded, and when somebody has destroyed it since.</summary>
    public object? Known => config.GetAsset(Request);

    public void Add(Action<object?>? caller)
    {
        Callers.Add(new(caller, loadType));
        if (Request is { Done: true } && Known == null) Request = null;
    }

    /// <summary>
    /// Starts the load if need be, unless enough others were started. True when it has ended; without an answer it has failed.
    /// </summary>
    public bool Load(LoadedAssetBundle bundle, ref int startsLeft)
    {
        if (Request == null && startsLeft-- <= 0) return false;
        Request ??= config.Load(bundle.m_AssetBundle!, bundle.AssetName);
        return Request is not { Done: false };
    }

    /// <summary>Who asks while the answer is handed out waits for the next time.</summary>
    public List<LoadConfig> TakeCallers()
    {
        List<LoadConfig> taken = Callers;
        Callers = [];
        return taken;
    }

    public void Forget()
    {
        Request = null;
        Callers = [];
    }
}
