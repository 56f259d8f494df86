/*
 * Runs short scripts against managed types and compares what comes back, or the text of the error.
 * The first tests cover what scripts may do: read and write members, choose overloads, build
 * arrays and lists, calculate with structs and classes. The later ones cover what is kept from
 * them: reflection, files, processes, non-public members and precompiled chunks. Results are read
 * through Run for one value and Lua.Run for the whole list, while Fails hands back the error that
 * a script must raise.
 */
namespace Scripting.Tests;

/// <summary>What scripts can do with managed types and objects.</summary>
public class MemberTests : LuaTest
{
    /// <summary>
    /// Each row is one Lua expression and the value it must give. The overload rows depend on
    /// number kinds: 1 &lt;&lt; 40 doesn't fit into 32 bits and must reach the long overload, and
    /// the float 7.0 still passes as the enum value 7. Rows that need a statement wrap it in a
    /// function that is called on the spot.
    /// </summary>
    [Theory]
    // fields, properties, constants, enums, nested types
    [InlineData("hero.Name", "Ann")]
    [InlineData("hero.Doubled", 6)]
    [InlineData("T.Hero.MaxLevel", 99)]
    [InlineData("T.Mood.Angry", 7)]
    [InlineData("hero.Mood == T.Mood.Calm", true)]
    [InlineData("T.Hero.Weapon(5).Power", 5)]
    // methods of the type itself, of a base and of an extension class
    [InlineData("hero:Greet()", "I am Ann")]
    [InlineData("T.Knight():Greet()", "Sir ")]
    [InlineData("hero:Shout()", "ANN!")]
    [InlineData("hero:Shout('?')", "ANN?")]
    [InlineData("T.Hero('Bob').Level", 1)]
    [InlineData("hero:ToString()", "Scripting.Tests.Hero")]
    // overloads by the kinds of the arguments
    [InlineData("hero:Kind(1)", "int")]
    [InlineData("hero:Kind(1.5)", "double")]
    [InlineData("hero:Kind('1')", "string")]
    [InlineData("hero:Kind(hero)", "hero")]
    [InlineData("hero:Kind(T.Knight())", "hero")]
    [InlineData("hero:Kind(Vector3())", "vector")]
    [InlineData("hero:Kind(print)", "function")]
    [InlineData("hero:Kind({1, 2})", "list")]
    [InlineData("hero:Kind(1, 2)", "two")]
    // and by their values: what arrives unchanged goes first
    [InlineData("T.Hero.Width(1)", "int")]
    [InlineData("T.Hero.Width(1 << 40)", "long")]
    [InlineData("T.Hero.Width(0.1)", "double")]
    [InlineData("T.Hero.Tell(7.0)", "Angry")]
    [InlineData("native.System.Math.Min(1 << 40, (1 << 40) + 1) == 1 << 40", true)]
    [InlineData("native.System.Math.Max(0.1, 0.2) == 0.2", true)]
    // what a list or map does for an interface alone is hidden
    [InlineData("(function() local l = list(native.System.Int32) l:Add(3.0) l:Add('4') return l[0] + l[1] end)()", 7)]
    [InlineData("(function() local m = hero.Items m:Add('x', 1.0) return m:Remove('x') end)()", true)]
    [InlineData("(function() local s = T.Shelf() s.a:Add(5) return s.a[0] end)()", 5)]
    // an object has what its type has
    [InlineData("hero:Width(1)", "int")]
    [InlineData("hero.MaxLevel", 99)]
    // types chosen by the script, any number of arguments, indexers
    [InlineData("hero:Make(T.Knight, 'Eve'):Greet()", "Sir Eve")]
    [InlineData("T.Hero.Twin(T.Knight()):Greet()", "Sir twin")]
    [InlineData("hero:KindOf(3)", "Int32")]
    [InlineData("T.Hero.Sum('', 1, 2, 3)", 6)]
    [InlineData("T.Hero.Sum('', {4, 5})", 9)]
    [InlineData("T.Hero.Sum('')", 0)]
    [InlineData("T.Hero.Join(1, 'b')", "1,b")]
    [InlineData("T.Hero.Join({1, 'b'})", "1,b")]
    [InlineData("T.Hero.Join({1, 2}, 'b') ~= '1,2,b'", true)]
    [InlineData("T.Hero.Count('a', 'b')", 2)]
    [InlineData("hero.Initial", "A")]
    [InlineData("(function() local a = array(native.System.Int32, 2) T.Hero.Fill(a) return a[1] end)()", 9)]
    [InlineData("hero[4]", 40)]
    [InlineData("native.System.String.Join('-', 'a', 'b')", "a-b")]
    // arrays, lists and maps: from 0, with a length
    [InlineData("array(native.System.Int32, {7, 8})[1]", 8)]
    [InlineData("#array(native.System.String, 3)", 3)]
    [InlineData("list(native.System.String, {'a', 'b'})[0]", "a")]
    [InlineData("#list(native.System.Int32, {1, 2, 3})", 3)]
    [InlineData("native.System.Collections.Generic.List(native.System.Int32)({5})[0]", 5)]
    [InlineData("hero.Items.gold", 12)]
    [InlineData("hero.Items.silver == nil", true)]
    [InlineData("hero.Items.Count", 1)]
    // one object has one identity, and text
    [InlineData("T.Hero.Find(hero) == hero", true)]
    [InlineData("tostring(Vector3(1, 2, 3))", "<1, 2, 3>")]
    public void Expressions(string expression, object expected)
    {
        // The hero is made anew for each row, so a row that changes its Items, as the one with Add
        // and Remove does, can't disturb another.
        Run("hero = T.Hero('Ann', 3) hero.Items.gold = 12");
        Assert.Equal(expected, Run($"return {expression}"));
    }

