/*
 * Exercises a Lua environment from the managed side: running and naming chunks, dotted globals,
 * module searchers, raw stack functions, and the lifetime of handles and objects. Each test uses
 * the fresh environment of LuaTest, and a few open a second one. The lifetime tests depend on the
 * order of managed collection, Tick and Lua collection, because a reference held on one side keeps
 * the other side's object alive. Weak references, in C# or in a Lua table, show whether something
 * was really freed.
 */
using System.Text;

namespace Scripting.Tests;

/// <summary>Chunks, modules and handles: what managed code does with an environment.</summary>
public class EnvironmentTests : LuaTest
{
    [Fact]
    public void ChunksHaveNamesEnvironmentsAndAllResults()
    {
        using LuaTable environment = Lua.NewTable();
        environment.Set("x", 5);
        Assert.Equal([5, null, "z"], Lua.Run("y = 1 return x, nil, 'z'", "chunk", environment));
        // The chunk's assignment to y lands in the environment it was given; the globals have no
        // y.
        Assert.Equal((1, null), (environment.Get<int>("y"), Lua.Get<object>("y")));
        Assert.StartsWith("quests/first:2: ", Assert.Throws<LuaException>(() => Lua.Run("\nerror('no')", "quests/first")).Message);
        Assert.StartsWith("half:1: ", Assert.Throws<LuaException>(() => Lua.Load("return (", "half")).Message);
        Assert.Equal([7], Lua.Load("return ...", "later").Call(7));
        Assert.Equal([8], Lua.Run("\uFEFFreturn 8", "marked"));
    }

    [Fact]
    public void GlobalsHaveDottedNames()
    {
        Lua.Set("Ui.Main.title", "Hi");
        Run("function Ui.Main.open(n) return Ui.Main.title .. n end");
        Assert.Equal("Hi3", Lua.Get<Func<int, string>>("Ui.Main.open")!(3));
        Assert.Null(Lua.Get<Action>("Ui.Other.open"));
        // The path runs on through title, which is a string and no table; the result is the
        // default of int and not an error.
        Assert.Equal(0, Lua.Get<int>("Ui.Main.title.size"));
    }

    [Fact]
    public void RequireAsksTheSearchersInTurn()
    {
        List<string> asked = [];
        Lua.AddSearcher((ref string name) => { asked.Add(name); return null; });
        // The searcher gets the name by ref and replaces it with a path; that path becomes the
        // chunk's name, as the traceback checked below shows.
        Lua.AddSearcher((ref string name) =>
        {
            if (!name.StartsWith("game")) return null;
            string code = $"loaded = (loaded or 0) + 1 return {{name = '{name}', where = debug.traceback()}}";
            name = $"scripts/{name}.lua";
            return Encoding.UTF8.GetBytes(code);
        });
        // The module runs once: the second require gets the kept result, so loaded stays 1.
        Assert.Equal(["game.start", 1], Lua.Run("require 'game.start' return require('game.start').name, loaded", "test"));
        Assert.Contains("scripts/game.start.lua:1:", Run<string>("return require('game.start').where"));
        // Has to be checked before the next require, which asks the first searcher again and would
        // add 'nothing'.
        Assert.Equal(["game.start"], asked);
        Assert.Contains("no searcher has a module 'nothing'", Fails("require 'nothing'").Message);

        // Neither earlier searcher knows 'old', so the question reaches this third one.
        Lua.AddSearcher((ref string name) => name == "old" ? "error('use the new one', 2)"u8.ToArray() : null);
        Assert.Equal("use the new one", Fails("require 'old'").Message);
    }

    [Fact]
    public void RawFunctionsWorkOnTheCallingCoroutine()
    {
        Lua.SetFunction("fill", stack =>
        {
            // Expects the count below the table. fill({}, 3) has the number on top and so returns
            // false.
            if (!stack.IsTable(-1)) { stack.Push(false); return 1; }
            for (int i = 1; i <= stack.To<int>(-2); i++)
            {
                stack.Push(i);
                stack.NewTable();
                // The stack is count, table, i, new table. The first SetTable(-3) stores id in the
                // new table and removes key and value; the second then finds the outer table at -3
                // and stores the new one under i. The stack is back at two values, so the loop can
                // read its count at -2 again.
                stack.Push("id");
                stack.Push(i * 10);
                stack.SetTable(-3);
                stack.SetTable(-3);
            }
            // Reads entry 1 back. Through the proxy both the writes and this read reach t by
            // metamethods, so t[3].id is 3 * 10 = 30.
            stack.Push(1);
            stack.GetTable(-2);
            bool made = stack.IsTable(-1);
            stack.Pop();
            stack.Push(made);
            return 1;
        });
        Assert.Equal([false, true, 30], Lua.Run("""
            return coroutine.wrap(function()
                local t, proxy = {}, {}
                local first = fill({}, 3)
                local second = fill(3, setmetatable(proxy, {__newindex = t, __index = t}))
                return first, second, t[3].id
            end)()
            """, "test"));
    }

