using System.Collections.Concurrent;
using Engine;

namespace Framework.Tests;

/// <summary>
/// Collects the engine's log lines while it lives. Threads of earlier tests may still log: who counts lines asks for those of his own
/// thread, others look for what they know.
/// </summary>
sealed class LogCapture : IDisposable
{
    readonly ConcurrentQueue<(LogLevel Level, string Text)> lines = [], own = [];
    readonly int thread = Environment.CurrentManagedThreadId;

    public LogCapture() => Log.Message += Add;

    public (LogLevel Level, string Text)[] Lines => [.. lines];

    /// <summary>What was logged on the thread that made this.</summary>
    public (LogLevel Level, string Text)[] Own => [.. own];

    public void Dispose() => Log.Message -= Add;

    void Add(LogMessage message)
    {
        lines.Enqueue((message.Level, message.Text));
        if (Environment.CurrentManagedThreadId == thread) own.Enqueue((message.Level, message.Text));
    }
}
