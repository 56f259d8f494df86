/*
 * Holds the life of a fighter: Init for the scene object, then SetData, SetBlood and SetTarget,
 * then OnUpdate and OnFixedUpdate until ClearData destroys the object. State binds these together:
 * the fixed step looks for foes within radius and changes it between Move and ATK, and the frame
 * reads it in TryPunch to let him strike. The controller tells when a punch begins and ends, and
 * touches reported by the hands count as blows only in between. Harm comes in through BeAtk, which
 * ends in Death when m_blood runs out.
 */
namespace DovrikEnter;

/// <summary>
/// A fighter in the battle: what he suffers and what he does with his <see cref="TolmController"/>. The hero is one of these; enemies
/// derive from it.
/// </summary>
public partial class PlayerItemView
{
    public const float HIDE_HEIGH = -1;
    public const string PLAYER_LAYER = Sides.Hero, ENEMY_LAYER = Sides.Enemy;

    protected Body3D? bodyRB;
    protected bool isPunch, isShowBlood;
    /// <summary>
    /// These are the hero's values; EnemyItemView.Init overwrites timing, force and speed.
    /// </summary>
    protected float atkTime, totalAtkTime = 0.5f, defaultForce = 15, defaultSpeed = 10, resetForceTime = 0.25f, radius = 1;
    protected float ShowBloodTime = 1.5f, curShowBloodTime;
    protected int m_blood, originBlood;
    protected string Atk_Mask = ENEMY_LAYER;
    protected Image? imgFill;
    protected SceneObject? bloodGO;
    protected Tween? scaleTW;
    /// <summary>What was struck, and until when another touch of it is the same blow.</summary>
    protected readonly Dictionary<Body3D, float> lastForce = [];

    public TolmController? controller;
    public WeaponProxy? weaponProxy;
    public ColliderProxy? colliderProxy;
    public List<Collider3D> colliderList = [];
    public int MoveDir = 1;

    /// <summary>The dead stay dead until they are cleared away, whatever still ends in them.</summary>
    public RoleState State { get; set => field = field == RoleState.Die && value != RoleState.None ? field : value; }

    public SceneObject ItemGO { get; protected set; } = null!;
    public Transform Trans { get; protected set; } = null!;
    /// <summary>His hips: where he is.</summary>
    public Transform BodyTR { get; protected set; } = null!;
    public Transform? RootTR { get; protected set; }
    public Transform? TargetTR { get; protected set; }
    public int Blood => m_blood;
    public int Damage { get; set; } = 10;
    public EnemyWeaponType weaponType { get; set; }

    protected SceneObject? Child(string path) => Trans.Find(path) is { Alive: true } child ? child.SceneObject : null;

    public virtual void Init(SceneObject item)
    {
        (ItemGO, Trans) = (item, item.Transform);
        controller = item.Get<TolmController>()!;
        RootTR = Trans.Find("Root");
        bloodGO = Child("Root/Blood");
        imgFill = Util.GetChildControl<Image>(item, "Root/Blood/imgFill");
        BodyTR = controller.Tolm_Parts[0].Transform;
        bodyRB = BodyTR.Get<Body3D>();
        controller.punchStartCallBack += OnPunchStartEvent;
        controller.punchCompleteCallBack += OnPunchCompleteEvent;
        // Comes after controller and BodyTR are set, since the overrides use the controller. In a
        // derived class it runs before the rest of that class's Init.
        AddListen();
        controller.moveSpeed = 2;
        Atk_Mask = ENEMY_LAYER;
        SetProjection();
    }

    void OnPunchStartEvent() => isPunch = true;
    void OnPunchCompleteEvent() => isPunch = false;

    /// <summary>No blow pulls him apart.</summary>
    void SetProjection()
    {
        foreach (DrivenJoint3D joint in ItemGO.GetAllInChildren<DrivenJoint3D>(true)) joint.Projection = true;
    }

    protected void Listen(TolmController fighter)
    {
        if (fighter.GrabRight is { Alive: true } right) right.ColliderStay += OnColliderStayEvent;
        if (fighter.GrabLeft is { Alive: true } left) left.ColliderStay += OnColliderStayEvent;
    }

    public virtual void SetData(Transform spawn)
    {
        isShowBlood = isPunch = false;
        atkTime = 0;
        // The setter refuses this for the dead, so ClearData must have put State to None first.
        State = RoleState.Idle;
        (Trans.Position, Trans.Rotation) = (spawn.Position, spawn.Rotation);
        SetLook();
        colliderList = [.. ItemGO.GetAllInChildren<Collider3D>(true)];
        ItemGO.Active = true;
        if (bloodGO is { Alive: true } bar) bar.Active = false;
    }

