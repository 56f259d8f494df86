/*
 * Gives the hero his dashes, shots, weapons, bonuses and skills. AddListen, called from Init,
 * collects what the rest works with. A dash runs as the routine CoMove and a shot as CoDown, and a
 * new dash replaces the running one. A skill hides the jointed body and lets animProxy play
 * instead; the copy calls the strike and at the end ClearSkill, which brings the body back. Dashes
 * and skills put State to DrawMove and end by setting it to Move. ClearHero stops the routines and
 * lets go of the copy.
 */
namespace DovrikEnter;

// What only the hero does: he flies where the player draws, takes up weapons, and wins by what he took into the ring.
public partial class PlayerItemView
{
    readonly object waitTime = Wait.Seconds(0.35f), waitDown = Wait.Seconds(0.5f);

    public BonusType curBonusType;
    public bool isBonusBox;
    public float BoxSize = 1, RightSize = 1, GetWeaponSize = 1;
    public List<EnemyWeaponType> weaponTypesList = [];
    public List<SceneObject> boxsList = [];
    public SkillProxy? skillProxy;
    public PlayerAnimProxy? animProxy;
    public SceneObject? weaponGO;
    public Transform? animTR;
    public SkinnedMeshRenderer? SR;
    public Material? matChar, matStrong;
    public Routine? CoMove, CoDown;

    public virtual void AddListen()
    {
        TolmController fighter = controller!;
        animTR = Trans.Find("Root/Bip001/Tolm_Root/AnimRoot");
        (weaponProxy, skillProxy) = (ItemGO.Get<WeaponProxy>(), ItemGO.Get<SkillProxy>());
        SR = Util.GetChildControl<SkinnedMeshRenderer>(ItemGO, "Root/body01");
        (matChar, matStrong) = (LocalAssetMgr.Instance.Load_Material("char"), LocalAssetMgr.Instance.Load_Material("charStrong"));
        // A copy that still lives is used again; ClearHero hides it but does not destroy it.
        if (animProxy is not { Alive: true } && ObjectPool.Instance.Get("Role", "PlayerAnim", false) is { Alive: true } made)
            animProxy = made.Get<PlayerAnimProxy>();
        weaponTypesList.Clear();
        foreach (EnemyWeaponType weapon in Enum.GetValues<EnemyWeaponType>())
            if (weapon is not (EnemyWeaponType.None or EnemyWeaponType.DoubleAxe)) weaponTypesList.Add(weapon);
        if (animProxy is { Alive: true } copy)
        {
            copy.animTR = animTR;
            if (skillProxy is { Alive: true } skills) skills.skillList = copy.skillList;
            copy.TriggerStay += OnSkillTrigger;
            copy.ClearData();
        }
        if (weaponProxy is { Alive: true } weapons) weaponGO = weapons.weaponGO;
        Listen(fighter);
        boxsList.Clear();
        // Left before right: SetBoxSizeRight takes the second entry for the right glove.
        foreach ((Body3D hand, string glove) in new[] { (fighter.LeftHand, "Bip001 L Hand/boxing"), (fighter.RightHand, "Bip001 R Hand/boxing") })
            if (hand.Transform.Find(glove) is { Alive: true } found) boxsList.Add(found.SceneObject);
        if (Util.GetChildControl<TriggerWeapon>(ItemGO, "Root/Bip001/Tolm_Root/Bip001 Pelvis/Tolm_Body/WeaponPick") is { Alive: true } pick)
            pick.TriggerEnter += OnWeaponPick;
        if (skillProxy is { Alive: true, EffectStrong: { Alive: true } glow }) glow.Active = false;
    }

    protected virtual void SetLook()
    {
        (isBonusBox, Damage) = (false, 10);
        SetBoxSize(1);
        if (SR is { Alive: true } skin) skin.SharedMaterial = matChar;
    }

    void ClearHero()
    {
        if (animProxy is { Alive: true } copy)
        {
            // The copy outlives him, and a handler left on it would count each blow twice after
            // the next AddListen.
            copy.TriggerStay -= OnSkillTrigger;
            copy.ClearData();
        }
        CoMove?.Stop();
        CoDown?.Stop();
        (CoMove, CoDown, curBonusType, colliderProxy, weaponGO) = (null, null, BonusType.None, null, null);
        boxsList.Clear();
    }

    public void Clear() => boxsList.Clear();

    // ---- dashes ----

    bool CanDash => State is RoleState.Move or RoleState.DrawMove or RoleState.ATK && controller is { Alive: true };

    /// <summary>Throws his fist along a direction of the drawing board, and him behind it.</summary>
    public void MoveToTarget(Vector2 d) => Dash(Once(d));

    /// <summary>The same for longer.</summary>
    public void MoveContinus(Vector2 d) => Dash(On(d));

    void Dash(IEnumerator steps)
    {
        if (!CanDash) return;
        // The replaced routine does not reach its PutDown; the new one lowers the arm for both.
        CoMove?.Stop();
        CoMove = CoDelegator.Coroutine(steps);
    }

