namespace ryxTessolin.Scripts.Level;

using ryxTessolin.RovoveRidor02.Scripts.Utils;

/// <summary>A thing that two fingers, wherever they are, draw larger and smaller. One finger may drag it.</summary>
public class TouchToScale : Component, IColliderPress, IColliderHold, IColliderExit, IColliderRelease
{
    /// <summary>Their x and y limit its own scale.</summary>
    public Vector3 MinScale = Vector3.One, MaxScale = Vector3.One;
    /// <summary>
    /// Between the fingers, in the design's pixels; -1 when there are none. It ends with a release of the thing, or outside of it.
    /// </summary>
    [Runtime] public float distance = -1;
    [Runtime] public bool isTouched;
    /// <summary>For 100 of these pixels.</summary>
    public float ScaleFactor = 0.5f;
    /// <summary>Hears of each step of either.</summary>
    [Runtime] public Action? ScaleBack;
    public bool enableDrag;
    /// <summary>Where the pointer and the thing were when the drag began.</summary>
    [Runtime] public Vector3 lastMousePos, lastPos;
    [Runtime] public bool onDrag;

    bool left; // in this frame

    protected override void OnUpdate()
    {
        if (!left) Pinch();
        left = false;
    }

    void Pinch()
    {
        if (Input.Touches is not [Touch first, Touch second, ..]) return;
        float spread = Vector2.Distance(first.Position, second.Position) * Utilities.PerPixel;
        if (distance == -1) (distance, isTouched) = (spread, true);
        if (!isTouched) return;
        Vector3 scale = Transform.LocalScale;
        float more = (spread - distance) * ScaleFactor * 0.01f;
        Transform.LocalScale = new(Limited(scale.X, MinScale.X, MaxScale.X), Limited(scale.Y, MinScale.Y, MaxScale.Y), 1);
        distance = spread;
        ScaleBack?.Invoke();

        float Limited(float now, float least, float most) => MathF.Min(MathF.Max(now + more, least), most);
    }

    public void OnColliderPress()
    {
        onDrag = false;
        Hold();
    }

    void Hold() => (lastPos, lastMousePos) = (Transform.Position, Utilities.Pointer);

    public void OnColliderHold()
    {
        if (!Enabled || !enableDrag) return;
        Vector3 pointer = Utilities.Pointer;
        if (Input.Touches.Count > 1)
        {
            Hold(); // or it jumps when the second finger leaves
            return;
        }
        if (!onDrag && pointer == lastMousePos) return;
        onDrag = true;
        Vector3 way = Utilities.ScreenToWorldPos(null, pointer) - Utilities.ScreenToWorldPos(null, lastMousePos);
        Transform.Position = (lastPos + way) with { Z = 0 };
        ScaleBack?.Invoke();
    }

    public void OnColliderExit() => (isTouched, distance) = (false, -1);

    public void OnColliderRelease()
    {
        if (Enabled)
        {
            Pinch(); // the last piece of the way
            (distance, onDrag, left) = (-1, false, true);
        }
        isTouched = false;
    }
}
