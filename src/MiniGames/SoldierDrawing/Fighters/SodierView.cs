/*
 * Runs one soldier as a state machine. Messages, contacts and his own checks call SwitchState,
 * which sets animation and target on entry; m_Update then does the current state's work in each
 * step. A strike is a delayed callback that checks again whether it still counts. He doesn't
 * remove himself: he sends SoldierDown or ClearOneSoldier, and SoldierMgr takes him out of its
 * list and calls Clear. His handlers stay subscribed from the constructor until then.
 */
namespace TraxenEnter;

/// <summary>One of the player's soldiers: what he does now, and what he runs into.</summary>
public class SodierView : FighterView
{
    public const float MOVE_SPEED = 2, DAMAGE = 1;
    const float SIZE = 0.85f, GROW_TIME = 0.3f, SHRINK_TIME = 0.25f;
    const float JUMP_DISTANCE = 5; // from the boss, and as far as his smash reaches
    const float ROB_SPEED = 5, DOORSTEP = 1.6f, ARRIVED = 0.5f;

    readonly ColliderProxy colliderProxy;
    readonly Test test;
    readonly PathAgent? agent;
    public readonly bool isCopy;
    public readonly Vector3 birthPos;
    readonly Vector3[] flyParameters = new Vector3[4];
    /// <summary>
    /// Kept so that it can be killed before something else sets the scale or the object goes back
    /// to the pool; otherwise it would go on pulling the size towards SIZE.
    /// </summary>
    readonly Tween growth;
    /// <summary>
    /// The field in which he last changed state. SearchEnemy asks for the one after it, and
    /// SoldierMgr ignores the request if that field has already been reached.
    /// </summary>
    int curPhase;
    float flyRate;

    public SoldierState State { get; private set; }

    /// <summary>How long he is still seen when he has run into the boss.</summary>
    public float LeavesIn { get; private set; }

    public SodierView(SceneObject itemGO, bool isCopy, Vector3 birthPos) : base(itemGO, "Soldier")
    {
        (this.isCopy, this.birthPos) = (isCopy, birthPos);
        test = itemGO.GetOrAdd<Test>();
        agent = itemGO.Get<PathAgent>();
        // Until SetRob turns the agent on, Walk and HitFly set his position themselves; an enabled
        // agent would steer him as well.
        if (agent is { Alive: true } walker) walker.Enabled = false;
        colliderProxy = itemGO.GetOrAdd<ColliderProxy>();
        Dress(SoldierMgr.Instance.mtrArmy);
        SwitchState(SoldierState.None);
        itemGO.Transform.LocalScale = Vector3.Zero;
        growth = LevelTime.Keep(Tween.Scale(itemGO, SIZE, GROW_TIME).Eased(AnimCallBack.Instance.curve));
        LevelTime.After(0.1f, () => PlayFxProxy.Instance.PlayFx("SmokeClouds", ItemGO.Transform.Position, 0.2f, 0.5f));
        InitMsg();
        // A copy skips None, the state in which coins and gates are taken, so it can't set off
        // another gate. The others stay in None until CreateOver or another message moves them on.
        if (this.isCopy) SwitchState(SoldierState.SearchEnemy);
    }

    (SendType, BroadcastCallBack)[] Heard =>
    [
        (SendType.CreateOver, OnCreateOver), (SendType.DoorBroke, OnDoorBroke), (SendType.CreateFinalSoldierOver, OnCreateFinalSoldierOver),
        (SendType.SoldierSearchDoor, OnSoldierSearchDoor), (SendType.ChangeSoldierState, OnChangeSoldierState),
        (SendType.ToNextPhase, OnToNextPhase), (SendType.SmashFloor, OnSmashFloor),
    ];

    public void InitMsg()
    {
        triggerProxy.triggerEnter += OnTriggerEnter;
        triggerProxy.triggerStay += OnTriggerStay;
        triggerProxy.triggerExit += OnTriggerExit;
        colliderProxy.colliderEnter += OnColliderEnter;
        Send.RegisterMsg(Heard);
    }

