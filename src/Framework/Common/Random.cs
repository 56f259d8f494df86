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
        var t = core.GetFloat();
        return t * min + (1f - t) * max;
    }

    /// <summary>Excludes <paramref name="max"/>, also when it is the lower one. Equal bounds take no draw.</summary>
    public static int RangedRandom(RandomCore core, int min, int max)
    {
        if (min < max)
            return min + (int)(core.Get() % (uint)(max - min));
        if (min > max)
            return min - (int)(core.Get() % (uint)(min - max));
        return min;
    }

    public static float Random01(RandomCore core) => core.GetFloat();

    public static Vector3 RandomUnitVector(RandomCore core)
    {
        var z = core.GetSignedFloat();
        var a = RangedRandom(core, 0f, FullTurn);
        var r = MathF.Sqrt(1f - z * z);
        return new(r * Cos(a), r * Sin(a), z);
    }

    public static Vector3 RandomUnitVector2(RandomCore core)
    {
        var a = RangedRandom(core, 0f, FullTurn);
        return new(Cos(a), Sin(a), 0f);
    }

    public static Quaternion RandomQuaternion(RandomCore core)
    {
        var x = RangedRandom(core, -1f, 1f);
        var y = RangedRandom(core, -1f, 1f);
        var z = RangedRandom(core, -1f, 1f);
        var w = RangedRandom(core, -1f, 1f);
        var s = 1f / MathF.Sqrt(x * x + y * y + z * z + w * w);
        return WithPositiveW(x * s, y * s, z * s, w * s);
    }

    public static Quaternion RandomQuaternionUniformDistribution(RandomCore core)
    {
        var u = RangedRandom(core, 0f, 1f);
        var a1 = RangedRandom(core, 0f, FullTurn);
        var a2 = RangedRandom(core, 0f, FullTurn);
        var p = MathF.Sqrt(1f - u);
        var q = MathF.Sqrt(u);
        return WithPositiveW(p * Sin(a1), p * Cos(a1), q * Sin(a2), q * Cos(a2));
    }

    public static Vector3 RandomPointInsideCube(RandomCore core, Vector3 extents)
    {
        var x = RangedRandom(core, -extents.X, extents.X);
        var y = RangedRandom(core, -extents.Y, extents.Y);
        var z = RangedRandom(core, -extents.Z, extents.Z);
        return new(x, y, z);
    }

    /// <summary>In the shell between the cube that ends at <paramref name="min"/> and the one that ends at <paramref name="max"/>.</summary>
    public static Vector3 RandomPointBetweenCubes(RandomCore core, Vector3 min, Vector3 max)
    {
        var x = BetweenCubes(core, min.X, max.X);
        var y = BetweenCubes(core, min.Y, max.Y);
        var z = BetweenCubes(core, min.Z, max.Z);
        return new(x, y, z);
    }

    public static Vector3 RandomPointInsideUnitSphere(RandomCore core)
    {
        var v = RandomUnitVector(core);
        return v * Pow(core.GetFloat(), CubeRoot);
    }

    public static Vector3 RanomPointInsideEllipsoid(RandomCore core, Vector3 extents) =>
        extents * RandomPointInsideUnitSphere(core);

    public static Vector3 RandomPointBetweenSphere(RandomCore core, float minRadius, float maxRadius)
    {
        var v = RandomUnitVector(core);
        return v * ((maxRadius - minRadius) * Pow(core.GetFloat(), CubeRoot) + minRadius);
    }

    public static Vector3 RandomPointBetweenEllipsoid(RandomCore core, Vector3 maxExtents, float minRange)
    {
        var v = RandomUnitVector(core);
        return maxExtents * v * Pow(RangedRandom(core, minRange, 1f), CubeRoot);
    }

    public static Vector2 RandomPointInsideUnitCircle(RandomCore core)
    {
        var v = RandomUnitVector2(core);
        var r = MathF.Sqrt(core.GetFloat());
        return new(v.X * r, v.Y * r);
    }

    public static Vector3 RandomBarycentricCoord(RandomCore core)
    {
        var a = core.GetFloat();
        var b = core.GetFloat();
        if (a + b > 1f)
        {
            a = 1f - a;
            b = 1f - b;
        }
        return new(a, b, 1f - a - b);
    }

    static float BetweenCubes(RandomCore core, float min, float max)
    {
        var s = core.GetSignedFloat();
        var d = s * (max - min);
        return s > 0f ? min + d : d - min;
    }

    static Quaternion WithPositiveW(float x, float y, float z, float w) =>
        w < 0f ? new(-x, -y, -z, -w) : new(x, y, z, w);

    // The single-precision functions of the platforms' libraries differ in the last bit; a rounded double does not.
    static float Sin(float a) => (float)Math.Sin(a);
    static float Cos(float a) => (float)Math.Cos(a);
    static float Pow(float a, float b) => (float)Math.Pow(a, b);
}
