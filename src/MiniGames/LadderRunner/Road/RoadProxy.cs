/*
 * Lays a road from pooled pieces and sets items on it by their distance along the whole road.
 * AddRoadLine must run before SpawnItem, since items are placed against roadList. Reset returns
 * everything to the pool, and enabling or disabling the component calls InitMsg or ClearMsg, which
 * are empty here for subclasses to fill. PutBehind is static because RoadLoad joins its pieces by
 * the same rule.
 */
namespace VelkorEnter;

/// <summary>A road of pieces that lie end to end, and the things on it.</summary>
public class RoadProxy : Component
{
    [Runtime] public List<Spline> roadList = [];
    [Runtime] public List<ItemProxy> itemList = [];

    public virtual void Init() { }
    public virtual void InitMsg() { }
    public virtual void ClearMsg() { }
    /// <summary>Lays the level that has been reached.</summary>
    public virtual void CreateRoad() { }

    protected override void OnEnabled() => InitMsg();
    protected override void OnDisabled() => ClearMsg();

    /// <summary>Gives all pieces and things back.</summary>
    public virtual void Reset()
    {
        foreach (Spline piece in roadList)
        {
            // The track is reset before the piece is pooled, so children that were switched off
            // are on again at its next use.
            if (piece.Get<SplineProxy>() is { Alive: true } track) track.Reset();
            ObjectPool.Instance.Reclaim(piece.SceneObject, false);
        }
        roadList.Clear();
        foreach (ItemProxy item in itemList)
        {
            item.Reset();
            ObjectPool.Instance.Reclaim(item.SceneObject, false);
        }
        itemList.Clear();
    }

    /// <summary>Joins a piece to the last one.</summary>
    public virtual void AddRoadLine(string path)
    {
        if (ObjectPool.Instance.GetObj(path) is not { Alive: true } made) return;
        if (made.Get<Spline>() is not { Alive: true } spline)
        {
            Log.Error($"sc is null  ：{path}");
            ObjectPool.Instance.Reclaim(made, false);
            return;
        }
        made.Transform.SetParent(Transform);
        PutBehind(made.Transform, roadList);
        spline.Rebuild();
        // The count is taken before the piece is added, so the first piece gets 0. With three
        // children below, the fourth piece gets 3 and shows child 0 again.
        if (made.Transform.Find("scenery") is { Alive: true } below && below.SceneObject.Get<Scenery>() is { Alive: true } scenery)
            scenery.Show(roadList.Count);
        made.Active = true;
        roadList.Add(spline);
        if (made.Get<SplineProxy>() is { Alive: true } track) track.RefreshItem();
    }

    /// <summary>Puts a thing where the road ends, looking on along it.</summary>
    public static void PutBehind(Transform next, List<Spline> road)
    {
        (next.Position, next.Rotation) = (default, Quaternion.Identity);
        if (road.Count == 0) return;
        Vector3[] points = road[^1].GetWorldPoints();
        if (points.Length == 0) return;
        next.Position = points[^1];
        // The last two points give the direction: z 8 and z 10 make the next piece look along +z.
        // Equal points have no direction, so the rotation stays at identity.
        if (points.Length > 1 && points[^1] != points[^2]) next.Forward = points[^1] - points[^2];
    }

    public virtual void SpawnItem(string itemName, float distance)
    {
        if (ObjectPool.Instance.GetObj("Quenlar/Item/" + itemName) is not { Alive: true } made) return;
        ItemProxy item = made.GetOrAdd<ItemProxy>();
        item.Init();
        item.SetTotalProgress(roadList, distance);
        made.Active = true;
        itemList.Add(item);
    }
}
