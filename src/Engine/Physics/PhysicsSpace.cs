namespace Engine;

/// <summary>
/// What the two worlds of physics share: parts that wait to be brought in line with their objects, pairs that pass through each other,
/// and the calls about touches.
/// </summary>
public abstract class PhysicsSpace : IColliderSpace
{
    readonly List<PhysicsPart> bodies = [], colliders = []; // noted ones
    readonly HashSet<ulong> apart = [];

    private protected PhysicsSpace()
    {
        Touches = new(this);
        World.Current.Pointers.Spaces.Add(this);
    }

    internal Touches Touches { get; }

    public abstract LayerPairs Layers { get; set; }

    public bool LayersCollide(int a, int b) => Layers.Collide(a, b);
    public void SetLayersCollide(int a, int b, bool collide)
    {
        if (Layers.Collide(a, b) != collide) Layers = Layers.With(a, b, collide);
    }

    public abstract void Cast(in Ray ray, float reach, int layerMask, List<RayHit> hits);

    /// <summary>One fixed step, then the calls about the touches in it.</summary>
    internal abstract void Step();

    /// <summary>Fills in where two colliders touch.</summary>
    internal abstract void Measure(ref Contact contact);

    // ---- changes ----

    internal void Note(PhysicsPart part)
    {
        if (part.noted) return;
        part.noted = true;
        (part is Collider ? colliders : bodies).Add(part);
    }

    /// <summary>Brings the solver in line with all that changed. Runs no hooks and handlers.</summary>
    internal void Sync()
    {
        if (World.Current.Moved.Count > 0) SpreadMoves(null);
        if (bodies.Count + colliders.Count == 0) return;
        Refresh(bodies);    // these may note colliders
        Refresh(colliders);
        Synced();
    }

    private protected abstract void Synced();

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
    private protected static void SpreadMoves(PhysicsSpace? mover)
    {
        List<Transform> moved = World.Current.Moved;
        for (int i = 0; i < moved.Count; i++)
        {
            _ = moved[i].ToWorld; // up to date again, so that the next move is told
            foreach (Component c in moved[i].SceneObject.Components)
                if (c is PhysicsPart { Present: true } part && part.Space != mover) part.Note();
        }
        moved.Clear();
    }

    // ---- who meets whom ----

    internal bool Meet(Collider a, int layerA, Collider b, int layerB) =>
        Layers.Collide(layerA, layerB) && !(a.apart && b.apart && apart.Contains(Touches.KeyOf(a, b)));

    internal void SetApart(Collider a, Collider b, bool passing)
    {
        if (a.Space != b.Space) throw new ArgumentException($"{a.SceneObject.Path} and {b.SceneObject.Path} are in different worlds of physics and never touch");
        if (!(passing ? apart.Add(Touches.KeyOf(a, b)) : apart.Remove(Touches.KeyOf(a, b)))) return;
        a.apart = b.apart = true;
        a.Reshape();
    }

    internal void ForgetApart(Collider c) => apart.RemoveWhere(key => (int)key == c.Id || (int)(key >> 32) == c.Id);
}
