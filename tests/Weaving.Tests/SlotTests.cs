using System.Diagnostics;
using System.Reflection;
using Scripting.Replacement;
using Weaving.Samples;

namespace Weaving.Tests;

/// <summary>
/// What woven code does with its slots. The slots are filled with plain delegates here, as the bridge fills them with
/// functions of scripts.
/// </summary>
[Collection("slots")]
public sealed class SlotTests : IDisposable
{
    const BindingFlags Private = BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance | BindingFlags.DeclaredOnly;
    readonly List<FieldInfo> filled = [];

    static FieldInfo? Slot(Type type, string method, int overload = 0) =>
        type.GetField(Scripting.Replacement.Slot.NameOf(method, overload), Private);

    void Fill(Type type, string method, Delegate replacement, int overload = 0)
    {
        FieldInfo slot = Slot(type, method, overload) ?? throw new ArgumentException($"{type} has no slot {overload} of {method}");
        slot.SetValue(null, replacement);
        filled.Add(slot);
    }

    public void Dispose() => filled.ForEach(slot => slot.SetValue(null, null));

    [Fact]
    public void A_method_runs_its_own_body_the_replacement_and_its_own_body_again()
    {
        Hero hero = new("Lin");
        Assert.Equal((3, 5, 1.5), (hero.Add(2), hero.Add(2, 3), hero.Add(1.0)));

        Fill(typeof(Hero), "Add", (Hero self, int a, int b) => self.Name.Length * 100 + a + b, overload: 1);
        Assert.Equal((3, 305, 1.5), (hero.Add(2), hero.Add(2, 3), hero.Add(1.0)));

        Dispose();
        Assert.Equal(5, hero.Add(2, 3));
    }

    [Fact]
    public async Task Properties_operators_events_statics_and_whole_iterators_and_async_methods_are_replaced()
    {
        Hero hero = new("Lin");
        string written = "";
        Fill(typeof(Hero), "get_Name", (Hero _) => "patched");
        Fill(typeof(Hero), "set_Name", (Hero _, string value) => { written = value; });
        Fill(typeof(Hero), "get_Item", (Hero _, int index) => -index);
        Fill(typeof(Hero), "op_Addition", (Hero a, int _) => a);
        Fill(typeof(Hero), "add_Died", (Hero _, Action handler) => handler());
        Fill(typeof(Hero), "Last", () => hero);
        Fill(typeof(Hero), "Count", (Hero _, int to) => (IEnumerable<int>)[to]);
        Fill(typeof(Hero), "Later", (Hero _, int value) => Task.FromResult(-value));

        hero.Name = "new";
        int died = 0;
        hero.Died += () => died++;
        Assert.Equal(("patched", "new", -4, 1), (hero.Name, written, hero[4], died));
        Assert.Same(hero, hero + 1);
        Assert.Same(hero, Hero.Last());
        Assert.Equal([3], hero.Count(3));
        Assert.Equal(-3, await hero.Later(3));

        Dispose();
        Assert.Equal(("Lin", 8), (hero.Name, hero[4]));
        Assert.Equal([0, 1, 2], hero.Count(3));
        Assert.Equal(3, await hero.Later(3));
    }

    [Fact]
    public void A_constructor_builds_the_object_in_full_before_its_replacement_sees_it()
    {
        List<string> seen = [];
        Fill(typeof(Animal), "ctor", (Animal self) => seen.Add("base " + self.Log.Count));
        Fill(typeof(Hero), "ctor", (Hero self) => seen.Add("() " + string.Join(" ", self.Log)), overload: 0);
        Fill(typeof(Hero), "ctor", (Hero self, string name) => seen.Add($"({name}) " + string.Join(" ", self.Log)), overload: 1);
        _ = new Hero();
        _ = new Hero("early");
        Assert.Equal(["base 1", "() animal none nobody hero", "base 1", "(early) animal none"], seen);
    }

    [Fact]
    public void Structs_arrive_as_copies_and_reference_parameters_are_shared()
    {
        Fill(typeof(Point), "Length", (Point self) => { float length = self.X; self.X = 9; return length; });
        Point point = new(3, 4);
        Assert.Equal((3f, 3f), (point.Length(), point.X));

        Hero hero = new("Lin");
        FieldInfo slot = Slot(typeof(Hero), "TryTake")!;
        Fill(typeof(Hero), "TryTake", Delegate.CreateDelegate(slot.FieldType, typeof(SlotTests), nameof(TakeTwo)));
        Assert.Equal([false, true, false, true],
            slot.FieldType.GetMethod("Invoke")!.GetParameters().Select(each => each.IsIn || each.IsOut));
        int count = 5;
        Assert.True(hero.TryTake(point, ref count, out string what));
        Assert.Equal((3, "two for Lin at 3"), (count, what));
        Dispose();
        Assert.True(hero.TryTake(point, ref count, out what));
        Assert.Equal((2, "3 of Lin"), (count, what));

        Fill(typeof(Hero), "Wide", Delegate.CreateDelegate(Slot(typeof(Hero), "Wide")!.FieldType, typeof(SlotTests), nameof(Widest)));
        Assert.Equal(16, hero.Wide(1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16));
    }

