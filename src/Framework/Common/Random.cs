using System.Numerics;

namespace Ostra.Common;

/// <summary>
/// Turns draws of a <see cref="RandomCore"/> into ranges, directions, turns and points. The order of the draws and
/// the rounding after each step belong to the contract: recorded battles are replayed through these methods.
/// </summary>
public static class Random
{
    const float FullTurn = 6.2831855f;
    const float CubeRoot = 0.33333334f;

    /// <summary>Both ends can occur; a draw of 0 gives <paramref name="max"/>.</summary>
    public static float RangedRandom(RandomCore core, float min, float max)
    {
        float t = core.GetFloat();
        return t * min + (1f - t) * max;
    }

    /// <summary>Excludes <paramref name="max"/>, also when it is the lower one. Equal bounds take no draw.</summary>
    public static int RangedRandom(RandomCore core, int min, int max)
    {
        if (min < max) return min + (int)(core.Get() % (uint)(max - min));
        if (min > max) return min - (int)(core.Get() % (uint)(min - max));
        return min;
    }

    public static float Random01(RandomCore core) => core.GetFloat();

    public static Vector3 RandomUnitVector(RandomCore core)
    {
        float z = core.GetSignedFloat();
        float a = RangedRandom(core, 0f, FullTurn);
        float r = MathF.Sqrt(1f - z * z);
        return new(r * Cos(a), r * Sin(a), z);
    }

    public static Vector3 RandomUnitVector2(RandomCore core)
    {
        float a = RangedRandom(core, 0f, FullTurn);
        return new(Cos(a), Sin(a), 0f);
    }

    public static Quaternion RandomQuaternion(RandomCore core)
    {
        float x = RangedRandom(core, -1f, 1f);
        float y = RangedRandom(core, -1f, 1f);
        float z = RangedRandom(core, -1f, 1f);
        float w = RangedRandom(core, -1f, 1f);
        float s = 1f / MathF.Sqrt(x * x + y * y + z * z + w * w);
        return WithPositiveW(x * s, y * s, z * s, w * s);
    }

    public static Quaternion RandomQuaternionUniformDistribution(RandomCore core)
    {
        float u = RangedRandom(core, 0f, 1f);
        float a1 = RangedRandom(core, 0f, FullTurn);
        float a2 = RangedRandom(core, 0f, FullTurn);
        float p = MathF.Sqrt(1f - u);
        float q = MathF.Sqrt(u);
        return WithPositiveW(p * Sin(a1), p * Cos(a1), q * Sin(a2), q * Cos(a2));
    }

    public static Vector3 RandomPointInsideCube(RandomCore core, Vector3 extents)
    {
        float x = RangedRandom(core, -extents.X, extents.X);
        float y = RangedRandom(core, -extents.Y, extents.Y);
        float z = RangedRandom(core, -extents.Z, extents.Z);
        return new(x, y, z);
    }

    /// <summary>
    /// In the shell between the cube that ends at <paramref name="min"/> and the one that ends at <paramref name="max"/>.
    /// </summary>
    public static Vector3 RandomPointBetweenCubes(RandomCore core, Vector3 min, Vector3 max)
    {
        float x = BetweenCubes(core, min.X, max.X);
        float y = BetweenCubes(core, min.Y, max.Y);
        float z = BetweenCubes(core, min.Z, max.Z);
        return new(x, y, z);
    }

    public static Vector3 RandomPointInsideUnitSphere(RandomCore core)
    {
        Vector3 v = RandomUnitVector(core);
        return v * Pow(core.GetFloat(), CubeRoot);
    }

    public static Vector3 RanomPointInsideEllipsoid(RandomCore core, Vector3 extents) =>
        extents * RandomPointInsideUnitSphere(core);

    public static Vector3 RandomPointBetweenSphere(RandomCore core, float minRadius, float maxRadius)
    {
        Vector3 v = RandomUnitVector(core);
        return v * ((maxRadius - minRadius) * Pow(core.GetFloat(), CubeRoot) + minRadius);
    }

    public static Vector3 RandomPointBetweenEllipsoid(RandomCore core, Vector3 maxExtents, float minRange)
    {
        Vector3 v = RandomUnitVector(core);
        return maxExtents * v * Pow(RangedRandom(core, minRange, 1f), CubeRoot);
    }

    public static Vector2 RandomPointInsideUnitCircle(RandomCore core)
    {
        Vector3 v = RandomUnitVector2(core);
        float r = MathF.Sqrt(core.GetFloat());
        return new(v.X * r, v.Y * r);
    }

    public static Vector3 RandomBarycentricCoord(RandomCore core)
    {
        float a = core.GetFloat();
        float b = core.GetFloat();
        if (a + b > 1f)
        {
            a = 1f - a;
            b = 1f - b;
        }
        return new(a, b, 1f - a - b);
    }

    static float BetweenCubes(RandomCore core, float min, float max)
    {
        float s = core.GetSignedFloat();
        float d = s * (max - min);
        return s > 0f ? min + d : d - min;
    }

    static Quaternion WithPositiveW(float x, float y, float z, float w) =>
        w < 0f ? new(-x, -y, -z, -w) : new(x, y, z, w);

    // The single-precision functions of the platforms' libraries differ in the last bit; a rounded double does not.
    static float Sin(float a) => (float)Math.Sin(a);
    static float Cos(float a) => (float)Math.Cos(a);
    static float Pow(float a, float b) => (float)Math.Pow(a, b);
}
