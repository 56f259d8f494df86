using System.Numerics;
using Scripting.Replacement;

// Classes whose methods scripts replace. The weaver gives them their slots when this project is built.
namespace Scripting.Tests.Woven;

public class Animal
{
    public static int Legs(int of) => of * 4;
    public virtual string Speak() => "...";
}

public class Dog : Animal
{
    int bones = 3;
    public string Name;

    public Dog(string name) => Name = name;

    public int Bones => bones;
    public static int Legs() => 4;
    public override string Speak() => "woof";

    public int Run(int far) => far;
    public int Run(int far, string where) => far + where.Length;
    public Vector3 Jump(Vector3 from) => from + Vector3.UnitY;
    public void Walk(ref int steps, out bool tired) => tired = ++steps > 10;
    [Replaceable] public T? Fetch<T>(string what) => default;
}

public class Puppy : Dog
{
    public Puppy() : base("pup") { }
    public override string Speak() => base.Speak() + "!";
}

public class Box<T>
{
    readonly List<string> inside = [];

    public Box(string first) => inside.Add(first);
    public Box() : this("paper") => inside.Add("string");

    public int Count => inside.Count;
    public T? Open() => default;
}

/// <summary>What several classes are made of.</summary>
public abstract class Cart<TSelf>
{
    public static int Wheels() => 4;
    public string Load(string what) => Put(what) + "!";
    public string Load(int count) => Put(count.ToString());
    protected virtual string Put(string what) => what;
}

public class Wagon : Cart<Wagon>;
public class HayWagon : Wagon
{
    protected override string Put(string what) => "hay, " + base.Put(what);
}
public class Sledge : Cart<Sledge>
{
    public string Load(bool all) => all ? "all" : "nothing";
}
public class Cat : Animal;
public class Pup : Dog
{
    public Pup() : base("pup") { }
}

/// <summary>A guard: closed, with all that stands in it, though it inherits what can be replaced.</summary>
[Replaceable(false)]
public class Vault : Dog
{
    string secret = "gold";
    public Vault() : base("guard") { }
    public string Open(string key) => key == secret ? secret : "closed";
    public override string Speak() => "...";
    public class Door
    {
        int lockedBy = 3;
        public int Knock() => lockedBy;
    }
}

public class House
{
    public Vault Vault = new();
    public int Rooms() => 3;
    protected virtual string Greet() => "hello";
    ~House() => Ends++;
    public static int Ends;

    [Replaceable(false)]
    static class Cellar
    {
        public static int Depth = 4;
    }
}

public class Hut : House;
