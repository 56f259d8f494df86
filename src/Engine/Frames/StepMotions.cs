namespace Engine;

/// <summary>Where an object stands below its parent.</summary>
readonly record struct Placement(Vector3 Position, Quaternion Rotation, Vector3 Scale)
{
    /// <summary>What is equal in both stays exactly that.</summary>
    public static Placement Between(in Placement a, in Placement b, float part) => new(a.Position + part * (b.Position - a.Position),
        a.Rotation == b.Rotation ? b.Rotation : Quaternion.Slerp(a.Rotation, b.Rotation, part), a.Scale + part * (b.Scale - a.Scale));

    public Matrix4x4 ToMatrix()
    {
        Matrix4x4 m = Matrix4x4.CreateFromQuaternion(Rotation);
        (m.X, m.Y, m.Z) = (m.X * Scale.X, m.Y * Scale.Y, m.Z * Scale.Z);
        m.Translation = Position;
        return m;
    }

    /// <summary>This one, with what differs in another taken from there. Rounding is no difference.</summary>
    public Placement Follow(in Placement now, in Placement wanted) => new(Vector3.Create(
        Near(now.Position.X, wanted.Position.X) ? Position.X : wanted.Position.X,
        Near(now.Position.Y, wanted.Position.Y) ? Position.Y : wanted.Position.Y,
        Near(now.Position.Z, wanted.Position.Z) ? Position.Z : wanted.Position.Z),
        (now.Rotation - wanted.Rotation).LengthSquared() < 1e-10f ? Rotation : wanted.Rotation,
        Vector3.DistanceSquared(now.Scale, wanted.Scale) < 1e-10f ? Scale : wanted.Scale);

    static bool Near(float a, float b) => MathF.Abs(a - b) <= 1e-5f * (1 + MathF.Abs(b));
}

/// <summary>What the last fixed steps did to one object.</summary>
sealed class StepMotion
{
    const float Far = 2; // units in a step
    const float WideTurn = 0.866f; // the cosine of half of 60 degrees

    public Transform Transform = null!;
    public int Step; // that moved it last
    public Placement From; // before that step
    public bool Solved; // only physics moved it
    public bool Appeared; // in that step
    float earlierWay; // in the step before

    public void Begin(int step, bool solved)
    {
        Placement now = Transform.Placement;
        earlierWay = Step == step - 1 ? Vector3.Distance(From.Position, now.Position) : 0;
        (Step, From, Solved, Appeared) = (step, now, solved, false);
    }

    /// <summary>Code puts it elsewhere between two steps.</summary>
    public void Follow(in Placement to) => From = From.Follow(Transform.Placement, to);

    /// <summary>
    /// Whether code put it elsewhere instead of moving it: much further than in the step before, far round, or mirrored.
    /// </summary>
    public bool Jumped(in Placement to)
    {
        if (Appeared) return true;
        if (Solved) return false;
        float way = Vector3.Distance(From.Position, to.Position);
        Vector3 mirrored = From.Scale * to.Scale;
        return way > Far && way > 4 * earlierWay || MathF.Abs(Quaternion.Dot(From.Rotation, to.Rotation)) < WideTurn
            || MathF.Min(mirrored.X, MathF.Min(mirrored.Y, mirrored.Z)) < 0;
    }
}

/// <summary>
/// Shows what fixed steps move on its way between its last two places. There are 50 steps a second but 60 pictures, and in slow motion
/// many pictures for each step. Transforms tell where they truly are, except while a picture is made: then they tell where they are seen.
/// What moves between two steps is seen there at once.
/// </summary>
sealed class StepMotions
{
    readonly record struct Kept(Transform Transform, Matrix4x4 ToWorld, int Version, bool Stale);

    readonly List<StepMotion> moving = [];
    readonly List<(StepMotion Motion, Placement Seen, Placement True)> replaced = [];
    readonly List<Kept> kept = [];
    readonly Stack<StepMotion> idle = [];
    int step, showings;
    int stamp = -1; // the version of all that is replaced for one picture
    bool disturbed;

    public StepMotions() => Watching = false;

    /// <summary>Whether transforms have to tell of their moves: in a step, and while they are replaced.</summary>
    public static bool Watching { get; private set; }

    /// <summary>Physics moves objects to where the solver has them.</summary>
    public bool Solving { get; set; }

    public void BeginStep()
    {
        for (int i = moving.Count - 1; i >= 0; i--)
        {
            StepMotion m = moving[i];
            if (m.Step == step && !m.Transform.dead) continue;
            moving[i] = moving[^1];
            moving.RemoveAt(moving.Count - 1);
            m.Transform.motion = null;
            m.Transform = null!;
            idle.Push(m);
        }
        step++;
        Watching = true;
    }

    public void EndStep() => Watching = false;

    /// <summary>A transform is about to move while this is <see cref="Watching"/>.</summary>
    public void Note(Transform t)
    {
        if (replaced.Count > 0)
        {
            disturbed = true;
            return;
        }
        if (!t.SceneObject.activeInHierarchy) return;
        if (t.motion is null)
        {
            t.motion = idle.Count > 0 ? idle.Pop() : new();
            (t.motion.Transform, t.motion.Step) = (t, 0);
            moving.Add(t.motion);
        }
        if (t.motion.Step == step) t.motion.Solved &= Solving;
        else t.motion.Begin(step, Solving);
    }

    /// <summary>An object was shown, or hung elsewhere: it didn't come from where it was.</summary>
    public void Appear(Transform t)
    {
        if (Watching) Note(t);
        if (t.motion is { } m) m.Appeared = true;
    }

    /// <summary>Where an object is seen below its parent.</summary>
    public Placement Seen(Transform t)
    {
        Placement now = t.Placement;
        return t.motion is { } m && m.Step == step && !Watching && !m.Jumped(now)
            ? Placement.Between(m.From, now, Clock.StepProgress) : now;
    }

    /// <summary>From here to <see cref="Hide"/> transforms tell where they are seen.</summary>
    public void Show()
    {
        if (showings++ > 0 || Watching || moving.Count == 0) return;
        foreach (StepMotion m in moving)
        {
            if (m.Transform.dead) continue;
            Placement now = m.Transform.Placement, seen = Seen(m.Transform);
            if (seen != now) replaced.Add((m, seen, now));
        }
        if (replaced.Count == 0) return;
        stamp--;
        foreach ((StepMotion m, Placement seen, _) in replaced)
        {
            m.Transform.Place(seen);
            Keep(m.Transform);
        }
        Watching = true;
    }

    void Keep(Transform t)
    {
        if (t.Version == stamp) return; // with all below it
        kept.Add(new(t, t.Replace(stamp, out int version, out bool stale), version, stale));
        foreach (Transform child in t.Children) Keep(child);
    }

    public void Hide()
    {
        if (--showings > 0 || replaced.Count == 0) return;
        foreach ((StepMotion m, Placement seen, Placement now) in replaced)
            if (m.Transform.Placement == seen) m.Transform.Place(now);
        foreach (Kept k in kept) k.Transform.Restore(k.ToWorld, k.Version, k.Stale);
        if (disturbed) // who draws shouldn't move anything, but some do
            foreach (Kept k in kept) k.Transform.MarkStale();
        replaced.Clear();
        kept.Clear();
        Watching = disturbed = false;
    }
}
