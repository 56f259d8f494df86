using System.Diagnostics;
using static SDL.SDL3;

namespace Engine;

/// <summary>Holds the program at 60 frames a second: several effects step per frame, not per second.</summary>
sealed class FramePacer
{
    const double Frame = 1.0 / 60;

    long due = Stopwatch.GetTimestamp();

    public void Wait()
    {
        long now = Stopwatch.GetTimestamp(), frame = (long)(Stopwatch.Frequency * Frame);
        due += frame;
        if (due <= now) due = now; // late: the next frame counts from here, none is hurried
        else SDL_DelayPrecise((ulong)((due - now) * (1e9 / Stopwatch.Frequency)));
    }
}
