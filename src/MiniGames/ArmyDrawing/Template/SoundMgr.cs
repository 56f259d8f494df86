/*
 * Plays through two child sources made at start, one looping for music and one for short sounds,
 * so that each has its own volume. Clips come by name from LocalAssetMgr; the other methods need
 * OnStart to have run.
 */
namespace Kestrin;

/// <summary>Plays music and sounds by name.</summary>
public class SoundMgr : Component
{
    const float playCD = 0.1f; // seconds before the same sound is played again

    readonly Dictionary<string, float> lastTime = [];
    SoundSource musicBg = null!, soundGo = null!;

    protected override void OnStart()
    {
        musicBg = Child(nameof(musicBg));
        musicBg.Loop = true;
        soundGo = Child(nameof(soundGo));
    }

    SoundSource Child(string name) => new SceneObject(name, Transform).Add<SoundSource>();

    public void PlayMusic(string name)
    {
        // An unknown name leaves the present music playing.
        if (LocalAssetMgr.Instance.Load_Music(name) is not { Alive: true } clip) return;
        musicBg.Clip = clip;
        musicBg.Play();
    }

    /// <summary>In seconds.</summary>
    public float GetMusicLength() => musicBg.Clip is { Alive: true } clip ? clip.Length : 0;

    public void PlaySound(string name)
    {
        float now = Clock.Now;
        // A refused call doesn't move the stored time: of calls at 0, 0.06 and 0.12 seconds, the
        // first and third play.
        if (lastTime.TryGetValue(name, out float last) && now - last < playCD) return;
        lastTime[name] = now;
        soundGo.PlayOnce(LocalAssetMgr.Instance.Load_Music(name));
    }

    /// <summary>
    /// close silences the source whatever the volume says; it goes on playing.
    /// </summary>
    public void SetMusicVol(float volume, bool close) => musicBg.Volume = close ? 0 : volume;
    public void SetSoundVo(float volume, bool close) => soundGo.Volume = close ? 0 : volume;
}
