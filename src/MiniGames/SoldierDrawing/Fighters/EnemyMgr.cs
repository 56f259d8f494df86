/*
 * Creates, counts and removes the opponents, mainly in answer to the messages listed in Heard.
 * Init comes first, as it loads the materials and starts the listening; Refresh then takes count
 * and door from the loaded level, and CreateEnemy or ToNextPhase fills the birth range. Enemies
 * stay in _itemList until they are felled or cleared, while door and boss have one slot each.
 * Setting CurEnemyCount also sends the number out.
 */
namespace TraxenEnter;

/// <summary>Owns the enemies of the field in play, the door and the boss.</summary>
public class EnemyMgr : Singleton<EnemyMgr>
{
    public const int BASE_COUNT = 10, UP_COUNT = 5, MAX_COUNT = 70;
    const float LIMP_TIME = 1.7f;

    readonly List<EnemyItemView> _itemList = [];
    SceneObject? enemyPrefab, bossPrefab;
    Transform? birthRangeTF;
    /// <summary>
    /// The corner of the birth range with the smallest X and Z; enemies take their height from the
    /// range itself.
    /// </summary>
    Vector3 startPos;
    float rangeHight, rangeWidth;
    int m_curEnemyCount, enemyCount;

    public Material? mtrDead, mtrEnemy;

    public List<EnemyItemView> ItemList => _itemList;
    public DoorItemView? DoorItem { get; private set; }
    public BossItemView? BossItem { get; private set; }

    public int CurEnemyCount
    {
        get => m_curEnemyCount;
        set
        {
            m_curEnemyCount = value;
            Send.SendMsg(SendType.EnemyCountChange, value);
        }
    }

    static bool IsVariant => TraxenEnter.Instance.gameData == 112;

    public void Init()
    {
        mtrDead = LocalAssetMgr.Instance.Load_Material("mtrDead");
        mtrEnemy = LocalAssetMgr.Instance.Load_Material("Enemy");
        InitMsg();
    }

    (SendType, BroadcastCallBack)[] Heard =>
    [
        (SendType.CreateEnemy, OnCreateEnemy), (SendType.EnemyDown, OnEnemyDown), (SendType.EnemyBeatBack, OnEnemyBeatBack),
        (SendType.DoorExplored, OnDoorExplored), (SendType.ClearEnemy, OnClearEnemy), (SendType.ToNextPhase, OnToNextPhase),
        (SendType.CreateBoss, OnCreateBoss), (SendType.CreatePlusBoss, OnCreatePlusBoss), (SendType.BossDown, OnBossDown),
    ];

    /// <summary>
    /// Heard builds new delegates at each reading, but delegates of the same object and method
    /// compare equal, so those given to UnregisterMsg equal the ones registered here.
    /// </summary>
    public void InitMsg() => Send.RegisterMsg(Heard);
    public void ClearMsg() => Send.UnregisterMsg(Heard);

    public void Clear()
    {
        // Sets the field and not the property, so clearing sends no EnemyCountChange.
        m_curEnemyCount = 0;
        OnClearEnemy([]);
        OnBossDown([]);
        ClearMsg();
    }

    /// <summary>A level has been loaded.</summary>
    public void Refresh()
    {
        if (LevelMgr.Instance.CurLevelInfo is not { } level) return;
        // Level 1 gives 10 enemies and level 5 gives 30; from level 13 on the limit of 70 holds.
        enemyCount = Math.Min(BASE_COUNT + UP_COUNT * (LevelMgr.Instance.LogLevel - 1), MAX_COUNT);
        CurEnemyCount = enemyCount;
        DoorItem = new(level.Child("Door").SceneObject);
        OnBossDown([]);
    }

    /// <summary>Where the enemies of this field appear.</summary>
    public void SetData()
    {
        if (LevelMgr.Instance.CurLevelInfo is not { } level) return;
        // Phases 0 and 1 both use EnemyBirthRange1.
        birthRangeTF = level.Child("EnemyBirthRange" + Math.Max(SoldierMgr.Instance.curPhase, 1));
        Vector3 size = birthRangeTF.Get<MeshRenderer>()!.Bounds.Size, middle = birthRangeTF.Position;
        (rangeHight, rangeWidth) = (size.Z, size.X);
        // Half the size back from the middle: with the middle at X = 2 and a width of 6, enemies
        // appear between -1 and 5.
        startPos = new(middle.X - rangeWidth / 2, 0, middle.Z - rangeHight / 2);
    }

