/*
 * Checks the user interface: panels and their closing, the wheel, the shop, alerts, the loading
 * bar, lists and toggles. Tests that open panels on a Stage first make a canvas with Screen and
 * give the shared OlmethyEnter a resource loader, which answers paths with objects built from
 * markup. They then open panels through the managers in GI and step the stage until effects and
 * callbacks are through. The last two tests use Mine instead and run the game with its own
 * content.
 */
using Morvane;
using Olmeth;
using SceneObject = Engine.SceneObject;

namespace MiniGames.Tests.GoldMiner;

public class PanelTests
{
    static SceneObject Make(string markup) => 
        ContentBuilder.Markup.Make<SceneObject>(markup, new ContentBuilder.TypeCatalog([typeof(GI).Assembly]));

    /// <summary>
    /// The loader calls back before it returns, which lets Create hand over the finished panel at
    /// once. With a late answer Create can only return null.
    /// </summary>
    static void Answer(Func<string, SceneObject?> find) => OlmethyEnter.Instance.resourceLoader = (path, done) => done(find(path));

    static Canvas Screen(Stage stage)
    {
        // The canvas object has to exist before InitCanvas is called, as MainCanvas is read right
        // after it.
        new SceneObject("UICanvas").Add<Canvas>();
        GI.UIMgr.InitCanvas();
        return GI.UIMgr.MainCanvas!;
    }

    [Fact]
    public void A_panel_ends_with_its_longest_effect_and_tells_its_result_once()
    {
        using Stage stage = new();
        Screen(stage);
        Answer(_ => Make("""
            <object stretch="true"><UIPanelBehaviour/><UIShowHideWithFade durationOut="0.3"/><UIShowHideWithScale durationOut="0.5"/></object>
            """));
        List<object?> closed = [];
        IUIPanelBehaviour older = GI.UIMgr.Create("panel", null, PanelMaskMode.ClickDisappear, closed.Add)!;
        IUIPanelBehaviour newer = GI.UIMgr.Create("panel")!;
        Assert.Same(newer, GI.UIMgr.GetPanel());
        Assert.Equal([older, newer], GI.UIMgr.GetAllPanelList());
        older.Result = "OK";
        Routine wait = older.WaitClose();
        stage.Step(8);
        older.Close();
        // The second Close must be ignored; otherwise the callback would report the result twice.
        older.Close();
        // A closing panel leaves the list at once, although its object lives on until the longer
        // of its two effects is over.
        Assert.Equal([newer], GI.UIMgr.GetAllPanelList());
        stage.Step(4);
        Assert.Empty(closed);
        stage.Step(3);
        Assert.Equal(["OK"], closed);
        Assert.False(wait.Running);
        Assert.Equal(1, GI.UIMgr.MainCanvasTransform!.ChildCount); // no mask is left
    }

    [Fact]
    public void Late_panels_find_their_opener_and_none_outlives_its_canvas()
    {
        using Stage stage = new();
        Canvas canvas = Screen(stage);
        // The callbacks are kept here, so the test decides when each request is answered.
        List<Action<EngineObject?>> waiting = [];
        OlmethyEnter.Instance.resourceLoader = (_, done) => waiting.Add(done);
        IUIPanelBehaviour? opened = null;
        // The callback runs once the panel is there, and GetPanel must already find the panel at
        // that moment.
        Assert.Null(GI.UIMgr.Create("panel", null, PanelMaskMode.None, canvas, null, _ => opened = GI.UIMgr.GetPanel()));
        waiting[0](Make("<object stretch=\"true\"/>"));
        Assert.NotNull(opened);
        GI.UIMgr.Create("panel");
        // The canvas goes while the second request is still open. The first panel goes with it,
        // and the second, arriving late, must not be entered in the list.
        EngineObject.DestroyNow(canvas.SceneObject);
        waiting[1](Make("<object stretch=\"true\"/>"));
        Assert.Empty(GI.UIMgr.GetAllPanelList());
    }

