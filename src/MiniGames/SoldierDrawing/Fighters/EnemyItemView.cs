/*
 * Drives one enemy as a small state machine. He begins in None, wakes into SearchKing and changes
 * to SearchSoldier while there are soldiers; touching his target leads to Attack, and losing it
 * leads back to SearchKing. m_Update runs the step of the current state, while trigger callbacks
 * and messages change state or target in between. EnemyMgr creates him and calls Clear to hand his
 * object back to the pool.
 */
namespace TraxenEnter;

/// <summary>One of the enemies. He goes for the nearest soldier, and while there is none for the king.</summary>
public class EnemyItemView : FighterView
{
    public const float MOVE_SPEED = 1, ATK_RANGE = 1, DAMAGE = 1;
    const float WAKES_AFTER = 2;

    /// <summary>
    /// Counts the time spent in None, at the start as well as when SearchKing finds no king and
    /// falls back to waiting.
    /// </summary>
    float timer;

    public EnemyState State { get; private set; }

    public EnemyItemView(SceneObject itemGO) : base(itemGO, "Enemy")
    {
        Dress(EnemyMgr.Instance.mtrEnemy);
        SwitchState(EnemyState.None);
        // An enemy may be felled before he wakes, and without the check on IsDown he would start
        // walking again.
        LevelTime.After(WAKES_AFTER, () =>
        {
            if (!IsDown) SwitchState(EnemyState.SearchKing);
        });
        PlayFxProxy.Instance.PlayFx("SmokeClouds", itemGO.Transform.Position, 0.2f, 0.5f);
        InitMsg();
    }

    public void InitMsg()
    {
        triggerProxy.triggerEnter += OnTriggerEnter;
        triggerProxy.triggerStay += OnTriggerStay;
        triggerProxy.triggerExit += OnTriggerExit;
        Send.RegisterMsg(SendType.CreateOver, OnSoldierCreateOver);
    }

    public void ClearMsg()
    {
        triggerProxy.triggerEnter -= OnTriggerEnter;
        triggerProxy.triggerStay -= OnTriggerStay;
        triggerProxy.triggerExit -= OnTriggerExit;
        Send.UnregisterMsg(SendType.CreateOver, OnSoldierCreateOver);
    }

    /// <summary>
    /// The handlers go first, because the pool may give the same object to a later enemy, for whom
    /// the old handlers would then act as well.
    /// </summary>
    public void Clear()
    {
        ClearMsg();
        if (!ItemGO) return;
        GameObjectPool.Instance.CollectObject(ItemGO);
    }

    public void SetAnim(string name, bool value) => anim.SetBool(name, value);
    public void BeatBack(SceneObject? target) => targetGO = target;

    /// <summary>
    /// Dead leaves the animator as it is. Entering Attack strikes at once whatever isAttack says,
    /// so a strike that was dropped earlier does not hold up the new one.
    /// </summary>
    public void SwitchState(EnemyState state)
    {
        if (state != EnemyState.Dead)
        {
            SetAnim("Move", state is EnemyState.SearchSoldier or EnemyState.SearchKing);
            SetAnim("Attack", state == EnemyState.Attack);
        }
        State = state;
        if (state == EnemyState.Attack) Attack();
    }

    protected override void Die() => State = EnemyState.Dead;

    public override void m_Update()
    {
        if (State == EnemyState.Dead) return;
        // Walking is stopped in each update and taken up again by the two search states, so he
        // stands still in None and Attack.
        Halt();
        switch (State)
        {
            case EnemyState.None:
                timer += Clock.Delta;
                if (timer < WAKES_AFTER) break;
                timer = 0;
                SwitchState(EnemyState.SearchKing);
                break;
            case EnemyState.SearchSoldier: SearchSoldier(); break;
            case EnemyState.SearchKing: SearchKing(); break;
            case EnemyState.Attack: AttackDetection(); break;
        }
    }

    void SearchSoldier()
    {
        // The method goes on after the switch, so he still picks a target and walks in this
        // update.
        if (SoldierMgr.Instance.ItemList.Count == 0) SwitchState(EnemyState.SearchKing);
        GetTarget();
        Move();
    }

