/*
 * Checks the tracks of the timeline on small hand-made skills instead of loaded content: events,
 * bullet time, muting, animation speed, scripted clips, sounds and flying effects. Most cases
 * build a skill, play it on a director and step the world by fixed amounts, then compare what was
 * heard or the clock's scale with numbers worked out beforehand. The clock's scale is shared by
 * the whole process and also slows the timelines themselves, so the number of steps in a case
 * depends on the pace it sets.
 */
using Scripting;

namespace Battle.Tests;

public sealed class TracksTests : IDisposable
{
    /// <summary>
    /// Field initializers run from top to bottom, so the world exists before the two scene objects
    /// below are made.
    /// </summary>
    readonly World world = new();
    readonly Director director = new SceneObject("stage").Add<Director>();
    readonly BattlePlayer player = new SceneObject("player").Add<BattlePlayer>();
    readonly List<string> heard = [];

    public void Dispose()
    {
        // The scale is static and would otherwise carry the pace of one case into the next.
        Clock.Scale = 1;
        world.Dispose();
    }

    static Timeline Skill(params TimelineTrack[] tracks) => new() { tracks = [.. tracks] };
    static EventClip At(double start, string name) => new() { start = start, duration = 0.1, template = new() { eventName = name } };

    void Listen()
    {
        // Each handler stops the director while an event is still being delivered, so Stop is
        // entered again from within itself for the later events.
        foreach (string name in (string[])["A", "B", "C"])
            player.internalHandlers[name] = (_, _) =>
            {
                heard.Add(name);
                director.Stop(); // as a battle that is cleared by what it hears
            };
    }

    [Fact]
    public void Events_come_once_also_when_they_stop_the_skill()
    {
        Listen();
        EpisodeAction action = new() { player = player };
        director.Play(Skill(new EventTrack { clips = [At(0, "A"), At(1, "B"), At(2, "C")], bindEpisode = action }));
        // Five steps reach only 0.5 seconds, yet B at 1 and C at 2 are expected: stopping at A
        // delivers the events still to come. Those stop the director too, and still none may come
        // twice.
        for (int i = 0; i < 5; i++) world.Step(0.1f);
        Assert.Equal(["A", "B", "C"], heard);
    }

    [Fact]
    public void Bullet_time_ends_with_a_skill_that_is_stopped_but_stays_after_one_that_ends()
    {
        Timeline skill = Skill(new TimelineTrack
        {
            clips =
            [
                new BulletTimeClip { duration = 0.1, template = new() { BulletTimeTimeScale = 0.5f } },
                new BulletTimeClip { start = 0.3, duration = 0.1, template = new() { BulletTimeTimeScale = 0.25f } },
            ],
        });
        director.Play(skill);
        // The first clip lasts 0.1, but its pace holds until the next clip. At half pace the four
        // steps do not bring the timeline to 0.3, so the scale is still 0.5 and not 0.25.
        for (int i = 0; i < 4; i++) world.Step(0.1f);
        Assert.Equal(0.5f, Clock.Scale);
        director.Stop();
        Assert.Equal(1, Clock.Scale);

        director.Play(skill);
        for (int i = 0; i < 4; i++) world.Step(0.1f);
        // Somebody else has changed the scale since the clip set it, so Stop must leave it alone
        // instead of going back to 1.
        Clock.Scale = 2; // the player's own wish
        director.Stop();
        Assert.Equal(2, Clock.Scale);

        Clock.Scale = 1;
        director.Play(skill);
        // At a quarter of the pace a step moves the timeline by only 0.025, hence the many steps
        // to reach its end. A skill that ends by itself keeps its last pace.
        for (int i = 0; i < 40; i++) world.Step(0.1f);
        Assert.False(director.Playing);
        Assert.Equal(0.25f, Clock.Scale);
    }

    [Fact]
    public void Bullet_time_leads_back_to_the_pace_that_the_game_had()
    {
        Timeline skill = Skill(new TimelineTrack
        {
            clips =
            [
                new BulletTimeClip { duration = 0.1, template = new() { BulletTimeTimeScale = 0.5f } },
                new BulletTimeClip { start = 0.3, duration = 0.1, template = new() { BulletTimeTimeScale = 1 } },
            ],
        });
        // The factor of a clip applies to the pace the game had: 3 falls to 1.5, and the clip with
        // factor 1 leads back to 3, not to 1.
        foreach (float pace in (float[])[3, 1, 0.5f])
        {
            Clock.Scale = pace;
            // The second round would start from a wrong pace if the first had not restored it, and
            // the slowing would add up.
            for (int times = 0; times < 2; times++)
            {
                director.Play(skill);
                float slowest = pace;
                // The limit keeps a skill that never ends from hanging the run. Even the slowest
                // pace, 0.25, needs fewer than 200 steps for a length of 0.4.
                for (int i = 0; i < 200 && director.Playing; i++)
                {
                    world.Step(0.02f);
                    slowest = Math.Min(slowest, Clock.Scale);
                }
                Assert.Equal((pace / 2, pace), (slowest, Clock.Scale));
            }
        }
    }

