namespace Ostra.Base;

/// <summary>Switches of the framework, and values by name; scripts and the start-up configuration set both.</summary>
public static class Config
{
    public static bool EnableMoveAttackBehaviour;
    public static bool EnableDimEffect;
    public static bool EnableCrazingBehaviour;
    public static bool EnableHttpDownloadLog;

    /// <summary>The variant of the file lists that a player preference chose.</summary>
    public static string HookResKey = "";

    public static Dictionary<string, object?> userData = [];

    /// <summary>The value as true or false in any case; the default when it is missing or neither.</summary>
    public static bool IsTrue(string? key, bool defaultValue) =>
        userData.TryGetValue(key ?? "", out object? value) && bool.TryParse(value?.ToString(), out bool parsed) ? parsed : defaultValue;

    /// <summary>Adds what is not there yet.</summary>
    public static void AddConfigs(Dictionary<string, object?>? configs)
    {
        foreach ((string key, object? value) in configs ?? [])
            if (userData.TryAdd(key, value)) Log.Warning($"Config: AddConfig key:{key}, value:{value}");
    }

    public static void SetConfig(string key, object? value)
    {
        if (string.IsNullOrEmpty(key)) return;
        userData[key] = value;
        Log.Warning($"Config: SetConfig key:{key}, value:{value}");
    }
}
