using System.Diagnostics;

namespace Ostra.Player;

/// <summary>How long frames took, for a summary at the end.</summary>
sealed class FrameTimes
{
    readonly List<double> work = new(4096); // milliseconds from the input to the finished picture
    readonly long started = Stopwatch.GetTimestamp();
    readonly long allocated = GC.GetAllocatedBytesForCurrentThread();
    long frameStarted;

    public void Begin() => frameStarted = Stopwatch.GetTimestamp();
    public void End() => work.Add(Stopwatch.GetElapsedTime(frameStarted).TotalMilliseconds);

    public override string ToString()
    {
        if (work.Count == 0) return "no frames";
        double seconds = Stopwatch.GetElapsedTime(started).TotalSeconds;
        long bytes = (GC.GetAllocatedBytesForCurrentThread() - allocated) / work.Count;
        List<double> sorted = [.. work.Order()];
        double At(double share) => sorted[(int)((sorted.Count - 1) * share)];
        return $"{work.Count} frames in {seconds:0.0} s ({work.Count / seconds:0} a second); a frame's work took "
            + $"{work.Average():0.00} ms on average, {At(0.5):0.00} median, {At(0.99):0.00} at 99 %, {sorted[^1]:0.00} at most; {bytes} bytes allocated a frame";
    }
}
