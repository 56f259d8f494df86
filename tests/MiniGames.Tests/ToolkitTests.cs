/*
 * Runs the toolkit's heap, timer, message bus, pools, singleton component, collision listener and
 * Lua manager inside one process, on a Host that stands in for the running program. A test sets up
 * its objects, moves time on with host.Step where frames matter, and compares what was called or
 * returned. Timer and the Lua manager are reached through a static Instance, so they would outlive
 * a test; Dispose ends them before it ends the host. Many expected values pin an order or a count
 * that callers can come to rely on.
 */
using System.Text;
using ryx;
using ryx.MiniGameBase;
using Scripting;
using Timer = ryx.MiniGameBase.Timer;

namespace MiniGames.Tests;

public sealed class ToolkitTests : IDisposable
{
    readonly Host host = new();

    public void Dispose()
    {
        Timer.Dispose();
        MiniLuaManager.Dispose();
        host.Dispose();
    }

    sealed class Item(string name, float score) : IBinaryHeapElement
    {
        /// <summary>
        /// Scores can be equal or change, so the tests tell items apart by this name.
        /// </summary>
        public string Name => name;
        public float SortScore { get; set; } = score;
        public int HeapIndex { get; set; }
        /// <summary>
        /// Works only while HeapIndex is the item's present place, which the heap has to write each
        /// time it moves the item.
        /// </summary>
        public void RebuildHeap<T>(BinaryHeap<T> heap) where T : class, IBinaryHeapElement => heap.RebuildAtIndex(HeapIndex);
    }

    static string Emptied(BinaryHeap<Item> heap)
    {
        // Pop gives null once the heap is empty, and that ends the loop.
        StringBuilder names = new();
        while (heap.Pop() is { } item) names.Append(item.Name);
        return names.ToString();
    }

    [Fact]
    public void A_heap_gives_the_best_first_whatever_changes_inside()
    {
        Item[] items = [new("e", 5), new("a", 1), new("d", 4), new("b", 2), new("c", 3)];
        // The items are shared by all build modes, so each round has to leave their scores as it
        // found them.
        foreach (BinaryHeapBuildMode mode in Enum.GetValues<BinaryHeapBuildMode>())
        {
            BinaryHeap<Item> heap = new(1, BinaryHeapSortMode.kMin);
            heap.Insert(items, mode);
            heap.Sort(BinaryHeapSortMode.kMax);
            Assert.Equal("e", heap.Top()!.Name);
            heap.Sort(BinaryHeapSortMode.kMin);
            // Takes out d from the middle. The removal at 0 after it takes nothing, as a is still
            // in the expected text: no item has place 0.
            heap.RemoveAt(items[2].HeapIndex);
            heap.RemoveAt(0);
            // c falls from 3 to 0 without the heap noticing; the rebuild at its place moves it
            // ahead of a, which gives c, a, b, e.
            items[4].SortScore = 0;
            items[4].RebuildHeap(heap);
            Assert.Equal("cabe", Emptied(heap));
            items[4].SortScore = 3;
        }
        // Equal scores don't keep the order of insertion: when A is taken, the last item C moves
        // to the top and stays there, as B is no better.
        BinaryHeap<Item> equal = new(1, BinaryHeapSortMode.kMin);
        foreach (string name in (string[])["A", "B", "C"]) equal.Insert(new Item(name, 7));
        Assert.Equal("ACB", Emptied(equal));
    }

    [Fact]
    public void A_timer_calls_as_often_as_asked_on_either_clock()
    {
        Timer timer = Timer.Instance!;
        int game = 0, real = 0, never = 0, each = 0;
        // Three calls on the game's clock, then one on the real clock, where the count is left
        // out.
        timer.Post2Scale(() => game++, 0.1f, 3);
        timer.Post2Really(() => real++, 0.1f);
        timer.Post2Scale(() => never++, 0.1f).Cancel();
        // A count of -1 goes on until Cancel, and a delay of 0 calls once in each step, hence 10
        // after ten steps.
        TimeItem endless = timer.Post2Really(() => each++, 0, -1);
        // Stops the game's clock alone: the real timer still fires, the scaled one has to wait.
        Clock.Scale = 0;
        host.Step(10);
        Assert.Equal((0, 1), (game, real));
        Assert.Equal(10, each);
        endless.Cancel();
        Clock.Scale = 1;
        host.Step(50);
        Assert.Equal((3, 1, 0, 10), (game, real, never, each));
        Assert.True(endless.IsRecycled);
    }

