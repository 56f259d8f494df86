/*
 * Checks how scene events reach their receivers, both through calls stored as data and through
 * listeners added in code. Panel notes in Heard what arrives, so the order and the chosen
 * overloads can be compared. The stored calls are set on a template and raised on its copy, which
 * shows that targets move along with the copy.
 */
namespace Engine.Tests;

public sealed class SceneEventTests : IDisposable
{
    readonly World world = new();
    public void Dispose() => world.Dispose();

    public enum Mood { Calm, Wild }

    public class Panel : Component
    {
        public readonly List<string> Heard = [];
        public SceneEvent Clicked = new();
        public SceneEvent<bool> Toggled = new();

        void Plain() => Heard.Add("plain");
        void Take(int n) => Heard.Add($"int {n}");
        void Take(string s) => Heard.Add($"text {s}");
        void Take(float f) => Heard.Add($"float {f}");
        void Switch(bool on) => Heard.Add($"bool {on}");
        void Feel(Mood m) => Heard.Add($"mood {m}");
        void Meet(SceneObject o) => Heard.Add($"object {o.Name}");
        void Break() => throw new InvalidOperationException("broken on purpose");
        /// <summary>
        /// A bound call may name a property: its setter then takes the argument, here the whole
        /// number 2 as a float.
        /// </summary>
        protected float Volume { get; set { field = value; Heard.Add($"volume {value}"); } }
    }

    /// <summary>
    /// The handlers are private members of the base class. Calls that target this type find them
    /// only if the lookup goes through the base types too.
    /// </summary>
    public sealed class SpecialPanel : Panel;

    [Fact]
    public void Bound_calls_find_the_method_that_takes_their_argument()
    {
        SceneObject template = SceneObject.CreateTemplate("panel");
        SpecialPanel source = template.Add<SpecialPanel>();
        // Kind chooses among the three overloads of Take, so the text "3" and the number 3 end up
        // in different methods. Break stands in the middle to show that the calls after it still
        // run.
        source.Clicked.Calls =
        [
            new() { Target = source, Method = "Plain" },
            new() { Target = source, Method = "Take", Kind = ArgumentKind.Whole, Number = 3 },
            new() { Target = source, Method = "Take", Kind = ArgumentKind.Number, Number = 0.5 },
            new() { Target = source, Method = "Take", Kind = ArgumentKind.Text, Text = "3" },
            new() { Target = source, Method = "Break" },
            new() { Target = source, Method = "Feel", Kind = ArgumentKind.Whole, Number = 1 },
            new() { Target = source, Method = "Meet", Kind = ArgumentKind.Object, Object = template },
            new() { Target = source, Method = "Volume", Kind = ArgumentKind.Whole, Number = 2 },
            new() { Target = template, Method = "SetActive", Kind = ArgumentKind.Flag, Number = 0 },
        ];
        source.Toggled.Calls =
        [
            new() { Target = source, Method = "Switch" },
            new() { Target = source, Method = "Switch", Kind = ArgumentKind.Flag, Number = 1 },
            new() { Target = source, Method = "Plain" },
        ];

        SpecialPanel panel = EngineObject.Copy(source);
        int errors = Log.ErrorCount;
        panel.Clicked.Invoke();
        // Whole number 1 becomes Mood.Wild, and the object handed to Meet is the copy, not the
        // template.
        Assert.Equal(["plain", "int 3", "float 0.5", "text 3", "mood Wild", "object panel(Clone)", "volume 2"], panel.Heard);
        // The exception of Break is logged as one error and does not leave Invoke.
        Assert.Equal(errors + 1, Log.ErrorCount);
        Assert.False(panel.SceneObject.Active);
        Assert.True(template.Active);

        panel.Heard.Clear();
        panel.Toggled.Invoke(false); // a bound call reaches inactive objects: that is how a button opens a panel
        // Without an argument of its own a call gets the event's value, false; a written flag wins
        // over it, and a method without parameters drops it.
        Assert.Equal(["bool False", "bool True", "plain"], panel.Heard);
        Assert.Empty(source.Heard);
    }

    [Fact]
    public void Listeners_come_and_go_while_the_event_is_raised()
    {
        SceneEvent e = new();
        List<string> heard = [];
        void Late() => heard.Add("late");
        void First()
        {
            heard.Add("first");
            e.Remove(First);
            e.Add(Late);
        }
        e.Add(First);
        e.Add(() => throw new InvalidOperationException("broken on purpose"));
        e.Add(() => heard.Add("last"));
        // The first round calls First, the throwing listener and "last"; Late was added during the
        // round and has to wait. The second round no longer has First and ends with Late.
        e.Invoke();
        e.Invoke();
        Assert.Equal(["first", "last", "last", "late"], heard);
    }

    [Fact]
    public void No_listener_is_refused_at_once()
    {
        SceneEvent e = new();
        SceneEvent<bool> toggled = new();
        PointerEvents pointers = new SceneObject("o").Add<PointerEvents>();
        Action[] mistakes =
            [() => e.Add(null!), () => toggled.Add(null!), () => pointers.Add(PointerKind.Click, null!), () => Dispatcher.Post(null!)];
        // The null must be refused when it is added, where the caller is still on the stack, and
        // must leave nothing behind that a later Invoke would trip over.
        Assert.All(mistakes, mistake => Assert.Throws<ArgumentNullException>(mistake));
        e.Invoke();
        toggled.Invoke(true);
        Assert.Empty(pointers.entries); // else it would take clicks from then on
    }
}
