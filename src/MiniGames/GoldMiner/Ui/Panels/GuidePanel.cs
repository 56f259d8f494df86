/*
 * Guides a newcomer through the first shot. Init picks the step and leaves everything hidden;
 * other code then sets CanClick when a shot is possible, which shows the hint and the guide line
 * and enables the button. A click on it shoots the hook, takes the hint away and closes the panel.
 * OnUpdate keeps correcting the hint's visibility in between.
 */
namespace Olmeth;

/// <summary>Shows a newcomer when and how to shoot the hook.</summary>
public class GuidePanel : UIPanelBehaviour
{
    const float HandWay = 36, HandSeconds = 0.45f;

    public Button? GuideBtn, HandBtn2;
    public SceneObject? Step1Root, Step2Root;
    public LayoutRect? Hand;
    [Runtime] public int Step = -1;
    bool canClick;

    /// <param name="param">The number of the step.</param>
    public override void Init(object? param)
    {
        base.Init(param);
        // Without an int the step stays at its earlier value, at first -1, and neither step is set
        // up.
        Step = param is int step ? step : Step;
        if (Step1Root != null) Step1Root.Active = false;
        if (Step2Root != null) Step2Root.Active = false;
        if (GuideBtn != null) GuideBtn.Enabled = false;
        if (Step == 1) Step1();
        if (Step == 2) Step2();
    }

    void Step1()
    {
        if (GuideBtn != null) GuideBtn.OnClick.Add(OnClickBtnGuide);
        if (Hand == null) return;
        // The hand moves 36 units down from where it was laid out: from a y of 100 to 64.
        SetTweenAutoDestory(Tween.MoveAnchored(Hand, Hand.AnchoredPosition - new Vector2(0, HandWay), HandSeconds).Repeat(-1, true));
    }

    void Step2() { }

    /// <summary>It steps aside while the player is in another panel.</summary>
    protected override void OnUpdate()
    {
        // One open panel of another kind is enough to hide the hint, and it returns by itself once
        // that panel leaves the list. An empty list counts as nothing in the way.
        if (Step1Root != null) Step1Root.Active = canClick && GI.UIMgr.GetAllPanelList().TrueForAll(static p => p is GuidePanel);
    }

    /// <summary>The player may shoot, and is shown how.</summary>
    public bool CanClick
    {
        get => canClick;
        set
        {
            Log.Info("value:" + value);
            canClick = value;
            if (Step1Root != null) Step1Root.Active = value;
            if (MachineCtrl.instance is { Alive: true, guideLine: { Alive: true } line }) line.Active = value;
            // The hint and the guide line are already switched by now, so they work without a
            // button too.
            if (GuideBtn == null) return;
            GuideBtn.Enabled = value;
            Log.Info("GuideBtn.enabled:" + GuideBtn.Enabled);
        }
    }

    void OnClickBtnGuide()
    {
        // A hook is counted as used only if the machine was really told to extend. The panel
        // closes in either case.
        if (canClick && MachineCtrl.instance is { Alive: true } machine)
        {
            machine.SetState(typeof(MachineState_Extend));
            GI.Data.HookCount--;
        }
        // Goes through the setter, which also hides the hint and the guide line and disables the
        // button.
        CanClick = false;
        Close();
    }

    void OnClickBtnHand() { }

    public override bool OnBackKey() => false; // it only shows something
}
