/*
 * Covers the coins of the ladder runner and what they buy: skins, upgrades and, beside them,
 * chests opened with keys. The managers are singletons with static tables, so the constructor
 * opens the preferences before it starts the currency, and Dispose empties the managers after each
 * test. Calling Open again, or clearing a manager's values, plays a restart within one test: what
 * is still there afterwards was read from the saved data.
 */
using VelkorEnter;

namespace MiniGames.Tests.Template;

/// <summary>What the ladder runner sells and gives away between two runs.</summary>
public sealed class RunnerEconomyTests : IDisposable
{
    readonly Host host = new();

    public RunnerEconomyTests()
    {
        Preferences.Open(null);
        CurrencyMgr.Instance.Init();
    }

    public void Dispose()
    {
        SkinMgr.Instance.Clear();
        CurrencyMgr.Instance.Clear();
        LevelRewardMgr.Instance.Clear();
        QuenlarMgr.Instance.valueDic.Clear();
        RefSkin.cacheMap.Clear();
        host.Dispose();
    }

    static double Coins => CurrencyMgr.Instance.GetCoin(GameType.Quenlar).FixNumber();

    /// <summary>
    /// The table must be filled before SkinMgr starts, and Clear comes first so that Init builds
    /// its groups anew. Saved purchases and coins are left as they are.
    /// </summary>
    static SkinGroup Open(string rows)
    {
        RefSkin.cacheMap.Clear();
        D2TableMgr.LoadByTable(RefSkin.cacheMap,
            D2TableMgr.LoadTableByText("t", "notes\nSkinId\tSkinType\tUnLockType\tOtherID\n" + rows, 2, 3));
        SkinMgr.Instance.Clear();
        SkinMgr.Instance.Init();
        return SkinMgr.Instance.GetSkinGroup(GameType.Quenlar, SkinType.Item)!;
    }

    [Fact]
    public void Each_skin_costs_more_until_all_are_bought_and_all_is_kept()
    {
        const string rows = "3001\tItem\tNone\t3101\n3002\tItem\tGold\t3102\n3003\tItem\tGold\t0\n3101\tPlayer\tNone\t0\n3102\tPlayer\tGold\t0\n12\tItem\tGold\t0";
        SkinGroup skins = Open(rows);
        (int, int) Worn() => (skins.GetUseSkin(SkinType.Item), skins.GetUseSkin(SkinType.Player));
        // The free item 3001 is worn from the start and brings along player skin 3101, named in
        // its OtherID.
        Assert.Equal((3001, 3101), Worn());

        // The first skin costs 2000, so 1999 is one short. Buying empties the purse, puts the skin
        // on and doubles the price to 4000.
        CurrencyMgr.Instance.AddCoin(GameType.Quenlar, 1999);
        Assert.False(skins.CanBuy(SkinType.Item));
        CurrencyMgr.Instance.AddCoin(GameType.Quenlar, 1);
        Assert.True(skins.CanBuy(SkinType.Item));
        int first = skins.RandomBuy(SkinType.Item);
        Assert.Equal((0d, 4000, first), (Coins, skins.GetCost(SkinType.Item), skins.GetUseSkin(SkinType.Item)));
        CurrencyMgr.Instance.AddCoin(GameType.Quenlar, 5000);
        // Which skin comes first is random, but both together must give 3002 + 3003 = 6005. Row 12
        // doesn't count for this game, or IsMax would be false here.
        Assert.Equal(6005, first + skins.RandomBuy(SkinType.Item)); // the other one
        Assert.True(skins.IsMax(SkinType.Item));
        // With all bought RandomBuy gives 0 and takes nothing: 5000 - 4000 = 1000 stays.
        Assert.Equal((0, 1000d), (skins.RandomBuy(SkinType.Item), Coins));

        // Wearing 3002 also puts on 3102. 3003 has 0 as its OtherID and leaves the player skin
        // alone, so the restart finds 3003 with 3102.
        SkinMgr.Instance.UseSkin(GameType.Quenlar, SkinType.Item, 3002);
        SkinMgr.Instance.UseSkin(GameType.Quenlar, SkinType.Item, 3003); // brings nobody along
        skins = Open(rows);
        Assert.Equal((3003, 3102), Worn());
        Assert.All(skins.skinDic[SkinType.Item], skin => Assert.True(skin.IsUnlock));
    }