    [Fact]
    public void Bullet_times_of_several_leave_no_slow_game_in_whatever_order_they_are_cut_short()
    {
        // The clip at 9 seconds only makes the skill long, so that both directors are still
        // playing when they are stopped.
        Timeline skill = Skill(new TimelineTrack
        {
            clips =
            [
                new BulletTimeClip { duration = 0.1, template = new() { BulletTimeTimeScale = 0.5f } }, new BulletTimeClip { start = 9 },
            ],
        });
        Director other = new SceneObject("other").Add<Director>();
        foreach (Director[] order in (Director[][])[[director, other], [other, director]])
        {
            director.Play(skill);
            for (int i = 0; i < 3; i++) world.Step(0.04f);
            other.Play(skill);
            for (int i = 0; i < 8; i++) world.Step(0.04f);
            // The second skill began when the game was already slowed, and still the scale is 0.5
            // rather than 0.25: slowings that overlap are not multiplied.
            Assert.Equal(0.5f, Clock.Scale);
            // Whichever stops first, the pace from before both has to return. The director that
            // began second must not bring back the slowed pace it found.
            foreach (Director each in order) each.Stop();
            Assert.Equal(1, Clock.Scale);
        }
    }

    [Fact]
    public void A_screen_plays_what_a_battle_left_muted_and_tells_no_battle()
    {
        Listen();
        EventTrack events = new() { clips = [At(0, "A")] }, never = new() { segment = 3, clips = [At(0, "B")] };
        SpriteColorTrack tint = new() { segment = 3 };
        // There is one segment of hits, so a track that asks for segment 3 has nothing to belong
        // to, and binding mutes it.
        EpisodeAction action = new() { player = player, onHitAction = [[]] };
        BattleTracksBinding binding = new();
        Timeline skill = Skill(events, never, tint);
        foreach (TimelineTrack track in skill.tracks) binding.Bind(director, track, action);
        Assert.Equal([false, true, true], skill.tracks.Select(static track => track.muted));
        director.Play(skill);
        world.Step(0.1f);
        Assert.Equal(["A"], heard);

        SceneObject screen = new("screen");
        UIAssistant assistant = screen.Add<UIAssistant>();
        assistant.director = screen.Add<Director>();
        List<string> told = [];
        assistant.RegisterHandler(told.Add);
        assistant.Play(skill);
        // The screen plays the same track objects that the battle muted, so Play has to lift the
        // muting first.
        Assert.DoesNotContain(skill.tracks, static track => track.muted);
        for (int i = 0; i < 5; i++) world.Step(0.1f);
        Assert.Equal(["PlayBegin", "PlayEnd"], told);
        // The event track was bound to the battle's episode before, yet A is not heard a second
        // time: on a screen the events must not reach that battle.
        Assert.Equal(["A"], heard);

        // Played past the assistant, which has not begun this itself, but its Stop must still
        // empty the director.
        assistant.director.Play(skill); // by itself
        assistant.Stop();
        Assert.Equal((false, null), (assistant.IsPlaying(), assistant.director.Timeline));
    }

    [Fact]
    public void A_figure_on_a_screen_moves_at_the_speed_that_a_skill_asks_for()
    {
        SceneObject screen = new("screen"), figure = new("figure", screen.Transform);
        Animator animator = figure.Add<Animator>();
        UIAssistant assistant = screen.Add<UIAssistant>();
        assistant.director = screen.Add<Director>();
        assistant.node = screen.Add<BattleActorNode>();
        assistant.node.card = figure.Add<Card>();
        AnimationSpeedClip twice = new() { duration = 0.3, template = new() { speed = 2 } };
        assistant.Play(Skill(new AnimationSpeedTrack { clips = [twice] }));
        // One step lies within the clip of 0.3 seconds. The five that follow lead past its end,
        // where the speed has to return to 1.
        world.Step(0.1f);
        Assert.Equal(2, animator.Speed);
        for (int i = 0; i < 5; i++) world.Step(0.1f);
        Assert.Equal(1, animator.Speed);
    }

