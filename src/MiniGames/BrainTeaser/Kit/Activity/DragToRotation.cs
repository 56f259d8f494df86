namespace ryxTessolin.RovoveRidor02.Scripts.Activity;

using ryxTessolin.RovoveRidor02.Scripts.Utils;

/// <summary>A drag anywhere on its collider turns a target, like a wheel that is held at the screen's middle.</summary>
public class DragToRotation : Component, IColliderPress, IColliderHold, IColliderRelease
{
    const float Step = 5; // degrees

    /// <summary>Half of it is the degrees for each pixel of a screen as wide as the design.</summary>
    public float speed = 1;
    public Transform? target;
    [Runtime] public Vector2 lastMousePosition;
    /// <summary>Hears of each step of a turn: what hangs on the target moves in an arc.</summary>
    [Runtime] public Action? Turned;

    public void OnColliderPress() => lastMousePosition = Input.MousePosition;
    public void OnColliderRelease() => lastMousePosition = Input.MousePosition;

    public void OnColliderHold()
    {
        Vector2 now = Input.MousePosition, middle = Screen.Size / 2;
        Vector2 way = (now - lastMousePosition) * (speed * 0.5f * Utilities.PerPixel);
        lastMousePosition = now;
        if (way == default || target is not { Alive: true } wheel) return;
        float turn = (now.Y > middle.Y ? -way.X : way.X) + (now.X < middle.X ? -way.Y : way.Y);
        int steps = 1 + (int)(MathF.Abs(turn) / Step);
        for (int i = 0; i < steps; i++)
        {
            wheel.WorldAngles += new Vector3(0, 0, turn / steps);
            Turned?.Invoke();
        }
    }
}
