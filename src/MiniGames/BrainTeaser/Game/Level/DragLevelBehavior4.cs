namespace ryxTessolin.Scripts.Level;

using ryxTessolin.RovoveRidor02.Scripts.Utils;

/// <summary>Each piece has a slot of its own. When all are there, or as many as count, the whole may move on to its last place.</summary>
public class DragLevelBehavior4 : LevelBehavior
{
    /// <summary>So many pieces solve the riddle; -1: all.</summary>
    public int matchTotalNum = -1;
    /// <summary>The pieces. Those that come last may be without a slot.</summary>
    public List<DragBehavior> DragBehaviors = [];
    public List<Transform> TargetPoses = [];
    /// <summary>A piece moves on from its slot to its place in <see cref="CompletePoses"/>, if each has one.</summary>
    public bool useNewPoses = true;
    public List<Vector3> CompletePoses = [];
    /// <summary>For each piece: it flies home if it is let go elsewhere.</summary>
    public List<bool> IsReturn = [];
    /// <summary>For each piece: it is still seen on its slot, as long as nothing else is said.</summary>
    public List<bool> IsDisplayOnMacth = [];
    /// <summary>Units in a second, on the way into the slot.</summary>
    public float MergeSpeed = 0.5f;
    /// <summary>Seconds of the way to the last place.</summary>
    public float PassedTime = 0.5f;
    /// <summary>How near to its slot a piece has to be let go.</summary>
    public float Precision = 0.1f;
    /// <summary>At the end, what the pieces hang below moves to the first of <see cref="CompletePoses"/>.</summary>
    public bool TotalMove;
    public bool isMuitiple;
    /// <summary>Appears at the end.</summary>
    public SceneObject? ResultObject;
    [Runtime] public int matchCount;
    /// <summary>The piece that was let go last.</summary>
    [Runtime] public int curIndex;

    protected override void OnStart()
    {
        base.OnStart();
        while (IsReturn.Count < DragBehaviors.Count) IsReturn.Add(false);
        while (IsDisplayOnMacth.Count < DragBehaviors.Count) IsDisplayOnMacth.Add(true);
        for (int i = 0; i < DragBehaviors.Count; i++)
        {
            DragBehavior piece = DragBehaviors[i];
            int id = piece.id = i;
            piece.OnMouseUpCallBack_Int = Judge;
            if (i >= TargetPoses.Count && !IsReturn[i]) continue;
            MoveToTarget flight = piece.SceneObject.Add<MoveToTarget>();
            (flight.Enabled, flight.Speed, flight.CallBack) = (false, MergeSpeed, () => OnTarget(id));
            if (i < TargetPoses.Count) flight.Target = TargetPoses[i];
        }
    }

    public void Judge(int id)
    {
        curIndex = id;
        DragBehavior piece = DragBehaviors[id];
        MoveToTarget? flight = piece.Get<MoveToTarget>();
        if (flight is not { Alive: true }) return;
        if (id >= TargetPoses.Count || Utilities.CompareDistance(piece.Transform.Position, TargetPoses[id].Position, Precision))
        {
            if (IsReturn[id]) flight.Return();
            return;
        }
        Place(id);
    }

    /// <summary>Sends a piece to its slot, wherever it is.</summary>
    public void Place(int id)
    {
        DragBehavior piece = DragBehaviors[id];
        if (!piece.Enabled || piece.Get<MoveToTarget>() is not { Alive: true } flight) return;
        flight.Speed = MergeSpeed;
        flight.StartMove();
        piece.Enabled = false;
        if (piece.Get<Collider2D>() is { Alive: true } touched) touched.Enabled = false;
    }

    /// <summary>A piece has arrived on its slot.</summary>
    public void OnTarget(int id)
    {
        DragBehavior piece = DragBehaviors[id];
        piece.Transform.Position = TargetPoses[id].Position;
        TargetPoses[id].SetParent(piece.Transform);
        piece.SceneObject.Active = IsDisplayOnMacth[id];
        if (useNewPoses && CompletePoses.Count == DragBehaviors.Count) Tween.Move(piece, CompletePoses[id], 0.5f);
        matchCount++;
        // One may appear after the other; what is in its place stays as it is.
        if (matchCount < DragBehaviors.Count && DragBehaviors[matchCount].Enabled) DragBehaviors[matchCount].SceneObject.Active = true;
        if (matchCount != DragBehaviors.Count && matchCount != matchTotalNum) return;
        if (TotalMove && CompletePoses.Count > 0 && DragBehaviors[0].Transform.Parent is { Alive: true } whole)
            Tween.Move(whole, CompletePoses[0], PassedTime);
        if (ResultObject is { Alive: true } result) result.Active = true;
        Win();
    }
}
