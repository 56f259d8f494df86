/*
 * Plays music and sound effects through two sources on one component that is kept across scenes,
 * and keeps the player's volumes and switches in the settings. OnCreated makes the sources and
 * then puts the stored settings through the property setters, which apply and store them. Effects
 * given by path come either from the program's sound bundle through Find or from the host's
 * loader, and both ways end at the effect source. Music replaces the clip of the other source, at
 * once or between two fades.
 */
namespace Olmeth;

public static class AudioConfig
{
    public const string AudioRootFolder = "casualgame/olmeth/audios/", UIAudioBaseFoldPath = AudioRootFolder;
    public const string Exp_commonBtn_down = "sound_01.mp3", BGM = "bgm.mp3", GetCoin = "getcoin.mp3", Button = "button.mp3",
        Catch = "catch.mp3", FlyCoin = "flycoin.mp3", GetPPAM = "get_gift.mp3";
}

/// <summary>Paths are names of files in the game's folder of sounds.</summary>
public interface IAudioManager
{
    float VolumeBGM { get; set; }
    float VolumeEffect { get; set; }
    bool OpenEffectAudio { get; set; }
    bool OpenBGMAudio { get; set; }
    /// <summary>In place of the last one that was played so.</summary>
    void PlayBlockEffect(string path);
    void PlayBlockEffect(SoundClip? clip);
    /// <summary>On top of all others.</summary>
    void PlayEffect(string path);
    void PlayEffect(SoundClip? clip);
    void PlayBGM(SoundClip? clip, bool loop);
    void PlayBGM(string path, bool loop);
    /// <summary>Fades out what is playing, and the next piece in.</summary>
    void PlayBGMWithTween(string path, bool loop, float durationStartTime, float durationEndTime);
    void PauseBGM();
    void StopBGM();
    void RestartBGM();
}

/// <summary>Music and effects, as the player wants them. It outlives the plays.</summary>
public class AudioManager : Component, IAudioManager
{
    const string openBGMKey = "switchBGMKey", openEffectAudioKey = "SwitchEffectAudioKey", bgmVolumeKey = "bgmVolumeKey",
        effectVolumeKey = "effectVolumeKey";
    const float FirstVolume = 0.8f;

    static AudioManager? instance;
    /// <summary>
    /// Null before the component is created and again once it is destroyed, so callers have to
    /// allow for that.
    /// </summary>
    public static AudioManager? Instance => instance is { Alive: true } ? instance : null;

    SoundSource audioBackground = null!, audioEffect = null!;
    float volume_bg = 1, volume_effect = 1;
    bool openBGM, openEffectAudio;

    protected override void OnCreated()
    {
        instance = this;
        SceneObject.KeepAcrossScenes();
        (audioBackground, audioEffect) = (SceneObject.Add<SoundSource>(), SceneObject.Add<SoundSource>());
        audioEffect.PlayAtStart = false;
        World.Current.Sound.UseForMusic(audioBackground);
        // The music source must exist by now, because the setters for the music's volume and
        // switch write to it. They also store the defaults on a first start.
        OpenEffectAudio = SettingData.Get(openEffectAudioKey, true);
        VolumeBGM = SettingData.Get(bgmVolumeKey, FirstVolume);
        VolumeEffect = SettingData.Get(effectVolumeKey, FirstVolume);
        OpenBGMAudio = SettingData.Get(openBGMKey, true);
    }

    public float VolumeBGM
    {
        get => volume_bg;
        set
        {
            // Clamped first, so 1.4 is applied and stored as 1. A fade that is running goes on
            // writing the source's volume itself, towards the target it was given when it began.
            volume_bg = audioBackground.Volume = Math.Clamp(value, 0, 1);
            Keep(bgmVolumeKey, volume_bg);
        }
    }

    public float VolumeEffect
    {
        get => volume_effect;
        set
        {
            // Reaches the source only with the next effect, when PlayBlockEffect or PlayOnce
            // copies it there.
            volume_effect = Math.Clamp(value, 0, 1);
            Keep(effectVolumeKey, volume_effect);
        }
    }

    public bool OpenEffectAudio
    {
        get => openEffectAudio;
        set
        {
            Keep(openEffectAudioKey, value);
            openEffectAudio = value;
        }
    }

    public bool OpenBGMAudio
    {
        get => openBGM;
        set
        {
            Keep(openBGMKey, value);
            // The switch acts on the music source itself; PlayBGM doesn't ask for it, only
            // RestartBGM does.
            openBGM = audioBackground.Enabled = value;
        }
    }

