/*
 * Replaces methods of woven C# classes from Lua with hotfix, calls them from C#, and gives them
 * back with nil, false or no function at all. Inside a replacement, base(self) reaches the body
 * the class inherits. The replaced slots are shared by the whole process, so a replacement left in
 * place would change what other tests see; that is why the tests run in one collection and put
 * things back. Closing an environment also returns the methods it replaced.
 */
using System.Numerics;
using Scripting.Tests.Woven;

namespace Scripting.Tests;

/// <summary>hotfix and base, as scripts use them on woven classes.</summary>
[Collection("slots")] // slots belong to the process
public class ReplacementTests : LuaTest
{
    /// <summary>
    /// A new instance, and with it this call, precedes each test, so scripts can rely on W. An
    /// environment made inside a test has to set its own.
    /// </summary>
    public ReplacementTests() => Run("W = native.Scripting.Tests.Woven");

    [Fact]
    public void AMethodIsReplacedFailsAndComesBack()
    {
        Dog dog = new("Rex");
        Assert.Equal((5, 8), (dog.Run(5), dog.Run(5, "far")));
        // One function serves both overloads. Run(5) leaves where nil, so 5 * 2 + 0 is 10; with
        // 'far' it is 10 + 3 = 13.
        Run("hotfix(W.Dog, 'Run', function(self, far, where) return far * 2 + #(where or '') end)");
        Assert.Equal((10, 13), (dog.Run(5), dog.Run(5, "far")));
        Run("hotfix(W.Dog, 'Run', function() error('tired') end)");
        Assert.Contains("tired", Assert.Throws<LuaException>(() => dog.Run(5)).Message);
        Run("hotfix(W.Dog, 'Run', nil)");
        Assert.Equal((5, 8), (dog.Run(5), dog.Run(5, "far")));
    }

    [Fact]
    public void SignaturesOfEveryKindAreServed()
    {
        Dog dog = new("Rex");
        // Walk returns nothing in C#, so the first Lua result goes to the ref parameter and the
        // second to the out parameter: 4 * 3 = 12 and true. Jump changes its struct argument and
        // has to return it, since the caller sees only the result.
        Run("""
            hotfix(W.Dog, {
                get_Bones = function(self) return #self.Name end,
                Jump = function(self, from) from.Y = from.Y + 5 return from end,
                Walk = function(self, steps) return steps * 3, true end,
                Fetch = function(self, what) return #what end,
            })
            """);
        int steps = 4;
        dog.Walk(ref steps, out bool tired);
        Assert.Equal((3, new Vector3(1, 5, 0), 12, true, 4), (dog.Bones, dog.Jump(Vector3.UnitX), steps, tired, dog.Fetch<int>("ball")));
        Run("hotfix(W.Dog, {get_Bones = false, Jump = false, Walk = false, Fetch = false})");
        // steps is still 12 from the replacement, so the class's own Walk brings it to 13.
        dog.Walk(ref steps, out tired);
        Assert.Equal((3, Vector3.One, 13, true, 0), (dog.Bones, dog.Jump(new(1, 0, 1)), steps, tired, dog.Fetch<int>("ball")));
    }

    [Fact]
    public void AConstructorPatchSeesTheFinishedObjectAndItsPrivateFields()
    {
        Assert.Contains("has no member 'bones'", Fails("return W.Dog('x').bones").Message);
        // The patch runs after the constructor's own body: bones is already 3 and grows by the 4
        // letters of Fido. From outside, the same private field is hidden, as the line above
        // checks.
        Run("hotfix(W.Dog, '.ctor', function(self, name) self.bones = self.bones + #name end)");
        Assert.Equal(7, new Dog("Fido").Bones);
        Run("hotfix(W.Dog, '.ctor')");
        Assert.Equal(3, new Dog("Fido").Bones);
    }

    [Fact]
    public void TheInheritedBodyIsReachedFromInside()
    {
        // base(self) leads to the body above the class that was patched, not above the object's
        // class. For a Puppy it gives '...' as for a Dog, and the Puppy's own body then adds '!'.
        Run("hotfix(W.Dog, 'Speak', function(self) return base(self):Speak() .. 'wuff' end)");
        Assert.Equal(("...wuff", "...wuff!"), (new Dog("a").Speak(), new Puppy().Speak()));
        Run("hotfix(W.Puppy, 'Speak', function(self) return 'small ' .. base(self):Speak() end)");
        // Here base(self) is called for Puppy and must land in Dog's replacement, which in turn
        // goes on to the body above Dog.
        Assert.Equal("small ...wuff", new Puppy().Speak());
        Run("hotfix(W.Dog, 'Speak') hotfix(W.Puppy, 'Speak')");
        Assert.Equal("woof!", new Puppy().Speak());
        Assert.Contains("inherits no body of 'Run'", Fails("base(W.Dog('a')):Run(1)").Message);
    }

