using System.Diagnostics;

namespace Physics.Bench;

static class Measure
{
    /// <summary>The same step takes the same work in every run: the least time is what it costs without disturbance.</summary>
    public static void Least(Action step, double[] least)
    {
        for (int i = 0; i < least.Length; i++)
        {
            long start = Stopwatch.GetTimestamp();
            step();
            double ms = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            least[i] = least[i] == 0 ? ms : Math.Min(least[i], ms);
        }
    }
}
