namespace ryxTessolin.Scripts.Level;

using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.Scripts.Common;

/// <summary>Two pictures differ. What is touched in the second one where they do comes to light.</summary>
public class FindLevelBehavior1 : LevelBehavior
{
    /// <summary>For each difference a child: in the first picture, and in the second one, where it can be touched.</summary>
    public Transform? Item, Target;
    /// <summary>Their pictures. A difference is found when its second one is shown.</summary>
    [Runtime] public List<SpriteRenderer?> Items = [], Targets = [];
    [Runtime] public int findCount;
    /// <summary>The player has asked for a hint.</summary>
    [Runtime] public bool showHint;

    protected override void OnCreated()
    {
        EventManager.Instance.AddListener(EventDefine.SHOW_HINT, ShowHint);
        if (Item is not { Alive: true } items || Target is not { Alive: true } targets) return;
        for (int i = 0; i < Math.Min(items.ChildCount, targets.ChildCount); i++)
        {
            Items.Add(items.Child(i).SceneObject.Get<SpriteRenderer>());
            ClickBehavior spot = targets.Child(i).SceneObject.Add<ClickBehavior>();
            (spot.id, spot.CallBack) = (i, OnTargetClick);
            Targets.Add(spot.Get<SpriteRenderer>());
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        EventManager.Instance.RemoveListener(EventDefine.SHOW_HINT, ShowHint);
    }

    public void ShowHint() => showHint = true;

    public void OnTargetClick(SceneObject spot)
    {
        if (spot.Get<ClickBehavior>() is not { id: int i } || Targets[i] is not { Alive: true, Enabled: false } found) return;
        found.Enabled = true;
        Found(i);
        if (++findCount == Targets.Count) Win();
    }

    /// <summary>One more has been found.</summary>
    protected virtual void Found(int i) { }
}
