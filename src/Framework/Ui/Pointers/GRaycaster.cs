namespace Ostra.UI;

/// <summary>Lets pointers find the graphics of its canvas, as long as scripts don't block all of them.</summary>
public class GRaycaster : CanvasRayCaster
{
    public enum BlockingObjects { None, TwoD, ThreeD, All }

    /// <summary>No canvas with such a caster takes any pointer.</summary>
    public static bool BlockAll;

    /// <summary>Kept for who asks: colliders never cover a canvas.</summary>
    [Authored] public BlockingObjects blockingObjects { get; set; }
    public int m_BlockingMask = -1;

    public Canvas? canvas => Canvas;
    public Camera? eventCamera => EventCamera;
    public int sortOrderPriority => SortOrderPriority;
    public int renderOrderPriority => RenderOrderPriority;
    public bool ignoreReversedGraphics { get => IgnoreReversed; set => IgnoreReversed = value; }

    public override void Raycast(PointerEvent e, List<RayHit> hits)
    {
        if (!BlockAll) base.Raycast(e, hits);
    }
}
