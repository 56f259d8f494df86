namespace DovrikEnter;

/// <summary>A weapon as it is seen, in a hand or on the ground.</summary>
public class ColliderSize : Component
{
    /// <summary>The box that strikes while it is held; without a size it is its own collider.</summary>
    public Vector3 centerPos, sizePos;
    public EnemyWeaponType EnemyWeaponType;
    /// <summary>It strikes what it touches.</summary>
    public bool isCanReach;
    /// <summary>It hangs on the joint of its holder.</summary>
    public bool isConnect = true;
    public float turnSpeed = 6;

    /// <summary>It has lain on the ground for a moment, and can be taken up.</summary>
    [Runtime] public bool isBreak;
    [Runtime] public Quaternion rotateAngle;

    protected override void OnCreated()
    {
        rotateAngle = Transform.Rotation;
        if (!isConnect && Transform.Parent is { Alive: true } holder) Destroy(holder.Get<FixedJoint3D>());
    }

    /// <summary>Where its shots leave it.</summary>
    public List<Transform> GetBulletPos()
    {
        List<Transform> muzzles = [];
        foreach (Transform child in Transform.Children)
            if (child.Name.Contains("BulletPos")) muzzles.Add(child);
        return muzzles;
    }

    public void SetBreak() => StartRoutine(CoDelayBreak());

    IEnumerator CoDelayBreak()
    {
        yield return Wait.Seconds(0.75f);
        isBreak = true;
    }

    public void Rotate(Vector3 target)
    {
        Vector3 way = Sides.Way(Transform.Position, target) with { Y = 0 };
        if (way == default) return;
        rotateAngle = Angles.Looking(way, Vector3.UnitY);
        Tween.Turn(Transform, Angles.Of(rotateAngle), 0.5f);
    }
}
