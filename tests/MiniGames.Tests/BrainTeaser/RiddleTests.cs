/*
 * Checks the game around the riddles: loading, pages and their buttons, coins, hints,
 * advertisements, purchases, saved values, tables and events. Most of it is driven through Game,
 * the panels' OnButtonClick and the pointer, and time passes with Run or Until, because pages,
 * coins and closing need pictures to take effect. The managers and preferences looked at are
 * static, so a value that a test sets or saves stays for its later steps. How the host answers
 * depends on manner, which a test may change while it runs.
 */
using MiniGames.Tests.BrainTeaser.Players;
using ryx;
using ryxTessolin.Plugins.Corvane.VemCore.ExSQLite;
using ryxTessolin.Plugins.Corvane.VemCore.Manager;
using ryxTessolin.Plugins.Corvane.VemCore.ResourceManager;
using ryxTessolin.Plugins.Corvane.VemCore.Sdk;
using ryxTessolin.Plugins.Corvane.VemCore.Sdk.Center;
using ryxTessolin.Plugins.Corvane.VemCore.Utils;
using ryxTessolin.RovoveRidor02.Scripts.UI;
using ryxTessolin.Scripts.BC;
using ryxTessolin.Scripts.Common;
using ryxTessolin.Scripts.Level;
using ryxTessolin.Scripts.Tables;
using ryxTessolin.Scripts.UI;
using Kit = ryxTessolin.RovoveRidor02.Scripts.Manager;

namespace MiniGames.Tests.BrainTeaser;

/// <summary>The brain-teaser with the program's content, opened by a host that answers at once, later, or in disorder.</summary>
public sealed class RiddleTests : RiddleTable
{
    /// <summary>
    /// Looked up anew on each use, since a level that is opened again has new components. Single
    /// fails when there are none or two, so it also shows that an old level has gone.
    /// </summary>
    static ClickLevelBehavior0 Riddle => Assert.Single(SceneObject.FindAll<ClickLevelBehavior0>());
    static int Marks => SceneObject.FindAll<ryxTessolin.RovoveRidor02.Scripts.Components.ComponentMgr>().Length;

    [Fact]
    public void Buttons_rest_while_a_mark_is_shown_and_what_is_set_free_flies_away()
    {
        Open(2);
        ButtonsLevelBehavior0 ducks = SceneObject.FindFirst<ButtonsLevelBehavior0>()!;
        // The buttons must rest at once and be free again after 1.5 s, before Solve needs them.
        ducks.OnButtonClick(2);
        Assert.All(ducks.buttons, static button => Assert.False(button.Interactable));
        Run(1.5f);
        Assert.All(ducks.buttons, static button => Assert.True(button.Interactable));
        RiddlePlayer.Solve(this);
        Until(static () => Result is { Alive: true });
        Assert.Equal(2, GameDataMgr.Instance.PassedIndex);
        Result!.OnButtonClick("Btn_Next");
        Run(0.5f);
        Vector3 held = SceneObject.Find("Paper")!.Transform.Position;
        RiddlePlayer.Solve(this);
        Run(1.8f);
        MoveToTarget flight = SceneObject.Find("Paper")!.Get<MoveToTarget>()!;
        // On arrival the flight switches itself off, exactly at the target's place. Return must
        // set it going again, and the higher speed brings it home within 0.4 s.
        Assert.Equal((flight.Target!.Position, false), (flight.Transform.Position, flight.Enabled));
        flight.Speed = 60;
        flight.Return();
        Run(0.4f);
        Assert.Equal(held, flight.Transform.Position);
    }

