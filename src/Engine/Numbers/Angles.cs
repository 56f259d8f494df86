namespace Engine;

/// <summary>Turns in degrees, in the left-handed world: y is up, z is forward; Euler angles turn about z, then x, then y.</summary>
public static class Angles
{
    public const float ToRadians = MathF.PI / 180, ToDegrees = 180 / MathF.PI;

    public static Quaternion ToRotation(Vector3 degrees) =>
        Quaternion.CreateFromYawPitchRoll(degrees.Y * ToRadians, degrees.X * ToRadians, degrees.Z * ToRadians);

    public static Quaternion ToRotation(float x, float y, float z) => ToRotation(new Vector3(x, y, z));

    /// <summary>Each angle from 0 to 360.</summary>
    public static Vector3 Of(Quaternion q)
    {
        q = Quaternion.Normalize(q);
        float sinX = 2 * (q.W * q.X - q.Y * q.Z);
        Vector3 radians;
        if (MathF.Abs(sinX) > 0.999999f) // looking straight up or down: y and z turn about one axis, so all goes to y
            radians = new(MathF.CopySign(MathF.PI / 2, sinX), MathF.Atan2(-2 * (q.X * q.Z - q.W * q.Y), 1 - 2 * (q.Y * q.Y + q.Z * q.Z)),
                0);
        else
            radians = new(MathF.Asin(sinX),
                MathF.Atan2(2 * (q.X * q.Z + q.W * q.Y), 1 - 2 * (q.X * q.X + q.Y * q.Y)),
                MathF.Atan2(2 * (q.X * q.Y + q.W * q.Z), 1 - 2 * (q.X * q.X + q.Z * q.Z)));
        return new(Positive(radians.X), Positive(radians.Y), Positive(radians.Z));

        static float Positive(float radians)
        {
            float degrees = radians * ToDegrees;
            if (MathF.Abs(degrees) < 1e-4f) return 0;
            return degrees < 0 ? degrees + 360 : degrees;
        }
    }

    public static Quaternion About(Vector3 axis, float degrees) =>
        Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), degrees * ToRadians);

    /// <summary>The shortest turn from one direction to another.</summary>
    public static Quaternion Between(Vector3 from, Vector3 to)
    {
        from = Vector3.Normalize(from);
        to = Vector3.Normalize(to);
        float cos = Vector3.Dot(from, to);
        if (cos < -0.999999f)
        {
            Vector3 side = Vector3.Cross(from, MathF.Abs(from.X) < 0.9f ? Vector3.UnitX : Vector3.UnitY);
            return Quaternion.CreateFromAxisAngle(Vector3.Normalize(side), MathF.PI);
        }
        return Quaternion.Normalize(new Quaternion(Vector3.Cross(from, to), 1 + cos));
    }

    /// <summary>The turn whose forward is <paramref name="forward"/>, its up as near to <paramref name="up"/> as that allows.</summary>
    public static Quaternion Looking(Vector3 forward, Vector3 up)
    {
        if (forward.LengthSquared() < 1e-12f) return Quaternion.Identity;
        Vector3 z = Vector3.Normalize(forward), x = Vector3.Cross(up, z);
        if (x.LengthSquared() < 1e-10f) return Between(Vector3.UnitZ, z);
        x = Vector3.Normalize(x);
        Vector3 y = Vector3.Cross(z, x);
        return Quaternion.CreateFromRotationMatrix(new(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1));
    }

    /// <summary>The short way from one angle to another, -180 to 180.</summary>
    public static float Difference(float from, float to)
    {
        float d = (to - from) % 360;
        return d > 180 ? d - 360 : d < -180 ? d + 360 : d;
    }
}
