/*
 * Drives one chest of the chest window: its label, its animation, its click and its payout.
 * ChestWindow makes the view once with a fixed ID and fills it again with SetData for each
 * showing. A click only asks through TryOpenChest; LevelRewardMgr spends the key and answers with
 * the OpenChest message, on which the window calls OpenChest here. Gold is then paid from goldNum,
 * after a delay.
 */
namespace VelkorEnter;

/// <summary>A chest of the window. Closed, it hops from time to time.</summary>
public class ChestItemView
{
    const float MINI_SPRING_TIME = 2;

    public readonly SceneObject itemGO;
    public readonly Button? btnChest;
    public readonly Animator? animatorChest;
    public readonly LayoutRect rt;
    public readonly SceneObject? imgGoldGO;
    public readonly Text? txtGold;
    public readonly Image? imgSkin;
    public int goldNum;
    public float curTime, springTime = MINI_SPRING_TIME;
    public bool isOpen;
    readonly int m_id;

    public int ID => m_id;

    /// <summary>
    /// The click handler is added here and stays for the view's life, so SetData can be called
    /// again without adding it twice.
    /// </summary>
    public ChestItemView(SceneObject go, int id)
    {
        (itemGO, m_id, rt) = (go, id, (LayoutRect)go.Transform);
        btnChest = go.Get<Button>();
        animatorChest = go.Get<Animator>();
        if (go.Transform.Find("reward/imgGold") is { Alive: true } badge) imgGoldGO = badge.SceneObject;
        txtGold = Util.GetChildControl<Text>(go, "reward/imgGold/Text");
        imgSkin = Util.GetChildControl<Image>(go, "reward/skin/imgSkin");
        if (btnChest is { Alive: true } button) button.OnClick.Add(OnBtnChestClick);
    }

    public void SetData(int gold)
    {
        goldNum = gold;
        if (btnChest is { Alive: true } button) button.Interactable = true;
        if (txtGold is { Alive: true } text) text.text = gold.ToString();
        Fire("Idle");
        // Of the direct children only "chestclose" stays on, which hides what an earlier opening
        // has shown.
        foreach (Transform child in itemGO.Transform.Children.ToArray()) child.SceneObject.Active = child.Name == "chestclose";
        isOpen = false;
        RandomSpringTime();
        itemGO.Active = true;
    }

    public void ClearData()
    {
        goldNum = 0;
        Fire("Idle");
        itemGO.Active = false;
    }

    /// <summary>In each frame while the window is shown.</summary>
    public void OnUpdate()
    {
        if (isOpen) return;
        curTime += Clock.Delta;
        if (curTime < springTime) return;
        RandomSpringTime();
        Fire("Spring");
    }

    /// <summary>
    /// Starts the wait anew; it is the fixed two seconds each time.
    /// </summary>
    public void RandomSpringTime() => (curTime, springTime) = (0, MINI_SPRING_TIME);

    public void OnBtnChestClick()
    {
        SoundMgr.Instance.PlaySound("click");
        if (!LevelRewardMgr.Instance.IsKeyEnough()) return;
        if (ChestWindow.Instance is { Alive: true } window) window.ClickCount++;
        // Locked before the message goes out, so a second click can't spend another key on this
        // chest; SetData unlocks it.
        if (btnChest is { Alive: true } button) button.Interactable = false;
        Send.SendMsg(SendType.TryOpenChest, m_id, goldNum, rt);
    }

    public void OpenChest(LevelRewardType type)
    {
        if (imgGoldGO is { Alive: true } badge)
        {
            badge.Active = type == LevelRewardType.Gold;
            if (type == LevelRewardType.Gold) Pay(badge.Transform);
        }
        isOpen = true;
        Fire("Open");
    }

    /// <summary>What the label shows flies to the counter, when it has been seen for a second.</summary>
    void Pay(Transform badge)
    {
        // Copied because ClearData sets goldNum to 0 when the window closes, perhaps before the
        // payout. With doubling, 20 shows as "20x2" and pays 40.
        int gold = goldNum;
        if (LevelRewardMgr.Instance.IsDouble)
        {
            if (txtGold is { Alive: true } text) text.text = gold + "x2";
            gold *= 2;
        }
        BigNumber amount = new(gold);
        GainCoinCtrl.Instance.promised.Add(amount);
        // The badge may be gone when the delay ends; the place taken now is used then.
        Vector3 from = badge.Position;
        ToolMgr.Instance.DelayCallBack(() =>
        {
            if (badge is { Alive: true }) from = badge.Position;
            GainCoinCtrl.Instance.promised.Remove(amount);
            Send.SendMsg(SendType.CollectCoin, LevelRewardMgr.Instance.KeyCount, from, amount);
        }, 1);
    }

    void Fire(string trigger)
    {
        if (animatorChest is { Alive: true } animator) animator.SetTrigger(trigger);
    }
}
