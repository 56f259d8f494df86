/*
 * Runs a looping ScaleComp on bg_k and on find from the start, and waits for ONTARGET. The first
 * piece that arrives is kept, both loops stop and the riddle is won.
 */
namespace ryxTessolin.Scripts.Level;

using ryxTessolin.RovoveRidor02.Scripts.Components;
using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.Scripts.Common;

/// <summary>Two things pulse until any piece arrives on its slot, which solves the riddle.</summary>
public class DragLevelBehavior1 : LevelBehavior
{
    public SceneObject? bg_k, find;
    [Runtime] public ScaleComp? sc, sc2;

    protected override void OnStart()
    {
        base.OnStart();
        sc = Pulse(bg_k);
        sc2 = Pulse(find);
        EventManager.Instance.AddListener<TargetController.TargetInfo>(EventDefine.ONTARGET, OnSuccess);
    }

    protected override void OnDestroyed()
    {
        EventManager.Instance.RemoveListener<TargetController.TargetInfo>(EventDefine.ONTARGET, OnSuccess);
        base.OnDestroyed();
    }

    /// <summary>
    /// Gives null for a thing that is unset or destroyed, which is why OnSuccess stops each pulse
    /// only if there is one.
    /// </summary>
    static ScaleComp? Pulse(SceneObject? thing)
    {
        if (thing is not { Alive: true }) return null;
        ComponentMgr behaviours = thing.Add<ComponentMgr>();
        ScaleComp pulse = new(behaviours) { isLoop = true, ScaleTime = 0.5f };
        // The loop runs between the scale the thing has at the start and 0.6, so a thing saved at
        // 0.6 would not visibly pulse.
        pulse.SetFromScale(thing.Transform.LocalScale);
        pulse.SetToScale(new(0.6f, 0.6f, 1));
        behaviours.AddComponent(pulse);
        return pulse;
    }

    public void OnSuccess(TargetController.TargetInfo piece)
    {
        piece.Keep();
        sc?.Stop();
        sc2?.Stop();
        Win();
    }
}
