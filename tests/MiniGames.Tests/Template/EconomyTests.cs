/*
 * Checks the managers and number types behind the games' shops, tasks, money, grades and pools,
 * along with small calculating tools, mostly without opening a game. Tests fill the static
 * reference tables from short texts, start the singleton managers by hand and then compare states
 * and saved values. Tables, managers and pool roots are static, so a test has to load or reset
 * what it relies on, and a manager's Init comes after its tables or pool root are set.
 */
using D = DovrikEnter;
using T = TraxenEnter;
using V = VelkorEnter;

namespace MiniGames.Tests.Template;

public sealed class EconomyTests : IDisposable
{
    readonly Host host = new();

    public EconomyTests() => Preferences.Open(null);

    public void Dispose() => host.Dispose();

    static void Load<TRecord>(OrderedDictionary<int, TRecord> map, string text) where TRecord : Ulvane.IRecord, new()
    {
        map.Clear();
        T.D2TableMgr.LoadByTable(map, T.D2TableMgr.LoadTableByText("t", "notes\n" + text, 2, 3));
    }

    [Fact]
    public void A_score_completes_a_task_which_unlocks_its_item()
    {
        // Items 1 and 3 name tasks 5 and 6 as their Param, while item 2 has a price of 50 there. A
        // score of 100 should therefore free item 1, and one signed day item 3.
        Load(T.RefShop.cacheMap, "ItemId\tUnLockType\tParam\tDesc\n1\tTask\t5\tScore {0}\n2\tGold\t50\t{0} gold\n3\tTask\t6\tSign {0}");
        Load(T.RefTask.cacheMap, "TaskId\tTaskType\tCondition\n5\tBestScore\t100\n6\tSignInDay\t1");
        Load(T.RefSign.cacheMap, "Day\tRewardType\tRewardNum\n1\tCoin\t30\n2\tCoin\t40");
        // The count of signed days is set before the managers start, as their Init may read it.
        T.LocalSave.SetInt(T.TaskType.SignInDay, 0);
        T.ShopMgr shop = T.ShopMgr.Instance;
        T.ScoreMgr.Instance.Init();
        shop.Init();
        T.SignMgr.Instance.Init();
        T.TaskMgr.Instance.Init();
        T.CurrencyMgr.Instance.Refresh();
        string Items() => string.Join(' ', shop.itemInfoList.Select(item => item.itemState));
        Assert.Equal("Lock Lock Lock", Items());
        Assert.Equal(("Score 100", "<color=#FF0000>0</color>/100"), (shop.GetItemInfo(1)!.GetDesc(), shop.GetItemInfo(1)!.GetProgress()));

        // One point below the condition of 100 the item stays locked; 120 completes the task, and
        // the item opens without TryUnLockItem being called.
        T.ScoreMgr.Instance.Score = 99;
        Assert.Equal(T.UnLockItemResult.Fail, shop.GetItemInfo(1)!.TryUnLockItem());
        T.ScoreMgr.Instance.Score = 120;
        Assert.Equal("CanUse Lock Lock", Items());
        // Day 2 is refused before day 1 is signed, and again right after it, so only day 1's 30
        // coins arrive and not 30 + 40 = 70.
        T.SignMgr.Instance.TrySign(2);
        T.SignMgr.Instance.TrySign(1);
        T.SignMgr.Instance.TrySign(2); // tomorrow
        Assert.Equal(("CanUse Lock CanUse", 30), (Items(), T.CurrencyMgr.Instance.Gold));
        // 30 + 20 reaches the price of 50 exactly. The unlocking succeeds and the gold still reads
        // 50 afterwards.
        T.CurrencyMgr.Instance.Gold += 20;
        Assert.Equal(T.UnLockItemResult.Success, shop.GetItemInfo(2)!.TryUnLockItem());
        Assert.Equal(("CanUse CanUse CanUse", 50), (Items(), T.CurrencyMgr.Instance.Gold));

        // The next start finds all of it again, and another game's data are left alone when this one's are deleted.
        T.TaskMgr.Instance.Clear();
        // Clear drops the list in memory, so the states that Init brings back must come from the
        // saved values.
        shop.Clear();
        shop.Init();
        Assert.Equal("CanUse CanUse CanUse", Items());
        Preferences.SetInt("level of another game", 7);
        T.LocalSave.DeleteAll();
        shop.InitList();
        Assert.Equal(("Lock Lock Lock", 7), (Items(), Preferences.GetInt("level of another game")));
        shop.Clear();
    }

