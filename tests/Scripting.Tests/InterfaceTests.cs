/*
 * Reads Lua tables as C# interfaces and checks what a call through such an interface does in Lua.
 * A method call runs the table's function of that name with the table as self, and a property
 * reads and writes the field of that name. When the table lacks the function, the outcome depends
 * on the interface: ILife carries OptionalMethods, IGame doesn't.
 */
using System.Collections;
using Scripting.Functions;

namespace Scripting.Tests;

[OptionalMethods]
public interface ILife
{
    void Awake();
    void Update(float seconds);
    int Score();
    string Title { get; set; }
}

public interface IGame
{
    void Open(int level, Action<string> report);
    void Close();
}

/// <summary>Lua tables where C# wants an interface.</summary>
public class InterfaceTests : LuaTest
{
    [Fact]
    public void ATablesFunctionsAndFieldsServeTheInterface()
    {
        Run("""
            life = {time = 0, Title = 'a'}
            function life:Update(seconds) self.time = self.time + seconds end
            function life:Score() return self.time * 10 end
            """);
        ILife life = Lua.Get<ILife>("life")!;
        life.Update(0.5f);
        life.Update(1);
        life.Title += "b";
        // time is 0.5 + 1 = 1.5, and 1.5 * 10 is the float 15.0 in Lua, which must arrive as the
        // int 15.
        Assert.Equal((15, "ab"), (life.Score(), Run("return life.Title")));
        Assert.Same(life, Lua.Get<ILife>("life"));
        Lua.Set("returned", life);
        Assert.Equal(true, Run("return returned == life"));
    }

    [Fact]
    public void AMissingMethodDoesNothingOnlyWhereTheInterfaceSaysSo()
    {
        Run("empty = {}");
        ILife life = Lua.Get<ILife>("empty")!;
        life.Awake();
        // OptionalMethods excuses the void Awake above, but Score owes its caller a number and so
        // still throws.
        Assert.Contains("'Score'", Assert.Throws<MissingMethodException>(() => life.Score()).Message);
        Assert.Contains("'Close'", Assert.Throws<MissingMethodException>(Lua.Get<IGame>("empty")!.Close).Message);
    }

    [Fact]
    public void CallbacksGoThroughAnAdapter()
    {
        string? heard = null;
        Run("game = {Open = function(self, level, report) report('level ' .. level) end}");
        Lua.Get<IGame>("game")!.Open(3, text => heard = text);
        Assert.Equal("level 3", heard);
    }

    [Fact]
    public void ACoroutineRunsAsAnEnumerator()
    {
        // self reaches the coroutine's parameter with the first call; later calls just resume it.
        // Three yields hand out true, then the function returns false and the loop below ends.
        Run("""
            local step = coroutine.wrap(function(self) for i = 1, 3 do self.Current = i coroutine.yield(true) end return false end)
            steps = {MoveNext = function(self) return step(self) end}
            """);
        IEnumerator steps = Lua.Get<IEnumerator>("steps")!;
        List<object?> seen = [];
        while (steps.MoveNext()) seen.Add(steps.Current);
        Assert.Equal([1, 2, 3], seen);
    }
}
