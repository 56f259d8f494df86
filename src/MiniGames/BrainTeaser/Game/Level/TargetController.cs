namespace ryxTessolin.Scripts.Level;

using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.RovoveRidor02.Scripts.Utils;
using ryxTessolin.Scripts.Common;

/// <summary>
/// A piece that is dragged, and glides onto a slot if it is let go near one. It tells when it has arrived, and when it is taken away again.
/// While it glides or flies it can't be seized.
/// </summary>
public class TargetController : Component, IColliderPress, IColliderHold, IColliderRelease
{
    /// <summary>A piece, and the slot that it was let go at.</summary>
    public class TargetInfo
    {
        public Transform? targetPos;
        /// <summary>The piece's number in the riddle.</summary>
        public int id = -1;
        public Transform? owner;

        /// <summary>Nobody takes the piece away any more.</summary>
        public void Keep()
        {
            if (owner is { Alive: true } piece && piece.Get<TargetController>() is { Alive: true } rules) rules.Enabled = false;
        }
    }

    /// <summary>The slots. Pieces may share one list, from which taken ones are missing.</summary>
    public List<Transform> targetPoses = [];
    /// <summary>What the piece hangs below when it has arrived.</summary>
    public Transform? target;
    /// <summary>Shows how to drag the piece, until it is touched.</summary>
    public SceneObject? hand;
    /// <summary>Units in a second, while it glides.</summary>
    public float moveSpeed = 1;
    [Runtime] public TargetInfo Info = new();
    /// <summary>It glides to <see cref="target"/>, whichever slot it was let go at.</summary>
    public bool firmTarget;
    /// <summary>A tap sends it to the first slot.</summary>
    public bool followsTap;

    /// <summary>Hears that it has arrived.</summary>
    [Runtime] public Action? OnTargetBack;
    /// <summary>Hear that it was let go at a slot, before it glides there, or elsewhere, where it then stays.</summary>
    [Runtime] public Action<TargetInfo>? TryToTargetBack, NotTargetBack;

    [Runtime] public Vector3 lastMousePos, curMousePos, moveDir;
    /// <summary>Of the piece's picture.</summary>
    [Runtime] public Vector3 size;
    /// <summary>Left, right, top and bottom of where slots were looked for.</summary>
    [Runtime] public Vector4 border;
    /// <summary>It glides; it rests on a slot.</summary>
    [Runtime] public bool isMoveToTarget, onTarget;

    const float Still = 0.1f; // fingers tremble

    bool seized;
    Vector3 seizedAt;

    bool Touchable => Enabled && !isMoveToTarget && Get<MoveToTarget>() is not { Alive: true, Enabled: true };

    protected override void OnCreated()
    {
        if (SceneObject.GetInChildren<SpriteRenderer>(true) is { Sprite: { Alive: true } picture }) size = picture.Bounds.Size;
        Info.owner = Transform;
    }

    public void OnColliderPress()
    {
        seized = Touchable;
        if (!seized) return;
        if (onTarget) EventManager.Instance.TriggerEvent(EventDefine.RESTART_TARGET_MOVE, Info);
        onTarget = false;
        lastMousePos = Utilities.GetWorldMousePos();
        seizedAt = Transform.Position;
        HandBehavior.Dismiss(hand);
    }

    public void OnColliderHold()
    {
        if (!seized || !Touchable) return;
        curMousePos = Utilities.GetWorldMousePos();
        moveDir = curMousePos - lastMousePos;
        Transform.Position += Vector3.Transform(moveDir, Transform.Rotation);
        lastMousePos = curMousePos;
    }

    public void OnColliderRelease()
    {
        if (!seized || !Touchable) return;
        seized = false;
        Vector3 here = Transform.Position;
        border = new(here.X - size.X, here.X + size.X, here.Y + size.Y, here.Y - size.Y);
        if (CheckOn() || followsTap && Vector3.Distance(seizedAt, here) < Still && TakeFirst())
        {
            TryToTargetBack?.Invoke(Info);
            MoveToTarget();
        }
        else
        {
            NotTargetBack?.Invoke(Info);
            Info.targetPos = null;
        }
    }

    /// <summary>Whether a slot lies within the border. The first one of the list is taken.</summary>
    public virtual bool CheckOn()
    {
        foreach (Transform slot in targetPoses)
        {
            if (!slot) continue;
            Vector3 place = slot.Position;
            if (place.X < border.X || place.X > border.Y || place.Y > border.Z || place.Y < border.W) continue;
            Info.targetPos = firmTarget && target is { Alive: true } ? target : slot;
            return true;
        }
        return false;
    }

    bool TakeFirst()
    {
        Info.targetPos = targetPoses.Find(static slot => slot);
        return Info.targetPos != null;
    }

    protected override void OnUpdate()
    {
        if (isMoveToTarget) MoveToTarget();
    }

    /// <summary>One step towards the slot.</summary>
    public void MoveToTarget()
    {
        isMoveToTarget = Info.targetPos is { Alive: true };
        if (!isMoveToTarget) return;
        Vector3 way = Info.targetPos!.Position - Transform.Position;
        float step = Clock.Delta * moveSpeed;
        moveDir = Utilities.Direction(way);
        if (way.Length() > step + 0.1f)
        {
            Transform.Position += moveDir * step;
            return;
        }
        Transform.Position += way;
        (isMoveToTarget, onTarget) = (false, true);
        if (target is { Alive: true } home) Transform.SetParent(home);
        EventManager.Instance.TriggerEvent(EventDefine.ONTARGET, Info);
        OnTargetBack?.Invoke();
    }
}
