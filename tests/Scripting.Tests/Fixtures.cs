/*
 * Supplies the types that the scripts in these tests use and the base class the tests share. Hero,
 * its relatives and the extension methods cover many kinds of members, and most return something
 * that shows which member ran and with what. LuaTest opens an environment for each test, makes
 * this assembly's types known to it and closes it again afterwards. Its helpers run a chunk,
 * expect a chunk to fail, or force a managed collection.
 */
using System.Numerics;

namespace Scripting.Tests;

/// <summary>
/// Backed by a byte and with a gap: 7 is Angry, while 1 to 6 have no name.
/// </summary>
public enum Mood : byte { Calm, Angry = 7 }

/// <summary>
/// A mutable struct: Double changes the instance it is called on, so a call on a copy leaves the
/// first one as it was.
/// </summary>
public struct Hit
{
    public int Damage;
    public Vector3 At;
    public Hit(int damage) => Damage = damage;
    public void Double() => Damage *= 2;
}

public struct Named
{
    public string Name;
    public int Count;
}

public delegate void Rise(int level);

/// <summary>What scripts meet in this project's tests: one class with a member of every kind.</summary>
public class Hero
{
    public const int MaxLevel = 99;
    public static int Best;
    public static event Action<string>? Born;

    public string Name = "";
    public Mood Mood;
    public Hit LastHit;
    public Action<int>? OnLevel;
    public static Action? OnAny;
    public Rise? OnRise;
    public readonly Dictionary<string, int> Items = [];
    int secret = 42;
    public bool Knows(int number) => number == secret;

    public Hero() { }

    public Hero(string name, int level = 1)
    {
        Name = name;
        Level = level;
    }

    public int Level { get; set; }
    public int Doubled => Level * 2;
    public event Action<int>? Healed;

    /// <summary>
    /// Getter and setter don't mirror each other, so a test can tell which ran: hero[2] = 5 sets
    /// Level to 7, while hero[2] still reads 20.
    /// </summary>
    public int this[int slot] { get => slot * 10; set => Level = slot + value; }

    public void Heal(int amount) => Healed?.Invoke(amount);
    public static void Announce(string name) => Born?.Invoke(name);
    public virtual string Greet() => $"I am {Name}";
    /// <summary>
    /// Always empties coins, even when the price is too high. With 10 coins, a price of 3 gives
    /// change 7 and true; a price of 12 gives -2 and false.
    /// </summary>
    public bool TryBuy(int price, out int change, ref int coins)
    {
        change = coins - price;
        coins = 0;
        return change >= 0;
    }

    /// <summary>
    /// The Kind overloads ignore their arguments and return a fixed word, so the result tells which
    /// one was chosen.
    /// </summary>
    public string Kind(int x) => "int";
    public string Kind(double x) => "double";
    public string Kind(string x) => "string";
    public string Kind(Hero x) => "hero";
    public string Kind(Vector3 x) => "vector";
    public string Kind(Action x) => "function";
    public string Kind(List<int> x) => "list";
    public string Kind(int x, int y) => "two";

    public static string Width(int x) => "int";
    public static string Width(long x) => "long";
    public static string Width(float x) => "float";
    public static string Width(double x) => "double";
    public static string Tell(Mood mood) => mood.ToString();
    public static string Tell(Hero hero) => hero.Name;
    public static string Join(params object?[] things) => string.Join(",", things);

    public T Make<T>(string name) where T : Hero, new() => new() { Name = name };
    /// <summary>
    /// Uses only the type of its argument, from which T is inferred; the new hero copies nothing.
    /// </summary>
    public static T Twin<T>(T hero) where T : Hero, new() => new() { Name = "twin" };
    public static int Sum(string label, params int[] numbers) => numbers.Sum();
    public static int Count(params ReadOnlySpan<string> names) => names.Length;
    /// <summary>
    /// Writes into the caller's memory, so the nines show whether the span was the caller's data or
    /// a copy.
    /// </summary>
    public static void Fill(Span<int> numbers) => numbers.Fill(9);
    /// <summary>
    /// Needs a name of at least one character, since AsSpan(0, 1) throws on a shorter one.
    /// </summary>
    public ReadOnlySpan<char> Initial => Name.AsSpan(0, 1);
    public static Hero? Find(object? any) => any as Hero;

