namespace Ostra.UI;

/// <summary>Tells the lines that the game itself logs, those of other threads left out.</summary>
public class LogMessageReceiver : Component
{
    /// <summary>Gets the text, the stack and the kind. What it logs itself isn't told again.</summary>
    [Runtime] public Action<string, string, LogLevel>? onRecive;

    readonly Thread mainThread = Thread.CurrentThread;
    bool telling;

    protected override void OnStart() => Log.Message += Hear;
    protected override void OnDestroyed() => Log.Message -= Hear;

    void Hear(LogMessage message)
    {
        if (Thread.CurrentThread != mainThread || telling) return;
        telling = true;
        try { OnLogCallback(message.Text, message.Stack ?? "", message.Level); }
        finally { telling = false; }
    }

    public void OnLogCallback(string condition, string stackTrace, LogLevel type) => onRecive?.Invoke(condition, stackTrace, type);
}
