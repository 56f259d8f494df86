namespace Olmeth;

/// <summary>Notices what the hook meets on its way out. Of several things only the first one counts.</summary>
public class HookBehaviour : Component, ITriggerBegin
{
    [Runtime] public OreView? oreView;

    public void OnTriggerBegin(Collider other)
    {
        if (MachineCtrl.instance is not { Alive: true, CurState: MachineState_Extend } machine) return;
        oreView = other.Get<OreView>();
        machine.SetState(typeof(MachineState_Shrink), oreView != null ? oreView.oreCtrl : null);
    }
}
