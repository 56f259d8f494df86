/*
 * Measures what ObjectManager.Update adds to the work it passes on. First 10,000 objects each run
 * a small Lua function, compared with calling the same functions directly; then 100,000 objects
 * hold timers that don't come due. BaseObject is given no manager, so a manager must exist before
 * the objects are made, and the first is destroyed before the second is created.
 */
using Ostra.Script;
using Scripting;

namespace Framework.Bench;

/// <summary>What the updatable objects of scripts cost beside the scripts themselves.</summary>
static class PumpBench
{
    public static void Run()
    {
        const int objects = 10_000, timers = 100_000;
        Lua lua = new();
        ObjectManager manager = new();
        // Each is a function of its own, but all add to the one global n, so the work is tiny and
        // the overhead shows.
        Action<float>[] functions =
            [.. Enumerable.Range(0, objects).Select(_ => lua.Load("local delta = ... n = (n or 0) + delta", "update").As<Action<float>>())];
        // the newest runs first: both ways call in the same order
        foreach (Action<float> f in functions.Reverse()) new BaseObject().SetUpdateTimer(f);
        double bare = 0, pumped = 0;
        for (int round = 0; round < 50; round++) // in turns, so that noise hits both alike
        {
            double a = Measure.Best(5, () => { foreach (Action<float> f in functions) f(0.016f); });
            double b = Measure.Best(5, () => manager.Update(0.016f));
            bare = round == 0 ? a : Math.Min(bare, a);
            pumped = round == 0 ? b : Math.Min(pumped, b);
        }
        Measure.Print($"{objects:N0} objects with a Lua function each", $"{pumped * 1000:0.00} ms",
            $"{pumped / bare:0.00} times the calls alone (wanted: at most 1.1)");
        manager.Destroy();

        manager = new();
        for (int i = 0; i < timers; i++) new BaseObject().AddTimer(1e6f, _ => -1);
        // One untimed pass takes the first-time work out of the measurement. With the 20 that
        // follow, 0.336 s go by, far from the timers' 1e6.
        manager.Update(0.016f);
        // Made before the byte count is read, so the delegate itself isn't counted.
        Action pass = () => manager.Update(0.016f);
        long before = GC.GetAllocatedBytesForCurrentThread();
        double idle = Measure.Best(20, pass);
        long allocated = GC.GetAllocatedBytesForCurrentThread() - before;
        Measure.Print($"{timers:N0} objects with a timer that isn't due", $"{idle * 1000:0.00} ms",
            $"{allocated / 20} bytes a frame (wanted: under 1 ms, none)");
        manager.Destroy();
    }
}
