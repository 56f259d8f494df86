namespace Olmeth;

/// <summary>What an ore has brought: it can be read for a moment, then it flies to the level's money, below which it was made.</summary>
public class MoneyFly : BaseBehaviour
{
    const float Readable = 0.7f, Flight = 0.5f;

    public Text moneyText = null!;
    [Runtime] public OreData? data;

    protected override void OnStart()
    {
        moneyText.text = $"{GI.Data.Multiple * data?.Value}";
        StartOnceTimer(FlyToEnd, Readable);
    }

    public void FlyToEnd(ITimer timer)
    {
        moneyText.SceneObject.Active = false;
        Tween.MoveLocal(Transform, Vector3.Zero, Flight).Eased(Ease.Linear).OnDone(EndCallback);
    }

    public void EndCallback()
    {
        GI.AudioMgr?.PlayEffect(AudioConfig.FlyCoin);
        SendEvent(new EventConfig.RefreshLevelEvent());
        Destroy(SceneObject);
    }
}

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
        tween?.Kill();
    }
}
