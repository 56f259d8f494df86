namespace Kestrin;

/// <summary>
/// Lets the camera glide up and down after somebody, a little ahead of him while he is fast, and keeps it within the level.
/// </summary>
public class ZelmCameraFollow : Component
{
    /// <summary>The limits of what is ever in view.</summary>
    public Vector2 minPos, maxPos;
    /// <summary>The camera beside it if none is given.</summary>
    public Camera? cam;
    /// <summary>About the seconds that it lags behind.</summary>
    public float damping = 1;
    /// <summary>How far ahead it looks.</summary>
    public float chaseSpeed = 50;
    /// <summary>Units a second at which it looks less far ahead again.</summary>
    public float closeToSlowlySpeed = 30;
    /// <summary>Who moves further than that in a 60th of a second is fast.</summary>
    public float shouldChaseDistance = 20;
    public float m_offsetZ;

    [Runtime] public SceneObject? target;
    [Runtime] public Vector3 m_lastTargetPosition, m_currentVelocity, m_lookAheadPos, aheadTargetPos, newPos;
    [Runtime] public Vector2 moveDelta;
    [Runtime] public bool shouldChase;

    Camera Cam => (cam == null ? cam = Get<Camera>() : cam)!;

    public Vector2 ActualMinPos => new(minPos.X, minPos.Y + Cam.OrthographicSize);
    public Vector2 ActualMaxPos => new(maxPos.X, maxPos.Y - Cam.OrthographicSize);

    public void SetTraget(SceneObject next)
    {
        if (target != next) target = next;
    }

    protected override void OnUpdate()
    {
        if (target == null) return;
        Vector3 place = target!.Transform.Position;
        moveDelta = (place - m_lastTargetPosition).AsVector2();
        shouldChase = moveDelta.Length() > shouldChaseDistance * 60 * Clock.Delta;
        m_lookAheadPos = shouldChase ? new(Vector2.Normalize(moveDelta) * chaseSpeed, 0)
            : Nearer(m_lookAheadPos, Clock.Delta * closeToSlowlySpeed);
        aheadTargetPos = place + m_lookAheadPos + Vector3.UnitZ * m_offsetZ;
        newPos = Damping.Follow(Transform.Position, aheadTargetPos, ref m_currentVelocity, damping, Clock.Delta);
        Transform.Position = GetCamValidPos(newPos, ActualMinPos, ActualMaxPos);
        m_lastTargetPosition = place;
    }

    static Vector3 Nearer(Vector3 ahead, float step) =>
        ahead.Length() is var length && length > step ? ahead * (1 - step / length) : default;

    public Vector3 GetCamValidPos(Vector3 position, Vector2 min, Vector2 max) =>
        new(Transform.Position.X, MathF.Max(min.Y, MathF.Min(position.Y, max.Y)), 0);
}
