namespace ryxTessolin.Scripts.Level;

/// <summary>
/// Hidden things are seen through a magnifier, and shrink below it. Those that it is let go over come out, and fly to where they belong.
/// </summary>
public class SerachLevelBehavior0 : LevelBehavior
{
    /// <summary>The lens.</summary>
    public SpriteRenderer? Glass;
    /// <summary>What is dragged.</summary>
    public SpriteRenderer? Find;
    /// <summary>What is hidden: each is seen only inside of the lens's mask, and has a <see cref="MoveToTarget"/>.</summary>
    public List<SpriteRenderer> Arms = [];
    /// <summary>All came out.</summary>
    [Runtime] public bool isCompleted;

    protected override void OnCreated()
    {
        if (Find is not { Alive: true } magnifier) return;
        DragBehavior drag = magnifier.SceneObject.Add<DragBehavior>();
        (drag.OnMouseUpCallBack, drag.OnMouseDragCallBack) = (Jugde, OnGlassDrag);
    }

    bool Sees(SpriteRenderer arm) => Glass is { Alive: true } glass && arm.Bounds.Intersects(glass.Bounds);

    public void OnGlassDrag()
    {
        foreach (SpriteRenderer arm in Arms)
            if (arm) arm.Transform.LocalScale = new(Sees(arm) ? 0.6f : 1);
    }

    public void Jugde()
    {
        if (isCompleted) return;
        isCompleted = true;
        foreach (SpriteRenderer arm in Arms)
        {
            if (!arm) continue;
            if (Sees(arm))
            {
                if (arm.Get<MoveToTarget>() is { Alive: true } flight)
                {
                    flight.CallBack = () => arm.Transform.LocalScale = Vector3.One;
                    flight.StartMove();
                }
                arm.MaskInteraction = MaskInteraction.None;
            }
            isCompleted &= arm.MaskInteraction == MaskInteraction.None;
        }
        if (isCompleted) Win();
    }
}