    [Fact]
    public void Scripts_give_the_numbered_clips_their_behaviour()
    {
        using Lua lua = new();
        lua.Types.Add(typeof(BattlePlayer).Assembly);
        lua.Run("""
            local H = native.Ostra.Hotfix
            told = ""
            hotfix(H.HotfixClip1, "AppendLogic", function(self, clone) told = told .. "made " end)
            hotfix(H.HotfixPlayableBehaviour1, "OnEnter", function(self) told = told .. "entered" end)
            """, "test");
        // The second clip has no script attached and adds nothing to the text, so the result shows
        // one making and one entering, in that order.
        director.Play(Skill(new Ostra.Hotfix.HotfixTrack1
        {
            clips = [new Ostra.Hotfix.HotfixClip1(), new Ostra.Hotfix.HotfixClip2()],
        }));
        world.Step(0.1f);
        Assert.Equal("made entered", lua.Get<string>("told"));
        // The replacements sit on the classes and not on this script, so they are removed with nil
        // before the script state is disposed.
        lua.Run("hotfix(native.Ostra.Hotfix.HotfixClip1, 'AppendLogic', nil) hotfix(native.Ostra.Hotfix.HotfixPlayableBehaviour1, 'OnEnter', nil)",
            "test");
    }

    [Fact]
    public void Scripts_may_also_replace_calls_that_do_nothing()
    {
        using Lua lua = new();
        lua.Types.Add(typeof(BattlePlayer).Assembly);
        lua.Run("""
            told = ""
            function replace(leave, enter)
                hotfix(native.Ostra.Hotfix.HudBehaviour, "OnLeave", leave)
                hotfix(native.Ostra.Hotfix.JumpoutBehaviour, "OnEnter", enter)
            end
            replace(function() told = told .. "faded " end, function() told = told .. "leaps" end)
            """, "test");
        // The first clip ends at 0.1, which calls its OnLeave, and the second begins at 0.3, which
        // calls its OnEnter. Five steps of 0.1 pass both points.
        director.Play(Skill(new Ostra.Hotfix.HudTrack { clips = [new Ostra.Hotfix.HudClip { duration = 0.1 }] },
            new Ostra.Hotfix.JumpoutTrack { clips = [new Ostra.Hotfix.JumpoutClip { start = 0.3, duration = 0.1 }] }));
        for (int i = 0; i < 5; i++) world.Step(0.1f);
        Assert.Equal("faded leaps", lua.Get<string>("told"));
        lua.Run("replace(nil, nil)", "test");
    }

    [Fact]
    public void A_slow_game_plays_slow_sounds_that_take_no_longer_on_the_timeline()
    {
        SoundClip sound = new(OneSecondOfSilence());
        SoundTrack track = new() { clips = [new SoundPart { clip = sound }] };
        Timeline skill = Skill(track);
        BattleTracksBinding binding = new();
        foreach (float scale in (float[])[0.2f, 0, 1])
        {
            Clock.Scale = scale;
            binding.Bind(director, track, new EpisodeAction());
            // Binding copies the clock's scale into the speed of the sound. At 0.2 a second of
            // sound would take five to play, but the length of the skill stays 1.
            Assert.Equal((scale, 1), (track.clips[0].speed, skill.Length));
        }
    }

    static byte[] OneSecondOfSilence()
    {
        const int Rate = 8000;
        using MemoryStream file = new();
        using BinaryWriter writer = new(file);
        WaveFile.WriteHead(writer, 1, Rate, 1, Rate);
        // In unsigned 8-bit samples 128 is the middle and so silence; 8000 of them at 8000 a
        // second last one second.
        writer.Write(Enumerable.Repeat((byte)128, Rate).ToArray());
        return file.ToArray();
    }

    [Fact]
    public void An_effect_flies_from_where_it_was_drawn_to_where_it_is_wanted()
    {
        SceneObject effect = new("effect"), arrow = new("arrow");
        arrow.Transform.SetParent(effect.Transform);
        arrow.Transform.Position = new(0, 1, 0);
        // The effect is off while the component is added and filled, so the points are already set
        // when it becomes active.
        effect.Active = false;
        ParticleConfig config = effect.Add<ParticleConfig>();
        (config.flyingEffect, config.sourcePoint, config.destPoint) = (arrow, new(0, 1, 0), new(0, 3, 0));
        effect.Active = true;

        // Drawn from y = 1 to y = 3 the arrow is 2 long, and the wanted way is 4, so its scale
        // becomes 2. Its tip at local y = 2 then lies 4 from its root, at x = 9.
        config.StretchFlyingEffect(new Vector3(5, 0, 0), new Vector3(9, 0, 0)); // twice as far, to the right
        Assert.Equal(2, arrow.Transform.LocalScale.Y, 4);
        Near(new(5, 0, 0), arrow.Transform.Position);
        Near(new(9, 0, 0), arrow.Transform.TransformPoint(new(0, 2, 0)));

        // Flipped, root and tip change places. The arrow is already stretched here, so the second
        // call must not stretch it further.
        config.flipFlying = true;
        config.StretchFlyingEffect(new Vector3(5, 0, 0), new Vector3(9, 0, 0));
        Near(new(9, 0, 0), arrow.Transform.Position);
        Near(new(5, 0, 0), arrow.Transform.TransformPoint(new(0, 2, 0)));

        static void Near(Vector3 wanted, Vector3 found) => Assert.True((wanted - found).Length() < 0.001f, $"{found} in place of {wanted}");
    }
}
