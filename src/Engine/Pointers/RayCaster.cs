namespace Engine;

/// <summary>Something under a pointer. The later fields say which of two such things lies in front.</summary>
public record struct RayHit
{
    public SceneObject? Object;
    public RayCaster? Caster;
    public Vector3 Position, Normal;
    /// <summary>From the camera; 0 on the screen itself.</summary>
    public float Distance;
    public int SortingLayer, SortingOrder;
    /// <summary>The outermost canvas.</summary>
    public Canvas? Canvas;
    /// <summary>The place in the drawing order, of the canvas or of all that cameras show.</summary>
    public int Depth;
    /// <summary>The place in the order in which the casters found things.</summary>
    public int Index;
}

/// <summary>
/// Finds what lies under a pointer: on a canvas its graphics, on a camera the colliders that it sees. Any component may replace
/// these by its own way of looking.
/// </summary>
public abstract class RayCaster : Component
{
    /// <summary>What the pointer looks through; none for things that lie on the screen itself.</summary>
    public virtual Camera? EventCamera => null;

    /// <summary>Decide between the hits of two casters, before sorting layers do.</summary>
    public virtual int SortOrderPriority => int.MinValue;
    public virtual int RenderOrderPriority => int.MinValue;

    /// <summary>Adds everything under the event's position, in any order.</summary>
    public abstract void Raycast(PointerEvent e, List<RayHit> hits);

    protected internal override void OnEnabled() => World.Current.Pointers.Add(this);
    protected internal override void OnDisabled() => World.Current.Pointers.Remove(this);
}
