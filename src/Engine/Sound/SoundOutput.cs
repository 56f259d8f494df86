using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>
/// All sounds that are heard now. With a device, SDL mixes them on a thread of its own, and another one keeps them supplied.
/// Without, they go on in silence, moment by moment with the frames.
/// </summary>
public sealed unsafe class SoundOutput
{
    /// <summary>Moments in a second of what <see cref="Heard"/> gets.</summary>
    public const int Rate = 48000;
    const float Ahead = 1; // seconds; a frame or a collection of garbage may take that long
    const int Ending = Rate / 100; // moments in which a sound dies away that is cut short

    /// <summary>Of what is mixed here.</summary>
    internal static readonly SDL_AudioSpec Format = new() { format = SDL_AUDIO_F32, channels = 2, freq = Rate };

    readonly List<Voice> voices = [];
    readonly AutoResetEvent hungry = new(false);
    readonly Limiter limiter = new();
    readonly float[] ends = new float[Ending * 2]; // what the stream below was given last
    SDL_AudioStream* ending;
    GCHandle limiting; // by which the device's thread knows the limiter
    bool limited, resting;
    float[] mix = [], space = [];
    double unheard;
    SDL_AudioDeviceID device;
    Thread? supplier;
    volatile bool closed;

    /// <summary>Set in a world without a device, it gets all that would be heard, left and right in turns.</summary>
    public List<float>? Heard { get; set; }

    /// <summary>What sources go through that name no group.</summary>
    public SoundGroup? Effects { get; set; }

    /// <summary>For the sources that code gives its music.</summary>
    public SoundGroup? Music { get; set; }

    /// <summary>Gives a source to music: its pieces go through that group, and die away when they are stopped.</summary>
    public void UseForMusic(SoundSource source) => (source.Group, source.Fade) = (Music, 0.6f);

