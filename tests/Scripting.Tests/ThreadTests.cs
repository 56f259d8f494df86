/*
 * Lets several threads use one Lua environment, with and without frames around the main thread's
 * work, and checks that no call is lost, mixed up or left waiting. Most tests run in
 * OnAThreadOfItsOwn, which makes an environment on a fresh thread and leaves the watch over time
 * and failures to Elsewhere. Within Frames.Begin and End the frame's thread keeps others out until
 * it ends or waits itself. Lua.Wait wraps a blocking call in a script so that others may come in
 * meanwhile. Shared Lua counters, compared with sums worked out beforehand, show whether each call
 * ran once.
 */
using System.Diagnostics;
using System.Text;

namespace Scripting.Tests;

/// <summary>Several threads in one environment: who may come in when, and what becomes of those who wait.</summary>
public class ThreadTests : LuaTest
{
    [Fact]
    public void ManyThreadsCallOneEnvironment()
    {
        const int Threads = 6, Calls = 3000;
        Run("""
            total, inside = 0, 0
            function add(n, again)
                inside = inside + 1
                assert(inside <= 2)
                if again then again(n, nil) else total = total + n end
                inside = inside - 1
            end
            """);
        Action<int, Delegate?> add = Lua.Get<Action<int, Delegate?>>("add")!;
        // Every second call passes add to itself, so inside reaches 2 while the outer call is
        // open. Either way total grows by one per call: 7 threads * 3000 = 21000. The script's
        // assert fails if others raise inside above 2.
        void Work() { for (int i = 0; i < Calls; i++) add(1, i % 2 == 0 ? add : null); }
        Thread[] others = [.. Enumerable.Range(0, Threads).Select(_ => new Thread(Work))];
        foreach (Thread thread in others) thread.Start();
        Work(); // this thread made the environment: its way in is another one
        foreach (Thread thread in others) thread.Join();
        Assert.Equal((Threads + 1) * Calls, Run("return total"));
    }

    /// <summary>A script waits for a job that calls a script: on the environment's own thread, then on another.</summary>
    [Fact]
    public async Task WaitingForAThreadLetsItIn()
    {
        Lua.Set("work", (Action job) =>
        {
            Thread worker = new(() => job());
            worker.Start();
            // The worker's job is a Lua function and needs the environment that the waiting script
            // holds. A wait that kept others out would never end.
            Lua.Wait(worker.Join);
        });
        // Each level runs on a new thread inside the wait of the level before, and each adds one:
        // nest(5) brings count to 5, the second call to 10.
        Run("count = 0 function nest(n) if n > 0 then work(function() count = count + 1 nest(n - 1) end) end return count end");
        Func<int, int> nest = Lua.Get<Func<int, int>>("nest")!;
        Assert.Equal(5, nest(5));
        Assert.Equal(10, await Task.Run(() => nest(5)).WaitAsync(TimeSpan.FromSeconds(30)));
        List<Task<int>> others = [.. Enumerable.Range(0, 4).Select(_ => Task.Run(() => nest(20)))];
        for (int i = 0; i < 20; i++) nest(3);
        // The tasks finish in no fixed order, so no single result is sure to be the total. nest(0)
        // adds nothing and reads count after all of them are done: 10 + 80 + 60 = 150.
        Assert.Equal(10 + 4 * 20 + 20 * 3, (await Task.WhenAll(others).WaitAsync(TimeSpan.FromSeconds(30))).Append(nest(0)).Max());
    }

    [Fact]
    public void ScriptsOfOtherThreadsRunBetweenFrames() => OnAThreadOfItsOwn(lua =>
    {
        Frames frames = new();
        lua.Run("n = 0 function count() n = n + 1 return n end", "test");
        Func<int> count = lua.Get<Func<int>>("count")!;
        for (int i = 0; i < 20; i++)
        {
            frames.Begin();
            Thread other = new(() => count());
            other.Start();
            Assert.False(other.Join(5)); // which is less than the frame would wait before it lets others in
            // Each round adds three: two calls here and the other thread's one after the frame
            // ends. In round 1 this thread must see 4 and 5; a 6 here would mean the other came in
            // early.
            Assert.Equal(3 * i + 1, count());
            Assert.Equal(3 * i + 2, count());
            frames.End();
            // The other's count has to be in before the next frame begins, or the numbers of the
            // next round would be off by one.
            other.Join();
        }
    });

