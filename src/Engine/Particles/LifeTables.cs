using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// A curve over a life, sampled so that thousands of particles can read it at little cost. It compares the curve's keys with those it
/// was made of, so a curve may be changed at any time.
/// </summary>
sealed class CurveTable
{
    const int Steps = 64;

    CurveKey[] madeOf = [];
    readonly float[] samples = new float[Steps + 2]; // one more for reading between the last two at the very end

    /// <summary>None for a curve without keys.</summary>
    public ReadOnlySpan<float> Of(Curve curve)
    {
        Span<CurveKey> keys = CollectionsMarshal.AsSpan(curve.Keys);
        if (keys.Length == 0) return default;
        if (!MemoryMarshal.AsBytes(keys).SequenceEqual(MemoryMarshal.AsBytes(madeOf.AsSpan())))
        {
            madeOf = keys.ToArray();
            for (int i = 0; i < samples.Length; i++) samples[i] = curve.Evaluate(Math.Min(i, Steps) / (float)Steps);
        }
        return samples;
    }

    /// <param name="age">0 to 1.</param>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static float Read(ReadOnlySpan<float> samples, float age)
    {
        float place = age * Steps;
        int i = (int)place;
        float here = samples[i];
        return here + (samples[i + 1] - here) * (place - i);
    }
}

/// <summary>The same for colours: a row for each that a particle may be born with, blended with those of its life.</summary>
sealed class ColorTable
{
    const int Steps = 128, Row = Steps + 1;

    GradientKey[] madeOf = [];
    Color[] births = [];
    Color tint;
    uint[] samples = [];

    public ReadOnlySpan<uint> Of(Gradient gradient, List<Color> colors, Color tint)
    {
        Span<GradientKey> keys = CollectionsMarshal.AsSpan(gradient.keys);
        Span<Color> born = CollectionsMarshal.AsSpan(colors);
        if (samples.Length > 0 && tint == this.tint && born.SequenceEqual(births)
            && MemoryMarshal.AsBytes(keys).SequenceEqual(MemoryMarshal.AsBytes(madeOf.AsSpan()))) return samples;
        (madeOf, births, this.tint) = (keys.ToArray(), born.ToArray(), tint);
        int rows = Math.Max(1, births.Length);
        if (samples.Length != rows * Row) samples = new uint[rows * Row];
        for (int i = 0; i < samples.Length; i++)
        {
            Color color = gradient.Evaluate(i % Row / (float)Steps) * tint;
            samples[i] = (births.Length == 0 ? color : births[i / Row] * color).ToBytes();
        }
        return samples;
    }

    /// <param name="birth">The number of the colour that the particle was born with.</param>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static uint Read(ReadOnlySpan<uint> samples, float birth, float age) =>
        samples[Math.Min((int)birth * Row, samples.Length - Row) + (int)(age * Steps)];
}
