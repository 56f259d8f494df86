namespace ryxTessolin.Scripts.Level;

/// <summary>One thing among several is the right one. What it has below it as "Done" appears.</summary>
public class ClickLevelBehavior0 : LevelBehavior
{
    public ClickBehavior? MainItem;
    public List<ClickBehavior>? OtherItems;
    /// <summary>A tick is shown before the end.</summary>
    public bool useAni;
    /// <summary>The title stands on the right thing's child "Text".</summary>
    public bool useTitle;
    /// <summary>Touches don't count: a cross is shown, or the riddle is solved.</summary>
    [Runtime] public bool isStopped;

    protected override bool OwnTitle => useTitle;

    protected override void OnStart()
    {
        base.OnStart();
        if (MainItem is { Alive: true } main)
        {
            main.CallBack = OnMainItemClick;
            if (useTitle) WriteTitle(main);
        }
        for (int i = 0; i < OtherItems?.Count; i++) (OtherItems[i].id, OtherItems[i].CallBack) = (i, OnOtherItemClick);
    }

    public void OnMainItemClick(SceneObject item)
    {
        if (isStopped) return;
        isStopped = true;
        if (useAni) Tick(MainItem!.SceneObject);
        else
        {
            ShowDone(item);
            Win();
        }
    }

    protected virtual void ShowDone(SceneObject item) => ShowChild(item, "Done", true);

    public void OnOtherItemClick(SceneObject item)
    {
        if (isStopped) return;
        isStopped = true;
        Cross(item, () => isStopped = false);
    }
}
