using Scripting.Replacement;

// What a framework class may contain, as far as weaving treats it differently.
namespace Weaving.Samples;

public record struct Point(float X, float Y)
{
    public readonly float Length() => MathF.Sqrt(X * X + Y * Y);
}

public abstract class Animal
{
    public List<string> Log = [];
    protected Animal() => Log.Add("animal");
    public virtual string Speak(int times) => "animal " + times;
    public abstract string Eat();
}

public class Hero : Animal
{
    static Hero? last;
    readonly string title = "none";

    public Hero() : this("nobody") => Log.Add("hero");
    public Hero(string name)
    {
        Name = name;
        Log.Add(title);
        if (name == "early") return;
        Log.Add(name);
        last = this;
    }

    public string Name { get; set; }
    public int this[int index] => index * 2;
    public event Action? Died;
    public static Hero? Last() => last;

    public int Add(int a) => a + 1;
    public int Add(int a, int b) => a + b;
    public double Add(double a) => a + 0.5;

    public override string Speak(int times) => "hero " + times;
    public override string Eat() => "bread";
    public override string ToString() => Name;

    public Point Move(Point by, float times) => new(by.X * times, by.Y * times);
    public bool TryTake(in Point from, ref int count, out string what)
    {
        count--;
        what = $"{from.X} of {Name}";
        return count >= 0;
    }

    public int Sum(params int[] values) => values.Sum(value => value + Inner(value));
    static int Inner(int value) => value;

    public int Fail(int depth)
    {
        if (depth == 0) throw new InvalidOperationException("own");
        return Fail(depth - 1);
    }

    public IEnumerable<int> Count(int to)
    {
        for (int i = 0; i < to; i++) yield return i;
    }

    public async Task<int> Later(int value)
    {
        await Task.Yield();
        return value;
    }

    public void Die() => Died?.Invoke();
    public static Hero operator +(Hero hero, int levels) => new(hero.Name + levels);

    public int Wide(int a, int b, int c, int d, int e, int f, int g, int h, int i, int j, int k, int l, int m, int n, int o, int p) =>
        a + p;

    [Replaceable] public T Ask<T>(string question, T otherwise) => otherwise;
    public T Plain<T>(T value) => value;
    [Replaceable(false)] public int Fixed() => 1;
    public int Span(ReadOnlySpan<int> values) => values.Length;
    public int Read(ReadOnlySpan<byte> page) => page.Length;
    public ref readonly string Title() => ref title;
    int Hidden(Secret secret) => secret.Value;
    class Secret { public int Value => Name.Length; string Name { get; set; } = "secret"; }
    public int Reveal() => Hidden(new Secret());
}

public class Shelf<T> where T : notnull
{
    public List<T> Items = [];
    public virtual T Put(T item)
    {
        Items.Add(item);
        return item;
    }
    public bool Take(out T? item)
    {
        item = Items.FirstOrDefault();
        return Items.Count > 0;
    }
}

public class BookShelf : Shelf<string>
{
    public override string Put(string item) => base.Put(item.ToUpperInvariant());
}

[Replaceable(false)]
public class Settled
{
    public int Value() => 1;
}
