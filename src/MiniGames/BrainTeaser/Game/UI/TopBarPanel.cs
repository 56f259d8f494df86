/*
 * Shows the player's bulbs and coins and lends other panels the places their rewards fly to. The
 * numbers aren't watched: whoever changes them has to call ReFresh, as ResultPanel does for each
 * coin it pays. Two events link it to the rest: MONEY_GET makes it play its animation, and MoveEnd
 * raises TOPBAR_MOVE_END, on which ResultPanel places its target.
 */
namespace ryxTessolin.Scripts.UI;

using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.RovoveRidor02.Scripts.UI;
using ryxTessolin.Scripts.Common;

/// <summary>What the player owns, at the top. Rewards fly there.</summary>
public class TopBarPanel : BasePanel
{
    [Runtime] public Text? Txt_Bulb, Txt_Money;
    [Runtime] public Image? Img_Money, Img_Bulb;
    Vector3 initPosBulb, initPosMoney;

    public override void InitComponents()
    {
        FindComponent<Text>();
        FindComponent<Image>();
        Txt_Bulb = GetUIComponent<Text>("Txt_Bulb");
        Txt_Money = GetUIComponent<Text>("Txt_Money");
        Img_Money = GetUIComponent<Image>("Img_Money");
        // The bulb image has no lookup of its own; it is the plate around the text, found as the
        // text's parent.
        if (Txt_Bulb is { Alive: true } bulb && bulb.Transform.Parent is { Alive: true } plate) Img_Bulb = plate.SceneObject.Get<Image>();
        // Read once here, before a clip can move the plate, so that MyReset has a resting place to
        // return to.
        if (Img_Bulb is { Alive: true } bulbs) initPosBulb = bulbs.Transform.LocalPosition;
        if (Img_Money is { Alive: true } money) initPosMoney = money.Transform.LocalPosition;
        EventManager.Instance.AddListener(EventDefine.MONEY_GET, GetMoneyAni);
    }

    /// <summary>
    /// The listener lives as long as the panel, not just while it is shown.
    /// </summary>
    protected override void OnDestroyed() => EventManager.Instance.RemoveListener(EventDefine.MONEY_GET, GetMoneyAni);

    public override void Show(object? info = null)
    {
        base.Show(info);
        ReFresh();
    }

    /// <summary>
    /// A text that wasn't found or is gone is skipped, and the other is still written.
    /// </summary>
    public override void ReFresh()
    {
        if (Txt_Bulb is { Alive: true } bulb) bulb.text = "x" + KMBTUtil.FloatToKMBT(GameDataMgr.Instance.Bulb);
        if (Txt_Money is { Alive: true } money) money.text = "x" + KMBTUtil.FloatToKMBT(GameDataMgr.Instance.Money);
    }

    /// <summary>Puts both plates back where they were.</summary>
    public void MyReset()
    {
        if (Txt_Bulb is { Alive: true } bulb) bulb.Transform.Parent!.LocalPosition = initPosBulb;
        if (Txt_Money is { Alive: true } money) money.Transform.Parent!.LocalPosition = initPosMoney;
    }

    /// <summary>
    /// Raised by ResultPanel for every coin that arrives while it is active, so the trigger may be
    /// set several times in quick succession.
    /// </summary>
    public void GetMoneyAni()
    {
        if (Get<Animator>() is { Alive: true } moves) moves.SetTrigger("Scale");
    }

    /// <summary>Called by the clip that brings the bar, at its end.</summary>
    public void MoveEnd() => EventManager.Instance.TriggerEvent(EventDefine.TOPBAR_MOVE_END);
}
