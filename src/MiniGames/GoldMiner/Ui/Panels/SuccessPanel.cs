/*
 * Ends a won level: opening it sets the state to End and shows the level's target money, and the
 * receive button or the back key pays that sum, reports the success and closes the game. The
 * spinning light lives from Init to Close.
 */
namespace Olmeth;

/// <summary>The level is won: pays out its target.</summary>
public class SuccessPanel : UIPanelBehaviour
{
    public Button? freeReceiveBtn;
    public Transform? lightEffect, pointerObj;
    public Text? videoText, baseMoneyText;
    public PointerRotateBehaviour? pointer;
    public Animator? pointAnimator;
    Tween? lightTween;

    static int Reward => GameManager.Instance!.levelManager.TargetMoney;

    public override void Init(object? param)
    {
        base.Init(param);
        GI.Data.CurState = CurState.End;
        if (freeReceiveBtn != null) freeReceiveBtn.OnClick.Add(OnClickBtnFreeReceive);
        lightTween = TurningLight.Turn(lightEffect);
        if (baseMoneyText != null) baseMoneyText.text = $"{Reward}";
    }

    public void OnClickBtnFreeReceive()
    {
        // The reward is read from the level manager at this moment, so it is paid before the game
        // closes.
        GI.Data.Money += Reward;
        OlmethyEnter.Instance.Success();
        OlmethyEnter.Instance.Close();
        // Closing the game may already have removed the panel, hence the question.
        if (Alive) Close();
    }

    public override void Close()
    {
        base.Close();
        lightTween?.Kill();
    }

    public override bool OnBackKey()
    {
        // Leaving by the back key pays too, so the reward can't be lost that way.
        OnClickBtnFreeReceive();
        return true;
    }
}
