/*
 * Shows nine chests, the keys left to open them and the way out. OnPreOpen refills the chests and
 * the key row; from then on messages from LevelRewardMgr drive it: OpenChest opens the matching
 * view, and both that and NewChestKey lead to RefreshKey. LevelRewardMgr owns the key count and
 * the opened count, which this window reads to choose what it shows. Chests and keys are copied
 * from hidden templates and kept for the next opening.
 */
namespace VelkorEnter;

/// <summary>Nine chests, and keys for some of them. Who leaves some over finds them before the next run.</summary>
public class ChestWindow : BaseWindowWrapper<ChestWindow>, IBackKey
{
    const int Keys = 3;

    [Runtime] public Text? txtTip;
    [Runtime] public Button? btnClose;
    [Runtime] public Image? imgKey;
    [Runtime] public SceneObject? chestGO;
    [Runtime] public LayoutRect? keyRT, chestRT, imgGoldRT;
    public readonly List<Image> chestKeyList = [];
    public readonly List<ChestItemView> itemProxyList = [];
    public string colorShowKey = "FFCD00FF", colorHideKey = "00000052";
    [Runtime] public int ClickCount;

    public override void InitCtrl()
    {
        txtTip = Util.GetChildControl<Text>(SceneObject, "Root/txtTip");
        btnClose = Util.GetChildControl<Button>(SceneObject, "Root/btnClose");
        imgKey = Util.GetChildControl<Image>(SceneObject, "Root/OpenChest/Key/imgKey");
        keyRT = Transform.Find("Root/OpenChest/Key") as LayoutRect;
        chestRT = Transform.Find("Root/OpenChest/chestRoot") as LayoutRect;
        imgGoldRT = Transform.Find("Root/txtCoin/ImgCoin") as LayoutRect;
        if (Transform.Find("Root/OpenChest/chestRoot/chest") is { Alive: true } chest) chestGO = chest.SceneObject;
        if (imgKey is { Alive: true } key) key.SceneObject.Active = false;
        if (chestGO is { Alive: true } template) template.Active = false;
        CreateKey();
    }

    public void CreateKey()
    {
        if (imgKey is not { Alive: true } template) return;
        for (int i = 0; i < Keys; i++)
        {
            // Copies are made only for places still empty, so a second call adds none.
            if (i >= chestKeyList.Count) chestKeyList.Add(EngineObject.Copy(template, keyRT)!);
            chestKeyList[i].SceneObject.Active = true;
        }
    }

    public override void OnPreOpen()
    {
        ClickCount = 0;
        RefreshList();
        RefreshKey();
        if (TopWindow.Instance is { Alive: true } bar) bar.RefreshBtn(false, false, null);
    }

    public override void OnPreClose()
    {
        if (TopWindow.Instance is { Alive: true } bar) bar.RefreshBtn(true, false, null);
    }

    (SendType, BroadcastCallBack)[] Heard =>
    [
        (SendType.OpenChest, OnOpenChest), (SendType.NewChestKey, OnNewChestKey), (SendType.ShowChestClose, OnShowChestClose),
    ];

    public override void InitMsg()
    {
        if (btnClose is { Alive: true } button) button.OnClick.Add(OnBtnAdCloseClick);
        Send.RegisterMsg(Heard);
    }

    public override void ClearMsg()
    {
        if (btnClose is { Alive: true } button) button.OnClick.Remove(OnBtnAdCloseClick);
        Send.UnregisterMsg(Heard);
    }

    protected override void OnUpdate()
    {
        // The chest views are no components, so they get their frame call from here.
        foreach (ChestItemView chest in itemProxyList) chest.OnUpdate();
    }

    public override void OnClose()
    {
        // Hides the chests and zeroes their gold; a payout already under way keeps its own copy of
        // the amount.
        foreach (ChestItemView chest in itemProxyList) chest.ClearData();
        base.OnClose();
    }

    public void RefreshList()
    {
        // All are emptied first, so that without a template none is left showing.
        foreach (ChestItemView chest in itemProxyList) chest.ClearData();
        if (chestGO is not { Alive: true } template) return;
        for (int id = 0; id < LevelRewardMgr.CHEST_COUNT; id++)
        {
            int gold = LevelRewardMgr.Instance.GetChestGold();
            if (id >= itemProxyList.Count) itemProxyList.Add(new(EngineObject.Copy(template, chestRT)!, id));
            itemProxyList[id].SetData(gold);
        }
    }

    public void RefreshKey()
    {
        LevelRewardMgr reward = LevelRewardMgr.Instance;
        // With 2 keys, places 0 and 1 get colorShowKey and place 2 gets colorHideKey.
        for (int i = 0; i < chestKeyList.Count; i++)
            chestKeyList[i].Color = ToolMgr.Instance.HtmlToColor(i < reward.KeyCount ? colorShowKey : colorHideKey);
        // There are three cases. With chests and keys left, the key row shows and the close button
        // is hidden; with chests but no keys, the tip and the close button take over; with all
        // nine open, the close button shows, the tip is hidden and the key row stays as it was.
        bool all = reward.IsOpenAllChest(), keys = reward.IsKeyEnough();
        if (!all) Show(keyRT, keys);
        Show(txtTip, !all && !keys);
        Show(btnClose, all || !keys);
    }

    static void Show(Component? part, bool shown)
    {
        if (part is { Alive: true }) part.SceneObject.Active = shown;
    }

    /// <summary>
    /// The message holds the ID, the keys left and the reward type; the middle one is passed over,
    /// since RefreshKey reads the count itself.
    /// </summary>
    void OnOpenChest(object[] _objs)
    {
        (int id, LevelRewardType type) = ((int)_objs[0], (LevelRewardType)_objs[2]);
        itemProxyList.Find(chest => chest.ID == id)?.OpenChest(type);
        RefreshKey();
    }

    void OnNewChestKey(object[] _objs) => RefreshKey();
    void OnShowChestClose(object[] _objs) { }

    /// <summary>
    /// This way out also restarts through BattleCtrl; OnBtnCloseClick, which the back key uses,
    /// does not.
    /// </summary>
    public void OnBtnAdCloseClick()
    {
        SoundMgr.Instance.PlaySound("click");
        CloseWindow();
        BattleCtrl.Instance.Restart();
        Send.SendMsg(SendType.CloseChest);
    }

    public void OnBtnCloseClick()
    {
        SoundMgr.Instance.PlaySound("click");
        CloseWindow();
        Send.SendMsg(SendType.CloseChest);
        ClickCount = 0;
    }

    public bool OnBackKey()
    {
        OnBtnCloseClick();
        return true;
    }

    public void OnBtnAdClick()
    {
        SoundMgr.Instance.PlaySound("click");
        RewardAddChestKey();
    }

    /// <summary>
    /// On this message LevelRewardMgr sets the keys to three, turns doubling on and sends
    /// NewChestKey, which redraws the keys.
    /// </summary>
    public void RewardAddChestKey()
    {
        ClickCount = 0;
        Send.SendMsg(SendType.AddChestKey, true);
    }

    public LayoutRect? GetGoldRT() => imgGoldRT;
}
