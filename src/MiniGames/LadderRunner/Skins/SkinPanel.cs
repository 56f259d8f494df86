/*
 * Fills the cells of one skin type and runs the purchase with its moving light. SetData brings the
 * group and calls Refresh. OnBuyClick pays and unlocks through SkinGroup.RandomBuy and sets
 * inRandom; from then on OnUpdate calls RandomSkin at each interval, and at the end it clears the
 * flag, refreshes the cells and lets SkinWindow change its models.
 */
namespace VelkorEnter;

/// <summary>
/// A page of the skin window: the skins of one type, and the button that buys one of those that are missing. Which one is settled at the
/// click; the light that runs over the shelf only tells it.
/// </summary>
public class SkinPanel
{
    public readonly SkinType skinType;
    public readonly SceneObject go;
    public SkinGroup? skinGroup;
    public readonly List<SkinView> viewList = [];
    public readonly Text? txtTitle, txtCost, txtAdGain;
    public readonly Button? btnBuy;
    public BigNumber cost = new(0);
    public bool inRandom;
    public int curRandomID, randomSkinID, curCount, randomCount = 10;
    public float curTime, randomTime = 0.25f;

    public SkinPanel(SkinType type, SceneObject page)
    {
        (skinType, go) = (type, page);
        txtTitle = Util.GetChildControl<Text>(page, "title");
        btnBuy = Util.GetChildControl<Button>(page, "BtnLayout/btnBuy");
        txtCost = Util.GetChildControl<Text>(page, "BtnLayout/btnBuy/Text");
        txtAdGain = Util.GetChildControl<Text>(page, "BtnLayout/btnAdAddCoin/Text");
        if (page.Transform.Find("skins") is { Alive: true } shelf)
            foreach (Transform cell in shelf.Children) viewList.Add(new(cell.SceneObject));
        page.Active = true;
        if (btnBuy is { Alive: true } button) button.OnClick.Add(OnBuyClick);
    }

    public void SetData(SkinGroup? group, bool open)
    {
        skinGroup = group;
        // Opening the window drops a light that was still running. A refresh while it is open must
        // not, since the purchase itself causes one.
        if (open) (inRandom, curCount, curTime) = (false, 0, 0);
        Refresh();
    }

    public void Refresh()
    {
        if (skinGroup is not { } group) return;
        // The cells wait while the light runs: the bought skin is unlocked already, and filling
        // them now would give it away.
        if (!inRandom)
        {
            List<SkinInfo> skins = group.skinDic.GetValueOrDefault(skinType, []);
            for (int i = 0; i < viewList.Count; i++)
            {
                viewList[i].go.Active = i < skins.Count;
                if (i < skins.Count) viewList[i].SetData(skins[i]);
            }
        }
        Util.SetText(txtTitle, skinType.ToString());
        cost = new(group.GetCost(skinType));
        // After the last purchase this is true while the light still runs, which is why the button
        // below also looks at inRandom.
        bool soldOut = group.IsMax(skinType);
        Util.SetText(txtCost, soldOut ? "SellOut" : cost.ToString());
        if (btnBuy is { Alive: true } button) button.SceneObject.Active = !soldOut || inRandom; // nothing is left that it could sell
    }

    public void OnBuyClick()
    {
        if (inRandom || skinGroup is not { } group) return;
        SoundMgr.Instance.PlaySound("click");
        if (!group.CanBuy(skinType))
        {
            if (MsgTipWindow.Instance is { Alive: true } tip) tip.ShowTip("Not enough coin");
            return;
        }
        // The flag has to be set before RandomBuy, which sends UseSkinChange. That message leads
        // to Refresh and ChangeModel, and both hold the new skin back only if the flag is on.
        inRandom = true;
        SoundMgr.Instance.PlaySound("cost");
        randomSkinID = group.RandomBuy(skinType);
        curTime = randomTime; // the light starts in the next frame
    }

    /// <summary>In each frame while the window is shown.</summary>
    public void OnUpdate()
    {
        if (!inRandom) return;
        // With 10 steps of 0.25 seconds the light needs about 2.5 seconds: the first step comes in
        // the frame after the click, and one more interval after the tenth ends the run.
        curTime += Clock.Delta;
        if (curTime < randomTime) return;
        curTime = 0;
        if (curCount < randomCount)
        {
            RandomSkin();
            return;
        }
        (inRandom, curCount) = (false, 0);
        Refresh();
        if (SkinWindow.Instance is { Alive: true } window) window.ChangeModel();
    }

    public void RandomSkin()
    {
        curCount++;
        // The light may visit shown cells that are still locked, and the bought one, which needs
        // its own condition because it is unlocked by now. The cell that is lit is left out, so
        // the light moves.
        List<SkinView> others = viewList.FindAll(view => view is { go.Active: true, info: { } skin }
            && (!skin.IsUnlock || view.skinID == randomSkinID) && view.skinID != curRandomID);
        // With no other cell to go to, as when the last locked skin was bought and is lit, the
        // count jumps to its end and the next interval finishes the run.
        if (others.Count == 0)
        {
            curCount = randomCount;
            return;
        }
        // The last step lands on the bought skin, wherever the light was.
        curRandomID = curCount >= randomCount ? randomSkinID : others[ToolMgr.Instance.RangeWithMax(0, others.Count - 1)].skinID;
        foreach (SkinView view in viewList) view.Select(view.skinID == curRandomID);
    }

    /// <summary>For a layout whose button shows an advert.</summary>
    public void SuccessAD() => CurrencyMgr.Instance.AddCoin(BattleCtrl.Instance.curGameType, 2000);
}
