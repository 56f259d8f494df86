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
        Clock.Scale = 100;
        float before = Clock.Now;
        world.Step(0.1);
        Assert.Equal(10, Clock.Now - before, 3);
    }
}
