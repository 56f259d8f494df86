/*
 * The picture's drag callback and the frame's ScaleBack both lead to Judge, since either may make
 * the last move that fits. It takes the picture's four corners in the world and wins once none
 * lies outside the frame's scaled bounds. Nothing is judged until one of them moves.
 */
namespace ryxTessolin.Scripts.Level;

/// <summary>A picture has to lie in a frame, which can be drawn larger.</summary>
public class ScaleLevelBehavior : LevelBehavior
{
    public DragBehavior? Target;
    public TouchToScale? Container;
    /// <summary>The picture's corners.</summary>
    [Runtime] public Vector3[] targetPos = new Vector3[4];

    protected override void OnStart()
    {
        if (Target is { Alive: true } picture) picture.OnMouseDragCallBack = Judge;
        if (Container is { Alive: true } frame) frame.ScaleBack = Judge;
        base.OnStart();
    }

    public void Judge()
    {
        if (Target is not { Alive: true } picture || picture.Get<SpriteRenderer>() is not { Alive: true } inner) return;
        if (Container is not { Alive: true } frame || frame.Get<SpriteRenderer>() is not { Alive: true } outer) return;
        Bounds small = inner.LocalBounds, large = outer.LocalBounds;
        Vector3 place = picture.Transform.Position, scale = frame.Transform.LocalScale;
        Vector3 from = new(small.Min.X, small.Min.Y, 0), to = new(small.Max.X, small.Max.Y, 0);
        targetPos = [place + new Vector3(from.X, to.Y, 0), place + to,
            place + new Vector3(to.X, from.Y, 0), place + from];
        // Local bounds 4 wide at a scale of 1.5 give half.X = 3; a corner exactly 3 from the
        // middle still counts as inside.
        Vector3 middle = frame.Transform.Position + large.Center, half = large.Size / 2 * scale;
        foreach (Vector3 corner in targetPos)
            if (MathF.Abs(corner.X - middle.X) > half.X || MathF.Abs(corner.Y - middle.Y) > half.Y) return;
        // Both hooks go before Win, so that no later step can win again.
        picture.OnMouseDragCallBack = null;
        frame.ScaleBack = null;
        picture.Enabled = frame.Enabled = false;
        Win();
    }
}
