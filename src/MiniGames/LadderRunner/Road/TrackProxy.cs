namespace VelkorEnter;

/// <summary>A group on a piece with rails, whose children's children have places of their own, too.</summary>
public class TrackProxy : ItemProxy
{
    public Spline? spline;

    protected override void OnCreated() => Init();

    /// <summary>For making levels: adds the same rail on the other side.</summary>
    public void Symmetry()
    {
        if (spline is not { Alive: true } rail) return;
        Spline other = Copy(rail.SceneObject, Transform)!.Get<Spline>()!;
        other.SetPoints([.. rail.GetWorldPoints().Select(p => p with { X = -p.X })], inWorld: true);
        other.Rebuild();
    }

    public override void Init()
    {
        if (childList.Count > 0) return;
        foreach (Transform child in Transform.Children.ToArray())
        {
            AddChild(child);
            foreach (Transform inner in child.Children.ToArray()) AddChild(inner);
        }
    }
}
