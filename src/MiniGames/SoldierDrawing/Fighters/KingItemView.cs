/*
 * Holds the king's health and moves his figure in answer to two messages: BeHarmed lowers the
 * health, ToNextPhase marches him to the next field. When the health is used up he explodes, and
 * the level is marked as failed before LevelOver goes out. The constructor subscribes him, so
 * whoever drops him must call Clear.
 */
namespace TraxenEnter;

/// <summary>The player's king. He follows his soldiers from field to field; when the enemies strike him down, the level is lost.</summary>
public class KingItemView
{
    public const float MAX_HP = 8;
    const float MARCH_TIME = 4.5f;

    readonly Animator anim;
    bool isDying;

    /// <summary>
    /// Public because Clear doesn't stop a march; SoldierMgr.Refresh kills it.
    /// </summary>
    public Tween? tweener;
    public float HP { get; private set; } = MAX_HP;
    public SceneObject ItemGO { get; }

    public KingItemView(SceneObject itemGO)
    {
        ItemGO = itemGO;
        anim = itemGO.Get<Animator>()!;
        itemGO.Transform.Position = Place();
        itemGO.Active = true;
        InitMsg();
    }

    /// <summary>
    /// Reads curPhase, so the number must be raised before ToNextPhase is sent.
    /// </summary>
    static Vector3 Place() => LevelMgr.Instance.CurLevelInfo!.PlaceOf("KingPos" + SoldierMgr.Instance.curPhase);

    (SendType, BroadcastCallBack)[] Heard => [(SendType.BeHarmed, OnBeHarmed), (SendType.ToNextPhase, OnToNextPhase)];

    public void InitMsg() => Send.RegisterMsg(Heard);
    public void ClearMsg() => Send.UnregisterMsg(Heard);

    public void Clear() => ClearMsg();

    public void OnToNextPhase(object[] _objs)
    {
        anim.SetBool("Move", true);
        tweener = LevelTime.Keep(Tween.Move(ItemGO, Place(), MARCH_TIME).OnDone(() =>
        {
            Send.SendMsg(SendType.ShowKingHP);
            anim.SetBool("Move", false);
        }));
    }

    public void OnBeHarmed(object[] _objs)
    {
        if (LevelMgr.Instance.IsOver || isDying) return;
        HP -= Convert.ToSingle(_objs[0]);
        // Can fall below zero: a hit of 2 at 1 HP sends -0.125.
        Send.SendMsg(SendType.KingHPChange, HP / MAX_HP);
        if (HP > 0) return;
        // In the variant a second passes before Explode; hits in that time must not start it
        // again.
        isDying = true;
        if (TraxenEnter.Instance.gameData != 112)
        {
            Explode();
            return;
        }
        anim.SetBool("Die", true);
        LevelTime.After(1, Explode); // when he lies
    }

    void Explode()
    {
        PlayFxProxy.Instance.PlayFx("Fx_Exploresion", ItemGO.Transform.Position, 1);
        GameObjectPool.Instance.CollectObject(ItemGO);
        Send.SendMsg(SendType.KingExplored);
        Send.SendMsg(SendType.DoorExplored);
        if (LevelMgr.Instance.CurLevelInfo is not { } level) return;
        level.SetSucceed(false);
        level.IsOver = true;
        Send.SendMsg(SendType.LevelOver);
    }
}
