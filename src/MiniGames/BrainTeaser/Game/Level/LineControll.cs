namespace ryxTessolin.Scripts.Level;

using ryxTessolin.RovoveRidor02.Scripts.Utils;

/// <summary>While it is pressed, a line leads from there to the pointer.</summary>
public class LineControll : Component, IColliderPress, IColliderHold, IColliderRelease
{
    /// <summary>How long a line's picture is by itself.</summary>
    public const float Length = 5.4f;

    public Transform? line;
    [Runtime] public Vector3 start, end;

    public static Vector3 Pointer => Utilities.GetWorldMousePos() with { Z = 0 };

    void Draw(bool shown)
    {
        if (line is not { Alive: true } drawn) return;
        if (shown) Utilities2D.VectorStretch(start, end, drawn, Length);
        drawn.SceneObject.Active = shown;
    }

    public void OnColliderPress()
    {
        start = end = Pointer;
        Draw(true);
    }

    public void OnColliderHold()
    {
        end = Pointer;
        Draw(true);
    }

    public void OnColliderRelease() => Draw(false);
}
