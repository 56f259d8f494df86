namespace ryxTessolin.Scripts.Level;

using ryxTessolin.RovoveRidor02.Scripts.Utils;

/// <summary>Flies to a target, and back to where it was made. It moves while it is enabled.</summary>
public class MoveToTarget : Component
{
    public Transform? Target;
    /// <summary>Units in a second.</summary>
    public float Speed = 1;
    /// <summary>Hears that it has arrived at the target.</summary>
    [Runtime] public Action? CallBack;
    [Runtime] public Vector3 MoveDir, InitPos;
    [Runtime] public bool isReturn;

    protected override void OnCreated() => InitPos = Transform.Position;

    public void StartMove() => (Enabled, isReturn) = (true, false);
    public void StopMove() => Enabled = false;
    public void Return() => (Enabled, isReturn) = (true, true);

    protected override void OnUpdate()
    {
        if (!isReturn && Target is not { Alive: true }) return;
        Vector3 way = (isReturn ? InitPos : Target!.Position) - Transform.Position;
        MoveDir = Utilities.Direction(way);
        Vector3 step = MoveDir * (Speed * Clock.Delta);
        if (step.LengthSquared() < Vector3.Dot(way, step))
        {
            Transform.Position += step;
            return;
        }
        Transform.Position += way;
        Enabled = false;
        if (isReturn)
        {
            isReturn = false;
            return;
        }
        CallBack?.Invoke();
        if (Target is { Alive: true } target && target.Find("done") is { Alive: true } done) done.SceneObject.Active = true;
    }
}