    public virtual void SetBlood(int blood)
    {
        // Both are needed before the first blow: originBlood is the full bar against which BeAtk
        // measures.
        m_blood = originBlood = blood;
        if (imgFill is { Alive: true } fill) fill.FillAmount = 1;
    }

    public virtual void SetTarget(Transform? target)
    {
        TargetTR = target;
        // Ends Idle, in which OnUpdate does nothing. This happens for a null target too, but then
        // OnFixedUpdate does not call Move.
        State = RoleState.Move;
    }

    public virtual void ClearData()
    {
        // Tween and routines go first, as they would work on the object destroyed below; ClearHero
        // also runs for enemies.
        scaleTW?.Kill();
        ClearHero();
        weaponType = EnemyWeaponType.None;
        lastForce.Clear();
        TargetTR = null;
        isPunch = false;
        // Set before the item is looked at, so the view is reset even if its object is already
        // gone.
        State = RoleState.None;
        if (ItemGO is not { Alive: true } item) return;
        if (controller is { Alive: true } fighter) fighter.Lock();
        item.Active = false;
        EngineObject.DestroyNow(item);
    }

    // ---- frames and steps ----

    public virtual void OnUpdate()
    {
        if (State is RoleState.None or RoleState.Idle || !ItemGO.Active) return;
        if (BodyTR.Position.Y <= HIDE_HEIGH)
        {
            ParticleMgr.Instance.CreateParticle(ParticleType.Smoke, BodyTR.Position with { Y = 0 }); // what he fell into closes over him
            Death();
            // Hidden, he is skipped by the test at the top, so this smoke comes once.
            ItemGO.Active = false;
            return;
        }
        SetBloodHeigh();
        CountBlood();
        if (State != RoleState.Die) TryPunch();
    }

    public virtual void OnFixedUpdate()
    {
        if (State is RoleState.None or RoleState.Die) return;
        // From ATK he only goes back to Move here; walking begins with the next step. The sphere
        // is centred 1 above the hips, so with radius 1 it reaches from the hips to 2 above them.
        if (Ray(Atk_Mask))
        {
            State = RoleState.ATK;
            Stop();
        }
        else if (State == RoleState.ATK) State = RoleState.Move;
        else if (State == RoleState.Move && TargetTR is { Alive: true }) Move();
    }

    protected void Stop()
    {
        if (controller is { Alive: true } fighter) fighter.Move(false, default, defaultSpeed);
    }

    /// <summary>Whether somebody of a layer is within reach.</summary>
    protected bool Ray(string layer) => World.Current.Physics3D.OverlapSphere(BodyTR.Position + Vector3.UnitY, radius,
        World.Current.Drawing.Layers.Mask(layer)) is { Alive: true };

    public virtual void Move() { }

    // ---- blows ----

    public virtual void TryPunch()
    {
        if (State == RoleState.DrawMove) return;
        if (IsRangeATK()) RangeATK();
        else ATK();
    }

    public bool IsRangeATK() => weaponType is EnemyWeaponType.Gun or EnemyWeaponType.CrossBow;

    public BulletType GetBulletType() => weaponType switch
    {
        EnemyWeaponType.Gun => BulletType.Gun,
        EnemyWeaponType.CrossBow => BulletType.Arrow,
        EnemyWeaponType.Cannon => BulletType.Cannon,
        _ => BulletType.None,
    };

    /// <summary>Whether so much time has passed since the last blow; then the next one is waited for.</summary>
    protected bool IsDue(float seconds)
    {
        // Time adds up only in calls, and what is over is dropped: with 0.5 seconds and frames of
        // 0.2 it is true at 0.6, and counting starts again from 0.
        atkTime += Clock.Delta;
        if (atkTime < seconds) return false;
        atkTime = 0;
        return true;
    }

    void ATK()
    {
        if (State == RoleState.ATK && IsDue(totalAtkTime) && controller is { Alive: true } fighter)
            fighter.Punch(ToolMgr.Instance.RangeTrueOrFalse() ? PunchType.Left : PunchType.Right);
    }

    /// <summary>True for the first touch of a body; for some time further ones belong to the same blow.</summary>
    protected bool IsNewBlow(Body3D body)
    {
        // For the hero's 0.25 seconds: a touch at 10 blocks that body until 10.25, and one at 10.1
        // is refused and does not prolong this. Another body counts at once.
        if (lastForce.TryGetValue(body, out float until) && Clock.Now < until) return false;
        // Bodies are not taken out one by one, so this bounds the table; after it a body may count
        // again early.
        if (lastForce.Count > 200) lastForce.Clear();
        lastForce[body] = Clock.Now + resetForceTime;
        return true;
    }

