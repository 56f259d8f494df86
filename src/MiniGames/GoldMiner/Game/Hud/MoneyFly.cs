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
