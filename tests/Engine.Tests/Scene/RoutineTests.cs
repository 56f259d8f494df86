/*
 * Checks when routines and delayed calls of a component run, stop and clean up. Worker and
 * Apprentice write into Done as they go, and the tests compare that list after a number of steps
 * of 0.05 s. StartRoutine runs a routine at once up to its first yield; world.Step then takes it
 * on when its wait is over. xUnit builds a new RoutineTests for each test, so each has its own
 * World and worker.
 */
using System.Collections;

namespace Engine.Tests;

public class Worker : Component
{
    public readonly List<string> Done = [];

    /// <summary>
    /// Started at time 0, it writes "frame" in step 1 (0.05 s), "seconds" and "inner" in step 3
    /// (0.15 s), "inner end" and "end of frame" in step 4, and "condition" within two more.
    /// </summary>
    public IEnumerator Job()
    {
        Done.Add("begin");
        yield return null;
        Done.Add("frame");
        yield return Wait.Seconds(0.1f);
        Done.Add("seconds");
        yield return Inner();
        yield return Wait.EndOfFrame;
        Done.Add("end of frame");
        bool open = false;
        Dispatcher.Post(() => open = true);
        yield return Wait.Until(() => open);
        Done.Add("condition");
    }

    IEnumerator Inner()
    {
        Done.Add("inner");
        // A yielded number waits for one frame, as null does.
        yield return 0;
        Done.Add("inner end");
    }

    public IEnumerator Failing()
    {
        yield return null;
        throw new InvalidOperationException("on purpose");
    }

    /// <summary>Holds something in each of two steps that has to be given back.</summary>
    public IEnumerator Borrowing(Action<Worker>? then = null)
    {
        try { yield return Inside(); }
        finally { Done.Add("outer"); }

        IEnumerator Inside()
        {
            try
            {
                yield return null;
                // If this call stops all routines, the outer finally runs during it, while this
                // step still goes on to its next yield before its own finally: "outer on inner".
                then?.Invoke(this);
                Done.Add("on");
                yield return null;
                Done.Add("never");
            }
            finally { Done.Add("inner"); }
        }
    }

    void Tick() => Done.Add("tick");

    IEnumerator Frames(string what)
    {
        for (int i = 0; i < 3; i++)
        {
            Done.Add($"{what} {Clock.Frame}");
            yield return null;
        }
    }
}

public sealed class Apprentice : Worker
{
    protected internal override void OnUpdate()
    {
        // Done gets its first entry inside StartRoutine, so later updates start nothing.
        if (Done.Count == 0) StartRoutine("Frames", "at"); // a private one of the base class
    }
}

public sealed class RoutineTests : IDisposable
{
    readonly World world = new();
    /// <summary>
    /// Has to stand below the world: field initializers run in textual order, and the object needs
    /// a world to be put into.
    /// </summary>
    readonly Worker worker = new SceneObject("worker").Add<Worker>();
    public void Dispose() => world.Dispose();

    void Steps(int count)
    {
        for (int i = 0; i < count; i++) world.Step(0.05);
    }

    [Fact]
    public void A_routine_waits_for_what_it_yields_and_ends_with_its_object()
    {
        Routine r = worker.StartRoutine("Job");
        Assert.Equal(["begin"], worker.Done);
        Steps(2);
        Assert.Equal(["begin", "frame"], worker.Done);
        worker.Enabled = false; // a component that is off keeps its routines
        Steps(1);
        Assert.Equal(["begin", "frame", "seconds", "inner"], worker.Done);
        Steps(1);
        Assert.Equal(["inner end", "end of frame"], worker.Done[^2..]);
        Steps(2);
        Assert.Equal("condition", worker.Done[^1]);
        Assert.False(r.Running);

        r = worker.StartRoutine("Job");
        worker.SceneObject.Active = false;
        Assert.False(r.Running);
        int errors = Log.ErrorCount;
        // Starting on an inactive object does not throw; it logs one error and gives back a
        // routine that isn't running.
        Assert.False(worker.StartRoutine(worker.Job()).Running);
        Assert.Equal(errors + 1, Log.ErrorCount);
        worker.SceneObject.Active = true;
        r = worker.StartRoutine(worker.Failing());
        // Failing throws when it is resumed after its first yield. That ends the routine and is
        // logged, and the exception does not leave Step.
        Steps(1);
        Assert.False(r.Running);
        Assert.Equal(errors + 2, Log.ErrorCount);
    }

    [Fact]
    public void A_routine_goes_on_in_the_next_frame_wherever_in_a_frame_it_began()
    {
        Apprentice a = new SceneObject("apprentice").Add<Apprentice>();
        Steps(4);
        // One entry a frame: if a routine begun in OnUpdate were resumed in that same frame, "at
        // 1" would come twice.
        Assert.Equal(["at 1", "at 2", "at 3"], a.Done);
        a.CallLater("Tick", 0);
        Steps(1);
        Assert.Equal("tick", a.Done[^1]);
    }

    [Fact]
    public void A_stopped_routine_gives_back_what_it_holds()
    {
        (Action<Worker>? Inside, Action<Worker> Outside, string Done)[] stories =
        [
            (null, w => w.SceneObject.Active = false, "inner outer"),
            (null, w => EngineObject.DestroyNow(w), "inner outer"),
            (w => w.StopAllRoutines(), _ => { }, "outer on inner"), // the step that runs goes on to its next wait
            (_ => throw new InvalidOperationException("on purpose"), _ => { }, "inner outer"),
        ];
        foreach ((Action<Worker>? inside, Action<Worker> outside, string done) in stories)
        {
            Worker w = new SceneObject("borrower").Add<Worker>();
            Routine r = w.StartRoutine(w.Borrowing(inside));
            // Acts between frames, while Inside waits at its first yield, so "on" is not reached
            // and the inner finally comes before the outer.
            outside(w);
            Steps(3);
            Assert.Equal(done, string.Join(' ', w.Done));
            Assert.False(r.Running);
        }
    }

    [Fact]
    public void Delayed_calls_go_on_while_the_object_is_inactive()
    {
        worker.CallLater("Tick", 0.1f, thenEvery: 0.1f);
        worker.SceneObject.Active = false;
        // Six steps are 0.3 s, which hold the calls at 0.1, 0.2 and 0.3.
        Steps(6);
        Assert.Equal(3, worker.Done.Count);
        worker.CancelCalls("Tick");
        Steps(4);
        Assert.Equal(3, worker.Done.Count);
        // The name is looked up when the call is ordered, not when it is due.
        Assert.Throws<MissingMethodException>(() => worker.CallLater("Tock", 1));
    }

    [Fact]
    public void The_time_scale_slows_game_time_only()
    {
        Clock.Scale = 0.5f;
        // Four steps make 0.2 s of real time and, at half scale, 0.1 s of game time.
        Steps(4);
        Assert.Equal(0.1f, Clock.Now, 4);
        Assert.Equal(0.2f, Clock.RealTime, 4);
        world.Step(5); // a long load is capped
        Assert.True(Clock.UnscaledDelta < 0.34f);
        // The cap touches only the delta; real time takes in the whole 5 s.
        Assert.Equal(5.2f, Clock.RealTime, 4);
        Clock.LongestFrame = 0.1f;
        world.Step(5);
        // The cap comes before the scale: 5 s are cut to 0.1, and half of that is 0.05.
        Assert.Equal((0.1f, 0.05f), (Clock.UnscaledDelta, Clock.Delta));
    }
}