    /// <summary>A hand, or what it holds, touches somebody.</summary>
    public virtual void OnColliderStayEvent(Contact contact)
    {
        if (!isPunch || contact.Other is not { Alive: true } other) return;
        SceneObject struck = other.BodyObject;
        if (struck.Get<Body3D>() is not { Alive: true } body || !IsNewBlow(body) || struck.IsOn(PLAYER_LAYER)) return;
        // Damage goes to EnemyMgr along with the search; this method itself only gives the push.
        if (EnemyMgr.Instance.GetEnemyItemView(struck, Damage) is not { } enemy) return;
        float factor = enemy.weaponType == EnemyWeaponType.DoubleAxe ? 0.1f : 1;
        float speed = bodyRB is { Alive: true } own ? own.Velocity.Length() : 0;
        // The body is looked at again, since the call above may have ended it. Force grows with
        // his own speed: at 1.4 it is 15 * 1.4 / 0.7 = 30, against DoubleAxe 3, and standing still
        // 0.
        if (body.Alive) body.AddImpulse(Sides.Way(BodyTR.Position, body.Transform.Position) * (defaultForce * factor * speed / 0.7f));
        ParticleMgr.Instance.CreateParticle(ParticleType.Fx_hit, contact.Point);
    }

    public virtual void BeAtk(int damage)
    {
        if (State is RoleState.None or RoleState.Die || curBonusType == BonusType.Invulnerability) return;
        m_blood -= damage;
        if (imgFill is { Alive: true } fill) Tween.Fill(fill, (float)m_blood / originBlood, 0.15f);
        if (m_blood < 1)
        {
            // Limp before dead: the enemy's Death switches the controller off.
            DisActive();
            Death();
        }
        ShowBlood();
    }

    /// <summary>Pushed towards a place, or upwards if that is the origin.</summary>
    public void BeTrapAtk(Vector3 place, int damage, float force)
    {
        // A place exactly at the origin can't be told from none. The push comes before BeAtk, so
        // it also moves one whom Invulnerability spares the harm.
        Vector3 way = place == default ? BodyTR.Up : Sides.Way(BodyTR.Position, place);
        if (force > 0 && bodyRB is { Alive: true } body) body.AddImpulse(way * (defaultForce * force));
        BeAtk(damage);
    }

    /// <summary>Goes limp, for good.</summary>
    public virtual void DisActive()
    {
        if (controller is not { Alive: true } fighter) return;
        // Both are off before the ragdoll begins, so the controller does not raise him again.
        fighter.balanced = fighter.autoGetUpWhenPossible = false;
        fighter.ActivateRagdoll();
    }

    public virtual void Death()
    {
        if (State == RoleState.Die) return;
        CoDown?.Stop();
        CoMove?.Stop();
        State = RoleState.Die;
        Send.SendMsg(SendType.PlayerDeath);
    }

    // ---- the bar that shows what he can still bear ----

    public virtual void SetBloodHeigh() => PutBlood(3);

    protected void PutBlood(float height)
    {
        if (bloodGO is { Alive: true, Active: true } bar) bar.Transform.Position = BodyTR.SeenPosition + new Vector3(0, height, 0);
    }

    void ShowBlood()
    {
        if (bloodGO is not { Alive: true } bar) return;
        // Stops a shrinking bar as well, which then grows again. The 1.5 seconds count from when
        // it is full, after 0.2.
        scaleTW?.Kill();
        if (!bar.Active)
        {
            bar.Active = true;
            bar.Transform.LocalScale = default;
            SetBloodHeigh();
        }
        scaleTW = Tween.Scale(bar, 0.01f, 0.2f).OnDone(() => (isShowBlood, curShowBloodTime) = (true, ShowBloodTime));
    }

    void CountBlood()
    {
        if (!isShowBlood || curShowBloodTime <= 0 || bloodGO is not { Alive: true } bar) return;
        curShowBloodTime -= Clock.Delta;
        if (curShowBloodTime > 0) return;
        isShowBlood = false;
        scaleTW?.Kill();
        // Switched off only when it has shrunk, so the next ShowBlood starts from size 0.
        scaleTW = Tween.Scale(bar, 0, 0.2f).OnDone(() => bar.Active = false);
    }
}