    public void ClearMsg()
    {
        triggerProxy.triggerEnter -= OnTriggerEnter;
        triggerProxy.triggerStay -= OnTriggerStay;
        triggerProxy.triggerExit -= OnTriggerExit;
        colliderProxy.colliderEnter -= OnColliderEnter;
        Send.UnregisterMsg(Heard);
    }

    /// <summary>Leaves the game; his object waits for the next soldier.</summary>
    public void Clear()
    {
        // Comes before the check of the object: even if that is already destroyed, the handlers
        // must go, or messages would still reach this soldier.
        ClearMsg();
        if (!ItemGO) return;
        growth.Kill();
        GameObjectPool.Instance.CollectObject(ItemGO);
    }

    // ---- states ----

    public void SetAnim(string name, bool value) => anim.SetBool(name, value);

    /// <summary>
    /// A null leaves its flag as it was. BigJump, for example, sets just its own flag, so Move
    /// stays on from SearchBoss.
    /// </summary>
    void Show(bool? move = null, bool? attack = null, bool? hitFly = null, bool? bigJump = null)
    {
        if (move is { } m) SetAnim("Move", m);
        if (attack is { } a) SetAnim("Attack", a);
        if (hitFly is { } h) SetAnim("HitFly", h);
        if (bigJump is { } b) SetAnim("BigJump", b);
    }

    /// <summary>Into the same state again is a new beginning of it.</summary>
    public void SwitchState(SoldierState state)
    {
        EnemyMgr enemies = EnemyMgr.Instance;
        switch (state)
        {
            case SoldierState.None: Show(false, false, false, false); break;
            case SoldierState.SearchEnemy or SoldierState.MoveToNextPhase: Show(true, false); break;
            case SoldierState.SearchDoor:
                Show(true, false, bigJump: false);
                targetGO = enemies.DoorItem?.ItemGO;
                break;
            case SoldierState.Attack:
                Show(false, true);
                Attack();
                break;
            case SoldierState.SearchBoss:
                Show(true, false, false);
                targetGO = enemies.BossItem?.ItemGO;
                break;
            case SoldierState.WaitToSearchDoor: Show(false, false); break;
            case SoldierState.Rob:
                Show(true, false);
                SetRob();
                break;
            case SoldierState.BigJump:
                Show(bigJump: true);
                if (enemies.BossItem is { } boss) targetGO = boss.ItemGO;
                break;
            case SoldierState.HitFly:
                SetHitFly();
                Show(false, false, true);
                break;
        }
        // Assigned after the entry work, so Attack, SetRob and SetHitFly still see the former
        // state while they run. Attack can bear this because it checks State a second later, in
        // its callback.
        State = state;
        test.soldierState = (int)state;
        curPhase = SoldierMgr.Instance.curPhase;
    }

    /// <summary>
    /// SetDoll calls this when a living attacker is given. From then on m_Update returns at once
    /// and leaves the body to physics.
    /// </summary>
    protected override void Die() => SwitchState(SoldierState.Dead);

    public override void m_Update()
    {
        if (LevelMgr.Instance.IsOver || State == SoldierState.Dead) return;
        Halt();
        switch (State)
        {
            case SoldierState.SearchEnemy: SearchEnemy(); break;
            case SoldierState.SearchDoor: SearchDoor(); break;
            case SoldierState.Attack: AttackDetection(); break;
            case SoldierState.SearchBoss: SeachBoss(); break;
            case SoldierState.Rob: Rob(); break;
            case SoldierState.MoveToNextPhase: MoveToNextPhase(); break;
            case SoldierState.BigJump: BigJump(); break;
            case SoldierState.HitFly: HitFly(); break;
        }
    }

    void Move()
    {
        if (targetGO is not { Alive: true } target) return;
        Walk(target, MOVE_SPEED);
        // BigJump walks through here too; without the check of the state it would begin anew in
        // each step within the distance.
        if (State == SoldierState.SearchBoss && Distance(target) < JUMP_DISTANCE) SwitchState(SoldierState.BigJump);
    }

    float Distance(SceneObject to) => Vector3.Distance(ItemGO.Transform.Position, to.Transform.Position);

