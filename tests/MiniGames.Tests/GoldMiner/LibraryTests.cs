/*
 * Exercises the library beneath the game: events, timers, coroutines, commands, pools and update
 * slots, and then the plain helpers for text, chance and hexagons. Tests of the first kind run on
 * a Stage, whose Step moves time on by frames and whose Attach puts a new scene in place of the
 * old. Counter stands in for a scene object that counts its updates and passes on the commands it
 * hears, and Command wraps a delegate. The helpers at the end are called directly and need no
 * Stage.
 */
using System.Collections;

namespace MiniGames.Tests.GoldMiner;

using Morvane; // in here its names go before others
using Olmeth;

public class LibraryTests
{
    class Rang : BaseEvent;
    sealed class RangTwice : Rang;

    sealed class Counter : Morvane.SceneObject, IUpdate, INotify
    {
        public int Updates;
        public Action<ICommand>? Hear;
        public void Update() => Updates++;
        public void OnNotify(ICommand command) => Hear?.Invoke(command);
    }

    sealed class Command(Action run) : ICommand
    {
        public void Excute() => run();
    }

    [Fact]
    public void Events_reach_their_exact_class_and_those_who_listened_when_it_was_sent()
    {
        using Stage stage = new();
        List<string> heard = [];
        // First removes Second while the event is still under way. Second hears that event
        // nonetheless, as the listeners are settled at sending, but misses later ones.
        void First(BaseEvent _) { heard.Add("first"); stage.Scene.RemoveEvent(typeof(Rang), Second); }
        void Second(BaseEvent _) => heard.Add("second");
        stage.Scene.AddEvent(typeof(Rang), First);
        stage.Scene.AddEvent(typeof(Rang), Second);
        // RangTwice derives from Rang, yet listeners of Rang hear nothing of it: events go by the
        // exact class.
        stage.Scene.SendEvent(new RangTwice());
        stage.Scene.SendEvent(new Rang());
        Assert.Equal(["first", "second"], heard);

        // The listener posts a Rang while the posted RangTwice is being delivered. One Step must
        // deliver both, and by now only First still listens to Rang, which adds a single entry.
        stage.Scene.AddEvent(typeof(RangTwice), _ => stage.Scene.PostEvent(new Rang()));
        stage.Scene.PostEvent(new RangTwice());
        stage.Step(); // with what was posted meanwhile
        Assert.Equal(["first", "second", "first"], heard);

        stage.Scene.AddEvent(typeof(Rang), _ => throw new InvalidOperationException("no"));
        Assert.IsType<InvalidOperationException>(
            Assert.Throws<MorvaneFrameworkException>(() => stage.Scene.SendEvent(new Rang())).InnerException);
    }

    [Fact]
    public void Objects_join_with_the_next_frame_and_leave_all_that_they_had()
    {
        using Stage stage = new();
        Counter kept = new(), gone = new();
        int heard = 0, fired = 0, turns = 0;
        IEnumerator Turning()
        {
            while (true) { turns++; yield return null; }
        }
        gone.AddEvent(typeof(Rang), _ => heard++);
        gone.StartTimer(_ => fired++, 0.1f);
        gone.StartCoroutine(Turning());
        // A new object is not updated at once; it waits to be taken in by the next step, which
        // then already updates it, as the count of 3 after three steps shows below.
        Assert.False(kept.IsUpdateMode);
        stage.Step(3);
        stage.Scene.SendEvent(new Rang());
        (int, int, int) before = (heard, fired, turns);
        // Three steps give three timer calls but four turns of the coroutine, one more than there
        // were steps.
        Assert.Equal((1, 3, 4), before);

        stage.Attach(); // a new scene: the old one's objects still know theirs
        gone.Destroy();
        // Destroying an object a second time must do no harm.
        gone.Destroy();
        stage.Step(2);
        Assert.Equal(before, (heard, fired, turns));
        // Neither object gains updates from the last two steps, since these run the new scene and
        // both belong to the old one.
        Assert.Equal((3, 3), (kept.Updates, gone.Updates));
        // A destroyed object counts as null in comparisons, although the reference itself remains
        // and its fields can still be read.
        Assert.True(gone.Equals(null) && gone == null && kept != null);
        // One coroutine host may exist; a second would mean that the old scene's host was left
        // behind.
        Assert.Null(Engine.SceneObject.FindAll<SceneCoroutineHost>().Skip(1).FirstOrDefault());
    }

