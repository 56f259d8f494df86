namespace Olmeth;

/// <summary>Ties an element to the node that stands for it, so that both end together.</summary>
public class UINodeRef : Component
{
    [Runtime] public IUINode? node;

    protected override void OnDestroyed() => Morvane.SceneObject.Destroy(node as Morvane.SceneObject);
}
