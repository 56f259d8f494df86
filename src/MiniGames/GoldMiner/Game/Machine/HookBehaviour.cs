namespace Olmeth;

/// <summary>Notices what the hook meets on its way out. Of several things only the first one counts.</summary>
public class HookBehaviour : Component, ITriggerBegin
{
    [Runtime] public OreView? oreView;

    readonly List<Collider2D> near = [];

    /// <summary>Looks where the hook is now, without waiting for physics.</summary>
    /// <returns>Whether there was something.</returns>
    internal bool Meet()
    {
        BoxCollider2D box = Get<BoxCollider2D>()!;
        float radius = Transform.TransformVector(new(0, box.EdgeRadius + box.Size.Y / 2, 0)).Length();
        Vector3 middle = Transform.TransformPoint(new(box.Offset, 0));
        World.Current.Physics2D.OverlapCircleAll(new(middle.X, middle.Y), radius, near);
        foreach (Collider2D met in near)
        {
            if (met.Get<OreView>() == null) continue;
            OnTriggerBegin(met);
            return true;
        }
        return false;
    }

    public void OnTriggerBegin(Collider other)
    {
        if (MachineCtrl.instance is not { Alive: true, CurState: MachineState_Extend } machine) return;
        oreView = other.Get<OreView>();
        machine.SetState(typeof(MachineState_Shrink), oreView != null ? oreView.oreCtrl : null);
    }
}