    [Fact]
    public void Timers_keep_what_is_left_over_and_end_even_if_their_call_fails()
    {
        using Stage stage = new();
        List<int> frames = [];
        int frame = 0;
        ITimer timer = GI.TimerMgr.StartTimer(_ => frames.Add(frame), 1);
        int failures = 0;
        // The callback throws when it is due. The count of one shows that the timer is finished
        // all the same, and the other timer keeps running beside it.
        GI.TimerMgr.StartOnceTimer(_ => { failures++; throw new InvalidOperationException("no"); }, 0.3f);
        for (frame = 1; frame <= 10; frame++)
        {
            if (frame == 6) timer.Pause();
            if (frame == 8) timer.Continue();
            stage.Step(1, 0.3);
        }
        // The first call at 1.2 seconds leaves 0.2 over. Frames 5, 8 and 9 bring that to 1.1, so
        // the second call falls on frame 9; had the rest been dropped, it would have come on frame
        // 10.
        Assert.Equal([4, 9], frames); // 1.2 and 2.1 seconds, two frames of which it stood still
        Assert.Equal(1, failures);
    }

    [Fact]
    public void A_line_of_steps_runs_each_at_its_time_and_ends_with_the_line()
    {
        using Stage stage = new();
        // A fresh controller makes sure that IsEmpty at the end speaks of this line alone.
        ClownController.Instance = new();
        List<string> said = [];
        IClownSequence line = new ClownSequenceBuilder().AppendInterval(0.5f).AppendCallback(() => said.Add("call"))
            .InsertCallback(3, () => said.Add("never")).OnComplete(() => said.Add("end")).Build();
        ((IClown)line).Run();
        stage.Step(4);
        Assert.Empty(said);
        stage.Step(10);
        Assert.Equal(["call", "end"], said);
        Assert.True(ClownController.Instance.IsEmpty);
    }

    [Fact]
    public void Commands_go_along_the_chain_then_to_the_others_and_survive_a_failure()
    {
        using Stage stage = new();
        List<string> said = [];
        stage.Scene.InitChainPoints(["A", "B"]);
        Counter Receiver(string name, string? point)
        {
            Counter c = new() { Hear = _ => said.Add(name) };
            if (point is not null) c.ChangeChainPoint(point);
            return c;
        }
        // r1 joins first but stands at B, so it hears after those at A. Within a point the order
        // of joining counts, receivers without a point follow the chain, and the command itself
        // runs last.
        Receiver("r1", "B");
        Receiver("r2", "A");
        Counter last = Receiver("r3", "A");
        Receiver("o1", null);
        stage.Scene.PostCmd(new Command(() => throw new InvalidOperationException("no")));
        Assert.Throws<InvalidOperationException>(() => stage.Scene.SendCmd(new Command(() => said.Add("run"))));
        // "run" stands in the middle because the sent command goes first. SendCmd then takes up
        // the waiting posted one, which reaches its receivers before it throws, and that exception
        // leaves through SendCmd.
        Assert.Equal(["r2", "r3", "r1", "o1", "run", "r2", "r3", "r1", "o1"], said);
        said.Clear();
        last.Destroy();
        stage.Scene.PostCmd(new Command(() => said.Add("posted")));
        stage.Scene.DispatchCmd();
        Assert.Equal(["r2", "r1", "o1", "posted"], said);
    }

