namespace ryxTessolin.Scripts.Level;

using ryxTessolin.RovoveRidor02.Scripts.Utils;

/// <summary>A hand that shows what to do: it slides to a target and fades, and may begin again.</summary>
public class HandBehavior : Component
{
    public Transform? targetPos;
    public bool isLoop;
    /// <summary>It slides. Whoever clears this holds it where it is.</summary>
    public bool isMoving;
    /// <summary>Units in a second.</summary>
    public float moveSpeed = 2;
    [Runtime] public Vector3 moveDir, startPos;
    [Runtime] public SpriteRenderer? mRenderer;

    /// <summary>Takes a hand away, if one is shown.</summary>
    public static void Dismiss(SceneObject? hand)
    {
        if (hand is not { Alive: true, Active: true }) return;
        if (hand.Get<HandBehavior>() is { Alive: true } moves) moves.isMoving = false;
        hand.Active = false;
    }

    protected override void OnCreated()
    {
        startPos = Transform.Position;
        if (targetPos is { Alive: true } target) moveDir = target.Position - startPos;
        mRenderer = Get<SpriteRenderer>();
    }

    protected override void OnUpdate()
    {
        if (isMoving && MoveTo() <= 0.01f) OnTarget();
    }

    /// <summary>One step. Answers how far it still is.</summary>
    public float MoveTo()
    {
        if (targetPos is not { Alive: true } target) return 0;
        Vector3 here = Transform.Position;
        moveDir = Utilities.Direction(target.Position - here);
        Vector3 next = here + moveDir * (Clock.Delta * moveSpeed);
        float left = Vector3.Distance(next, target.Position);
        if (left <= 0.5f) (next, left) = (target.Position, 0);
        Transform.Position = next;
        return left;
    }

    public void OnTarget()
    {
        isMoving = false;
        StartRoutine(Shade());
    }

    public void Reset()
    {
        Transform.Position = startPos;
        StartRoutine(IvShade());
    }

    public IEnumerator Shade()
    {
        if (mRenderer is not { Alive: true } shown) yield break;
        Color color = shown.Color;
        for (float step = color.A / 10; shown.Color.A >= 0.01f;)
        {
            color.A -= step;
            shown.Color = color;
            yield return Wait.Seconds(0.1f);
        }
        if (isLoop) Reset();
    }

    public IEnumerator IvShade()
    {
        if (mRenderer is not { Alive: true } shown) yield break;
        Color color = shown.Color;
        while (color.A < 1)
        {
            color.A = MathF.Min(color.A + 0.1f, 1);
            shown.Color = color;
            yield return Wait.Seconds(0.1f);
        }
        isMoving = true;
    }
}
