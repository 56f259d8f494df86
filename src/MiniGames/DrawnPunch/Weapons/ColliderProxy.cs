/*
 * Keeps a fighter's weapon as a box on a fixed joint, with a list of models below it of which
 * SetWeapon shows one. OnEnabled makes the weapon pass through its holder and puts it back in its
 * first pose; GameBattleStart then lowers the joint's limits so it can tear. Contacts that strike
 * go out through ColliderStay. A torn joint or EnmeyDeath leads to Break, which frees the model
 * and hides this object.
 */
namespace DovrikEnter;

/// <summary>
/// Holds a fighter's weapon at his hand: one of the models below it. Under a hard blow its joint breaks, and the weapon falls.
/// </summary>
public class ColliderProxy : Component, IContactStay, IJointBreak
{
    const float Firm = 999999, Hero = 5000, Enemy = 850, Depth = -5;

    public bool isPlayer;

    [Runtime] public Action<Contact>? ColliderStay;
    [Runtime] public Action? BreakWeapon, BreackAction;
    [Runtime] public Collider3D? boxCollider;
    [Runtime] public FixedJoint3D? fixedJoint;
    [Runtime] public List<ColliderSize> colliderSizeList = [];
    [Runtime] public Quaternion localRotation;
    [Runtime] public Vector3 localPos;
    [Runtime] public bool isCollider, isBreak;
    [Runtime] public ColliderSize? curColliderSize;

    protected override void OnCreated()
    {
        (fixedJoint, boxCollider) = (Get<FixedJoint3D>(), Get<BoxCollider3D>());
        (localRotation, localPos) = (Transform.LocalRotation, Transform.LocalPosition);
        foreach (Transform child in Transform.Children)
            if (child.Get<ColliderSize>() is { Alive: true } model)
            {
                child.SceneObject.Active = false;
                colliderSizeList.Add(model);
            }
    }

    protected override void OnEnabled()
    {
        if (Get<Collider3D>() is { Alive: true } own)
        {
            // A weapon passes through who holds it; joints tear where bodies meet that they hold together.
            if (GetInParents<TolmController>() is { Alive: true } fighter)
                foreach (Collider3D part in fighter.GetAllInChildren<Collider3D>(true))
                    if (part.GetInParents<ColliderProxy>(true) == null)
                    {
                        // Colliders under a ColliderProxy are left out, so what is ignored is the
                        // body, not the weapon's own parts.
                        own.Ignore(part);
                        foreach (ColliderSize model in colliderSizeList)
                            if (model.Get<Collider3D>() is { Alive: true } shape) shape.Ignore(part);
                    }
            // Enemies' weapons also pass through the enemies whose state is neither None nor Die.
            // The hero's weapon skips this, as it has to touch enemies to strike them.
            if (!isPlayer)
                foreach (EnemyItemView enemy in EnemyMgr.Instance.EnemyItemViewList)
                    if (enemy.State is not (RoleState.None or RoleState.Die))
                        foreach (Collider3D part in enemy.colliderList)
                            if (part.Alive && part != own) own.Ignore(part);
        }
        (Transform.LocalPosition, Transform.LocalRotation) = (localPos, localRotation);
        Send.RegisterMsg(SendType.GameBattleStart, OnGameBattleStart);
    }

    protected override void OnDisabled()
    {
        // The limits go back up to 999999, so the weapon holds firm when it is used again, until
        // the next GameBattleStart lowers them to 5000 or 850.
        SetJoint(Firm, false);
        Send.UnregisterMsg(SendType.GameBattleStart, OnGameBattleStart);
    }

    void SetJoint(float force, bool collide)
    {
        if (fixedJoint is { Alive: true } joint) (joint.BreakForce, joint.BreakTorque, joint.Collide) = (force, force, collide);
    }

    /// <summary>From now on it can break off.</summary>
    public void OnGameBattleStart(object[] _objs) => SetJoint(isPlayer ? Hero : Enemy, true);

    public void SetWeapon(EnemyWeaponType type)
    {
        foreach (ColliderSize model in colliderSizeList)
            if (model.EnemyWeaponType == type) curColliderSize = model;
            else model.SceneObject.Active = false;
        if (curColliderSize is not { Alive: true } chosen) return;
        isCollider = chosen.isCanReach;
        chosen.SceneObject.Active = true;
        if (boxCollider is BoxCollider3D { Alive: true } box) (box.Offset, box.Size) = (chosen.centerPos, chosen.sizePos);
        // With a size, the proxy's box stands in for the model's collider, so that is off; a model
        // without one strikes with its own.
        if (chosen.Get<BoxCollider3D>() is { Alive: true } own) own.Enabled = chosen.sizePos == default;
    }

    public List<Transform> GetCurWeaponTR() => curColliderSize is { Alive: true } weapon ? weapon.GetBulletPos() : [];

    public void OnContactStay(Contact contact)
    {
        if (isCollider && BattleMgr.Instance.state != BattleState.Wait && contact.Other is { Alive: true } other
            && other.SceneObject.Tag == Sides.Tag) ColliderStay?.Invoke(contact);
    }

    protected override void OnUpdate()
    {
        if (Transform.Position.Y <= Depth) SceneObject.Active = false;
    }

    public void OnJointBreak(FixedJoint3D joint)
    {
        BreakWeapon?.Invoke();
        if (curColliderSize is { Alive: true }) Break();
    }

    public void Break()
    {
        // A torn joint and a death can both come here; the second call must not free the weapon
        // again.
        if (isBreak) return;
        isBreak = true;
        if (boxCollider is { Alive: true } box) box.Enabled = false;
        if (curColliderSize is { Alive: true } weapon)
        {
            // The model must leave this object before it is hidden below, or it would be hidden
            // with it.
            weapon.Transform.SetParent(EnemyMgr.Instance.WeaponRoot);
            weapon.Transform.LocalScale = Vector3.One;
            weapon.SceneObject.GetOrAdd<Body3D>();
            if (weapon.Get<BoxCollider3D>() is { Alive: true } own) own.Enabled = true;
            // A model that isn't active in the scene gets no countdown, so its isBreak isn't set
            // here and TriggerWeapon passes it by.
            if (weapon.SceneObject.ActiveInHierarchy) weapon.SetBreak();
        }
        BreackAction?.Invoke();
        SceneObject.Active = false;
    }

    /// <summary>Who held it has died.</summary>
    public void EnmeyDeath()
    {
        Break();
        // Break returns early if the weapon is already off, but the joint goes in either case.
        Destroy(fixedJoint);
    }
}
