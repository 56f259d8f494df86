/*
 * Offers a single prop for money: Init takes the prop's number and wires the buttons, and the
 * money button checks the price, takes it and adds one prop to the player's data. Both offers end
 * by closing the panel, whether or not anything was bought.
 */
namespace Olmeth;

/// <summary>Sells one of the four props.</summary>
public class BuyPropPanel : UIPanelBehaviour
{
    static readonly int[] propPrice = [200, 400, 400, 200];

    public Button? closeBtn, videoGetBtn, moneyGetBtn;
    public Image? propShowImg;
    int m_propIndex;

    /// <param name="param">The prop's number, 1 to 4.</param>
    public override void Init(object? param)
    {
        base.Init(param);
        // The parameter must be a boxed int, as null or another type throws here.
        m_propIndex = (int)param!;
        if (closeBtn != null) closeBtn.OnClick.Add(Close);
        if (videoGetBtn != null) videoGetBtn.OnClick.Add(OnClickBtnVideo);
        if (moneyGetBtn != null) moneyGetBtn.OnClick.Add(OnClickBtnMoney);
        if (propShowImg != null) propShowImg.Sprite = GI.SpriteMgr.GetSprite("prop" + m_propIndex);
        GI.AudioMgr?.PlayEffect(AudioConfig.Button);
    }

    public void OnClickBtnMoney()
    {
        BuyProp(m_propIndex);
        GI.AudioMgr?.PlayEffect(AudioConfig.Button);
        Close();
    }

    public void BuyProp(int number)
    {
        // Numbers start at 1 and the table at 0: prop 2 costs propPrice[1], which is 400. Having
        // exactly the price is enough, and a number outside 1 to 4 throws before money is touched.
        int price = propPrice[number - 1];
        if (GI.Data.Money < price)
        {
            GI.AlertMgr.Show("not enough money");
            return;
        }
        GI.Data.Money -= price;
        AddProp(number);
    }

    /// <summary>There are no films that pay for it.</summary>
    public void OnClickBtnVideo()
    {
        GI.AlertMgr.Show("no ads");
        Close();
    }

    /// <summary>As a present.</summary>
    public void AddProp(int number) => GI.Data.AddProp(number, 1);
}
