namespace ryxTessolin.Scripts.Level;

/// <summary>
/// An eraser: while it is dragged, it wipes a mask away that has a picture's shape. It moves by a <see cref="DragBehavior"/>.
/// </summary>
public class DrawMask : Component, IColliderPress, IColliderHold, IColliderRelease
{
    const float Enough = 0.95f;

    public SpriteMask? mask;
    /// <summary>The picture whose shape the mask takes.</summary>
    public SpriteRenderer? target;
    /// <summary>The brush's radius in texels, or half its sides if it is a rectangle.</summary>
    public float width = 50, SquareWidth, SquareHeight;
    public bool isSquare;
    /// <summary>Where the brush is, from the eraser's place.</summary>
    public Vector3 Offset;
    /// <summary>Hears that all is wiped away.</summary>
    [Runtime] public Action? WinBack;

    [Runtime] public Texture? maskTexture;
    /// <summary>How many texels were clear from the start.</summary>
    [Runtime] public int countOfTargetAlphaPixel;

    Vector2 last;
    int wiped;

    protected override void OnCreated()
    {
        if (mask is { Alive: true } && target is { Alive: true, Sprite: { Alive: true } shape })
            maskTexture = Wiping.Prepare(mask, shape, out countOfTargetAlphaPixel);
    }

    protected override void OnDestroyed() => Wiping.Discard(mask, maskTexture);

    Vector2 Brush => mask is { Alive: true } ? Wiping.TexelAt(mask, Transform.Position + Offset) : default;

    public void OnColliderPress() => last = Brush;

    public void OnColliderHold()
    {
        Vector2 now = Brush;
        if (now == last || maskTexture is not { Alive: true } texels) return;
        wiped += Wiping.Wipe(texels, last, now, isSquare ? new(SquareWidth, SquareHeight) : new(width), isSquare ? 0 : width);
        last = now;
    }

    public void OnColliderRelease()
    {
        OnColliderHold();
        CheckWin();
    }

    public void CheckWin()
    {
        if (WinBack is null || maskTexture is not { Alive: true } all) return;
        if (wiped < Enough * (all.Width * all.Height - countOfTargetAlphaPixel)) return;
        all.Edit().Clear(); // the rest goes, too
        WinBack();
    }
}
