using System.Collections;

namespace Kestrin;

public enum EnumCharacterState { eIdle, eWalk, eAttack, eDie }

/// <summary>
/// What soldiers and enemies share: a body that runs straight at somebody, a picture that shows what it does, and a death.
/// </summary>
public abstract class GrassCharacter : Component
{
    const float BloodDelay = 0.25f, FadeDelay = 0.3f, FadeTime = 0.3f; // seconds; the delays are those after a fight

    public SceneObject? bloodPrefab;
    public Animator? animator;
    public SpriteRenderer? spriterenderer;
    /// <summary>Units a second.</summary>
    public float chaseSpeed;

    [Runtime] public GrassGameController? Controller;
    [Runtime] public Body2D rigid = null!;

    EnumCharacterState shown;

    protected override void OnCreated()
    {
        GrassObjectPool.Me.InitPrefabPool(bloodPrefab, 0);
        rigid = Get<Body2D>()!;
    }

    /// <summary>The smaller someone's y, the further in front.</summary>
    protected void Sort() => spriterenderer!.SortingOrder = (int)MathF.Round(-Transform.Position.Y) + 1000;

    protected void Stand()
    {
        rigid.Kind = BodyKind.Kinematic;
        rigid.Velocity = default;
    }

    /// <summary>In each step: how often the screen is drawn makes nobody slower.</summary>
    protected void RunTowards(Vector3 target)
    {
        rigid.Kind = BodyKind.Dynamic; // or it would run through the ground
        Vector3 here = Transform.Position, way = target - here;
        if (way != default) rigid.MoveTo((here + Vector3.Normalize(way) * (chaseSpeed * Clock.FixedStep)).AsVector2());
    }

    protected bool Sees(Vector3 target) => IsClear(Transform.Position, target);

    /// <summary>Whether nothing that can't be dug away lies between two places.</summary>
    internal static bool IsClear(Vector3 from, Vector3 to) =>
        !World.Current.Physics2D.LineCast(from.AsVector2(), to.AsVector2(), out _, Obstacles);

    /// <summary>Whether a place lies in what can't be dug away.</summary>
    internal static bool IsObstacle(Vector2 place) => World.Current.Physics2D.OverlapPoint(place, Obstacles) != null;

    static int Obstacles => World.Current.Drawing.Layers.Mask(GrassGloabelSetting.OBSTACLE_LAYER);

    protected void ShowMovement()
    {
        const float running = GrassGloabelSetting.CHARACTER_RUN_JUDGE;
        Vector2 speed = rigid.Velocity;
        Show(MathF.Abs(speed.X) >= running || MathF.Abs(speed.Y) >= running ? EnumCharacterState.eWalk : EnumCharacterState.eIdle);
        if (MathF.Abs(speed.X) >= running) spriterenderer!.FlipX = speed.X > 0; // x runs to the left
    }

    protected void Show(EnumCharacterState state)
    {
        if (state == shown) return;
        shown = state;
        animator!.SetBool("IsRun", state == EnumCharacterState.eWalk);
        animator.SetBool("IsAttack", state == EnumCharacterState.eAttack);
    }

    /// <summary>Lies down where it is, bleeds and fades away; after a fight only when the blow was seen.</summary>
    protected void Fall(bool fighting)
    {
        Stand();
        rigid.GravityScale = 0;
        Get<CircleCollider2D>()!.Enabled = false;
        Show(fighting ? EnumCharacterState.eAttack : EnumCharacterState.eDie);
        StartRoutine(Vanish(fighting));
    }

    IEnumerator Vanish(bool fighting)
    {
        if (fighting) yield return Wait.Seconds(BloodDelay);
        Bleed();
        if (fighting) yield return Wait.Seconds(FadeDelay - BloodDelay);
        animator!.Speed = 0;
        Tween.Fade(spriterenderer!, 0, FadeTime).OnDone(() => Destroy(SceneObject));
    }

    void Bleed()
    {
        if (bloodPrefab is not { Alive: true } template || GrassObjectPool.Me.GetObj(template.Name) is not { Alive: true } blood) return;
        blood.Active = true;
        if (blood.GetInChildren<SpriteRenderer>() is { Alive: true } picture) picture.SortingOrder = spriterenderer!.SortingOrder;
        blood.Transform.SetParent(Transform.Parent, false);
        blood.Transform.Position = Transform.Position;
    }
}
