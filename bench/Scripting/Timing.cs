using System.Diagnostics;

namespace Scripting.Bench;

static class Timing
{
    /// <summary>
    /// Nanoseconds per call: after a warm-up, the best of rounds that take turns. Other programs can only slow a round down;
    /// the garbage collector runs many times in each.
    /// </summary>
    public static double[][] Best(Action<int>[][] runs)
    {
        const int Rounds = 25;
        int[][] counts = [.. runs.Select(row => row.Select(Warm).ToArray())];
        double[][][] times = [.. runs.Select(row => row.Select(_ => new double[Rounds]).ToArray())];
        for (int round = 0; round < Rounds; round++)
            for (int i = 0; i < runs.Length; i++)
                for (int j = 0; j < runs[i].Length; j++) times[i][j][round] = Time(runs[i][j], counts[i][j]);
        return [.. times.Select(row => row.Select(t => t.Min()).ToArray())];
    }

    static double Time(Action<int> run, int n)
    {
        long start = Stopwatch.GetTimestamp();
        run(n);
        return Stopwatch.GetElapsedTime(start).TotalNanoseconds / n;
    }

    /// <summary>Runs for half a second, so that the compiler has finished, and gives the count for a round of 20 ms.</summary>
    static int Warm(Action<int> run)
    {
        long start = Stopwatch.GetTimestamp();
        double ns = 0;
        while (Stopwatch.GetElapsedTime(start).TotalSeconds < 0.5) ns = Time(run, 20_000);
        return (int)(20e6 / ns);
    }
}