    /// <summary>Lets this world be heard. False if the machine has nothing to hear it with.</summary>
    public bool OpenDevice()
    {
        if (device != 0) return true;
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO)) return false;
        // ALSA promises a device on machines without one, and then complains on the error output.
        bool none = SDL_GetCurrentAudioDriver() == "alsa" && !Directory.Exists("/dev/snd");
        device = none ? 0 : SDL_OpenAudioDevice(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, null);
        if (device == 0)
        {
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
            return false;
        }
        limiting = GCHandle.Alloc(limiter);
        supplier = Background.Start("Sound", Supply, ThreadPriority.AboveNormal);
        return true;
    }

    internal Voice? Start(SoundSource source, SoundClip clip, bool single, float volume, float speed = 1)
    {
        Voice voice;
        if (single || !source.Loop) volume *= Share(source, clip, volume);
        try { voice = new(source, clip, single, volume, speed); }
        catch (Exception e) when (e is InvalidOperationException or InvalidDataException)
        {
            Log.Exception(e, source);
            return null;
        }
        lock (voices) voices.Add(voice);
        Limit();
        voice.Waiting = MustWait(voice);
        if (!voice.Waiting) voice.Run(Heeding);
        hungry.Set();
        return voice;
    }

    /// <summary>How much is heard of a sound that was begun elsewhere just now: many together are little louder than one.</summary>
    float Share(SoundSource source, SoundClip clip, float volume)
    {
        const float together = 0.1f, most = 1.4f; // seconds; times as loud as one
        float one = volume * source.Loudness, others = 0;
        foreach (Voice v in voices)
            if (ReferenceEquals(v.Clip, clip) && !v.Leaving && v.Age < together) others += v.Loudness * (1 - v.Age / together);
        return others > 0 && one > 0 ? Math.Max(0, 1 - others / (most * one)) : 1;
    }

    /// <summary>Calls something on every sound that a source plays.</summary>
    internal void Each(SoundSource source, Action<Voice> act)
    {
        foreach (Voice v in voices)
            if (ReferenceEquals(v.Source, source) && !v.Leaving) act(v);
    }

    internal bool Plays(SoundSource source)
    {
        foreach (Voice v in voices)
            if (ReferenceEquals(v.Source, source) && v is { Leaving: false, Paused: false }) return true;
        return false;
    }

    /// <summary>Ends all that a source plays, which may be gone itself by then.</summary>
    internal void Silence(SoundSource source)
    {
        for (int i = voices.Count - 1; i >= 0; i--)
            if (!ReferenceEquals(voices[i].Source, source)) continue;
            else if (source.Fade > 0) voices[i].Leave();
            else RemoveAt(i);
    }

    /// <summary>One piece of music fades out before the next begins.</summary>
    bool MustWait(Voice voice)
    {
        if (!IsMusic(voice) || voice.Leaving) return false;
        foreach (Voice v in voices)
            if (v.Leaving && IsMusic(v)) return true;
        return false;
    }

    bool IsMusic(Voice voice) => !voice.Single && Music is { Alive: true } music && ReferenceEquals(voice.Source.Group, music);

    /// <summary>Lets a sound go on from elsewhere.</summary>
    /// <param name="time">In seconds of its clip.</param>
    internal void Move(Voice voice, float time)
    {
        DieAway(voice); // until the next step
        voice.Time = time;
    }

    void RemoveAt(int i)
    {
        Voice voice = voices[i];
        DieAway(voice);
        lock (voices) voices.RemoveAt(i);
        voice.Dispose();
    }

    /// <summary>Stops a sound, but not from one sample to the next. All that end so share a stream.</summary>
    void DieAway(Voice voice)
    {
        Span<float> next = stackalloc float[ends.Length];
        int count = voice.Break(next);
        if (count == 0) return;
        if (ending == null)
        {
            SDL_AudioSpec format = Format;
            ending = SDL_CreateAudioStream(&format, &format);
            if (device != 0) SDL_BindAudioStream(device, ending);
        }
        SDL_LockAudioStream(ending);
        int left = SDL_GetAudioStreamQueued(ending) / sizeof(float);
        ends.AsSpan(ends.Length - left).CopyTo(ends);
        ends.AsSpan(left).Clear();
        for (int i = 0; i < count; i++) ends[i] += next[i] * (1 - (float)i / ends.Length);
        SDL_ClearAudioStream(ending);
        fixed (float* p = ends) SDL_PutAudioStreamData(ending, (nint)p, ends.Length * sizeof(float));
        SDL_FlushAudioStream(ending);
        SDL_UnlockAudioStream(ending);
    }

    /// <summary>
    /// Has the mix limited while it may grow too loud, and only then: on the device's thread the program's code has to wait for
    /// collections of garbage, which would be heard.
    /// </summary>
    void Limit()
    {
        if (device == 0) return;
        float peak = 0;
        foreach (Voice v in voices) peak += v.Peak;
        bool needed = peak > Limiter.Ceiling || limited && !limiter.Rests;
        if (needed == limited) return;
        limited = needed;
        SDL_SetAudioPostmixCallback(device, needed ? &Limit : null, GCHandle.ToIntPtr(limiting));
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Limit(nint limiting, SDL_AudioSpec* format, float* samples, int bytes) =>
        ((Limiter)GCHandle.FromIntPtr(limiting).Target!).Apply(new(samples, bytes / sizeof(float)), format->channels, format->freq);

    internal static int Read(SDL_AudioStream* stream, Span<float> samples)
    {
        int bytes;
        fixed (float* p = samples) bytes = SDL_GetAudioStreamData(stream, (nint)p, samples.Length * sizeof(float));
        return Math.Max(0, bytes) / sizeof(float);
    }

    internal void Step()
    {
        for (int i = voices.Count - 1; i >= 0; i--)
        {
            Voice voice = voices[i];
            if (voice.Waiting && (voice.Waiting = MustWait(voice))) continue;
            if (voice.Switched) DieAway(voice);
            if (!voice.Step(Clock.UnscaledDelta)) RemoveAt(i);
            else if (voice.Runs) voice.Run(Heeding);
            else DieAway(voice);
        }
        Limit();
        if (Heeding == 0) PassOver(Clock.UnscaledDelta);
        else if (voices.Count > 0) hungry.Set(); // a sound that was moved on needs more at once
    }

    /// <summary>Plays for nobody, or for who listens.</summary>
    void PassOver(float seconds)
    {
        unheard += seconds * Rate;
        int count = (int)unheard * 2;
        unheard -= count / 2;
        if (mix.Length < count) (mix, space) = (new float[count], new float[count]);
        Span<float> now = mix.AsSpan(0, count);
        now.Clear();
        foreach (Voice v in voices) v.MixInto(now, space);
        if (resting)
        {
            if (ending == null || SDL_GetAudioStreamAvailable(ending) <= 0) SDL_PauseAudioDevice(device);
            return;
        }
        int end = ending == null ? 0 : Read(ending, space.AsSpan(0, count));
        for (int i = 0; i < end; i++) now[i] += space[i];
        limiter.Apply(now, 2, Rate);
        Heard?.AddRange(now);
    }

    void Supply()
    {
        List<Voice> all = [];
        while (!closed)
        {
            lock (voices) all.AddRange(voices);
            foreach (Voice v in all) v.Fill(Ahead);
            all.Clear();
            hungry.WaitOne(100);
        }
    }

    /// <summary>
    /// The program rests. Its frames go on, and its sounds with them, but unheard: what began meanwhile would be heard all at once later.
    /// </summary>
    internal void Pause(bool paused)
    {
        if (device == 0) return;
        resting = paused;
        if (!paused) SDL_ResumeAudioDevice(device);
        foreach (Voice v in voices)
            if (paused) DieAway(v);
            else if (v.Runs) v.Run(device);
    }

    /// <summary>The device that plays now, if any.</summary>
    SDL_AudioDeviceID Heeding => resting ? 0 : device;

    internal void Close()
    {
        closed = true;
        hungry.Set();
        supplier?.Join();
        hungry.Dispose();
        while (voices.Count > 0) RemoveAt(voices.Count - 1);
        SDL_DestroyAudioStream(ending);
        ending = null;
        if (device == 0) return;
        SDL_CloseAudioDevice(device);
        limiting.Free();
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        device = 0;
    }
}