    /// <summary>
    /// The position in the list becomes UnitsID, starting at 0. An amount with one unit, meaning
    /// thousands, is thus written with the name in row 0, here K.
    /// </summary>
    static void Units(params string[] names) =>
        Load(V.RefUnits.cacheMap, "UnitsID\tPart\n" + string.Join('\n', names.Select((name, i) => $"{i}\t{name}")));

    /// <summary>
    /// An amount is number times 1000 to the power of units: 15.26 with one unit is 15,260, rounded
    /// to 15.3K. The plain form keeps 1,000,000 in full but shortens 2,500,000 to 2,500K.
    /// </summary>
    [Theory]
    [InlineData(999, 0, "999", "999", "999")]
    [InlineData(150, 1, "150,000", "150K", "150K")]
    [InlineData(15.26, 1, "15,260", "15.3K", "15.3K")]
    [InlineData(2_500_000, 0, "2,500K", "2.5M", "2.50M")]
    [InlineData(1_000_000, 0, "1,000,000", "1.0M", "1.00M")]
    public void Large_amounts_are_written_with_their_units(double number, int units, string plain, string round, string three)
    {
        Units("K", "M", "B", "-");
        Assert.Equal((plain, round, three), (new V.BigNumber(number, units).ToString(), new V.BigNumber(number, units).ToRoundString(),
            new V.BigNumber(number, units).To3LengthString()));
    }

    [Fact]
    public void Amounts_are_the_same_however_they_count_and_survive_a_restart()
    {
        // 1000 with no unit and 1 with one unit are the same amount, so neither may be greater,
        // though their fields differ.
        V.BigNumber thousand = new(1000), one = new(1, 1), more = new(1001);
        Assert.False(thousand > one || one > thousand || thousand < one);
        Assert.True(thousand >= one && more > one && one < more && one <= thousand);
        Assert.Equal(1001, (new V.BigNumber(1, 1) + 1).FixNumber(), 6);
        // 2000 - 5 is 1995, counted in ones again. The next line takes 3000 from 2000, and there
        // the result must not keep a unit.
        Assert.Equal(1995, new V.BigNumber(2, 1).Minus(new V.BigNumber(5)).Number);
        Assert.Equal(0, new V.BigNumber(2, 1).Minus(new V.BigNumber(3, 1)).Units);
        Assert.Equal(2.0, new V.BigNumber(3, 1) / new V.BigNumber(1500));

        Assert.True(new V.BigNumber(double.PositiveInfinity) > new V.BigNumber(1, 90)); // as much as can be counted
        Assert.Equal(0, new V.BigNumber(double.NaN).Number);

        // A number made with a name is tied to two saved keys, and Add writes them at once. The
        // second number made with the name coins has to read that amount back.
        V.BigNumber kept = new("coins", 0);
        kept.Add(new V.BigNumber(12.5, 2));
        Assert.Equal(("12.5", 2), (V.LocalSave.GetString("NUMBER_KEYcoins"), V.LocalSave.GetInt("UNITS_KEYcoins")));
        Assert.True(new V.BigNumber("coins", 0) >= kept);
        D.LocalSave.SetInt("UNITS_KEYwild", int.MaxValue); // what a damaged file says isn't counted one by one
        Assert.Equal(0, new D.BigNumber("wild", 0).FixNumber());

        // If the -3 were taken, 4997 would be left after adding 5000. Paying out 5000 and ending
        // at 0 shows that negative gold is ignored, and an empty purse refuses even 1.
        D.CurrencyMgr gold = D.CurrencyMgr.Instance;
        gold.Init();
        gold.AddGold(new D.BigNumber(-3));
        gold.AddGold(new D.BigNumber(5000));
        Assert.True(gold.MinusGold(new D.BigNumber(5000)));
        Assert.False(gold.MinusGold(new D.BigNumber(1)));
        Assert.Equal("0", gold.CurrentGold.ToString());
    }

    [Fact]
    public void A_full_measure_of_experience_gives_one_grade()
    {
        T.LocalSave.SetInt(T.GradeMgr.GRADE, 1);
        T.GradeMgr grades = T.GradeMgr.Instance;
        grades.Init();
        // 150 + 500 is 650, and 450 is reported as left, so the first grade took 200. 450 is more
        // than the 300 reported beside it, yet only one GradeChange is heard.
        grades.CurExp = 150;
        List<string> heard = [];
        void Hear(object[] values) => heard.Add(string.Join(' ', values));
        T.Send.RegisterMsg(T.SendType.GradeChange, Hear);
        T.Send.RegisterMsg(T.SendType.ExpChange, Hear);
        grades.OnExpAdd([500]);
        T.Send.UnregisterMsg(T.SendType.GradeChange, Hear);
        T.Send.UnregisterMsg(T.SendType.ExpChange, Hear);
        Assert.Equal(["1 2", "500 450 300"], heard);
    }