    public class Weapon(int power)
    {
        public int Power = power;
    }
}

/// <summary>Makes what isn't there yet.</summary>
public class Shelf : Dictionary<string, List<int>>
{
    /// <summary>
    /// Hides the dictionary's indexer: reading a missing key stores an empty list and returns it.
    /// Through a variable of the base type, the same read throws.
    /// </summary>
    public new List<int> this[string key] => TryGetValue(key, out List<int>? found) ? found : base[key] = [];
}

[System.ComponentModel.Browsable(false)]
public class Caller;

public class Knight : Hero
{
    public override string Greet() => $"Sir {Name}";
}

/// <summary>An amount that is an object, not a struct; its operators stand in the class below.</summary>
public abstract class Amount<T> where T : Amount<T>, new()
{
    public int Coins;
    /// <summary>
    /// T is the derived type itself, so adding two purses of 3 and 4 gives a new Purse of 7 and
    /// leaves both operands alone.
    /// </summary>
    public static T operator +(Amount<T> a, Amount<T> b) => new() { Coins = a.Coins + b.Coins };
    public static T operator +(Amount<T> a, int b) => new() { Coins = a.Coins + b };
    public static bool operator <(Amount<T> a, Amount<T> b) => a.Coins < b.Coins;
    public static bool operator >(Amount<T> a, Amount<T> b) => a.Coins > b.Coins;
}

public sealed class Purse : Amount<Purse>, IDisposable
{
    /// <summary>
    /// Emptying the purse makes it visible that Dispose ran.
    /// </summary>
    [System.ComponentModel.Browsable(false)]
    public void Dispose() => Coins = 0;

    [System.ComponentModel.Browsable(false)]
    public int Secret { get; set; }
    [System.ComponentModel.Browsable(false)]
    public event Action<int>? Robbed;
    /// <summary>
    /// Only the setter carries the attribute, so the two accessors can be treated differently.
    /// </summary>
    public Action<int>? Opened { get; [System.ComponentModel.Browsable(false)] set; }
    public void Rob() => Robbed?.Invoke(Secret);
}

public static class HeroExtensions
{
    /// <summary>
    /// Names the type argument and not the run-time type of the value: an int passed as object
    /// gives Object.
    /// </summary>
    public static string KindOf<T>(this Hero hero, T value) => typeof(T).Name;
    public static string Shout(this Hero hero, string suffix = "!") => hero.Name.ToUpperInvariant() + suffix;
    /// <summary>
    /// Integer division: five numbers give 2.
    /// </summary>
    public static int Half(this List<int> numbers) => numbers.Count / 2;
}

/// <summary>Tests that measure memory run when no others do.</summary>
[CollectionDefinition("memory", DisableParallelization = true)]
public class MemoryTests;

/// <summary>An environment that sees this assembly, and shortcuts.</summary>
public class LuaTest : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so no test sees another's
    /// globals.
    /// </summary>
    protected readonly Lua Lua = NewLua();

    protected static Lua NewLua()
    {
        Lua lua = new();
        // Comes before the set-up chunk, which looks up this assembly's namespace.
        lua.Types.Add(typeof(Hero).Assembly);
        lua.Run("T = native.Scripting.Tests Vector3 = native.System.Numerics.Vector3", "set-up");
        return lua;
    }

    /// <summary>The first result of a chunk.</summary>
    protected object? Run(string code) => Lua.Run(code, "test") is [var first, ..] ? first : null;

    /// <summary>
    /// A plain cast that converts nothing: a boxed long can't be read as an int, and nil as a value
    /// type throws.
    /// </summary>
    protected T Run<T>(string code) => (T)Run(code)!;

    protected LuaException Fails(string code) => Assert.Throws<LuaException>(() => Lua.Run(code, "test"));

    protected static void CollectManaged()
    {
        // The first pass runs finalizers; the second collects the objects that had waited for
        // them.
        for (int i = 0; i < 2; i++)
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }
    }

    /// <summary>It closes at once only if every call has left it.</summary>
    public void Dispose()
    {
        // Closing comes first; an environment that a call hasn't left would still be listed in
        // Lua.Open and fail the test.
        Lua.Dispose();
        Assert.DoesNotContain(Lua, Lua.Open);
    }
}
