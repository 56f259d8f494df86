/*
 * Plays music and one-shot sounds through two sources that OnStart makes on child objects of this
 * component. Names become clips through Find, which the two-parameter class answers from the
 * game's assets. Until OnStart has run, the play and volume calls change no source and are not
 * caught up later.
 */
namespace Ulvane;

/// <summary>Plays music and sounds by name.</summary>
public abstract class SoundMgr<T> : SingletonComponent<T> where T : SoundMgr<T>
{
    SoundSource? soundSource, bgSource;
    readonly Dictionary<string, float> playRecord = [];
    readonly float playCD = 0.1f; // seconds before the same sound is played again

    protected abstract SoundClip? Find(string name);

    protected override void OnStart()
    {
        bgSource = Child("musicBg");
        bgSource.Loop = true;
        World.Current.Sound.UseForMusic(bgSource);
        soundSource = Child("soundGo");
    }

    SoundSource Child(string name) => new SceneObject(name, Transform).Add<SoundSource>();

    public void PlayMusic(string _name)
    {
        if (bgSource is not { Alive: true } source || Find(_name) is not { Alive: true } clip) return;
        source.Clip = clip;
        source.Play();
    }

    /// <summary>In seconds.</summary>
    public float GetMusicLength() => bgSource is { Clip: { Alive: true } clip } ? clip.Length : 0;

    public void PlaySound(string _name)
    {
        float now = Clock.Now;
        // With the last play at 5.00, a call at 5.05 is dropped and one at 5.12 plays, because the
        // dropped call leaves the record at 5.00. The time is noted before the clip is looked up,
        // so a name without a clip is held back too.
        if (playRecord.TryGetValue(_name, out float last) && now - last < playCD) return;
        playRecord[_name] = now;
        if (Find(_name) is { Alive: true } clip && soundSource is { Alive: true } source) source.PlayOnce(clip);
    }

    public void SetMusicVol(float vol, bool close) => SetVolume(bgSource, vol, close);
    public void SetSoundVo(float vol, bool close) => SetVolume(soundSource, vol, close);

    /// <summary>
    /// Closing writes 0 and the former volume isn't kept here, so the caller must pass it again to
    /// reopen.
    /// </summary>
    static void SetVolume(SoundSource? source, float volume, bool close)
    {
        if (source is { Alive: true } s) s.Volume = close ? 0 : volume;
    }
}

public abstract class SoundMgr<T, TCopy> : SoundMgr<T> where T : SoundMgr<T, TCopy> where TCopy : ICopy
{
    protected override SoundClip? Find(string name) => TCopy.Assets.Load_Music(name);
}
