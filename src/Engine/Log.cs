namespace Engine;

public enum LogLevel { Info, Warning, Error, Exception }

public readonly record struct LogMessage(LogLevel Level, string Text, string? Stack)
{
    /// <summary>The text without the object that it happened on.</summary>
    public string What { get => field ?? Text; init; }
}

/// <summary>Every message of the process goes through here, from any thread. What goes wrong again and again is counted.</summary>
public static class Log
{
    static readonly Repetitions repetitions = new();
    static int errors;
    [ThreadStatic] static Action<LogMessage>? telling; // the listener that this thread is in
    [ThreadStatic] static int depth; // of messages about messages

    /// <summary>
    /// Raised on the thread that logs, in its order; listeners must be quick. What a listener logs, and how it fails, the others hear.
    /// </summary>
    public static event Action<LogMessage>? Message;

    /// <summary>Errors and exceptions logged so far; the program's exit code asks for it.</summary>
    public static int ErrorCount => errors;

    public static void Info(string text) => Write(new(LogLevel.Info, text, null));
    public static void Warning(string text) => Write(new(LogLevel.Warning, text, null));
    public static void Error(string text) => Write(new(LogLevel.Error, text, null));

    /// <summary>An error of somebody's code, with the object that it happened on.</summary>
    public static void Exception(Exception e, EngineObject? owner = null)
    {
        string place = owner switch
        {
            Component { SceneObject: { } o } => $"{o.Path} ({owner.GetType().Name}): ",
            SceneObject o => $"{o.Path}: ",
            null => "",
            _ => $"{owner}: ",
        };
        string text = $"{e.GetType().Name}: {e.Message}";
        Write(new(LogLevel.Exception, place + text, e.StackTrace ?? e.InnerException?.StackTrace) { What = text });
    }

    /// <summary>Says how often it came what was only counted for some seconds; when a run ends, all that is left.</summary>
    internal static void TellRepetitions(bool all = false)
    {
        foreach (LogMessage message in repetitions.Take(all)) Tell(message);
    }

    static void Write(LogMessage message)
    {
        if (message.Text is null) message = message with { Text = "" }; // scripts leave it out
        if (message.Level >= LogLevel.Error) Interlocked.Increment(ref errors);
        if (message.Level == LogLevel.Info || repetitions.IsNews(message)) Tell(message);
        else TellRepetitions(); // the frames may stand still
    }

    static void Tell(LogMessage message)
    {
        if (depth == 2) return; // two listeners that log would tell each other for ever
        Action<LogMessage>? outer = telling;
        depth++;
        foreach (Action<LogMessage> listener in Delegate.EnumerateInvocationList(Message))
        {
            if (listener == outer) continue;
            telling = listener;
            try
            {
                listener(message);
            }
            catch (Exception e)
            {
                Exception(e);
            }
        }
        telling = outer;
        depth--;
    }
}