    [Fact]
    public void AClassReplacesWhatItInheritsForItselfAlone()
    {
        Wagon wagon = new(), hay = new HayWagon();
        Sledge sledge = new();
        Dog dog = new("Rex"), pup = new Pup();
        // These classes don't all declare what is replaced on them; they inherit it. The angle
        // brackets in the results come from the new Load and 'wagon ' from the new Put. HayWagon
        // gets both through Wagon, while Sledge must stay as it was.
        Run("""
            hotfix(W.Wagon, 'Load', function(self, what) return '<' .. base(self):Load(what) .. '>' end)
            hotfix(W.Wagon, {Put = function(self, what) return 'wagon ' .. base(self):Put(what) end, Wheels = function() return 3 end})
            hotfix(W.Pup, 'Run', function(self, far) return base(self):Run(far) / 5 end)
            """);
        Assert.Equal(("<wagon a!>", "<hay, wagon a!>", "<wagon 7>"), (wagon.Load("a"), hay.Load("a"), wagon.Load(7)));
        Assert.Equal(("a!", 3, 4), (sledge.Load("a"), Wagon.Wheels(), Sledge.Wheels()));
        // Pup's replacement divides what base gives: 10 / 5 is 2. Once Dog's Run is replaced
        // below, the same call gives 100 / 5 = 20.
        Assert.Equal((10, 2), (dog.Run(10), pup.Run(10)));

        Run("hotfix(W.Dog, 'Run', function(self, far) return far * 10 end)");
        Assert.Equal((100, 20), (dog.Run(10), pup.Run(10))); // the class's replacement still stands on what it inherits
        Run("hotfix(W.Pup, 'Run')");
        Assert.Equal((100, 100), (dog.Run(10), pup.Run(10)));
        Run("hotfix(W.Dog, 'Run') hotfix(W.Wagon, {Load = false, Put = false, Wheels = false})");
        Assert.Equal((10, 10, "a!", "hay, a!", 4), (dog.Run(10), pup.Run(10), wagon.Load("a"), hay.Load("a"), Wagon.Wheels()));

        Run("hotfix(W.Dog, 'Legs', function() return 3 end)");
        Assert.Equal((3, 8), (Dog.Legs(), Animal.Legs(2)));
        Run("hotfix(W.Dog, 'Legs')");
        // Not every inherited method can be replaced on the class that inherits it; the message
        // then names where to do it.
        Assert.Contains("replace it on", Fails("hotfix(W.Cat, 'Legs', function() end)").Message);

        // The function takes no parameters and still serves the overloads for bool, string and
        // int.
        Run("hotfix(W.Sledge, 'Load', function() return 'ice' end)");
        Assert.Equal(("ice", "ice", "ice", "a!"), (sledge.Load(true), sledge.Load("a"), sledge.Load(1), wagon.Load("a")));
        Run("hotfix(W.Sledge, 'Load')");
    }

    /// <summary>Each would reach what a class keeps for itself, or what a guard keeps from scripts.</summary>
    [Theory]
    [InlineData("hotfix(native.System.String, {}) return ('').InternalCopy or native.System.String.InternalCopy")]
    [InlineData("hotfix(W.Cat, 'Speak', nil) hotfix(W.House, {}) hotfix(W.House, 'Rooms', false) return W.House().Greet")]
    [InlineData("hotfix(W.Vault, 'Open', function() return 'open' end)")]
    [InlineData("hotfix(W.Vault, 'Run', function() return 0 end)")] // which it inherits
    [InlineData("hotfix(W.Vault.Door, '.ctor', function() end)")]
    [InlineData("hotfix(W.Dog, 'Run', function() return 0 end) return W.Vault().secret")]
    [InlineData("hotfix(W.House, 'Rooms', function() return 0 end) return W.House.Cellar")]
    [InlineData("return base(array(native.System.Int64, 4)):InternalSetValue(9, 1)")]
    [InlineData("return base(T.Knight()):Greet()")] // nobody can replace it
    [InlineData("return base(W.Vault()):Speak()")]
    [InlineData("local dog = base(W.Puppy()) return dog.Speak({W.Vault()})")]
    [InlineData("return base(W.Hut()):Finalize()")]
    [InlineData("return base(W.Hut()):MemberwiseClone()")]
    public void WhatIsClosedStaysClosed(string code)
    {
        // A row passes when its script raises an error at any point, so the last statement of a
        // row is usually the forbidden step.
        Fails(code);
        // Some rows replace Dog.Run or House.Rooms before they fail, and an error doesn't undo
        // that.
        Run("hotfix(W.Dog, 'Run') hotfix(W.House, 'Rooms')");
    }

