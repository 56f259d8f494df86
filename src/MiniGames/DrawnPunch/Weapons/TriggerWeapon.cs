/*
 * Reports through TriggerEnter the weapons on the ground that enter its zone, once their
 * ColliderSize says they can be taken up.
 */
namespace DovrikEnter;

/// <summary>Notices weapons that lie about near a fighter.</summary>
public class TriggerWeapon : Component, ITriggerBegin
{
    public Transform? rootTR;

    [Runtime] public Collider3D? triggerCollider;

    public event Action<SceneObject>? TriggerEnter;

    protected override void OnCreated()
    {
        triggerCollider = Get<Collider3D>();
        if (rootTR is not { Alive: true } fighter)
        {
            Log.Error("Root TR is null!");
            return;
        }
        if (triggerCollider is not { Alive: true } zone) return;
        // Without this the fighter's own colliders would enter the zone too; the zone itself is
        // left out of the list.
        foreach (Collider3D part in fighter.GetAllInChildren<Collider3D>(true))
            if (part != zone) zone.Ignore(part);
    }

    public void OnTriggerBegin(Collider other)
    {
        if (other is { Alive: true } found && found.SceneObject.Get<ColliderSize>() is { isBreak: true })
            TriggerEnter?.Invoke(found.SceneObject);
    }
}
