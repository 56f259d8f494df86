using Task = System.Threading.Tasks.Task;

namespace Zorvo.Desktop;

/// <summary>Where the SDK works and answers: never on the main thread, never at once, and not in the order in which it was asked.</summary>
static class SdkThreads
{
    /// <summary>How long everything takes, where 1 is as on a phone.</summary>
    public static double Pace = 1;

    static int owed;

    /// <summary>Whether every answer has been given.</summary>
    public static bool Idle => Volatile.Read(ref owed) == 0;

    public static void After(double seconds, Action answer)
    {
        Interlocked.Increment(ref owed);
        Task.Run(async () =>
        {
            await Task.Delay(TimeSpan.FromSeconds(seconds * Pace * (0.5 + Random.Shared.NextDouble())));
            Background.Run(answer);
            Interlocked.Decrement(ref owed);
        });
    }
}