    [Fact]
    public void A_report_names_what_a_scene_keeps_alive()
    {
        using Stage stage = new();
        Counter updated = new();
        stage.Step();
        // Made after the step, this object still waits to be taken in and is therefore reported
        // under PreContainer.
        Counter waiting = new();
        updated.AddEvent(typeof(Rang), _ => { });
        string file = Path.Combine(stage.Folder, "report.txt");
        stage.Scene.MemoryReport(file);
        // The encoding gb2312 has to be fetched from the code pages provider, as .NET doesn't
        // offer it by itself. Line ends become bars for comparing, and the text from the first
        // EventType on is cut off.
        Assert.Equal("PreContainer:|[0]:Type:Counter||UpdateContainer:|[0]:Type:Counter||PreContainer统计信息：|Type:Counter Count:1||"
            + "UpdateContainer统计信息：|Type:Counter Count:1||EventLoop：|", System.Text.CodePagesEncodingProvider.Instance
            .GetEncoding("gb2312")!.GetString(File.ReadAllBytes(file)).Replace("\r\n", "|").Split("EventType")[0]);
        GC.KeepAlive(waiting);
    }

    [Fact]
    public void Slots_are_used_again_and_met_by_who_goes_through_them()
    {
        UpdateContainer slots = new();
        using Stage stage = new();
        Counter[] items = [.. Enumerable.Range(0, 64).Select(_ => new Counter())];
        foreach (Counter c in items) slots.Add(c);
        slots.Remove(items[5]);
        slots.Remove(items[9]);
        slots.Add(items[5]);
        slots.Add(items[9]);
        slots.Add(new Counter());
        // The slot freed last is filled first: 5 and then 9 were freed, so items[5] gets 9 and
        // items[9] gets 5.
        Assert.Equal((9, 5), (items[5].m_innerUpdateIndex, items[9].m_innerUpdateIndex));
        int met = 0;
        foreach (Morvane.SceneObject c in slots)
        {
            // Removing an object during the walk must keep it from being met later in the same
            // walk. Of 65 objects 64 remain to be met.
            if (met++ == 0) slots.Remove(items[1]);
            Assert.NotSame(items[1], c);
        }
        Assert.Equal(64, met);
    }

    [Fact]
    public void Pools_keep_as_many_as_they_may_and_none_that_died()
    {
        using Stage stage = new();
        Engine.SceneObject parent = new("parent");
        IEngineObjectPool pool = GI.PoolMgr.CreatePool("coins", Engine.SceneObject.CreateTemplate("coin"), parent.Transform, false, 2);
        Engine.SceneObject[] coins = [pool.Acquire(), pool.Acquire(), pool.Acquire()];
        foreach (Engine.SceneObject coin in coins) pool.Release(coin);
        stage.Step();
        // The pool keeps at most two, so the third coin released is destroyed. Of the two kept,
        // the one released last is handed out first.
        Assert.Equal([true, true, false], coins.Select(c => c.Alive));
        Assert.Same(coins[1], pool.Acquire());
        Assert.True(coins[1].Active);
        EngineObject.DestroyNow(parent);
        // coins[0] was still in the pool when its parent was destroyed. Acquire must pass over
        // dead objects and provide a living one.
        Assert.True(pool.Acquire(null, false).Alive);
        stage.Attach();
        // Pools belong to their scene, so the name is unknown once a new one is attached.
        Assert.Null(GI.PoolMgr["coins"]);
    }

    [Theory]
    [InlineData("[3|10|7]", 3, 10, 7)]
    [InlineData(" [5] ", 5)]
    public void Vectors_are_read_as_they_are_written(string text, params int[] numbers)
    {
        Assert.Equal(numbers, Utility.ParseVector(text));
        Assert.Equal(text.Trim(), Utility.BuildVector(numbers));
    }

