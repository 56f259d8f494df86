using System.Numerics;

namespace Render;

/// <summary>Tells a sprite's material where the sprite lies in its texture, for shaders that move texture coordinates in it.</summary>
public class SpriteUVTranslate : Component
{
    public SpriteRenderer? m_SpriteRenderer;
    public string m_PropertyName = "_Rect";

    protected override void OnStart()
    {
        if (m_SpriteRenderer == null) m_SpriteRenderer = Get<SpriteRenderer>();
        SetData();
    }

    /// <summary>To be called again when the sprite has changed.</summary>
    public void SetData()
    {
        if (m_SpriteRenderer == null || m_SpriteRenderer.Sprite == null) return;
        Rect uv = m_SpriteRenderer.Sprite.UV;
        PropertyBlock values = new();
        m_SpriteRenderer.GetProperties(values);
        values.SetVector(m_PropertyName, new Vector4(uv.MinX, uv.MinY, uv.Width, uv.Height));
        m_SpriteRenderer.SetProperties(values);
    }
}
