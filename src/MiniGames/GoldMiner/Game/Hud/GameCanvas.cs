namespace Olmeth;

/// <summary>The field with its numbers. A tap anywhere on it is the hook's.</summary>
public class GameCanvas : BaseBehaviour, IPointerClick
{
    public Canvas uiCanvas = null!;
    /// <summary>The middle of the field.</summary>
    public Transform tempPoolRoot = null!;
    /// <summary>Ores lie in it, their places measured from its middle.</summary>
    public Transform OrePool = null!;
    public Text levelText = null!, hookCountText = null!, levelMoenyText = null!, targetMoenyText = null!;
    public Animator? minerAnimator;

    protected override void OnStart()
    {
        AddEvent(typeof(EventConfig.RefreshLevelEvent), RefreshLevelEventHandler);
        AddEvent(typeof(EventConfig.RefreshHookCountEvent), RefreshHookCountEventHandler);
        RefreshLevelEventHandler(null);
        RefreshHookCountEventHandler(null);
    }

    public void RefreshLevelEventHandler(BaseEvent? evt)
    {
        levelText.text = $"{GI.Data.Level}";
        levelMoenyText.text = $"{GI.Data.LevelMoney}";
        targetMoenyText.text = $"{GI.Data.TargetMoney}";
    }

    public void RefreshHookCountEventHandler(BaseEvent? evt) => hookCountText.text = $" {GI.Data.HookCount}";

    public void OnPointerClick(PointerEvent e)
    {
        if (MachineCtrl.instance is { Alive: true } machine) machine.CurState?.OnPointerClick(e);
    }
}
