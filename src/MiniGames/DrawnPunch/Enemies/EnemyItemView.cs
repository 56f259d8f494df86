/*
 * Drives an armed enemy on top of PlayerItemView, whose OnUpdate and OnFixedUpdate call TryPunch
 * and Move here. Init makes the base fighter a foe by changing its speed, timing, force and target
 * layer; SetWeapon then decides whether he shoots from afar or hits at arm's length. Blows come in
 * as contacts from hands and weapon and leave as messages, as bullets do. Death starts a routine,
 * which fades him and at last calls ClearData, where the object is destroyed.
 */
namespace DovrikEnter;

/// <summary>An enemy with something in his hand. He waits until the hero moves, turns to him, and fights who comes near.</summary>
public class EnemyItemView : PlayerItemView
{
    public const string COLOR_ALIVE = "FF5900FF", COLOR_DEATH = "BCBCBCFF";
    const float Thrown = 4, Sight = 10, Elbow = 1.5f;

    public Routine? CoDelayRecycle;
    public bool isWeaponBreak;
    public SkinnedMeshRenderer? skinMR;
    public float MoveSpeed = 1;

    public bool IsCanMove { get; set; }

    protected virtual string Alive => COLOR_ALIVE;

    public override void Init(SceneObject item)
    {
        base.Init(item);
        skinMR = Util.GetChildControl<SkinnedMeshRenderer>(item, "Root/body01");
        // base.Init sets moveSpeed to 2 and the mask to enemies, so these values must follow it.
        // With defaultSpeed 0 his walking speed comes out as 0 whatever MoveSpeed is.
        if (controller is { Alive: true } fighter) fighter.moveSpeed = 0.5f;
        (defaultSpeed, resetForceTime, totalAtkTime, defaultForce, Atk_Mask) = (0, 1, 1, 80, PLAYER_LAYER);
    }

    /// <summary>
    /// Runs inside base.Init, before skinMR is set, and leaves out the hero's setup by not calling
    /// the base. Without a ColliderProxy it stops before Listen, so his hands report nothing
    /// either.
    /// </summary>
    public override void AddListen()
    {
        weaponProxy = ItemGO.Get<WeaponProxy>();
        colliderProxy = weaponProxy is { Alive: true } weapons ? weapons.colliderProxy : null;
        if (colliderProxy is not { Alive: true } held)
        {
            Log.Error("ColliderProxy is null!");
            return;
        }
        held.ColliderStay += OnColliderStayEvent;
        Listen(controller!);
        held.BreakWeapon += OnBreakWeapon;
    }

    public override void SetData(Transform spawn)
    {
        // Death switches the controller off, so a new start has to switch it on.
        if (controller is { Alive: true } fighter) fighter.Enabled = true;
        isWeaponBreak = false;
        base.SetData(spawn);
    }

    protected override void SetLook() => Paint(Alive, 0);

    /// <param name="gray">1 for the dead.</param>
    void Paint(string color, float gray)
    {
        if (skinMR is not { Alive: true, Material: { Alive: true } skin }) return;
        skin.Color = ToolMgr.Instance.HexToColor(color);
        skin.SetFloat("_Gray", gray);
    }

    public override void SetWeapon(EnemyWeaponType weapon)
    {
        weaponType = weapon;
        // weaponType must be set first, for IsRangeATK reads it: 8 for gun and crossbow, 1 for the
        // rest.
        radius = IsRangeATK() ? 8 : 1;
        if (IsRangeATK()) PutWeaponNotDown();
        Show(weapon);
    }

    protected void Show(EnemyWeaponType weapon)
    {
        if (colliderProxy is { Alive: true } held) held.SetWeapon(weapon);
        if (ItemGO.Get<EnemyLook>() is { Alive: true } look) look.Show(weapon);
    }

    public override void SetTarget(Transform? target)
    {
        base.SetTarget(target);
        if (target is { Alive: true }) Face();
    }

    /// <summary>
    /// Without a living target he keeps the way he faces.
    /// </summary>
    Vector3 ToTarget => TargetTR is { Alive: true } target ? Sides.Way(BodyTR.Position, target.Position) : BodyTR.Forward;

    protected void Face()
    {
        if (controller is { Alive: true } fighter) fighter.Rotate(ToTarget);
    }

    public virtual bool IsContains(SceneObject part) =>
        controller is { Alive: true } fighter && Array.IndexOf(fighter.Tolm_Parts, part) >= 0;

    public override void ClearData()
    {
        IsCanMove = true;
        CoDelayRecycle?.Stop();
        CoDelayRecycle = null;
        base.ClearData();
    }

    // ---- fighting ----

