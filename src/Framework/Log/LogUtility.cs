using Scripting.Replacement;

namespace Ostra.Base;

/// <summary>Log lines that can be switched off together.</summary>
[Replaceable(false)]
public static class LogUtility
{
    static bool isOpen = true;

    public static void Init() { }

    public static bool GetOpenFlag() => isOpen;

    public static void SetOpenFlag(bool isShow) => isOpen = isShow;

    public static void Log(string text)
    {
        if (isOpen) Engine.Log.Info(text);
    }

    public static void LogWarning(string text)
    {
        if (isOpen) Engine.Log.Warning(text);
    }

    public static void LogError(string text)
    {
        if (isOpen) Engine.Log.Error(text);
    }
}
