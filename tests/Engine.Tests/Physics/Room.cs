namespace Engine.Tests;

/// <summary>An empty world, flat or spatial, in which things of one unit touch. It fails at its end if anything was logged.</summary>
sealed class Room : IDisposable
{
    public readonly World World = new();
    readonly bool flat;
    readonly List<string> errors = [];

    public Room(bool flat)
    {
        this.flat = flat;
        Log.Message += Note;
    }

    public void Dispose()
    {
        World.Dispose();
        Log.Message -= Note;
        Assert.Empty(errors);
    }

    void Note(LogMessage m) => errors.Add(m.Text);

    public PhysicsSpace Space => flat ? World.Physics2D : World.Physics3D;

    public Room WithoutGravity()
    {
        if (flat) World.Physics2D.Gravity = default;
        else World.Physics3D.Gravity = default;
        return this;
    }

    /// <summary>A ball of radius 0.5, or a box with sides of 1.</summary>
    public Touched Add(string name, float x, float y, BodyKind? kind = null, bool trigger = false, bool box = false,
        Transform? parent = null)
    {
        SceneObject o = new(name, parent);
        o.Transform.Position = new(x, y, 0);
        Collider c = (flat, box) switch
        {
            (true, true) => o.Add<BoxCollider2D>(),
            (true, false) => o.Add<CircleCollider2D>(),
            (false, true) => o.Add<BoxCollider3D>(),
            _ => o.Add<SphereCollider3D>(),
        };
        c.Trigger = trigger;
        if (kind is { } k) AddBody(o).Kind = k;
        return o.Add<Touched>();
    }

    public Body AddBody(SceneObject o) => flat ? o.Add<Body2D>() : o.Add<Body3D>();

    /// <summary>Its upper side is at height 0.</summary>
    public Touched AddFloor()
    {
        Touched floor = Add("floor", 0, -0.5f, box: true);
        floor.Transform.LocalScale = new(100, 1, 100);
        return floor;
    }

    public void Push(Component c, float x, float y = 0)
    {
        if (c.Get<Body2D>() is { } b) b.Velocity = new(x, y);
        else c.Get<Body3D>()!.Velocity = new(x, y, 0);
    }

    public void Run(int steps, Action? each = null)
    {
        for (int i = 0; i < steps; i++)
        {
            each?.Invoke();
            World.Step(0.02);
        }
    }
}
