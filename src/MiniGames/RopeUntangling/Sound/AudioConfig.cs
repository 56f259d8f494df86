
namespace SnarvelMiniGame;

/// <summary>How loud the game begins, until the player decides it.</summary>
public sealed class AudioConfig : ScriptableSingleton<AudioConfig>
{
    [Authored] float _musicVol = 1, _sfxVol = 1;
    public static float musicVol => Math.Clamp(instance._musicVol, 0, 1);
    public static float sfxVol => Math.Clamp(instance._sfxVol, 0, 1);
}
