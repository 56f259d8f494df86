/*
 * Checks the life of particle effects by numbers: how many live, where they are, when an effect
 * ends and who is told. Make builds an effect from markup the way content does, and Run steps the
 * World in frames of 0.02 so that effects play by themselves. Simulate instead sets an effect to a
 * time without the world's frames. The expected counts come from rate times seconds, limited by
 * life, duration and limit.
 */
using ContentBuilder;

namespace Engine.Tests;

public class ParticleTests : IDisposable
{
    readonly World world = new();

    public void Dispose() => world.Dispose();

    /// <summary>A world's copy of what content says; without further words an effect gives off nothing by itself.</summary>
    static Particles Make(string attributes, string inside = "") =>
        EngineObject.Copy(Markup.Make<SceneObject>($"<object name=\"effect\"><Particles {attributes}>{inside}</Particles></object>"))
            .Get<Particles>()!;

    /// <summary>
    /// Rounds to whole frames, 50 a second. Cutting off would lose one: 0.94f * 50 is a little
    /// below 47.
    /// </summary>
    void Run(double seconds)
    {
        for (int frames = (int)Math.Round(seconds * 50); frames > 0; frames--) world.Step(0.02);
    }

    /// <summary>
    /// The columns are attributes, inner markup, seconds and the expected count. A rate of 50 with
    /// lives of 0.5 levels off at 25, and a delay of 0.5 leaves half a second to emit. With bursts
    /// a round gives 3 + 1 and three repeats, 7 in all, and 0.94 seconds hold two rounds of 0.5, so
    /// 14.
    /// </summary>
    [Theory]
    [InlineData("rate='50' life='100'", "", 1, 50)]
    [InlineData("rate='50' life='0.5'", "", 2, 25)]
    [InlineData("rate='50' life='100' limit='30'", "", 1, 30)]
    [InlineData("rate='50' life='100' delay='0.5'", "", 1, 25)]
    [InlineData("rate='50' life='100' duration='0.4' loop='false'", "", 1, 20)]
    // two rounds
    [InlineData("rate='0' life='100' duration='0.5'", "<burst time='0' count='3'/><burst time='0.1' count='1' repeats='3' interval='0.1'/>",
        0.94f, 14)]
    [InlineData("rate='3000' life='100' limit='5000'", "", 1, 3000)] // many in a frame
    public void As_many_live_as_rate_bursts_and_lives_say(string attributes, string inside, float seconds, int count)
        {
            Particles p = Make(attributes.Replace('\'', '"'), inside.Replace('\'', '"'));
            Run(seconds);
            // One more or less is let pass, for a particle due right at the edge of a frame.
            Assert.InRange(p.Count, count - 1, count + 1);
        }

    /// <summary>
    /// Counts how often an end was told. Then runs inside the call, so a test can restart the
    /// effect from there.
    /// </summary>
    sealed class Listener : Component, IParticlesEnd
    {
        public int Told;
        public Action<Particles>? Then;

        public void OnParticlesEnd(Particles particles)
        {
            Told++;
            Then?.Invoke(particles);
        }
    }

    [Fact]
    public void After_a_stop_the_living_finish_and_then_the_end_is_told()
    {
        Particles p = Make("rate=\"50\" life=\"0.5\"");
        Listener listener = p.SceneObject.Add<Listener>();
        // The end is told to a disabled component as well: the count below still goes up.
        listener.Enabled = false;
        Run(1);
        // After a stop Playing stays true as long as particles live, and only Emitting turns
        // false. With lives of 0.5 a few are left after 0.4 seconds, and none after 0.6.
        p.Stop();
        Assert.True(p.Playing);
        Assert.False(p.Emitting);
        Run(0.4);
        Assert.InRange(p.Count, 1, 10);
        Assert.Equal(0, listener.Told);
        Run(0.2);
        Assert.Equal((0, false, 1), (p.Count, p.Playing, listener.Told));

        // One that runs out ends by itself, and may be started again by who is told.
        (p.Loop, p.Duration) = (false, 0.2f);
        // Told is 1 by now, so the effect is started again at the second end and left alone at the
        // third. A round takes 0.2 of emitting and 0.5 of living, so both fit well into 3 seconds.
        listener.Then = again => { if (listener.Told < 3) again.Play(); };
        p.Play();
        Run(3);
        Assert.Equal((false, 3), (p.Playing, listener.Told));

        // One that never ran has no end; nor has one that was hidden.
        p.Play();
        // Stopped before any frame there is nothing alive to wait for, so Playing is false at
        // once.
        p.Stop();
        Assert.False(p.Playing);
        p.Play();
        Run(0.1);
        // Hiding the object drops its particles and ends the playing without telling anyone: the
        // count stays 3 after another second.
        p.SceneObject.Active = false;
        Assert.Equal((0, false), (p.Count, p.Playing));
        Run(1);
        Assert.Equal(3, listener.Told);

        p.SceneObject.Active = true; // plays at its start, and takes the object along
        // The effect no longer loops, so it is through after about 0.7 seconds and the object is
        // gone within the second.
        p.DestroyAtEnd = true;
        Run(1);
        Assert.False(p.SceneObject.Alive);
    }