    public EnemyItemView? GetItem(SceneObject item) => _itemList.Find(each => each.ItemGO == item);

    public void CreateOneEnemy()
    {
        if (!enemyPrefab) enemyPrefab = LocalAssetMgr.Instance.Load_Prefab(IsVariant ? "EnemyItem112" : "EnemyItem");
        // Nobody appears without a birth range, so SetData has to run first, as it does in
        // OnCreateEnemy.
        if (enemyPrefab is not { Alive: true } template || birthRangeTF is not { Alive: true } range) return;
        float x = RandomSource.Shared.Range(startPos.X, startPos.X + rangeWidth);
        float z = RandomSource.Shared.Range(startPos.Z, startPos.Z + rangeHight);
        Vector3 place = new(x, range.Position.Y + 0.2f, z);
        _itemList.Add(new(GameObjectPool.Instance.CreateObject("Enemy", template, place, Angles.ToRotation(0, 180, 0))));
    }

    public void OnCreateEnemy(object[] _objs)
    {
        SetData();
        for (int i = 0; i < enemyCount; i++) CreateOneEnemy();
    }

    public void OnToNextPhase(object[] _objs) => OnCreateEnemy(_objs);

    public void OnEnemyDown(object[] _objs)
    {
        SceneObject fallen = (SceneObject)_objs[0];
        fallen.Tag = "Dead";
        // A felled enemy has left the list, so a second message about him finds nothing and he is
        // not counted twice.
        if (GetItem(fallen) is not { IsDown: false } enemy) return;
        enemy.Dress(mtrDead);
        enemy.IsDown = true;
        // Removed before the count is taken, so the message carries those who are left. It also
        // keeps OnClearEnemy from clearing him while he still lies there.
        _itemList.Remove(enemy);
        CurEnemyCount = _itemList.Count;
        enemy.SetDoll(true, (SceneObject)_objs[1]);
        // After 1.7 seconds the doll is switched off before Clear returns the object to the pool,
        // or the next enemy made from it could begin limp. If the object is already gone, Clear
        // still ends the listening.
        CoDelegator.Coroutine(DelayProxy.Instance.CoDelay(() =>
        {
            if (enemy.ItemGO) enemy.SetDoll(false, null);
            enemy.Clear();
        }, LIMP_TIME));
    }

    public void OnEnemyBeatBack(object[] _objs) => GetItem((SceneObject)_objs[0])?.BeatBack((SceneObject)_objs[0]);

    public void OnClearEnemy(object[] _objs)
    {
        // Clear on an enemy does not touch _itemList, so the loop may run over it; the list is
        // emptied afterwards.
        foreach (EnemyItemView enemy in _itemList) enemy.Clear();
        _itemList.Clear();
        OnDoorExplored(_objs);
    }

    public void OnDoorExplored(object[] _objs)
    {
        DoorItem?.Clear();
        DoorItem = null;
    }

    // ---- the boss ----

    public void OnCreateBoss(object[] _objs) => CreateBoss(IsVariant ? "Boss112" : "Boss");
    public void OnCreatePlusBoss(object[] _objs) => CreateBoss("PlusBoss112");

    void CreateBoss(string name)
    {
        if (!bossPrefab) bossPrefab = LocalAssetMgr.Instance.Load_Prefab(name);
        if (bossPrefab is not { Alive: true } template || LevelMgr.Instance.CurLevelInfo is not { } level) return;
        // Copied from an inactive template, the boss stays hidden until his constructor has set
        // the scale to zero and activates him; otherwise he could show at full size first.
        template.Active = false;
        Transform place = level.Child("BossPos");
        SceneObject boss = EngineObject.Copy(template, place.Position, place.Rotation, GameObjectPool.Instance.poolTR);
        BossItem = new(boss);
        // In the boss fight the count means soldiers still needed: 19 at full HP, or 18 when
        // gameData is 112.
        CurEnemyCount = BossItem.SoldiersNeeded;
    }

    public void OnBossDown(object[] _objs)
    {
        // Refresh and Clear call this without knowing whether there is a boss, hence the null
        // check. The empty slot also tells OnHitBoss to report 0.
        BossItem?.Clear();
        BossItem = null;
    }
}
