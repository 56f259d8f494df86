/*
 * Lays a group of children along a bent road, using their straight local layout as road
 * coordinates: X to the side, Y up, Z along. Init records that layout once, Reset restores it, and
 * SetTotalProgress stores the road and start and then places each child through SetChild. Placing
 * overwrites the local positions it reads, so Reset has to come before the group is laid again.
 * GetData measures the group separately.
 */
namespace VelkorEnter;

/// <summary>
/// A group of things that was made along a straight line. On a road each of its children is placed by itself, as far along as it lies
/// ahead, and splines are bent with the road.
/// </summary>
public class ItemProxy : Component
{
    [Runtime] public float length, addHeight, reduceHeight;
    [Runtime] public List<Transform> childList = [];
    [Runtime] public List<PointData> defaultPointList = [];
    [Runtime] public Dictionary<Transform, Vector3[]> splinePointDic = [];
    [Runtime] public IReadOnlyList<Spline> roadList = [];
    [Runtime] public float totalLength, startProgress;

    public virtual void Init()
    {
        // A second call keeps the first record; otherwise children already bent would be saved as
        // the straight layout.
        if (childList.Count > 0) return;
        foreach (Transform child in Transform.Children.ToArray()) AddChild(child);
    }

    public virtual void AddChild(Transform child)
    {
        childList.Add(child);
        defaultPointList.Add(new(child.LocalPosition, child.LocalAngles));
        // The points are copied, because SetChild later overwrites those of the spline itself.
        if (child.SceneObject.Get<Spline>() is { Alive: true } spline) splinePointDic[child] = [.. spline.Points];
    }

    /// <summary>Puts all children where they were made.</summary>
    public virtual void Reset()
    {
        for (int i = 0; i < childList.Count; i++) ResetChild(i, childList[i]);
    }

    public virtual void ResetChild(int index, Transform child)
    {
        if (!child.Alive) return;
        if (index < defaultPointList.Count)
            (child.LocalPosition, child.LocalAngles) = (defaultPointList[index].pos, defaultPointList[index].euler);
        // Children switched off during play come back here too.
        child.SceneObject.Active = true;
        if (!splinePointDic.TryGetValue(child, out Vector3[]? points)) return;
        if (child.SceneObject.Get<Spline>() is not { Alive: true } spline) return;
        spline.SetPoints(points);
        spline.Rebuild();
    }

    public virtual void GetData()
    {
        // The group's length is the Z of its finalPoint child, or 0 without one.
        length = Transform.Find("finalPoint") is { Alive: true } end ? end.LocalPosition.Z : 0;
        addHeight = reduceHeight = 0;
    }

    public virtual void SetTotalProgress(IReadOnlyList<Spline> list, float startDis)
    {
        roadList = list;
        totalLength = RoadCtrl.Instance.GetTotalLength(list);
        // Both values are shares of the whole road: a start at 40 on a road of 400 is 0.1, and a
        // child with Z 20 then lands at 0.15.
        startProgress = totalLength > 0 ? startDis / totalLength : 0;
        Transform.Position = RoadCtrl.Instance.GetSplineListPoint(list, startProgress, totalLength).pos;
        SetChildList();
    }

    public virtual void SetChildList()
    {
        for (int i = 0; i < childList.Count; i++) SetChild(i);
    }

    public virtual void SetChild(int index)
    {
        Transform child = childList[index];
        if (!child.Alive) return;
        // Read before the child is moved, while it still holds the straight layout.
        Vector3 at = child.LocalPosition;
        float progress = totalLength > 0 ? startProgress + at.Z / totalLength : 0;
        PointData point = RoadCtrl.Instance.LocalToWorldPoint(roadList, at.X, at.Y, at.Z, progress);
        (child.Position, child.WorldAngles) = (point.pos, point.euler);
        if (child.SceneObject.Get<Spline>() is not { Alive: true } spline) return;
        // The spline's points must still be straight here, or an already bent shape would be bent
        // again.
        spline.SetPoints(RoadCtrl.Instance.GetSplinePoints(roadList, spline, progress), inWorld: true);
        spline.Rebuild();
    }

    public void RefreshSpline()
    {
        foreach (Spline spline in SceneObject.GetAllInChildren<Spline>(includeInactive: true)) spline.Rebuild();
    }
}
