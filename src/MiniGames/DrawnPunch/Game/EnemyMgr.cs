/*
 * Keeps the list of a level's enemies and runs their battle from spawning to the win. Init, and
 * later each LevelCreateComplete message, collects the spawn points and makes an enemy per marker;
 * SetTarget then points them at the hero. Hits arrive as messages or through GetEnemyItemView, and
 * both find the struck enemy with OwnerOf. Deaths are counted against CreateCount; the last one
 * starts the slow motion that ShowEnd plays from OnUpdate before it sends GameWin. A restart
 * empties the list and announces ClearComplete a moment later.
 */
namespace DovrikEnter;

/// <summary>Makes and moves the enemies of a level, hands on what hits them, and ends the battle slowly after the last one.</summary>
public class EnemyMgr : Singleton<EnemyMgr>
{
    public const int DEFAULT_ENEMY_BLOOD = 50;
    const float Slow = 0.1f, SlowTime = 1.5f, RecoverTime = 0.5f;

    /// <summary>Weapons that fell lie here.</summary>
    public Transform? WeaponRoot;
    public Transform? spawnRoot;
    public List<Transform> SpawnPointList = [];
    /// <summary>
    /// InitEnmey sets CreateCount to the number really made, whatever stands here.
    /// </summary>
    public int CreateCount = 6, DeathCount;
    public float scaleAnimTime = 0.2f, curTime;
    public bool isShowBulletTime, isRecoverTime;
    Routine? restart;

    public List<EnemyItemView> EnemyItemViewList { get; } = [];

    (SendType, BroadcastCallBack)[] Heard =>
    [
        (SendType.PlayerATK, OnPlayerATK), (SendType.EnemyDeath, OnEnemyDeath), (SendType.RestartGame, OnRestartGame),
        (SendType.PlayerTrapATK, OnPlayerTrapATK), (SendType.LevelCreateComplete, OnLevelCreateComplete),
        (SendType.CreatePlayerComplete, OnCreatePlayerComplete),
    ];

    public void Init()
    {
        SpawnPointList.Clear();
        EnemyItemViewList.Clear();
        WeaponRoot = new SceneObject("WeaponRoot", ObjectPool.Instance.PoolTrans).Transform;
        if (ObjectPool.Instance.Get("Env", "SpawnRoot", false) is { Alive: true } points) spawnRoot = points.Transform;
        // Must come before InitEnmey, since CreateView makes nobody while the list is empty.
        GetSpawnPoint();
        InitEnmey();
        Send.RegisterMsg(Heard);
    }

    public void Clear()
    {
        // The clock's scale outlives this manager's battle, so leaving during the slow motion must
        // set it back to 1.
        RestoreTime();
        restart?.Stop();
        restart = null;
        CreateCount = DeathCount = 0;
        SpawnPointList.Clear();
        EnemyItemViewList.Clear();
        Send.UnregisterMsg(Heard);
    }

    void RestoreTime() => (isShowBulletTime, isRecoverTime, curTime, Clock.Scale) = (false, false, 0, 1);

    public void StartBattle() => SetTarget();

    // ---- who there is ----

    void GetSpawnPoint()
    {
        SpawnPointList.Clear();
        if (spawnRoot is not { Alive: true } root) return;
        foreach (Transform point in root.Children) SpawnPointList.Add(point);
    }

    void InitEnmey()
    {
        CreateCount = 0; // a marker of which nobody comes mustn't keep the battle from being won
        foreach (EnemyCreate marker in LevelMgr.Instance.EnemyPointList)
            if (CreateView(marker.GetEnemyType(), marker.Transform, marker.IsCanMove)) CreateCount++;
    }

    bool CreateView(EnemyWeaponType weapon, Transform spawn, bool canMove)
    {
        if (SpawnPointList.Count == 0) return false;
        (EnemyItemView? view, string name) = weapon switch
        {
            EnemyWeaponType.None => (null, ""),
            EnemyWeaponType.Shield => (new EnemyShieldItemView(), "Enemy"),
            EnemyWeaponType.Cannon => (new EnemyCannonItemView(), "EnemyCannon"),
            EnemyWeaponType.DoubleAxe => (new EnemyBossItemView(), "EnemyBoss"),
            _ => (new EnemyItemView(), "Enemy"),
        };
        // Leaves before the view is listed, so a marker without a weapon or a pooled object adds
        // neither a view nor a count.
        if (view is null || ObjectPool.Instance.Get("Role", name, false) is not { Alive: true } made) return false;
        EnemyItemViewList.Add(view);
        view.Init(made);
        view.SetData(spawn);
        view.IsCanMove = canMove;
        view.SetBlood(DEFAULT_ENEMY_BLOOD);
        view.SetWeapon(weapon);
        // Uses the point up; a marker that isn't itself in the list removes nothing.
        SpawnPointList.Remove(spawn);
        return true;
    }

    void SetTarget()
    {
        // Does nothing while there is no hero, which is why both the battle's start and the hero's
        // creation call it.
        if (PlayerMgr.Instance.ItemView is not { State: not RoleState.None } hero) return;
        foreach (EnemyItemView enemy in GetActiveEnemy()) enemy.SetTarget(hero.BodyTR);
    }

