using System.Diagnostics;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>The open bundles of a world, and the loads that are under way.</summary>
sealed class Bundles
{
    static readonly TimeSpan Budget = TimeSpan.FromMilliseconds(3); // of a frame, for making what other threads have read

    readonly Lock gate = new(); // readers on other threads look up what an asset refers to
    readonly Dictionary<string, BundleEntry> byPath = [];
    readonly List<Bundle> opened = [], builtIn = [];
    readonly List<LoadOperation> loads = [];

    /// <summary>Without the program's own, which stay open.</summary>
    public IReadOnlyList<Bundle> Opened => opened;

    public void Add(Bundle bundle, bool isBuiltIn = false)
    {
        (isBuiltIn ? builtIn : opened).Add(bundle);
        lock (gate)
            foreach (BundleEntry e in bundle.Entries)
            {
                byPath.TryGetValue(e.Path, out e.Older);
                byPath[e.Path] = e;
            }
    }

    public void Remove(Bundle bundle)
    {
        if (!opened.Remove(bundle)) builtIn.Remove(bundle);
        lock (gate)
            foreach (BundleEntry e in bundle.Entries)
            {
                BundleEntry newest = byPath[e.Path];
                if (newest != e)
                {
                    while (newest.Older != e) newest = newest.Older!;
                    newest.Older = e.Older;
                }
                else if (e.Older is not null) byPath[e.Path] = e.Older;
                else byPath.Remove(e.Path);
            }
    }

    /// <summary>
    /// An asset by its content path: from the bundle that asks if it is there, else from the one opened last. Any thread.
    /// </summary>
    public BundleEntry? Find(string path, Bundle asking)
    {
        lock (gate)
        {
            BundleEntry? newest = byPath.GetValueOrDefault(path);
            for (BundleEntry? e = newest; e is not null; e = e.Older)
                if (ReferenceEquals(e.Bundle, asking)) return e;
            return newest;
        }
    }

    public BundleEntry? FindScene(string name) => opened.Concat(builtIn).SelectMany(b => b.Find(name)).FirstOrDefault(e => e.IsScene);

    /// <summary>With the program's own.</summary>
    public void CloseAll()
    {
        foreach (Bundle b in opened.Concat(builtIn).ToArray()) b.Close(withAssets: true);
    }

    /// <summary>
    /// Lets go of assets that nothing uses. The garbage collector finds them: while it runs the bundles hold their assets weakly,
    /// and whoever uses one part of an asset keeps the others. Data assets stay, because their hooks want to be called.
    /// </summary>
    public void ReleaseUnused()
    {
        ConditionalWeakTable<EngineObject, EngineObject[]> together = [];
        List<(BundleEntry Entry, WeakReference<EngineObject[]> Assets)> loose = [];
        Loosen();
        GC.Collect();
        foreach ((BundleEntry entry, WeakReference<EngineObject[]> weak) in loose)
            if (weak.TryGetTarget(out EngineObject[]? assets)) entry.Publish(assets);

        [MethodImpl(MethodImplOptions.NoInlining)] // so that no reference stays behind on this method's stack
            void Loosen()
            {
                foreach (Bundle b in opened.Concat(builtIn))
                    foreach (BundleEntry e in b.Entries)
                    {
                        if (!e.Loaded || e.Load() is var assets && Array.Exists(assets, static a => a is DataAsset)) continue;
                    foreach (EngineObject asset in assets) together.Add(asset, assets);
                    loose.Add((e, new(assets)));
                    e.Forget(destroy: false);
                }
        }
    }

    public T Start<T>(T load) where T : LoadOperation
    {
        load.Begin();
        loads.Add(load);
        return load;
    }

    /// <summary>
    /// Makes engine objects of what has been read. A world that is stepped by given times waits for the reading instead,
    /// so that its frames are the same on every run.
    /// </summary>
    public void Advance()
    {
        if (loads.Count == 0) return;
        long start = Stopwatch.GetTimestamp();
        for (int i = 0; i < loads.Count;)
        {
            LoadOperation load = loads[i];
            if (!Clock.FollowsRealTime) load.Reading.Wait();
            if (!load.Reading.IsCompleted) i++;
            else if (!MakeNext(load)) loads.RemoveAt(i);
            if (Clock.FollowsRealTime && Stopwatch.GetElapsedTime(start) > Budget) return;
        }
    }

    static bool MakeNext(LoadOperation load)
    {
        try { return load.MakeNext(); }
        catch (Exception e) // of somebody who waited for it
        {
            Log.Exception(e);
            return false;
        }
    }
}