    [Fact]
    public void The_wheel_gives_what_it_stops_at()
    {
        using Stage stage = new();
        Screen(stage);
        Answer(path => Make(path == PrefabConfig.RewardPanel_path ? "<object stretch=\"true\"><RewardPanel/></object>" : """
            <object stretch="true"><LucklySpinPanel turnTable="#wheels" rewardRoot="#rewards"/>
              <object name="wheels"><object name="used"/><object name="other"/></object><object name="rewards" stretch="true"/>
            </object>
            """));
        LucklySpinPanel panel = (LucklySpinPanel)GI.UIMgr.Create("wheel")!;
        Transform wheel = panel.turnTable!.Find("used")!;
        HashSet<int> stops = [];
        for (int spin = 1; spin <= 30; spin++)
        {
            int[] owned = Owned();
            panel.StartRotate();
            panel.StartRotate(); // it turns already
            stage.Step(32);
            // The wheel rests on multiples of 45 degrees, give or take a small error. An angle of
            // 359.9 rounds to 8, which the remainder turns into sector 0.
            int sector = (int)MathF.Round(wheel.LocalAngles.Z / 45) % 8;
            stops.Add(sector);
            int[] prize = LucklySpinPanel.InitItem(1)![sector];
            // A prize whose first number is 1 is money and goes to index 0; otherwise the second
            // number tells the prop. The third is the amount.
            owned[prize[0] == 1 ? 0 : prize[1]] += prize[2];
            Assert.Equal(owned, Owned());
            // One reward per spin also proves that the second StartRotate had no effect.
            Assert.Equal(spin, panel.rewardRoot!.ChildCount);
        }
        Assert.InRange(stops.Count, 5, 8);

        int[] before = Owned();
        panel.StartRotate();
        stage.Step(5);
        panel.Close(); // the prize is drawn already
        stage.Step(40);
        // With the panel closed the wheel can't be read any more, so it is enough that one of the
        // prizes explains the change in what is owned.
        Assert.Contains(LucklySpinPanel.InitItem(1)!, prize =>
        {
            int[] after = [.. before];
            after[prize[0] == 1 ? 0 : prize[1]] += prize[2];
            return after.SequenceEqual(Owned());
        });

        // The order matters: money comes first, so a prop's number is also its index.
        static int[] Owned() => [GI.Data.Money, GI.Data.Prop1, GI.Data.Prop2, GI.Data.Prop3, GI.Data.Prop4];
    }

    [Fact]
    public void The_shop_takes_the_price_or_says_why_not()
    {
        using Stage stage = new();
        Screen(stage);
        List<string> asked = [];
        Answer(path =>
        {
            asked.Add(path);
            return Make(path == "shop" ? "<object stretch=\"true\"><BuyPropPanel/></object>" : "<object stretch=\"true\"/>");
        });
        BuyPropPanel Open(int prop) => (BuyPropPanel)GI.UIMgr.Create("shop", prop, PanelMaskMode.None, null)!;
        (GI.Data.Money, GI.Data.Prop1, GI.Data.Prop2) = (399, 1, 1);
        // 399 is not enough for prop 2. Nothing is taken, and the request for the Alert prefab
        // shows that the player is told.
        Open(2).OnClickBtnMoney();
        Assert.Equal((399, 1), (GI.Data.Money, GI.Data.Prop2));
        Assert.Equal(["shop", "FrameworkPrefabs/Alert"], asked);
        // Prop 1 costs 200, as the money falls from 399 to 199 while the stock rises by one.
        Open(1).OnClickBtnMoney();
        Assert.Equal((199, 2), (GI.Data.Money, GI.Data.Prop1));
    }

    [Fact]
    public void A_question_tells_the_answer_and_a_message_goes_by_itself()
    {
        using Stage stage = new();
        Screen(stage);
        Answer(path => Make(path.EndsWith("OK") ? """
            <object size="9 9"><AlertOK messageText="#txt" okBtn="#ok" okBtn1="#yes" cancelBtn="#no"/><object name="txt"><Text/></object>
              <object name="ok"><Button/></object><object name="yes"><Button/></object><object name="no"><Button/></object></object>
            """ : "<object size=\"9 9\"><Alert bg=\"#bg\" info=\"#txt\"/><object name=\"bg\" size=\"1 1\"/><object name=\"txt\"><Text/></object></object>"));
        List<string> answers = [];
        for (int i = 0; i < 2; i++)
        {
            AlertOK question = GI.AlertMgr.AlertOkAndCancel("Really?", () => answers.Add("yes"), () => answers.Add("no"))!;
            // A question with two answers uses okBtn1 and cancelBtn, so the single okBtn must be
            // hidden.
            Assert.Equal(("Really?", false), (question.messageText!.text, question.okBtn!.SceneObject.Active));
            (i == 0 ? question.okBtn1 : question.cancelBtn)!.OnClick.Invoke();
        }
        Assert.Equal(["yes", "no"], answers);

        Alert message = (Alert)GI.AlertMgr.Show("Well done")!;
        Assert.Equal(500, message.bg!.Layout!.Size.X);
        // Nobody closes the message: it is still there after 18 steps and gone after 24.
        stage.Step(18);
        Assert.True(message.Alive);
        stage.Step(6);
        Assert.False(message.Alive);
    }

