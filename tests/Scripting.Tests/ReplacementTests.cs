#pragma warning disable CS0649   // scripts fill the slots, by reflection

namespace Scripting.Tests;

/// <summary>A base and a subclass as the weaver leaves them: slots, heads and proxies written out by hand.</summary>
public class Animal
{
    static Func<Animal, string>? __Slot0_Speak;

    public virtual string Speak() => __Slot0_Speak is { } slot ? slot(this) : "...";
}

public class Dog : Animal
{
    delegate void Steps(Dog self, ref int steps);

    static Func<Dog, string>? __Slot0_Speak;
    static Func<Dog, int, int>? __Slot0_Run;
    static Func<Dog, int, string, int>? __Slot1_Run;
    static Steps? __Slot0_Walk;
    static Action<Dog, string>? __Slot0_ctor;
    static Func<Dog, int>? __Slot0_get_Age;

    int bones = 3;
    public string Name;

    public Dog(string name)
    {
        Name = name;
        __Slot0_ctor?.Invoke(this, name);
    }

    public int Age => __Slot0_get_Age is { } slot ? slot(this) : bones;
    public override string Speak() => __Slot0_Speak is { } slot ? slot(this) : "woof";
    public int Run(int far) => __Slot0_Run is { } slot ? slot(this, far) : far;
    public int Run(int far, string where) => __Slot1_Run is { } slot ? slot(this, far, where) : far + where.Length;

    public void Walk(ref int steps)
    {
        if (__Slot0_Walk is { } slot) slot(this, ref steps);
        else steps++;
    }

    string __Base_Speak() => base.Speak();
}

public class Puppy : Dog
{
    static Func<Puppy, string>? __Slot0_Speak;

    public Puppy() : base("pup") { }
    public override string Speak() => __Slot0_Speak is { } slot ? slot(this) : base.Speak() + "!";
    string __Base_Speak() => base.Speak();
}

public class Box<T>
{
    static Func<Box<T>, T?>? __Slot0_Open;
    public T? Open() => __Slot0_Open is { } slot ? slot(this) : default;
}

/// <summary>hotfix and base, as scripts use them.</summary>
public class ReplacementTests : LuaTest
{
    [Fact]
    public void AMethodIsReplacedFailsAndComesBack()
    {
        Dog dog = new("Rex");
        Run("hotfix(T.Dog, 'Run', function(self, far, where) return far * 2 + #(where or '') end)");
        Assert.Equal((10, 13), (dog.Run(5), dog.Run(5, "far")));
        Run("hotfix(T.Dog, {Run = function(self, far) error('tired') end, Walk = function(self, steps) return steps * 3 end})");
        Assert.Contains("tired", Assert.Throws<LuaException>(() => dog.Run(5)).Message);
        int steps = 4;
        dog.Walk(ref steps);
        Assert.Equal(12, steps);
        Run("hotfix(T.Dog, 'Run', nil) hotfix(T.Dog, {Walk = false})");
        dog.Walk(ref steps);
        Assert.Equal((5, 13), (dog.Run(5), steps));
    }

    [Fact]
    public void AConstructorPatchSeesTheFinishedObjectAndItsPrivateFields()
    {
        Assert.Contains("has no member 'bones'", Fails("return T.Dog('x').bones").Message);
        Run("hotfix(T.Dog, '.ctor', function(self, name) self.bones = self.bones + #name end)");
        Assert.Equal(7, new Dog("Fido").Age);
        Run("hotfix(T.Dog, '.ctor')");
        Assert.Equal(3, new Dog("Fido").Age);
    }

    [Fact]
    public void TheInheritedBodyIsReachedFromInside()
    {
        Run("hotfix(T.Dog, 'Speak', function(self) return base(self):Speak() .. 'wuff' end)");
        Assert.Equal(("...wuff", "...wuff!"), (new Dog("a").Speak(), new Puppy().Speak()));
        Run("hotfix(T.Puppy, 'Speak', function(self) return 'small ' .. base(self):Speak() end)");
        Assert.Equal("small ...wuff", new Puppy().Speak());
        Run("hotfix(T.Dog, 'Speak') hotfix(T.Puppy, 'Speak')");
        Assert.Equal("woof!", new Puppy().Speak());
        Assert.Contains("inherits no body of 'Run'", Fails("base(T.Dog('a')):Run(1)").Message);
    }

    [Fact]
    public void AnUnknownNameChangesNothing()
    {
        Assert.Contains("has no method 'Fly'", Fails("hotfix(T.Dog, {Run = function() return 0 end, Fly = function() end})").Message);
        Assert.Equal(5, new Dog("a").Run(5));
    }

    [Fact]
    public void EachClosedGenericTypeHasItsOwnSlots()
    {
        Run("hotfix(T.Box(native.System.Int32), 'Open', function() return 8 end)");
        Assert.Equal((8, null), (new Box<int>().Open(), new Box<string>().Open()));
    }
}
