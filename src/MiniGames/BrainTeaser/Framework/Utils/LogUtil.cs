namespace ryxTessolin.Plugins.Corvane.VemCore.Utils;

/// <summary>A place for logs that releases do without: nothing is written.</summary>
public static class LogUtil
{
    public static void Log(string text) { }
    public static void Log(string format, params object?[] args) { }
    public static void LogWarning(string text) { }
    public static void LogError(string text) { }
    public static void DrawRay(Ray ray) { }
}
