/*
 * Holds the hero's view, the battle flags and the message table of the player's side. Init fetches
 * the recogniser, creates the hero and then subscribes; Clear drops all of it again. Strokes
 * arrive as messages and leave pushes in a queue, which OnFixedUpdate spends on the hero, while
 * OnUpdate advances the hero and the fading lines. CanMove closes that queue from SkillStart to
 * SkillComplete.
 */
namespace DovrikEnter;

/// <summary>The player's side: what he draws throws the hero about, and shapes fire skills.</summary>
public partial class PlayerMgr : Singleton<PlayerMgr>
{
    public const int DEFAULT_PLAYER_BLOOD = 200;

    PlayerItemView? itemView;

    /// <summary>The hero.</summary>
    public PlayerItemView? ItemView => itemView;

    /// <summary>The hero moved in this battle; until then all others wait.</summary>
    public bool IsPlayerMove { get; set; }

    /// <summary>False while a skill plays.</summary>
    public bool CanMove = true;

    (SendType, BroadcastCallBack)[] Heard =>
    [
        (SendType.CtrlDown, OnCtrlDown), (SendType.CtrlDrag, OnCtrlDrag), (SendType.CtrlUp, OnCtrlUp), (SendType.HideLine, OnHideLine),
        (SendType.EnemyATK, OnEnemyATK), (SendType.SkillStart, OnSkillStart), (SendType.SkillComplete, OnSkillComplete),
        (SendType.RestartGame, OnRestartGame), (SendType.PlayerDeath, OnPlayerDeath), (SendType.TryShowNearEnemy, OnShowNearEnemy),
        (SendType.BeforeBattleBonus, OnBeforeBattleBonus), (SendType.PlayerMoveComplete, OnPlayerMoveComplete),
        (SendType.LevelCreateComplete, OnLevelCreateComplete),
    ];

    public void Init()
    {
        if (ObjectPool.Instance.Get("Env", "Recognizer", false) is { Alive: true } found) recognizer = found.Get<GestureRecognizer>();
        // The spawn point may not exist yet; then this does nothing, and OnLevelCreateComplete
        // creates the hero later.
        CreateView();
        InitMsg();
    }

    public void InitMsg() => Send.RegisterMsg(Heard);
    /// <summary>
    /// Heard builds new delegates on each read, so removal depends on their being matched by target
    /// and method, not by reference.
    /// </summary>
    public void ClearMsg() => Send.UnregisterMsg(Heard);

    /// <summary>The next opening begins as the first one did.</summary>
    public void Clear()
    {
        lineProxyList.Clear();
        LastPosList.Clear();
        ForgetStroke();
        pushes.Clear();
        (camera, recognizer) = (null, null);
        (IsPlayerMove, CanMove) = (false, true);
        itemView?.Clear();
        itemView = null;
        ClearMsg();
    }

    public void CreateView()
    {
        Transform? spawn = LevelMgr.Instance.PlayerPointTR;
        if (spawn is not { Alive: true } || ObjectPool.Instance.Get("Role", "Player", spawn, false) is not { Alive: true } made) return;
        // The view outlives a change of level and only gets a new body. That is why RecognizeShape
        // compares ItemGO as well as the view before it fires a skill.
        itemView ??= new();
        itemView.Init(made);
        itemView.SetData(spawn);
        itemView.SetBlood(DEFAULT_PLAYER_BLOOD);
        Send.SendMsg(SendType.CreatePlayerComplete);
    }

    public void StartBattle()
    {
        IsPlayerMove = false;
        GetATKTarget();
    }

    /// <summary>The nearest enemy.</summary>
    void GetATKTarget()
    {
        if (itemView is not { State: not RoleState.None } hero) return;
        // This is also the search limit: an enemy at 9999 or farther is passed over. If none
        // qualifies, the hero's target is set to null.
        float least = 9999;
        Transform? nearest = null;
        foreach (EnemyItemView enemy in EnemyMgr.Instance.EnemyItemViewList)
            if (enemy.State is RoleState.Move or RoleState.DrawMove or RoleState.ATK
                && Vector3.Distance(enemy.BodyTR.Position, hero.BodyTR.Position) is var far && far < least)
                (least, nearest) = (far, enemy.BodyTR);
        hero.SetTarget(nearest);
    }