    [Fact]
    public void The_loading_bar_ends_once_in_its_own_time()
    {
        using Stage stage = new();
        OlmethyEnter.Instance.resourceLoader = null; // the tables never come
        int ended = 0;
        LoadingBarPanel bar = EngineObject.Copy(Make("<object><LoadingBarPanel/></object>")).Get<LoadingBarPanel>()!;
        bar.SetLodingEndDelegate(() => ended++);
        // The callback must not come early, and the many steps after the end must not repeat it.
        // As no table is ever loaded here, the bar has to fill by time alone.
        stage.Step(10);
        Assert.Equal(0, ended);
        stage.Step(60);
        Assert.Equal((1, 1f), (ended, bar.curProgress));
    }

    [Fact]
    public void Lists_use_their_items_again()
    {
        using Stage stage = new();
        SceneObject list = EngineObject.Copy(Make("<object size=\"9 9\"><object name=\"Template\" size=\"1 1\"/></object>"));
        UIContainer container = new() { transform = list.Transform };
        container.Init(null);
        container.CreatSizeTemplate<UINode>(5);
        SceneObject first = container.GetItemByIndex<UINode>(0)!.gameObject;
        container.CreatSizeTemplate<UINode>(3);
        // Going from five items to three moves the two left over below HideRootObj instead of
        // destroying them, so that they can be used again.
        Assert.Equal((3, 2), (container.Count, list.Transform.Find("HideRootObj")!.ChildCount));
        container.ReleaseByIndex(0);
        Assert.Equal(2, container.Count);
        // A released item stays alive for later use, and the template itself stays inactive,
        // serving only to be copied.
        Assert.True(first.Alive && !list.Transform.Find("Template")!.SceneObject.Active);
    }

    [Fact]
    public void A_toggle_tells_taps_while_it_is_on_from_others()
    {
        using Stage stage = new();
        SceneObject o = EngineObject.Copy(Make("<object size=\"9 9\"><Toggle/><MorvaneToggle toggle=\"#/\"/></object>"));
        MorvaneToggle toggle = o.Get<MorvaneToggle>()!;
        List<string> heard = [];
        toggle.Init(_ => heard.Add("off"), null, 2, canSwitchOff: true);
        toggle.OnPointerClick(new());
        Assert.True(toggle.GetCurSelect());
        toggle.OnPointerClick(new());
        Assert.False(toggle.GetCurSelect());
        toggle.OnClickWhileIsOnEvent += _ => heard.Add("on");
        toggle.OnPointerClick(new());
        toggle.OnPointerClick(new());
        // Taps one and three come while the toggle is off and are heard as such. The second
        // switches it off silently, since nobody listens yet; the fourth reaches the new handler,
        // and the toggle then stays on.
        Assert.Equal((true, "off off on"), (toggle.GetCurSelect(), string.Join(' ', heard)));
    }

    [Fact]
    public void The_wheel_opens_by_its_path_and_shows_what_it_gives()
    {
        using Mine mine = new();
        mine.Open((2, 0, 0));
        // This panel comes from the program's own content through Mine, so its button and icon are
        // linked as they are in the game and not by markup written for a test.
        GI.UIMgr.Create(PrefabConfig.LucklySpinPanel_path);
        SceneObject.FindFirst<LucklySpinPanel>()!.spin1!.OnClick.Invoke();
        mine.Until(static () => SceneObject.FindFirst<RewardPanel>() is { Alive: true });
        Assert.StartsWith("luck", SceneObject.FindFirst<RewardPanel>()!.icon!.Sprite!.Name);
    }

    [Fact]
    public void Who_looks_at_a_panel_hears_of_the_levels_end_afterwards()
    {
        using Mine mine = new();
        mine.Open((2, 0, 0));
        GameUICanvas bar = GameUICanvas.Instance!;
        mine.Fire(0, 0);
        bar.settingBtn!.OnClick.Invoke();
        bar.settingBtn.OnClick.Invoke(); // a double tap
        // The game goes on beneath the panel: the hook brings in the level's only ore and swings
        // again.
        mine.Until(static () => Mine.Swings);
        mine.Run(1);
        // The level's end is held back while the panel is open, even a second after the hook has
        // returned.
        Assert.Empty(mine.Host.Messages);
        bar.settingBtn.OnClick.Invoke(); // too late
        ((SettingPanel)Assert.Single(GI.UIMgr.GetAllPanelList())).OnClickBtnClose();
        mine.Run(0.5f);
        // Said joins all messages, so this also shows that closing the panel sends the result
        // exactly once.
        Assert.Equal("Finish True 51", mine.Said);
        Assert.Empty(GI.UIMgr.GetAllPanelList());
    }
}