    [Fact]
    public void ProtectedMethodsOfTheBaseAreReached() => Assert.Equal("hello", Run("return base(W.Hut()):Greet()"));

    [Fact]
    public void AConstructorThatBeginsWithAnotherIsPatchedOnce()
    {
        // built gets one entry for each object and not for each constructor that runs. It holds
        // the finished counts, 2 and 1, which a run after the inner constructor alone would not
        // give.
        Run("built = {} hotfix(W.Box(native.System.Int32), '.ctor', function(self) built[#built + 1] = self.Count end)");
        Assert.Equal((2, 1), (new Box<int>().Count, new Box<int>("wood").Count));
        Run("hotfix(W.Box(native.System.Int32), '.ctor')");
        Assert.Equal("2 1", Run("return table.concat(built, ' ')"));
    }

    [Fact]
    public void TheInheritedBodyIsReachedFromAHelper()
    {
        // base is called in a closure under pcall, one step away from the replacement itself, and
        // must still find the right class to start from.
        Run("""
            hotfix(W.Dog, 'Speak', function(self) return select(2, pcall(function() return base(self):Speak() .. 'wuff' end)) end)
            hotfix(W.Puppy, 'Speak', function(self) return 'small ' .. base(self):Speak() end)
            """);
        Assert.Equal("small ...wuff", new Puppy().Speak());
        Run("hotfix(W.Dog, 'Speak') hotfix(W.Puppy, 'Speak')");
    }

    [Fact]
    public void AReplacementThatIsGivenBackGoesOn()
    {
        // The replacement gives its own slot back while it runs. The call under way must still
        // reach the inherited body, and the next call gets the class's own.
        Run("hotfix(W.Dog, 'Speak', function(self) hotfix(W.Dog, 'Speak') return base(self):Speak() .. 'wuff' end)");
        Assert.Equal(("...wuff!", "woof!"), (new Puppy().Speak(), new Puppy().Speak()));
    }

    [Fact]
    public void AClosedEnvironmentGivesItsMethodsBack()
    {
        Lua other = NewLua();
        other.Run("W = native.Scripting.Tests.Woven", "test");
        other.Run("hotfix(W.Dog, {Run = function() return 1 end, Speak = function() return 'a' end})", "test");
        // Speak is now replaced by two environments, and the later one wins. Closing the other
        // must return Run, which it alone replaced, but leave 'mine' in force.
        Run("hotfix(W.Dog, 'Speak', function() return 'mine' end)");
        other.Dispose();
        Assert.Equal((5, "mine"), (new Dog("a").Run(5), new Dog("a").Speak()));
        Run("hotfix(W.Dog, 'Speak')");
    }

    [Fact]
    public void AnUnknownNameChangesNothing()
    {
        // The table also holds a valid Run. It must not be applied when another name in the same
        // call is unknown, so the next line still gets 5.
        Assert.Contains("has no method 'Fly'", Fails("hotfix(W.Dog, {Run = function() return 0 end, Fly = function() end})").Message);
        Assert.Equal(5, new Dog("a").Run(5));
    }

    [Fact]
    public void EachClosedGenericTypeHasItsOwnSlots()
    {
        Run("hotfix(W.Box(native.System.Int32), 'Open', function() return 8 end)");
        Assert.Equal((8, null), (new Box<int>().Open(), new Box<string>().Open()));
        Assert.Contains("needs its types", Fails("hotfix(W.Box, 'Open', function() end)").Message);
    }

    [Fact]
    public void AReplacementRunsOnAnyThread()
    {
        Run("calls = 0 hotfix(W.Animal, 'Speak', function() calls = calls + 1 return 'x' end)");
        // calls + 1 is a read and a write in Lua. A second thread between the two would lose a
        // count, and the total would fall short of 2000.
        Parallel.For(0, 2000, _ => new Animal().Speak());
        Run("hotfix(W.Animal, 'Speak')");
        Assert.Equal(2000, Run("return calls"));
    }
}
