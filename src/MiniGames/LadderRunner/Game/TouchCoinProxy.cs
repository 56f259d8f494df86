/*
 * Moves a pooled coin in two flights and pays its amount at the end of the second. Init sets the
 * icon and clears the flag, then Spawn places the coin and starts Fly, which waits, sends it
 * outwards and hands over to Collect. The money is added only when the coin lands.
 */
namespace VelkorEnter;

/// <summary>A coin that jumps out, then flies to the counter, where it counts.</summary>
public class TouchCoinProxy : Component
{
    [Runtime] public Image? imgCoin;
    [Runtime] public float spawnTime;
    [Runtime] public Vector3 spawnPos, flyPos, targetPos;
    [Runtime] public Tween? tweener;
    [Runtime] public bool canCollect;
    public float speed = 5;
    [Runtime] public BigNumber gain = new(0);

    public void Init(string icon)
    {
        imgCoin = Util.GetChildControl<Image>(SceneObject, "et/icon");
        ToolMgr.Instance.SetSprite(imgCoin, icon, "UI", false);
        canCollect = false;
        SceneObject.Active = true;
    }

    public void InitMsg() { }
    public void ClearMsg() { }

    public void Spawn(BigNumber amount, Vector3 from, Vector3 to, float radius, float delay, float angle, float size)
    {
        gain = new(amount);
        (Transform.Position, Transform.LocalScale) = (from, new(size));
        (spawnTime, spawnPos, targetPos) = (delay, from, to);
        (float sin, float cos) = MathF.SinCos(angle * Angles.ToRadians);
        // Angle 0 points straight up and 90 to the left: with radius 100 the offset is (0, 100) or
        // (-100, 0).
        flyPos = from + new Vector3(-radius * sin, radius * cos, 0);
        CoDelegator.Coroutine(Fly());
    }

    IEnumerator Fly()
    {
        yield return Wait.Seconds(spawnTime);
        tweener = Tween.Move(Transform, flyPos, 0.3f).OnDone(() =>
        {
            canCollect = true;
            Collect();
        });
    }

    public void Collect()
    {
        if (!canCollect) return;
        // Dropped at once, so a second call can't start another flight and pay twice.
        canCollect = false;
        tweener?.Kill();
        // The time is distance over speed: 10 units at speed 5 take 2 seconds.
        tweener = Tween.Move(Transform, targetPos, Vector3.Distance(Transform.Position, targetPos) / speed).OnDone(() =>
        {
            Clear();
            CurrencyMgr.Instance.AddCoin(BattleCtrl.Instance.curGameType, gain);
        });
    }

    public void Clear()
    {
        tweener?.Kill();
        ObjectPool.Instance.Reclaim(SceneObject, false);
    }
}
