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

    readonly List<Voice> voices = [];
    readonly AutoResetEvent hungry = new(false);
    float[] mix = [], space = [];
    double unheard;
    SDL_AudioDeviceID device;
    Thread? supplier;
    volatile bool closed;

    /// <summary>Set in a world without a device, it gets all that would be heard, left and right in turns.</summary>
    public List<float>? Heard { get; set; }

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
        supplier = new(Supply) { Name = "Sound", IsBackground = true, Priority = ThreadPriority.AboveNormal };
        supplier.Start();
        return true;
    }

    internal Voice? Start(SoundSource source, SoundClip clip, bool single, float volume, float speed = 1)
    {
        Voice voice;
        try { voice = new(source, clip, single, volume, speed, device); }
        catch (Exception e) when (e is InvalidOperationException or InvalidDataException)
        {
            Log.Exception(e, source);
            return null;
        }
        lock (voices) voices.Add(voice);
        hungry.Set();
        return voice;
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

    /// <summary>Ends at once all that a source plays, also what was dying away.</summary>
    internal void Silence(SoundSource source)
    {
        for (int i = voices.Count - 1; i >= 0; i--)
            if (ReferenceEquals(voices[i].Source, source)) RemoveAt(i);
    }

    void RemoveAt(int i)
    {
        Voice voice = voices[i];
        lock (voices) voices.RemoveAt(i);
        voice.Dispose();
    }

    internal void Step()
    {
        for (int i = voices.Count - 1; i >= 0; i--)
            if (!voices[i].Step(Clock.UnscaledDelta)) RemoveAt(i);
        if (device == 0) PassOver(Clock.UnscaledDelta);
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

    /// <summary>The program rests, and so do its sounds.</summary>
    internal void Pause(bool paused)
    {
        if (device == 0) return;
        if (paused) SDL_PauseAudioDevice(device);
        else SDL_ResumeAudioDevice(device);
    }

    internal void Close()
    {
        closed = true;
        hungry.Set();
        supplier?.Join();
        hungry.Dispose();
        while (voices.Count > 0) RemoveAt(voices.Count - 1);
        if (device == 0) return;
        SDL_CloseAudioDevice(device);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        device = 0;
    }
}
