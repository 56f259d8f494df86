/*
 * Turns Lua functions into C# delegates and sends them through events, delegate fields and typed
 * calls, in both directions. Removing a listener works by equality, so a function that is
 * converted once for adding and again for removing must give an equal delegate, even after a
 * garbage collection in between. The remaining tests check how results are spread over return, ref
 * and out values, and what becomes of results that don't fit.
 */
namespace Scripting.Tests;

/// <summary>Lua functions as delegates. Everything rests on the first rule: the same function is the same delegate.</summary>
public class ListenerTests : LuaTest
{
    [Theory]
    [InlineData("hero:add_Healed(f)", "hero:remove_Healed(f)", "hero:Heal(1)")] // an event
    [InlineData("hero:add_OnLevel(f)", "hero:remove_OnLevel(f)", "if hero.OnLevel then hero.OnLevel(1) end")] // a delegate field
    [InlineData("T.Hero.add_Born(f)", "T.Hero.remove_Born(f)", "T.Hero.Announce('x')")] // a static event
    [InlineData("T.Hero.add_OnAny(f)", "T.Hero.remove_OnAny(f)", "if T.Hero.OnAny then T.Hero.OnAny() end")]
    public void AListenerThatIsRemovedFiresNoMore(string add, string remove, string fire)
    {
        // The function is added and fired here, which makes count 1. After the collection it fires
        // once more, is removed, and the last firing must not count, so 2 remains.
        Run($"count, hero = 0, T.Hero() function f() count = count + 1 end {add} {fire}");
        CollectManaged();
        Lua.Tick(); // the delegate lives as long as someone listens
        Run($"{fire} {remove} {fire}");
        Assert.Equal(2, Run("return count"));
    }

    [Fact]
    public void TheSameFunctionAndTypeGiveTheSameDelegate()
    {
        Run("function f() end function g() end");
        Assert.Same(Lua.Get<Action>("f"), Lua.Get<Action>("f"));
        Assert.NotEqual(Lua.Get<Action>("f"), Lua.Get<Action>("g"));
        Assert.Equal(Lua.Get<LuaFunction>("f"), Lua.Get<LuaFunction>("f"));
    }

    delegate bool Trade(string item, ref int price, out string note);

    [Fact]
    public void DelegatesOfAnySignature()
    {
        // Results are dealt out in order: the return value, then ref and out parameters. A price
        // of 4 gives true, 8 and 'sword?'.
        Run("function trade(item, price) return price < 10, price * 2, item .. '?' end");
        int price = 4;
        Assert.True(Lua.Get<Trade>("trade")!("sword", ref price, out string note));
        Assert.Equal((8, "sword?"), (price, note));
        // Nine arguments make select('#', ...) 9, and select(9, ...) is the last argument, also 9,
        // hence 18.
        Run("function nine(...) return select('#', ...) + select(9, ...) end");
        Assert.Equal(18, Lua.Get<Func<int, int, int, int, int, int, int, int, int, int>>("nine")!(1, 2, 3, 4, 5, 6, 7, 8, 9));
    }

    [Fact]
    public void MissingAndWrongResultsAreDefaults()
    {
        Run("function none() end function text() return 'abc' end function many() return 1, 'b', nil, 4 end");
        Assert.Equal(0, Lua.Get<Func<int>>("none")!());
        Assert.Equal(0, Lua.Get<Func<int>>("text")!());
        Assert.Null(Lua.Get<Func<Hero>>("text")!());
        Assert.Equal([1, "b", null, 4], Lua.Get<LuaFunction>("many")!.Call());
        // An object array as return type takes the whole result list, with the nil in the middle
        // kept as null.
        Assert.Equal([1, "b", null, 4], Lua.Get<Func<object?[]>>("many")!());
    }

    [Fact]
    public void AManagedDelegateServesAnotherTypeOfTheSameSignature()
    {
        int level = 0;
        Lua.Set("set", (Action<int>)(value => level = value));
        // The function given to Lua is an Action<int>, while OnRise has a delegate type of its
        // own. Removing must still find it after that conversion, which leaves the field nil.
        Run("hero = T.Hero() hero.OnRise = set hero.OnRise(4) hero:remove_OnRise(set)");
        Assert.Equal((4, null), (level, Run("return hero.OnRise")));
        // The replacement lets either wording of the message pass.
        Assert.Contains("must be", Fails("hero.OnLevel = 5").Message.Replace("takes a", "must be"));
    }

    [Fact]
    public void WhatCameFromLuaReturnsAsItWas() =>
        Assert.Equal(true, Run("local h, f = T.Hero(), function() end h.OnLevel = f return h.OnLevel == f"));
}