    [Fact]
    public void Listeners_may_come_and_go_while_a_message_is_sent()
    {
        EventMessager bus = new();
        List<string> heard = [];
        void Hear(string name) => heard.Add(name);
        OnEvent second = (_, _) => Hear("second"), third = (_, _) => Hear("third"), late = (_, _) => Hear("late");
        // The lambda names itself in order to unregister, so the variable must exist before it is
        // assigned.
        OnEvent first = null!;
        first = (key, _) =>
        {
            Hear("first");
            bus.UnRegister(key, first);
            bus.UnRegister(key, second);
            bus.Register(key, late);
        };
        foreach (OnEvent each in (OnEvent[])[first, second, third]) Assert.True(bus.Register(8, each));
        // A listener that is registered already is refused, and so isn't called twice.
        Assert.False(bus.Register(8, third));
        Assert.True(bus.Send(8));
        Assert.True(bus.Send(8));
        // The first message reaches first, third and late: second is removed before its turn, late
        // is added in time to be heard. The second message reaches third and late.
        Assert.Equal(["first", "third", "late", "third", "late"], heard);
        bus.UnRegister(8, third);
        bus.UnRegister(8, late);
        // Send tells whether anybody listened; nobody is left by now.
        Assert.False(bus.Send(8));
    }

    sealed class Note : MsgBody;

    [Fact]
    public void What_is_pooled_comes_back_to_its_own_pool()
    {
        Note note = MsgBody.Allocate<Note>(GAME_STATE.PAUSE);
        // The state's number becomes the message's EventID.
        Assert.Equal((3, true), (note.EventID, note.ReuseAble));
        note.Recycle();
        // The same object returns although another state is asked for: the pool belongs to the
        // type, not to the EventID.
        Assert.Same(note, MsgBody.Allocate<Note>(GAME_STATE.FINISH));

        SimpleObjectPool<StringBuilder> pool = new() { Count = 5 };
        // Lowering Count gives up pooled objects but leaves the Capacity of 5.
        pool.Count = 2;
        Assert.Equal("StringBuilder (Count = 2, Capacity = 5)", pool.GetDetails());
        StringBuilder builder = ObjectPool.AcquireStringBuilder().Append("abc");
        Assert.Equal("abc", ObjectPool.ReleaseToString(builder));
        // Whichever builder comes next, it mustn't carry the "abc" of the last use.
        Assert.Equal(0, ObjectPool.AcquireStringBuilder().Length);
    }

    [MonoSingletonPath("Managers/Placed")]
    sealed class Placed : MonoSingleton<Placed>;

    [Fact]
    public void A_single_component_stands_where_it_should_and_comes_back_after_its_end()
    {
        Placed first = Placed.Instance!;
        Assert.Equal("/Managers/Placed", first.SceneObject.Path);
        Assert.Same(first, Placed.Instance);
        Placed.Dispose();
        // Asked for before any step has run, so the end of the first must neither be handed out
        // again nor take the second along in the step below.
        Placed second = Placed.Instance!; // in the same frame
        host.Step();
        Assert.True(second.Alive);
        Assert.NotSame(first, second);
    }

    [Fact]
    public void A_listener_passes_on_what_touches_its_object()
    {
        SceneObject ball = Host.Make("<object name='ball' position='0 1'><CircleCollider2D radius='0.5'/><Body2D/></object>");
        SceneObject floor = Host.Make("<object name='floor' position='0 -1'><BoxCollider2D size='9 1'/></object>");
        // The contact below names the clone alone, so what Host.Make returns serves as a template.
        // The ball's lower edge starts at 0.5 and the floor's top lies at -0.5, so it falls one
        // unit.
        EngineObject.Copy(floor);
        List<string> touched = [];
        CollisionTriggerListener.Get(EngineObject.Copy(ball)).RegisterCollisionEnter2D(contact => touched.Add(contact.Other.Name));
        host.Step(100);
        Assert.Equal("floor(Clone)", Assert.Single(touched));
    }

    [Fact]
    public void An_own_lua_environment_takes_its_modules_from_the_host()
    {
        // Every module but "late" gets the same script, which counts its runs and redefines Greet
        // under its own path. Greet thus tells which module ran last.
        LoadMgr.Instance.Create((path, done) => done(path == "late" ? null : new TextAsset(Encoding.UTF8.GetBytes($$"""
            loads = (loads or 0) + 1
            function Greet(name) return "{{path}} greets " .. name end
            return {}
            """))));
        MiniLuaManager manager = MiniLuaManager.Instance!;
        manager.Create();
        Assert.Equal("ryx_common_game_ctrl greets Ann", Assert.Single(MiniLuaHelp.Call("Greet", ["Ann"])!));
        // The quote in the name would end a Lua string in single quotes if it were pasted in as it
        // is.
        manager.LoadScript("it's");
        manager.LoadScript("it's");
        manager.ReloadScript("it's");
        // One run by Create, one by the first LoadScript, none by the second, one by ReloadScript.
        Assert.Equal(3.0, Convert.ToDouble(manager.SafeDoString("return loads")![0]));
        Assert.Null(manager.SafeDoString("return require 'late'"));
        manager.Restart();
        host.Step(2);
        // The call succeeds but its value is nil: the restart brought a fresh environment without
        // the old globals.
        Assert.Null(manager.SafeDoString("return loads")![0]);

        using Lua borrowed = new();
        // A borrowed environment stays its lender's: disposing the manager mustn't close it, which
        // the last line proves by running code in it.
        manager.SetCustomLuaEnv(borrowed);
        MiniLuaManager.Dispose();
        borrowed.Run("x = 1", "still open");
    }
}
