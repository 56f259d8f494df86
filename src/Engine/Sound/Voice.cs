using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>
/// One sound while it is heard. Its stream resamples it and changes its pitch and loudness; samples are put into the stream ahead of
/// time, so that neither a slow frame nor a decoder is ever heard. <see cref="Fill"/> may be called on any thread.
/// </summary>
sealed unsafe class Voice : IDisposable
{
    public readonly SoundSource Source;
    public readonly SoundClip Clip;
    readonly Lock gate = new();
    readonly float volume, speed;
    SDL_AudioStream* stream;
    SoundReader? reader;
    long given; // moments put into the stream, counted on from round to round
    long sought = -1; // where to go before reading on
    bool loop, whole; // the last one was put in
    Exception? failure;

    float level, gain = 1, pitch = 1;
    bool running, silent;
    bool swells; // when it goes on, as that may be within a wave
    SDL_AudioDeviceID device; // that it is heard on; 0 if it is read by hand

    /// <param name="volume">Multiplies the source's own, as <paramref name="speed"/> does its pitch.</param>
    public Voice(SoundSource source, SoundClip clip, bool single, float volume, float speed)
    {
        (Source, Clip, Single, this.volume, this.speed) = (source, clip, single, volume, speed);
        loop = !single && source.Loop;
        level = !single && source.Fade > 0 ? 0 : 1;
        SDL_AudioSpec from = new() { format = SDL_AUDIO_F32, channels = clip.Channels, freq = clip.Rate };
        SDL_AudioSpec to = SoundOutput.Format;
        stream = SDL_CreateAudioStream(&from, &to);
        if (stream == null) throw new InvalidOperationException($"{clip.Name} can't be played: {SDL_GetError()}");
        Tune();
        if (clip.Decoded) Fill(0.2f); // heard at once, without waiting for another thread
    }

    /// <summary>It goes on from now on, on that device.</summary>
    public void Run(SDL_AudioDeviceID on)
    {
        if (running && on == device) return;
        Rest();
        if (Age > 0 && Clip.Decoded && Time is > 0 and var now)
        {
            Time = now; // so that it swells
            Fill(0.2f);
        }
        (running, device) = (true, on);
        if (device != 0) SDL_BindAudioStream(device, stream);
    }

    void Rest()
    {
        if (device != 0)
        {
            SDL_UnbindAudioStream(stream);
            SDL_AudioSpec to = SoundOutput.Format;
            SDL_SetAudioStreamFormat(stream, null, &to); // the device had its own
        }
        (running, device) = (false, 0);
    }

    /// <summary>Stops, and gives what would have been heard next: two samples for each moment.</summary>
    /// <returns>How many there are.</returns>
    public int Break(Span<float> next)
    {
        if (!running) return 0;
        Rest();
        if (gain == 0 || Age == 0) return 0; // nothing was heard of it
        return SoundOutput.Read(stream, next);
    }

    /// <summary>Played once beside the source's own clip.</summary>
    public bool Single { get; }
    public bool Paused { get; set; }
    /// <summary>It has yet to begin.</summary>
    public bool Waiting { get; set; }

    /// <summary>Seconds since it began.</summary>
    public float Age { get; private set; }

    /// <summary>The highest wave that may come of it.</summary>
    public float Peak => Runs ? gain * Clip.Peak : 0;

    /// <summary>Nothing more is heard of it.</summary>
    public bool Ended => stream == null;

    /// <summary>It dies away; its source no longer knows it.</summary>
    public bool Leaving { get; private set; }

    public void Leave()
    {
        Leaving = true;
        if (Source.Fade <= 0 || Paused) level = 0;
    }

    /// <summary>Where it is, in seconds of the clip.</summary>
    public float Time
    {
        get
        {
            lock (gate) return Now / (float)Clip.Rate;
        }
        set
        {
            lock (gate)
            {
                Jump((long)(value * Clip.Rate));
                swells = given > 0;
            }
        }
    }

    long Now => Math.Max(0, given - SDL_GetAudioStreamQueued(stream) / (sizeof(float) * Clip.Channels)) % Clip.Moments;