    void SearchKing()
    {
        if (SoldierMgr.Instance.ItemList.Count > 0) SwitchState(EnemyState.SearchSoldier);
        if (!IsThere(targetGO))
        {
            if (SoldierMgr.Instance.KingItem is { } king) targetGO = king.ItemGO;
            else SwitchState(EnemyState.None);
        }
        Move();
    }

    void GetTarget()
    {
        // The && binds first: he keeps his target if there is no king to compare with, or if it is
        // someone other than the king who still stands. So he stays with one soldier until that
        // one falls, but leaves the king as soon as a soldier is found.
        if (SoldierMgr.Instance.KingItem is not { } king || targetGO != king.ItemGO && Stands(targetGO)) return;
        targetGO = Nearest(SoldierMgr.Instance.ItemList) is { Alive: true } soldier ? soldier : king.ItemGO;
    }

    void Move()
    {
        if (targetGO is { Alive: true } target) Walk(target, MOVE_SPEED);
    }

    void OnTriggerEnter(Collider other)
    {
        if (State != EnemyState.Attack && other.SceneObject == targetGO && other.SceneObject.Tag == "Soldier")
            SwitchState(EnemyState.Attack);
    }

    /// <summary>
    /// Enter comes once and may have passed before this target was chosen; Stay catches that case.
    /// It also starts the attack on the king, since Enter accepts soldiers alone.
    /// </summary>
    void OnTriggerStay(Collider other)
    {
        if (other.SceneObject != targetGO || other.SceneObject.Tag is not ("Soldier" or "King")) return;
        Face(other.SceneObject);
        if (State != EnemyState.Attack) SwitchState(EnemyState.Attack);
    }

    void OnTriggerExit(Collider other)
    {
        // The "or" belongs to the pattern, so being the target is required for both tags.
        if (other.SceneObject == targetGO && other.SceneObject.Tag is "Soldier" or "King") SwitchState(EnemyState.SearchKing);
    }

    void AttackDetection()
    {
        if (!Stands(targetGO)) SwitchState(EnemyState.SearchKing);
        else if (!isAttack) Attack();
    }

    void Attack()
    {
        isAttack = true;
        if (targetGO is not { Alive: true } target) return;
        // The blow lands STRIKE_TIME later on the target held at its start. By then either may
        // have fallen or the state may have changed, so this is checked again. Clearing isAttack
        // after the blow lets AttackDetection begin the next.
        LevelTime.After(STRIKE_TIME, () =>
        {
            if (!Stands(target) || State != EnemyState.Attack || IsDown) return;
            if (target.Tag == "Soldier")
            {
                // Read before the message goes out, so the blood shows where the soldier stood
                // when hit.
                Vector3 place = target.Transform.Position;
                Send.SendMsg(SendType.SoldierDown, target, ItemGO);
                PlayFxProxy.Instance.PlayFx("Blood-blud", place + Vector3.UnitY, 10, 1, place - ItemGO.Transform.Position);
            }
            else if (target.Tag == "King") Send.SendMsg(SendType.BeHarmed, DAMAGE);
            isAttack = false;
        });
    }

    /// <summary>New soldiers have come: the nearest of them is the next target.</summary>
    public void OnSoldierCreateOver(object[] _objs) => targetGO = null;

    /// <summary>A mark on the ground that fades.</summary>
    public void CreateBlood(SceneObject? target)
    {
        if (target is not { Alive: true } who || SoldierMgr.Instance.soldierBloodPrefab is not { Alive: true } template) return;
        SceneObject blood = GameObjectPool.Instance.CreateObject("soldierBlood", template,
            who.Transform.Position + new Vector3(0, 0.1f, 0), Angles.ToRotation(-90, 0, 0));
        SpriteRenderer mark = blood.Get<SpriteRenderer>()!;
        // A mark from the pool may have faded to 0 in earlier use, so its alpha is set back before
        // the new fade.
        mark.Color = mark.Color with { A = 1 };
        Tween.Fade(mark, 0, 6).OnDone(() => GameObjectPool.Instance.CollectObject(blood));
    }
}
