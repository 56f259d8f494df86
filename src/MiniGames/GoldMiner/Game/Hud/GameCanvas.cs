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

    static readonly Color won = new(0.37f, 0.72f, 0.22f);
    Color letters;

    protected override void OnStart()
    {
        letters = levelMoenyText.Color;
        AddEvent(typeof(EventConfig.RefreshLevelEvent), RefreshLevelEventHandler);
        AddEvent(typeof(EventConfig.RefreshHookCountEvent), RefreshHookCountEventHandler);
        RefreshLevelEventHandler(null);
        RefreshHookCountEventHandler(null);
    }

    public void RefreshLevelEventHandler(BaseEvent? evt)
    {
        levelText.text = $"{GI.Data.Level}";
        string money = $"{GI.Data.LevelMoney}";
        if (money != levelMoenyText.text && GI.Data.LevelMoney > 0) Flash(levelMoenyText);
        levelMoenyText.text = money;
        targetMoenyText.text = $"{GI.Data.TargetMoney}";
    }

    /// <summary>Draws the eye for a moment.</summary>
    void Flash(Text text)
    {
        text.Color = won;
        SetTweenAutoDestory(Tween.Tint(text, letters, 0.6f));
    }

    public void RefreshHookCountEventHandler(BaseEvent? evt) => hookCountText.text = $" {GI.Data.HookCount}";

    public void OnPointerClick(PointerEvent e)
    {
        if (MachineCtrl.instance is { Alive: true } machine) machine.CurState?.OnPointerClick(e);
    }
}