    /// <summary>The other thread's script needs the end of the frame, and the frame needs what that thread holds.</summary>
    [Fact]
    public void AFrameThatWaitsForAScriptLetsItIn() => OnAThreadOfItsOwn(lua =>
    {
        Frames frames = new();
        lua.Run("n = 0 function count() n = n + 1 return n end", "test");
        Func<int> count = lua.Get<Func<int>>("count")!;
        object held = new();
        for (int i = 0; i < 5; i++)
        {
            using ManualResetEventSlim holds = new();
            frames.Begin();
            Thread other = new(() => { lock (held) { holds.Set(); count(); } });
            other.Start();
            holds.Wait();
            // The other thread keeps the lock until its count() is back, so this plain lock must
            // let its script in. It counts first and this thread second: 1 and 2 in round 0, 3 and
            // 4 in round 1.
            lock (held) Assert.Equal(2 * i + 2, count());
            Task.Run(() => lua.Run("return n", "test")).Wait();
            Lua.Wait(Task.Run(() => { Thread.Sleep(30); lua.Run("return n", "test"); }).Wait); // longer than the frame's patience
            frames.End();
        }
    });

    /// <summary>
    /// The thread that runs the test is also the one that made the environment. The environment is
    /// disposed when the test returns or throws, so a test that closes it itself relies on a second
    /// Dispose being accepted.
    /// </summary>
    static void OnAThreadOfItsOwn(Action<Lua> test) => Elsewhere(() =>
    {
        using Lua lua = NewLua();
        test(lua);
    });

    /// <summary>
    /// An exception on a bare thread would end the process, so it is recorded there and reported
    /// here. The time limit turns a deadlock into a failed test, and a background thread that hangs
    /// can't keep the process alive.
    /// </summary>
    static void Elsewhere(Action work)
    {
        Exception? failure = null;
        Thread thread = new(() => failure = Record.Exception(work)) { IsBackground = true };
        thread.Start();
        Assert.True(thread.Join(60_000), "it waits for ever");
        Assert.Null(failure);
    }

    public static TheoryData<string> Waits => [.. waits.Keys];

    /// <summary>
    /// Each way blocks until the given thread is done. 'lock' works because that thread holds the
    /// lock on its own Thread object while it works. Only 'sleep' uses Lua.Wait; the others are
    /// plain waits that must let Lua go all the same.
    /// </summary>
    static readonly Dictionary<string, Action<Thread>> waits = new()
    {
        ["lock"] = static other => { lock (other) { } },
        ["thread"] = static other => other.Join(),
        ["event"] = static other =>
        {
            using ManualResetEventSlim ended = new();
            ThreadPool.QueueUserWorkItem(_ => { other.Join(); ended.Set(); });
            ended.Wait();
        },
        ["task"] = static other => Task.Run(other.Join).Wait(),
        ["sleep"] = static other => Lua.Wait(() => { while (other.IsAlive) Thread.Sleep(1); }),
    };

    /// <summary>Whoever waits can't go on before the other thread's script has run: between frames, in one, and on a guest.</summary>
    [Theory, MemberData(nameof(Waits))]
    public void NobodyWaitsWithLuaInHisHands(string kind) => OnAThreadOfItsOwn(lua =>
    {
        Frames frames = new();
        lua.Set("wait", (Action work) =>
        {
            using ManualResetEventSlim begun = new();
            Thread other = new(() => { lock (Thread.CurrentThread) { begun.Set(); work(); } });
            other.Start();
            // The other thread must hold its lock before the wait begins. Otherwise 'lock' could
            // take it first and return without having waited.
            begun.Wait();
            waits[kind](other);
        });
        // nest(1) waits inside a coroutine while nest(0) runs on another thread, so each run adds
        // 2 to count. The asserts check that locals, arguments and results of the waiting call are
        // untouched afterwards, and error(own) that a table can be thrown through pcall after such
        // a wait.
        lua.Run("""
            count = 0
            function nest(n)
                local own, text = {}, 'level ' .. n
                own[1] = text
                local answer = coroutine.wrap(function(...)
                    if n > 0 then wait(function() nest(n - 1) end) end
                    count = count + 1
                    return n, ...
                end)
                local first, second = answer(own)
                assert(first == n and second == own and own[1] == text)
                if n == 1 then error(own) end
            end
            function run()
                local good, own = pcall(nest, 1)
                assert(not good and own[1] == 'level 1')
                return count
            end
            """, "test");
        Func<int> run = lua.Get<Func<int>>("run")!;
        // The same script runs between frames, then within one, then on a thread that didn't make
        // the environment: 2, 4, 6.
        Assert.Equal(2, run());
        frames.Begin();
        Assert.Equal(4, run());
        frames.End();
        Elsewhere(() => Assert.Equal(6, run()));
    });

