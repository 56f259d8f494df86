namespace Engine;

/// <summary>
/// Random numbers that are the same on every machine and version for the same seed. Whole numbers exclude the upper bound, floats include
/// it.
/// </summary>
public sealed class RandomSource
{
    /// <summary>The one that games share; seeded from the clock at start.</summary>
    public static RandomSource Shared { get; } = new((uint)Environment.TickCount);

    ulong a, b; // xoroshiro128+

    public RandomSource(uint seed) => Seed(seed);

    public void Seed(uint seed)
    {
        ulong x = seed;
        a = Mix(ref x);
        b = Mix(ref x);

        static ulong Mix(ref ulong x)
        {
            ulong z = x += 0x9E3779B97F4A7C15;
            z = (z ^ z >> 30) * 0xBF58476D1CE4E5B9;
            z = (z ^ z >> 27) * 0x94D049BB133111EB;
            return z ^ z >> 31;
        }
    }

    ulong Next()
    {
        ulong result = a + b, t = a ^ b;
        a = ulong.RotateLeft(a, 24) ^ t ^ t << 16;
        b = ulong.RotateLeft(t, 37);
        return result;
    }

    /// <summary>0 to 1, both possible.</summary>
    public float Value => (Next() >> 40) / (float)0xFFFFFF;

    public int Range(int from, int below)
    {
        if (from == below) return from;
        if (from > below) (from, below) = (below + 1, from + 1);
        return (int)(from + (long)((Next() >> 32) * (ulong)((long)below - from) >> 32));
    }

    public float Range(float from, float to) => from + (to - from) * Value;

    public Vector2 InsideCircle()
    {
        float angle = Value * MathF.Tau, r = MathF.Sqrt(Value);
        return new(MathF.Cos(angle) * r, MathF.Sin(angle) * r);
    }

    public Vector3 OnSphere()
    {
        float z = Value * 2 - 1, angle = Value * MathF.Tau, r = MathF.Sqrt(MathF.Max(0, 1 - z * z));
        return new(MathF.Cos(angle) * r, MathF.Sin(angle) * r, z);
    }
}