    void GetTarget()
    {
        SceneObject? door = EnemyMgr.Instance.DoorItem?.ItemGO;
        // The door is a stopgap: whoever heads for it looks for enemies again in each step, while
        // a standing enemy is kept as target even if another comes nearer.
        if (targetGO != door && Stands(targetGO)) return;
        targetGO = Nearest(EnemyMgr.Instance.ItemList) is { Alive: true } enemy ? enemy : door;
    }

    void SearchEnemy()
    {
        SoldierMgr army = SoldierMgr.Instance;
        if (EnemyMgr.Instance.ItemList.Count == 0)
        {
            // In the last field he waits, and EnemyClear is sent. Before that he asks for the next
            // field: from field 1 he sends 2. The steps below still run once in either case, with
            // the door as target if there is one.
            if (army.curPhase == army.Phase)
            {
                SwitchState(SoldierState.WaitToSearchDoor);
                Send.SendMsg(SendType.EnemyClear);
            }
            else Send.SendMsg(SendType.NextPhase, curPhase + 1);
        }
        GetTarget();
        Move();
    }

    void SearchDoor()
    {
        SceneObject? door = EnemyMgr.Instance.DoorItem?.ItemGO;
        // A door that is gone or inactive counts as broken, so he goes robbing even if the
        // DoorBroke message didn't reach him.
        if (!IsThere(door))
        {
            SwitchState(SoldierState.Rob);
            return;
        }
        if (!IsThere(targetGO)) targetGO = door;
        Move();
    }

    void SeachBoss()
    {
        // Without a boss the switch has already made the door his target, so Move walks towards it
        // in this same step.
        if (EnemyMgr.Instance.BossItem is null) SwitchState(SoldierState.SearchDoor);
        Move();
    }

    /// <summary>
    /// The jump itself is animation; he keeps walking to the boss until OnColliderEnter reports the
    /// touch.
    /// </summary>
    void BigJump() => SeachBoss();

    /// <summary>Marches on the spot until there are enemies again.</summary>
    void MoveToNextPhase()
    {
        if (EnemyMgr.Instance.ItemList.Count > 0) SwitchState(SoldierState.SearchEnemy);
    }

    // ---- strikes ----

    void AttackDetection()
    {
        // The next strike begins once the last one has cleared isAttack. A target that no longer
        // stands sends him searching instead.
        if (!Stands(targetGO)) SwitchState(SoldierState.SearchEnemy);
        else if (!isAttack) Attack();
    }

    void Attack()
    {
        // A strike that is called off leaves this set. That doesn't block the next fight, because
        // entering the Attack state calls this method directly.
        isAttack = true;
        if (targetGO is not { Alive: true } target) return;
        if (target.Tag == "Door") Send.SendMsg(SendType.ShowAttackDoorFX);
        LevelTime.After(STRIKE_TIME, () =>
        {
            // A second has passed since the strike began, so target, state and the soldier himself
            // are checked again. The target is the one held at the start, even if targetGO has
            // changed since.
            if (!Stands(target) || State != SoldierState.Attack || IsDown) return;
            if (target.Tag == "Enemy")
            {
                PlayFxProxy.Instance.PlayFx("Blood-Red", target.Transform.Position + Vector3.UnitY, 10, 1, Way(target));
                Send.SendMsg(SendType.EnemyDown, target, ItemGO);
            }
            else if (target.Tag == "Door") Send.SendMsg(SendType.HitDoor, DAMAGE);
            isAttack = false;
        });
    }

    Vector3 Way(SceneObject to) => to.Transform.Position - ItemGO.Transform.Position;

    // ---- what he runs into ----

