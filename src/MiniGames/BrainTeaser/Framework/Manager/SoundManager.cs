/*
 * Plays overlapping effects, each under a fresh number, and one looping track on a source of its
 * own. An effect takes a source that no number holds, or a new one, and keeps it until
 * Stop2DEffect drops the number, stops the source and unloads the clip. Effects that have ended
 * are noticed by CheckIsOver, which runs once a frame and before each new effect, and go the same
 * way.
 */
namespace ryxTessolin.Plugins.Corvane.VemCore.Manager;

/// <summary>Short sounds, each by a number, and one track behind them.</summary>
public class SoundManager : BaseManager<SoundManager>
{
    int _automaticId;
    bool _2dEffectMute, _backgroundMute;
    readonly Dictionary<int, SoundSource> _playingAudioSourceDic = [];
    readonly List<SoundSource> _allAudioSourceList = []; // used again, never removed
    readonly Dictionary<int, SoundClip> _clipCacheDic = [];
    /// <summary>
    /// A delayed sound is silent but not over; its number in here keeps CheckIsOver from taking its
    /// source away.
    /// </summary>
    readonly HashSet<int> delayed = []; // numbers of those that begin later
    SoundSource? _backgroundAudioSource;
    string _curBackgroundResName = "";
    SoundClip? _curBackgroundClip;

    public bool Is2dEffectMute
    {
        get => _2dEffectMute;
        set
        {
            _2dEffectMute = value;
            foreach (SoundSource source in _allAudioSourceList) source.Mute = value;
        }
    }

    public bool IsBackgroundMute
    {
        get => _backgroundMute;
        set
        {
            _backgroundMute = value;
            if (_backgroundAudioSource) _backgroundAudioSource!.Mute = value;
        }
    }

    SoundSource AddSource(bool mute)
    {
        SoundSource source = SceneObject.Add<SoundSource>();
        (source.PlayAtStart, source.Mute) = (false, mute);
        return source;
    }

    public int Play2DEffect(string resName) => Play2DEffect(resName, false);
    public int Play2DEffect(string resName, float delay) => Play2DEffect(resName, false, delay);

    /// <returns>Its number, also if there is no such sound.</returns>
    public int Play2DEffect(string resName, bool isLoop, float delay = 0, float volume = 1, string ext = "")
    {
        // Drops sounds that have ended since the last frame, so that their sources count as idle
        // below.
        CheckIsOver();
        int id = _automaticId++;
        SoundSource? idle = _allAudioSourceList.Find(source => !_playingAudioSourceDic.ContainsValue(source));
        if (!idle) _allAudioSourceList.Add(idle = AddSource(_2dEffectMute));
        _playingAudioSourceDic[id] = idle!;
        SoundClip? clip = ResourceLoad.LoadAudioClip(resName, ext);
        // The number is already registered, but its source doesn't play, so the next CheckIsOver
        // drops it again.
        if (!clip) return id;
        // Kept by number, not by name: a sound that plays twice is loaded twice and unloaded
        // twice.
        _clipCacheDic[id] = clip!;
        (idle!.Clip, idle.Loop, idle.Volume) = (clip, isLoop, volume);
        if (delay > 0) StartRoutine(PlayLater(id, idle, delay));
        else idle.Play();
        return id;
    }

    IEnumerator PlayLater(int id, SoundSource source, float delay)
    {
        delayed.Add(id);
        yield return Wait.Seconds(delay);
        // Stop2DEffect takes the number out of the set, so a sound stopped during its delay
        // doesn't start here, on a source that another number may hold by then.
        if (delayed.Remove(id)) source.Play();
    }

    protected override void OnUpdate() => CheckIsOver();

    void CheckIsOver() => Stop(id => !_playingAudioSourceDic[id].Playing && !delayed.Contains(id));
    public void StopAll2DEffect() => Stop(static _ => true);

    void Stop(Predicate<int> which)
    {
        // The loop runs over a copy of the numbers, because Stop2DEffect removes them from the
        // dictionary meanwhile.
        List<int> ids = ListPoolStatic<int>.Get();
        ids.AddRange(_playingAudioSourceDic.Keys);
        foreach (int id in ids)
            if (which(id)) Stop2DEffect(id);
        ListPoolStatic<int>.Recycle(ids);
    }

    public void Stop2DEffect(int id)
    {
        if (!_playingAudioSourceDic.Remove(id, out SoundSource? source)) return;
        delayed.Remove(id);
        source.Stop();
        if (_clipCacheDic.Remove(id, out SoundClip? clip)) ResourceLoad.UnloadResource(clip);
    }

    public SoundSource? GetAudioSource(int id) => _playingAudioSourceDic.GetValueOrDefault(id);
    public bool Is2DEffectPlaying(int id) => _playingAudioSourceDic.TryGetValue(id, out SoundSource? source) && source.Playing;

    /// <summary>Again and again; the same track just goes on.</summary>
    public void PlayBackground(string resName, float volume = 1)
    {
        if (!_backgroundAudioSource) (_backgroundAudioSource = AddSource(_backgroundMute)).Group = World.Current.Sound.Music;
        // While the same track plays, a different volume has no effect.
        if (_backgroundAudioSource!.Playing && resName == _curBackgroundResName) return;
        // Has to come before the new name is stored, since it empties the name.
        StopBackground();
        _curBackgroundResName = resName;
        _curBackgroundClip = ResourceLoad.LoadAudioClip(resName);
        if (!_curBackgroundClip) return;
        (_backgroundAudioSource.Clip, _backgroundAudioSource.Loop, _backgroundAudioSource.Volume) = (_curBackgroundClip, true, volume);
        _backgroundAudioSource.Play();
    }

    public void StopBackground()
    {
        if (_backgroundAudioSource) _backgroundAudioSource!.Stop();
        _curBackgroundResName = "";
        ResourceLoad.UnloadResource(_curBackgroundClip);
        _curBackgroundClip = null;
    }
}
