namespace ryxTessolin.Plugins.Corvane.VemCore.Utils;

/// <summary>The generator LFSR113: the same numbers on every machine.</summary>
public static class RandomUtil
{
    static uint z1 = 5, z2 = 13, z3 = 29, z4 = 137;

    /// <summary>At least 2, 8, 16 and 128, or the numbers soon repeat.</summary>
    public static void SetStartSeed(ulong z1, ulong z2, ulong z3, ulong z4) =>
        (RandomUtil.z1, RandomUtil.z2, RandomUtil.z3, RandomUtil.z4) = ((uint)z1, (uint)z2, (uint)z3, (uint)z4);

    public static ulong GetZ1() => z1;
    public static ulong GetZ2() => z2;
    public static ulong GetZ3() => z3;
    public static ulong GetZ4() => z4;

    public static ulong lfsr113()
    {
        z1 = (z1 & 0xFFFFFFFE) << 18 ^ (z1 << 6 ^ z1) >> 13;
        z2 = (z2 & 0xFFFFFFF8) << 2 ^ (z2 << 2 ^ z2) >> 27;
        z3 = (z3 & 0xFFFFFFF0) << 7 ^ (z3 << 13 ^ z3) >> 21;
        z4 = (z4 & 0xFFFFFF80) << 13 ^ (z4 << 3 ^ z4) >> 12;
        return z1 ^ z2 ^ z3 ^ z4;
    }

    /// <summary>Below the given number.</summary>
    public static ulong newRandom(ulong ulMax) => ulMax == 0 ? 0 : lfsr113() % ulMax;
    public static int GetRandom(uint ulMax) => (int)newRandom(ulMax);
}