    /// <summary>Scripts can get hold of it by way of what it was given to.</summary>
    [Fact]
    public void TheStackOfARawFunctionEndsWithItsCall()
    {
        LuaStack? held = null;
        Lua.Set("touch", () => held!.Top = 0);
        Lua.SetFunction("call", stack =>
        {
            held = stack;
            int top = stack.Top;
            // Run starts a call inside this one, so while touch executes, the held stack belongs
            // to an outer call and is refused.
            Assert.Contains("isn't the running one", Assert.Throws<LuaException>(() => Run("touch()")).Message);
            Exception? elsewhere = null;
            // The same stack object is refused on another thread, even while its call is still
            // going on.
            Thread other = new(() => elsewhere = Record.Exception(() => stack.Top));
            other.Start();
            other.Join();
            Assert.IsType<InvalidOperationException>(elsewhere);
            stack.Push("touch");
            Assert.Throws<LuaException>(() => stack.GetTable(1)); // its __index is a script
            // Restores the height at entry, whatever the failed lookup left on the stack.
            stack.Top = top;
            return 0;
        });
        Run("call(setmetatable({}, {__index = function() touch() end}))");
        // The call has returned by now, so the stack that was kept refuses to work.
        Assert.Throws<InvalidOperationException>(() => held!.Push(1));
    }

    [Theory]
    [InlineData(0), InlineData(-3), InlineData(-1001000), InlineData(int.MinValue)] // the third is the registry
    public void TheStackOfARawFunctionHasNoOtherPositions(int position)
    {
        // Two values are on the stack, so valid positions run from 1 to 2 and from -1 to -2. Zero
        // is a fair argument for Pop and, less one, no valid height for Top, so for position 0
        // they get 3, one more than there is, and int.MaxValue.
        Action<LuaStack>[] uses =
        [
            s => s.To<object>(position), s => s.IsNil(position), s => s.IsTable(position), s => s.GetTable(position),
            s => s.SetTable(position), s => s.Pop(position == 0 ? 3 : position), s => s.Top = position == 0 ? int.MaxValue : position - 1,
        ];
        Lua.SetFunction("call", stack =>
        {
            foreach (Action<LuaStack> use in uses) Assert.ThrowsAny<Exception>(() => use(stack));
            // A refused use must leave the two arguments where they were.
            Assert.Equal(2, stack.Top);
            return 2;
        });
        Assert.Equal([1, 2], Lua.Run("return call(1, 2)", "test"));
        // Now the position serves as the number of results. Zero would be a valid number, so 5
        // stands in for it, more than the empty stack of call() can supply.
        Lua.SetFunction("call", _ => position == 0 ? 5 : position);
        Fails("call()");
    }

    [Fact]
    public void AReleasedHandleIsNeverCalled()
    {
        Run("calls = 0 function f() calls = calls + 1 end");
        LuaFunction first = Lua.Get<LuaFunction>("f")!, second = Lua.Get<LuaFunction>("f")!;
        first.Invoke();
        first.Release();
        // Releasing twice is allowed and does nothing more.
        first.Release();
        Assert.Throws<ObjectDisposedException>(first.Invoke);
        second.Invoke(); // a handle of its own
        // One call through first and one through second; the refused call never reached Lua.
        Assert.Equal(2, Run("return calls"));
    }

    [Fact]
    public void WhatManagedCodeDropsIsFreedInTheTick()
    {
        // The table has weak values, so it doesn't keep t alive, and weak[1] turns nil once t is
        // collected.
        Run("weak = setmetatable({}, {__mode = 'v'}) function give() local t = {} weak[1] = t return t end");
        using (Lua.Get<Func<LuaTable>>("give")!()) { } // released: freed without the managed collector
        Lua.CollectGarbage();
        Assert.Equal(true, Run("return weak[1] == nil"));

        Take();
        CollectManaged();
        Lua.CollectGarbage();
        // The handle is gone from managed memory, but Lua's table is still referenced until Tick
        // lets it go.
        Assert.Equal(true, Run("return weak[1] ~= nil"));
        Lua.Tick();
        Lua.CollectGarbage();
        Assert.Equal(true, Run("return weak[1] == nil"));

        // Without inlining, the handle can't linger in the test's own frame and survive the
        // managed collection.
        [System.Runtime.CompilerServices.MethodImpl(System.Runtime.CompilerServices.MethodImplOptions.NoInlining)]
        void Take() => Lua.Get<Func<LuaTable>>("give")!();
    }

