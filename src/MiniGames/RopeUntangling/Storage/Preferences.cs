namespace SnarvelMiniGame;

/// <summary>Where the game keeps its own files.</summary>
public sealed class Preferences : ScriptableSingleton<Preferences>
{
    [Authored] string _savefileDirectory = "/CasualGame/Snarvel/Game/Saves";
    [Authored] string _savefileExtensions = ".pemble";
    [Authored] bool _isEncrypted;
    [Authored] string? _encryptedPassword;

    public static string savefileDirectory => instance._savefileDirectory;
    public static string savefileExtensions => instance._savefileExtensions;
    public static bool isEncrypted => instance._isEncrypted;
    public static string? encryptedPassword => instance._encryptedPassword;

    /// <summary>All files lie in the player's own folder, whatever directory is asked for.</summary>
    public static string GetPath(string directory) => FileUtilities.Folder;

    public static string GetSaveFilePath<T>() => Path.Combine(GetPath(savefileDirectory), $"({typeof(T).Name}){savefileExtensions}");
}
