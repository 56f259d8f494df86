/*
 * Runs an enemy that stays in place: Move is empty, and TryPunch turns the barrel and asks for a
 * bullet. Init doesn't call the base but finds the parts by their paths under Weapon, so the
 * object's hierarchy must keep those names. In the end DisActive stops the animation and hands the
 * barrel and the loose pieces over to the physics.
 */
namespace DovrikEnter;

/// <summary>A cannon without a crew: it aims by itself, and falls apart in the end.</summary>
public class EnemyCannonItemView : EnemyItemView
{
    const string Weapon = "cannon/Weapon";

    public Quaternion rotateAngle = Quaternion.Identity;
    public Transform? bulletTR;
    public Body3D? weaponRB;
    public Animator? rootAnimaotr;
    public SecondaryMotion? jiggle;
    public List<SceneObject> breakList = [];
    public List<Collider3D> fakeColliderList = [];

    public override void Init(SceneObject item)
    {
        (radius, totalAtkTime, Damage, Atk_Mask) = (15, 1, 20, PLAYER_LAYER);
        (ItemGO, Trans) = (item, item.Transform);
        skinMR = Util.GetChildControl<SkinnedMeshRenderer>(item, Weapon + "/Root/body01");
        bloodGO = Child(Weapon + "/Root/Blood");
        imgFill = Util.GetChildControl<Image>(item, Weapon + "/Root/Blood/imgFill");
        BodyTR = Trans.Find(Weapon)!;
        bulletTR = Trans.Find(Weapon + "/BulletPos");
        weaponRB = BodyTR.Get<Body3D>();
        rootAnimaotr = Util.GetChildControl<Animator>(item, Weapon + "/Root");
        jiggle = Util.GetChildControl<SecondaryMotion>(item, Weapon + "/Root");
        for (int i = 1; i <= 3; i++)
            if (Child($"{Weapon}/Break{i}") is { Alive: true } piece) breakList.Add(piece);
        // Without the soft part there are no fake colliders to keep apart from the rest.
        if (jiggle is not { Alive: true } soft) return;
        fakeColliderList = [.. soft.GetAllInChildren<Collider3D>(true)];
        List<Collider3D> solid = [.. BodyTR.GetAll<Collider3D>(), .. breakList.SelectMany(static piece => piece.GetAll<Collider3D>())];
        // Keeps the soft part's colliders from pushing against the cannon's own body and pieces. A
        // collider may be in both lists, so it is compared with itself first.
        foreach (Collider3D fake in fakeColliderList)
            foreach (Collider3D other in solid)
                if (fake != other) fake.Ignore(other);
    }

    /// <summary>
    /// 100 becomes 70; a fraction is cut off.
    /// </summary>
    public override void SetBlood(int blood) => base.SetBlood((int)(blood * 0.7f));
    public override void SetWeapon(EnemyWeaponType weapon) => weaponType = weapon;
    public override void Move() { }
    public override void SetBloodHeigh() { }
    public override bool IsContains(SceneObject part) => part == BodyTR.SceneObject;

    public override void TryPunch()
    {
        if (!PlayerMgr.Instance.IsPlayerMove) return;
        // With no walk to end in an attack, being unable to move is what puts the cannon into the
        // state that the next check requires.
        if (!IsCanMove) State = RoleState.ATK;
        if (State != RoleState.ATK || !IsDue(totalAtkTime)) return;
        if (TargetTR is { Alive: true } target) RotateWeapon(target.Position);
        CreateBullet();
    }

    /// <summary>Turns the barrel, so a shot goes where it still points.</summary>
    public void RotateWeapon(Vector3 place)
    {
        Vector3 way = Sides.Way(BodyTR.Position, place) with { Y = 0 };
        // A target straight above or below leaves no level direction to look along, so the barrel
        // stays as it is.
        if (way == default) return;
        rotateAngle = Angles.Looking(way, Vector3.UnitY);
        Tween.Turn(BodyTR, Angles.Of(rotateAngle), 0.3f);
    }

    public override void CreateBullet()
    {
        // The shot's direction runs from body to muzzle, so it keeps any difference in height
        // between them.
        if (bulletTR is { Alive: true } muzzle)
            Send.SendMsg(SendType.TryCreateBullet, BulletType.Cannon, Sides.Way(BodyTR.Position, muzzle.Position), muzzle, this);
    }

    public override void ColliderEvent(SceneObject struck)
    {
        // Contacts are dropped until isWeaponBreak is set.
        if (isWeaponBreak) base.ColliderEvent(struck);
    }

    public override void DisActive()
    {
        // A turn still under way would go on setting the rotation of a body that the physics is
        // about to move.
        Tween.KillAll(BodyTR);
        if (weaponRB is { Alive: true } body) body.Kind = BodyKind.Dynamic;
        if (rootAnimaotr is { Alive: true } moves) moves.Enabled = false;
        if (jiggle is { Alive: true } soft) soft.Enabled = false;
        // A piece that already has a body keeps it, so a second call adds none.
        foreach (SceneObject piece in breakList) piece.GetOrAdd<Body3D>();
    }

    public override void Death()
    {
        if (State is RoleState.None or RoleState.Idle or RoleState.Die) return;
        // Set first, so that Death runs Fall only once even if called again.
        State = RoleState.Die;
        Fall();
    }

    public override void DeathEffect()
    {
        foreach (SceneObject piece in breakList) ParticleMgr.Instance.CreateParticle(ParticleType.Smoke, piece.Transform.Position);
    }

    public override void ClearData()
    {
        // Init appends to this list; left filled, it would hold six entries instead of three after
        // the next Init.
        breakList.Clear();
        base.ClearData();
    }
}
