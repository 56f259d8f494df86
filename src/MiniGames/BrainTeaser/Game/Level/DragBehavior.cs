namespace ryxTessolin.Scripts.Level;

using ryxTessolin.RovoveRidor02.Scripts.Utils;

/// <summary>A thing that can be dragged anywhere. What flies by itself can't be seized.</summary>
public class DragBehavior : Component, IColliderPress, IColliderHold, IColliderRelease
{
    [Runtime] public Action? OnMouseUpCallBack, OnMouseDragCallBack;
    /// <summary>Hears <see cref="id"/>.</summary>
    [Runtime] public Action<int>? OnMouseUpCallBack_Int;
    /// <summary>What moves; none: this object.</summary>
    public Transform? owner;
    /// <summary>Its number in the riddle.</summary>
    public int id;
    public Vector3 offset = new(-0.5f, 0.5f, 0);
    /// <summary>It was moved since the press.</summary>
    [Runtime] public bool onDrag;
    /// <summary>Where the pointer and the thing were at the press.</summary>
    [Runtime] public Vector3 lastMousePos, lastPos;

    bool seized;

    bool Flies => owner is { Alive: true } mine && mine.Get<MoveToTarget>() is { Alive: true, Enabled: true };

    protected override void OnCreated()
    {
        if (owner is not { Alive: true }) owner = Transform;
    }

    public void OnColliderPress()
    {
        (onDrag, seized) = (false, !Flies);
        lastMousePos = Utilities.Pointer;
        if (owner is { Alive: true } mine) lastPos = mine.Position;
    }

    public void OnColliderHold()
    {
        Vector3 pointer = Utilities.Pointer;
        if (!Enabled || !seized || owner is not { Alive: true } mine || !onDrag && pointer == lastMousePos) return;
        onDrag = true;
        Vector3 way = Utilities.ScreenToWorldPos(null, pointer) - Utilities.ScreenToWorldPos(null, lastMousePos);
        mine.Position = (lastPos + way) with { Z = 0 };
        OnMouseDragCallBack?.Invoke();
    }

    public void OnColliderRelease()
    {
        if (!Enabled || !onDrag) return;
        onDrag = false;
        OnMouseUpCallBack?.Invoke();
        OnMouseUpCallBack_Int?.Invoke(id);
    }
}
