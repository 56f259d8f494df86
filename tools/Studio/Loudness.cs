namespace ContentBuilder;

/// <summary>
/// How loud a sound is to be, by what it is for, in LUFS. It is measured as broadcasters do (ITU-R BS.1770): by how well an ear hears
/// each pitch; of an effect the loudest 0.4 seconds count, of music all.
/// </summary>
public static class Loudness
{
    public const double Effect = -20, Music = -23, Fanfare = -17, Click = -23;
    /// <summary>One of many that are heard at once.</summary>
    public const double Murmur = -26;

    /// <summary>Of a sound at the height that its samples have.</summary>
    internal static double Of(float[] left, float[] right, int rate, bool music)
    {
        double[] energy = new double[left.Length + 1]; // up to each moment
        AddTo(energy, left, rate);
        AddTo(energy, right, rate);
        for (int i = 1; i < energy.Length; i++) energy[i] += energy[i - 1];
        int span = music ? left.Length : rate * 2 / 5;
        double most = 0;
        for (int end = Math.Min(span, left.Length); end <= left.Length; end++)
            most = Math.Max(most, energy[end] - energy[Math.Max(0, end - span)]);
        return -0.691 + 10 * Math.Log10(most / span);
    }

    /// <summary>A head that turns up what is high, and an ear that is deaf to what is very low.</summary>
    static void AddTo(double[] energy, float[] samples, int rate)
    {
        double k = Math.Tan(Math.PI * 1681.974450955533 / rate), q = k / 0.7071752369554196, high = Math.Pow(10, 3.999843853973347 / 20);
        double middle = Math.Pow(high, 0.4996667741545416), a0 = 1 + q + k * k;
        Filter head = new((high + middle * q + k * k) / a0, 2 * (k * k - high) / a0, (high - middle * q + k * k) / a0,
            2 * (k * k - 1) / a0, (1 - q + k * k) / a0);
        k = Math.Tan(Math.PI * 38.13547087602444 / rate);
        q = k / 0.5003270373238773;
        a0 = 1 + q + k * k;
        Filter ear = new(1, -2, 1, 2 * (k * k - 1) / a0, (1 - q + k * k) / a0);
        for (int i = 0; i < samples.Length; i++)
        {
            double heard = ear.Next(head.Next(samples[i]));
            energy[i + 1] += heard * heard;
        }
    }

    sealed class Filter(double b0, double b1, double b2, double a1, double a2)
    {
        double first, second;

        public double Next(double sample)
        {
            double result = b0 * sample + first;
            first = b1 * sample - a1 * result + second;
            second = b2 * sample - a2 * result;
            return result;
        }
    }
}
