/*
 * Shows the coins of the current game in a bar and offers the button that ends the run. The amount
 * is read afresh from CurrencyMgr before an opening and on GoldChange, so the bar holds no count
 * of its own. Other windows call RefreshBtn as they open or close to say whether that button is
 * shown.
 */
namespace VelkorEnter;

/// <summary>The bar above all screens, with the player's coins.</summary>
public class TopWindow : BaseWindowWrapper<TopWindow>
{
    Button? btnSet;
    Text? txtCoin;
    public Image? imgCoin;
    public GameWindow? closeWindow;

    public override void InitCtrl()
    {
        btnSet = Util.GetChildControl<Button>(SceneObject, "Root/btnSet");
        imgCoin = Util.GetChildControl<Image>(SceneObject, "Root/coin/Image");
        txtCoin = Util.GetChildControl<Text>(SceneObject, "Root/coin/Text");
    }

    /// <summary>
    /// The handler ignores its arguments, so an empty list serves to fill the label before a
    /// message comes.
    /// </summary>
    public override void OnPreOpen() => RefreshCoin([]);

    public override void InitMsg()
    {
        if (btnSet is { Alive: true } button) button.OnClick.Add(OnSetClick);
        Send.RegisterMsg(SendType.GoldChange, RefreshCoin);
    }

    public override void ClearMsg()
    {
        if (btnSet is { Alive: true } button) button.OnClick.Remove(OnSetClick);
        Send.UnregisterMsg(SendType.GoldChange, RefreshCoin);
    }

    void RefreshCoin(object[] _objs)
    {
        if (txtCoin is { Alive: true } text) text.text = CurrencyMgr.Instance.GetCoin(BattleCtrl.Instance.curGameType).ToRoundString();
    }

    void OnSetClick()
    {
        SoundMgr.Instance.PlaySound("click");
        VelkorEnter.Instance.Fail();
    }

    /// <param name="showSet">Whether the run can be given up: not while a window lies over it.</param>
    public void RefreshBtn(bool showSet, bool showClose, GameWindow? window)
    {
        closeWindow = window;
        if (btnSet is { Alive: true } button) button.SceneObject.Active = showSet;
    }
}
