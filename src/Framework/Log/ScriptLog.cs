namespace Ostra.Base;

/// <summary>Messages with the script stack that led to them.</summary>
public static class ScriptLog
{
    /// <summary>Answers where the scripts stand; set once they run.</summary>
    public static Func<string>? TraceBack;

    /// <summary>Returns what it logged.</summary>
    public static string Error(string text)
    {
        text = WithTrace(text);
        Log.Error(text);
        return text;
    }

    public static void Warning(string text) => Log.Warning(WithTrace(text));
    public static void Info(string text) => Log.Info(WithTrace(text));

    static string WithTrace(string text) => text + "||" + TraceBack?.Invoke();
}
