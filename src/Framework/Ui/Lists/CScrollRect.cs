using System.Numerics;

namespace Ostra.UI;

/// <summary>A scrolled row of pages: after a drag it tells which page to go to. Scripts move it there.</summary>
public class CScrollRect : ScrollArea
{
    public delegate void OnEndDragCall(int nDereaction, float fCurContentPos, float fEndContentPos);
    public delegate void OnDragCall();
    public delegate void OnBeginDragCall();

    [Runtime] public float m_nBeginXPos;
    public int m_itemWidth = 103;
    /// <summary>Gets how far the content was dragged, where it is, and where the page begins that it is to rest at.</summary>
    [Runtime] public OnEndDragCall? onEndDrag;
    [Runtime] public OnDragCall? onDrag;
    [Runtime] public OnBeginDragCall? onBeginDrag;

    public int ItemWidth { get => m_itemWidth; set => m_itemWidth = value; }

    float At => Content is { Alive: true } content ? content.AnchoredPosition.X : 0;

    public void SetContentAnchoredPosition(float xOffset)
    {
        if (Content is { Alive: true } content) SetContentPosition(new(xOffset, content.AnchoredPosition.Y));
    }

    public override void OnBeginDrag(PointerEvent e)
    {
        base.OnBeginDrag(e);
        m_nBeginXPos = At;
        onBeginDrag?.Invoke();
    }

    public override void OnDrag(PointerEvent e)
    {
        base.OnDrag(e);
        onDrag?.Invoke();
    }

    public override void OnEndDrag(PointerEvent e)
    {
        base.OnEndDrag(e);
        float x = At, way = x - m_nBeginXPos;
        float page = way > 0 ? x - x % m_itemWidth : way < 0 ? x - (m_itemWidth - MathF.Abs(x) % m_itemWidth) : 0;
        onEndDrag?.Invoke((int)way, x, page);
    }
}
