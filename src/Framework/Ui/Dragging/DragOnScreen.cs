using System.Numerics;

namespace Ostra.UI;

/// <summary>A handle that is pulled away from its parent's middle, not too far, and springs back.</summary>
public class DragOnScreen : Component, IBeginDrag, IDrag, IEndDrag
{
    public class DragEvent : SceneEvent<Vector2>;
    public class BeginDragEvent : SceneEvent;
    public class EndDragEvent : SceneEvent;

    [Authored] DragEvent m_OnDrag = new();
    [Authored] BeginDragEvent m_OnBeginDrag = new();
    [Authored] EndDragEvent m_OnEndDrag = new();

    [Runtime] public Transform? parentToReturnTo;
    /// <summary>Shows the parent's picture only during a drag.</summary>
    public bool hideParentImage;
    [Runtime] public Image? parentImage;
    /// <summary>How far it can be pulled, in widths of the screen.</summary>
    public float radius = 0.5f;
    public float sensitive = 1;
    [Runtime] public ElementGroup? m_CanvasGroup;
    /// <summary>Who drags it; -1 for nobody.</summary>
    [Runtime] public int m_PointerID = -1;
    [Runtime] public Vector2 originalPos;
    [Runtime] public LayoutRect? rectTransform;

    /// <summary>With the last step, in widths of the screen, times <see cref="sensitive"/>.</summary>
    public DragEvent onDrag { get => m_OnDrag; set => m_OnDrag = value; }
    public BeginDragEvent onBeginDrag { get => m_OnBeginDrag; set => m_OnBeginDrag = value; }
    public EndDragEvent onEndDrag { get => m_OnEndDrag; set => m_OnEndDrag = value; }

    protected override void OnCreated()
    {
        m_CanvasGroup = Get<ElementGroup>();
        parentToReturnTo = Transform.Parent;
        rectTransform = Layout;
        originalPos = new(Transform.Position.X, Transform.Position.Y);
        if (parentToReturnTo) parentImage = parentToReturnTo.Get<Image>();
        if (hideParentImage) ShowParent(false);
    }

    protected override void OnDisabled() => End();

    public void OnBeginDrag(PointerEvent e)
    {
        if (!Enabled || m_PointerID != -1) return; // another finger has it
        ShowParent(true);
        m_PointerID = e.Id;
        originalPos = new(Transform.Position.X, Transform.Position.Y);
        m_OnBeginDrag.Invoke();
    }

    public void OnDrag(PointerEvent e)
    {
        if (e.Id != m_PointerID || parentToReturnTo is not LayoutRect { Alive: true } parent) return;
        float width = Screen.Size.X;
        Vector2 way = ScreenWays.ToLocal(parent, default, new(width, 0), e.PressCamera); // how wide the screen is there
        if (!parent.TryGetLocalPoint(e.Position, e.PressCamera, out Vector2 place)) return;
        Transform.LocalPosition = new(ScreenWays.Limit(place, radius * way.Length()), 0);
        m_OnDrag.Invoke(sensitive * e.Delta / width);
    }

    public void OnEndDrag(PointerEvent e)
    {
        if (e.Id == m_PointerID) End();
    }

    void End()
    {
        ReturnOrignalPos();
        m_OnEndDrag.Invoke();
    }

    public void ReturnOrignalPos()
    {
        Transform.LocalPosition = default;
        m_PointerID = -1;
        if (hideParentImage) ShowParent(false);
    }

    void ShowParent(bool on)
    {
        if (parentImage) parentImage.Enabled = on;
    }
}
