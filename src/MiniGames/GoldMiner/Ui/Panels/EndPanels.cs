/*
 * Handles the end of a level and the display of finds. The success and fail panels set the state
 * to End when they open, and their buttons report the outcome to OlmethyEnter before closing the
 * game. TurningLight supplies the spinning rays for the success and mystery panels, which must
 * stop them in Close. The pointer keeps the multiplier that its animation reported last.
 */
namespace Olmeth;

/// <summary>Rays that turn behind something won, for as long as a panel is open.</summary>
static class TurningLight
{
    const float Seconds = 8;

    /// <summary>
    /// A full turn takes 8 seconds at an even 45 degrees a second, and linear easing keeps the seam
    /// between turns from showing. The caller has to kill the tween. Without a light there is none,
    /// and null comes back.
    /// </summary>
    public static Tween? Turn(Transform? light) =>
        light == null ? null : Tween.Spin(light, new(0, 0, 360), Seconds).Repeat(-1).Eased(Ease.Linear);
}

/// <summary>The level is won: pays out its target.</summary>
public class SuccessPanel : UIPanelBehaviour
{
    public Button? freeReceiveBtn;
    public Transform? lightEffect, pointerObj;
    public Text? videoText, baseMoneyText;
    public PointerRotateBehaviour? pointer;
    public Animator? pointAnimator;
    Tween? lightTween;

    /// <summary>
    /// Read anew at each use, so GameManager and its level manager must still exist when the button
    /// is clicked.
    /// </summary>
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
        // Paid before the game is told and closed, while the level that sets the reward is still
        // there.
        GI.Data.Money += Reward;
        OlmethyEnter.Instance.Success();
        OlmethyEnter.Instance.Close();
        // The calls before may already have taken this panel down, so it closes itself only if it
        // is still alive.
        if (Alive) Close();
    }

    public override void Close()
    {
        base.Close();
        lightTween?.Kill();
    }
}

/// <summary>A pointer that wanders over multipliers. Its animation says where it is.</summary>
public class PointerRotateBehaviour : Component
{
    static readonly int[] multipleArray = [2, 5, 10, 5, 2];

    public Text? multioleText;
    public int baseMoney = 120;
    int multiple = 2;

    public void RefreshTextHandler(int index)
    {
        // The remainder keeps large indexes within the five entries: index 7 gives entry 2, so the
        // multiplier is 10 and the text shows 1200 with a base of 120. The index must not be
        // negative.
        multiple = multipleArray[index % multipleArray.Length];
        if (multioleText != null) multioleText.text = $"{multiple * baseMoney}";
    }

    public int GeCurrentMultiple() => multiple;
}

/// <summary>The level is lost.</summary>
public class FailPanel : UIPanelBehaviour
{
    public Button? TryAnginBtn;

    public override void Init(object? param)
    {
        base.Init(param);
        GI.Data.CurState = CurState.End;
        if (TryAnginBtn != null) TryAnginBtn.OnClick.Add(OnClickTryAnginBtn);
    }

    public void OnClickTryAnginBtn()
    {
        Close();
        OlmethyEnter.Instance.Fail();
        OlmethyEnter.Instance.Close();
    }
}

/// <summary>Shows something that was found.</summary>
public class MysteryPanel : UIPanelBehaviour
{
    public Button? continueBtn;
    public Transform? lightImg;
    public Image? rewardIcon;
    [Runtime] public int rewardType;

    /// <param name="param">The kind of reward.</param>
    public override void Init(object? param)
    {
        base.Init(param);
        // Needs a boxed int, as null or another type throws.
        rewardType = (int)param!;
        if (continueBtn != null) continueBtn.OnClick.Add(Close);
        TurningLight.Turn(lightImg);
    }

    public override void Close()
    {
        // The tween that Turn returned isn't kept, so it is found by its target.
        Tween.KillAll(lightImg);
        base.Close();
    }
}
