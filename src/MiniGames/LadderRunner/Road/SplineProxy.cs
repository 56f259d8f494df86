/*
 * Keeps the list of things on one piece of road and places them along its spline. OnCreated
 * collects the children, RefreshItem places each through SetItem once the piece lies in its road,
 * and Reset switches them on again before reuse.
 */
namespace VelkorEnter;

/// <summary>
/// A piece of road that has no surface but what lies on it: rails and other things, each made straight below "Track" under its own name.
/// </summary>
public class SplineProxy : Component
{
    [Runtime] public Spline m_spline = null!;
    [Runtime] public List<SplineItemInfo> itemList = [];

    protected override void OnCreated()
    {
        m_spline = Get<Spline>()!;
        // A list that already has as many entries as there are children is kept; otherwise
        // AddChild fills it and skips those it has.
        if (itemList.Count == Transform.ChildCount) return;
        foreach (Transform child in Transform.Children.ToArray()) AddChild(child.SceneObject);
    }

    public virtual void AddChild(SceneObject child)
    {
        if (!itemList.Exists(each => each.item == child)) itemList.Add(new(child));
    }

    public virtual void Reset()
    {
        foreach (SplineItemInfo each in itemList) ResetChild(each.item);
    }

    public virtual void ResetChild(SceneObject child)
    {
        if (!child.Alive) return;
        child.Active = true;
        if (child.Get<TrackProxy>() is { Alive: true } track) track.Reset();
    }

    public void RefreshItem()
    {
        foreach (SplineItemInfo each in itemList)
            if (each.item.Alive) SetItem(each.item, each.distance, false);
    }

    public virtual void SetItem(SceneObject item, float startDis, bool save)
    {
        if (ObjectPool.Instance.GetPrefab("Quenlar/Track/" + item.Name) is not { Alive: true } template) return;
        List<Spline> road = [m_spline];
        // Turns the distance into a share of this piece: 5 on a length of 20 gives 0.25. A length
        // of zero gives 0 instead of a division by zero.
        float length = m_spline.Length, progress = length > 0 ? startDis / length : 0;
        Put(item.Transform, template.Transform, 2);

        void Put(Transform to, Transform from, int levelsBelow)
        {
            RoadCtrl.Instance.SetItemPos(to, from, road, progress);
            if (levelsBelow == 0) return;
            // Item and prefab are walked in step, child by index, down to the grandchildren.
            // Children beyond the shorter of the two are left where they are.
            for (int i = 0; i < Math.Min(to.ChildCount, from.ChildCount); i++) Put(to.Child(i), from.Child(i), levelsBelow - 1);
        }
    }
}

public class SplineItemInfo(SceneObject item)
{
    public readonly SceneObject item = item;
    public float distance;
}