    [Fact]
    public void WritesReachTheObject()
    {
        Run("hero = T.Hero() hero.Name, hero.Level, hero.Mood, T.Hero.Best = 'Zoe', 5, T.Mood.Angry, 77 hero.LastHit = T.Hit(3)");
        Hero hero = Lua.Get<Hero>("hero")!;
        Assert.Equal(("Zoe", 5, Mood.Angry, 3, 77), (hero.Name, hero.Level, hero.Mood, hero.LastHit.Damage, Hero.Best));
        Run("hero[2] = 5");
        // Level was 5 after the first script, so 7 can only come from the indexer's setter, called
        // with index 2 and value 5.
        Assert.Equal(7, hero.Level);
    }

    /// <summary>
    /// The list begins with the method's own return value; what it leaves in its out and ref
    /// parameters follows.
    /// </summary>
    [Fact]
    public void OutAndRefArgumentsAreFurtherResults() =>
        Assert.Equal([true, 3, 0], Lua.Run("return T.Hero():TryBuy(7, 10)", "test"));

    [Fact]
    public void RecordsAreCopiedAndCalculate()
    {
        Run("v = Vector3(1, 2, 3) v.X = 9");
        // v is (9, 2, 3) after the write to X. 2v + v - v - v + 0 is v again, and the minus in
        // front turns it into (-9, -2, -3).
        Assert.Equal(new System.Numerics.Vector3(-9, -2, -3), Run("return -(2 * v + v / 1 - v - v + Vector3.Zero * 5) * 1"));
        Assert.Equal([true, false], Lua.Run("local v = Vector3(1, 2, 3) return v == Vector3(1, 2, 3), v == Vector3(1, 2, 4)", "test"));
        // Reading h.LastHit gives the script a copy. Double changes that copy to 8, while the
        // field in the object stays at 4; to change the field, a script has to assign the whole
        // struct.
        Run("h = T.Hero() h.LastHit = T.Hit(4) hit = h.LastHit hit:Double()");
        Assert.Equal([8, 4], Lua.Run("return hit.Damage, h.LastHit.Damage", "test"));
        Run("n = T.Named() n.Name, n.Count = 'Bo', 2"); // holds a reference
        Assert.Equal(["Bo", 2], Lua.Run("return n.Name, n.Count", "test"));
    }

    /// <summary>
    /// The rows pair a faulty script with part of its message. In T.Hero().Heal(5) the dot passes
    /// no object, so 5 stands where the hero belongs, and the message has to say so.
    /// </summary>
    [Theory]
    [InlineData("T.Hero().Lvel = 1", "Hero has no member 'Lvel' that can be written")]
    [InlineData("T.Hero():Atack()", "Hero has no member 'Atack'")]
    [InlineData("T.Hero.Greet()", "Hero has no member 'Greet'")]
    [InlineData("T.Hero():Heal('much')", "Hero.Heal: argument 1 (amount) must be Int32, got string")]
    [InlineData("T.Hero().Heal(5)", "needs a Hero before it, got number")]
    [InlineData("T.Hero():Kind(true)", "no Hero.Kind takes (boolean); there is")]
    [InlineData("local x = T.Heroine", "scripts see no type or namespace 'Scripting.Tests.Heroine'")]
    public void MistakesSayWhereAndWhat(string code, string message)
    {
        LuaException error = Fails(code);
        // The position must point at the script's own line, so it has to come first in the
        // message.
        Assert.StartsWith("test:1: ", error.Message);
        Assert.Contains(message, error.Message);
    }

    [Fact]
    public void AGamesExtensionMethodsReachOnlyItsOwnObjects()
    {
        const string half = "return list(native.System.Int32, {1, 2}):Half()";
        Assert.Equal(1, Run(half));
        using Lua host = new();
        // With extends false, the extension methods of this assembly serve the types of the
        // assembly itself. Shout works on a Hero, but Half on a list of the platform is not found,
        // though the shared environment above knows it.
        host.Types.Add(typeof(Hero).Assembly, extends: false);
        Assert.Equal(["ANN!"], host.Run("return native.Scripting.Tests.Hero('Ann'):Shout()", "test"));
        Assert.Contains("has no member 'Half'", Assert.Throws<LuaException>(() => host.Run(half, "test")).Message);
    }

