namespace ryxTessolin.RovoveRidor02.Scripts.Utils;

/// <summary>Places on the screen and in the world, directions and distances.</summary>
public static class Utilities
{
    static Camera? Seeing(Camera? camera) => camera is { Alive: true } ? camera : Camera.Main;

    /// <param name="camera">None: the main camera.</param>
    public static Vector3 ScreenToWorldPos(Camera? camera, Vector3 pos) =>
        Seeing(camera) is { Alive: true } seeing ? seeing.ScreenToWorld(pos) : Vector3.Zero;

    public static Vector3 WorldToScreenPos(Camera? camera, Vector3 pos) =>
        Seeing(camera) is { Alive: true } seeing ? seeing.WorldToScreen(pos) : Vector3.Zero;

    /// <summary>
    /// Where the pointer is on the screen. It stops a finger's breadth before the edges: what follows it would be lost beyond them.
    /// </summary>
    public static Vector3 Pointer
    {
        get
        {
            Vector2 edge = new(Screen.Size.X * 0.04f);
            return new(Vector2.Clamp(Input.MousePosition, edge, Screen.Size - edge), 0);
        }
    }

    /// <summary>How many pixels of a screen as wide as the design are one of this screen's.</summary>
    internal static float PerPixel => 750f / Screen.Width;

    public static Vector3 GetWorldMousePos(Camera? camera = null) => ScreenToWorldPos(camera, Pointer);

    /// <summary>The way with a length of 1, or nothing if there is none.</summary>
    public static Vector3 Direction(Vector3 way) => way.LengthSquared() > 1e-12f ? Vector3.Normalize(way) : Vector3.Zero;

    /// <summary>Whether two lines in a plane meet; touching is enough.</summary>
    public static bool LineIntersect(out Vector3 intersection, Vector3 srcStart, Vector3 srcEnd, Vector3 dstStart, Vector3 dstEnd)
    {
        intersection = Vector3.Zero;
        Vector3 u = srcEnd - srcStart, v = dstEnd - dstStart;
        if (SameSide(u, dstStart - srcStart, dstEnd - srcStart) || SameSide(v, srcStart - dstStart, srcEnd - dstStart)) return false;
        Vector3 n = Direction(v);
        Vector3 from = dstStart + n * Vector3.Dot(srcStart - dstStart, n), to = dstStart + n * Vector3.Dot(srcEnd - dstStart, n);
        float a = Vector3.Distance(srcStart, from), b = Vector3.Distance(srcEnd, to);
        intersection = a + b > 0 ? from + (to - from) * (a / (a + b)) : from;
        return true;

        static bool SameSide(Vector3 line, Vector3 one, Vector3 other) =>
            Vector3.Dot(Vector3.Cross(one, line), Vector3.Cross(other, line)) > 0;
    }

    /// <summary>Turns clockwise, as one looks at the picture.</summary>
    public static Vector3 RotateZ(Vector3 src, float deg)
    {
        (float sin, float cos) = MathF.SinCos(deg * Angles.ToRadians);
        return new(src.X * cos + src.Y * sin, -src.X * sin + src.Y * cos, src.Z);
    }

    /// <summary>Whether two places lie further apart than this.</summary>
    public static bool CompareDistance(Vector3 start, Vector3 end, float distance) =>
        Vector3.DistanceSquared(start, end) > distance * distance;

    /// <summary>What lies in one range as it does in another one. Nothing stops at the ends.</summary>
    public static float Remap(float src, float from1, float to1, float from2, float to2) =>
        (src - from1) / (to1 - from1) * (to2 - from2) + from2;

    /// <inheritdoc cref="Copier"/>
    public static T DeepCopy<T>(T obj)
    {
        ArgumentNullException.ThrowIfNull(obj);
        return (T)Copier.CopyOf(obj, new(ReferenceEqualityComparer.Instance));
    }
}
