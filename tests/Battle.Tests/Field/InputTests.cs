/*
 * Taps are posted as raw input events, and registered click handlers hear them newest first until
 * one returns true. Listener makes handlers that write their name into story; Tap empties the
 * story, plays one press and one release and returns what was written.
 */
namespace Battle.Tests;

public sealed class BattleInputTests : IDisposable
{
    readonly World world = new();
    readonly BattleInput input = new SceneObject("field").Add<BattleInput>();
    readonly List<string> story = [];

    public void Dispose()
    {
        // The switch is static and would stay off for later tests if this one failed halfway.
        BattleInput.s_EnableInput = true;
        world.Dispose();
    }

    BattleInput.ClickHandler Listener(string name, bool takes) => _ =>
    {
        story.Add(name);
        return takes;
    };

    string Tap(params int[] fingers)
    {
        story.Clear();
        Vector2 at = new(100, 200);
        foreach (bool down in (bool[])[true, false])
        {
            // All fingers go down in one step and up in the next, so Tap(0, 1) is a touch with two
            // fingers at once.
            foreach (int finger in fingers) Input.Post(down ? InputEvent.Press(at, 0, finger) : InputEvent.Release(at, 0, finger));
            world.Step(0.02);
        }
        return string.Join(' ', story);
    }

    [Fact]
    public void A_tap_goes_to_the_newest_listener_who_wants_it()
    {
        BattleInput.ClickHandler field = Listener("field", true), bubble = Listener("bubble", false), once = null!;
        // It is declared as null first so that the lambda can name itself, and it deregisters
        // while the handlers are being called.
        once = position =>
        {
            input.DeregisterOnClickHandler(once);
            story.Add($"once {position.X} {position.Y}");
            return false;
        };
        Assert.Equal("", Tap(0));
        input.RegisterOnClickHandler(Listener("hidden", true));
        input.RegisterOnClickHandler(field);
        input.RegisterOnClickHandler(bubble);
        input.RegisterOnClickHandler(once);
        // bubble returns false and passes the tap on; field takes it, so hidden hears nothing
        // until field is deregistered.
        Assert.Equal("once 100 200 bubble field", Tap(0));
        Assert.Equal("bubble field", Tap(0));
        Assert.Equal("", Tap(0, 1));
        BattleInput.s_EnableInput = false;
        Assert.Equal("", Tap(0));
        BattleInput.s_EnableInput = true;
        input.DeregisterOnClickHandler(field);
        Assert.Equal("bubble hidden", Tap(0));
    }
}
