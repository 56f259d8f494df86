/*
 * Carries the life of a shot for its subclasses. Load puts it at the muzzle and marks it as in
 * use, the subclass then moves it, and OnUpdate counts its time until ClearData puts it to rest
 * for the next Load. Contacts come in through ColliderCheck and reach Hit only while the shot is
 * in use and isHit is false; the subclasses set isHit when they strike.
 */
namespace DovrikEnter;

/// <summary>Something that was shot: it flies and bounces by itself, and is used again when its time is over.</summary>
public abstract class BulletView
{
    public SceneObject ItemGO { get; }
    public Transform Trans { get; }
    public ItemState State { get; protected set; }
    public BulletType Type { get; }
    public Body3D rb;
    public Collider3D collider;
    public TrailRenderer? trailRenderer;
    public float curTime, moveTime = 2, speed = 20;
    public Vector3 dir;
    public bool isHit;

    protected BulletView(SceneObject item, BulletType type)
    {
        (ItemGO, Trans, Type) = (item, item.Transform, type);
        (rb, collider) = (item.Get<Body3D>()!, item.Get<Collider3D>()!);
        trailRenderer = Util.GetChildControl<TrailRenderer>(item, "Trail");
        // Subscribed once per object here, not in Load, so reuse doesn't make one contact count
        // twice.
        item.GetOrAdd<ColliderCheck>().colliderEvent += OnColliderEnter;
    }

    /// <summary>Ready to be shot where a muzzle is.</summary>
    protected void Load(Transform muzzle)
    {
        (isHit, curTime) = (false, 0);
        (Trans.Position, Trans.Rotation) = (muzzle.Position, muzzle.Rotation);
        dir = Trans.Forward;
        State = ItemState.Use;
        rb.Kind = BodyKind.Dynamic;
        ItemGO.Active = true;
        rb.Velocity = rb.AngularVelocity = default;
        // Cleared after the move, or the trail would draw a streak from where the last flight
        // ended.
        if (trailRenderer is { Alive: true } trail) trail.Clear();
    }

    public void OnUpdate()
    {
        if (curTime >= moveTime) ClearData();
        else curTime += Clock.Delta;
    }

    public virtual void ClearData()
    {
        curTime = 0;
        State = ItemState.None;
        if (!ItemGO.Alive) return;
        // A crossbow shot may still be on its tween, which would go on moving it at rest.
        Tween.KillAll(Trans);
        rb.Kind = BodyKind.Kinematic;
        ItemGO.Active = false;
    }

    void OnColliderEnter(Contact contact)
    {
        if (!isHit && State == ItemState.Use && contact.Other is { Alive: true } other) Hit(other);
    }

    /// <summary>It touches something, and has struck nobody yet.</summary>
    protected abstract void Hit(Collider other);

    protected static bool IsPart(Collider other) => other.SceneObject.Tag == Sides.Tag;
}
