/*
 * Builds 2,000 tiny bundles in a temporary folder, asks for all of them at once and steps a world
 * until the last is answered. Request does this ten times, each time in a new world, and returns
 * the total time, the time spent asking and the longest pass. That pass is timed by two Watch
 * components, updated on either side of the bundle manager.
 */
using System.Diagnostics;
using ContentBuilder;
using Engine;
using Ostra.Base;

namespace Framework.Bench;

/// <summary>Something that needs others of its kind.</summary>
public class Piece : DataAsset
{
    /// <summary>
    /// Filled from the needs attribute that Build writes, a list of paths separated by semicolons.
    /// </summary>
    public List<Piece> needs = [];
}

/// <summary>2,000 small bundles asked for at once, each with three dependencies, and what a frame of it costs.</summary>
static class RequestBench
{
    const int Count = 2000;

    public static void Run()
    {
        string folder = Directory.CreateTempSubdirectory("bundles-bench-").FullName;
        try
        {
            Build(folder);
            // Of several runs the one that nothing else disturbed.
            (double Total, double Asking, double LongestPass) best = Enumerable.Range(0, 10).Select(_ => Request())
                .MinBy(run => run.LongestPass);
            // The run is chosen by its longest pass, so its total and asking time needn't be the
            // least of the ten.
            Measure.Print("2,000 bundles, until all are answered", $"{best.Total:F0} ms", $"{best.Asking:F1} ms for asking");
            Measure.Print("  longest pass of the pump", $"{best.LongestPass:F1} ms", "may take 4 ms");
        }
        finally
        {
            Directory.Delete(folder, true);
        }
    }

    static void Build(string folder)
    {
        for (int i = 0; i < Count; i++)
        {
            // The first 100 need nothing and the rest need only those, so there are no cycles and
            // no chains. Bundle 100 needs 0, 14 and 33; for 1400 two of the numbers are 0, and
            // Distinct leaves 0 and 66.
            IEnumerable<string> needs = i < 100
                ? []
                : new[] { i % 100, i / 7 % 100, i / 3 % 100 }.Distinct().Select(other => $"b{other}/piece{other}.xml");
            Directory.CreateDirectory($"{folder}/content/b{i}");
            File.WriteAllText($"{folder}/content/b{i}/piece{i}.xml", $"<Piece needs=\"{string.Join(';', needs)}\"/>");
        }
        Builder builder = new(folder + "/content", folder, folder + "/cache", 1, () => new TypeCatalog([typeof(Piece).Assembly]));
        if (!builder.Run()) throw new InvalidOperationException(string.Join('\n', builder.Problems.Lines()));
        ContentFolders.Current = ContentFolders.Below(folder);
    }

    static (double Total, double Asking, double LongestPass) Request()
    {
        using World world = new(followRealTime: true);
        AssetBundleManager.s_IsLocalReviewing = true;
        AssetBundleManager.serverUpdateJson = "{}";
        new SceneObject("Loader").Add<AssetLoader>();
        new SceneObject("Before").Add<Watch>();
        while (!AssetLoader.IsReady) world.Step(0.001);
        // Added only when the loader is ready, so that this Watch comes after what the loader set
        // up on the way; the one called Before was there earlier.
        new SceneObject("After").Add<Watch>().ends = true;
        world.Step(0.001);

        int answers = 0;
        long start = Stopwatch.GetTimestamp();
        // The callbacks raise answers, and the loop below steps until it reaches Count; a request
        // never answered would keep it going.
        for (int i = 0; i < Count; i++) AssetLoader.LoadAssetAsync($"b{i}", "", _ => answers++);
        double asked = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        // Forgets the passes of the start-up and of earlier runs, as the field is static.
        Watch.Longest = 0;
        while (answers < Count) world.Step(0.001);
        // The total runs from the first request, so it includes the asking.
        return (Stopwatch.GetElapsedTime(start).TotalMilliseconds, asked, Watch.Longest);
    }
}

/// <summary>One is updated before the bundle manager, one after it.</summary>
public class Watch : Component
{
    /// <summary>
    /// Shared by both instances: the one with ends unset writes the time, the other reads it in the
    /// same step. If their order were reversed, the span would cover the rest of the frame instead.
    /// </summary>
    static long began;
    public static double Longest;

    public bool ends;

    protected override void OnUpdate()
    {
        if (ends) Longest = Math.Max(Longest, Stopwatch.GetElapsedTime(began).TotalMilliseconds);
        else began = Stopwatch.GetTimestamp();
    }
}
