namespace Kestrin;

/// <summary>What killed a soldier.</summary>
public enum emDieType { None, eFight, eBlock }

/// <summary>
/// One of the player's army. It falls through what is dug, and runs at the leading enemy as soon as it is further down than him or
/// sees him fighting; if it can't get to him, it tries others. It and an enemy that it touches die together.
/// </summary>
public class GrassSodier : GrassCharacter, IContactBegin, ITriggerBegin
{
    const float StickPush = 50000, StrongStickPush = 500000, StrongPushReach = 100;
    const float Patience = 0.7f, Progress = 25; // seconds in which it wants to get on by so much

    [Runtime] public bool isInit, isDie;
    [Runtime] public emDieType dieType;
    /// <summary>Each of them acts once on a soldier.</summary>
    [Runtime] public List<SceneObject> triggered = [];

    GrassEnemy? other; // whom it runs at when the leading enemy is out of reach
    Vector3 mark; // where it last got on
    float since; // seconds
    int tried;

    public GrassSodier() => chaseSpeed = 1000;

    protected override void OnCreated()
    {
        base.OnCreated();
        rigid.Kind = BodyKind.Dynamic;
        isInit = true;
    }

    protected override void OnUpdate() => Sort();

    protected override void OnFixedUpdate()
    {
        if (!isInit || isDie || Controller is not { IsGameOver: false }) return;
        Chase();
        ShowMovement();
    }

    void Chase()
    {
        if (Controller!.FristEnemy is not { Alive: true } enemy)
        {
            Stand();
            return;
        }
        if (other is not { Alive: true, IsDie: false }) other = null;
        Vector3 target = other == null ? enemy.Transform.Position : other.Transform.Position;
        if (other == null && target.Y >= Transform.Position.Y && !(enemy.isFighting && Sees(target)))
        {
            rigid.Kind = BodyKind.Dynamic;
            since = 0;
            return;
        }
        RunTowards(target);
        GetOn();
    }

    /// <summary>Who runs and stays where he is turns to another enemy, the nearest one first.</summary>
    void GetOn()
    {
        Vector3 here = Transform.Position;
        since += Clock.FixedStep;
        if (Vector3.Distance(here, mark) > Progress) (mark, since) = (here, 0);
        if (since < Patience) return;
        since = 0;
        other = Controller!.EnemyNear(here, tried++);
    }

    /// <summary>The level is over, and he lives.</summary>
    public void Cheer()
    {
        rigid.Kind = BodyKind.Dynamic; // who is in the air comes down
        rigid.Velocity = new(0, rigid.Velocity.Y);
        animator!.SetBool("IsCheer", true);
        animator.Speed = RandomSource.Shared.Range(0.8f, 1.25f); // not all as one man
    }

    // ---- what it meets ----

    public void OnContactBegin(Contact contact)
    {
        SceneObject other = contact.Other.BodyObject;
        if (isDie || WembricHelp.GetZelmEntityType(other) != ZelmEntityType.EnemyDogface) return;
        if (other.Get<GrassEnemy>() is not { Alive: true, IsDie: false } enemy) return;
        enemy.Die();
        Die(emDieType.eFight);
    }

    public void OnTriggerBegin(Collider other)
    {
        SceneObject trigger = other.SceneObject;
        if (isDie || triggered.Contains(trigger)) return;
        triggered.Add(trigger);
        switch (WembricHelp.GetZelmEntityType(trigger))
        {
            case ZelmEntityType.ChangeNumMUL when trigger.Get<WembricChangeNum>() is { Alive: true } gate:
                Controller!.CloneSodier(trigger, gate.num - 1, Transform.Position);
                ZelmAudioManager.GetSingleton().PlayZelmAdd();
                gate.DoTrigger();
                break;
            case ZelmEntityType.ChangeNumSUB when trigger.Get<WembricChangeNum>() is { Alive: true, num: > 0 } gate:
                Die(emDieType.eBlock);
                gate.DoTrigger();
                break;
            case ZelmEntityType.BlockNumSUB:
                Die(emDieType.eBlock);
                break;
            case ZelmEntityType.NeutralSodier:
                // Whom they reach through the earth gets out on their side.
                Vector3 place = trigger.Transform.Position;
                Controller!.CloneSodier(trigger, 1, Controller.IsInGround(place) ? Transform.Position : place);
                ZelmAudioManager.GetSingleton().PlayZelmAdd();
                DestroyNow(trigger); // others may touch it in the same step
                break;
            case ZelmEntityType.RotateStick:
                Push(trigger.Transform.Position);
                break;
        }
    }

    /// <summary>A turning stick throws it to the side, most of all in the middle of the level.</summary>
    void Push(Vector3 stick)
    {
        Vector3 here = Transform.Position;
        float force = MathF.Abs(here.X) < StrongPushReach ? StrongStickPush : StickPush;
        if (here.Y > stick.Y != here.X <= 0) force = -force;
        rigid.AddForce((Transform.Right * force).AsVector2());
    }

    public void Die(emDieType cause)
    {
        if (isDie) return;
        (isDie, dieType) = (true, cause);
        bool fighting = cause == emDieType.eFight;
        Fall(fighting);
        if (fighting) ZelmAudioManager.GetSingleton().PlayZelmFight();
        Controller!.RecreaceSodier(this);
        if (!fighting) ZelmAudioManager.GetSingleton().PlayZelmDie();
    }
}
