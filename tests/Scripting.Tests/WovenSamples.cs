using System.Numerics;
using Scripting.Replacement;

// Classes whose methods scripts replace. The weaver gives them their slots when this project is built.
namespace Scripting.Tests.Woven;

public class Animal
{
    public virtual string Speak() => "...";
}

public class Dog : Animal
{
    int bones = 3;
    public string Name;

    public Dog(string name) => Name = name;

    public int Bones => bones;
    public event Action<string>? Barked;

    public override string Speak()
    {
        Barked?.Invoke(Name);
        return "woof";
    }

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
    public T? Open() => default;
}

/// <summary>What a script implements for the dog.</summary>
public interface IOwner
{
    string Call(Dog dog);
}

public static class Kennel
{
    public static string Visit(IOwner owner, Dog dog) => owner.Call(dog);
    public static void Each(IEnumerable<Dog> dogs, Action<Dog> action)
    {
        foreach (Dog dog in dogs) action(dog);
    }
}