    void OnTriggerEnter(Collider other)
    {
        SceneObject thing = other.SceneObject;
        if (!thing.ActiveInHierarchy) return; // someone else took it in this very step
        string tag = thing.Tag;
        if (tag == "Enemy" && thing == targetGO)
        {
            if (State != SoldierState.Attack) SwitchState(SoldierState.Attack);
            return;
        }
        // The message goes to the whole army: the first to cross the border sends all who listen
        // into the fight.
        if (tag == "Phase" && State == SoldierState.MoveToNextPhase) Send.SendMsg(SendType.ChangeSoldierState, SoldierState.SearchEnemy);
        if (State != SoldierState.None) return;
        Vector3 place = ItemGO.Transform.Position;
        (SendType type, object[] values)? told = tag switch
        {
            "Coin" => (SendType.AddGold, [1]),
            "Multiplication" => (SendType.ToDouble, []),
            "Halve" => (SendType.ToHalve, []),
            "Plus5" => (SendType.Plus, [5, place]),
            "Plus10" => (SendType.Plus, [10, place]),
            "Subtract10" => (SendType.Subtract, [10]),
            _ => null,
        };
        if (told is not { } message) return;
        string effect = tag == "Coin" ? "Fx_GiftBox" : tag is "Halve" or "Subtract10" ? "Fx_Loss" : "Fx_Gain";
        PlayFxProxy.Instance.PlayFx(effect, thing.Transform.Position, 1);
        // Taken away before the message is sent, so that the check at the top turns away the next
        // soldier who touches it in this step.
        GameObjectPool.Instance.CollectObject(thing);
        Send.SendMsg(message.type, message.values);
    }

    void OnTriggerStay(Collider other)
    {
        SceneObject thing = other.SceneObject;
        if (thing.Tag is not ("Enemy" or "Door") || thing != targetGO) return;
        Face(thing);
        // A strike at the door begins here, since OnTriggerEnter doesn't handle doors, and he must
        // be in SearchDoor for it. An enemy is also taken up here if he became the target when
        // already within reach.
        if (State != SoldierState.Attack && (thing.Tag == "Enemy" || State == SoldierState.SearchDoor)) SwitchState(SoldierState.Attack);
    }

    /// <summary>Others may push him away from what he strikes: then he goes back to it.</summary>
    void OnTriggerExit(Collider other)
    {
        SceneObject thing = other.SceneObject;
        if (thing.Tag is not ("Enemy" or "Door") || thing != targetGO) return;
        SwitchState(thing.Tag == "Door" ? SoldierState.SearchDoor : SoldierState.SearchEnemy);
    }

    void OnColliderEnter(Contact contact)
    {
        string tag = contact.Other.SceneObject.Tag;
        // He is still there for a moment after the hit; IsDown keeps a second touch from counting
        // as another hit.
        if (tag == "Boss" && State == SoldierState.BigJump && !IsDown) HitBoss(contact.Other.SceneObject);
        else if (tag == "Wall" && State == SoldierState.HitFly) HitWall();
    }

    void HitBoss(SceneObject boss)
    {
        PlayFxProxy.Instance.PlayFx("Blood-Red", boss.Transform.Position + Vector3.UnitY, 10, 1.5f, Way(boss));
        // 0.25 + 0.05 = 0.3 seconds, enough for the shrinking to end before the object is pooled.
        // It must be set before SoldierDown is sent, because SoldierMgr reads it there.
        LeavesIn = SHRINK_TIME + 0.05f;
        growth.Kill();
        LevelTime.Keep(Tween.Scale(ItemGO, 0, SHRINK_TIME)
            .OnDone(() => PlayFxProxy.Instance.PlayFx("SmokeClouds", ItemGO.Transform.Position, 0.8f, 1.2f)));
        Send.SendMsg(SendType.SoldierDown, ItemGO, null!);
        Send.SendMsg(SendType.HitBoss);
    }

    // ---- thrown by the boss ----

    void SetHitFly()
    {
        flyRate = 0;
        if (EnemyMgr.Instance.BossItem is not { } boss) return;
        Vector3 from = ItemGO.Transform.Position, away = from - boss.ItemGO.Transform.Position;
        away.Y = 0;
        // If he stands exactly on the boss's spot there is no direction, and normalizing zero
        // would give invalid numbers. He then lands where he is.
        if (away != Vector3.Zero) away = Vector3.Normalize(away);
        // The flight shortens with the boss's health, half of HIT_FLY_DIS at half health, but not
        // below 2. Control points at each third of a straight line make the curve run at an even
        // pace.
        Vector3 to = from + away * MathF.Max(boss.HP / BossItemView.MAX_HP * BossItemView.HIT_FLY_DIS, 2), third = (to - from) / 3;
        (flyParameters[0], flyParameters[1], flyParameters[2], flyParameters[3]) = (from, from + third, to - third, to);
    }

