/*
 * Runs the skin window: pages side by side on a strip, a dot for each page, and models of the
 * skins in use. InitCtrl finds the parts and makes the pages, OnPreOpen returns to the Item page,
 * and OnUpdate drives the light of each SkinPanel. A UseSkinChange message refreshes the cells and
 * the models. After a drag, CheckType picks the nearest page and a tween brings the strip there.
 */
namespace VelkorEnter;

/// <summary>Shows the rider as he is, and the skins that he has or could have.</summary>
public class SkinWindow : BaseWindowWrapper<SkinWindow>, IBackKey
{
    [Runtime] public Transform? wheelModel, playerModel, skinPanel;
    [Runtime] public ScrollProxy? scroll;
    [Runtime] public LayoutRect? panel;
    [Runtime] public SkinType curTypePage = SkinType.Item;
    public readonly Dictionary<SkinType, SkinPanel> panelDic = [];
    public float offsetX = 578;
    [Runtime] public new Tween? tweener;
    [Runtime] public Image? imgPoint;
    public readonly Dictionary<SkinType, Image> pointDic = [];
    public string curColor = "FFDB47FF", lockColor = "00000086";

    public override void InitCtrl()
    {
        (wheelModel, playerModel) = (Transform.Find("Root/skin/model/wheelModel"), Transform.Find("Root/skin/model/playerModel"));
        if (Transform.Find("Root/panel") is { Alive: true } area) scroll = area.SceneObject.GetOrAdd<ScrollProxy>();
        panel = Transform.Find("Root/panel/layout") as LayoutRect;
        skinPanel = Transform.Find("Root/panel/layout/skinBg");
        imgPoint = Util.GetChildControl<Image>(SceneObject, "Root/Points/Image");
        // The first dot serves only as a template and stays hidden; AddPoint switches each copy
        // on.
        if (imgPoint is { Alive: true } point) point.SceneObject.Active = false;
        if (panel is not { Alive: true } strip) return;
        Transform[] pages = strip.Children.ToArray();
        // The order of the children decides the type: the first page gets SkinType 1, the second
        // 2. ScrollEndDrag counts on the same order.
        for (int k = 0; k < pages.Length; k++) AddPage((SkinType)(k + 1), pages[k].SceneObject);
    }

    void AddPage(SkinType type, SceneObject page)
    {
        panelDic[type] = new(type, page);
        AddPoint(type);
    }

    public void AddPoint(SkinType type)
    {
        if (imgPoint is not { Alive: true } template) return;
        Image dot = EngineObject.Copy(template, template.Transform.Parent)!;
        dot.SceneObject.Active = true;
        pointDic[type] = dot;
    }

    public override void OnPreOpen()
    {
        // A tween left from the last time would pull the strip away from its start, so it is
        // stopped before the position is set.
        StopPaging();
        curTypePage = SkinType.Item;
        if (panel is { Alive: true } strip) strip.AnchoredPosition = default;
        // True stops a light that was still running, so that ChangeModel in the next line is not
        // held back by it.
        RefreshList(true);
        ChangeModel();
    }

    public override void InitMsg()
    {
        Send.RegisterMsg(SendType.UseSkinChange, UseSkinChange);
        if (scroll is not { Alive: true } area) return;
        // ClearMsg must take off the same handlers that are added here, or the next InitMsg would
        // make each drag count twice.
        area.beginDragAction += ScrollStartDrag;
        area.endDragAction += ScrollEndDrag;
    }

    public override void ClearMsg()
    {
        Send.UnregisterMsg(SendType.UseSkinChange, UseSkinChange);
        if (scroll is not { Alive: true } area) return;
        area.beginDragAction -= ScrollStartDrag;
        area.endDragAction -= ScrollEndDrag;
    }

    public override void OnClose()
    {
        base.OnClose();
        if (TopWindow.Instance is { Alive: true } bar) bar.RefreshBtn(true, false, null);
    }

    public bool OnBackKey()
    {
        CloseWindow();
        return true;
    }

    public override void Clear()
    {
        base.Clear();
        panelDic.Clear();
        pointDic.Clear();
    }

