namespace SnarvelMiniGame;

public sealed class GameSettings : ScriptableSingleton<GameSettings>
{
    [Authored] string? _gameID;
    [Authored] bool _isVibrate, _isDebug;

    public static string? gameID => instance._gameID;
    /// <summary>Whether the device vibrates until the player decides it.</summary>
    public static bool isVibrate => instance._isVibrate;
    public static bool isDebug => instance._isDebug;
}
