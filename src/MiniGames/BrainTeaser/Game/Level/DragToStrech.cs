namespace ryxTessolin.Scripts.Level;

using ryxTessolin.RovoveRidor02.Scripts.Utils;

/// <summary>
/// A thing that is pulled to its full length: its upper edge follows the pointer, upwards whichever way that goes. Its picture is sliced or
/// tiled, with the pivot in the middle.
/// </summary>
public class DragToStrech : LevelBehavior, IBeginDrag, IDrag
{
    /// <summary>How much longer it becomes, in units.</summary>
    public float maxStrech = 1.5f;
    /// <summary>Where the pointer would leave the thing as it was at first.</summary>
    [Runtime] public Vector3 lastMousePosition;
    [Runtime] public SpriteRenderer? sr;
    [Runtime] public BoxCollider2D? boxCollider;
    [Runtime] public Vector2 initSize;
    [Runtime] public float initCldY, initY;

    protected override void OnCreated()
    {
        (sr, boxCollider, initY) = (Get<SpriteRenderer>(), Get<BoxCollider2D>(), Transform.Position.Y);
        if (sr is { Alive: true } shown) initSize = shown.Size;
        if (boxCollider is { Alive: true } touched) initCldY = touched.Offset.Y;
    }

    public void OnBeginDrag(PointerEvent e)
    {
        // A second pull goes on where the first one ended.
        Vector3 pulled = new(0, sr is { Alive: true } shown ? shown.Size.Y - initSize.Y : 0, 0);
        lastMousePosition = Utilities.WorldToScreenPos(null, Utilities.ScreenToWorldPos(null, new(e.PressPosition, 0)) - pulled);
    }

    public void OnDrag(PointerEvent e)
    {
        if (!Enabled) return;
        // Measured in the world: a window may have any size.
        float way = Utilities.ScreenToWorldPos(null, new(e.Position, 0)).Y - Utilities.ScreenToWorldPos(null, lastMousePosition).Y;
        float half = MathF.Min(MathF.Abs(way), maxStrech) / 2;
        Transform.Position = Transform.Position with { Y = initY + half };
        if (sr is { Alive: true } shown) shown.Size = initSize + new Vector2(0, half * 2);
        if (boxCollider is { Alive: true } touched) touched.Offset = touched.Offset with { Y = initCldY + half };
        if (half < maxStrech / 2) return;
        Enabled = false;
        Win();
    }
}