    [Fact]
    public void Pools_give_nothing_twice_and_nothing_dead()
    {
        SceneObject pool = Host.Make("<object name='Pool'><object name='Prefab'><object name='Thing'><object name='Thing'/></object></object></object>");
        // No game is open here, so the pools get their root by hand, before Init. It is taken away
        // again at the end because the game instances outlive the test.
        V.VelkorEnter.Instance.poolGO = D.DovrikEnter.Instance.poolGO = pool;
        V.ObjectPool velkor = V.ObjectPool.Instance;
        velkor.Init();
        SceneObject first = velkor.GetObj("Thing")!, second = velkor.GetObj("Thing")!;
        // Returning an object twice must store it once; otherwise the two GetObj calls below would
        // both hand out first.
        velkor.Reclaim(first, false);
        velkor.Reclaim(first, false);
        velkor.Reclaim(second, true);
        Assert.Same(first, velkor.GetObj("Thing"));
        Assert.NotSame(first, velkor.GetObj("Thing"));
        // After the reset second is inactive. Destroying it then checks that GetObj doesn't hand
        // out a dead object.
        V.Send.SendMsg(V.SendType.TotalReset);
        Assert.False(second.Active);
        EngineObject.DestroyNow(second);
        Assert.True(velkor.GetObj("Thing")!.Alive);
        velkor.Clear();

        D.ObjectPool dovrik = D.ObjectPool.Instance;
        dovrik.Init();
        SceneObject made = dovrik.Get("Thing", "Thing", true)!;
        dovrik.Recycle(dovrik.Recycle(made, true), true);
        Assert.Same(made, dovrik.Get("Thing", "Thing", true));
        Assert.NotSame(made, dovrik.Get("Thing", "Thing", true));
        dovrik.Clear();
        V.VelkorEnter.Instance.poolGO = D.DovrikEnter.Instance.poolGO = null;
    }

    [Fact]
    public void Tools_calculate_and_write()
    {
        T.ToolMgr soldiers = T.ToolMgr.Instance;
        D.ToolMgr punch = D.ToolMgr.Instance;
        // Seconds are cut off, not rounded, and minutes run past 59 instead of turning into hours.
        // Zero is written as dashes unless the second argument is true.
        Assert.Equal(("--:--", "00:00", "01:05", "10:00", "60:00"),
            (soldiers.GetTimeDesc(0), soldiers.GetTimeDesc(0, true), soldiers.GetTimeDesc(65.9f), soldiers.GetTimeDesc(600),
                soldiers.GetTimeDesc(3600)));
        // The unit is chosen before rounding, so 999,999 becomes 1000.0k. The last amount is the
        // float nearest to a trillion and already counts as one.
        Assert.Equal(["999", "1.0k", "1000.0k", "1.0t"], new long[] { 999, 1000, 999_999, 999_999_995_904 }.Select(punch.AcCoin));
        Assert.Equal(("FF0000", "FF0000FF"), (soldiers.ColorToHex(Color.Red), punch.ColorToHex(Color.Red)));
        Assert.Equal(Color.Red, punch.HexToColor("FF0000FF"));
        // Equal directions give a full turn of 360, not 0.
        Assert.Equal((360, 90), (V.ToolMgr.Instance.SignedAngleBetween(Vector3.UnitX, Vector3.UnitX, Vector3.UnitZ),
            V.ToolMgr.Instance.SignedAngleBetween(Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ)));
        Assert.Equal(10, soldiers.Bezier(default, Vector3.UnitY, Vector3.UnitX, 10).Count);
        // A single point has no step to the next one; it lies on the third vector, the curve's
        // end.
        Assert.Equal(Vector3.UnitX, soldiers.Bezier(default, Vector3.UnitY, Vector3.UnitX, 1)[0]);
        // The draws are random, hence the repeats. The first two entries bound the result and the
        // 9 plays no part; a weight of 0 is not drawn.
        for (int i = 0; i < 50; i++)
        {
            Assert.InRange(soldiers.RandomRange([2, 4, 9]), 2, 4);
            Assert.Equal("b", soldiers.RandomWithWeight(["a", "b"], [0, 5]));
        }
        Assert.Equal("1", T.ReadConfig.BuildDic("lost > 1\n[a]\nx > 1\n\n[b]\ny>2")["a"]["x"]);
    }
}