    /// <summary>He turns and steps on the spot, which also holds him against blows.</summary>
    public override void Move()
    {
        if (BodyTR.Position.Y >= Thrown || !PlayerMgr.Instance.IsPlayerMove || TargetTR is not { Alive: true } target
            || controller is not { Alive: true } fighter) return;
        if (!IsCanMove && Vector3.Distance(target.Position, BodyTR.Position) > Sight) return;
        Vector3 way = ToTarget;
        if (IsBlocked)
        {
            fighter.Move(false, way, defaultSpeed);
            return;
        }
        fighter.Rotate(way);
        fighter.Move(MoveDir == 1, way, MoveSpeed * defaultSpeed);
    }

    /// <summary>Another enemy stands right before him.</summary>
    bool IsBlocked
    {
        get
        {
            List<Hit3D> ahead = [];
            int enemies = World.Current.Drawing.Layers.Mask(ENEMY_LAYER);
            World.Current.Physics3D.RayCastAll(BodyTR.Position, BodyTR.Forward, ahead, Elbow, enemies);
            return ahead.Exists(hit => !IsContains(hit.Collider.BodyObject)); // his own knees don't count
        }
    }

    public override void TryPunch()
    {
        if (!PlayerMgr.Instance.IsPlayerMove) return;
        // A shooter without IsCanMove attacks at any distance: OnFixedUpdate sets him back to Move
        // when nobody is within radius, and this renews ATK in the next frame.
        if (IsRangeATK() && !IsCanMove) State = RoleState.ATK;
        // IsDue stands last, so the time to the next blow runs only while he is in ATK.
        if (State != RoleState.ATK || !IsDue(totalAtkTime)) return;
        if (!IsRangeATK() || isWeaponBreak) Punch(PunchType.Right);
        else
        {
            // A bullet flies from the hips through the muzzle, not at the target, so he is turned
            // first.
            Face();
            CreateBullet();
        }
    }

    protected void Punch(PunchType hand)
    {
        if (controller is { Alive: true } fighter) fighter.Punch(hand);
    }

    public override void CreateBullet()
    {
        if (colliderProxy is not { Alive: true } held) return;
        foreach (Transform muzzle in held.GetCurWeaponTR())
            Send.SendMsg(SendType.TryCreateBullet, GetBulletType(), Sides.Way(BodyTR.Position, muzzle.Position), muzzle, this);
    }

    public override void OnColliderStayEvent(Contact contact)
    {
        if (!IsRangeATK() && contact.Other is { Alive: true } other) ColliderEvent(other.BodyObject);
    }

    public virtual void ColliderEvent(SceneObject struck)
    {
        // Counts only during a punch, and at most once a second for the same body, since Init sets
        // resetForceTime to 1.
        if (!isPunch || struck.Get<Body3D>() is not { Alive: true } body || !IsNewBlow(body) || struck.IsOn(ENEMY_LAYER)) return;
        body.AddImpulse(Sides.Way(BodyTR.Position, body.Transform.Position) * defaultForce);
        Send.SendMsg(SendType.EnemyATK, Damage);
    }

    public virtual void OnBreakWeapon()
    {
        // A broken gun or crossbow leaves him his fists: TryPunch reads the flag, and his reach
        // shrinks from 8 to 1.
        if (IsRangeATK()) (isWeaponBreak, radius) = (true, 1);
        PutWeaponDown();
    }

    // ---- the end ----

    public override void Death()
    {
        // A second call ends here, so EnemyDeath is sent and the routine started just once. The
        // base is not called, as it would report the hero's death.
        if (State is RoleState.None or RoleState.Idle or RoleState.Die) return;
        State = RoleState.Die;
        if (weaponProxy is { Alive: true } weapons) weapons.ReleaseWeapon();
        if (controller is { Alive: true } fighter) fighter.Enabled = false;
        if (colliderProxy is { Alive: true } held) held.EnmeyDeath();
        Fall();
    }

    protected void Fall()
    {
        Send.SendMsg(SendType.EnemyDeath);
        CoDelayRecycle = CoDelegator.Coroutine(DelayRecycle());
    }

    IEnumerator DelayRecycle()
    {
        if (skinMR is { Alive: true } skin)
        {
            Color from = ToolMgr.Instance.HexToColor(Alive), to = ToolMgr.Instance.HexToColor(COLOR_DEATH);
            Tween.Number(0, 1, 0.2f, t =>
            {
                if (skin.Material is not { Alive: true } look) return;
                look.Color = Color.Lerp(from, to, t);
                look.SetFloat("_Gray", t);
            }).For(skin);
        }
        yield return Wait.Seconds(1);
        // If he fell too deep, OnUpdate has already made smoke and hidden him; then none is made
        // here.
        if (ItemGO.Active) ParticleMgr.Instance.CreateParticle(ParticleType.Smoke, BodyTR.Position with { Y = 1.5f });
        DeathEffect();
        // Forgotten first, or ClearData would stop the very routine that calls it.
        CoDelayRecycle = null;
        ClearData();
    }

    public virtual void DeathEffect() { }
}
