using System.Collections;

namespace Controller;

/// <summary>Lets scripts place, turn and glide a camera, or what carries it.</summary>
public class CameraController : Component
{
    [Runtime] public Camera? m_Camera;
    Routine? move;

    protected override void OnCreated() => m_Camera = GetInChildren<Camera>();

    /// <param name="z">0 keeps the distance.</param>
    public void SetPosition(float x, float y, float z) => Transform.Position = new(x, y, z == 0 ? Transform.Position.Z : z);
    public Vector2 GetPosition() => new(Transform.Position.X, Transform.Position.Y);
    public void SetRotate(float x, float y, float z) => Transform.WorldAngles = new(x, y, z);

    /// <summary>In real time. Takes the place of a glide that still runs, which then calls nobody back.</summary>
    public void MoveTo(float x, float y, float fTime, Action? callback)
    {
        move?.Stop();
        move = StartRoutine(Move(new(x, y, Transform.Position.Z), fTime, callback));
    }

    public IEnumerator Move(Vector3 target, float fTime, Action? callback)
    {
        float start = Clock.RealTime;
        Vector3 from = Transform.Position;
        while (true)
        {
            float part = fTime > 0 ? Math.Clamp((Clock.RealTime - start) / fTime, 0, 1) : 1;
            Transform.Position = Vector3.Lerp(from, target, part);
            if (part == 1) break;
            yield return null;
        }
        callback?.Invoke();
    }
}
