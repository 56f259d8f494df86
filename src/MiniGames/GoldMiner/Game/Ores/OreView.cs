namespace Olmeth;

/// <summary>By this the hook knows what it has met.</summary>
public class OreView : Component
{
    [Runtime] public OreCtrl? oreCtrl;
    [Runtime] public LayoutRect rectTransform = null!;

    protected override void OnCreated() => rectTransform = SceneObject.Layout!;
}
