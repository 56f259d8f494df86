namespace ryxTessolin.Scripts.Level;

using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.Scripts.Common;

/// <summary>
/// An item of one of two groups, from which a line can be drawn to an item of the other one. Its first child marks a right line, its second
/// one a wrong line, and at "connetPos" lines end.
/// </summary>
public class ConnectBehavior : Component, IBeginDrag, IDrag, IEndDrag, IColliderOver
{
    /// <summary>What an item is tied to.</summary>
    public class ConnectInfo
    {
        /// <summary>The item's group, as <see cref="aOrb"/> and as 1 or 2, and its number there.</summary>
        public bool aorb;
        public int type, index;
        /// <summary>Where lines ended when the item was made.</summary>
        public Vector3 position;
        /// <summary>Of a line: the right items' numbers in the groups without and with <see cref="aOrb"/>.</summary>
        public int initIndex, initTargetIndex;
        /// <summary>The partner's number, or -1.</summary>
        public int targetIndex = -1;
        public SceneObject? target, owner, frame;
        public LineRenderer? line;

        public void Clear()
        {
            (target, line, targetIndex) = (null, null, -1);
            if (frame is { Alive: true }) frame.Active = false;
        }
    }

    public bool aOrb;
    /// <summary>Its number within the group.</summary>
    public int index;
    [Runtime] public ConnectInfo? info;

    public Vector3 LineEnd => Transform.Find("connetPos") is { Alive: true } end ? end.Position : Transform.Position;

    protected override void OnCreated() => info = new()
    {
        aorb = aOrb, type = aOrb ? 1 : 2, index = index, position = LineEnd, owner = SceneObject,
        frame = Transform.ChildCount > 0 ? Transform.Child(0).SceneObject : null,
    };

    public void OnBeginDrag(PointerEvent e) => EventManager.Instance.TriggerEvent(EventDefine.STARTCONNECT, info!);
    public void OnDrag(PointerEvent e) => EventManager.Instance.TriggerEvent(EventDefine.ONCONNECT, new Vector3(e.Position, 0));
    public void OnEndDrag(PointerEvent e) => EventManager.Instance.TriggerEvent(EventDefine.ENDCONNECT);
    public void OnColliderOver() => EventManager.Instance.TriggerEvent(EventDefine.OVERCONNECT, info!);

    /// <summary>Shows that the item's line is right or wrong, or neither.</summary>
    public void Mark(bool? right)
    {
        for (int i = 0; i < 2 && i < Transform.ChildCount; i++) Transform.Child(i).SceneObject.Active = right == (i == 0);
    }
}
