namespace ryxTessolin.Scripts.Level;

using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.Scripts.Common;

/// <summary>Solved as soon as the riddle's <see cref="ClickChange"/> has shown its last picture.</summary>
public class EatLevelBehavior0 : LevelBehavior
{
    protected override void OnCreated() => EventManager.Instance.AddListener(EventDefine.EAT_MAINITEM_END, OnEatEnd);

    protected override void OnDestroyed()
    {
        EventManager.Instance.RemoveListener(EventDefine.EAT_MAINITEM_END, OnEatEnd);
        base.OnDestroyed();
    }

    public void OnEatEnd() => Win();
}
