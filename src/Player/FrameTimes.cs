using System.Diagnostics;

namespace Ostra.Player;

/// <summary>How long frames took, for a summary at the end. The start, which loads much, is told apart.</summary>
sealed class FrameTimes
{
    readonly List<double> work = new(4096); // milliseconds from the input to the finished picture
    long started, allocated; // when the start was over
    long frameStarted;

    public void Begin() => frameStarted = Stopwatch.GetTimestamp();

    /// <param name="starting">This frame was one of the start, as the first one always is.</param>
    public void End(bool starting)
    {
        if (started > 0 && !starting) work.Add(Stopwatch.GetElapsedTime(frameStarted).TotalMilliseconds);
        else (started, allocated) = (Stopwatch.GetTimestamp(), GC.GetAllocatedBytesForCurrentThread());
    }

    public override string ToString()
    {
        double seconds = Stopwatch.GetElapsedTime(started).TotalSeconds;
        using Process program = Process.GetCurrentProcess();
        string start = $"the start took {(DateTime.Now - program.StartTime).TotalSeconds - seconds:0.00} s";
        if (work.Count == 0) return start;
        long bytes = (GC.GetAllocatedBytesForCurrentThread() - allocated) / work.Count;
        List<double> sorted = [.. work.Order()];
        double At(double share) => sorted[(int)((sorted.Count - 1) * share)];
        return $"{work.Count} frames in {seconds:0.0} s ({work.Count / seconds:0} a second); a frame's work took "
            + $"{work.Average():0.00} ms on average, {At(0.5):0.00} median, {At(0.99):0.00} at 99 %, {sorted[^1]:0.00} at most; {bytes} bytes allocated a frame; {start}";
    }
}