    [Fact]
    public void Calls_reach_the_effects_below()
    {
        SceneObject root = EngineObject.Copy(Markup.Make<SceneObject>("""
            <object name="fire"><Particles playAtStart="false" rate="50" life="10"/>
              <object name="smoke"><Particles playAtStart="false" rate="100" life="10"/></object>
            </object>
            """));
        Particles fire = root.Get<Particles>()!, smoke = root.Transform.Find("smoke")!.Get<Particles>()!;
        // Neither plays at its start, so half a second gives nothing until Play is called on the
        // upper one, which starts the lower one too.
        Run(0.5);
        Assert.Equal((0, 0), (fire.Count, smoke.Count));
        fire.Play();
        Run(1);
        Assert.Equal((50, 100), (fire.Count, smoke.Count));
        fire.Pause();
        Run(1);
        Assert.Equal((50, 100), (fire.Count, smoke.Count));
        // Play goes on from the pause with the particles it had. Then only the fire stops: its 50
        // live on for 10 seconds, while the smoke gains another 100.
        fire.Play();
        fire.Stop(withChildren: false);
        Run(1);
        Assert.Equal((50, 200), (fire.Count, smoke.Count));
        fire.Clear();
        Assert.Equal((0, 0), (fire.Count, smoke.Count));
        fire.Restart();
        Run(0.1);
        Assert.Equal((5, 10), (fire.Count, smoke.Count));
    }

    [Fact]
    public void It_can_be_stepped_to_any_time_and_back()
    {
        // Lives and speeds are drawn from ranges, so getting the same bounds again below also
        // shows that a restart repeats the same random choices.
        Particles p = Make("rate=\"30\" life=\"1 2\" speed=\"1 3\" drag=\"0.5\" gravity=\"2\"", "<shape form=\"Sphere\"/>");
        p.Simulate(1.5f);
        (Bounds early, int count) = (p.Bounds, p.Count);
        Run(1);
        Assert.Equal((early.Center, count, 1.5f), (p.Bounds.Center, p.Count, p.Time)); // it stands still

        // Goes on from 1.5 to 2 instead of starting over. Reaching 2 from the start further down
        // must lead to the same place, but for rounding.
        p.Simulate(0.5f, restart: false);
        Assert.Equal(2, p.Time, 1e-4f);
        Bounds late = p.Bounds;
        Assert.NotEqual(early.Center, late.Center);
        p.Simulate(1.5f);
        Assert.Equal((early.Center, count), (p.Bounds.Center, p.Count));
        p.Simulate(2);
        Assert.True(Vector3.Distance(late.Center, p.Bounds.Center) < 1e-3f);

        // Play takes over at the time that was simulated, so half a second later it is 2.5 and not
        // 0.5.
        p.Play();
        Run(0.5);
        Assert.Equal(2.5f, p.Time, 1e-4f);
    }

