namespace Engine;

/// <summary>
/// Keeps the sum of all sounds below full scale. It turns down before a peak comes, as far as it is given samples ahead, and up again
/// slowly; it delays nothing, and what is quiet enough stays as it is.
/// </summary>
sealed class Limiter
{
    /// <summary>A decibel below full scale: between two samples a wave may rise above both.</summary>
    public const float Ceiling = 0.89f;

    const int Block = 16; // moments in which the gain changes evenly
    const float Fall = 0.03f; // the most in a block
    const float Patience = 0.03f, Recovery = 0.2f; // seconds: the next wave of a deep tone comes before the gain rises

    volatile float gain = 1; // at the end of what was given last
    float patience; // that is left

    /// <summary>The last peak is long over.</summary>
    public bool Rests => gain == 1;

    public void Apply(Span<float> samples, int channels, int rate)
    {
        int most = 256 * Block * channels;
        for (; samples.Length > most; samples = samples[most..]) ApplyPart(samples[..most], channels, rate);
        ApplyPart(samples, channels, rate);
    }

    void ApplyPart(Span<float> samples, int channels, int rate)
    {
        int size = Block * channels, count = (samples.Length + size - 1) / size;
        Span<float> gains = stackalloc float[count + 1]; // where the blocks begin and end
        gains.Fill(1);
        for (int i = 0; i < count; i++)
        {
            float peak = 0;
            foreach (float sample in Part(samples, i, size)) peak = MathF.Max(peak, MathF.Abs(sample));
            if (peak <= Ceiling) continue;
            gains[i + 1] = Ceiling / peak;
            gains[i] = MathF.Min(gains[i], gains[i + 1]);
        }
        gains[0] = gain;
        for (int i = count - 1; i > 0; i--) gains[i] = MathF.Min(gains[i], gains[i + 1] + Fall);
        for (int i = 1; i <= count; i++)
        {
            float seconds = Block / (float)rate, risen = gains[i - 1];
            if ((patience -= seconds) < 0) risen += (1 - risen) * seconds / Recovery;
            if (risen > 0.999f) risen = 1;
            if (gains[i] <= risen && gains[i] < 1) patience = Patience;
            gains[i] = MathF.Min(gains[i], risen);
        }
        gain = gains[count];
        for (int i = 0; i < count; i++)
        {
            if (gains[i] == 1 && gains[i + 1] == 1) continue;
            Span<float> part = Part(samples, i, size);
            float step = (gains[i + 1] - gains[i]) / part.Length;
            // Only a peak in the very first block comes too soon for the gain.
            for (int n = 0; n < part.Length; n++) part[n] = Math.Clamp(part[n] * (gains[i] + step * n), -Ceiling, Ceiling);
        }
    }

    static Span<float> Part(Span<float> samples, int block, int size) =>
        samples.Slice(block * size, Math.Min(size, samples.Length - block * size));
}
