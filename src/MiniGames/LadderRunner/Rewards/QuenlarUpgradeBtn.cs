/*
 * Wires a shop button to one upgrade and shows its price and level. Refresh copies the state from
 * QuenlarMgr into canBuy, isMax and lv, and OnClick decides by those copies, so a click goes by
 * what the last Refresh found. A purchase goes to QuenlarMgr.Upgrade and changes nothing on the
 * button itself.
 */
namespace VelkorEnter;

/// <summary>Sells the next level of an upgrade. Who shows it also refreshes it.</summary>
public class QuenlarUpgradeBtn
{
    public readonly QuenlarUpgrade type;
    public readonly SceneObject go;
    public readonly Button? btnClick;
    public readonly Image? imgCoin, imgAD;
    public readonly Text? txtCost, txtLv;
    public bool canBuy, isMax;
    public int lv = 1;
    public bool adEnable;

    public QuenlarUpgradeBtn(SceneObject go, QuenlarUpgrade type)
    {
        (this.go, this.type) = (go, type);
        btnClick = go.Get<Button>();
        imgCoin = Util.GetChildControl<Image>(go, "btnUpgrade/iconCoin");
        imgAD = Util.GetChildControl<Image>(go, "btnUpgrade/iconAds");
        txtCost = Util.GetChildControl<Text>(go, "btnUpgrade/Text");
        txtLv = Util.GetChildControl<Text>(go, "Text");
        if (btnClick is { Alive: true } button) button.OnClick.Add(OnClick);
    }

    public void OnClick()
    {
        SoundMgr.Instance.PlaySound("click");
        // At the top level a click only makes its sound. This test comes first, so the hint about
        // coins can't appear there.
        if (isMax) return;
        if (canBuy) QuenlarMgr.Instance.Upgrade(type, false);
        else if (MsgTipWindow.Instance is { Alive: true } tip) tip.ShowTip("Not enough coin");
    }

    public void Refresh()
    {
        QuenlarMgr upgrades = QuenlarMgr.Instance;
        (canBuy, isMax, lv) = (upgrades.CanUpgrade(type), upgrades.IsMax(type), upgrades.GetLv(type));
        if (imgCoin is { Alive: true } coin) coin.SceneObject.Active = !isMax;
        if (imgAD is { Alive: true } advert) advert.SceneObject.Active = false;
        Util.SetText(txtCost, upgrades.GetCost(type).ToRoundString());
        Util.SetText(txtLv, "level " + lv);
    }
}
