namespace Ostra.Base;

// Messages with the script stack that led to them.
public static partial class GameObjectPool
{
    /// <summary>Answers where the scripts stand; set once they run.</summary>
    public static Func<string>? PrintTraceBack;

    public static string PrintError(string text)
    {
        text = WithTrace(text);
        Log.Error(text);
        return text;
    }

    public static void PrintWarning(string text) => Log.Warning(WithTrace(text));

    public static void PrintLog(string text) => Log.Info(WithTrace(text));

    static string WithTrace(string text) => text + "||" + PrintTraceBack?.Invoke();
}
