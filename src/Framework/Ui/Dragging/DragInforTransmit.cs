using System.Numerics;

namespace Ostra.UI;

/// <summary>Hands the events of a drag on as they are. A press counts as a first step, a release as an end.</summary>
public class DragInforTransmit : Component, IBeginDrag, IDrag, IEndDrag, IPointerDown, IPointerUp
{
    public class DragEvent : SceneEvent<PointerEvent>;

    [Authored] DragEvent m_OnBeginDrag = new();
    [Authored] DragEvent m_OnDrag = new();
    [Authored] DragEvent m_OnEndDrag = new();

    public DragEvent onBeginDrag { get => m_OnBeginDrag; set => m_OnBeginDrag = value; }
    public DragEvent onDrag { get => m_OnDrag; set => m_OnDrag = value; }
    public DragEvent onEndDrag { get => m_OnEndDrag; set => m_OnEndDrag = value; }

    public void OnBeginDrag(PointerEvent e) => m_OnBeginDrag.Invoke(e);
    public void OnDrag(PointerEvent e) => m_OnDrag.Invoke(e);
    public void OnEndDrag(PointerEvent e) => m_OnEndDrag.Invoke(e);
    public void OnPointerDown(PointerEvent e) => OnDrag(e);
    public void OnPointerUp(PointerEvent e) => OnEndDrag(e);
}
