namespace Engine;

/// <summary>
/// Walks to a destination over marked ground (<see cref="PathGround"/>), around what is in the way and past others of its kind. A
/// <see cref="Body3D"/> on the object goes on touching and being touched. Switched off, it lets go of the object and forgets where it
/// was going.
/// </summary>
public sealed class PathAgent : Component
{
    Vector3? destination;

    // what Paths knows of it
    internal PathGround? ground;
    internal int seen; // which state of the ground the goal was chosen on
    internal int goal = -1; // the cell that it walks to
    internal Vector3 end; // where exactly
    internal Vector3 next; // the place that it walks straight to now
    internal int nextLook; // the step in which it looks for another
    internal float left; // how far it still is
    internal Vector3 at;
    internal bool known; // where it was in the last step
    internal bool lost; // it was told that there is no ground
    internal bool pushes; // its body was moved in the last step
    internal Vector2 heading, moved, wish, velocity; // x and z
    internal Body3D? body;

    /// <summary>Units a second.</summary>
    [Authored] public float Speed { get; set; } = 3.5f;
    /// <summary>How much room it takes among others, from its middle.</summary>
    [Authored] public float Radius { get; set; } = 0.3f;
    /// <summary>Degrees a second; 0 leaves its direction to others.</summary>
    [Authored] public float TurnSpeed { get; set; } = 540;

    /// <summary>Where it walks to, none to stand still. Without a way there it goes as near as it can.</summary>
    public Vector3? Destination
    {
        get => destination;
        set => (destination, goal, ground, left, Arrived) = (value, -1, null, float.MaxValue, false);
    }

    /// <summary>Whether it came to its destination, or as near as there is a way.</summary>
    public bool Arrived { get; internal set; }

    /// <summary>How fast it walks, and where to.</summary>
    public Vector3 Velocity => new(velocity.X, 0, velocity.Y);

    /// <summary>A body that the solver moves; others are carried along with the object.</summary>
    internal bool HasBody => body is { Present: true, Kind: BodyKind.Dynamic };
    internal bool Walks => destination is not null && !Arrived;

    protected internal override void OnEnabled()
    {
        known = false;
        World.Current.Paths.Agents.Add(this);
    }

    protected internal override void OnDisabled()
    {
        World.Current.Paths.Agents.Remove(this);
        if (pushes && HasBody) body!.Velocity = body.Velocity with { X = 0, Z = 0 };
        (Destination, velocity, wish, pushes, body) = (null, default, default, false, null);
    }

    protected internal override void OnUpdate()
    {
        if (velocity.LengthSquared() < 1e-4f) return;
        float seconds = Clock.Delta;
        if (!HasBody)
        {
            Vector3 p = Transform.Position + Velocity * seconds;
            if (ground is { ActiveAndEnabled: true }) p.Y = float.Lerp(p.Y, ground.HeightAt(p), MathF.Min(1, seconds * 15));
            Transform.Position = p;
        }
        if (TurnSpeed <= 0 || wish.Length() < Speed * 0.1f) return;
        float now = Transform.WorldAngles.Y, most = TurnSpeed * seconds,
            turn = Angles.Difference(now, MathF.Atan2(wish.X, wish.Y) * Angles.ToDegrees);
        Transform.Rotation = Angles.ToRotation(0, now + Math.Clamp(turn, -most, most), 0);
    }
}