    [Theory, InlineData(Manner.AtOnce), InlineData(Manner.NextFrame), InlineData(Manner.Shuffled)]
    public void A_riddle_is_touched_wrongly_solved_and_left(Manner how)
    {
        manner = how;
        // Counted before the game opens, inactive ones included, so that the same count after
        // Close shows that nothing was left behind.
        int before = SceneObject.FindAll<Transform>(includeInactive: true).Length;
        Game.Open(1, Load, host.Hear);
        if (how != Manner.AtOnce) Assert.Equal(GAME_STATE.LOADING, Game.State());
        Until(static () =>
        {
            if (Game.State() == GAME_STATE.PLAYING) return true;
            Assert.DoesNotContain(SceneObject.FindAll<Camera>(), static camera => camera.ActiveAndEnabled); // the last picture stays
            return false;
        });
        Run(0.5f);
        Assert.Equal("Who is the biggest?", GameMgr.Instance!.Title!.text);

        Touch(Riddle.OtherItems![0]);
        Assert.Equal(1, Marks);
        Touch(Riddle.MainItem!); // too early
        Assert.True(Riddle.isStopped);
        Until(static () => !Riddle.isStopped);
        Run(0.1f);
        Assert.Equal((0, 0), (Marks, GameDataMgr.Instance.PassedIndex));

        Touch(Riddle.MainItem!);
        Assert.True(Riddle.MainItem!.Transform.Find("Done")!.SceneObject.Active);
        Assert.Equal(1, GameDataMgr.Instance.PassedIndex); // whatever happens during the cheers
        GameMgr.Instance.PlayEndParticle(); // it can be won once
        Until(static () => Result is { Alive: true });
        Run(4);
        // The win is saved before its coins are taken: level 1 is noted while the money is still
        // 0.
        Assert.Equal((1, 0), (Preferences.GetInt("_passedIndex"), GameDataMgr.Instance.Money));
        Assert.True(Result!.GetUIComponent<Button>("Btn_Get")!.ActiveAndEnabled);
        Assert.True(Result.GetUIComponent<Button>("Btn_RemoveADS")!.SceneObject.Active);
        Result.OnButtonClick("Btn_Get");
        Result.OnButtonClick("Btn_Get"); // coins come once
        Run(0.8f);
        // Coins may still be on their way after 0.8 s, so the sum can lie anywhere up to 50.
        // Leaving by Btn_Next must bring it to exactly 50, although Btn_Get was pressed twice.
        Assert.InRange(GameDataMgr.Instance.Money, 0, 50);
        Result.OnButtonClick("Btn_Next"); // also those in flight
        Run(1);
        Assert.Equal((50, 2), (GameDataMgr.Instance.Money, GameDataMgr.Instance.LevelIndex));
        RiddlePlayer.Solve(this);
        Run(5);
        Result.OnButtonClick("Btn_GetDouble");
        Run(4);
        // Doubling adds 100 to the 50 from level 1. The replayed win below adds 50 more, which
        // makes the 200 at the end.
        Assert.Equal(150, GameDataMgr.Instance.Money);
        Assert.False(Result.GetUIComponent<Button>("Btn_Get")!.ActiveAndEnabled);
        Assert.Empty(SceneObject.FindAll<AdMaskPanel>()); // what came at once needs no mask
        Result.OnButtonClick("Btn_Replay");
        Run(1);
        RiddlePlayer.Solve(this);
        Run(5);
        Assert.False(Result.GetUIComponent<Button>("Btn_RemoveADS")!.SceneObject.Active); // only after a first win
        Result.OnButtonClick("Btn_ReturnToHome");
        // Three wins have been played by now, yet the host hears Finish once, when the player goes
        // home.
        Assert.Equal(["Finish True True 0"], host.Messages);
        Assert.Equal((200, 2), (GameDataMgr.Instance.Money, GameDataMgr.Instance.PassedIndex));

        Game.Close();
        Run(0.2f);
        Assert.Equal("Close", host.Messages[^1]);
        Assert.Equal(before, SceneObject.FindAll<Transform>(includeInactive: true).Length);
        Assert.Empty(Kit.EventManager.Instance.Names);
        Assert.Empty(missing);
        Open(3);
        Assert.Equal((3, 2), (GameDataMgr.Instance.LevelIndex, GameDataMgr.Instance.PassedIndex));
    }

    /// <summary>While the tick still swells, during the cheers, and on the result's page.</summary>
    [Theory, InlineData(0), InlineData(1.5f), InlineData(4)]
    public void Won_is_won_however_the_player_goes_on(float after)
    {
        // Five ways out of a won level: closing, beginning again, failing, the back key, and
        // opening another level over it. Even Fail must not undo the win.
        Action[] ways =
        [
            Game.Close, Game.Reset, Game.Fail, static () => Assert.True(SceneObject.FindFirst<BasePanel>()!.OnBackKey()),
            () => Game.Open(1, Load, host.Hear),
        ];
        foreach (Action way in ways)
        {
            // The ways share one set of preferences, so both values go back to 0, or the win of
            // the way before would hide a missing one.
            foreach (string kept in (string[])["_passedIndex", "_money"]) Preferences.SetInt(kept, 0);
            Open(2);
            host.Messages.Clear();
            RiddlePlayer.Solve(this);
            Run(after);
            if (after < 2) UIManager.Instance.GetPanel<GamePanel>(UIDefine.GamePanel)!.OnButtonClick("Btn_Hint"); // too late
            Assert.Equal(0, GameDataMgr.Instance.Bulb);
            way();
            // Checked without a picture in between: the way itself has to report the win, and
            // before it says anything else.
            Assert.Equal("Finish True True 0", host.Messages[0]);
            Run(4);
            Game.Close();
            Assert.Equal((2, 50), (Preferences.GetInt("_passedIndex"), Preferences.GetInt("_money")));
            Assert.Single(host.Messages, static said => said.StartsWith("Finish", StringComparison.Ordinal));
        }
        Preferences.SetInt("_money", 0);
        Open(4);
        RiddlePlayer.Solve(this);
        Run(after);
        // Here the world goes away before the game is closed, and Close runs after a second world
        // is made. The win must be saved all the same. The money was set to 0 above, so the 50
        // come from level 4.
        host.World.Dispose(); // the window is closed
        using World next = new();
        Game.Close();
        Assert.Equal((4, 50), (Preferences.GetInt("_passedIndex"), Preferences.GetInt("_money")));
    }

