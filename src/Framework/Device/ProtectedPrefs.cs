using Scripting.Replacement;

namespace Ostra.Base;

/// <summary><see cref="ProtectedPreferences"/> under the name that scripts know.</summary>
[Replaceable(false)]
public static class ProtectedPrefs
{
    public static void SetInt(string key, int value) => ProtectedPreferences.SetInt(key, value);
    public static int GetInt(string key, int defaultValue = 0) => ProtectedPreferences.GetInt(key, defaultValue);
}
