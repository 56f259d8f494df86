namespace Ostra.Base;

// A released bundle stays open, so that the next request costs nothing. Only low memory closes bundles: a share of the releases
// at a time, and never one that others may still refer to.
public partial class AssetBundleManager
{
    const int AmpleMemory = 4499; // MiB of the whole device: more than that never runs low
    const float QueueCheckSeconds = 2;
    public const float TRIM_UNLOAD_COUNT_SCALE = 1.5f;

    /// <summary>MiB of available memory below which it counts as low.</summary>
    public static int MEM_UNLOAD_SIZE = 500;
    /// <summary>Fewer releases than this aren't worth a pass.</summary>
    public static int MEM_UNLOAD_COUNT = 10;
    public static int DEFAULT_UNLOAD_PERCENT = 50;
    public static int TRIM_UNLOAD_COUNT_MIN = 50;
    /// <summary>More releases than this are looked through for repetitions.</summary>
    public static int TRIM_UNLOAD_COUNT = 200;

    /// <summary>Only bundles that were asked for themselves wait for a pass, and take along what they needed; else each does.</summary>
    public static bool MAJOR_UNLOAD_TYPE = true;

    float lastTime;

    /// <summary>Takes back one request of the bundle and of each that it needs.</summary>
    /// <param name="unloadAllLoadedObjects">Closing a bundle always destroys what was loaded from it.</param>
    public static void UnloadAssetBundle(string assetBundleName, bool unloadAllLoadedObjects)
    {
        if (string.IsNullOrEmpty(assetBundleName))
        {
            ScriptLog.Error("UnloadAssetBundle null assetBundleName");
            return;
        }
        if (GetLoadState(assetBundleName) is not { } bundle) return;
        UnloadAssetBundleInternal(bundle.Name, unloadAllLoadedObjects, true);
        UnloadDependencies(Array.ConvertAll(bundle.Dependencies ?? [], static needed => needed.Name), unloadAllLoadedObjects);
    }

    public static void UnloadDependencies(string[]? dependencies, bool unloadAllLoadedObjects)
    {
        foreach (string name in dependencies ?? []) UnloadAssetBundleInternal(name, unloadAllLoadedObjects, false);
    }

    /// <param name="isMajor">Whether the bundle was asked for itself; only such ones wait to be closed.</param>
    public static void UnloadAssetBundleInternal(string assetBundleName, bool unloadAllLoadedObjects, bool isMajor)
    {
        if (!m_LoadedAssetBundles.TryGetValue(assetBundleName, out LoadedAssetBundle? bundle)) return;
        if (--bundle.m_ReferencedCount > 0) return;
        if (bundle.m_ReferencedCount < 0)
        {
            ScriptLog.Error("Error-m_ReferencedCount:" + bundle.Name);
            bundle.m_ReferencedCount = 0;
        }
        if (isMajor || !MAJOR_UNLOAD_TYPE) m_BundleToUnLoad.AddFirst(bundle);
    }

    void CheckRemoveBundle()
    {
        if (Clock.RealTime - lastTime <= QueueCheckSeconds) return;
        lastTime = Clock.RealTime;
        if (m_BundleToUnLoad.Count == 0) return;
        if (IsLowMem()) UnloadAllUnusedBundle(DEFAULT_UNLOAD_PERCENT);
        if (m_BundleToUnLoad.Count > TRIM_UNLOAD_COUNT) TrimBundleToUnLoad();
    }

    public static bool IsLowMem() => Device.Profile.MemoryMegabytes <= AmpleMemory && GetAvailMemory() < MEM_UNLOAD_SIZE;

    /// <summary>MiB; 0 when nobody tells.</summary>
    public static long GetAvailMemory() => meminfo.getMemInfo(useCache: false) ? meminfo.getAvailableMem() : 0;

    /// <summary>Closes released bundles, the last released first, until more than this share of the queue is gone.</summary>
    public static void UnloadAllUnusedBundle(int percent)
    {
        if (!MAJOR_UNLOAD_TYPE)
        {
            LoadedAssetBundle[] released = [.. m_BundleToUnLoad];
            m_BundleToUnLoad.Clear();
            foreach (LoadedAssetBundle bundle in released)
                if (bundle.m_ReferencedCount <= 0) UnloadOneBundle(bundle);
            return;
        }

        int total = m_BundleToUnLoad.Count;
        if (total < MEM_UNLOAD_COUNT) return;
        int steps = 0, removed = 0, closed = 0;
        for (LinkedListNode<LoadedAssetBundle>? node = m_BundleToUnLoad.First;
            node != null && steps < total && removed * 100 <= percent * total; steps++)
        {
            LinkedListNode<LoadedAssetBundle>? next = node.Next;
            LoadedAssetBundle bundle = node.Value;
            bool isReleased = bundle.m_ReferencedCount <= 0 && bundle.IsResValid; // else it was taken back, or closed with another one
            if (!isReleased || bundle.Owners.Count == 0)
            {
                if (isReleased) closed += CloseReleased(bundle);
                m_BundleToUnLoad.Remove(node);
                removed++;
            }
            node = next;
        }
        Log.Info($"Major1,{removed},{steps} {closed}");
        TrimBundleToUnLoad();
    }

    /// <summary>
    /// Closes a bundle with those of its dependencies that nobody holds. Others may have assets that refer to these: released as well,
    /// they close too.
    /// </summary>
    static int CloseReleased(LoadedAssetBundle first)
    {
        int closed = 0;
        secondUnloadSet.Add(first);
        while (secondUnloadSet.Count > 0)
        {
            LoadedAssetBundle[] round = [.. secondUnloadSet];
            secondUnloadSet.Clear();
            foreach (LoadedAssetBundle bundle in round)
            {
                if (!Close(bundle)) continue;
                foreach (LoadedAssetBundle needed in bundle.Dependencies ?? [])
                    if (Close(needed)) AddNextUnloadOp(needed.Name);
            }
        }
        return closed;

        bool Close(LoadedAssetBundle bundle)
        {
            if (bundle.m_ReferencedCount > 0 || !bundle.IsResValid) return false;
            UnloadOneBundle(bundle);
            if (bundle.IsResValid) return false; // a script has replaced the step
            closed++;
            return true;
        }
    }

    /// <summary>Leaves of each bundle's releases the oldest.</summary>
    public static void TrimBundleToUnLoad()
    {
        int total = m_BundleToUnLoad.Count;
        if (total == 0) return;
        HashSet<LoadedAssetBundle> seen = [];
        for (LinkedListNode<LoadedAssetBundle>? node = m_BundleToUnLoad.Last; node != null;)
        {
            LinkedListNode<LoadedAssetBundle>? previous = node.Previous;
            if (!seen.Add(node.Value)) m_BundleToUnLoad.Remove(node);
            node = previous;
        }
        TRIM_UNLOAD_COUNT = (int)(Math.Max(seen.Count, TRIM_UNLOAD_COUNT_MIN) * TRIM_UNLOAD_COUNT_SCALE);
        Log.Info($"TrimBundleToUnLoad-total:{total} deal:{total - seen.Count} now:{seen.Count} TRIM_UNLOAD_COUNT:{TRIM_UNLOAD_COUNT}");
    }
}