    [Fact]
    public void Again_begins_anew_and_a_wrong_number_saves_nothing()
    {
        Open(1);
        Touch(Riddle.OtherItems![0]);
        Game.Reset();
        Run(4);
        Assert.Empty(host.Messages);
        Assert.False(Riddle.isStopped);
        Assert.Equal("Who is the biggest?", GameMgr.Instance!.Title!.text);
        foreach (int wrong in (int[])[0, Count + 1]) Assert.Throws<ArgumentOutOfRangeException>(() => Game.Open(wrong, Load, host.Hear));
        Assert.Equal(0, Preferences.GetInt("_passedIndex"));
    }

    [Fact]
    public void It_can_be_left_at_any_moment_and_opened_again()
    {
        manner = Manner.Shuffled;
        int before = SceneObject.FindAll<Transform>(includeInactive: true).Length;
        // Leaves after 0 to 39 pictures, so that Close falls on different states of loading, the
        // first time before an answer has been given out. Answers still in late come in a later
        // Step and must not leave objects behind.
        for (int frames = 0; frames < 40; frames++)
        {
            Game.Open(1, Load, host.Hear);
            for (int i = 0; i < frames; i++) Step();
            Game.Close();
            Step();
            Assert.Equal(before, SceneObject.FindAll<Transform>(includeInactive: true).Length);
        }
        Open(1);
        Assert.Equal("Who is the biggest?", GameMgr.Instance!.Title!.text);
    }

    [Fact]
    public void Only_the_latest_wish_for_a_level_or_a_panel_appears()
    {
        Open(1);
        manner = Manner.NextFrame;
        // Both levels are asked for before a picture passes, and the older wish must be dropped.
        // After CloseCur further down, the answer for level 7 must open nothing.
        LevelMgr.Instance.Open(2);
        LevelMgr.Instance.Open(4);
        Run(0.2f);
        Assert.Same(LevelMgr.Instance.curLevel, Riddle.SceneObject);
        LevelMgr.Instance.Open(7);
        LevelMgr.Instance.CloseCur();
        Run(0.2f);
        Assert.Empty(SceneObject.FindAll<LevelBehavior>());

        UIManager panels = UIManager.Instance;
        panels.Close(UIDefine.GamePanel);
        panels.Open<GamePanel>(UIDefine.GamePanel, UILayer.mid);
        // Hidden before its answer has come, the panel must not appear, and Show returns false.
        // OpenSafe called twice must then give one panel, although the first call is still waiting
        // for its content.
        panels.Hide(UIDefine.GamePanel);
        Run(0.2f);
        Assert.False(panels.Show(UIDefine.GamePanel));
        panels.OpenSafe<GamePanel>(UIDefine.GamePanel, UILayer.mid);
        panels.OpenSafe<GamePanel>(UIDefine.GamePanel, UILayer.mid);
        Run(0.2f);
        Assert.Single(SceneObject.FindAll<GamePanel>());
    }

    /// <summary>
    /// Overrides nothing but Clear and gives no answer of its own, so the mask over the page stays
    /// until Btn_Replay takes it away.
    /// </summary>
    sealed class SlowAdvertisements : ADSDK
    {
        public override void Clear() { }
    }

    [Fact]
    public void Who_begins_again_before_an_advertisement_has_answered_can_play()
    {
        ADCenter.Instance.AddSDK(new SlowAdvertisements());
        try
        {
            Open(1);
            GameMgr.Instance!.ShowResult();
            Until(static () => Result is { ActiveAndEnabled: true });
            Result!.OnButtonClick("Btn_GetDouble");
            Run(0.2f);
            Assert.Single(SceneObject.FindAll<AdMaskPanel>());
            Result.OnButtonClick("Btn_Replay");
            Run(0.2f);
            Assert.Empty(SceneObject.FindAll<AdMaskPanel>());
        }
        finally { ADCenter.Instance.Destroy(); }
    }

