/*
 * Works the windows around a ride (chests, level list, progress bar, result, skins) by clicks and
 * waits, then checks coins, keys and game state. Coins and keys are held by the singletons
 * CurrencyMgr and LevelRewardMgr, so one test could leave them to the next; the constructor and
 * Dispose reset what matters. Windows are reached through their static Instance after a level has
 * been opened, and ride.Wait gives animations time between a click and the check of its outcome.
 */
using VelkorEnter;
using State = VelkorEnter.GameState;

namespace MiniGames.Tests.LadderRunner;

/// <summary>The windows around a ride, as they are in the game.</summary>
public sealed class ShopTests : IDisposable
{
    readonly Ride ride;

    /// <summary>
    /// The ride is made here and not at its field, because field initialisers run before this body:
    /// preferences and level rewards have to be reset before the game starts on them.
    /// </summary>
    public ShopTests()
    {
        Preferences.Open(null);
        LevelRewardMgr.Instance.ResetLevelReward();
        ride = new();
    }

    public void Dispose()
    {
        // Keys left over would still be there for the next test in the same process.
        LevelRewardMgr.Instance.KeyCount = 0;
        ride.Dispose();
    }

    /// <summary>
    /// Tells by the set button of the top window whether a run can be given up; the tests expect it
    /// hidden while chests or skins are open.
    /// </summary>
    static bool CanGiveUp => TopWindow.Instance!.Transform.Find("Root/btnSet")!.SceneObject.Active;
    static double Coins => CurrencyMgr.Instance.GetCoin(GameType.Quenlar).FixNumber();

    [Fact]
    public void Keys_open_chests_whose_coins_reach_the_counter_before_the_next_run()
    {
        ride.Open(5);
        ride.Play(ride.Best);
        // What level 5 itself earned is subtracted later, so that only the gold from the chests is
        // compared.
        double won = Coins;
        ride.Open(6, keys: null);
        ride.Wait(0.5);
        ChestWindow window = ChestWindow.Instance!;
        Assert.Equal((true, false), (window.hasOpen, CanGiveUp));
        Assert.False(window.btnClose!.SceneObject.Active);
        int gold = 0;
        foreach (int id in (int[])[4, 4, 0, 8, 7]) // an open one takes no key, and the fifth finds none
        {
            ChestItemView chest = window.itemProxyList[id];
            bool opened = chest.isOpen;
            ride.Click(chest.btnChest);
            // Only a click that turns a closed chest into an open one adds gold, so the second
            // click on 4 and the one on 7 add nothing.
            if (chest.isOpen && !opened) gold += int.Parse(chest.txtGold!.text);
        }
        // Chests 4, 0 and 8 took the three keys.
        Assert.Equal(3, window.itemProxyList.Count(chest => chest.isOpen));
        ride.Wait(0.3);
        ride.Click(window.btnClose); // the coins still come
        ride.Wait(4);
        Assert.Equal((gold, false, 3), (Coins - won, window.hasOpen, LevelRewardMgr.Instance.OpenChestCount));
        Assert.True(CanGiveUp);
        Assert.StartsWith("Finish", ride.Play(() => null));
    }

    [Fact]
    public void Who_leaves_while_coins_fly_has_them_and_his_last_key()
    {
        ride.Open(6, keys: 3);
        ride.Wait(0.5);
        List<ChestItemView> chests = ChestWindow.Instance!.itemProxyList;
        ride.Click(chests[0].btnChest);
        ride.Wait(1.5);
        ride.Click(chests[1].btnChest);
        // The second chest was opened just now and its coins are still on their way, so the sum
        // comes from goldNum and not from the counter.
        int gold = chests[0].goldNum + chests[1].goldNum;
        ride.Game.Close();
        ride.Open(6, keys: null);
        // Two of three keys are spent, which leaves 1, and the gold of both chests is already
        // counted.
        Assert.Equal((gold, true, 1), (Coins, ChestWindow.Instance!.hasOpen, LevelRewardMgr.Instance.KeyCount));
        ride.Wait(4);
        // Waiting on must not pay the flying coins a second time.
        Assert.Equal(gold, Coins);
    }

    [Fact]
    public void The_back_key_closes_the_chests_and_keeps_their_keys()
    {
        ride.Open(6, keys: 2);
        ride.Wait(0.5);
        // Posted as a key press, so it takes the way of real input instead of calling the window
        // directly.
        Input.Post(InputEvent.KeyDown(KeyCode.Escape));
        ride.Wait(0.5);
        Assert.Equal((false, State.Main), (ChestWindow.Instance!.hasOpen, GameStateMgr.Instance.curState));
        ride.Game.Reset();
        ride.Wait(0.5);
        Assert.Equal((true, 2), (ChestWindow.Instance!.hasOpen, LevelRewardMgr.Instance.KeyCount));
    }