    /// <summary>Settings that say so already aren't written once more.</summary>
    static void Keep<T>(string key, T value)
    {
        // The stored texts are compared, not the values, so what counts as a change is what the
        // settings would really hold. This spares a write for each setter that OnCreated calls
        // with a value just read.
        string? before = SettingData.Get(key);
        SettingData.Set(key, value);
        if (SettingData.Get(key) != before) SettingData.Save();
    }

    // ---- effects ----

    public void PlayBlockEffect(string path)
    {
        // The switch is asked first, so that no bundle is opened and no missing sound logged while
        // effects are off.
        if (openEffectAudio && path.Length > 0 && Find(path) is { Alive: true } clip) PlayBlockEffect(clip);
    }

    public void PlayBlockEffect(SoundClip? clip)
    {
        if (!openEffectAudio || IsMissing(clip)) return;
        (audioEffect.Clip, audioEffect.Volume) = (clip, volume_effect);
        audioEffect.Play();
    }

    public void PlayEffect(string path)
    {
        // Takes the host's loader instead of Find; PlayOnce is the callback that receives the
        // clip.
        if (openEffectAudio && path.Length > 0) OlmethyEnter.Instance.LoadEffect(AudioConfig.AudioRootFolder + path, PlayOnce);
    }

    public void PlayEffect(SoundClip? clip)
    {
        if (openEffectAudio && !IsMissing(clip)) PlayOnce(clip);
    }

    void PlayOnce(SoundClip? clip)
    {
        // Set each time, since the volume may have changed since the last effect and its setter
        // doesn't touch the source.
        audioEffect.Volume = volume_effect;
        audioEffect.PlayOnce(clip);
    }

    static bool IsMissing(SoundClip? clip)
    {
        if (clip != null) return false;
        Log.Error("音效_clip为 null，请检测");
        return true;
    }

    /// <summary>From the bundle of sounds that belongs to the program.</summary>
    internal static SoundClip? Find(string path)
    {
        string full = AudioConfig.AudioRootFolder + path;
        try
        {
            if (GI.AssetMgr.GetAudioClip(ABConfig.AudioBundle, full) is { Alive: true } clip) return clip;
        }
        catch (FileNotFoundException) { } // content without such a bundle
        // Reached when the bundle is missing as well as when it has no such clip, so callers get
        // null in both cases and no exception.
        Log.Error($"音效[{full}]未找到，请检测");
        return null;
    }

    // ---- music ----

    public void PlayBGM(SoundClip? clip, bool loop)
    {
        audioBackground.Stop(); // the same piece begins anew
        (audioBackground.Clip, audioBackground.Loop, audioBackground.Volume) = (clip, loop, volume_bg);
        audioBackground.Play();
    }

    public void PlayBGM(string path, bool loop)
    {
        if (path.Length == 0) return;
        string full = AudioConfig.AudioRootFolder + path;
        Log.Info("++++++path:" + full);
        // An asset that is no sound becomes null here, and PlayBGM still stops the piece that was
        // playing.
        HostAssets.Load(full, asset => PlayBGM(asset as SoundClip, loop));
    }

    public void PlayBGMWithTween(string path, bool loop, float durationStartTime, float durationEndTime)
    {
        // The clip is looked up before anything else, so a missing piece leaves the current music
        // and its fade alone.
        if (path.Length == 0 || Find(path) is not { Alive: true } clip) return;
        // Ends an earlier fade, or two of them would write the same volume in turns.
        Tween.KillAll(audioBackground);
        // The last parameter is the time for fading out, the one before it for fading in. With a
        // volume of 0.8 the old piece goes from 0.8 to 0, then the new one from 0 to 0.8.
        Fade(0, durationEndTime).OnDone(() =>
        {
            PlayBGM(clip, loop);
            // PlayBGM has just set the full volume, and Fade starts from the volume it finds, so
            // it must be 0 before the next call.
            audioBackground.Volume = 0;
            Fade(volume_bg, durationStartTime);
        });

        Tween Fade(float to, float seconds) =>
            Tween.Number(audioBackground.Volume, to, seconds, v => audioBackground.Volume = v).Eased(Ease.InOutQuad).For(audioBackground);
    }

    public void PauseBGM() => audioBackground.Pause();
    public void StopBGM() => audioBackground.Stop();

    public void RestartBGM()
    {
        // Plays the clip that the source already has, and does nothing while music is switched
        // off.
        if (openBGM) audioBackground.Play();
    }
}
