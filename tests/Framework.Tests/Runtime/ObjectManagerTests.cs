/*
 * Drives timers and update functions by hand: a test hangs callbacks on a BaseObject, calls Update
 * with a chosen delta and compares what was called. Note makes callbacks that write into the calls
 * list, and Taken joins and empties that list, so a check sees just what happened since the last
 * one. The manager is also reached through static members of ObjectManager, so Dispose destroys it
 * before the next test makes its own.
 */
using Ostra.Script;
using Scripting;

namespace Framework.Tests;

public sealed class ObjectManagerTests : IDisposable
{
    readonly ObjectManager manager = new();
    readonly List<string> calls = [];

    public void Dispose() => manager.Destroy();

    string Taken()
    {
        string taken = string.Join(" ", calls);
        calls.Clear();
        return taken;
    }

    /// <summary>
    /// The answer is the wait until the next call: 0 means the next pass, and the default -1 ends
    /// the timer.
    /// </summary>
    BaseObject.TimerCallback Note(string name, float next = -1) => delta =>
    {
        calls.Add($"{name}:{delta:0.0}");
        return next;
    };

    [Fact]
    public void Timers_count_from_the_pass_in_which_they_fired()
    {
        BaseObject o = new();
        o.AddTimer(1, Note("a", 1));
        for (int i = 0; i < 6; i++)
        {
            manager.Update(0.4f);
            calls.Add("|");
        }
        // The clock reaches 1.2 in the third pass and starts again from 0 there. Were the 0.2 too
        // much carried over, the second call would come one pass earlier.
        Assert.Equal("| | a:1.2 | | | a:1.2 |", Taken());
    }

    [Fact]
    public void An_ended_timer_keeps_its_object_listed_for_one_more_pass()
    {
        BaseObject o = new();
        // Without a callback there is no timer: the id is 0 and the object is not listed.
        Assert.Equal(0, o.AddTimer(1, null));
        Assert.Equal(0, ObjectManager.RunCount());
        o.AddTimer(0, Note("once"));
        foreach (int listed in new[] { 1, 1, 0 })
        {
            manager.Update(0.1f);
            Assert.Equal(listed, ObjectManager.RunCount());
        }
        Assert.Equal("once:0.1", Taken());
    }

    [Fact]
    public void A_timer_that_answers_nothing_ends()
    {
        using Lua lua = new();
        new BaseObject().AddTimer(0, lua.Load("count = (count or 0) + 1", "timer").As<BaseObject.TimerCallback>());
        for (int i = 0; i < 3; i++) manager.Update(0.1f);
        Assert.Equal(1, lua.Get<int>("count"));
    }

    [Fact]
    public void Taking_an_object_off_a_list_that_lacks_it_changes_nothing_later()
    {
        BaseObject o = new();
        // The object was never listed. A removal kept for later would strike the timer added
        // below, which has to fire in both passes.
        manager.UnregisterTrigger(TRIGGER_TYPE.TRIGGER_TYPE_UPDATE, o);
        manager.Update(0);
        o.AddTimer(0, Note("a", 0));
        manager.Update(0);
        manager.Update(0);
        Assert.Equal("a:0.0 a:0.0", Taken());
    }

    [Fact]
    public void Callbacks_may_add_and_remove_timers()
    {
        BaseObject o = new();
        int victim = 0;
        o.AddTimer(0, delta =>
        {
            calls.Add("first");
            // The lambda reads victim when it runs, and by then it holds the id assigned below.
            // The removed timer loses its turn in this same pass, while the added one waits for
            // the next.
            o.RemoveTimer(victim);
            o.AddTimer(0, Note("added"));
            return -1;
        });
        victim = o.AddTimer(0, Note("removed"));
        manager.Update(0.1f);
        Assert.Equal("first", Taken());
        manager.Update(0.1f);
        Assert.Equal("added:0.1", Taken());
    }

    [Fact]
    public void Clearing_the_update_function_rests_the_timers_until_the_object_has_new_work()
    {
        BaseObject o = new();
        o.SetUpdateTimer(_ => { });
        o.AddTimer(0.2f, Note("timer"));
        manager.Update(0.1f);
        o.SetUpdateTimer(null);
        manager.Update(5);
        Assert.Equal("", Taken());
        // A timer of NaN never fires, but adding it lists the object again, and that wakes the
        // older timer: 0.1 + 0.1 makes 0.2, without the 5 in between.
        o.AddTimer(float.NaN, Note("never"));
        manager.Update(0.1f);
        Assert.Equal("timer:0.2", Taken()); // its clock stood still meanwhile
    }

    [Fact]
    public void The_newest_object_runs_first_and_removals_wait_for_the_next_pass()
    {
        BaseObject a = new(), b = new(), c = new();
        a.AddTimer(0, Note("a", 0));
        b.AddTimer(0, delta => { calls.Add("b"); a.Dispose(); c.AddTimer(0, Note("c", 0)); return -1; });
        manager.Update(0);
        Assert.Equal("b", Taken()); // a is disposed: it is still called, to clear itself
        manager.Update(0);
        Assert.Equal("c:0.0", Taken());
        Assert.Throws<InvalidOperationException>(() => a.AddTimer(0, Note("late")));
        manager.Destroy();
        Assert.Null(ObjectManager.Instance);
    }
}
