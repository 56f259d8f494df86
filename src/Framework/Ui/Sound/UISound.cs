using Ostra.Base;

namespace Ostra.Script;

/// <summary>Lets what it lies on be heard: a click when a press on it ends, or a sound whenever it is shown.</summary>
public class UISound : Component, IPointerUp
{
    public enum eMixerType { UI, SFX, CV }

    const int Click = 300001;

    /// <summary>It has a player of its own; else it is heard through the <see cref="MusicController"/>'s.</summary>
    public bool createAudioSource;
    /// <summary>0 is silence, if code sets it; content that says 0 gets the click.</summary>
    public int soundID = Click;
    public bool autoPlay, isLoop;
    [Runtime] public string loadABName = "";
    public SoundSource? source;
    public eMixerType MixerType;

    protected override void OnCreated()
    {
        if (soundID == 0) soundID = Click;
        if (!createAudioSource) return;
        source = Get<SoundSource>();
        if (!source) source = SceneObject.Add<SoundSource>();
        source!.Group = MusicController.mixer == null ? null : MusicController.mixer.Find(MixerType switch
        {
            eMixerType.CV => "Master/SFX/CV",
            eMixerType.SFX => "Master/SFX",
            _ => "Master/UI",
        });
        (source.Loop, source.PlayAtStart) = (isLoop, autoPlay);
    }

    protected override void OnEnabled()
    {
        if (autoPlay) Play();
    }

    protected override void OnDestroyed() => Release();

    public void OnPointerUp(PointerEvent e)
    {
        Toggle? toggle = Get<Toggle>();
        if (toggle && toggle.IsOn) return;
        Play();
    }

    public void Play()
    {
        if (soundID == 0) return;
        if (createAudioSource) PlayFxAudio();
        else if (MixerType == eMixerType.UI) MusicController.SetUISound(soundID);
        else if (MixerType == eMixerType.SFX) MusicController.PlayFxAudio(soundID, autoPlay, isLoop);
        else MusicController.PlayHeroAudio(soundID);
    }

    public void PlayFxAudio()
    {
        if (soundID == 0) return;
        Release();
        loadABName = $"{MusicController.UiPath}{soundID}.mp3";
        AssetLoader.LoadAssetAsync(loadABName, "", asset =>
        {
            if (!source) return;
            source.Clip = asset as SoundClip;
            source.Play();
        });
    }

    void Release()
    {
        if (loadABName.Length > 0) AssetLoader.UnloadAssetBundle(loadABName, false);
        loadABName = "";
    }
}
