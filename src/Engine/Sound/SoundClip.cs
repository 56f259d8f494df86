namespace Engine;

/// <summary>A sound as content brings it: WAV, Ogg Vorbis or MP3. Short ones are decoded once, long ones while they play.</summary>
public sealed class SoundClip : EngineObject
{
    const int LongestDecoded = 5; // seconds

    readonly Samples? samples;
    readonly ReadOnlyMemory<byte> file;

    /// <param name="file">The bytes of a sound file, which must not change afterwards.</param>
    /// <exception cref="InvalidDataException">Says what is wrong with them.</exception>
    public SoundClip(ReadOnlyMemory<byte> file, string name = "")
    {
        Name = name;
        SoundReader reader = SoundReader.Open(file);
        (Channels, Rate, Moments) = (reader.Channels, reader.Rate, reader.Length);
        samples = reader is SampleReader own ? own.Samples : Length <= LongestDecoded ? Samples.Decode(reader) : null;
        if (samples is null) this.file = file;
        Peak = samples?.Peak ?? 1;
    }

    SoundClip(SoundClip same) =>
        (samples, file, Channels, Rate, Moments, Peak) = (same.samples, same.file, same.Channels, same.Rate, same.Moments, same.Peak);

    internal override EngineObject CopyContent() => new SoundClip(this);

    /// <summary>In seconds.</summary>
    public float Length => Moments / (float)Rate;
    public int Channels { get; }
    /// <summary>Samples in a second, of each channel.</summary>
    public int Rate { get; }
    internal long Moments { get; }
    /// <summary>How high its waves may be, 1 at full scale.</summary>
    internal float Peak { get; }

    /// <summary>Whether reading it costs next to nothing.</summary>
    internal bool Decoded => samples is not null;
    internal SoundReader Open() => samples is not null ? new SampleReader(samples) : SoundReader.Open(file);
}
