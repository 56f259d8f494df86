/*
 * Checks which members can be reached by name through BoundCall, CallLater and AnimatedField.
 * Private members of a game's component are open to them, while in the engine's own assembly a
 * lookup may yield public ones only. A second test lets a call lead back to itself and expects one
 * log entry instead of a crash.
 */
using System.Reflection;

namespace Engine.Tests.Scene;

/// <summary>What content, clips and scripts reach by a mere name.</summary>
public class ByNameTests
{
    sealed class Counter : Component
    {
        public SceneEvent Rung = new();
        public int Calls;
        int hidden = 1;

        void Ring()
        {
            Calls++;
            Rung.Invoke();
        }

        public int Hidden => hidden;
    }

    [Fact]
    public void Games_are_open_and_the_engine_shows_what_scripts_see()
    {
        using World world = new();
        Counter counter = new SceneObject("counter").Add<Counter>();
        new BoundCall { Target = counter, Method = "Ring" }.Invoke();
        counter.CallLater("Ring", 0);
        AnimatedField.Find(typeof(Counter), "hidden")!.Write(counter, new(3));
        world.Step(0.02);
        // Ring ran twice, at once through the bound call and in the step through CallLater, and
        // the private field took the 3.
        Assert.Equal((2, 3), (counter.Calls, counter.Hidden));

        foreach (Type type in typeof(EngineObject).Assembly.GetTypes().Where(t => t.IsSubclassOf(typeof(EngineObject))))
            for (Type? level = type; level is not null; level = level.BaseType)
            {
                // Setters are looked up by their property's name. A hit is allowed if it is
                // public, as an overload of the same name may be.
                foreach (string name in level.GetMethods(ByName.AllOwn).Where(m => !m.IsPublic).Select(m => m.Name.Replace("set_", "")))
                    foreach (ArgumentKind kind in Enum.GetValues<ArgumentKind>())
                        Assert.True(BoundCall.Find(type, name, kind, typeof(object)) is null or { IsPublic: true }, $"{type}.{name}");
                const BindingFlags open = BindingFlags.Instance | BindingFlags.Public | BindingFlags.IgnoreCase;
                // Fields that share their name with a public member, whatever its case, are left
                // out, since the lookup may rightly find that one.
                foreach (FieldInfo f in level.GetFields(ByName.AllOwn).Where(f => !f.IsPublic && type.GetMember(f.Name, open).Length == 0))
                    Assert.True(AnimatedField.Find(type, f.Name) is null, $"{type}.{f}");
            }
    }

    [Fact]
    public void Who_calls_himself_is_told_so_once()
    {
        using World world = new();
        Counter counter = new SceneObject("counter").Add<Counter>();
        BoundCall again = new() { Target = counter, Method = "Ring" };
        // With two entries, going on to the second at each level after the stack runs out would
        // double the work per level; so the whole chain has to be given up at once.
        counter.Rung.Calls = [again, again]; // each of them would begin anew
        List<string> said = [];
        void Note(LogMessage message) => said.Add(message.Text);
        Log.Message += Note;
        try { again.Invoke(); }
        finally { Log.Message -= Note; }
        Assert.Contains("InsufficientExecutionStackException", Assert.Single(said));
        // Read only now, because how often it ran depends on the depth of the stack.
        int calls = counter.Calls;
        counter.Rung.Calls = [];
        again.Invoke();
        Assert.Equal(calls + 1, counter.Calls);
    }
}
