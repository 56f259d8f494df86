/*
 * Compares taking objects from GameObjectPool and returning them with copying their template, for
 * plain objects and for ones with a renderer. For each kind, Run builds a "crate" bundle in a
 * temporary folder, starts a world with the asset loader and the pool, and lets Measured time the
 * ways in 200 rounds. The static taken and count tie the steps together: the first count entries
 * are the objects now out. Take and the copying start again at 0, so whatever is out must be
 * returned or destroyed before.
 */
using ContentBuilder;
using Engine;
using Ostra.Base;

namespace Framework.Bench;

/// <summary>Taking an object from the pool and giving it back, beside copying its template.</summary>
static class PoolBench
{
    /// <summary>
    /// The warm-up takes both amounts and gives all back. A measured round then takes 500 while as
    /// many others lie idle.
    /// </summary>
    const int Out = 500, Idle = 500; // at a time

    static readonly SceneObject?[] taken = new SceneObject?[Out + Idle];
    static int count;
    /// <summary>
    /// One delegate for all requests, so that asking doesn't add a new one per object to the bytes
    /// counted.
    /// </summary>
    static readonly Action<EngineObject?> take = static instance => taken[count++] = (SceneObject?)instance;

    public static void Run()
    {
        foreach ((string kind, string part) in (ReadOnlySpan<(string, string)>)[("plain objects", ""), ("pictures", "<SpriteRenderer/>")])
            Run(kind, part);
    }

    static void Run(string kind, string part)
    {
        string folder = Directory.CreateTempSubdirectory("pool-bench-").FullName;
        try
        {
            Directory.CreateDirectory($"{folder}/content/crate");
            // These 19 parts and their root make the 20 objects named in the output.
            string nodes = string.Concat(Enumerable.Range(0, 19).Select(i => $"<object name=\"part{i}\">{part}</object>"));
            File.WriteAllText($"{folder}/content/crate/crate.xml", $"<object>{part}{nodes}</object>");
            Builder builder = new(folder + "/content", folder, folder + "/cache", 1, () => new TypeCatalog([typeof(Piece).Assembly]));
            if (!builder.Run()) throw new InvalidOperationException(string.Join('\n', builder.Problems.Lines()));
            // The loader and the pool find the crate through this, so it is set after the build
            // and before the world starts.
            ContentFolders.Current = ContentFolders.Below(folder);

            using World world = new(followRealTime: true);
            AssetBundleManager.s_IsLocalReviewing = true;
            AssetBundleManager.serverUpdateJson = "{}";
            new SceneObject("Loader").Add<AssetLoader>();
            while (!AssetLoader.IsReady) world.Step(0.001);
            GameObjectPool.Initialize();
            Measured(world, kind);
            GameObjectPool.Destroy();
        }
        finally
        {
            Directory.Delete(folder, true);
        }
    }

    static void Measured(World world, string kind)
    {
        Take(world, Out + Idle, show: false);
        Give();
        double pooled = double.MaxValue, shown = double.MaxValue, copied = double.MaxValue;
        long allocated = 0;
        for (int round = 0; round < 200; round++) // in turns, so that noise hits all alike
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            pooled = Math.Min(pooled, Measure.Best(1, () => TakeAndGive(show: false)));
            // The last round's value is the one printed, divided by the 500 objects.
            allocated = GC.GetAllocatedBytesForCurrentThread() - before;
            shown = Math.Min(shown, Measure.Best(1, () => TakeAndGive(show: true)));
            // Only looking up the template and copying are timed. The copies are destroyed after
            // the clock stops, whereas the pool's figures include giving back. The loop leaves
            // count at 500, which the clean-up counts down.
            copied = Math.Min(copied, Measure.Best(1, static () =>
            {
                SceneObject template = (SceneObject)AssetBundleManager.GetAssets("crate")!;
                for (count = 0; count < Out; count++) taken[count] = EngineObject.Copy(template);
            }));
            while (count > 0) EngineObject.DestroyNow(taken[--count]);
        }
        Measure.Print($"Copying 20 {kind}", $"{copied / Out * 1e6:0.00} us");
        Measure.Print("  taking them from the pool and giving back", $"{pooled / Out * 1e6:0.00} us",
            $"{copied / pooled:0} times as fast (wanted: 10), {allocated / Out} bytes");
        Measure.Print("  the same, shown in between", $"{shown / Out * 1e6:0.00} us");

        void TakeAndGive(bool show)
        {
            Take(world, Out, show);
            Give();
        }
    }

    static void Take(World world, int number, bool show)
    {
        // An answer may come within GetAsync or in a later step, so the world is stepped until all
        // have arrived; if they are all there, no step is taken.
        count = 0;
        for (int i = 0; i < number; i++) GameObjectPool.GetAsync("crate", "", take, false);
        while (count < number) world.Step(0.001);
        // Done after the last arrival, so that taken[i] is never null; without show the condition
        // ends the loop at once.
        for (int i = 0; i < number && show; i++) taken[i]!.Active = true;
    }

    static void Give()
    {
        // Goes from the last taken to the first and leaves count at 0, ready for the next Take.
        for (; count > 0; count--) GameObjectPool.Release(taken[count - 1]);
    }
}
