namespace ryxTessolin.Scripts.Level;

/// <summary>One thing has to land well on another one; otherwise the riddle begins anew.</summary>
public class ItemMoveLevelBehavior : LevelBehavior
{
    /// <summary>Shows the failure.</summary>
    public AniCallBack? Ani;
    /// <summary>The one that the player drops, and the one it has to meet.</summary>
    public MoveBothPoint? Item1, Item2;
    /// <summary>How they look when it is done.</summary>
    public Sprite? Win1, Win2;
    /// <summary>They may lie so much farther from each other than they are high, or wide.</summary>
    public float Threshold = 0.1f;
    /// <summary>Where they then go.</summary>
    public Transform? CompletePos1, CompletePos2;
    public bool winHide1, winHide2;
    /// <summary>Where on the second one the first should be.</summary>
    public Vector3 offset2;
    public bool vertical = true;
    [Runtime] public SpriteRenderer? srItem1, srItem2;

    protected override void OnCreated()
    {
        if (Item1 is not { Alive: true } item) return;
        item.CollisionCallBack = CollisionCallBack;
        srItem1 = item.Get<SpriteRenderer>();
        srItem2 = Item2 is { Alive: true } other ? other.Get<SpriteRenderer>() : null;
    }

    public void CollisionCallBack()
    {
        if (!Enabled || Item1 is not { Alive: true } first || Item2 is not { Alive: true } second) return;
        if (Vector3.Distance(first.Transform.Position, second.Transform.Position + offset2) > Half(srItem1) + Half(srItem2) + Threshold)
        {
            Restart(Ani);
            return;
        }
        Decide();
        if (Win1 is { Alive: true } picture1 && srItem1 is { Alive: true } shown1) shown1.Sprite = picture1;
        if (Win2 is { Alive: true } picture2 && srItem2 is { Alive: true } shown2) shown2.Sprite = picture2;
        bool goes1 = CompletePos1 is { Alive: true } && !winHide1, goes2 = CompletePos2 is { Alive: true } && !winHide2;
        if (goes1) Send(first, CompletePos1!, Passed);
        if (goes2) Send(second, CompletePos2!, goes1 ? null : Passed);
        if (!goes1 && !goes2) Passed();
        if (winHide1) first.SceneObject.Active = false;
        if (winHide2) second.SceneObject.Active = false;
    }

    float Half(SpriteRenderer? shown)
    {
        if (shown is not { Alive: true }) return 0;
        Vector3 size = shown.Bounds.Size;
        return (vertical ? size.Y : size.X) / 2;
    }

    static void Send(MoveBothPoint item, Transform to, Action? arrived)
    {
        MoveToTarget flight = item.SceneObject.Add<MoveToTarget>();
        (flight.Target, flight.CallBack) = (to, arrived);
        flight.StartMove();
    }

    public void Passed() => Win();
}