    void HitFly()
    {
        // The rate grows by one a second and stops at 1, so a flight lasts a second at most.
        flyRate = MathF.Min(flyRate + Clock.Delta, 1);
        Vector3[] p = flyParameters;
        ItemGO.Transform.Position = TransformHelper.BezierPoint(flyRate, p[0], p[1], p[2], p[3]);
        if (Vector3.Distance(ItemGO.Transform.Position, p[3]) < 0.05f) SwitchState(SoldierState.SearchBoss);
    }

    void HitWall()
    {
        Vector3 here = ItemGO.Transform.Position;
        // Moves the end of the curve to where he touched the wall, so that it no longer lies
        // beyond it.
        flyParameters[3] = here with { Y = flyParameters[3].Y };
        if (Vector3.Distance(here, flyParameters[3]) > 0.3f) LevelTime.After(0.8f, () => Send.SendMsg(SendType.ClearOneSoldier, ItemGO));
    }

    // ---- robbing ----

    static Vector3 Doorstep(Transform house) => house.Position + house.Forward * DOORSTEP;

    void SetRob()
    {
        List<SceneObject> houses = HouseMgr.Instance.HouseList;
        if (IsDown || houses.Count == 0) return;
        SceneObject house = houses[RandomSource.Shared.Range(0, houses.Count)];
        targetGO = house;
        if (agent is not { Alive: true } walker) return;
        (walker.Enabled, walker.Speed) = (true, ROB_SPEED);
        // From here the agent walks him; Rob just waits for his arrival.
        walker.Destination = Doorstep(house.Transform);
    }

    void Rob()
    {
        // SoldierDown sets IsDown, so a robber who has arrived isn't paid a second time.
        if (targetGO is not { Alive: true } house || IsDown) return;
        Transform place = house.Transform;
        Vector3 way = Doorstep(place) - ItemGO.Transform.Position;
        if (way.Length() > ARRIVED) return;
        PlayFxProxy.Instance.PlayFx("Fx_GiftBox", place.Position + place.Forward * 2.7f + new Vector3(0, 0.3f, 0), 1);
        Send.SendMsg(SendType.AddGold, 1);
        Send.SendMsg(SendType.SoldierDown, ItemGO, null!);
    }

    // ---- messages ----

    public void OnCreateOver(object[] _objs)
    {
        growth.Kill();
        // Those made last are still growing, and stopping that would leave them small. Whoever is
        // shrinking after hitting the boss has LeavesIn set and keeps his size.
        if (LeavesIn == 0) ItemGO.Transform.LocalScale = new(SIZE);
        SwitchState(SoldierState.SearchEnemy);
    }

    public void OnDoorBroke(object[] _objs) => SwitchState(SoldierState.Rob);
    public void OnCreateFinalSoldierOver(object[] _objs) => SwitchState(SoldierState.SearchBoss);
    public void OnSoldierSearchDoor(object[] _objs) => SwitchState(SoldierState.SearchDoor);
    public void OnChangeSoldierState(object[] _objs) => SwitchState((SoldierState)_objs[0]);
    public void OnToNextPhase(object[] _objs) => SwitchState(SoldierState.MoveToNextPhase);

    public void OnSmashFloor(object[] _objs)
    {
        if (EnemyMgr.Instance.BossItem is not { } boss) return;
        // 4 at full health, and never below 2.4, which is reached at 60 percent.
        float size = 4 * MathF.Max(boss.HP / BossItemView.MAX_HP, 0.6f);
        SceneObject? slam = PlayFxProxy.Instance.PlayFx("FloorSlam(Clone)", boss.ItemGO.Transform.Position, 0.6f, size);
        if (slam is { Alive: true } shown) shown.Transform.Rotation = Angles.ToRotation(-90, 0, 0);
        if (Distance(boss.ItemGO) < JUMP_DISTANCE) SwitchState(SoldierState.HitFly);
    }
}
