/*
 * Follows errors as they cross between Lua and C#, often several times within one call. The tests
 * install small C# functions, such as throw and call, that Lua uses to fail in managed code or to
 * re-enter a script. They then inspect the resulting LuaException: its message, trace, inner
 * exceptions and raised value. The last test measures memory, so the class belongs to the
 * collection that runs alone.
 */
namespace Scripting.Tests;

/// <summary>Errors on their way between Lua and C#.</summary>
[Collection("memory")]
public class ErrorTests : LuaTest
{
    static void Throw() => throw new InvalidOperationException("boom");

    [Fact]
    public void BothStacksAreTold()
    {
        Lua.Set("throw", Throw);
        // The chain is outer, C#, inner: one error whose text must name the functions on both
        // sides of the managed frame.
        Lua.Set("callInner", () => Lua.Get<Action>("inner")!());
        Run("function inner() local x = nil + 1 end function outer() callInner() end function outerThrow() throw() end");

        LuaException error = Assert.Throws<LuaException>(Lua.Get<Action>("outer")!);
        string text = error.ToString();
        Assert.StartsWith("test:1: attempt to perform arithmetic on a nil value", error.Message);
        Assert.Contains("in function 'inner'", text);
        Assert.Contains("in function 'outer'", text);
        Assert.Contains(nameof(BothStacksAreTold), text);

        error = Assert.Throws<LuaException>(Lua.Get<Action>("outerThrow")!);
        Assert.IsType<InvalidOperationException>(error.InnerException);
        Assert.Equal("test:1: boom (InvalidOperationException)", error.Message);
        // A script that catches the error itself also gets the C# frames in its text.
        Assert.Contains("ErrorTests.Throw()", Run<string>("return select(2, pcall(throw))"));
    }

    [Fact]
    public void AnErrorThatIsNoTextArrivesUnchanged()
    {
        Lua.Set("call", (Action f) => f());
        // The table passes from Lua through the C# function call and back to pcall; got == e
        // compares identity, so a copy would fail.
        Run("e = {} ok, got = pcall(call, function() error(e) end)");
        Assert.Equal([false, true], Lua.Run("return ok, got == e", "test"));
        Assert.IsType<LuaTable>(Fails("error({code = 5})").Value);
        Assert.Contains("nil", Fails("error()").Message);
    }

    /// <summary>Each error that passes through C# is remembered until the next. The next with its text is not its consequence.</summary>
    [Fact]
    public void ACaughtErrorIsNoCauseOfTheNext()
    {
        Lua.Set("call", (Action f) => f());
        Lua.Set("compile", (string code) => Lua.Load(code, "part").Invoke());
        // Fifty caught errors with the same text come before the one that escapes. If each became
        // the cause of the next, the depth would grow by at least one a round and leave the range
        // 1 to 3.
        const string Again = "for i = 1, 50 do pcall(call, fail) end call(fail)";
        foreach (string fail in (string[])["function fail() error('no', 0) end", "function fail() compile('return (') end"])
        {
            LuaException error = Fails($"{fail} {Again}");
            Assert.InRange(Depth(error), 1, 3); // the levels that it passed
        }
        Lua.Set("throw", Throw);
        Assert.Equal(4, Depth(Fails("call(function() call(function() throw() end) end)"))); // boom and three levels of Lua

        // Counts the exception itself and each inner one: an error without a cause has depth 1.
        static int Depth(Exception? e) => e is null ? 0 : 1 + Depth(e.InnerException);
    }

    [Fact]
    public void AnErrorObjectHasTheTextThatItGivesItself()
    {
        Run("thing = setmetatable({}, {__tostring = function() return 'out of gold' end})");
        Assert.Equal("out of gold", Fails("error(thing)").Message);
        // Now the conversion to text fails as well, and the message falls back to a general one.
        Run("getmetatable(thing).__tostring = function() error('worse') end");
        Assert.Contains("the script raised", Fails("error(thing)").Message);
    }

    [Fact]
    public void EndlessRecursionIsAnError()
    {
        Lua.Set("call", (Action f) => f());
        // This recursion passes through C# at each level, and the whole text is searched; the next
        // one stays within Lua, and its message alone must tell.
        Assert.Contains("stack overflow", Fails("function f() call(f) end f()").ToString());
        Assert.Contains("stack overflow", Fails("local function f() return 1 + f() end f()").Message);
        // The environment must still work after both overflows.
        Assert.Equal(3, Run("return 3"));
    }

    /// <summary>
    /// Each round fails in C# below a coroutine below a pcall below C# below Lua, with finally blocks on the way, while the
    /// managed collector runs: what a longjmp over a managed frame would not survive.
    /// </summary>
    [Fact]
    public void AHundredThousandErrorsLeaveNothingBehind()
    {
        int finallyRuns = 0;
        // Each round runs two finally blocks, this one and the one in call.
        Lua.Set("throw", () => { try { Throw(); } finally { finallyRuns++; } });
        Lua.Set("call", (Action f) => { try { f(); } finally { finallyRuns++; } });
        Run("""
            local function fail() coroutine.wrap(function() throw() end)() end
            function rounds(n)
                for i = 1, n do
                    local ok, message = pcall(call, fail)
                    assert(not ok and message:find('boom'), message)
                end
            end
            """);
        Action<int> rounds = Lua.Get<Action<int>>("rounds")!;
        // Brings both heaps to their working size, so the first measurement doesn't count one-time
        // costs as a leak.
        rounds(2000);
        (long managed, long lua) before = Memory();
        using (new Timer(_ => GC.Collect(), null, 0, 20)) rounds(100_000);
        (long managed, long lua) after = Memory();
        // 2,000 and 100,000 rounds, with two finally blocks each, make 204,000.
        Assert.Equal(2 * 102_000, finallyRuns);
        // One object kept for each error would be several times as much.
        Assert.InRange(after.managed - before.managed, -10_000_000, 1_000_000);
        // Over 100,000 errors this allows half a byte each in Lua, and the limit above ten managed
        // bytes each. The low lower bounds let memory shrink.
        Assert.InRange(after.lua - before.lua, -10_000_000, 50_000);

        (long, long) Memory()
        {
            // The order matters: the managed collection gives up dropped handles, Tick frees what
            // they held in Lua, and only then can Lua collect it. The count is in kilobytes, hence
            // the factor 1024.
            CollectManaged();
            Lua.Tick();
            Lua.CollectGarbage();
            return (GC.GetTotalMemory(true), (long)(Run<double>("return collectgarbage('count')") * 1024));
        }
    }
}
