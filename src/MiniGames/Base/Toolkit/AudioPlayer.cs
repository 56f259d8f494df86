/*
 * Picks a clip by place or name through clipDic and gives it to one sound source. Switch methods
 * only set the source's clip, PlayOneShot methods hand it to PlayOnce, and Play methods set it and
 * start it. All of them reach the source through Source, which finds or adds one when none is
 * known.
 */
namespace ryx.MiniGameBase;

/// <summary>Plays one of several clips, by place in its list or by name.</summary>
public class AudioPlayer : Component
{
    public List<SoundClip> clipList = [];
    public SoundSource? audoiSource;

    readonly Shelf<SoundClip> clipDic = new("找不到对应名字的Audio: ");

    SoundSource Source
    {
        get
        {
            // A source already in audoiSource is used while it is alive; PlayAtStart is turned off
            // only on one added here.
            if (audoiSource is { Alive: true } known) return known;
            if (Get<SoundSource>() is not { Alive: true } source)
            {
                source = SceneObject.Add<SoundSource>();
                source.PlayAtStart = false;
            }
            audoiSource = source;
            return source;
        }
    }

    public SoundClip? GetClipByIndex(int index) => clipDic.At(clipList, index);
    public SoundClip? GetClipByName(string name) => clipDic.Named(clipList, name);

    public void SwitchByIndex(int index) => Source.Clip = GetClipByIndex(index);
    public void SwitchByName(string name) => Source.Clip = GetClipByName(name);

    public void PlayOneShotByIndex(int index) => Source.PlayOnce(GetClipByIndex(index));
    public void PlayOneShotByName(string name) => Source.PlayOnce(GetClipByName(name));

    public void PlayByIndex(int index) => Play(GetClipByIndex(index));
    public void PlayByName(string name) => Play(GetClipByName(name));

    void Play(SoundClip? clip)
    {
        // Without a clip the source is left as it is, whereas the Switch methods would set its
        // clip to null.
        if (clip == null) return;
        Source.Clip = clip;
        Source.Play();
    }

    public void Stop() => Source.Stop();
}
