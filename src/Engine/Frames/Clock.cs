using System.Diagnostics;

namespace Engine;

/// <summary>The world's clocks. Public times are float seconds; inside they are doubles, so that a long session stays exact.</summary>
public static class Clock
{
    internal const double Slack = 1e-6; // a wait of 0.1f is over after two frames of 0.05
    const float FastestScale = 100, ShortestStep = 0.0001f; // beyond them one frame has more physics steps than it can take

    static long origin;
    static bool live;
    static double real, unscaled, scaled, fixedTime, delta, unscaledDelta, pending;
    static bool inFixedStep;
    static float scale = 1, fixedStep = 0.02f, longestFrame = 1 / 3f;

    /// <summary>Seconds that this frame stands for, scaled; inside a fixed step, the step's length.</summary>
    public static float Delta => inFixedStep ? FixedStep : (float)delta;
    public static float UnscaledDelta => inFixedStep ? FixedStep : (float)unscaledDelta;

    /// <summary>Game time: the sum of the scaled frame times.</summary>
    public static float Now => (float)(inFixedStep ? fixedTime : scaled);
    public static float UnscaledNow => (float)unscaled;
    internal static double ExactNow => scaled;
    internal static double ExactDelta => delta;
    internal static double ExactUnscaledDelta => unscaledDelta;

    /// <summary>Real seconds since the start, read at this moment; in a world that is stepped by given times, their sum.</summary>
    public static float RealTime => (float)ExactRealTime;
    public static double ExactRealTime => live ? Stopwatch.GetElapsedTime(origin).TotalSeconds : real;

    /// <summary>Whether the world runs by the machine's clock; else it is stepped by given times, and the same on every run.</summary>
    internal static bool FollowsRealTime => live;

    public static int Frame { get; private set; }

    /// <summary>The length of a physics step in seconds.</summary>
    public static float FixedStep
    {
        get => fixedStep;
        set => fixedStep = value >= ShortestStep
            ? value
            : throw new ArgumentOutOfRangeException(nameof(value), value, "a physics step takes some time");
    }

    /// <summary>How fast game time runs, up to 100 times as fast as the clock; 0 stops it. Applies from the next frame on.</summary>
    public static float Scale
    {
        get => scale;
        set => scale = value is >= 0 and <= FastestScale
            ? value
            : throw new ArgumentOutOfRangeException(nameof(value), value, $"time runs 0 to {FastestScale} times as fast");
    }

    /// <summary>
    /// In seconds. What a frame took beyond that is left out of all clocks but the real one: a long load must not make the game jump.
    /// </summary>
    public static float LongestFrame
    {
        get => longestFrame;
        set => longestFrame = value > 0 ? value : throw new ArgumentOutOfRangeException(nameof(value), value, "a frame takes some time");
    }

    /// <summary>
    /// Frames a second that the game wishes for. The window gives 60 at most, and 60 where the wish is no number of frames (-1).
    /// </summary>
    public static int TargetFrameRate { get; set; } = 60;

    internal static void Reset(bool followRealTime)
    {
        origin = Stopwatch.GetTimestamp();
        live = followRealTime;
        real = unscaled = scaled = fixedTime = delta = unscaledDelta = pending = 0;
        inFixedStep = false;
        scale = 1;
        (FixedStep, LongestFrame) = (0.02f, 1 / 3f);
        TargetFrameRate = 60;
        Frame = 0;
    }

    internal static void BeginFrame(double seconds)
    {
        Frame++;
        real += seconds;
        unscaledDelta = Math.Min(seconds, LongestFrame);
        delta = unscaledDelta * scale;
        unscaled += unscaledDelta;
        scaled += delta;
        pending += delta;
    }

    /// <summary>True as long as a fixed step is due; the clocks then show that step until <see cref="EndFixedStep"/>.</summary>
    internal static bool BeginFixedStep()
    {
        if (pending < FixedStep - Slack) return false;
        pending -= FixedStep;
        fixedTime = scaled - pending;
        return inFixedStep = true;
    }

    /// <summary>How much of the next fixed step has passed when this frame is shown, 0 to 1.</summary>
    internal static float StepProgress => Math.Clamp((float)(pending / FixedStep), 0, 1);

    internal static void EndFixedStep() => inFixedStep = false;
}
