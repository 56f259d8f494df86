namespace DovrikEnter;

/// <summary>An enemy stands here when a level begins.</summary>
public class EnemyCreate : Component
{
    public EnemyWeaponType EnemyWeaponType;
    /// <summary>He fights from near only, or shoots from wherever he stands.</summary>
    public bool IsCanMove = true;

    public EnemyWeaponType GetEnemyType() => EnemyWeaponType;
}
