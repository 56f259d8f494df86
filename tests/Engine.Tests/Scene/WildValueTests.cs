/*
 * Feeds infinite, NaN, negative and huge values to the clock, input, textures, particles and
 * tiling. Some must be refused with an exception at the call that brings them; others are taken,
 * and the work they cause must stay within a bound. World.Step is run after such values because
 * returning from it is part of what is checked.
 */
namespace Engine.Tests.Scene;

/// <summary>Scripts call these with whatever comes out of a division by nothing.</summary>
public class WildValueTests
{
    [Fact]
    public void What_would_stop_the_frame_is_refused_at_once()
    {
        using World world = new();
        foreach (float wild in (float[])[float.PositiveInfinity, float.NaN, 1e20f, -1])
            Assert.Throws<ArgumentOutOfRangeException>(() => Clock.Scale = wild);
        Assert.Throws<ArgumentOutOfRangeException>(() => Clock.FixedStep = 1e-20f);
        // Buttons, keys and positions out of range have to fail in Post itself; no step runs to
        // read them.
        InputEvent[] impossible =
        [
            InputEvent.Press(default, 7), InputEvent.Release(default, -1), InputEvent.KeyDown((KeyCode)5000),
            InputEvent.KeyUp((KeyCode)(-1)), InputEvent.Move(new(float.NaN, 0)), InputEvent.Wheel(new(0, float.PositiveInfinity)),
        ];
        foreach (InputEvent e in impossible) Assert.Throws<ArgumentOutOfRangeException>(() => Input.Post(e));
        Particles sparks = new SceneObject("sparks").Add<Particles>();
        sparks.Rate = float.PositiveInfinity; // as many as a frame can bear
        world.Step(0.02);
        EngineObject.DestroyNow(sparks.SceneObject);
        Assert.Throws<ArgumentException>(() => new RenderTexture(int.MaxValue, 1));
        // The parameter accepts both, but neither a render texture nor a texture 2000 wide will do
        // as a pointer.
        Assert.Throws<ArgumentException>(() => Input.SetPointer(new RenderTexture(8, 8)));
        Assert.Throws<ArgumentException>(() => Input.SetPointer(new Texture(2000, 2)));
        Clock.Scale = 100;
        float before = Clock.Now;
        world.Step(0.1);
        // A high scale is allowed and not cut: 0.1 s * 100 = 10 s of game time in one frame.
        Assert.Equal(10, Clock.Now - before, 3);
    }

    /// <summary>Content fills the fields behind the properties.</summary>
    [Fact]
    public void An_effect_without_measure_lets_the_frame_end()
    {
        using World world = new();
        Particles feeder = new SceneObject("feeder").Add<Particles>(), fed = new SceneObject("fed").Add<Particles>();
        // One burst is immense in count, the other repeats at next to no interval; worked off one
        // by one, neither would end in any useful time.
        List<ParticleBurst> bursts = [new() { count = 1e30f, repeats = int.MaxValue }, new() { repeats = int.MaxValue, interval = 1e-30f }];
        (string, object)[] table = [("rate", 6.6e35f), ("limit", int.MaxValue), ("life", (FloatRange)1e20f), ("bursts", bursts)];
        // Reflection writes the fields directly, so no property setter can refuse the value and
        // the bounds have to hold during the step.
        foreach ((string field, object value) in table)
            foreach (Particles each in (Particles[])[feeder, fed])
                TypeModel.Of(typeof(Particles)).Fields.Single(f => f.Name == field).Field.SetValue(each, value);
        feeder.AlongWay = [fed];
        for (int i = 0; i < 5; i++) world.Step(0.02);
        // The lower bound matters too: holding the effect back must not silence it.
        Assert.InRange(feeder.Count, 1000, 100_000);
    }

    [Fact]
    public void A_pattern_without_measure_ends()
    {
        using World world = new();
        Sprite sprite = new(new Texture(4, 4), new(0, 0, 4, 4), new(0.5f), 1);
        foreach (float wild in (float[])[1e9f, 1e30f, float.PositiveInfinity, float.NaN])
            foreach (Rect area in (Rect[])[new(0, 0, wild, 10), new(wild, wild, 100, 100), new(0, 0, wild, wild)])
            {
                Geometry drawn = new();
                NinePieces.AddTiled(drawn, sprite, area, 1, 0);
                // Drawing nothing is allowed, but not piece after piece: a width of 1e9 in pieces
                // of 4 would take 250 million.
                Assert.InRange(drawn.Vertices.Length, 0, 100_000);
            }
    }
}
