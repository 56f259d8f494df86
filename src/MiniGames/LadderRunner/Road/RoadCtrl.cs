/*
 * Keeps one road per game type and converts distances along a list of splines into world places.
 * InitRoad creates the road of the current game when needed, hides the others and has it laid;
 * TotalReset empties and hides them all. The geometry methods build on each other:
 * GetSplineListPoint finds the right spline, GetSplinePoint reads the place from a follower they
 * all share, and LocalToWorldPoint adds the offset beside the road. Init must run before a road is
 * created, since it makes the root object.
 */
namespace VelkorEnter;

/// <summary>Owns the road, and tells where its points lie: at 0 it begins, at 1 it ends.</summary>
public class RoadCtrl : Singleton<RoadCtrl>
{
    public GameType curGameType;
    public readonly Dictionary<GameType, RoadProxy> roadDic = [];
    public Transform? roadCtrlTR;
    public SplineFollower? splineFollower;

    public void Init()
    {
        roadCtrlTR = new SceneObject("RoadCtrl").Transform;
        SpawnFollow();
        Send.RegisterMsg(SendType.TotalReset, TotalReset);
    }

    public void Clear()
    {
        roadDic.Clear();
        if (roadCtrlTR is { Alive: true } root) EngineObject.DestroyNow(root.SceneObject);
        (roadCtrlTR, splineFollower, curGameType) = (null, null, GameType.None);
        Send.UnregisterMsg(SendType.TotalReset, TotalReset);
    }

    /// <summary>Shows the road of the game in play, and lays the level that has been reached.</summary>
    public void InitRoad()
    {
        curGameType = BattleCtrl.Instance.curGameType;
        // Roads are made on first use and kept; returning to a game reuses its road.
        if (curGameType != GameType.None && !roadDic.ContainsKey(curGameType)) CreateRoad();
        foreach ((GameType type, RoadProxy road) in roadDic)
        {
            road.SceneObject.Active = type == curGameType;
            if (type == curGameType) road.CreateRoad();
        }
    }

    void TotalReset(object[] _objs)
    {
        foreach (RoadProxy road in roadDic.Values)
        {
            road.Reset();
            road.SceneObject.Active = false;
        }
    }

    void CreateRoad()
    {
        SceneObject holder = new(curGameType.ToString());
        holder.Transform.SetParent(roadCtrlTR, false);
        if (ObjectPool.Instance.GetObj(curGameType + "/Road") is not { Alive: true } made) return;
        made.Transform.SetParent(holder.Transform, false);
        made.Active = true;
        RoadProxy road = made.GetOrAdd<RoadProxy>();
        // Init runs once per road, when it is made, while InitRoad calls CreateRoad for each
        // level.
        road.Init();
        roadDic[curGameType] = road;
    }

    public RoadProxy? GetRoad(GameType type) => roadDic.GetValueOrDefault(type);

    // ---- where things lie ----

    public void SpawnFollow()
    {
        if (splineFollower is { Alive: true }) return;
        if (ObjectPool.Instance.GetObj("SplineFollower") is { Alive: true } made) splineFollower = made.GetOrAdd<SplineFollower>();
    }

    public PointData GetSplinePoint(Spline spline, float progress)
    {
        SpawnFollow();
        // Without a follower the result is a point at zero, not null.
        if (splineFollower is not { Alive: true } follower) return new();
        if (follower.Spline != spline) follower.Spline = spline;
        // Moving the shared follower is what computes the place, so its values are read at once,
        // before another query moves it.
        follower.Distance = Math.Clamp(progress, 0, 1) * spline.Length;
        Transform at = follower.Transform;
        return new(at.Position, at.WorldAngles) { dir = at.Forward };
    }

    public float GetTotalLength(IReadOnlyList<Spline> list)
    {
        float sum = 0;
        foreach (Spline spline in list) sum += spline.Length;
        return sum;
    }

