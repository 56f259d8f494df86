namespace ryxTessolin.Scripts.Level;

/// <summary>One stroke of a brush: the box around it, in texels, and its radius.</summary>
public record struct dV2(int index, int minX, int maxX, int minY, int maxY, float radius);

/// <summary>
/// One of a riddle's brushes, which wipe one mask together wherever something moves them. It reports its strokes, all the time and whenever
/// it is asked; the riddle wipes, and so knows what has gone.
/// </summary>
public class DrawMask2 : Component
{
    public SpriteMask? mask;
    [Runtime] public Action<dV2>? DrawBack;
    /// <summary>Its number in the riddle. The first one prepares the mask.</summary>
    public int index = -1;
    [Runtime] public Vector3 lastPosition;
    [Runtime] public Texture? maskTexture;
    /// <summary>Half the size of its picture, in units.</summary>
    [Runtime] public float spriteWidth, spriteHeight;
    /// <summary>In texels.</summary>
    [Runtime] public float cirleR;
    /// <summary>Texels of the mask that were clear from the start.</summary>
    [Runtime] public int clear;

    protected override void OnCreated()
    {
        lastPosition = Transform.Position;
        if (mask is not { Alive: true, Sprite: { Alive: true } shape }) return;
        if (index == 0) maskTexture = Wiping.Prepare(mask, shape, out clear);
        if (Get<SpriteRenderer>() is { Alive: true } picture)
            (spriteWidth, spriteHeight) = (picture.Bounds.Extents.X, picture.Bounds.Extents.Y);
        if (Get<CircleCollider2D>() is { Alive: true } circle) cirleR = circle.Radius * shape.PixelsPerUnit;
    }

    protected override void OnStart() => StartRoutine(LoopCheck());

    protected override void OnDestroyed() => Wiping.Discard(mask, maskTexture);

    public IEnumerator LoopCheck()
    {
        while (mask is { Alive: true, Sprite.Alive: true })
        {
            if (!Enabled || Transform.Position == lastPosition) yield return Wait.Seconds(0.1f);
            Report();
            yield return Wait.Seconds(0.05f);
        }
    }

    public void Report()
    {
        if (mask is not { Alive: true, Sprite: { Alive: true } sprite }) return;
        lastPosition = Transform.Position;
        Vector2 at = Wiping.TexelAt(mask, lastPosition), half = new Vector2(spriteWidth, spriteHeight) * sprite.PixelsPerUnit,
            low = Vector2.Max(default, at - half), high = Vector2.Min(sprite.Texture.Size - Vector2.One, at + half);
        DrawBack?.Invoke(new(index, (int)low.X, (int)MathF.Floor(high.X), (int)low.Y, (int)MathF.Floor(high.Y), cirleR));
    }
}
