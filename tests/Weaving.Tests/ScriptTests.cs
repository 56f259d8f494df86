using Scripting;
using Weaving.Samples;

namespace Weaving.Tests;

/// <summary>Woven methods in the hands of scripts: untouched, filled, failing, cleared.</summary>
[Collection("slots")] // they belong to the classes, not to a test
public sealed class ScriptTests : IDisposable
    {
        readonly Lua lua = new();
    
        public ScriptTests()
        {
        lua.Types.Add(typeof(Hero).Assembly);
        lua.Run("Hero, BookShelf = native.Weaving.Samples.Hero, native.Weaving.Samples.BookShelf", "test");
    }

    public void Dispose()
    {
        lua.Run(
            "hotfix(Hero, {Add = false, Speak = false, get_Name = false, Move = false, TryTake = false, Ask = false, Read = false, ['.ctor'] = false}) hotfix(BookShelf, 'Put', nil)", "test");
        lua.Dispose();
    }

    [Fact]
    public void A_script_replaces_a_method_fails_in_it_and_gives_it_back()
    {
        Hero hero = new("Lin");
        Assert.Equal(5, hero.Add(2, 3));

        lua.Run("hotfix(Hero, 'Add', function(self, a, b) return a * 10 + (b or 0) end)", "test");
        Assert.Equal((23, 20, 25.0), (hero.Add(2, 3), hero.Add(2), hero.Add(2.5)));

        lua.Run("hotfix(Hero, 'Add', function(self, a) error('no ' .. a) end)", "test");
        LuaException error = Assert.Throws<LuaException>(() => hero.Add(2));
        Assert.Contains("no 2", error.Message);

        lua.Run("hotfix(Hero, 'Add', nil)", "test");
        Assert.Equal(5, hero.Add(2, 3));
        Assert.Throws<LuaException>(() => lua.Run("hotfix(Hero, 'Fixed', function() end)", "test"));
    }

    [Fact]
    public void Constructors_properties_records_references_and_inherited_bodies_reach_scripts()
    {
        lua.Run("""
            hotfix(Hero, {
                ['.ctor'] = function(self, name) seen = #self.Log .. (name or '') end,
                Speak = function(self, times) return 'script ' .. base(self):Speak(times) end,
                get_Name = function(self) return 'patched' end,
                Move = function(self, by, times) by.X = by.X + times return by end,
                TryTake = function(self, from, count) return true, count + 1, 'taken at ' .. math.tointeger(from.X) end,
                Ask = function(self, question, otherwise) return #question end,
                Read = function(self, page) return page:byte(-1) end,
            })
            hotfix(BookShelf, 'Put', function(self, item) return base(self):Put(item) end)
            """, "test");
        Hero hero = new("Lin");
        Assert.Equal("3Lin", lua.Get<string>("seen"));
        Assert.Equal(("patched", "script animal 2", 255), (hero.Name, hero.Speak(2), hero.Read([0, 255])));

        Point point = new(1, 2);
        Assert.Equal((new Point(4, 2), new Point(1, 2)), (hero.Move(point, 3), point));
        int count = 5;
        Assert.True(hero.TryTake(point, ref count, out string what));
        Assert.Equal((6, "taken at 1", 3L), (count, what, hero.Ask("age", 0L)));
        Assert.Equal("a", new BookShelf().Put("a"));
    }
}