    /// <summary>
    /// The + and &gt; of the class are used: 5 + 7 is 12, 5 + 3 &gt; 7 holds and 5 &gt; 7 doesn't.
    /// a == a + 0 is false although both sides hold 5 coins, so equality doesn't go by the coins.
    /// </summary>
    [Fact]
    public void ObjectsCalculateAsStructsDo() => Assert.Equal([12, true, false, false], Lua.Run("""
        local a, b = native.Scripting.Tests.Purse(), native.Scripting.Tests.Purse()
        a.Coins, b.Coins = 5, 7
        return (a + b).Coins, a + 3 > b, a > b, a == a + 0
        """, "test"));

    [Fact]
    public void ScriptsReachNeitherFilesNorProcesses()
    {
        foreach (string code in (string[])["native.System.IO.File", "native.System.Diagnostics.Process", "native.System.Type"])
            Assert.Contains("scripts see no type", Fails($"return {code}").Message);
        Assert.Contains("has no member", Fails("return T.Hero():GetType().Assembly").Message);
        // An object the host hands over itself is still narrowed: the script holds the FileInfo
        // but finds no Delete on it.
        Lua.Set("file", new FileInfo("x"));
        Assert.Contains("has no member 'Delete'", Fails("file:Delete()").Message);
        Lua.Set("action", (Action)GC.Collect);
        Assert.Contains("has no member 'Method'", Fails("return action.Method").Message);
        foreach (object way in (object[])[typeof(FileInfo), typeof(Hero).Assembly, typeof(Hero).Module, ((Action)GC.Collect).Method])
        {
            // The lambda's return type is object, so the refusal must rest on the value that comes
            // back and not on the declared type. The case after the loop declares Assembly as its
            // return type and must be refused as well.
            Lua.Set("follow", () => way);
            Assert.Contains("scripts may not", Fails("follow()").Message);
        }
        Lua.Set("find", () => typeof(Hero).Assembly);
        Assert.Contains("scripts may not hold a RuntimeAssembly", Fails("find()").Message);
        Assert.Contains("scripts see no type", Fails("return T.Caller").Message);
        Assert.Contains("has no member 'Dispose'", Fails("T.Purse():Dispose()").Message);
        foreach (string hidden in (string[])[".Secret", ":get_Secret()", ":set_Secret(1)", ":add_Robbed(print)", ":add_Opened(print)", ":set_Opened(print)"])
            Assert.Contains("has no member", Fails($"return T.Purse(){hidden}").Message);
        // These library functions must be nil, not merely fail when called.
        Assert.Equal([null, null, null, null, null, null],
            Lua.Run("return io, os.execute, package.loadlib, package.searchpath, debug.getregistry, string.dump", "test"));
        // A delegate's constructor takes a target and a method pointer. A script could otherwise
        // pass any number as the pointer, so neither a platform delegate nor one of the tests' own
        // may be made this way.
        Assert.Contains("cannot be made", Fails("native.System.Action({}, 0x41414141)").Message);
        Assert.Contains("cannot be made", Fails("T.Rise({}, 0x41414141)").Message);
    }

    [Fact]
    public void ScriptsReachNoByteCode()
    {
        Assert.Contains("attempt to load a binary chunk", Run<string>("return select(2, load('\\27Lua'))"));
        // The mark of a binary chunk comes in two pieces here, '\27' and then 'Lua', so it must be
        // recognised when a reader function delivers it, too.
        Assert.Contains("attempt to load a binary chunk",
            Run<string>("local n = 0 return select(2, load(function() n = n + 1 return ({'\\27', 'Lua'})[n] end))"));
        // Whoever is called by a function of the environment learns nothing of it.
        Assert.Null(Run("""
            local found
            local function look()
                for level = 0, 20 do
                    local info = debug.getinfo(level, 'f') or {}
                    found = found or info.func
                end
            end
            load(look) pcall(look) string.gsub('a', 'a', look) table.sort({2, 1}, function() look() return false end)
            return found or debug.getinfo(print).func or debug.getinfo(coroutine.create(look), 0, 'f')
            """));
        // What is harmless must keep working: the chunk's name and line are still reported, and
        // load joins the pieces to 'return 1 + 2', the empty string ending them. Errors in a
        // reader come back as load's second result.
        Assert.Equal(["test", 1, 3, "stop", "reader function must return a string"], Lua.Run("""
            local info = debug.getinfo(1, 'Sl')
            local n = 0
            local sum = load(function() n = n + 1 return ({'return ', '1 +', ' 2', ''})[n] end)
            return info.short_src, info.currentline, sum(), select(2, load(function() error('stop', 0) end)), select(2, load(function() return {} end))
            """, "test"));
    }
}