    [Fact]
    public void A_hint_costs_a_bulb_and_is_shown_until_the_level_begins_again()
    {
        GameDataMgr.Instance.Bulb = 1;
        Open(1);
        GamePanel panel = UIManager.Instance.GetPanel<GamePanel>(UIDefine.GamePanel)!;
        panel.OnButtonClick("Btn_Hint");
        Text hint = panel.GetUIComponent<Text>("Txt_Hint")!;
        Assert.True(hint.ActiveAndEnabled);
        Assert.Equal(("Whatever is far away looks small.", 0), (hint.text, GameDataMgr.Instance.Bulb));
        // Reset begins the level again without a new bulb: the hint goes, and the button to ask
        // for one is back.
        Game.Reset();
        Assert.False(hint.ActiveAndEnabled);
        Assert.True(panel.GetUIComponent<Button>("Btn_Hint")!.ActiveAndEnabled);
    }

    [Theory, InlineData(Manner.AtOnce), InlineData(Manner.Shuffled)]
    public void The_level_list_offers_what_is_passed_and_the_next_one(Manner how)
    {
        Preferences.SetInt("_passedIndex", 45);
        manner = how;
        Open(1);
        UIManager panels = UIManager.Instance;
        panels.Show(UIDefine.LevelPanel);
        Run(0.5f);
        LevelPanel list = panels.GetPanel<LevelPanel>(UIDefine.LevelPanel)!;
        // The bar's value falls as the player gets on: 45 passed of 90 riddles would give 0.5.
        // Three decimals are compared.
        Assert.Equal(1 - 45f / Count, list.GetUIComponent<Scrollbar>("Scrollbar Vertical")!.Value, 3);
        Button[] levels = [.. Enumerable.Range(1, Count).Select(level => list.GetUIComponent<Button>($"{level}")!)];
        // The 45 that are passed and the next one. The array counts from 0, so levels[45] is level
        // 46, the one whose button moves below.
        Assert.Equal(46, levels.TakeWhile(static level => level.Interactable).Count());
        Assert.DoesNotContain(levels[46..], static level => level.Interactable);
        Assert.Equal(3, levels.Select(static level => level.Get<Image>()!.Sprite!.Texture).Distinct().Count());
        Vector3 next = levels[45].Transform.LocalPosition, other = levels[44].Transform.LocalPosition;
        Until(() => levels[45].Transform.LocalPosition != next);
        Assert.Equal(other, levels[44].Transform.LocalPosition);

        list.OnButtonClick("46");
        Run(0.5f);
        Assert.Equal((46, false), (GameDataMgr.Instance.LevelIndex, list.SceneObject.Active));
        Assert.Equal(45, GameDataMgr.Instance.PassedIndex);
    }

    [Fact]
    public void Signing_in_is_offered_once_a_day_from_the_second_day_on()
    {
        GameDataMgr data = GameDataMgr.Instance;
        data.SignTipFirstOpenEvent();
        Assert.Equal((DateTime.Today.Year, DateTime.Today.DayOfYear), (Preferences.GetInt("LoginYear"), Preferences.GetInt("LoginDay")));
        // A year back on the same day of the year: this is another day only if the year is
        // compared, too.
        Preferences.SetInt("LoginYear", DateTime.Today.Year - 1);
        List<string> asked = [];
        // The paths are collected and not answered, so no panel arrives. The second call on the
        // same day must still not ask for it again.
        Kit.ResMgr.Instance.SetLoadFun((path, _) => asked.Add(path));
        Kit.BaseManager.Root = new("Root");
        data.SignTipFirstOpenEvent();
        data.SignTipFirstOpenEvent();
        Assert.Single(asked, static path => path.EndsWith("signinpanel.prefab", StringComparison.Ordinal));
        UIManager.Instance.Clear();
    }

    [Fact]
    public void Who_buys_playing_without_advertisements_has_it()
    {
        Open(1);
        RiddlePlayer.Solve(this);
        Run(5);
        Result!.OnButtonClick("Btn_RemoveADS");
        PurchaseCenter.Instance.CallDidPurchaseCancelCallback();
        Assert.True(Result.GetUIComponent<Button>("Btn_RemoveADS")!.Interactable);
        Result.OnButtonClick("Btn_RemoveADS");
        // The purchase is noted in _subs at once, while the 50 coins of the win are not yet in the
        // saved money; Close adds them.
        PurchaseCenter.Instance.CallDidPurchaseFinishedCallback(null);
        Assert.Equal((1, 0), (Preferences.GetInt("_subs"), Preferences.GetInt("_money")));
        Game.Close(); // whoever leaves by the back key has his coins, too
        Assert.Equal(50, Preferences.GetInt("_money"));
    }

