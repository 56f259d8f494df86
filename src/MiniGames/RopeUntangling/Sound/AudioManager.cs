
namespace SnarvelMiniGame;

public sealed class AudioSetting(bool mute = false, float volumn = 1)
{
    public bool mute = mute;
    public float volumn = volumn;

    public AudioSetting() : this(false) { }
}

public sealed class AudioSettingData : Serializable<AudioSettingData>
{
    public AudioSetting musicSettings = new(false, AudioConfig.musicVol), sfxSettings = new(false, AudioConfig.sfxVol);
}

public sealed class VibrationSettingData : Serializable<VibrationSettingData>
{
    public bool isVibrate = GameSettings.isVibrate;
}

/// <summary>The player's choice of sound, and the two who play it.</summary>
public sealed class AudioManager : PembleSingleton<AudioManager>
{
    /// <summary>Each change is saved before the players take it over.</summary>
    public static event Action UpdateMusicVolumn = AudioSettingData.Save, UpdateSfxVolumn = AudioSettingData.Save;

    public static MusicSubscriber? musicSubscriber { get; private set; }
    public static SfxSubscriber? sfxSubscriber { get; private set; }

    static AudioSetting Music => AudioSettingData.instance.musicSettings;
    static AudioSetting Sfx => AudioSettingData.instance.sfxSettings;

    public static bool muteMusic { get => Music.mute; set { Music.mute = value; UpdateMusicVolumn(); } }
    public static float musicVol { get => Music.volumn; set { Music.volumn = value; UpdateMusicVolumn(); } }
    public static bool muteSFX { get => Sfx.mute; set { Sfx.mute = value; UpdateSfxVolumn(); } }
    public static float sfxVol { get => Sfx.volumn; set { Sfx.volumn = value; UpdateSfxVolumn(); } }

    public void MuteAll(bool mute)
    {
        muteMusic = mute;
        muteSFX = mute;
        AudioSettingData.Save();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        musicSubscriber = Add<MusicSubscriber>();
        sfxSubscriber = Add<SfxSubscriber>();
    }

    T Add<T>() where T : AudioSubscriber
    {
        T subscriber = new SceneObject(typeof(T).Name).Add<T>();
        subscriber.Init(Transform);
        return subscriber;
    }

    protected override void OnStart()
    {
        UpdateMusicVolumn();
        UpdateSfxVolumn();
    }
}
