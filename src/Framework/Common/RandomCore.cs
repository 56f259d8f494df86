namespace Ostra.Common;

/// <summary>
/// A seeded generator whose whole state can be saved and restored. Battles are replayed on its draws, so every
/// machine must produce the same bits.
/// </summary>
public class RandomCore
{
    public struct State
    {
        public uint x, y, z, w;
    }

    const uint SeedFactor = 1812433253;

    // One unit in the last place above 2^-23, so that the largest draw gives exactly 1.
    static readonly float MantissaToFloat = BitConverter.UInt32BitsToSingle(0x34000001);

    uint x, y, z, w;

    public RandomCore(uint seed) => SetSeed(seed);

    public State state
    {
        get => new() { x = x, y = y, z = z, w = w };
        set => (x, y, z, w) = (value.x, value.y, value.z, value.w);
    }

    public void SetSeed(uint seed)
    {
        x = seed;
        y = x * SeedFactor + 1;
        z = y * SeedFactor + 1;
        w = z * SeedFactor + 1;
    }

    /// <summary>The first word of the state: the seed only until the first draw.</summary>
    public uint GetSeed() => x;

    public uint Get()
    {
        uint t = x ^ (x << 11);
        t ^= t >> 8;
        (x, y, z, w) = (y, z, w, t ^ w ^ (w >> 19));
        return w;
    }

    /// <summary>0 to 1, both included.</summary>
    public float GetFloat() => GetFloatFromInt(Get());

    /// <summary>-1 to 1, both included.</summary>
    public float GetSignedFloat()
    {
        float f = GetFloat();
        return f + f - 1f;
    }

    public static float GetFloatFromInt(uint value) => (value & 0x7FFFFF) * MantissaToFloat;

    public static byte GetByteFromInt(uint value) => (byte)(value >> 15);
}
