/*
 * Hands mLevel to the listeners of onTouchLevel when OnTouched is called. OnCreated takes the
 * renderer that SetColor tints from m_ScaleTransform; without that transform a renderer set
 * earlier stays. OnDisabled gives the marker in m_Selected back.
 */
using System.Numerics;
using Ostra.Base;

namespace Ostra.Game;

/// <summary>Marks a level on a map.</summary>
public class HookLevel : Component
{
    public delegate void OnTouchHander(int id);

    [Runtime] public OnTouchHander? onTouchLevel;
    public int mLevel;
    [Runtime] public SpriteRenderer? m_Renderer;
    public Transform? m_ScaleTransform;
    [Runtime] public Transform? m_Selected;

    public int level { get => mLevel; set => mLevel = value; }

    protected override void OnCreated()
    {
        if (m_ScaleTransform) m_Renderer = m_ScaleTransform.Get<SpriteRenderer>();
        m_Selected = null;
    }

    protected override void OnDisabled() => Marker.GiveBack(ref m_Selected);

    public void SetColor(Color c)
    {
        if (m_Renderer) m_Renderer.Color = c;
    }

    public void OnTouched() => onTouchLevel?.Invoke(mLevel);
}
