namespace Engine;

public enum ImageType
{
    Simple,
    /// <summary>The sprite's border keeps its size, the rest is stretched.</summary>
    Sliced,
    /// <summary>The sprite's middle is repeated.</summary>
    Tiled,
    /// <summary>Shows a part of the sprite, as <see cref="Image.FillAmount"/> says.</summary>
    Filled,
}

/// <summary>Shows a sprite, or a plain rectangle without one.</summary>
public class Image : Graphic, ILayoutSize
{
    Sprite? overrideSprite;

    [Authored] public Sprite? Sprite
    {
        get;
        set
        {
            if (ReferenceEquals(field, value)) return;
            bool sizeChanged = SizeOf(field) != SizeOf(value);
            Change(ref field, value);
            if (sizeChanged) SetLayoutDirty();
        }
    }

    static Vector2 SizeOf(Sprite? sprite) => sprite != null ? sprite.Size : default;

    /// <summary>Shown instead of <see cref="Sprite"/> while it is set; never stored.</summary>
    public Sprite? OverrideSprite { get => Shown; set => Change(ref overrideSprite, value); }

    [Authored] public ImageType Type { get; set => Change(ref field, value); }

    /// <summary>Keeps the sprite's proportions inside the rectangle, where it is shown whole.</summary>
    [Authored] public bool PreserveAspect { get; set => Change(ref field, value); }

    /// <summary>Whether sliced and tiled images have a middle.</summary>
    [Authored] public bool FillCenter { get; set => Change(ref field, value); } = true;
    /// <summary>Makes the border of sliced and tiled images larger or smaller.</summary>
    [Authored] public float BorderScale { get; set => Change(ref field, value); } = 1;

    [Authored] public FillMethod FillMethod { get; set => Change(ref field, value); } = FillMethod.Radial360;
    [Authored] public FillOrigin FillOrigin { get; set => Change(ref field, value); }
    [Authored] public bool FillClockwise { get; set => Change(ref field, value); } = true;
    /// <summary>From 0, nothing, to 1, all.</summary>
    [Authored] public float FillAmount { get; set => Change(ref field, Math.Clamp(value, 0, 1)); } = 1;

    /// <summary>Pointers pass through where the sprite's alpha is lower.</summary>
    [Authored] public float HitAlpha { get; set; }

    Sprite? Shown => overrideSprite is { dead: false } o ? o : Sprite is { dead: false } own ? own : null;

    public override Texture? MainTexture => Shown is { Alive: true } s ? s.Texture : null;

    /// <summary>Units of the element for one pixel of the sprite.</summary>
    float PixelSize(Sprite s) =>
        (Canvas is { Alive: true } c && c.Root.Get<CanvasScaler>() is { Alive: true } scaler ? scaler.ReferencePixelsPerUnit : 100)
            / s.PixelsPerUnit;

    /// <summary>Gives the element the size of its sprite.</summary>
    public void SetNativeSize()
    {
        if (Shown is not { Alive: true } s) return;
        Layout.AnchorMax = Layout.AnchorMin;
        Layout.SizeDelta = s.Size * PixelSize(s);
    }

    private protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        SetVerticesDirty();
    }

    protected override void OnPopulateMesh(Geometry mesh)
    {
        Rect area = Layout.LocalRect;
        uint color = Color.ToBytes();
        if (Shown is not { Alive: true } s)
        {
            if (Type == ImageType.Filled)
                ImageFill.Add(mesh, area, new(0, 0, 1, 1), color, FillMethod, FillOrigin, FillAmount, FillClockwise);
            else mesh.AddQuad(area, default, color);
            return;
        }
        bool bordered = s.Border != default;
        switch (Type)
        {
            case ImageType.Sliced when bordered:
                NinePieces.AddSliced(mesh, s, area, PixelSize(s) * BorderScale, color, FillCenter);
                break;
            case ImageType.Tiled:
                NinePieces.AddTiled(mesh, s, area, PixelSize(s) * BorderScale, color, FillCenter);
                break;
            case ImageType.Filled:
                ImageFill.Add(mesh, Fitted(area, s), s.UV, color, FillMethod, FillOrigin, FillAmount, FillClockwise);
                break;
            default:
                mesh.AddQuad(Fitted(area, s), s.UV, color);
                break;
        }
    }

    Rect Fitted(Rect area, Sprite s)
    {
        if (!PreserveAspect || area.Width <= 0 || area.Height <= 0) return area;
        Vector2 size = s.Size * MathF.Min(area.Width / s.Size.X, area.Height / s.Size.Y);
        return new(area.Min + (area.Size - size) * Layout.Pivot, size);
    }

    public override bool Raycast(Vector2 screenPoint, Camera? camera)
    {
        if (HitAlpha > 0 && Shown is { Alive: true } s && Layout.TryGetLocalPoint(screenPoint, camera, out Vector2 p))
        {
            Rect area = Fitted(Layout.LocalRect, s);
            Vector2 pixel = s.Area.Min + (p - area.Min) / area.Size * s.Size;
            if (!s.Area.Contains(pixel) || s.Texture.GetPixel((int)pixel.X, (int)pixel.Y).A < HitAlpha) return false;
        }
        return base.Raycast(screenPoint, camera);
    }

    LayoutLengths ILayoutSize.GetLengths(int axis)
    {
        if (Shown is not { Alive: true } s) return new(0, 0);
        Vector4 b = s.Border;
        Vector2 size = Type is ImageType.Sliced or ImageType.Tiled ? new(b.X + b.Z, b.Y + b.W) : s.Size;
        return new(0, size[axis] * PixelSize(s));
    }
}
