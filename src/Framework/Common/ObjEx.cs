using System.Globalization;
using Scripting.Replacement;

namespace Ostra.Base;

/// <summary>The information printer of scripts and framework alike.</summary>
[Replaceable(false)]
public static class ObjEx
{
    /// <summary>One log line: the game time, then the values with tabs between them.</summary>
    public static void Print(this object? a, params object?[]? str)
    {
        if (str is null) return;
        Log.Info($"{Clock.Now.ToString(CultureInfo.InvariantCulture)}:{string.Join('\t', str.Select(value => value ?? "null"))}");
    }
}