    [Fact]
    public void The_page_of_levels_opens_one_notes_what_the_game_says_and_closes_it()
    {
        SceneObject page = new("Page"), pattern = new("level", page.Transform);
        pattern.Add<Button>();
        foreach (string child in (string[])["shade", "number"]) new SceneObject(child, pattern.Transform).Add<Text>();
        LevelManager levels = page.Add<LevelManager>();
        (levels.levelItem, levels.levelRoot, levels.levelNum) = (pattern, page.Transform, 5);
        levels.said = new SceneObject("said").Add<Text>();
        Step();
        Assert.Equal(5, page.Transform.ChildCount);
        // Children are counted from 0, so Child(3) is the button of level 4.
        page.Transform.Child(3).SceneObject.Get<Button>()!.OnClick.Invoke();
        Until(static () => Game.State() == GAME_STATE.PLAYING);
        Assert.Equal((4, false), (GameDataMgr.Instance.LevelIndex, page.Active));
        Game.Finish();
        // After Finish the game closes by itself with a delay: 2.5 s later the state is still
        // FINISH, and after one more second it is NONE and the page is back.
        Run(2.5f);
        Assert.Equal(GAME_STATE.FINISH, Game.State());
        Run(1);
        Assert.Equal((GAME_STATE.NONE, true, "Finish True True 0\nClose "), (Game.State(), page.Active, levels.said.text));
    }

    /// <summary>
    /// The fields are joined with a bar to compare them. Doubled quotes inside a quoted field give
    /// one, a comma at the end gives an empty last field, a quote left open takes the line's end
    /// into the field, and a quote in the middle of an unquoted field is plain text.
    /// </summary>
    [Theory]
    [InlineData("a,\"b,c\",d", "a|b,c|d")]
    [InlineData("\"say \"\"no\"\"!\",b", "say \"no\"!|b")]
    [InlineData("a,b,", "a|b|")]
    [InlineData("a,\"b,c", "a|b,c\r\n")]
    [InlineData("5\" wide,b", "5\" wide|b")]
    [InlineData("\"\",b", "|b")]
    public void Lines_of_tables_are_split(string line, string fields) => Assert.Equal(fields, string.Join('|', MyReadCSV.ParseLine(line)));

    [Fact]
    public void Tables_are_read_by_key_and_by_place()
    {
        Assert.Throws<FormatException>(static () => MyReadCSV.ParseLine("\"a\"b,c"));
        Open(1);
        StaticPool tables = StaticPool.GetInstance();
        Assert.Equal((Count, 50), (tables.Get<LevelStatic>().Count, tables.Get<GlobalConfigStatic>().GetByKey(5)!.Param1));
        Assert.StartsWith(ResourceLoad.GetUpdateResPath(), FileUtils.Instance.FullPathForFilename("Release/DB/store.db"));
        StoreStatic store = tables.Get<StoreStatic>();
        // Get counts places from 0, and GetByKey looks for the key. The last of the five rows is
        // Get(4), so Get(5) is past the end and gives null, as the missing key 6 does.
        Assert.Equal((5, 800, 5), (store.Count, store.Get(4)!.CostCount, store.GetByKey(5)!.Id));
        Assert.Null(store.Get(5));
        Assert.Null(store.GetByKey(6));
        Assert.Equal([2, 3, 4, 5], tables.Get<StoreStatic>().GetByComboKey(new() { ["cost"] = "2" })!.Select(static row => row.Id));
    }

    [Fact]
    public void An_event_has_one_kind_of_argument_as_long_as_somebody_listens()
    {
        Kit.EventManager events = new();
        List<string> heard = [];
        void Hear() => heard.Add("call");
        // The same listener added twice is called twice, and one removal takes away one of them:
        // two calls and then one make the 3 below.
        events.AddListener("x", Hear);
        events.AddListener("x", Hear);
        events.TriggerEvent("x");
        events.RemoveListener("x", Hear);
        events.TriggerEvent("x");
        Assert.Equal(3, heard.Count);
        // The listener that is left takes no argument, so a call with a number is refused. Once it
        // is removed, the name is free for listeners that take an int.
        Assert.Throws<InvalidOperationException>(() => events.TriggerEvent("x", 1));
        events.RemoveListener("x", Hear);
        events.AddListener<int>("x", number => heard.Add($"{number}"));
        events.TriggerEvent("x", 7);
        Assert.Equal("7", heard[^1]);
    }
}
