/*
 * Runs one boss from his appearance to his fall. The constructor lets him grow from nothing and
 * registers for messages; m_Update strikes only once CreateFinalSoldierOver has come, and HitBoss
 * takes away HP and size. On his fall he sends BossDown, which EnemyMgr answers with Clear,
 * destroying the object and ending the listening.
 */
namespace TraxenEnter;

/// <summary>The boss smashes the floor again and again, and shrinks with every soldier who runs into him.</summary>
public class BossItemView : IFighter
{
    public const float HIT_FLY_DIS = 3, MAX_HP = 25;
    const float LEAST_SHARE = 0.33f; // smaller he doesn't get, but the next hit fells him
    /// <summary>
    /// This is 8, as 25 * 0.33 is cut down. Seventeen hits bring HP from 25 to 8, where it jumps to
    /// 1, and the next hit fells him: 18 in all.
    /// </summary>
    const int LEAST_HP = (int)(MAX_HP * LEAST_SHARE);

    readonly Vector3 startScale;
    readonly Animator anim;
    readonly float interval = 2.75f;
    bool isStart;
    /// <summary>
    /// Far beyond interval, so the first blow comes in the first update after isStart is set.
    /// </summary>
    float timer = 999;

    public float HP { get; private set; } = MAX_HP;
    public SceneObject ItemGO { get; }

    /// <summary>So many soldiers it still takes to win: one has to be left for the door, unless the boss's fall is enough.</summary>
    public int SoldiersNeeded => (int)(HP > LEAST_HP ? HP - LEAST_HP + 1 : HP) + (TraxenEnter.Instance.gameData == 112 ? 0 : 1);

    public BossItemView(SceneObject itemGO)
    {
        ItemGO = itemGO;
        anim = itemGO.Get<Animator>()!;
        itemGO.GetOrAdd<TriggerProxy>();
        // Read before the scale becomes zero, since both the growth and the later shrinking are
        // measured from it.
        startScale = itemGO.Transform.LocalScale;
        itemGO.Transform.LocalScale = Vector3.Zero;
        LevelTime.Keep(Tween.Scale(itemGO, startScale, 0.5f));
        PlayFxProxy.Instance.PlayFx("SmokeClouds", itemGO.Transform.Position, 1, 1.5f);
        itemGO.Active = true;
        FighterView.SetDoll(itemGO, false);
        InitMsg();
    }

    (SendType, BroadcastCallBack)[] Heard => [(SendType.HitBoss, OnHitBoss), (SendType.CreateFinalSoldierOver, OnCreateFinalSoldierOver)];

    public void InitMsg() => Send.RegisterMsg(Heard);
    public void ClearMsg() => Send.UnregisterMsg(Heard);

    public void Clear()
    {
        EngineObject.Destroy(ItemGO);
        ClearMsg();
    }

    public void OnCreateFinalSoldierOver(object[] _objs) => isStart = true;

    public void m_Update()
    {
        if (!isStart) return;
        timer += Clock.Delta;
        if (timer < interval) return;
        // Stays set until AnimCallBack1.OnSmashFloorOver clears it.
        anim.SetBool("SmashFloor", true);
        timer = 0;
    }

    public void OnHitBoss(object[] _objs)
    {
        if (LevelMgr.Instance.IsOver) return;
        HP--;
        if (HP <= 0)
        {
            // The smoke needs the boss's position, so it comes before BossDown, which destroys
            // him.
            PlayFxProxy.Instance.PlayFx("SmokeClouds", ItemGO.Transform.Position, 1, 1.5f);
            Send.SendMsg(SendType.SoldierSearchDoor);
            Send.SendMsg(SendType.BossDown);
            Log.Info($"{TraxenEnter.Instance.gameData}");
            if (TraxenEnter.Instance.gameData == 112) Send.SendMsg(SendType.ClearSoldier);
        }
        SoldierMgr.Instance.ExpectVerdict();
        float share = HP / MAX_HP;
        if (share <= LEAST_SHARE) HP = 1;
        else if (ItemGO) ItemGO.Transform.LocalScale = new(share * startScale.X);
        EnemyMgr.Instance.CurEnemyCount = EnemyMgr.Instance.BossItem is null ? 0 : SoldiersNeeded;
    }
}
