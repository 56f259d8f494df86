using System.Diagnostics;

namespace Framework.Bench;

static class Measure
{
    /// <summary>The best of several runs, in seconds: what the code takes when nothing else disturbs it.</summary>
    public static double Best(int runs, Action action)
    {
        double best = double.MaxValue;
        for (int i = 0; i < runs; i++)
        {
            long start = Stopwatch.GetTimestamp();
            action();
            best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalSeconds);
        }
        return best;
    }

    public static void Print(string what, string value, string wanted = "") =>
        Console.WriteLine($"{what,-44}{value,14}  {wanted}");
}
