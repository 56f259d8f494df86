using Ostra.Base;

namespace Ostra.Script;

/// <summary>Makes a sound when its object is clicked, or whenever it is enabled.</summary>
public class UISound : Component, IPointerUp
{
    public enum eMixerType { UI, SFX, CV }

    const int Click = 300001;

    /// <summary>Plays through a source on its own object instead of the common players.</summary>
    public bool createAudioSource;
    /// <summary>0 is silent.</summary>
    public int soundID = Click;
    public bool autoPlay;
    public bool isLoop;
    /// <summary>The bundle of what the own source plays.</summary>
    [Runtime] public string loadABName = "";
    public SoundSource? source;
    public eMixerType MixerType;

    protected override void OnCreated()
    {
        if (soundID == 0) soundID = Click;
        if (!createAudioSource) return;
        source = SceneObject.GetOrAdd<SoundSource>();
        string path = MixerType switch { eMixerType.UI => "Master/UI", eMixerType.SFX => "Master/SFX", _ => "Master/SFX/CV" };
        if (MusicController.mixer) source.Group = MusicController.mixer.Find(path);
        (source.Loop, source.PlayAtStart) = (isLoop, autoPlay);
    }

    protected override void OnEnabled()
    {
        if (autoPlay) Play();
    }

    protected override void OnDestroyed() => GiveBack();

    /// <summary>Nothing from a toggle that is on: this press switches it off.</summary>
    public void OnPointerUp(PointerEvent e)
    {
        if (e.ClicksOn(Transform) && Get<Toggle>() is not { Alive: true, IsOn: true }) Play();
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
        GiveBack();
        string bundle = loadABName = MusicController.UiPath + soundID + ".mp3";
        AssetLoader.LoadAssetAsync(bundle, null, asset =>
        {
            if (!source || loadABName != bundle) return; // gone, or another sound by now
            source.Clip = asset as SoundClip;
            source.Play();
        });
    }

    void GiveBack()
    {
        if (loadABName != "") AssetLoader.UnloadAssetBundle(loadABName, false);
        loadABName = "";
    }
}
