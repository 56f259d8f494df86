using System.Numerics;

namespace Ostra.UI;

/// <summary>Tells scripts where a pointer drags on its object, in pixels.</summary>
public class Drag : Component, IBeginDrag, IDrag, IEndDrag, IDrop
{
    public delegate void OnBeginDragCall(Vector2 vtPos);
    public delegate void OnDragCall(Vector2 vtPos);
    public delegate void OnEndDragCall(Vector2 vtPos);
    public delegate void OnDropCall(Vector2 vtPos);

    [Runtime] public OnBeginDragCall? onBeginDrag;
    [Runtime] public OnDragCall? onDrag;
    [Runtime] public OnEndDragCall? onEndDrag;
    /// <summary>Something was let go over this object.</summary>
    [Runtime] public OnDropCall? onDrop;

    public void OnBeginDrag(PointerEvent e) => onBeginDrag?.Invoke(e.Position);
    public void OnDrag(PointerEvent e) => onDrag?.Invoke(e.Position);
    public void OnEndDrag(PointerEvent e) => onEndDrag?.Invoke(e.Position);
    public void OnDrop(PointerEvent e) => onDrop?.Invoke(e.Position);
}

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
        if (m_PointerID != -1) return; // another finger has it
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

/// <summary>Moves a window with the pointer and brings it to the front.</summary>
public class DragUIController : Component, IPointerDown, IDrag, IPointerUp
{
    /// <summary>The window; its own object unless it is set.</summary>
    public LayoutRect? targetObject;
    [Runtime] public Vector2 Local_Pointer_Position;
    [Runtime] public Vector3 Panel_Local_Position;
    [Runtime] public LayoutRect? parentPanelform;
    [Runtime] public LayoutRect? targetPanelform;
    [Runtime] public bool isEnter;

    protected override void OnStart()
    {
        if (!targetObject) targetObject = Layout;
        targetPanelform = targetObject;
        parentPanelform = targetObject ? targetObject.Parent as LayoutRect : null;
    }

    public void OnPointerDown(PointerEvent e)
    {
        if (!targetPanelform) return;
        if (e.PressHit.Object == SceneObject && parentPanelform)
        {
            Panel_Local_Position = targetPanelform.LocalPosition;
            isEnter = parentPanelform.TryGetLocalPoint(e.PressPosition, e.PressCamera, out Local_Pointer_Position);
        }
        targetPanelform.MoveToEnd();
    }

    public void OnDrag(PointerEvent e)
    {
        if (isEnter && targetPanelform && parentPanelform && parentPanelform.TryGetLocalPoint(e.Position, e.PressCamera, out Vector2 place))
            targetPanelform.LocalPosition = Panel_Local_Position + new Vector3(place - Local_Pointer_Position, 0);
    }

    public void OnPointerUp(PointerEvent e) => isEnter = false;
}

static class ScreenWays
{
    /// <summary>A way between two points of the screen in an element's own units.</summary>
    public static Vector2 ToLocal(LayoutRect rect, Vector2 from, Vector2 to, Camera? camera)
    {
        rect.TryGetLocalPoint(from, camera, out Vector2 a);
        rect.TryGetLocalPoint(to, camera, out Vector2 b);
        return b - a;
    }

    public static Vector2 Limit(Vector2 way, float most) => way.Length() > most ? Vector2.Normalize(way) * most : way;
}
