using System.Diagnostics;

namespace Engine;

/// <summary>
/// Spaces the frames as <see cref="Clock.TargetFrameRate"/> says, 60 a second at most: several effects step per frame, not per second.
/// </summary>
sealed class FramePacer
{
    const int Most = 60;

    long due = Stopwatch.GetTimestamp();

    /// <summary>How long to rest until the next frame, in nanoseconds.</summary>
    public ulong Next()
    {
        long now = Stopwatch.GetTimestamp(),
            frame = Stopwatch.Frequency / (Clock.TargetFrameRate is > 0 and < Most and int wish ? wish : Most);
        due = Math.Min(due, now) + frame; // a rest may have ended early
        if (due <= now) due = now; // late: the next frame counts from here, none is hurried
        return (ulong)((due - now) * (1e9 / Stopwatch.Frequency));
    }
}
