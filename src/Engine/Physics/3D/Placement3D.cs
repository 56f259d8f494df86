/*
 * Reads poses from transforms and expresses a collider's world matrix in its body's frame, where
 * two placements can be compared within a tolerance.
 */
namespace Engine;

readonly record struct Pose3D(Vector3 Position, Quaternion Rotation)
{
    public static Pose3D Of(Transform t)
    {
        // One NaN or infinite component makes the sum non-finite, so a single test covers all
        // seven.
        Pose3D pose = new(t.Position, t.Rotation);
        if (float.IsFinite(pose.Position.LengthSquared() + pose.Rotation.LengthSquared())) return pose;
        Log.Error($"{t.SceneObject.Path} stands at {pose.Position}, which is no place: physics takes it for the origin");
        return new(default, Quaternion.Identity);
    }

    public Vector3 Place(Vector3 local) => Position + Vector3.Transform(local, Rotation);
}

/// <summary>How a collider's own coordinates lie in those of its body: scaled, turned and moved.</summary>
readonly record struct Placement3D(Matrix4x4 Matrix, Quaternion Turn)
{
    public static Placement3D Of(Transform t, Pose3D body)
    {
        // The shift must come before turning back: a collider at x = 12, on a body at x = 10
        // turned 90° about y, lands at z = 2.
        Matrix4x4 m = t.ToWorld;
        m.Translation -= body.Position;
        Quaternion back = Quaternion.Conjugate(body.Rotation);
        return new(m * Matrix4x4.CreateFromQuaternion(back), Quaternion.Normalize(back * t.Rotation));
    }

    public Vector3 Place(Vector3 p) => Vector3.Transform(p, Matrix);
    /// <summary>
    /// Lengths of the matrix rows, so a mirrored axis still gives a positive scale.
    /// </summary>
    public Vector3 Scale => new(X.Length(), Y.Length(), Z.Length());

    Vector3 X => new(Matrix.M11, Matrix.M12, Matrix.M13);
    Vector3 Y => new(Matrix.M21, Matrix.M22, Matrix.M23);
    Vector3 Z => new(Matrix.M31, Matrix.M32, Matrix.M33);

    /// <summary>Equal but for the rounding of places far from the origin.</summary>
    public bool IsNear(in Placement3D o)
    {
        return Vector3.DistanceSquared(Matrix.Translation, o.Matrix.Translation) < 1e-6f && Near(X, o.X) && Near(Y, o.Y) && Near(Z, o.Z);

        // The tolerance is 0.01% of the axis's length; <= lets two zero axes match.
        static bool Near(Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b) <= 1e-8f * a.LengthSquared();
    }
}
