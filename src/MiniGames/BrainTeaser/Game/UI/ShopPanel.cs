/*
 * Offers bulbs in five boxes, each tied to a row of the store table by its number from 1 on. A
 * purchase passes from OnButtonClick to GetByMoney, or to GetByAd and its answer in GetBulb; both
 * end in ReachFly, which hands the bulbs to flight instead of adding them here. Hide and
 * OnDestroyed settle that flight. Closing has two steps: the button starts the exit clip, and
 * ExitCallBack hides the panel at the clip's end.
 */
namespace ryxTessolin.Scripts.UI;

using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.RovoveRidor02.Scripts.UI;
using ryxTessolin.Scripts.Common;
using ryxTessolin.Scripts.Tables;

/// <summary>Sells bulbs, for coins or for an advertisement: in the menu, and over a riddle whose hint the player can't pay.</summary>
public class ShopPanel : BasePanel
{
    /// <summary>
    /// The last two are the values of an offer's Cost that this panel understands.
    /// </summary>
    const int Offers = 5, ByAdvertisement = 1, ByCoins = 2;

    /// <summary>
    /// The bulb of offer n is looked up at n - 1, so the boxes have to be complete and in order.
    /// </summary>
    [Runtime] public List<Image> Items = [];
    readonly Color colorRed = new(247 / 255f, 99 / 255f, 110 / 255f), colorWhite = Color.White;
    readonly BulbFlight flight = new();

    /// <summary>
    /// Decides whether the panel handles the top bar itself, and where closing leads.
    /// </summary>
    static bool IsOverRiddle => LevelMgr.Existing?.curLevel is { Alive: true };

    static StoreStaticItem? Offer(int key) => StaticPool.GetInstance().Get<StoreStatic>().GetByKey(key);

    public override void InitComponents()
    {
        FindComponent<Button>();
        FindComponent<Image>();
        FindComponent<Text>();
        if (GetUIComponent<Image>("Img_Background") is not { Alive: true } paper) return;
        for (int i = 1; i <= Offers; i++)
            if (Below(paper, $"box{i}/img_Bulb") is { Alive: true } place && place.Get<Image>() is { Alive: true } bulb) Items.Add(bulb);
    }

    protected override void OnDestroyed()
    {
        flight.Settle();
        // The panel must not stay the target of an advertisement that answers after it is gone.
        ADCenter.Instance.ClearByTarget(this);
    }

    public override void Show(object? info = null)
    {
        base.Show(info);
        if (IsOverRiddle) UIManager.Instance.OpenSafeImmediately<TopBarPanel>(UIDefine.TopBarPanel, UILayer.top);
        ReFresh();
        if (Get<Animator>() is { Alive: true } moves) moves.SetTrigger("Enter");
        SetShown<Image>("Img_Ad_Load", false);
    }

    public override void Hide(object? info = null)
    {
        base.Hide(info);
        flight.Settle();
    }

    public override void ReFresh()
    {
        InitView();
        UIManager.Instance.ReFresh(UIDefine.TopBarPanel);
    }

    /// <summary>
    /// The texts are matched to the offers by their position in the two lists: the first pair
    /// belongs to key 1. A missing row or text skips just that box. A price turns red when the
    /// player has less than it costs; having exactly enough leaves it white.
    /// </summary>
    public void InitView()
    {
        List<Text?> goods = GetUIComponents<Text>("lab_Bulb") ?? [], prices = GetUIComponents<Text>("lab_text") ?? [];
        for (int i = 0; i < goods.Count && i < prices.Count; i++)
        {
            if (Offer(i + 1) is not { } offer || goods[i] is not { Alive: true } bulbs || prices[i] is not { Alive: true } price) continue;
            bulbs.text = "x " + KMBTUtil.FloatToKMBT(offer.GoodsCount);
            if (offer.Cost == ByAdvertisement) price.text = I18nUtil.Instance.Get("Free");
            else if (offer.Cost == ByCoins)
                (price.text, price.Color) = (KMBTUtil.FloatToKMBT(offer.CostCount),
                    GameDataMgr.Instance.Money < offer.CostCount ? colorRed : colorWhite);
        }
    }

    public override void OnButtonClick(string? name)
    {
        if (GameMgr.Instance is not { Alive: true } game) return;
        const string byMoney = "Btn_GetByMoney";
        if (name == "Btn_Close")
        {
            if (Get<Animator>() is { Alive: true } moves) moves.SetTrigger("Exit");
        }
        else if (name == "Btn_GetByAd") GetByAd();
        else if (name?.StartsWith(byMoney) == true && int.TryParse(name[byMoney.Length..], out int key)) GetByMoney(key);
        game.PlaySound(false, "Click", 0);
    }

    /// <summary>
    /// The button stays disabled and the mask up until GetBulb undoes both, on success and on
    /// failure.
    /// </summary>
    public void GetByAd()
    {
        SetClickable("Btn_GetByAd", false);
        DebugLog.Write("GetByAd");
        SetShown<Image>("Img_Ad_Load", true);
        UIManager.Instance.OpenImmediately<AdMaskPanel>(UIDefine.AdMaskPanel, UILayer.mid);
        ADCenter.Instance.PlayRewardAD(ADNameConst.RewardAd, false, "", GetBulb);
    }

    public void GetBulb(Error? error)
    {
        // The advertisement pays out offer 1.
        if (error is null) ReachFly(1);
        SetShown<Image>("Img_Ad_Load", false);
        UIManager.Instance.Hide(UIDefine.AdMaskPanel);
        SetClickable("Btn_GetByAd", true);
        ReFresh();
    }

    public void GetByMoney(int key)
    {
        DebugLog.Write("GetByMoney");
        // Checked again here, as the red price doesn't disable its button. An offer that isn't
        // sold for coins is refused too.
        if (Offer(key) is not { Cost: ByCoins } offer || GameDataMgr.Instance.Money < offer.CostCount) return;
        GameDataMgr.Instance.Money -= offer.CostCount;
        ReachFly(key);
        // Redraws the prices against the money that is left: with 100 coins, buying for 60 leaves
        // 40, and another price of 60 turns red.
        ReFresh();
    }

    /// <summary>
    /// Takes no payment; callers must have settled that. An offer without a box image still gets
    /// its flight, with null for the icon.
    /// </summary>
    public void ReachFly(int key)
    {
        if (Offer(key) is not { } offer) return;
        flight.Begin(key <= Items.Count ? Items[key - 1].SceneObject : null, offer.GoodsCount, static bar => bar.Img_Bulb,
            offer.Cost == ByAdvertisement ? ReachBackByAd : ReachBackByMoney);
    }

    public void ReachBackByAd(int index) => flight.Arrive();
    public void ReachBackByMoney(int index) => flight.Arrive();

    /// <summary>Called by the clip that takes the panel away, at its end.</summary>
    public void ExitCallBack()
    {
        UIManager.Instance.Hide(UIDefine.ShopPanel);
        if (IsOverRiddle) UIManager.Instance.Hide(UIDefine.TopBarPanel);
        else UIManager.Instance.OpenSafeImmediately<MainPanel>(UIDefine.MainPanel, UILayer.mid);
    }
}