    /// <summary>
    /// In all a quarter of a second: 0.1 until the message, 0.15 more until the arm comes down.
    /// </summary>
    IEnumerator Once(Vector2 d)
    {
        BoxForce(d);
        yield return Steps(0.1f);
        Send.SendMsg(SendType.PlayerMoveComplete); // a longer push may take this one's place
        yield return Steps(0.15f);
        PutDown();
    }

    /// <summary>
    /// Three pushes 0.05 apart and then 0.25 of flight, about 0.4 seconds in all, without
    /// PlayerMoveComplete.
    /// </summary>
    IEnumerator On(Vector2 d)
    {
        for (int i = 0; i < 3; i++)
        {
            BoxForce(d);
            yield return Steps(0.05f);
        }
        yield return Steps(0.25f);
        PutDown();
    }

    /// <summary>Waits in the measure of the physics: pictures may come slowly.</summary>
    static IEnumerator Steps(float seconds)
    {
        // Rounds up to whole steps: at a step of 0.02, a wait of 0.05 takes three of them, 0.06.
        for (float time = 0; time < seconds; time += Clock.FixedStep) yield return Wait.PhysicsStep;
    }

    public void BoxForce(Vector2 d)
    {
        // Asked again for each push, for he may have died since the dash began. ATK is allowed,
        // since OnFixedUpdate can set it in the middle of a dash when an enemy is near.
        if (!CanDash) return;
        if (skillProxy is { Alive: true } trails) trails.ShowBoxEffect();
        State = RoleState.DrawMove;
        controller!.PunchNotDown(PunchType.Right, isPlayer: true);
        // The board's Y becomes the world's Z, so (0, 1) gives the fist a velocity of 100 along Z.
        // It is set, not added, so repeated pushes don't build up.
        controller.RightHand.Velocity = new(d.X * 100, 0, d.Y * 100);
        controller.Rotate(new(d.X, 0, d.Y));
    }

    public void PutDown()
    {
        if (controller is { Alive: true } fighter) fighter.PunchDown(PunchType.Right);
        if (skillProxy is { Alive: true } trails)
        {
            trails.HideBoxEffect();
            trails.HideSkill();
        }
        // Lets TryPunch work again; the dead keep Die, as the State setter refuses this.
        State = RoleState.Move;
        CoMove = null;
    }

    // ---- shots ----

    void RangeATK()
    {
        // With totalAtkTime 0.5 he shoots every 1.25 seconds, which leaves room for the 0.85 that
        // Shoot takes. ATK is not asked for, so he shoots with nobody in reach as well.
        if (!IsDue(totalAtkTime * 2.5f) || !IsRangeATK()) return;
        PutWeaponNotDown();
        CoDown = CoDelegator.Coroutine(Shoot());
    }

    IEnumerator Shoot()
    {
        if (TargetTR is { Alive: true } target && controller is { Alive: true } fighter)
            fighter.Rotate(Sides.Way(BodyTR.Position, target.Position));
        // The arm needs time to rise, because CreateBullet takes the direction from hips to muzzle
        // at that moment.
        yield return waitTime;
        CreateBullet();
        yield return waitDown;
        PutWeaponDown();
        CoDown = null;
    }

    public virtual void CreateBullet()
    {
        if (colliderProxy is not { Alive: true } held) return;
        foreach (Transform muzzle in held.GetCurWeaponTR())
            Send.SendMsg(SendType.TryCreatePlayerBullet, GetBulletType(), Sides.Way(BodyTR.Position, muzzle.Position), muzzle, this);
    }

    public virtual void PutWeaponNotDown()
    {
        if (controller is { Alive: true } fighter) fighter.PunchNotDown(PunchType.Right, isPlayer: false);
    }

    public virtual void PutWeaponDown()
    {
        if (controller is { Alive: true } fighter) fighter.PunchDown(PunchType.Right);
    }

    // ---- weapons and gloves ----

    void OnWeaponPick(SceneObject found)
    {
        if (State is RoleState.None or RoleState.Die || found.Get<ColliderSize>() is not { isBreak: true } weapon) return;
        // A full hand takes nothing: the touch breaks the weapon he holds, and the found one stays
        // where it is.
        if (colliderProxy is { Alive: true } held)
        {
            held.Break();
            return;
        }
        SetWeapon(weapon.EnemyWeaponType);
        found.Active = false;
    }

    public virtual void SetWeapon(EnemyWeaponType type)
    {
        if (weaponGO is not { Alive: true } template) return;
        SetBoxSizeRight(GetWeaponSize);
        // weaponGO is a pattern that stays as it is; copies are made beside it, so he can be armed
        // again after a break.
        SceneObject made = EngineObject.Copy(template, template.Transform.Parent);
        made.Active = true;
        weaponType = type;
        if (made.Get<ColliderProxy>() is not { Alive: true } held) return;
        colliderProxy = held;
        held.BreackAction += OnBreakAction;
        held.ColliderStay += OnColliderStayEvent;
        held.SetWeapon(type);
        // In a battle already running, the new weapon gets its start call here.
        if (BattleMgr.Instance.state == BattleState.Game) held.OnGameBattleStart([]);
    }

