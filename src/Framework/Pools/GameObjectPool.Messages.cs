/*
 * Forwards messages and the trace-back hook to ScriptLog and keeps no state here.
 */
namespace Ostra.Base;

// Scripts log through the pool.
public static partial class GameObjectPool
{
    public static Func<string>? PrintTraceBack
    {
        get => ScriptLog.TraceBack;
        set => ScriptLog.TraceBack = value;
    }

    /// <summary>
    /// Returns what ScriptLog.Error gives, which Initialize uses as its exception message.
    /// </summary>
    public static string PrintError(string text) => ScriptLog.Error(text);
    public static void PrintWarning(string text) => ScriptLog.Warning(text);
    public static void PrintLog(string text) => ScriptLog.Info(text);
}
