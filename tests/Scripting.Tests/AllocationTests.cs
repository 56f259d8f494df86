/*
 * Demands that Garbage.Of report zero for calls that cross between Lua and C# in either direction.
 * Each test builds its objects and functions first and then hands AssertFree a loop that takes a
 * round count. AssertFree runs the loop briefly to warm it up and measures a thousand further
 * rounds, so whatever a round creates counts and set-up has to stay outside the loop.
 */
using System.Numerics;
using Engine.Tests;

namespace Scripting.Tests;

/// <summary>What runs every frame must not feed the garbage collector.</summary>
[Collection("memory")]
public class AllocationTests : LuaTest
{
    [Theory]
    [InlineData("hero.Level = hero.Level + i")]
    [InlineData("hero.Name = hero.Name")]
    [InlineData("assert(find('Ann') == hero)")]
    [InlineData("hero.LastHit.At = hero.LastHit.At + Vector3(i, 2, 3) * 2")]
    [InlineData("assert(hero:Kind(hero) == 'hero')")]
    [InlineData("hero:Heal(i)")] // back into Lua through an event
    [InlineData("if hero.Mood == T.Mood.Calm then hero.Mood = T.Mood.Angry end")]
    [InlineData("assert(numbers[1] == 5) numbers[0] = i")]
    [InlineData("assert(hero.Items.gold == 3)")]
    public void CallsFromLua(string body)
    {
        Hero hero = new("Ann");
        hero.Items["gold"] = 3;
        Lua.Set("hero", hero);
        Lua.Set("find", (string name) => name == hero.Name ? hero : null);
        // The empty listener gives hero:Heal(i) something to call back into. The list is indexed
        // from zero, so numbers[1] reads the 5.
        Run("hero:add_Healed(function(x) end) numbers = list(native.System.Int32, {4, 5})");
        // The rounds run inside Lua, so the measured stretch enters from C# once, through loop(n).
        Run($"function loop(n) for i = 1, n do {body} end end");
        AssertFree(Lua.Get<Action<int>>("loop")!);
    }

    [Fact]
    public void CallsFromManagedCode()
    {
        Hero hero = new();
        Run("function f(number, text, vector, hero) return vector, text, hero end life = {Update = function(self, s) end}");
        Func<float, string, Vector3, Hero, Vector3> typed = Lua.Get<Func<float, string, Vector3, Hero, Vector3>>("f")!;
        LuaFunction function = Lua.Get<LuaFunction>("f")!;
        ILife life = Lua.Get<ILife>("life")!;
        AssertFree(n =>
        {
            for (int i = 0; i < n; i++)
            {
                typed(1.5f, "known", new(1, 2, 3), hero);
                function.Invoke(i, "known", hero);
                life.Update(0.1f);
            }
        });
    }

    static void AssertFree(Action<int> loop)
    {
        loop(50); // everything is bound and known from here on
        Assert.Equal(0, Garbage.Of(() => loop(1000)));
    }
}