    public void OnUpdate()
    {
        // The hero and the fading lines go on after the battle has ended, but stand still in other
        // states.
        if (BattleMgr.Instance.state is not (BattleState.Game or BattleState.GameOver)) return;
        if (itemView is { State: not RoleState.None } hero) hero.OnUpdate();
        foreach (LineProxy each in lineProxyList) each.OnUpdate();
    }

    public void OnFixedUpdate()
    {
        // Three queued pushes are spent over three steps. The push comes before the hero's own
        // step, so that step already works with it. Without a hero it is taken from the queue and
        // dropped.
        if (pushes.TryDequeue(out Vector2 way)) itemView?.MoveToTarget(way);
        itemView?.OnFixedUpdate();
    }

    // ---- messages ----

    void OnEnemyATK(object[] _objs) => itemView?.BeAtk((int)_objs[0]);

    void OnSkillStart(object[] _objs)
    {
        // CanMove only stops new pushes from being queued. Those already waiting must go too, or
        // they would throw the hero about during the skill.
        CanMove = false;
        pushes.Clear();
    }

    void OnSkillComplete(object[] _objs) => CanMove = true;

    void OnPlayerDeath(object[] _objs)
    {
        // A hero who dies after the win must not turn it into a loss.
        if (!BattleMgr.Instance.isWon) Send.SendMsg(SendType.GameLoss);
    }

    void OnLevelCreateComplete(object[] _objs) => CreateView();

    void OnBeforeBattleBonus(object[] _objs)
    {
        BonusType bonus = (BonusType)_objs[0];
        Log.Info($"bonusType {bonus}");
        itemView?.SetBonusEffect(bonus);
    }

    void OnRestartGame(object[] _objs)
    {
        (IsPlayerMove, CanMove) = (false, true);
        OnHideLine(_objs);
        ForgetStroke();
        itemView?.ClearData();
    }

    /// <summary>Tells where enemies are that the camera doesn't see, the nearest first.</summary>
    void OnShowNearEnemy(object[] _objs)
    {
        if (itemView is not { State: not RoleState.None } hero || CameraMgr.Instance.camera is not { Alive: true } view) return;
        List<Vector3> places = (List<Vector3>)_objs[0];
        Vector3 here = hero.BodyTR.Position;
        // This reorders the sender's own list. The loop below relies on the order: it stops at 20
        // angles, which then belong to the nearest unseen enemies.
        places.Sort((a, b) => Vector3.Distance(a, here).CompareTo(Vector3.Distance(b, here)));
        Vector2 screen = view.TargetSize;
        List<float> angles = [];
        foreach (Vector3 place in places)
        {
            Vector3 seen = view.WorldToScreen(place);
            if (seen.X > 0 && seen.X < screen.X && seen.Y > 0 && seen.Y < screen.Y) continue;
            // The first point lies along +Z from the hero, so 0 means straight towards +Z.
            angles.Add(GetAngle(here + Vector3.UnitZ, place, here));
            if (angles.Count == 20) break;
        }
        Send.SendMsg(SendType.ShowNearEnemy, angles);
    }

    /// <summary>The angle at a place between two others: below 0 if the second one lies to the right of the first.</summary>
    public float GetAngle(Vector3 a, Vector3 b, Vector3 pos)
    {
        Vector3 u = Sides.Way(pos, a), v = Sides.Way(pos, b);
        // Rounding can lift the dot product slightly above 1, for which Acos would give NaN.
        float angle = MathF.Acos(Math.Clamp(Vector3.Dot(u, v), -1, 1)) * Angles.ToDegrees;
        // With u along +Z and v along +X the cross product's Y is 1, so 90 becomes -90; with v
        // along -X it stays 90.
        return Vector3.Cross(u, v).Y > 0 ? -angle : angle;
    }
}