    /// <summary>
    /// The dead count as active here, as only None is left out. The result is a new list, so a loop
    /// over it survives changes to EnemyItemViewList.
    /// </summary>
    public List<EnemyItemView> GetActiveEnemy() => EnemyItemViewList.FindAll(static enemy => enemy.State != RoleState.None);

    /// <summary>The living enemy that something is a part of.</summary>
    EnemyItemView? OwnerOf(SceneObject part) =>
        EnemyItemViewList.Find(enemy => enemy.State is not (RoleState.None or RoleState.Die) && enemy.IsContains(part));

    /// <summary>Strikes the enemy that something is a part of, and tells who that is.</summary>
    public EnemyItemView? GetEnemyItemView(SceneObject part, int damage)
    {
        // The enemy is returned even if this blow kills him; null means that no living one owns
        // the part.
        EnemyItemView? enemy = OwnerOf(part);
        enemy?.BeAtk(damage);
        return enemy;
    }

    // ---- frames and steps ----

    public void OnUpdate()
    {
        foreach (EnemyItemView enemy in GetActiveEnemy()) enemy.OnUpdate();
        ShowEnd();
        if (BattleMgr.Instance.state == BattleState.Game) ShowNear();
    }

    public void OnFixedUpdate()
    {
        foreach (EnemyItemView enemy in GetActiveEnemy()) enemy.OnFixedUpdate();
    }

    void ShowNear()
    {
        List<Vector3> places = [];
        foreach (EnemyItemView enemy in EnemyItemViewList)
            if (enemy.State is RoleState.Move or RoleState.DrawMove or RoleState.ATK) places.Add(enemy.BodyTR.Position);
        // An empty list isn't sent, so the last death has to send HideNearEnemy itself.
        if (places.Count > 0) Send.SendMsg(SendType.TryShowNearEnemy, places);
    }

    /// <summary>The last one falls slowly, and the time recovers.</summary>
    void ShowEnd()
    {
        if (isShowBulletTime)
        {
            // Real time, because the scaled clock would stretch the very effect that it times.
            curTime += Clock.UnscaledDelta;
            // Halfway through the 0.2 s blend, at 0.1 s, the scale is 0.55; from 0.2 s it stays at
            // 0.1 until SlowTime is over.
            Clock.Scale = Blend(1, Slow);
            if (curTime >= SlowTime) (isShowBulletTime, isRecoverTime, curTime) = (false, true, 0);
        }
        if (!isRecoverTime) return;
        curTime += Clock.UnscaledDelta;
        Clock.Scale = Blend(Slow, 1);
        if (curTime < RecoverTime) return;
        // Clears the flags before the message, so that GameWin goes out once and at full speed.
        RestoreTime();
        Send.SendMsg(SendType.GameWin);

        float Blend(float from, float to) => from + (to - from) * Math.Clamp(curTime / scaleAnimTime, 0, 1);
    }

    // ---- messages ----

    void OnLevelCreateComplete(object[] _objs)
    {
        // The points were used up by the enemies made before, so they are collected again.
        GetSpawnPoint();
        InitEnmey();
    }

    void OnCreatePlayerComplete(object[] _objs) => SetTarget();
    void OnPlayerATK(object[] _objs) => OwnerOf((SceneObject)_objs[0])?.BeAtk((int)_objs[1]);

    /// <summary>
    /// The sender must pass a part, a vector, an int and a float in this order; a wrong type throws
    /// once an owner is found.
    /// </summary>
    void OnPlayerTrapATK(object[] _objs) =>
        OwnerOf((SceneObject)_objs[0])?.BeTrapAtk((Vector3)_objs[1], (int)_objs[2], (float)_objs[3]);

    void OnEnemyDeath(object[] _objs)
    {
        // Each death counts, but only the one that reaches CreateCount during a running battle
        // wins: with three enemies, the third. A battle already lost stays lost.
        if (++DeathCount != CreateCount || BattleMgr.Instance.state != BattleState.Game) return;
        // Set now, though GameWin follows only after some two seconds of slowing and recovering.
        BattleMgr.Instance.isWon = true;
        (isShowBulletTime, isRecoverTime, curTime) = (true, false, 0);
        Send.SendMsg(SendType.HideNearEnemy);
    }

    void OnRestartGame(object[] _objs)
    {
        RestoreTime();
        if (WeaponRoot is { Alive: true } weapons)
            foreach (Transform weapon in weapons.Children) EngineObject.Destroy(weapon.SceneObject);
        DeathCount = 0;
        foreach (EnemyItemView enemy in GetActiveEnemy()) enemy.ClearData();
        EnemyItemViewList.Clear();
        // A second restart within the 0.1 s replaces the waiting routine, so ClearComplete isn't
        // sent twice.
        restart?.Stop();
        restart = CoDelegator.Coroutine(Complete());

        static IEnumerator Complete()
        {
            yield return Wait.Seconds(0.1f);
            Send.SendMsg(SendType.ClearComplete);
        }
    }
}
