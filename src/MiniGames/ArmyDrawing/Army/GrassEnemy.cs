/*
 * Once Fight is called, each fixed step runs at the controller's leading soldier, drops if an
 * obstacle hides him, or stands still if there is none; the picture then follows the body's
 * velocity. Die ends this and reports the death to the controller, through a living group if there
 * is one.
 */
namespace Kestrin;

/// <summary>Waits with its group until a soldier comes near, then runs at the leading soldier.</summary>
public class GrassEnemy : GrassCharacter
{
    const float Weight = 100; // a soldier's

    /// <summary>The parent's if none is given.</summary>
    public GrassEnemyGroup? group;
    [Runtime] public bool IsDie, isFighting;

    public GrassEnemy() => chaseSpeed = 500;

    public GrassEnemyGroup? BelongGroup
    {
        get
        {
            if (group == null && Transform.Parent is { Alive: true } parent) group = parent.SceneObject.Get<GrassEnemyGroup>();
            return group;
        }
        set => group = value;
    }

    public void Fight() => isFighting = true;

    protected override void OnUpdate() => Sort();

    protected override void OnFixedUpdate()
    {
        // The fall has already chosen the attack picture; ShowMovement would replace it with idle
        // or walk during the fade.
        if (IsDie) return;
        if (isFighting) Chase();
        ShowMovement();
    }

    void Chase()
    {
        if (Controller is not { Alive: true, FristSodier: { Alive: true } soldier })
        {
            Stand();
            return;
        }
        Vector3 target = soldier.Transform.Position;
        if (Sees(target))
        {
            rigid.GravityScale = 0;
            RunTowards(target);
            return;
        }
        rigid.Kind = BodyKind.Dynamic; // and comes down, wherever it was
        rigid.GravityScale = Weight;
        // Sideways speed goes, falling speed stays: (300, -40) becomes (0, -40), which still shows
        // as walking.
        rigid.Velocity = new(0, rigid.Velocity.Y);
    }

    public void Die()
    {
        if (IsDie) return;
        // Set before anything else, so a second soldier's touch can't report the same death twice.
        IsDie = true;
        Fall(fighting: true);
        if (BelongGroup is { Alive: true } own) own.OnEnemyDie(this);
        else Controller!.RecreaceEnemy(this);
    }
}