    [Fact]
    public void WhoeverWaitsForAnEnvironmentLearnsOfItsEnd() => OnAThreadOfItsOwn(lua =>
    {
        Action call = lua.Load("return", "test").As<Action>();
        Frames frames = new();
        frames.Begin();
        Exception?[] ends = new Exception?[3];
        Thread[] others = [.. ends.Select((_, i) => new Thread(() => ends[i] = Record.Exception(call)))];
        foreach (Thread other in others) other.Start();
        // The three threads must really be waiting at the frame's door when the environment is
        // closed, or the test would prove nothing about waiting.
        Assert.False(others[0].Join(10));
        lua.Dispose();
        foreach (Thread other in others) other.Join();
        Assert.All(ends, end => Assert.IsType<ObjectDisposedException>(end));
    });

    /// <summary>The text of an error is made in one, which nobody else has, and another thread collects what nobody has.</summary>
    [Fact]
    public void NobodyWorksInACoroutineThatHasEnded() => OnAThreadOfItsOwn(lua =>
    {
        lua.Set("call", () => { });
        // Making the error's text calls __tostring, which calls back into C# from a coroutine that
        // ends right after.
        lua.Run("text = {__tostring = function() return coroutine.wrap(function() call() return 'x' end)() end}", "test");
        for (int i = 0; i < 50; i++)
        {
            Assert.Throws<LuaException>(() => lua.Run("error(setmetatable({}, text))", "test"));
            Elsewhere(lua.CollectGarbage);
            // A thousand new tables are likely to take up memory the collection has just freed, so
            // any further use of the ended coroutine would show.
            lua.Run("local t = {} for i = 1, 1000 do t[i] = {i} end", "test");
        }
    });

    /// <summary>Many wait in scripts at once and come back as it happens, among errors, coroutines and collections of garbage.</summary>
    [Fact]
    public void WhoeverWaitedGoesOnWhereHeWas() => OnAThreadOfItsOwn(lua =>
    {
        const int Threads = 12, Rounds = 8;
        Frames frames = new();
        lua.Set("wait", (int seed) =>
        {
            // Seed 33, for example, is divisible by 3 and waits 33 % 26 = 7 ms without Lua.Wait,
            // then throws 'no 33' because it is divisible by 11 as well.
            if (seed % 3 > 0) Lua.Wait(() => Thread.Sleep(seed % 7));
            else Task.Delay(seed % 26).Wait(); // some let others in, some don't
            if (seed % 11 == 0) throw new InvalidOperationException("no " + seed);
        });
        // A run goes through depths 3 to 0, so it waits four times, with seeds from seed to seed +
        // 3 and each inner one in its own coroutine. The blank behind the number in the search
        // keeps 'no 3' from passing for 'no 33'. The finalizers add 0: they run Lua code during
        // collections but leave the count alone.
        lua.Run("""
            done = 0
            local function work(seed, depth)
                local mine = {seed = seed, depth = depth}
                local weak = setmetatable({}, {__gc = function() done = done + 0 end})
                local good, message = pcall(wait, seed)
                assert(good == (seed % 11 ~= 0), message)
                assert(good or message:find('no ' .. seed .. ' ', 1, true), message)
                if depth > 0 then
                    local inner = coroutine.wrap(function() local a = work(seed + 1, depth - 1) coroutine.yield(a) return 1 end)
                    assert(inner() == seed + 1 and inner() == 1)
                end
                assert(mine.seed == seed and mine.depth == depth)
                return seed
            end
            function run(seed) assert(work(seed, 3) == seed) done = done + 1 if seed % 50 == 0 then collectgarbage() end end
            """, "test");
        Action<int> run = lua.Get<Action<int>>("run")!;
        int left = Threads;
        Exception? failure = null;
        for (int i = 0; i < Threads; i++)
        {
            int number = i;
            new Thread(() =>
            {
                failure ??= Record.Exception(() => { for (int round = 0; round < Rounds; round++) run(number * 31 + round); });
                // This is reached after a failure, too, since the exception is recorded above;
                // otherwise the frame loop below would never end.
                Interlocked.Decrement(ref left);
            }).Start();
        }
        for (int frame = 0; left > 0; frame++)
        {
            frames.Begin();
            run(frame);
            frames.End();
            // Takes back what this thread's own run added, so that done ends as the others' 12 * 8
            // = 96, however many frames there were.
            lua.Run("done = done - 1", "test");
        }
        Assert.Null(failure);
        Assert.Equal(Threads * Rounds, lua.Get<int>("done"));
    });

