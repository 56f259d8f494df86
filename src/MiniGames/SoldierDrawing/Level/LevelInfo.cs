namespace TraxenEnter;

/// <summary>The level in play.</summary>
public class LevelInfo
{
    public SceneObject ItemGO { get; }
    public bool IsSucceed { get; set; } = true;

    /// <summary>Nobody is stepped any more, and hits don't count.</summary>
    public bool IsOver { get; set; }

    public LevelInfo(SceneObject itemGO, Transform scenery)
    {
        ItemGO = itemGO;
        itemGO.Transform.SetParent(scenery);
    }

    public void SetSucceed(bool succeed) => IsSucceed = succeed;

    /// <summary>A direct child, which every level has.</summary>
    public Transform Child(string name) =>
        ItemGO.Transform.Find(name) is { Alive: true } child ? child : throw new InvalidOperationException($"{ItemGO.Name} has no child '{name}'");

    public Vector3 PlaceOf(string name) => Child(name).Position;
}