    public PointData GetSplineListPoint(IReadOnlyList<Spline> list, float totalProgress, float totalLength)
    {
        // The total must be the sum of this same list. With splines of 30 and 50, progress 0.5 is
        // distance 40, which is 10 into the second, or 0.2 of it.
        float distance = Math.Clamp(totalProgress, 0, 1) * totalLength, before = 0;
        Spline? last = null;
        foreach (Spline spline in list)
        {
            float length = spline.Length;
            // Skipping empty splines avoids dividing by zero below.
            if (length <= 0) continue;
            if (distance <= before + length) return GetSplinePoint(spline, (distance - before) / length);
            before += length;
            last = spline;
        }
        return last is { Alive: true } end ? GetSplinePoint(end, 1) : new(); // sums are rounded
    }

    /// <summary>A place beside the road: to its right and above it.</summary>
    public PointData LocalToWorldPoint(IReadOnlyList<Spline> list, float x, float y, float z, float progress)
    {
        PointData point = GetSplineListPoint(list, progress, GetTotalLength(list));
        // Flattening the direction makes the sideways offset level even on a slope; the returned
        // dir is flat as well.
        point.dir.Y = 0;
        float heading = ToolMgr.Instance.SignedAngleBetween(Vector3.UnitZ, point.dir, Vector3.UnitY);
        (float sin, float cos) = MathF.SinCos(heading * Angles.ToRadians);
        // The side offset is turned by the heading: at 90 degrees, an x of 2 becomes -2 on world
        // Z. Height is added straight up.
        point.pos += new Vector3(x * cos, y, -x * sin);
        return point;
    }

    /// <summary>The points, in the world, of a straight spline that is bent along the road.</summary>
    public List<Vector3> GetSplinePoints(IReadOnlyList<Spline> list, Spline spline, float curProgress)
    {
        float length = GetTotalLength(list);
        // The new list is complete before it is returned, so callers can write it back into the
        // same spline.
        return [.. spline.Points.Select(p => LocalToWorldPoint(list, p.X, p.Y, p.Z, length > 0 ? curProgress + p.Z / length : 0).pos)];
    }

    /// <summary>Puts a thing of a piece of road where its straight template says.</summary>
    public void SetItemPos(Transform item, Transform template, IReadOnlyList<Spline> list, float startProgress)
    {
        // The template's world position is read as road coordinates, side, height and distance
        // along, counted from startProgress.
        Vector3 at = template.Position;
        float length = GetTotalLength(list), progress = length > 0 ? startProgress + at.Z / length : 0;
        PointData point = LocalToWorldPoint(list, at.X, at.Y, at.Z, progress);
        (item.Position, item.WorldAngles) = (point.pos, point.euler);
        if (item.SceneObject.Get<Spline>() is not { Alive: true } bent) return;
        if (template.SceneObject.Get<Spline>() is not { Alive: true } straight) return;
        // The straight points go in first because GetSplinePoints reads them from this spline;
        // without that, a second call would bend the bent shape again.
        bent.SetPoints(straight.Points);
        bent.SetPoints(GetSplinePoints(list, bent, progress), inWorld: true);
        bent.Rebuild();
    }

    /// <summary>The piece with rails on which a place of the road lies, if it does.</summary>
    public Spline? GetNextTrack(IReadOnlyList<Spline> list, float progress, out float startDis, out float endDis)
    {
        float total = GetTotalLength(list), sum = 0;
        foreach (Spline spline in list)
        {
            float length = spline.Length;
            sum += length;
            // Takes the first rail piece that ends at or after the place, even if it begins
            // further ahead: with a plain 100 before rails of 50, place 30 yields startDis 100 and
            // endDis 150.
            if (progress > sum / total || spline.Get<SplineProxy>() is not { Alive: true }) continue;
            (startDis, endDis) = (sum - length, sum);
            return spline;
        }
        (startDis, endDis) = (0, 0);
        return null;
    }
}