    /// <summary>Its first lines wait until another thread has required it, too.</summary>
    [Theory]
    [InlineData("return {}")]
    [InlineData("error({})")]
    public void AModuleIsLoadedOnceForAllThreads(string end) => OnAThreadOfItsOwn(lua =>
    {
        bool served = false;
        lua.AddSearcher((ref string name) =>
        {
            // The source is given out once. A second load would find no module and couldn't return
            // the same value.
            if (served) return null;
            served = true;
            return Encoding.UTF8.GetBytes("repeat pause() until second " + end);
        });
        lua.Set("pause", () => Lua.Wait(() => Thread.Sleep(1)));
        // The two scripts take turns through globals: this one waits for first, then sets second,
        // which releases the loader that the main script has started. Both must end with the same
        // outcome and the very same table, even when the table is an error.
        Task other = Task.Run(() => lua.Run("while not first do pause() end second = true second = {pcall(require, 'slow')}", "test"));
        lua.Run("first = true first = {pcall(require, 'slow')}", "test");
        other.Wait();
        Assert.Equal([true], lua.Run("return first[1] == second[1] and first[2] == second[2] and type(first[2]) == 'table'", "test"));
    });

    /// <summary>Two threads load modules that require each other, and a script keeps a loader without running it.</summary>
    [Fact]
    public void NobodyWaitsForAModuleThatCannotCome() => OnAThreadOfItsOwn(lua =>
    {
        using Barrier both = new(2);
        // meet holds both loaders until each has begun, so a waits for b while b waits for a. Both
        // requires must end with an error instead of waiting for each other.
        Dictionary<string, string> files = new() { ["a"] = "meet() require 'b'", ["b"] = "meet() require 'a'", ["c"] = "return 3" };
        lua.AddSearcher((ref string name) => files.Remove(name, out string? code) ? Encoding.UTF8.GetBytes(code) : null);
        lua.Set("meet", () => both.SignalAndWait());
        Stopwatch clock = Stopwatch.StartNew();
        Task<Exception?> other = Task.Run(Exception? () => Record.Exception(() => lua.Run("require 'a'", "test")));
        Assert.Contains("module", Record.Exception(() => lua.Run("require 'b'", "test"))?.Message);
        Assert.Contains("module", other.Result?.Message);

        // Calling the searcher directly uses up the source of c and gives a loader that nobody
        // runs. It must not count as a load under way: the require on another thread looks again
        // and gets the new source, 4.
        lua.Run("loader = package.searchers[2]('c')", "test");
        files["c"] = "return 4";
        Assert.Equal(4, Task.Run(() => lua.Run("return require 'c'", "test")).Result[0]);
        Assert.InRange(clock.Elapsed.TotalSeconds, 0, 8); // less than anybody's patience
    });

    /// <summary>The second module's loader waits for the first one, whose loader asks for the second as soon as his own has come.</summary>
    [Fact]
    public void WhoeverJustWaitedForAModuleBringsHisOwn() => OnAThreadOfItsOwn(lua =>
    {
        Dictionary<string, string> files = new()
        {
            ["first"] = "begun = true repeat pause() until wanted",
            ["second"] = "wanted = true require 'first' return 2",
        };
        lua.AddSearcher((ref string name) => files.Remove(name, out string? code) ? Encoding.UTF8.GetBytes(code) : null);
        lua.Set("pause", () => Lua.Wait(() => Thread.Sleep(1)));
        Task other = Task.Run(() => lua.Run("repeat pause() until begun require 'second'", "test"));
        // The other thread's loader of second waits for first, which this thread is loading. When
        // first is done, this thread asks for second at once, before that loader may have gone on.
        // This looks like a circle but isn't one, so it must wait and get 2.
        Assert.Equal(2, lua.Run("require 'first' return require 'second'", "test")[0]);
        other.Wait();
    });