    [Theory, InlineData("Local"), InlineData("World")]
    public void An_effect_grows_with_its_parents(string space)
    {
        Vector3[] sizes = [.. new[] { 1f, 3 }.Select(scale =>
        {
            SceneObject parent = new("parent");
            parent.Transform.LocalScale = new(scale);
            Particles p = Make($"space=\"{space}\" rate=\"100\" life=\"2\" speed=\"2\" size=\"0.5\" gravity=\"1\"");
            // The parent's scale must act on the effect, so its world placement isn't kept;
            // keeping it would cancel the scale out. At three times the scale the height should be
            // about three times as large, in either space.
            p.Transform.SetParent(parent.Transform, keepWorldPlacement: false);
            p.Simulate(1);
            return p.Bounds.Size;
        })];
        Assert.InRange(sizes[1].Y / sizes[0].Y, 2.8f, 3.2f);
    }

    [Fact]
    public void In_the_world_they_stay_behind_their_object()
    {
        // With size 0 and a point as shape, Bounds encloses just the places where particles were
        // born.
        Particles moving = Make("space=\"World\" rate=\"100\" life=\"10\" speed=\"0\" size=\"0\"", "<shape form=\"Point\"/>");
        Particles carried = Make("rate=\"100\" life=\"10\" speed=\"0\" size=\"0\"", "<shape form=\"Point\"/>");
        moving.Transform.Position = new(1000, 0, 0); // where it was copied to doesn't count
        for (int i = 0; i < 50; i++)
        {
            // The object moves after the step, so the 50 steps emit at 1000, 1010 and so on up to
            // 1490. The last move, to 1500, is never emitted from.
            world.Step(0.02);
            moving.Transform.Position += new Vector3(10, 0, 0);
            carried.Transform.Position += new Vector3(10, 0, 0);
        }
        Assert.Equal((1000, 1490), (MathF.Round(moving.Bounds.Min.X), MathF.Round(moving.Bounds.Max.X)));
        Assert.Equal(0, carried.Bounds.Size.X);
    }

    [Fact]
    public void Particles_give_off_others_on_their_way_and_where_they_die()
    {
        // Two rockets fly up 10 units in their life of 1. Each leaves 20 puffs of smoke on its
        // way, about 40 together, and 30 sparks where it dies, 60 together.
        SceneObject root = EngineObject.Copy(Markup.Make<SceneObject>("""
            <object name="rocket">
              <Particles rate="0" life="1" speed="10" duration="1" loop="false" size="0" alongWay="#smoke" atDeath="#sparks">
                <shape form="Point"/><burst count="2"/>
              </Particles>
              <object name="smoke"><Particles space="World" rate="20" life="10" speed="0" size="0"><shape form="Point"/></Particles></object>
              <object name="sparks"><Particles rate="5" life="0.5" speed="0" size="0"><shape form="Point"/><burst count="30"/></Particles></object>
            </object>
            """));
        Particles smoke = root.Transform.Find("smoke")!.Get<Particles>()!, sparks = root.Transform.Find("sparks")!.Get<Particles>()!;
        Listener listener = sparks.SceneObject.Add<Listener>();
        // 49 frames, just short of the rockets' death, so no spark may be there yet. The next 0.1
        // seconds take them past it.
        Run(0.98);
        Assert.Equal((0, 0), (sparks.Count, listener.Told));
        Run(0.1);
        Assert.InRange(smoke.Count, 38, 40);
        Assert.InRange(smoke.Bounds.Max.Y, 9, 10.1f);
        Assert.InRange(smoke.Bounds.Min.Y, 0, 1);
        Assert.Equal(60, sparks.Count);
        Assert.InRange(sparks.Bounds.Center.Y, 9.9f, 10.3f);
        Run(1);
        // Both deaths feed the same sparks effect, which ends once, when the last spark is gone.
        Assert.Equal((0, 1), (sparks.Count, listener.Told));
    }

    [Fact]
    public void A_frame_allocates_nothing()
    {
        Make("rate=\"2000\" life=\"0.1 0.5\" speed=\"1 3\" trailTime=\"0.2\"",
            "<burst time=\"0.1\" count=\"10\"/><sizeOverLife><key time=\"0\" value=\"1\"/><key time=\"1\" value=\"0\"/></sizeOverLife>");
        // Warms up first, so that storage which grows with the number of particles and trails has
        // its final size before bytes are counted.
        Run(6);
        Assert.Equal(0, Garbage.Of(() => Run(5)));
    }
}