    static bool TakeTwo(Hero self, ref Point from, ref int count, out string what)
    {
        what = $"two for {self.Name} at {from.X}";
        count -= 2;
        return true;
    }

    static int Widest(Hero _, int a, int b, int c, int d, int e, int f, int g, int h, int i, int j, int k, int l, int m, int n, int o,
        int p) => p;

    [Fact]
    public void Every_closed_type_of_a_generic_class_has_its_own_slots()
    {
        Fill(typeof(Shelf<int>), "Put", (Shelf<int> _, int item) => -item);
        Fill(typeof(Shelf<string>), "Take",
            Delegate.CreateDelegate(Slot(typeof(Shelf<string>), "Take")!.FieldType, typeof(SlotTests), nameof(TakeNone)));
        Assert.Equal((-1, "a"), (new Shelf<int>().Put(1), new Shelf<string>().Put("a")));
        Assert.False(new Shelf<string> { Items = ["a"] }.Take(out string? text));
        Assert.Equal("none", text);
        Assert.True(new Shelf<int> { Items = [7] }.Take(out int number));
        Assert.Equal(7, number);
    }

    static bool TakeNone(Shelf<string> _, out string item)
    {
        item = "none";
        return false;
    }

    [Fact]
    public void A_replacement_reaches_the_inherited_body()
    {
        Fill(typeof(Hero), "Speak", (Hero self, int times) => "patched " + Base(self, "Speak", times));
        Fill(typeof(BookShelf), "Put", (BookShelf self, string item) => (string)Base(self, "Put", item)!);
        Assert.Equal("patched animal 2", new Hero("Lin").Speak(2));
        Assert.Equal("a", new BookShelf().Put("a"));
        Assert.Equal("Weaving.Samples.Hero", Base(new Hero("Lin"), "ToString"));
        Assert.Null(typeof(Hero).GetMethod("__Base_Eat", Private)); // abstract in the base class
    }

    static object? Base(object self, string name, params object[] arguments) =>
        self.GetType().GetMethod(Scripting.Replacement.Slot.BasePrefix + name, Private)!.Invoke(self, arguments);

    [Fact]
    public void A_generic_method_that_asked_for_a_slot_passes_objects()
    {
        Hero hero = new("Lin");
        Assert.Equal(7, hero.Ask("age", 7));
        Fill(typeof(Hero), "Ask",
            (Hero _, string question, object otherwise) => otherwise is int ? question.Length + 0.0 : (object)question);
        Assert.Equal((3, "age"), (hero.Ask("age", 7), hero.Ask("age", "")));
    }

    [Theory]
    [InlineData(typeof(Hero), "Plain")] // generic
    [InlineData(typeof(Hero), "Fixed")] // asked to be left out
    [InlineData(typeof(Hero), "Span")]
    [InlineData(typeof(Hero), "Title")] // returns a reference
    [InlineData(typeof(Hero), "Hidden")] // takes a private type
    [InlineData(typeof(Hero), ".cctor")]
    [InlineData(typeof(Animal), "Eat")]
    [InlineData(typeof(Settled), "Value")]
    [InlineData(typeof(SlotTests), "Dispose")] // outside the woven namespaces
    public void Some_methods_have_no_slot(Type type, string method) => Assert.Null(Slot(type, method));
    
    [Fact]
    public void Stack_traces_keep_their_source_lines()
    {
        Hero hero = new("Lin");
        static (string?, int)[] Lines(Action action) => [.. new StackTrace(Assert.ThrowsAny<Exception>(action), true).GetFrames()
            .Where(frame => frame.GetMethod()!.DeclaringType == typeof(Hero))
            .Select(frame => (Path.GetFileName(frame.GetFileName()), frame.GetFileLineNumber()))];

        Assert.Equal([("Samples.cs", 60), ("Samples.cs", 61)], Lines(() => hero.Fail(1)));
        Fill(typeof(Hero), "Fail", (Func<Hero, int, int>)((_, _) => throw new InvalidOperationException("patched")));
        Assert.InRange(Assert.Single(Lines(() => hero.Fail(1))).Item2, 58, 59); // the brace, or the first statement when optimised
    }
}