    void OnBreakAction()
    {
        // A shot under way must not go off without a weapon. Its routine no longer lowers the arm,
        // so that is done below.
        CoDown?.Stop();
        (CoDown, colliderProxy, weaponType) = (null, null, EnemyWeaponType.None);
        SetBoxSizeRight(isBonusBox ? 2 : 1);
        PutWeaponDown();
    }

    public void SetBoxSize(float size)
    {
        BoxSize = size;
        foreach (SceneObject glove in boxsList)
            if (glove) glove.Transform.LocalScale = new(size);
    }

    public void SetBoxSizeRight(float size)
    {
        // Leaves BoxSize alone, so the size of the copy's gloves in Play doesn't change with a
        // weapon.
        if (boxsList.Count != 2) Log.Error("Box List Count is Error!");
        else if (boxsList[1].Alive) boxsList[1].Transform.LocalScale = new(size);
    }

    public void SetMat()
    {
        if (SR is { Alive: true } skin) skin.SharedMaterial = matStrong;
    }

    public void SetBonusEffect(BonusType type)
    {
        if (State == RoleState.None) return;
        // BeAtk reads this, so Invulnerability protects him for as long as the field keeps that
        // value.
        curBonusType = type;
        switch (type)
        {
            case BonusType.Invulnerability:
                if (skillProxy is { Alive: true, EffectStrong: { Alive: true } glow }) glow.Active = true;
                SetMat();
                break;
            case BonusType.RandomWeapon:
                SetWeapon(weaponTypesList[ToolMgr.Instance.Range(0, weaponTypesList.Count)]);
                break;
            case BonusType.IncreasingGloves:
                (isBonusBox, Damage) = (true, 20);
                SetBoxSize(2);
                break;
        }
    }

    // ---- skills ----

    public void UseSkill(DrawType type)
    {
        switch (type)
        {
            case DrawType.Circle: SkillCirecle(); break;
            case DrawType.Triangle: SkillTriangle(); break;
            case DrawType.TriangleDown: SkillTriangleDown(); break;
        }
    }

    /// <summary>
    /// Handed over as an action, the strike reads the hips when the animation reports ATK, not when
    /// the skill begins.
    /// </summary>
    public void SkillCirecle() => Play("Skill3", () => Strike(0, ParticleType.Fx_skill_3, BodyTR.Position));
    public void SkillTriangle() => Play("Skill1", () => Strike(0, ParticleType.Fx_skill_1, BodyTR.Position));

    public void SkillTriangleDown() => Play("Skill2", () =>
    {
        if (animProxy is not { Alive: true, rootRT: { Alive: true } root }) return;
        if (Strike(2, ParticleType.Fx_skill_2, root.Position + root.Forward * 1.7f) is { Alive: true } effect)
            effect.Transform.Rotation = root.Rotation;
    });

    SceneObject? Strike(int zone, ParticleType effect, Vector3 place)
    {
        if (skillProxy is { Alive: true } skills) skills.ShowSkill(zone);
        return ParticleMgr.Instance.CreateParticle(effect, place);
    }

    void Play(string skill, Action strike)
    {
        if (!CanDash || animProxy is not { Alive: true } copy) return;
        SetSkill();
        // The present material and glove size go along, so the copy looks like him with his
        // bonuses.
        copy.SetData(BoxSize, SR is { Alive: true } skin ? skin.SharedMaterial : null, skill, strike, ClearSkill);
    }

    /// <summary>Hides the fighter of joints: his animated copy fights for him.</summary>
    public void SetSkill()
    {
        State = RoleState.DrawMove;
        PutSkinOn(Sides.Hidden);
    }

    void PutSkinOn(string layer)
    {
        // A negative number is taken as layer 0.
        int number = Math.Max(0, World.Current.Drawing.Layers.Number(layer));
        if (skillProxy is { Alive: true } skills)
            foreach (SceneObject part in skills.skinList) part.Layer = number;
        if (colliderProxy is { Alive: true } held) held.SceneObject.PutOn(layer);
    }

    /// <summary>
    /// Given to the copy as the end of a skill; it runs before SkillComplete is sent, so listeners
    /// find his own body shown again.
    /// </summary>
    public void ClearSkill()
    {
        PutSkinOn(Sides.Neutral);
        if (animProxy is { Alive: true } copy) copy.ClearData();
        if (skillProxy is { Alive: true } skills)
        {
            skills.HideBoxEffect();
            skills.HideSkill();
        }
        Stop();
        State = RoleState.Move;
        CoMove = null;
    }

    void OnSkillTrigger(SceneObject struck)
    {
        if (struck.Get<Body3D>() is not { Alive: true } body || struck.IsOn(PLAYER_LAYER) || animProxy is not { Alive: true } copy) return;
        body.AddImpulse(Sides.Way(copy.Transform.Position, body.Transform.Position) * (defaultForce * 1.25f));
        // Rounding a half goes to the even number: Damage 10 gives 12.5 and so 12, the bonus's 20
        // gives 25.
        Send.SendMsg(SendType.PlayerATK, struck, (int)MathF.Round(Damage * 1.25f));
    }
}
