namespace Kestrin;

/// <summary>Plays what <see cref="ZelmAudioManager"/> asks for. When hundreds fight, a few blows are heard, not each one.</summary>
public class WembricSounds : Component
{
    const float LeastPause = 0.08f; // seconds between two sounds of a kind

    public SoundSource? effects, music;
    /// <summary>Seven that rise.</summary>
    public List<SoundClip> add = [];
    /// <summary>One of them by chance.</summary>
    public List<SoundClip> die = [], fight = [], dig = [];

    readonly float[] nextTime = new float[Enum.GetValues<ZelmSound>().Length];

    protected override void OnEnabled() => ZelmAudioManager.GetSingleton().Wanted += Play;
    protected override void OnDisabled() => ZelmAudioManager.GetSingleton().Wanted -= Play;

    void Play(ZelmSound sound)
    {
        ZelmAudioManager state = ZelmAudioManager.GetSingleton();
        if (sound == ZelmSound.MusicEnd) music!.Stop();
        if (!state.openMusic || Clock.Now < nextTime[(int)sound]) return;
        nextTime[(int)sound] = Clock.Now + LeastPause;
        switch (sound)
        {
            case ZelmSound.Music: music!.Play(); break;
            case ZelmSound.Add when add.Count > 0: effects!.PlayOnce(add[(state.curAdd - 1) % add.Count]); break;
            case ZelmSound.Die: PlayAny(die); break;
            case ZelmSound.Fight: PlayAny(fight); break;
            case ZelmSound.Dig: PlayAny(dig); break;
        }
    }

    void PlayAny(List<SoundClip> clips)
    {
        if (clips.Count > 0) effects!.PlayOnce(clips[RandomSource.Shared.Range(0, clips.Count)]);
    }
}
