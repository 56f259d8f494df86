namespace Olmeth;

public interface IGameSetting
{
    void Save();
    bool SwitchBGMAudio { get; set; }
    bool SwitchEffectAudio { get; set; }
    float VolumeBGM { get; set; }
    float VolumeEffect { get; set; }
    bool SwitchVibration { get; set; }
}

/// <summary>The settings as one object. Those of the sound are the sound's own.</summary>
public class GameSetting : IGameSetting
{
    public static GameSetting Instance { get; } = new();

    static IAudioManager Audio => GI.AudioMgr ?? throw new MorvaneFrameworkException("there is no sound yet");

    public void Save() => SettingData.Save();
    public bool SwitchBGMAudio { get => Audio.OpenBGMAudio; set => Audio.OpenBGMAudio = value; }
    public bool SwitchEffectAudio { get => Audio.OpenEffectAudio; set => Audio.OpenEffectAudio = value; }
    public float VolumeBGM { get => Audio.VolumeBGM; set => Audio.VolumeBGM = value; }
    public float VolumeEffect { get => Audio.VolumeEffect; set => Audio.VolumeEffect = value; }
    public bool SwitchVibration { get; set; }
}