    [Fact]
    public void WhatLuaDropsIsFreedInManagedCode()
    {
        WeakReference hero = Give();
        Run("hero = nil");
        // Lua has to drop its side first; until then the environment keeps the hero reachable.
        Lua.CollectGarbage();
        CollectManaged();
        Assert.False(hero.IsAlive);

        [System.Runtime.CompilerServices.MethodImpl(System.Runtime.CompilerServices.MethodImplOptions.NoInlining)]
        WeakReference Give()
        {
            Hero made = new();
            Lua.Set("hero", made);
            return new(made);
        }
    }

    [Fact]
    public void ADestroyedObjectIsNil()
    {
        Hero hero = new(), other = new();
        Lua.IsDestroyed = o => o is Hero { Name: "gone" };
        Lua.Set("find", () => hero);
        Run("held = find()");
        Assert.Equal([false, false, true], Lua.Run("return IsNull(held), IsNull(5), IsNull(nil)", "test"));
        hero.Name = "gone";
        // The predicate is asked again at each use: find() now yields nil, and the value taken
        // earlier counts as null too.
        Assert.Equal([true, true], Lua.Run("return find() == nil, IsNull(held)", "test"));
    }

    /// <summary>A listener that uses its own object is a cycle through both worlds; only the object's end can free it.</summary>
    [Fact]
    public void ADestroyedObjectIsLetGo()
    {
        Hero remains = new() { Name = "remains" };
        Lua.IsDestroyed = o => o is Hero { Level: < 0 };
        Lua.Remains = _ => remains;
        // Each listener captures its hero, and the hero's event holds the listener, so neither
        // collector alone sees the pair as garbage.
        Run("held = {} function hold(i, hero) held[i] = hero hero:add_Healed(function() hero:Heal(1) end) end");
        WeakReference[] heroes = [.. Enumerable.Range(1, 3000).Select(Give)];
        // What one side lets go becomes collectable on the other only afterwards, so the steps are
        // repeated.
        for (int i = 0; i < 5; i++)
        {
            Lua.Tick();
            CollectManaged();
            Lua.CollectGarbage();
        }
        Assert.All(heroes, hero => Assert.False(hero.IsAlive));
        // Both entries now read from the same replacement object, yet remain two different values
        // in Lua.
        Assert.Equal(["remains", true], Lua.Run("return held[1].Name, held[1] ~= held[2]", "test"));

        [System.Runtime.CompilerServices.MethodImpl(System.Runtime.CompilerServices.MethodImplOptions.NoInlining)]
        WeakReference Give(int i)
        {
            Hero hero = new();
            Lua.Get<Action<int, Hero>>("hold")!(i, hero);
            // Set after hold has returned, so Lua received a live hero and the end comes while it
            // is held.
            hero.Level = -1;
            return new(hero);
        }
    }

    /// <summary>Managed code alone may have used up the stack before it calls a script.</summary>
    [Fact]
    public void ACallWithoutEndIsAnErrorAtEveryEntry()
    {
        Action bound = Lua.Load("return", "test").As<Action>(), run = () => Lua.Run("return", "test");
        foreach (Action enter in (Action[])[bound, run])
        {
            Exception? end = null;
            // A stack of 1 << 20 bytes, one megabyte, is used up quickly. The expected exception
            // can be caught, whereas a real stack overflow would end the process.
            Thread small = new(() => end = Record.Exception(() => Fall(enter)), 1 << 20);
            small.Start();
            small.Join();
            Assert.IsType<InsufficientExecutionStackException>(end);
        }

        static int Fall(Action enter)
        {
            enter();
            // The addition after the call keeps it from being a tail call, so each level holds on
            // to its frame.
            return Fall(enter) + 1;
        }
    }

    /// <summary>The end of the test closes the environment, which fails if the failed call had not left it.</summary>
    [Fact]
    public void AValueOfAnotherEnvironmentIsRefused()
    {
        using Lua other = NewLua();
        LuaFunction foreign = other.Load("return 1", "x");
        Run("function take(a, b) return b end");
        // The fitting 1 comes before the foreign function, so the refusal can strike with a call
        // half prepared; the next line shows that calls still work.
        Assert.Throws<InvalidOperationException>(() => Lua.Get<Action<int, LuaFunction>>("take")!(1, foreign));
        Assert.Equal(2, Lua.Get<Func<int, int, int>>("take")!(1, 2));
    }

    [Fact]
    public void AClosedEnvironmentRefusesItsOldHandles()
    {
        Lua lua = NewLua();
        LuaFunction function = lua.Load("return 1", "x");
        Action bound = function.As<Action>();
        lua.Dispose();
        Assert.Throws<ObjectDisposedException>(function.Invoke);
        Assert.Throws<ObjectDisposedException>(bound);
        // Closing again and releasing a handle after the close must both pass without an
        // exception.
        lua.Dispose();
        function.Release();
    }
}
