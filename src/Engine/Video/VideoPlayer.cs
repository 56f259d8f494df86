using SkiaSharp;

namespace Engine;

/// <summary>
/// Plays a clip in real time on the <see cref="RawImage"/> beside it, if there is one, and is the clock of whatever goes with it:
/// subtitles, sounds.
/// </summary>
public sealed class VideoPlayer : Component
{
    SKCodec? codec; // of the open clip
    SKCodecFrameInfo[] frames = [];
    VideoClip? open;
    uint[] picture = []; // as decoded, the upper row first; the next one may only tell what differs
    int decoded, shown; // which picture that is, and which one is on the texture
    Task? decoding;
    Texture? texture;
    double time;

    [Authored] public VideoClip? Clip { get; set; }
    [Authored] public bool Loop { get; set; }
    [Authored] public float Speed { get; set; } = 1;
    /// <summary>Whenever the player is enabled.</summary>
    [Authored] public bool PlayAtStart { get; set; } = true;

    /// <summary>It plays from the beginning.</summary>
    [Authored] public SceneEvent OnPlay { get; set; } = new();
    /// <summary>The clip came to its end; not when it begins anew.</summary>
    [Authored] public SceneEvent OnEnd { get; set; } = new();
    /// <summary>Why the clip can't be played.</summary>
    [Authored] public SceneEvent<string> OnError { get; set; } = new();

    public bool Playing { get; private set; }
    public bool Paused { get; private set; }

    /// <summary>Where the clip is, in seconds.</summary>
    public double Time
    {
        get => time;
        set
        {
            time = Math.Clamp(value, 0, Clip is { Alive: true } c ? c.Length : 0);
            if (open is { Alive: true }) Show(atOnce: true);
        }
    }

    /// <summary>What is seen of the clip; none until it is played.</summary>
    public Texture? Picture => texture;

    /// <summary>Goes on after a pause, or else plays the clip from its beginning.</summary>
    public void Play()
    {
        if (!ActiveAndEnabled) return;
        if (Paused)
        {
            (Playing, Paused) = (true, false);
            return;
        }
        Stop();
        if (Clip is not { Alive: true } clip)
        {
            OnError.Invoke("there is no clip to play");
            return;
        }
        Open(clip);
        Playing = true;
        Show(atOnce: true);
        OnPlay.Invoke();
    }

    public void Pause()
    {
        if (Playing) (Playing, Paused) = (false, true);
    }

    /// <summary>Back to the beginning.</summary>
    public void Stop() => (Playing, Paused, time) = (false, false, 0);

    bool started;

    protected internal override void OnEnabled()
    {
        if (PlayAtStart && started) Play();
    }

    /// <summary>By now everybody listens who was made together with the player.</summary>
    protected internal override void OnStart()
    {
        started = true;
        if (PlayAtStart && !Playing && !Paused) Play();
    }

    protected internal override void OnDisabled() => Stop();

    protected internal override void OnDestroyed()
    {
        decoding?.Wait();
        codec?.Dispose();
        if (texture is not { Alive: true } t) return;
        if (Get<RawImage>() is { Alive: true } image && ReferenceEquals(image.Texture, t)) image.Texture = null;
        DestroyNow(t);
    }

    protected internal override void OnUpdate()
    {
        if (!Playing) return;
        if (open is not { Alive: true } clip)
        {
            Stop();
            return;
        }
        time += Clock.UnscaledDelta * Speed;
        bool ended = time >= clip.Length;
        if (ended) time = Loop ? time % clip.Length : clip.Length;
        Show();
        if (!ended || Loop) return;
        Playing = false;
        OnEnd.Invoke();
    }

    // ---- pictures ----

    void Open(VideoClip clip)
    {
        if (ReferenceEquals(open, clip)) return;
        decoding?.Wait();
        codec?.Dispose();
        (codec, open, decoded, shown, decoding) = (clip.Open(), clip, -1, -1, null);
        frames = codec.FrameInfo;
        picture = new uint[Texture.Area(clip.Width, clip.Height)];
        if (texture is { Alive: true } old) DestroyNow(old);
        texture = new Texture(clip.Width, clip.Height) { Name = clip.Name };
        if (Get<RawImage>() is { Alive: true } image) image.Texture = texture;
    }

    /// <summary>
    /// Brings the picture of this time on the texture. The next one is decoded meanwhile; if that takes too long, the old one stays.
    /// </summary>
    void Show(bool atOnce = false)
    {
        int wanted = open!.PictureAt(time);
        if (wanted == shown) return;
        atOnce |= !Clock.FollowsRealTime;
        if (decoding is { IsCompleted: false } && !atOnce) return;
        decoding?.Wait();
        if (atOnce) Decode(wanted);

        Span<uint> pixels = texture!.Edit();
        int width = open.Width, height = open.Height;
        for (int y = 0; y < height; y++) picture.AsSpan(y * width, width).CopyTo(pixels[((height - 1 - y) * width)..]);
        shown = decoded;
        int next = shown == wanted ? (wanted + 1) % frames.Length : wanted;
        decoding = Task.Run(() => Decode(next));
    }

    /// <summary>Fills <see cref="picture"/>; runs on another thread as well, but never twice at a time.</summary>
    void Decode(int wanted)
    {
        Stack<int> missing = []; // pictures that this one builds on
        for (int i = wanted; i >= 0 && i != decoded; i = frames[i].RequiredFrame) missing.Push(i);
        SKImageInfo info = new(open!.Width, open.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        while (missing.TryPop(out int i))
            unsafe
            {
                fixed (uint* p = picture.AsSpan(0, info.Width * info.Height))
                    codec!.GetPixels(info, (nint)p, info.RowBytes, new SKCodecOptions(i, frames[i].RequiredFrame));
            }
        decoded = wanted;
    }
}
