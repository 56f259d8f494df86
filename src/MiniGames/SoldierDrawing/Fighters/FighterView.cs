namespace TraxenEnter;

/// <summary>Soldiers and enemies walk straight to a target, strike once a second, and go limp when they fall.</summary>
public abstract class FighterView : IFighter
{
    protected const float STRIKE_TIME = 1, ROTATE_SPEED = 0.1f; // the share of a turn in a sixtieth of a second
    const float PUSH = 5000;

    protected readonly TriggerProxy triggerProxy;
    protected readonly Animator anim;
    protected Body3D? rb;
    protected SceneObject? targetGO;
    protected bool isAttack;

    public SceneObject ItemGO { get; }

    /// <summary>Taken out, and soon gone.</summary>
    public bool IsDown { get; set; }

    protected static bool IsVariant => TraxenEnter.Instance.gameData == 112;

    protected FighterView(SceneObject itemGO, string tag)
    {
        ItemGO = itemGO;
        itemGO.Tag = tag;
        anim = itemGO.Get<Animator>()!;
        triggerProxy = itemGO.GetOrAdd<TriggerProxy>();
        rb = itemGO.GetOrAdd<Body3D>();
        (rb.FreezePosition, rb.FreezeRotation, rb.GravityScale, rb.Kind) = (Axes.Y, Axes.All, 0, BodyKind.Dynamic);
        Collider[] colliders = itemGO.GetAll<Collider>();
        (colliders[0].Trigger, colliders[1].Trigger) = (true, false);
        SetDoll(false, null);
    }

    public abstract void m_Update();

    /// <summary>What a killed one does at once.</summary>
    protected abstract void Die();

    /// <summary>The figure's mesh, which wears the colour of its side.</summary>
    public void Dress(Material? material)
    {
        if (Util.GetChildControl<SkinnedMeshRenderer>(ItemGO, IsVariant ? "EnemyBodyMesh" : "body03") is { Alive: true } skin)
            skin.SharedMaterial = material;
    }

    /// <summary>The level is over: he stays where he is.</summary>
    public void Rest()
    {
        anim.SetBool("Move", false);
        anim.SetBool("Attack", false);
        if (rb is { Alive: true } body) body.Kind = BodyKind.Kinematic;
    }

    protected static bool IsThere(SceneObject? target) => target is { Alive: true, ActiveInHierarchy: true };

    /// <summary>Whether someone still stands who can be struck.</summary>
    protected static bool Stands(SceneObject? target) =>
        target is { Alive: true, ActiveInHierarchy: true } other && other.Tag != "Dead" && other.Get<Body3D>() is { Alive: true };

    /// <summary>They move by their places; what pushes them doesn't last.</summary>
    protected void Halt()
    {
        if (rb is { Alive: true } body && body.Velocity != Vector3.Zero) body.Velocity = default;
    }

    protected void Face(SceneObject target) => TransformHelper.LookAtTarget(target.Transform.Position, ItemGO.Transform,
        1 - MathF.Pow(1 - ROTATE_SPEED, 60 * Clock.Delta));

    protected void Walk(SceneObject target, float speed)
    {
        Face(target);
        Transform own = ItemGO.Transform;
        own.Position = Nearer(own.Position, target.Transform.Position, speed * Clock.Delta);
    }

    /// <summary>On the way to a goal, but not beyond it.</summary>
    public static Vector3 Nearer(Vector3 from, Vector3 to, float step)
    {
        float way = Vector3.Distance(from, to);
        return way <= step ? to : from + (to - from) * (step / way);
    }

    /// <summary>The nearest of a list; of two at the same distance the first.</summary>
    protected SceneObject? Nearest<T>(List<T> others) where T : FighterView
    {
        Vector3 own = ItemGO.Transform.Position;
        SceneObject? nearest = null;
        float least = float.MaxValue;
        foreach (T other in others)
        {
            float way = Vector3.DistanceSquared(own, other.ItemGO.Transform.Position);
            if (way >= least) continue;
            (nearest, least) = (other.ItemGO, way);
        }
        return nearest;
    }

    /// <summary>Lets the figure fall by the laws of physics, away from who struck it, or stands it up again.</summary>
    public void SetDoll(bool active, SceneObject? attacker)
    {
        SetDoll(ItemGO, active);
// nobody stumbles over those who lie there
        ItemGO.Layer = Math.Max(World.Current.Drawing.Layers.Number(active ? "Fallen" : "Fighters"), 0);
        if (attacker is not { Alive: true } winner) return;
        Die();
        EngineObject.Destroy(rb);
        foreach (Collider collider in ItemGO.GetAll<Collider>()) collider.Trigger = true;
        if (!winner.ActiveInHierarchy) return;
        string neck = IsVariant ? "Bip001_Neck" : "Bip001 Neck";
        if (TransformHelper.FindChildByRecursion(ItemGO.Transform, neck) is not { Alive: true } bone) return;
        Vector3 away = ItemGO.Transform.Position + Vector3.UnitY - winner.Transform.Position;
        bone.Get<Body3D>()!.AddForce(away * PUSH);
    }

    internal static void SetDoll(SceneObject figure, bool active)
    {
        figure.Get<Animator>()!.Enabled = !active;
        foreach (DrivenJoint3D joint in figure.GetAllInChildren<DrivenJoint3D>(true))
        {
            joint.Collide = active;
            joint.Get<Collider>()!.Enabled = active;
            Body3D body = joint.Get<Body3D>()!;
            body.Kind = active ? BodyKind.Dynamic : BodyKind.Kinematic;
            body.Velocity = default;
        }
    }
}
