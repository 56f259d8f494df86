namespace Engine.Tests;

/// <summary>A world without a sound device, and an ear in it.</summary>
sealed class Listener : IDisposable
{
    public readonly World World = new();
    readonly List<float> heard = [];

    public Listener() => World.Sound.Heard = heard;

    public void Dispose() => World.Dispose();

    /// <summary>What is heard in the coming seconds; only the left side.</summary>
    public Heard Listen(double seconds)
    {
        heard.Clear();
        for (int frames = (int)Math.Round(seconds * 50); frames > 0; frames--) World.Step(0.02);
        return new([.. heard.Where((_, i) => i % 2 == 0)]);
    }

    public static SoundSource Source(SoundClip? clip, Action<SoundSource>? set = null)
    {
        SoundSource s = new SceneObject("source").Add<SoundSource>();
        (s.PlayAtStart, s.Clip) = (false, clip);
        set?.Invoke(s);
        return s;
    }

    /// <summary>A WAV file with a tone.</summary>
    public static byte[] Wave(double seconds, double hertz = 441, double loudness = 0.5, int rate = 22050)
    {
        int count = (int)(seconds * rate);
        MemoryStream file = new();
        BinaryWriter w = new(file);
        WaveFile.WriteHead(w, 1, rate, sizeof(short), (uint)count * sizeof(short));
        for (int i = 0; i < count; i++) w.Write((short)(Math.Sin(i * hertz * Math.Tau / rate) * loudness * 32767));
        return file.ToArray();
    }

    public static SoundClip Tone(double seconds, double hertz = 441) => new(Wave(seconds, hertz), "tone");
}

readonly record struct Heard(float[] Samples)
{
    /// <summary>The height of the waves, if they are those of a tone.</summary>
    public double Loudness => Samples.Length == 0 ? 0 : Math.Sqrt(Samples.Sum(static s => (double)s * s) / Samples.Length * 2);

    /// <summary>Waves in a second.</summary>
    public double Hertz
    {
        get
        {
            int waves = 0;
            bool low = false;
            foreach (float s in Samples)
            {
                if (low && s > 0.1f) waves++;
                low = s < -0.1f || low && s <= 0.1f;
            }
            return waves / (Samples.Length / (double)SoundOutput.Rate);
        }
    }

    /// <summary>The largest between neighbouring samples: a click is one.</summary>
    public double Step => Samples.Zip(Samples.Skip(1), static (a, b) => (double)Math.Abs(b - a)).Max();

    /// <summary>How long something is heard.</summary>
    public double Seconds => Samples.Count(static s => Math.Abs(s) > 0.01) / (double)SoundOutput.Rate;
}
