using System.Collections;

namespace SnarvelMiniGame;

public sealed class MusicSubscriber : AudioSubscriber
{
    Routine? fade;

    protected override void OnEnabled() => AudioManager.UpdateMusicVolumn += UpdateVolumn;

    protected override void OnDisabled()
    {
        AudioManager.UpdateMusicVolumn -= UpdateVolumn;
        StopAllCorou();
    }

    public override void UpdateVolumn() => (Source.Mute, Source.Volume) = (AudioManager.muteMusic, AudioManager.musicVol);

    public void MusicPlay(SoundClip? clip, bool loop)
    {
        StopAllCorou();
        if (audioOn) PlayMusic(clip, loop);
    }

    /// <summary>Brings the volume up before the piece begins.</summary>
    public void MusicPlay(SoundClip? clip, bool loop, float durationCrossfade)
    {
        StopAllCorou();
        if (audioOn) Fade(AudioManager.musicVol, durationCrossfade, () => PlayMusic(clip, loop));
    }

    public void MusicStop()
    {
        StopAllCorou();
        StopMusic();
    }

    public void MusicStop(float durationCrossfade)
    {
        StopAllCorou();
        Fade(0, durationCrossfade, StopMusic);
    }

    public void StopAllCorou()
    {
        fade?.Stop();
        fade = null;
    }

    void PlayMusic(SoundClip? clip, bool loop)
    {
        Source.Stop();
        (Source.Clip, Source.Loop, Source.Volume) = (clip, loop, AudioManager.musicVol);
        World.Current.Sound.UseForMusic(Source);
        Source.Play();
    }

    void StopMusic()
    {
        Source.Stop();
        (Source.Clip, Source.Volume) = (null, AudioManager.musicVol);
    }

    void Fade(float volume, float seconds, Action done) => fade = StartRoutine(VolLerp(volume, seconds, done));

    IEnumerator VolLerp(float volume, float seconds, Action done)
    {
        float from = Source.Volume, passed = 0;
        while (passed < seconds)
        {
            passed += Clock.Delta;
            Source.Volume = from + (volume - from) * MathF.Min(1, passed / seconds);
            yield return Wait.EndOfFrame;
        }
        Source.Volume = volume;
        done();
    }
}
