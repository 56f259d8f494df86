namespace Engine;

/// <summary>
/// What the two worlds of physics share: the order of a step, parts that wait to be brought in line with their objects, pairs that
/// pass through each other, and the calls about touches. The solver behind a world knows nothing of scene objects and is only spoken
/// to in <see cref="Sync"/> and in the step.
/// </summary>
public abstract class PhysicsSpace : IColliderSpace
{
    readonly List<PhysicsPart> notedBodies = [], notedColliders = [], notedJoints = [];
    readonly List<Body> nested = []; // those below other bodies, the upper ones first
    readonly List<Body> toWeigh = [];
    readonly List<Body> settled = []; // that may be of no use to the solver any more
    readonly HashSet<ulong> apart = [];

    private protected PhysicsSpace()
    {
        Touches = new(this);
        World.Current.Pointers.Spaces.Add(this);
    }

    private protected readonly List<Body> bodies = [];
    internal Touches Touches { get; }

    public abstract LayerPairs Layers { get; set; }

    public bool LayersCollide(int a, int b) => Layers.Collide(a, b);
    public void SetLayersCollide(int a, int b, bool collide)
    {
        if (Layers.Collide(a, b) != collide) Layers = Layers.With(a, b, collide);
    }

    public abstract void Cast(in Ray ray, float reach, int layerMask, List<RayHit> hits);

    // ---- the step ----

    /// <summary>One fixed step, then the calls about the touches in it.</summary>
    internal void Step()
    {
        Sync();
        float seconds = Clock.FixedStep;
        bool fast = false;
        foreach (Body b in bodies) fast |= b.Prepare(seconds);
        Solve(seconds, fast);

        World.Current.Motions.Solving = true;
        foreach (Body b in bodies)
            if (b.depth == 0 && (b.active || b.Awake)) b.Follow();
        foreach (Body b in nested)
            if (b.Kind == BodyKind.Dynamic) b.Follow();
            else b.Note(); // goes where the upper one took it
        World.Current.Motions.Solving = false;
        SpreadMoves(this);

        Solved();
        Touches.Tell();
        Told();
    }

    /// <param name="fast">Something moves further in this step than it is thick.</param>
    private protected abstract void Solve(float seconds, bool fast);
    private protected virtual void Solved() { }
    /// <summary>After the calls about touches.</summary>
    private protected virtual void Told() { }

    /// <summary>Fills in where two colliders touch.</summary>
    internal virtual void Measure(ref Contact contact) { }

    /// <summary>Whether a pair still touches of which the solver said nothing in this step.</summary>
    internal virtual bool Lasts(Collider a, Collider b, object? pieceA, object? pieceB) => false;

    // ---- changes ----

    internal void Note(PhysicsPart part)
    {
        if (part.noted) return;
        part.noted = true;
        (part is Body ? notedBodies : part is Collider ? notedColliders : notedJoints).Add(part);
    }

    /// <summary>Brings the solver in line with all that changed. Runs no hooks and handlers.</summary>
    internal void Sync()
    {
        if (World.Current.Moved.Count > 0) SpreadMoves(null);
        if (notedBodies.Count + notedColliders.Count + notedJoints.Count == 0) return;
        Refresh(notedBodies); // these may note colliders
        Refresh(notedColliders);
        foreach (Body b in toWeigh)
        {
            b.weigh = false;
            if (b.place >= 0) b.Weigh();
        }
        Refresh(notedJoints); // these count from where the bodies' centres are
        foreach (Body b in toWeigh)
        {
            b.weigh = false;
            b.LeaveIfIdle();
        }
        foreach (Body b in settled) b.LeaveIfIdle();
        toWeigh.Clear();
        settled.Clear();
        Synced();
        if (nested.Count > 1) nested.Sort(static (a, b) => a.depth.CompareTo(b.depth));
    }

    private protected virtual void Synced() { }

    static void Refresh(List<PhysicsPart> parts)
    {
        for (int i = 0; i < parts.Count; i++)
        {
            parts[i].noted = false;
            parts[i].Refresh();
        }
        parts.Clear();
    }

    /// <summary>Notes the parts of all objects that moved.</summary>
    /// <param name="mover">The space whose step moved them, and knows.</param>
    static void SpreadMoves(PhysicsSpace? mover)
    {
        List<Transform> moved = World.Current.Moved;
        for (int i = 0; i < moved.Count; i++)
        {
            moved[i].told = false;
            _ = moved[i].ToWorld; // up to date again, so that the next move is told
            bool followed = false;
            foreach (Component c in moved[i].SceneObject.Components)
                if (c is PhysicsPart { Present: true, Follows: true } part)
                {
                    followed = true;
                    if (part.Space != mover) part.Note();
                }
            moved[i].watched = followed;
        }
        moved.Clear();
    }

    // ---- bodies ----

    /// <summary>The body that moves an object: the nearest one on it or above.</summary>
    internal Body? FindBody(Transform? t)
    {
        for (; t != null; t = t.Parent)
            foreach (Component c in t.SceneObject.Components)
                if (c is Body { Present: true } b && b.Space == this) return b;
        return null;
    }

    internal void Add(Body b)
    {
        b.place = bodies.Count;
        bodies.Add(b);
    }

    internal void Remove(Body b)
    {
        SetDepth(b, 0);
        bodies[^1].place = b.place;
        bodies[b.place] = bodies[^1];
        bodies.RemoveAt(bodies.Count - 1);
        b.place = -1;
    }

    internal void MayBeIdle(Body b) => settled.Add(b);

    internal void SetDepth(Body b, int depth)
    {
        if (b.depth == 0 && depth > 0) nested.Add(b);
        else if (b.depth > 0 && depth == 0) nested.Remove(b);
        b.depth = depth;
    }

    internal void Weigh(Body b)
    {
        if (!b.weigh) toWeigh.Add(b);
        b.weigh = true;
    }

    // ---- who meets whom ----

    internal bool Meet(Collider a, Collider b) =>
        Layers.Collide(a.SolverLayer, b.SolverLayer) && !(a.apart && b.apart && apart.Contains(Touches.KeyOf(a, b)));

    internal void SetApart(Collider a, Collider b, bool passing)
    {
        if (a.Space != b.Space)
            throw new ArgumentException($"{a.SceneObject.Path} and {b.SceneObject.Path} live in different worlds of physics");
        if (!(passing ? apart.Add(Touches.KeyOf(a, b)) : apart.Remove(Touches.KeyOf(a, b)))) return;
        a.apart = b.apart = true;
        a.Reshape();
    }

    internal void ForgetApart(Collider c) => apart.RemoveWhere(key => (int)key == c.Id || (int)(key >> 32) == c.Id);
}
