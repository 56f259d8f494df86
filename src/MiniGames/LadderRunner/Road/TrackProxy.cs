namespace VelkorEnter;

/// <summary>A group on a piece with rails, whose children's children have places of their own, too.</summary>
public class TrackProxy : ItemProxy
{
    public Spline? spline;

    protected override void OnCreated() => Init();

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
