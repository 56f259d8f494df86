namespace Engine;

/// <summary>Bodies that hang together by joints, directly or by way of others.</summary>
sealed class Figure
{
    public readonly List<Body3D> Bodies = [];
    public readonly List<Joint3D> Joints = [];
    /// <summary>Each body hangs on one other: there are no loops.</summary>
    public bool Branches => Joints.Count(j => !ReferenceEquals(j.Other, null)) == Bodies.Count - 1;

    public bool Struck; // see Physics3D.ShareBlows
    public int Since; // the step before which bodies that may collide were joined or got colliders
    public HashSet<ulong>? Passing; // pairs of colliders that overlapped then
}
