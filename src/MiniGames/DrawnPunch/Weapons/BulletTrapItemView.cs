/*
 * Launches a trap's shot along the barrel with a fixed push, and reports the fighter part it
 * strikes as PlayerTrapATK.
 */
namespace DovrikEnter;

/// <summary>Shot by a trap, at enemies only.</summary>
public class BulletTrapItemView : BulletView
{
    const float Force = 1200;

    public int Damage;

    /// <summary>
    /// The base constructor and its initializers have run by now, so 0.65 replaces the default 2.
    /// </summary>
    public BulletTrapItemView(SceneObject item, BulletType type) : base(item, type) => moveTime = 0.65f;

    public void SetData(Transform barrel, int damage)
    {
        Load(barrel);
        Damage = damage;
        rb.AddForce(dir * Force);
    }

    protected override void Hit(Collider other)
    {
        if (!IsPart(other)) return;
        isHit = true;
        Send.SendMsg(SendType.PlayerTrapATK, other.BodyObject, Trans.Position + dir * 10, Damage, 6.5f); // he flies on with it
    }
}
