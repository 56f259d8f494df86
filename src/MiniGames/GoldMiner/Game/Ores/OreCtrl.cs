namespace Olmeth;

/// <summary>An ore on the field: its data, and what there is to see of it.</summary>
public class OreCtrl(OreData data)
{
    /// <summary>None for data alone.</summary>
    public OreView? view;
    public OreData data = data;

    public virtual void ClearSelf()
    {
        if (view != null) EngineObject.Destroy(view.SceneObject);
    }

    /// <summary>The smaller one first.</summary>
    public static int Compare(OreCtrl x, OreCtrl y) => x.data.Radius.CompareTo(y.data.Radius);
}
