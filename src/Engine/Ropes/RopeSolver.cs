namespace Engine;

/// <summary>
/// Moves the ropes below it (<see cref="RopeBody"/>). They hang, slide, wind round each other and lie on colliders, and never pass
/// through one another, however hard they are pulled. Ropes that came to rest cost nothing until something touches them.
/// The particles of all its ropes lie side by side in four arrays that may be read and written at any time; a rope tells where its own
/// are (<see cref="RopeBody.SolverIndex"/>). All of it is in the world's coordinates.
/// </summary>
public sealed partial class RopeSolver : Component, IColliderSpace
{
    readonly List<RopeBody> ropes = [];
    int count;

    Vector4[] positions = [], velocities = [], angularVelocities = [];
    Quaternion[] orientations = [];
    Vector4[] before = []; // where they were a substep ago
    Vector4[] last = []; // where they were a step ago
    float[] movable = []; // 0 for those that pins hold, else 1
    float[] lengths = []; // to the next particle, unstretched; the last one of a rope has none

    [Authored] public Vector3 Gravity { get; set; } = new(0, -9.81f, 0);
    /// <summary>The part of its speed that a rope loses in a second, for as long as that is small.</summary>
    [Authored] public float Damping { get; set; } = 1;
    /// <summary>Into how many parts a step is divided. More make ropes stiffer and let them move faster.</summary>
    [Authored] public int Substeps { get; set; } = 10;
    /// <summary>The layers whose 3D colliders stop ropes.</summary>
    [Authored] public int CollisionLayerMask { get; set; } = -1;

    public IReadOnlyList<RopeBody> Ropes => ropes;
    /// <summary>Of all ropes together. The arrays may be longer.</summary>
    public int ParticleCount => count;
    /// <summary>The fourth number of each vector means nothing.</summary>
    public Vector4[] Positions => positions;
    public Vector4[] Velocities => velocities;
    /// <summary>Their z axis runs along the rope, from its start to its end.</summary>
    public Quaternion[] Orientations => orientations;
    /// <summary>In radians a second about each axis.</summary>
    public Vector4[] AngularVelocities => angularVelocities;

    /// <summary>Nothing has moved for half a second, and nothing will by itself.</summary>
    public bool Resting { get; private set; }

    /// <summary>Ends the rest. Whatever the solver can see for itself needs no call: pins, colliders and particles that moved.</summary>
    public void Wake() => (Resting, stillSteps) = (false, 0);

    protected internal override void OnEnabled() => World.Current.Pointers.Spaces.Add(this);
    protected internal override void OnDisabled() => World.Current.Pointers.Spaces.Remove(this);

    // ---- who takes part ----

    internal void Add(RopeBody rope, ReadOnlySpan<Vector3> way, float spacing)
    {
        rope.First = count;
        ropes.Add(rope);
        Insert(count, way.Length);
        for (int i = 0; i < way.Length; i++)
        {
            int at = rope.First + i;
            positions[at] = before[at] = last[at] = new(way[i], 0);
            lengths[at] = i + 1 < way.Length ? spacing : 0;
        }
        rope.ParticleCount = way.Length;
        AlignOrientations(rope);
        Wake();
    }

    internal void Remove(RopeBody rope)
    {
        int first = rope.First, gone = rope.ParticleCount;
        ropes.Remove(rope);
        Extract(first, gone);
        rope.ParticleCount = 0;
        Wake();
    }

    /// <summary>Makes room among the particles. Ropes that begin behind it move on.</summary>
    internal void Insert(int at, int added)
    {
        if (count + added > positions.Length)
        {
            int size = Math.Max(count + added, positions.Length * 2);
            Array.Resize(ref positions, size);
            Array.Resize(ref velocities, size);
            Array.Resize(ref angularVelocities, size);
            Array.Resize(ref orientations, size);
            Array.Resize(ref before, size);
            Array.Resize(ref last, size);
            Array.Resize(ref movable, size);
            Array.Resize(ref lengths, size);
        }
        Shift(at, added);
        for (int i = at; i < at + added; i++)
        {
            (positions[i], velocities[i], angularVelocities[i], before[i], last[i]) = (default, default, default, default, default);
            (orientations[i], movable[i], lengths[i]) = (Quaternion.Identity, 1, 0);
        }
    }

    internal void Extract(int at, int gone) => Shift(at + gone, -gone);

    void Shift(int from, int by)
    {
        int moved = count - from;
        foreach (Vector4[] a in (ReadOnlySpan<Vector4[]>)[positions, velocities, angularVelocities, before, last])
            Array.Copy(a, from, a, from + by, moved);
        Array.Copy(orientations, from, orientations, from + by, moved);
        Array.Copy(movable, from, movable, from + by, moved);
        Array.Copy(lengths, from, lengths, from + by, moved);
        count += by;
        foreach (RopeBody rope in ropes)
            if (rope.First >= from && rope.ParticleCount > 0) rope.First += by;
    }

    /// <summary>Particles didn't come from where they were: they have always been here.</summary>
    internal void Forget(int first, int number) => Array.Copy(positions, first, last, first, number);

    internal Vector4[] Before => before;
    internal float[] Movable => movable;
    internal ref float LengthAt(int particle) => ref lengths[particle];

    /// <summary>Puts one particle where another one is, with all that belongs to it.</summary>
    internal void CopyParticle(int from, int to)
    {
        foreach (Vector4[] a in (ReadOnlySpan<Vector4[]>)[positions, velocities, angularVelocities, before, last]) a[to] = a[from];
        orientations[to] = orientations[from];
    }

    // ---- pointers ----

    void IColliderSpace.Cast(in Ray ray, float reach, int layerMask, List<RayHit> hits)
    {
        Vector4 from = new(ray.Origin, 0), to = new(ray.Origin + ray.Direction * reach, 0);
        foreach (RopeBody rope in ropes)
        {
            if ((layerMask >> rope.SceneObject.Layer & 1) == 0) continue;
            float nearest = float.MaxValue;
            Vector4 place = default, normal = default;
            for (int i = rope.First; i < rope.First + rope.ParticleCount - 1; i++)
            {
                Closest(from, to, positions[i], positions[i + 1], out float s, out float t);
                // A little beside it counts too: it is thin, and fingers aren't.
                Vector4 onRay = Vector4.Lerp(from, to, s), onRope = Vector4.Lerp(positions[i], positions[i + 1], t);
                if (s * reach >= nearest || (onRay - onRope).Length() > rope.Radius * 1.5f) continue;
                (nearest, place, normal) = (s * reach, onRay, onRay - onRope);
            }
            if (nearest == float.MaxValue) continue;
            hits.Add(new()
            {
                Object = rope.SceneObject,
                Position = place.AsVector3(),
                Normal = normal == default ? -ray.Direction : Vector3.Normalize(normal.AsVector3()),
                Distance = nearest,
            });
        }
    }
}
