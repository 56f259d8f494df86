namespace ryxTessolin.Scripts.Level;

/// <summary>A touch sets an object "Paper" free, which then flies to its target.</summary>
public class ClickLevelBehavior2 : LevelBehavior
{
    public ClickBehavior? MainItem;
    /// <summary>The title stands on the thing's child "Text".</summary>
    public bool useTitle;
    [Runtime] public bool isStopped;

    protected override bool OwnTitle => useTitle;

    protected override void OnStart()
    {
        base.OnStart();
        if (MainItem is not { Alive: true } main) return;
        main.CallBack = OnMainItemClick;
        if (useTitle) WriteTitle(main);
    }

    public void OnMainItemClick(SceneObject item)
    {
        if (isStopped) return;
        isStopped = true;
        if (SceneObject.Find("Paper") is { Alive: true } paper && paper.Get<MoveToTarget>() is { Alive: true } flight)
            flight.Enabled = true;
        Win();
    }
}
