namespace BrylloEnter;

/// <summary>
/// Keeps the width of the field in sight: a narrow window shows more above and below. Misses that pile up push the field up; then it steps
/// back, so that whatever counts and was in sight stays there.
/// </summary>
public sealed class FieldCamera : Component
{
    const float Lag = 0.5f; // seconds

    public float width = 9, height = 16;
    /// <summary>What surrounds the field: on the screen it stays as it is.</summary>
    public Transform? frame;
    /// <summary>How high the middle of a ball may hang to be seen.</summary>
    public float highest = 5.7f;
    /// <summary>The field's lower end, which stays where it is on the screen.</summary>
    public float lowest = -6.9f;

    float lowestGrid = float.PositiveInfinity, farther = 1, speed;

    protected override void OnLateUpdate()
    {
        farther = Damping.Follow(farther, Wanted(), ref speed, Lag, Clock.Delta);
        Camera camera = Get<Camera>()!;
        camera.OrthographicSize = MathF.Max(height, width / MathF.Max(camera.Aspect, 0.1f)) / 2 * farther;
        float raised = Seen(0);
        Transform.LocalPosition = Transform.LocalPosition with { Y = raised };
        if (frame == null) return;
        frame.LocalScale = new(farther, farther, 1);
        frame.LocalPosition = new(0, raised, 0);
    }

    /// <summary>What height is seen now where this one is seen without misses.</summary>
    internal float Seen(float height) => height + (height - lowest) * (farther - 1);

    /// <summary>How much of the field has to be seen, 1 for what is seen otherwise.</summary>
    float Wanted()
    {
        if (creatorBall.Instance is not { Alive: true, Grid: { Alive: true } grid } field) return 1;
        float scene = Transform.Position.Y - Transform.LocalPosition.Y; // elsewhere while the game is suspended
        float raised = grid.Position.Y - scene, top = highest;
        if (GameEvent.Instance is { Playable: true } && !field.levelMoving) lowestGrid = MathF.Min(lowestGrid, raised);
        foreach (Ball ball in field.Hanging)
            if (Counts(ball) && HeightFor(ball) - scene is var needed && needed - raised + lowestGrid <= highest)
                top = MathF.Max(top, needed);
        return (top - lowest) / (highest - lowest);
    }

    /// <summary>Whether the level isn't won as long as the ball hangs there.</summary>
    static bool Counts(Ball ball) => ball.isTarget || ball.SceneObject.Tag == "centerball"
        || LevelData.GetTarget() == TargetType.Top && ball.square is { Alive: true, row: 0 };

    /// <summary>How high one has to see to bring it down: a cub falls when those above it are gone.</summary>
    static float HeightFor(Ball ball) => ball.Transform.Position.Y + (ball.isTarget ? creatorBall.Height : 0);
}
