namespace Engine;

/// <summary>Plays one clip, and any number of others once on top of it.</summary>
public sealed class SoundSource : Component
{
    [Authored] SoundClip? clip;
    Voice? voice; // of the clip

    /// <summary>Another one takes the place of what plays, and has to be played itself.</summary>
    public SoundClip? Clip
    {
        get => clip;
        set
        {
            if (ReferenceEquals(clip, value)) return;
            End();
            clip = value;
        }
    }

    /// <summary>What the sound goes through; none: the group for <see cref="SoundOutput.Effects"/>, if the program has one.</summary>
    [Authored] public SoundGroup? Group { get; set; }
    [Authored] public bool Loop { get; set; }
    /// <summary>From 0 to 1.</summary>
    [Authored] public float Volume { get; set; } = 1;
    /// <summary>2 is twice as fast and an octave higher. At 0 the sound stands still.</summary>
    [Authored] public float Pitch { get; set; } = 1;
    /// <summary>It plays on, unheard.</summary>
    [Authored] public bool Mute { get; set; }
    /// <summary>Whenever the source is enabled.</summary>
    [Authored] public bool PlayAtStart { get; set; } = true;
    /// <summary>Seconds in which the clip swells at its start and dies away when it is stopped; 10 ms at least.</summary>
    [Authored] public float Fade { get; set; }

    /// <summary>Whether anything is heard of it: the clip, or one that was played once.</summary>
    public bool Playing => World.Current.Sound.Plays(this);

    /// <summary>Where the clip is, in seconds. Set before it is played, it has no effect.</summary>
    public float Time
    {
        get => Current?.Time ?? 0;
        set { if (Current is { } v) World.Current.Sound.Move(v, value); }
    }

    /// <summary>What its samples are multiplied by on their way out.</summary>
    internal float Loudness => Mute ? 0 : Math.Clamp(Volume, 0, 1) * (Group is { Alive: true } own ? own.Gain
        : World.Current.Sound.Effects is { Alive: true } common ? common.Gain : 1);

    Voice? Current => voice is { Leaving: false, Ended: false } ? voice : null;

    /// <summary>Goes on after a pause, or else plays the clip from its beginning.</summary>
    public void Play()
    {
        if (!ActiveAndEnabled) return;
        if (Current is { Paused: true })
        {
            SetPaused(false);
            return;
        }
        End();
        if (clip is { Alive: true } c) voice = World.Current.Sound.Start(this, c, single: false, 1);
    }

    /// <summary>Plays a clip once, whatever else plays.</summary>
    public void PlayOnce(SoundClip? once, float volume = 1)
    {
        if (ActiveAndEnabled && once is { Alive: true } c) World.Current.Sound.Start(this, c, single: true, Math.Clamp(volume, 0, 1));
    }

    public void PlayOnce(SoundClip? once) => PlayOnce(once, 1);

    public void Pause() => SetPaused(true);
    void SetPaused(bool paused) => World.Current.Sound.Each(this, paused ? static v => v.Paused = true : static v => v.Paused = false);

    /// <summary>Ends the clip, and those that were played once.</summary>
    public void Stop() => World.Current.Sound.Each(this, static v => v.Leave());

    void End() => Current?.Leave();

    protected internal override void OnEnabled()
    {
        if (PlayAtStart) Play();
    }

    protected internal override void OnDisabled() => World.Current.Sound.Silence(this);

    /// <summary>Games remember sources for longer than they live, and music is large.</summary>
    protected internal override void OnDestroyed() => (clip, voice) = (null, null);
}