    /// <summary>Who fills the stream next goes there: it may take a while.</summary>
    void Jump(long moment)
    {
        given = sought = Math.Clamp(moment, 0, Clip.Moments - 1);
        whole = false;
        SDL_ClearAudioStream(stream);
    }

    /// <summary>Puts samples in until so many seconds of them wait to be heard.</summary>
    public void Fill(float seconds)
    {
        while (FillPart(seconds)) { }
    }

    bool FillPart(float seconds)
    {
        lock (gate)
        {
            int wanted = (int)(seconds * Clip.Rate * MathF.Max(pitch, 1)) * Clip.Channels * sizeof(float);
            if (stream == null || whole || SDL_GetAudioStreamQueued(stream) >= wanted) return false;
            Span<float> part = stackalloc float[4096 / Clip.Channels * Clip.Channels];
            int count = 0;
            try
            {
                reader ??= Clip.Open();
                if (sought >= 0) reader.Seek(sought);
                count = reader.Read(part);
                whole = count == 0 && (!loop || sought == 0); // a round in which nothing came is the last
                sought = count == 0 ? 0 : -1;
            }
            catch (Exception e) // the decoders throw many kinds at a file that breaks off
            {
                (failure, whole) = (e, true);
            }
            int swell = swells && count > 0 ? Math.Min(count, Clip.Rate / 200 * Clip.Channels) : 0; // 5 ms
            for (int i = 0; i < swell; i++) part[i] *= (float)i / swell;
            if (count > 0) swells = false;
            fixed (float* p = part) SDL_PutAudioStreamData(stream, (nint)p, count * sizeof(float));
            given += count / Clip.Channels;
            if (whole) SDL_FlushAudioStream(stream);
            return true;
        }
    }

    /// <summary>Takes over what the source says. False once there is nothing more to hear.</summary>
    public bool Step(float seconds)
    {
        if (failure is { } e)
        {
            Log.Error($"{Clip.Name} breaks off: {e.Message}");
            return false;
        }
        if (Clip.dead || whole && SDL_GetAudioStreamAvailable(stream) <= 0) return false;
        if (level != (Leaving ? 0 : 1) && !Paused)
        {
            float step = Source.Fade > 0 ? seconds / Source.Fade : 1;
            level = Math.Clamp(level + (Leaving ? -step : step), 0, 1);
        }
        if (Leaving && level == 0) return false;
        Tune();
        Age += seconds;
        return true;
    }

    /// <summary>Whether it goes on at all.</summary>
    public bool Runs => !Paused && !Waiting && Source.Pitch * speed > 0;

    /// <summary>What its samples are multiplied by, but for its own fading.</summary>
    public float Loudness => volume * Source.Loudness;

    /// <summary>It was switched off or on since the last step.</summary>
    public bool Switched => Age > 0 && silent != (Loudness == 0);

    void Tune()
    {
        silent = Loudness == 0;
        float wanted = level * Loudness;
        if (float.IsNaN(wanted)) wanted = 0;
        if (wanted != gain) SDL_SetAudioStreamGain(stream, gain = wanted);
        float asked = Math.Clamp(Source.Pitch * speed, 0.01f, 100);
        if (float.IsNaN(asked)) asked = 1; // the library would read anywhere
        if (asked != pitch) SDL_SetAudioStreamFrequencyRatio(stream, pitch = asked);
        if (Single || loop == Source.Loop) return;
        lock (gate)
        {
            long now = Now;
            loop = Source.Loop;
            if (whole || given > Clip.Moments) Jump(now); // what was put in behind the end is no longer right
        }
    }

    /// <summary>Adds what is heard next to what others give; two samples for each moment.</summary>
    public void MixInto(Span<float> mix, Span<float> space)
    {
        if (!running) return;
        Fill(mix.Length / 2f / SoundOutput.Rate + 0.05f);
        int count = SoundOutput.Read(stream, space[..mix.Length]);
        for (int i = 0; i < count; i++) mix[i] += space[i];
    }

    public void Dispose()
    {
        lock (gate)
        {
            SDL_DestroyAudioStream(stream);
            stream = null;
        }
    }
}