    /// <summary>Whoever waited outside for a lock needs Lua to come back for it, and who has Lua waits for the same lock.</summary>
    [Fact]
    public void ALockAndAnEnvironmentAreNoTrap() => OnAThreadOfItsOwn(lua =>
    {
        object wanted = new();
        using ManualResetEventSlim taken = new();
        lua.Set("take", () => { lock (wanted) { } });
        Action take = lua.Load("take()", "test").As<Action>();
        Task holder = Task.Run(() => { lock (wanted) { taken.Set(); Thread.Sleep(400); } });
        taken.Wait();
        Task guest = Task.Run(take);
        // Gives the guest time to enter the script and block on the lock, which the holder keeps
        // for 400 ms. The call below then enters Lua and blocks on the same lock.
        Thread.Sleep(100); // now it waits outside
        take();
        Task.WaitAll(holder, guest);
    });

    /// <summary>
    /// The inner test runs on the second environment's thread, while the first one's thread merely
    /// waits for it to finish.
    /// </summary>
    [Fact]
    public void EnvironmentsMayCallEachOtherFromAllThreads() => OnAThreadOfItsOwn(first => OnAThreadOfItsOwn(second =>
    {
        Lua[] both = [first, second];
        foreach (Lua lua in both) lua.Run("count = 0 function add(other) count = count + 1 if other then other() end end", "test");
        Action<Action?>[] add = [.. both.Select(lua => lua.Get<Action<Action?>>("add")!)];
        void Work(int from)
        {
            // Each round calls into one environment and from there into the other, adding one to
            // both counts. Five workers with 300 rounds make 1500 each. As they start from
            // different sides, two threads may each hold what the other wants.
            for (int i = 0; i < 300; i++) add[from](() => { if (i % 20 == 0) Lua.Wait(() => Thread.Sleep(1)); add[1 - from](null); });
        }
        Thread[] others = [.. Enumerable.Range(0, 4).Select(i => new Thread(() => Work(i % 2)))];
        foreach (Thread other in others) other.Start();
        Work(1);
        foreach (Thread other in others) other.Join();
        Assert.Equal([1500, 1500], both.Select(lua => lua.Get<int>("count")));
    }));

    [Fact]
    public void AnEnvironmentClosesWhenItsCallsAreBack() => OnAThreadOfItsOwn(lua =>
    {
        using ManualResetEventSlim waits = new(), goesOn = new();
        lua.Set("wait", () => { waits.Set(); Lua.Wait(goesOn.Wait); });
        lua.Set("call", (Func<int> function) => function());
        lua.Set("close", lua.Dispose);
        lua.Run("""
            local Dog = native.Scripting.Tests.Woven.Dog
            hotfix(Dog, 'Run', function() return 1 end)
            function run()
                wait()
                hotfix(Dog, 'Run', function() return 2 end)
                close()
                return call(function() return 3 end)
            end
            """, "test");
        Func<int> run = lua.Get<Func<int>>("run")!;
        Task<int> running = Task.Run(run);
        waits.Wait();
        // One call is still inside, so this closes the environment to new calls and gives Dog.Run
        // back at once, but the environment stays in Lua.Open until that call returns.
        lua.Dispose();
        Assert.Equal(5, new Woven.Dog("a").Run(5));
        Assert.Throws<ObjectDisposedException>(() => run());
        Assert.Contains(lua, Lua.Open);
        // The script goes on in the closed environment: it replaces Run again, closes once more
        // from inside and calls back through C#. It must still return 3, and its late replacement
        // must not outlast it.
        goesOn.Set();
        Assert.Equal(3, running.Result);
        Assert.True(SpinWait.SpinUntil(() => !Lua.Open.Contains(lua), 30_000));
        Assert.Equal(5, new Woven.Dog("a").Run(5));
    });
}