    /// <summary>
    /// Free skins count as owned. With three of them nothing is left to draw, and the 9000 coins
    /// must stay untouched.
    /// </summary>
    [Fact]
    public void With_several_free_skins_nothing_is_paid_for_none()
    {
        SkinGroup skins = Open("3001\tItem\tNone\t0\n3002\tItem\tNone\t0\n3003\tItem\tNone\t0");
        CurrencyMgr.Instance.AddCoin(GameType.Quenlar, 9000);
        Assert.False(skins.CanBuy(SkinType.Item));
        Assert.Equal((0, 9000d), (skins.RandomBuy(SkinType.Item), Coins));
    }

    [Fact]
    public void Upgrades_cost_coins_at_every_level()
    {
        QuenlarMgr upgrades = QuenlarMgr.Instance;
        CurrencyMgr.Instance.AddCoin(GameType.Quenlar, 1000);
        Assert.True(upgrades.CanUpgrade(QuenlarUpgrade.Stick));
        // With false the upgrade is paid: level 1 costs the whole 1000 and level 2 asks 3,000.
        // With true, in the loop below, it goes through on an empty purse.
        upgrades.Upgrade(QuenlarUpgrade.Stick, false);
        Assert.Equal((0d, 2, "3,000"), (Coins, upgrades.GetLv(QuenlarUpgrade.Stick), upgrades.GetCost(QuenlarUpgrade.Stick).ToString()));
        upgrades.valueDic.Clear(); // the program starts anew
        Assert.Equal(2, upgrades.GetLv(QuenlarUpgrade.Stick));
        // From these levels on the price doubles per level. The quotient is compared rather than
        // the amounts, which grow very large by level 200.
        foreach (int lv in (int[])[22, 23, 40, 200])
        {
            upgrades.valueDic[QuenlarUpgrade.Offline] = lv;
            BigNumber cheaper = upgrades.GetCost(QuenlarUpgrade.Offline);
            upgrades.Upgrade(QuenlarUpgrade.Offline, true);
            Assert.Equal(2, upgrades.GetCost(QuenlarUpgrade.Offline) / cheaper, 6);
            Assert.False(upgrades.CanUpgrade(QuenlarUpgrade.Offline));
        }
    }

    [Fact]
    public void Every_key_opens_one_chest()
    {
        LevelRewardMgr reward = LevelRewardMgr.Instance;
        reward.Init();
        reward.ResetLevelReward();
        // A negative count shows that AddChestKey sets the keys to 3 instead of adding to them,
        // since chest 4 leaves 2.
        reward.KeyCount = -4;
        List<string> heard = [];
        void Opened(object[] values) => heard.Add(string.Join(' ', values));
        void Last(object[] values) => heard.Add("last");
        Send.RegisterMsg(SendType.OpenChest, Opened);
        Send.RegisterMsg(SendType.ShowChestClose, Last);
        LayoutRect place = (LayoutRect)Host.Make("<object><Image/></object>").Transform;
        void Click(int id) => Send.SendMsg(SendType.TryOpenChest, id, 20, place);

        Click(0);
        Send.SendMsg(SendType.AddChestKey, false);
        Click(4);
        Send.SendMsg(SendType.AddChestKey, false); // keys don't add up
        reward.RewardProgress = 95;
        // The second AddChestKey brings the count from 2 to 3 again, so chests 5 to 7 open and 8
        // finds no key. With the last key the closing message goes out before the chest's own.
        for (int id = 5; id < 9; id++) Click(id);
        Assert.Equal(["4 2 Gold", "5 2 Gold", "6 1 Gold", "last", "7 0 Gold"], heard);
        Assert.Equal((4, 0), (reward.OpenChestCount, reward.RewardProgress));

        // One more step fills the bar from 0.95 to 1, and a full bar gives three keys.
        reward.RewardProgress = 95;
        reward.AddRewardProgress();
        Assert.Equal((0.95f, 1f, 3), (reward.GetBeforeRewardFill(), reward.GetRewardFill(), reward.KeyCount));
        Send.UnregisterMsg(SendType.OpenChest, Opened);
        Send.UnregisterMsg(SendType.ShowChestClose, Last);
        reward.KeyCount = 0;
    }
}