    [Fact]
    public void What_surrounds_a_run_tells_level_way_and_reward()
    {
        ride.Open(8);
        LevelPanel levels = MainWindow.Instance!.curPanel!.levelPanel!;
        // A plus marks a level shown as reached, brackets the enlarged icon of the current one,
        // here 8 with two neighbours on each side.
        Assert.Equal("6+ 7+ [8+] 9 10", string.Join(' ', levels.levelList.Select(icon =>
        {
            string text = icon.txtLv!.text + (icon.imgArrive!.SceneObject.Active ? "+" : "");
            return icon.go.Transform.LocalScale.X > 1 ? $"[{text}]" : text;
        })));

        GameStateMgr.Instance.SwitchState(State.Battle);
        LevelSliderProxy bar = BattleWindow.Instance!.GetInChildren<LevelSliderProxy>()!;
        // Progress outside 0 to 1 is held at the ends: 1.3 fills the bar and puts the point at
        // 640, while 0.5 puts it at 320.
        foreach ((float sent, float shown) in ((float, float)[])[(-0.2f, 0), (0.5f, 0.5f), (1.3f, 1)])
        {
            Send.SendMsg(SendType.LevelProgress, sent);
            Assert.Equal((shown, shown * 640), (bar.imgSlider!.FillAmount, bar.imgPoint!.Layout!.AnchoredPosition.X));
        }

        // for hosts without a result of their own
        GameStateMgr.Instance.SwitchState(State.GameOver);
        (BattleCtrl.Instance.battleSuccess, BattleCtrl.Instance.rewardMul, BattleCtrl.Instance.getCoin) = (true, 1.5f, 4);
        // The result has to be set before the window opens; 4 coins times 1.5 make the 6 it shows.
        WindowMgr.Instance.OpenWindow<GameOverWindow>();
        End_Quenlar end = GameOverWindow.Instance!.GetInChildren<End_Quenlar>()!;
        Assert.Equal(("Mission Complete", "1.5x", "6"), (end.txtTitle!.text, end.txtRewardMul!.text, end.txtGetCoin!.text));
        Assert.Equal(Vector3.Zero, end.btnNext!.Transform.LocalScale); // it pops up last
        ride.Wait(1.5);
        Assert.Equal(Vector3.One, end.btnNext.Transform.LocalScale);
        ride.Click(end.btnNext);
        Assert.Equal((State.Main, false), (GameStateMgr.Instance.curState, GameOverWindow.Instance!.hasOpen));
    }

    [Fact]
    public void A_skin_is_rolled_for_worn_and_kept()
    {
        ride.Open(1);
        Transform panel = MainWindow.Instance!.curPanel!.Transform;
        ride.Click(panel.Find("Root/btnSkin")!.SceneObject.Get<Button>());
        ride.Wait(0.5);
        SkinWindow window = SkinWindow.Instance!;
        Assert.Equal((true, false), (window.hasOpen, CanGiveUp));
        SkinPanel page = window.panelDic[SkinType.Item];
        ride.Click(page.btnBuy);
        Assert.True(MsgTipWindow.Instance!.hasOpen); // too dear
        ride.Wait(2);
        Assert.False(MsgTipWindow.Instance!.hasOpen);

        CurrencyMgr.Instance.AddCoin(GameType.Quenlar, 2000);
        ride.Click(page.btnBuy);
        // This click falls into the running roll and must not disturb it: the 2000 coins are
        // spent, the price reads 4,000 and the light still runs.
        ride.Click(page.btnBuy);
        Assert.Equal((0d, "4,000", true), (Coins, page.txtCost!.text, page.inRandom));
        // Single throws unless exactly one skin is active, so each call also checks that no two
        // are shown together.
        string Shown() => window.wheelModel!.Find("skin")!.Children.ToArray().Single(skin => skin.SceneObject.Active).Name;
        Assert.Equal("3001", Shown()); // a secret until the light stops
        ride.Wait(3.5);
        int bought = SkinMgr.Instance.GetCurUseSkin(GameType.Quenlar, SkinType.Item);
        Assert.NotEqual(3001, bought);
        Assert.Equal((bought.ToString(), bought), (Shown(), page.curRandomID));

        ride.Click(window.panel, new(0, -2.7f, 0)); // below the shelf
        ride.Wait(0.5);
        Assert.Equal((false, true), (window.hasOpen, CanGiveUp));
        ride.Game.Close();
        ride.Open(2);
        // The name of the rider's stick carries the skin's number, which shows that the choice
        // outlived closing the game and opening another level.
        Assert.Equal("Quenlar/RollerStick" + bought, Ride.Player.rollerStickProxy!.SceneObject.Name);
        Assert.StartsWith("Finish", ride.Play(() => null));
    }
}
