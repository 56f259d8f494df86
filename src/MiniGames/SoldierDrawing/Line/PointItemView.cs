namespace TraxenEnter;

/// <summary>One of the two points that a stroke joins.</summary>
public class PointItemView(SceneObject itemGO)
{
    public SceneObject ItemGO { get; } = itemGO;

    /// <summary>A stroke began or ended there.</summary>
    public bool IsOnPoint { get; private set; }

    public void SetOnPoint(bool on) => IsOnPoint = on;
}
