/*
 * Turns the bytes of a WAV, Ogg Vorbis or MP3 file into float samples. SoundReader.Open picks the
 * decoder and reports whatever fails while opening as InvalidDataException. A WAV is converted
 * whole into 16-bit Samples, while the other two decode from their stream as Read is called.
 * Samples.Decode drains a reader into the same 16-bit form, over which each SampleReader keeps
 * just its own position. Length and Seek count moments, Read and the arrays count single samples:
 * the two differ by the factor Channels.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using NLayer;
using NVorbis;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>
/// Reads the samples of a sound from its beginning to its end, the channels of each moment side by side.
/// Whoever plays a sound has one of his own. The format follows from the bytes, not from a file's name.
/// </summary>
abstract class SoundReader
{
    public int Channels { get; private protected init; }
    /// <summary>Moments in a second.</summary>
    public int Rate { get; private protected init; }
    /// <summary>In moments.</summary>
    public long Length { get; private protected init; }

    /// <summary>Fills as much as there is; 0 at the end.</summary>
    public abstract int Read(Span<float> samples);
    public abstract void Seek(long moment);

    /// <exception cref="InvalidDataException">Says what is wrong with the sound.</exception>
    public static SoundReader Open(ReadOnlyMemory<byte> file)
    {
        ReadOnlySpan<byte> b = file.Span;
        try
        {
            // An MP3 without an ID3 tag begins with eleven set bits: 0xFF, then a byte whose top
            // three are set, as in 0xFB & 0xE0 == 0xE0.
            SoundReader reader = b.StartsWith("RIFF"u8) || b.StartsWith("RIFX"u8) ? new SampleReader(Samples.FromWave(b))
                : b.StartsWith("OggS"u8) ? new VorbisSound(Stream(file))
                : b.StartsWith("ID3"u8) || b.Length > 1 && b[0] == 0xFF && (b[1] & 0xE0) == 0xE0 ? new Mp3Sound(Stream(file))
                : throw new InvalidDataException("this is no WAV, Ogg Vorbis or MP3 sound");
            // Checked after construction, so later code can divide by Channels and size its
            // buffers by it.
            return reader is { Length: > 0, Channels: > 0 and <= 8, Rate: > 0 and <= 384_000 }
                ? reader
                : throw new InvalidDataException("the sound is empty");
        }
        catch (Exception e) when (e is not InvalidDataException) // what the decoders throw at broken files is of many kinds
        {
            throw new InvalidDataException($"the sound is broken: {e.Message}", e);
        }
    }

    /// <summary>
    /// Wraps the array behind the memory where there is one, and copies the file only otherwise.
    /// </summary>
    static MemoryStream Stream(ReadOnlyMemory<byte> file) =>
        MemoryMarshal.TryGetArray(file, out ArraySegment<byte> a) ? new(a.Array!, a.Offset, a.Count, false) : new(file.ToArray());
}

/// <summary>A whole sound in memory, which any number of readers share.</summary>
sealed record Samples(short[] Values, int Channels, int Rate)
{
    /// <summary>The highest wave, 1 at full scale.</summary>
    public float Peak
    {
        get
        {
            Vector<short> most = default, least = default;
            ReadOnlySpan<Vector<short>> all = MemoryMarshal.Cast<short, Vector<short>>(Values);
            foreach (Vector<short> v in all) (most, least) = (Vector.Max(most, v), Vector.Min(least, v));
            int peak = 0;
            // Negated as an int, since 32768, the opposite of the lowest short, fits no short.
            for (int i = 0; i < Vector<short>.Count; i++) peak = Math.Max(peak, Math.Max(most[i], -least[i]));
            // The rest that fills no whole vector. Math.Abs on a short would throw at -32768,
            // hence the cast.
            foreach (short value in Values.AsSpan(all.Length * Vector<short>.Count)) peak = Math.Max(peak, Math.Abs((int)value));
            return peak / 32768f;
        }
    }

    public static unsafe Samples FromWave(ReadOnlySpan<byte> file)
    {
        SDL_AudioSpec spec;
        byte* raw = null, converted = null;
        uint length;
        int size;
        try
        {
            fixed (byte* p = file)
                if (!SDL_LoadWAV_IO(SDL_IOFromConstMem((nint)p, (nuint)file.Length), true, &spec, &raw, &length))
                    throw new InvalidDataException($"the sound is broken: {SDL_GetError()}");
            // Only the format changes, so the channels and rate of spec still hold for the
            // converted samples.
            SDL_AudioSpec wanted = spec with { format = SDL_AUDIO_S16 };
            if (!SDL_ConvertAudioSamples(&spec, raw, (int)length, &wanted, &converted, &size))
                throw new InvalidDataException($"the sound is broken: {SDL_GetError()}");
            // size is in bytes, two to a sample. The copy is needed because the finally block
            // frees the buffer.
            return new(new ReadOnlySpan<short>(converted, size / 2).ToArray(), spec.channels, spec.freq);
        }
        finally
        {
            SDL_free(raw);
            SDL_free(converted);
        }
    }

    public static Samples Decode(SoundReader reader)
    {
        short[] values = new short[reader.Length * reader.Channels];
        Span<float> part = new float[4096 * reader.Channels];
        int count = 0;
        for (int read; count < values.Length && (read = reader.Read(part)) > 0; count += read)
        {
            // The last part may hold more than Length promised; the surplus is dropped.
            read = Math.Min(read, values.Length - count);
            // Vorbis samples come unclipped: 1.5 would give 49150 and is held at 32767.
            for (int i = 0; i < read; i++) values[count + i] = (short)Math.Clamp(part[i] * 32767, -32768, 32767);
        }
        // A sound that ends before its stated Length is cut to what came, without silence behind
        // it.
        return new(count == values.Length ? values : values[..count], reader.Channels, reader.Rate);
    }
}

sealed class SampleReader : SoundReader
{
    public readonly Samples Samples;
    /// <summary>
    /// Index into Values, in samples and not moments.
    /// </summary>
    int next;

    /// <summary>
    /// With 0 channels the division still works, and Open then rejects the sound by its channel
    /// count.
    /// </summary>
    public SampleReader(Samples samples) =>
        (Samples, Channels, Rate, Length) =
            (samples, samples.Channels, samples.Rate, samples.Values.Length / Math.Max(1, samples.Channels));

    public override int Read(Span<float> samples)
    {
        short[] values = Samples.Values;
        int count = Math.Min(samples.Length, values.Length - next);
        for (int i = 0; i < count; i++) samples[i] = values[next + i] * (1 / 32768f);
        next += count;
        return count;
    }

    /// <summary>
    /// Moment 100 of a stereo sound is index 200.
    /// </summary>
    public override void Seek(long moment) => next = (int)moment * Channels;
}

sealed class VorbisSound : SoundReader
{
    readonly Stream stream;
    VorbisReader file;

    public VorbisSound(Stream stream)
    {
        this.stream = stream;
        file = Begin();
        (Channels, Rate, Length) = (file.Channels, file.SampleRate, file.TotalSamples);
    }

    /// <summary>
    /// Needs the stream left open when a decoder is disposed, as the next one reads it again from
    /// position 0.
    /// </summary>
    VorbisReader Begin()
    {
        stream.Position = 0;
        return new(stream, closeOnDispose: false) { ClipSamples = false };
    }

    public override int Read(Span<float> samples) => file.ReadSamples(samples);

    /// <summary>From the beginning on: the decoder's own search loses its way in files of few pages.</summary>
    public override void Seek(long moment)
    {
        file.Dispose();
        file = Begin();
        // Rounded down to whole moments: 4095 samples for 3 channels.
        Span<float> passed = stackalloc float[4096 / Channels * Channels];
        // Decodes and discards up to the target, so a far one takes longer. Moment 5000 in stereo
        // is 10000 samples: 4096, 4096, then 1808.
        for (long left = moment * Channels; left > 0;)
        {
            int count = file.ReadSamples(passed[..(int)Math.Min(left, passed.Length)]);
            if (count == 0) break;
            left -= count;
        }
    }
}

sealed class Mp3Sound : SoundReader
{
    readonly MpegFile file;

    public Mp3Sound(Stream stream)
    {
        file = new(stream);
        (Channels, Rate) = (file.Channels, file.SampleRate);
        // The decoder counts in bytes of float samples, 8 to a stereo moment; Seek multiplies by
        // the same factor.
        Length = file.Length / (sizeof(float) * file.Channels);
    }

    public override int Read(Span<float> samples) => file.ReadSamples(samples);
    public override void Seek(long moment) => file.Position = moment * sizeof(float) * Channels;
}
