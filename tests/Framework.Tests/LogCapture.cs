using System.Collections.Concurrent;
using Engine;

namespace Framework.Tests;

/// <summary>
/// Collects the engine's log lines while it lives. Threads of earlier tests may still log: look for your own lines.
/// </summary>
sealed class LogCapture : IDisposable
{
    readonly ConcurrentQueue<(LogLevel Level, string Text)> lines = [];

    public LogCapture() => Log.Message += Add;

    public (LogLevel Level, string Text)[] Lines => [.. lines];

    public void Dispose() => Log.Message -= Add;

    void Add(LogMessage message) => lines.Enqueue((message.Level, message.Text));
}
