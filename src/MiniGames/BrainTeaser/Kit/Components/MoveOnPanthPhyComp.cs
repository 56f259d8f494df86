namespace ryxTessolin.RovoveRidor02.Scripts.Components;

/// <summary>As <see cref="MoveOnPathComp"/>, but physics carries the body there, so it pushes what stands in its way.</summary>
public class MoveOnPanthPhyComp : MoveOnPathComp
{
    readonly Body3D? rb;
    readonly Body2D? rb2;
    Vector3 seen, next; // the body gets to the next place in the coming step, which may be some frames away

    public MoveOnPanthPhyComp(ComponentMgr owner, Body2D body) : base(owner) => rb2 = body;
    public MoveOnPanthPhyComp(ComponentMgr owner, Body3D body) : base(owner) => rb = body;

    protected override Vector3 Place
    {
        get => base.Place == seen ? next : base.Place;
        set
        {
            (seen, next) = (base.Place, value);
            if (rb is { Alive: true } solid) solid.MoveTo(value);
            if (rb2 is { Alive: true } flat) flat.MoveTo(new Vector2(value.X, value.Y));
        }
    }

    public override void Start()
    {
        base.Start();
        seen = next = base.Place;
    }

    protected override Vector3 Reach(Vector3 beside, Vector3 point) => point with { Z = beside.Z };
}
