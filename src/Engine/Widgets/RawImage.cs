namespace Engine;

/// <summary>Shows any texture, or a part of it, as it is.</summary>
public class RawImage : Graphic
{
    [Authored] public Texture? Texture { get; set; }

    /// <summary>The part that is shown, 0 to 1; beyond that the texture repeats if it is so made.</summary>
    [Authored] public Rect UvRect { get; set { if (field == value) return; field = value; SetVerticesDirty(); } } = new(0, 0, 1, 1);

    public override Texture? MainTexture => Texture;

    public void SetNativeSize()
    {
        if (Texture is not { dead: false } t) return;
        Layout.AnchorMax = Layout.AnchorMin;
        Layout.SizeDelta = t.Size * UvRect.Size;
    }

    protected override void OnPopulateMesh(Geometry mesh) => mesh.AddQuad(Layout.LocalRect, UvRect, Color.ToBytes());
}
