/*
 * Moves a gift along the places of pathRoot's children, in their order, and destroys its object at
 * the end of the way or at a tap.
 */
namespace Olmeth;

/// <summary>A gift that drifts by. A tap opens it.</summary>
public class FlyGift : BaseBehaviour, IPointerClick
{
    const float Flight = 20;

    public Transform gift = null!;
    /// <summary>Its children stand along the way.</summary>
    public Transform pathRoot = null!;
    [Runtime] public List<Vector3> paths = [];
    Tween? tween;

    protected override void OnCreated()
    {
        foreach (Transform point in pathRoot.Children) paths.Add(point.LocalPosition);
        tween = Tween.MoveAlongLocal(gift, paths, Flight, curved: false).OnDone(DestorySelf);
    }

    public void OnPointerClick(PointerEvent e)
    {
        Log.Info("点击打开宝箱");
        DestorySelf();
    }

    public void OnOnCollectAdFinish(bool seen) { }

    public void DestorySelf()
    {
        Destroy(SceneObject);
        tween?.Kill();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // Also reached when something else destroys the object, so the tween doesn't go on with a
        // gift that is gone.
        tween?.Kill();
    }
}
