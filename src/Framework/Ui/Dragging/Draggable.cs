using System.Numerics;

namespace Ostra.UI;

/// <summary>
/// An item that can be dragged, by one pointer at a time: into a <see cref="DropZone"/>, or onto another item to swap places.
/// Let go anywhere else, it goes back. Scripts may forbid the drag.
/// </summary>
public class Draggable : Component, IBeginDrag, IDrag, IEndDrag, IDrop
{
    public delegate bool OnAcceptEventHandler(object? userData);
    public delegate void OnBeginDragEventHandler();
    public delegate void OnEndDragEventHandler();
    public delegate bool GetDragEnableEventHandler();
    public delegate object? GetUserDataEventHandler();

    /// <summary>The one that is being dragged.</summary>
    public static Draggable? curDraggable;

    /// <summary>Where it goes when it is let go; none while it isn't dragged, or if it is to stay.</summary>
    [Runtime] public Transform? parentToReturnTo;
    /// <summary>Whether another item may be put in the place of this one; gets what that one stands for.</summary>
    [Runtime] public OnAcceptEventHandler? onAccept;
    [Runtime] public OnBeginDragEventHandler? onBeginDrag;
    [Runtime] public OnEndDragEventHandler? onEndDrag;
    /// <summary>Asked at the beginning of each drag.</summary>
    [Runtime] public GetDragEnableEventHandler? getDragEnable;
    /// <summary>What this item stands for.</summary>
    [Runtime] public GetUserDataEventHandler? getUserData;
    [Runtime] public int siblingIndex;
    [Runtime] public bool m_bDragEnable;
    [Runtime] public ElementGroup? m_CanvasGroup;

    bool cancelled; // for the rest of the gesture

    /// <summary>Whether it is, or was last, really being dragged: neither forbidden nor cancelled.</summary>
    public bool IsDragEnable => m_bDragEnable && !cancelled;

    protected override void OnCreated() => m_CanvasGroup = Get<ElementGroup>();

    /// <summary>Whoever switches it off expects it to keep still.</summary>
    protected override void OnDisabled()
    {
        if (!Enabled) CancelDragging(this);
    }

    protected override void OnDestroyed()
    {
        if (curDraggable == this) curDraggable = null;
        (onAccept, onBeginDrag, onEndDrag, getDragEnable, getUserData) = (null, null, null, null, null);
    }

    /// <summary>Puts back what is being dragged, if that is this one; whichever it is if none is given.</summary>
    public static void CancelDragging(Draggable? draggable)
    {
        if (!curDraggable || draggable && draggable != curDraggable) return;
        curDraggable._CancelDragging();
        curDraggable = null;
    }

    public void _CancelDragging()
    {
        cancelled = true;
        PutBack();
    }

    protected virtual void PutBack()
    {
        bool homeless = parentToReturnTo is { Alive: false };
        if (parentToReturnTo) Put(Transform, parentToReturnTo, siblingIndex);
        parentToReturnTo = null;
        Catch(true);
        if (homeless) Destroy(SceneObject); // it would have gone with its window, had it not been lifted out of it
    }

    // ---- the gesture ----

    public void OnBeginDrag(PointerEvent e)
    {
        cancelled = false;
        m_bDragEnable = Enabled && getDragEnable?.Invoke() != false && !curDraggable;
        if (!m_bDragEnable) return;
        onBeginDrag?.Invoke();
        CancelDragging(null); // a listener may have begun another one
        curDraggable = this;
        AfterBeginDrag(e);
    }

    public void OnDrag(PointerEvent e)
    {
        if (IsDragEnable) AfterDrag(e);
    }

    public void OnEndDrag(PointerEvent e)
    {
        if (!m_bDragEnable) return;
        onEndDrag?.Invoke();
        if (!cancelled) AfterEndDrag(e);
    }

    public void OnDrop(PointerEvent e)
    {
        if (Enabled && Dropped(e) is { Alive: true } item && onAccept?.Invoke(item.getUserData?.Invoke()) == true) AfterDrop(item, e);
    }

    /// <summary>The item that a pointer lets go, if it was allowed to take it along.</summary>
    internal static Draggable? Dropped(PointerEvent e) =>
        e.Dragged is { Alive: true } dragged && dragged.Get<Draggable>() is { Alive: true, IsDragEnable: true } item ? item : null;

    // ---- what an item does; others do otherwise ----

    public virtual void AfterBeginDrag(PointerEvent e)
    {
        parentToReturnTo = Transform.Parent;
        siblingIndex = Transform.SiblingIndex;
        Catch(false);
        if (GetInParents<Canvas>() is { Alive: true } canvas) Put(Transform, canvas.Transform, int.MaxValue, Transform.Position);
    }

    public virtual void AfterDrag(PointerEvent e)
    {
        if (Under(e) is { } place) Transform.Position = place;
    }

    public virtual void AfterEndDrag(PointerEvent e)
    {
        _CancelDragging();
        curDraggable = null;
    }

    /// <summary>The two swap their places.</summary>
    public virtual void AfterDrop(Draggable dropObj, PointerEvent e)
    {
        if (!dropObj.parentToReturnTo || !Transform.Parent) return;
        Put(dropObj.Transform, Transform.Parent, Transform.SiblingIndex);
        Put(Transform, dropObj.parentToReturnTo, dropObj.siblingIndex);
        dropObj.parentToReturnTo = null;
    }

    /// <summary>The place under the pointer on the canvas around this item.</summary>
    protected Vector3? Under(PointerEvent e) =>
        GetInParents<Canvas>() is { Alive: true } canvas
            && ScreenPoints.TryGetWorldPoint(canvas.Layout, e.Position, canvas.EventCamera, out Vector3 place) ? place : null;

    /// <summary>Whether pointers find the item; while it is dragged they have to find what is under it.</summary>
    void Catch(bool on)
    {
        if (m_CanvasGroup) m_CanvasGroup.Blocks = on;
        else if (Get<Graphic>() is { Alive: true } graphic) graphic.PointerTarget = on;
    }

    /// <summary>At the parent's origin unless a place in the world is given.</summary>
    static void Put(Transform item, Transform parent, int index, Vector3? place = null)
    {
        Vector3 scale = item.LocalScale;
        item.SetParent(parent);
        item.SiblingIndex = index;
        if (place is { } world) item.Position = world;
        else item.LocalPosition = default;
        item.LocalScale = scale;
    }
}