    protected override void OnUpdate()
    {
        // A page that ends its light calls ChangeModel from within this loop, so ChangeModel may
        // read panelDic but must not add or remove pages.
        foreach (SkinPanel page in panelDic.Values) page.OnUpdate();
    }

    public void RefreshList(bool open)
    {
        if (!panelDic.ContainsKey(SkinType.Item) && skinPanel is { Alive: true } template)
            AddPage(SkinType.Item, EngineObject.Copy(template.SceneObject, template.Parent));
        // Only the Item page is given a group. On other pages skinGroup stays null, so their
        // Refresh and OnBuyClick return at once.
        if (panelDic.TryGetValue(SkinType.Item, out SkinPanel? page))
            page.SetData(SkinMgr.Instance.GetSkinGroup(BattleCtrl.Instance.curGameType, SkinType.Item), open);
    }

    void UseSkinChange(object[] _objs)
    {
        RefreshList(false);
        ChangeModel();
    }

    /// <summary>Shows the skins in use, but keeps a new one secret until the light has stopped.</summary>
    public void ChangeModel()
    {
        // SkinPanel clears inRandom before it calls this at the end of its run; in the other order
        // the new skin would not appear.
        if (panelDic.Values.Any(page => page.inRandom)) return;
        GameType game = BattleCtrl.Instance.curGameType;
        int stick = SkinMgr.Instance.GetCurUseSkin(game, SkinType.Item);
        if (playerModel is { Alive: true } rider) rider.SceneObject.Active = stick != SkinMgr.HidesRider;
        ShowOnly(wheelModel, stick);
        ShowOnly(playerModel, SkinMgr.Instance.GetCurUseSkin(game, SkinType.Player));
        foreach ((SkinType type, Image dot) in pointDic)
            dot.Color = ToolMgr.Instance.HtmlToColor(type == curTypePage ? curColor : lockColor);

        static void ShowOnly(Transform? model, int id)
        {
            if (model is not { Alive: true } holder || holder.Find("skin") is not { Alive: true } skins) return;
            // The children are named by skin id, so id 3003 switches on the child "3003" and the
            // others off. If no name matches, none is shown.
            foreach (Transform skin in skins.Children.ToArray()) skin.SceneObject.Active = skin.Name == id.ToString();
        }
    }

    // ---- pages ----

    void StopPaging()
    {
        tweener?.Kill();
        Scrolls(true);
    }

    void Scrolls(bool on)
    {
        if (scroll is { Alive: true, scrollRect: { Alive: true } area }) area.Enabled = on;
    }

    void ScrollStartDrag(Vector2 place) => tweener?.Kill();

    void ScrollEndDrag(Vector2 place)
    {
        if (panel is not { Alive: true } strip) return;
        // Scrolling is off while the tween runs, so that the two don't both move the strip.
        Scrolls(false);
        // CheckType has to come first: ChangeModel colours the dots by curTypePage, and the tween
        // takes its target from it.
        CheckType(strip.AnchoredPosition);
        ChangeModel();
        // Each page is offsetX wide: type 1 rests at 0, type 2 at -578 and type 3 at -1156.
        tweener = Tween.MoveAnchored(strip, new(-offsetX * ((int)curTypePage - 1), strip.AnchoredPosition.Y), 0.25f)
            .OnDone(() => Scrolls(true));
    }

    /// <summary>Which page lies nearest to where the strip was left.</summary>
    public void CheckType(Vector2 place)
    {
        // A page farther away than offsetX is not taken; if none is near enough, the choice stays
        // at Item.
        float best = offsetX;
        curTypePage = SkinType.Item;
        foreach ((SkinType type, SkinPanel page) in panelDic)
        {
            Vector3 at = page.go.Transform.LocalPosition;
            // The strip moves against its pages, hence the minus, and a page's x counts half. With
            // the strip at (-500, 0), a page at (1156, 0) is 578 - 500 = 78 away and one at (0, 0)
            // is 500 away, so the first wins.
            float distance = Vector2.Distance(new(at.X * 0.5f, at.Y), -place);
            // At equal distance the page that comes later in the loop wins.
            if (distance > best) continue;
            (best, curTypePage) = (distance, type);
        }
    }
}
