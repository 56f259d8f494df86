namespace ryxTessolin.Plugins.Corvane.VemCore.Manager;

/// <summary>Gives objects back to their pools, now or later.</summary>
public class RecycleManager : BaseManager<RecycleManager>
{
    public void Recycle(SceneObject obj) => GameObjectExtension.Recycle(obj);
    public void Recycle(Transform transform) => Recycle(transform.SceneObject);
    public void RecycleDelay(float delay, Transform transform) => transform.SceneObject.GetOrAdd<DelayedDestroy>().DelayDestroy(delay);
}
