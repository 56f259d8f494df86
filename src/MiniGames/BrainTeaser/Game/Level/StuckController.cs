namespace ryxTessolin.Scripts.Level;

/// <summary>A piece that has to go from where it is: let go anywhere beside that place, it glides on to its target.</summary>
public class StuckController : TargetController
{
    Vector3 home;

    protected override void OnCreated()
    {
        base.OnCreated();
        home = Transform.Position;
    }

    public override bool CheckOn()
    {
        Vector3 way = Transform.Position - home;
        if (MathF.Abs(way.X) <= size.X / 2 && MathF.Abs(way.Y) <= size.Y / 2) return false;
        Info.targetPos = target;
        return target is { Alive: true };
    }
}
