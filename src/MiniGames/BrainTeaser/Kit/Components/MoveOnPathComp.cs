namespace ryxTessolin.RovoveRidor02.Scripts.Components;

/// <summary>
/// Moves its object along the points of a path and back, first towards the first one, at the speed of the owner's
/// <see cref="MoveableData"/>; without one, or a way, it stands still. Who starts beside the path stays beside it.
/// </summary>
public class MoveOnPathComp(ComponentMgr owner) : BaseComponent(owner)
{
    /// <summary>In the world; set before it is added.</summary>
    public List<Vector3> Path = [];
    protected readonly List<Vector3> moveDirs = [];
    protected MoveableData? data;
    protected int index, moveDirFactor = -1;

    protected virtual Vector3 Place { get => Owner.Transform.Position; set => Owner.Transform.Position = value; }

    public override void Start()
    {
        for (int i = 1; i < Path.Count; i++)
        {
            Vector3 way = Path[i] - Path[i - 1];
            moveDirs.Add(way == default ? default : Vector3.Normalize(way));
        }
        data = Owner.GetData<MoveableData>();
        if (data is null || moveDirs.TrueForAll(static way => way == default)) enable = false;
    }

    public override void Update()
    {
        if (!enable) return;
        Vector3 direction = moveDirs[index] * moveDirFactor, now = Place;
        Vector3 end = Path[moveDirFactor > 0 ? index + 1 : index];
        float step = data!.Speed * Clock.Delta, left = Vector3.Dot(end - now, direction);
        if (step < left)
        {
            Place = now + direction * step;
            return;
        }
        Place = Reach(now + direction * left, end);
        index += moveDirFactor;
        if (index >= 0 && index < moveDirs.Count) return;
        index -= moveDirFactor;
        moveDirFactor = -moveDirFactor;
    }

    /// <summary>Where it stands at a point of the path.</summary>
    protected virtual Vector3 Reach(Vector3 beside, Vector3 point) => beside;
}