    [Fact]
    public void Texts_are_taken_apart()
    {
        Assert.Equal(["a", "b,c", "d", ""], Utility.SplitOfCsv("a,\"b,c\",d,"));
        // The text runs from an opening sign to the next closing one, so a second opening sign in
        // between stays part of it.
        Assert.Equal(["b", "[x"], Utility.SplitSubStringsAround('[', ']', "a[b]c[[x]"));
        Assert.Equal(["a", "b"], Utility.Split_Trim(" a , , b", ',')!);
        // When nothing is left after trimming, the result is null and not an empty array, so
        // callers have to check for it.
        Assert.Null(Utility.Split_Trim(" , ", ','));
        Assert.Equal(0.125f, Utility.ConvertPercent(" 12.5% "));
        Assert.Equal("a/b/c/d", Utility.Path.Combine("/a//b", "c\\d"));
        // A slash at the end doesn't count as a part of its own, and going back further than the
        // path is deep gives an empty text.
        Assert.Equal(("b", "", "a"), (Utility.Path.Last("a/b/"), Utility.Path.Back("a/b/c", 5), Utility.Path.Back("a/b")));
        Assert.Equal("1000", Utility.Date.GetTimeStamp(DateTime.UnixEpoch.AddMilliseconds(1000.5)));
        Assert.Throws<Exception>(() => Utility.ParseVector("3|10"));
        Assert.Throws<MorvaneFrameworkException>(() => Utility.Float.Parse("x"));
    }

    [Fact]
    public void Chance_keeps_to_its_weights_and_draws_nothing_twice()
    {
        Assert.All(Enumerable.Range(0, 50), _ => Assert.Equal(1, Utils.RandomIndex([0, 5, 0])));
        Assert.Equal(-1, Utils.RandomIndex([0, 0]));
        // Index 0 has a quarter of the weight, so about 1000 of 4000 draws are expected. The
        // bounds are more than five standard deviations (about 27 each) away, which makes a
        // failure by chance very unlikely.
        Assert.InRange(Enumerable.Range(0, 4000).Count(_ => Utility.Random.GetWeight([1, 3]) == 0), 850, 1150);
        Assert.Equal([0, 1, 2], Utility.Random.SelectRandomList([0, 1, 2], 3)!.Order());
        Assert.Null(Utility.Random.SelectRandomList([0, 1, 2], 4));
        // The upper bound 5 is left out and 1 is excluded, which leaves just the four numbers
        // asked for; excluding 7, outside the range, changes nothing.
        Assert.Equal([0, 2, 3, 4], Utility.GetRandomNum(0, 5, 4, [1, 7]));
        Assert.Equal(3, Utility.GetRandomNum(0, 5, 3, [1, 7]).Except([1]).Distinct().Count());
    }

    [Fact]
    public void A_ring_of_hexagons_closes()
    {
        List<(int x, int y)> ring = Utility.HexCoordinate.GetLogicAround((0, 0), 2);
        Assert.Equal(12, ring.Distinct().Count());
        // Half the sum of the three absolute values is the distance from the middle. For (1, -2)
        // that is (1 + 2 + 1) / 2 = 2, and a ring at distance 2 has 6 * 2 = 12 cells.
        Assert.All(ring, c => Assert.Equal(2, (Math.Abs(c.x) + Math.Abs(c.y) + Math.Abs(c.x + c.y)) / 2));
        Assert.Equal([(0, 1), (-1, 1), (-1, 0), (0, -1), (1, -1), (1, 0)], Utility.HexCoordinate.GetLogicAround((0, 0), 1));
        // In an odd negative row the rounding of half the row matters: the column moves from 3 to
        // 2, by one and not by two, and the way back must undo exactly that.
        Assert.Equal((2, -3), Utility.HexCoordinate.LogicToArray(3, -3));
        Assert.Equal((3, -3), Utility.HexCoordinate.ArrayToLogic(2, -3));
    }
}
