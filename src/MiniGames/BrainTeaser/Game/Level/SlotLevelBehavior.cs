namespace ryxTessolin.Scripts.Level;

using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.RovoveRidor02.Scripts.UI;
using ryxTessolin.RovoveRidor02.Scripts.Utils;
using ryxTessolin.Scripts.Common;

/// <summary>
/// One of several pieces is dragged to the one slot, or goes there after a tap. Sand runs, then the choice is judged, and a wrong piece
/// flies home. Meanwhile no other piece can be seized, nor one that flies.
/// </summary>
public abstract class SlotLevelBehavior : TimedLevelBehavior
{
    public Transform? TargetPos;
    /// <summary>Where each piece is at home.</summary>
    public List<Transform> ResetPos = [];
    /// <summary>Where the cross appears. It goes with the judgement.</summary>
    public SceneObject? False;
    /// <summary>Of pieces that fly, in units a second.</summary>
    public float FragSpeed = 2;

    /// <summary>The slot, as long as it is free. All pieces know this list.</summary>
    [Runtime] public List<Transform> tempPoses = [];
    [Runtime] public Image? SandLoading;
    [Runtime] public bool isPaused = true, isPassed;
    /// <summary>What is being judged.</summary>
    [Runtime] public TargetController.TargetInfo? mInfo;
    [Runtime] public TargetController? db;

    readonly List<(TargetController Hold, MoveToTarget Flight)> pieces = [];
    int chosen = -1; // the piece that flies to the slot, lies there, or flies home from it

    protected abstract List<SceneObject> Pieces { get; }
    protected override bool Filling => !isPaused;

    protected override void OnStart()
    {
        base.OnStart();
        if (TargetPos is { Alive: true } slot) tempPoses.Add(slot);
        for (int i = 0; i < Pieces.Count; i++)
        {
            int id = i;
            TargetController hold = Pieces[i].Add<TargetController>();
            (hold.targetPoses, hold.Info.id, hold.moveSpeed, hold.followsTap) = (tempPoses, id, FragSpeed, true);
            (hold.NotTargetBack, hold.TryToTargetBack) = (NotTarget, TryToTarget);
            MoveToTarget flight = Pieces[i].Add<MoveToTarget>();
            (flight.Target, flight.Speed, flight.CallBack) = (ResetPos[i], FragSpeed, () => AtHome(id));
            flight.StopMove();
            pieces.Add((hold, flight));
        }
        EventManager.Instance.AddListener<TargetController.TargetInfo>(EventDefine.ONTARGET, OnTarget);
        EventManager.Instance.AddListener<TargetController.TargetInfo>(EventDefine.RESTART_TARGET_MOVE, OnTargetLeave);
        Bring("SandLoading", picture => SandLoading = picture);
    }

    protected override void OnDestroyed()
    {
        EventManager.Instance.RemoveListener<TargetController.TargetInfo>(EventDefine.ONTARGET, OnTarget);
        EventManager.Instance.RemoveListener<TargetController.TargetInfo>(EventDefine.RESTART_TARGET_MOVE, OnTargetLeave);
        if (SandLoading is { Alive: true } sand) Destroy(sand.SceneObject);
        AllowPanel(true);
        base.OnDestroyed();
    }

    void FlyHome(int id)
    {
        pieces[id].Hold.Enabled = false;
        pieces[id].Flight.StartMove();
    }

    void AtHome(int id)
    {
        if (chosen == id) chosen = -1;
        if (chosen >= 0) return; // all have to wait for it
        foreach ((TargetController hold, MoveToTarget flight) in pieces) hold.Enabled = !flight.Enabled;
    }

    public void NotTarget(TargetController.TargetInfo info) => FlyHome(info.id);

    /// <summary>A piece was let go over the slot, and glides there.</summary>
    public void TryToTarget(TargetController.TargetInfo info)
    {
        chosen = info.id;
        for (int i = 0; i < pieces.Count; i++)
            if (i != chosen) pieces[i].Hold.Enabled = false;
    }

    public void OnTarget(TargetController.TargetInfo info)
    {
        if (isPassed) return;
        if (info.targetPos is { Alive: true } slot) tempPoses.Remove(slot);
        db = info.owner is { Alive: true } piece ? piece.SceneObject.Get<TargetController>() : null;
        if (db) db!.Enabled = false;
        mInfo = info;
        isPaused = false;
        AllowPanel(false);
        if (SandLoading is not { Alive: true } sand) return;
        sand.SceneObject.Active = true;
        if (UIManager.Instance.UICamera is not { Alive: true } camera || TargetPos is not { Alive: true } place) return;
        float depth = camera.WorldToScreen(sand.Transform.Position).Z;
        sand.Transform.Position = Utilities.ScreenToWorldPos(camera, Utilities.WorldToScreenPos(null, place.Position) with { Z = depth });
    }

    public void OnTargetLeave(TargetController.TargetInfo info)
    {
        if (!isPassed && info.targetPos is { Alive: true } slot && !tempPoses.Contains(slot)) tempPoses.Add(slot);
    }

    protected override void OnUpdate()
    {
        if (isPaused || !Fill()) return;
        isPaused = true;
        ShowFilled(0);
        if (SandLoading is { Alive: true } sand) sand.SceneObject.Active = false;
        isPassed = IsRight();
        if (isPassed)
        {
            tempPoses.Clear();
            Approve();
        }
        else if (False is { Alive: true } place) Cross(place, JudgePass);
        else JudgePass();
    }

    protected abstract bool IsRight();

    /// <summary>Leads to <see cref="JudgePass"/>.</summary>
    protected abstract void Approve();

    public virtual void JudgePass()
    {
        if (!Alive) return; // the mark outlived the riddle
        if (False is { Alive: true } place) place.Active = false;
        AllowPanel(true);
        if (isPassed)
        {
            Win();
            return;
        }
        FlyHome(mInfo!.id);
        OnTargetLeave(mInfo);
    }
}
