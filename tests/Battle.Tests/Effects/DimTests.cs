/*
 * Checks that a skill darkens the field behind the heroes it lights, and that layers, alpha and
 * animator speed come back however the skill or the battle ends. The constructor puts two heroes
 * on a report stage with named sorting layers, an object pool and a plane that darkens. Tests
 * either script a skill with Light, start the player, step the world and compare the text from
 * Look, or drive the dim renderer and hand-built episodes directly. Config.EnableDimEffect,
 * Clock.Scale and the pool are static, so Dispose has to put them back for the next test.
 */
using ContentBuilder;
using Ostra.Base;

namespace Battle.Tests;

/// <summary>A field that darkens behind some heroes, each with a figure, bars and an effect that lasts.</summary>
public sealed class DimTests : IDisposable
{
    readonly ReportStage stage = new();
    readonly SpriteRenderer plane;

    /// <summary>
    /// Everything that dimming relies on stands before a test plays: the layer names, the pool, and
    /// a sprite with its config on the dim renderer's own object. Role and node must point at one
    /// another, and the card hangs under the node, because Look reaches figure, bar and effect
    /// through role.node.
    /// </summary>
    public DimTests()
    {
        Config.EnableDimEffect = true;
        Effects.Layers(stage.World);
        GameObjectPool.Initialize();
        plane = stage.Player.dimPlaneRenderer!.SceneObject.Add<SpriteRenderer>();
        plane.SceneObject.Add<DimPlaneConfig>();
        stage.Hub.fxManager = stage.Hub.SceneObject.Add<BattleFxManager>();
        foreach (uint id in (uint[])[1, 2])
        {
            BattleActorNode node = stage.Add(id).node!;
            node.role = stage.Player.roles[id];
            node.card = Effects.Hero(node);
        }
    }

    /// <summary>
    /// The battle is cleared while stage and pool still exist. The two static settings come last,
    /// as a test may leave the clock at another scale.
    /// </summary>
    public void Dispose()
    {
        stage.Player.ClearBattle();
        stage.Dispose();
        GameObjectPool.Destroy();
        Config.EnableDimEffect = false;
        Clock.Scale = 1;
    }

    /// <summary>The plane's alpha, then on which layers the two heroes, their bars and the effect of the first one are.</summary>
    string Look()
    {
        // A missing canvas or effect is written as "-", so the text keeps three words for a hero.
        // In "0.75 HeroLayer1 HudLayer1 HeroLayer1 Default - -" the first hero is lifted with bar
        // and ice, and the second has neither a bar canvas nor ice.
        IEnumerable<string> layers = stage.Player.roles.Values.Select(static role => role.node!)
            .SelectMany(static node => (string?[])[node.card!.sprites[0].SortingLayer, node.Hud!.Get<Canvas>()?.SortingLayer,
                node.Transform.Find("ice(Clone)") is { Alive: true } ice ? ice.Get<Renderer>()!.SortingLayer : null])
            .Select(static layer => layer ?? "-");
        // A plane that is disabled or inactive counts as 0, whatever alpha its colour still holds.
        bool seen = plane.Enabled && plane.SceneObject.ActiveInHierarchy;
        return $"{(seen ? plane.Color.A : 0):0.##} {string.Join(' ', layers)}";
    }

    /// <summary>Plays a skill of the first hero that lights some.</summary>
    EpisodeAction Light(params uint[] ids)
    {
        // The light is appended between Begin and EndSkill, so that it belongs to this skill of
        // hero 1. Nothing plays until the caller starts the player, which leaves room to add
        // further skills first.
        EpisodeAction skill = stage.Begin(1, ReportStage.Skill(1));
        stage.Player.AppendDimEffect(1, ids, EpisodeDim.Operation.Light, 0);
        stage.Player.EndSkill();
        return skill;
    }

    [Fact]
    public void Whoever_is_lit_stands_above_the_dark_until_the_skill_ends()
    {
        stage.Hub.fxManager!.AddBuffFx(stage.Player.roles[1].node!, 1, 1, Effects.Ice());
        Light(1);
        stage.Begin(2, ReportStage.Skill(3)); // the battle goes on
        stage.Player.Play();
        stage.Step(0.1);
        // Going to 0.75 in twelve equal steps adds 0.0625 a frame; two of them give 0.125, which
        // is written as 0.13. The layers have already changed completely while the plane has
        // barely begun.
        Assert.StartsWith("0.13 HeroLayer1 HudLayer1 HeroLayer1 Default -", Look());
        stage.Step(0.8);
        Assert.Equal("0.75 HeroLayer1 HudLayer1 HeroLayer1 Default - -", Look());
        stage.Step(0.35); // the skill is over, and it still clears up
        Assert.DoesNotContain("0.75", Look());
        Assert.EndsWith("HeroLayer1 HudLayer1 HeroLayer1 Default - -", Look());
        stage.Step(1);
        Assert.Equal("0 Default Hud Default Default - -", Look());
    }

    public static TheoryData<string, int> WaysOut()
    {
        // Five ways times six moments make 30 cases. With steps of 0.05 the moments lie between
        // 0.05 and 1.2 seconds.
        TheoryData<string, int> all = [];
        foreach (string way in (string[])["stop", "skip", "replay", "clear", "switched off"])
            foreach (int frames in (int[])[1, 2, 5, 15, 21, 24]) all.Add(way, frames); // fades in, is dark, fades out
        return all;
    }

    [Theory, MemberData(nameof(WaysOut))]
    public void Nobody_stays_lifted_or_frozen_however_a_battle_is_left(string way, int frames)
    {
        BattleActorNode node = stage.Player.roles[1].node!;
        Animator animator = node.card!.animator!;
        SceneObject template = Effects.Ice();
        stage.Hub.fxManager!.AddBuffFx(node, 1, 1, template);
        Light(1, 2);
        stage.Player.Play();
        for (int i = 0; i < frames; i++) stage.World.Step(0.05);
        switch (way)
        {
            case "stop": stage.Player.Stop(); break;
            case "skip": stage.Player.SkipToPostlude(); break;
            case "replay": stage.Player.Replay(); break;
            default:
                if (way == "switched off") Config.EnableDimEffect = false;
                // Cards and bars are gathered before ClearBattle, so the checks below look at the
                // very objects that were lifted and need nothing from the roles afterwards.
                Card[] cards = [.. stage.Player.roles.Values.Select(static role => role.node!.card!)];
                BattleHud[] bars = [.. stage.Player.roles.Values.Select(static role => role.node!.Hud!)];
                stage.Player.ClearBattle();
                Assert.False(plane.SceneObject.Active);
                Assert.All(cards, static card => Assert.Equal("Default", card.sprites[0].SortingLayer));
                Assert.All(bars, static hud => Assert.NotEqual("HudLayer1", hud.Get<Canvas>()?.SortingLayer));
                Assert.Equal(1, animator.Speed);
                return;
        }
        stage.Step(3);
        // The third word is left open, since the ice may be gone or still lie on its hero,
        // depending on the way out. The next check then rules out that it is still lifted.
        Assert.Matches("^0 Default Hud [^ ]+ Default Hud -$", Look());
        Assert.DoesNotContain("HeroLayer1", Look());
        // Clearing the hub has to end the freezing effect as well; a speed other than 1 here would
        // mean that the hero's animator is still held.
        stage.Hub.Clear();
        Assert.Equal(1, animator.Speed);
    }

    [Fact]
    public void A_fade_takes_twelve_frames_of_the_game_and_turns_round_where_it_stands()
    {
        DimPlaneRenderer dim = stage.Player.dimPlaneRenderer!;
        dim.SetBattlePlayer(stage.Player);
        int ended = 0;
        foreach ((float scale, int frames) in ((float, int)[])[(1, 12), (2, 6)])
            foreach (bool dark in (bool[])[true, false])
            {
                // The length is counted in frames and divided by the scale: 12 frames at 1, 6 at
                // 2. Steps of 0.01 show that seconds don't matter. One frame before the end it
                // must still be fading, so the count is exact, and the callback comes once for
                // each of the four fades.
                Clock.Scale = scale;
                dim.SetDimPlaneActive(dark, false, () => ended++);
                for (int i = 0; i < frames - 1; i++) stage.World.Step(0.01);
                Assert.True(dim.IsFading());
                stage.World.Step(0.01);
                Assert.False(dim.IsFading());
                Assert.Equal(dark ? 0.75f : 0, plane.Color.A);
            }
        Assert.Equal(4, ended);

        dim.SetDimPlaneActive(true, false, null);
        // The clock still runs at scale 2 from the loop, so three frames are half of the six that
        // a fade takes.
        for (int i = 0; i < 3; i++) stage.World.Step(0.01);
        float half = plane.Color.A;
        Assert.InRange(half, 0.01f, 0.74f);
        dim.SetDimPlaneActive(false, false, null);
        stage.World.Step(0.01);
        // Turning round must go on from the alpha reached. A fade that began again from full
        // darkness would be above half after one frame.
        Assert.InRange(plane.Color.A, 0, half);
        // With the clock at 0 the fade stands still however many frames pass. Passing true as the
        // second argument then sets the final alpha within the call, without a frame.
        Clock.Scale = 0;
        stage.Step(2);
        Assert.True(dim.IsFading());
        dim.SetDimPlaneActive(true, true, null);
        Assert.Equal((false, 0.75f), (dim.IsFading(), plane.Color.A));
    }

    [Fact]
    public void An_effect_that_shows_once_rises_with_its_hero_and_holds_up_no_skill()
    {
        // The particles live for 9 seconds but are emitted for only 0.1, so an end after 0.15
        // shows that the duration decides and not the life.
        EpisodeBuffFx flash = new()
        {
            player = stage.Player, id = 1, dimRenderer = stage.Player.dimPlaneRenderer, state = LoadingState.Loaded,
            objectTemplate = Markup.Make<SceneObject>("""<object name="flash"><Particles duration="0.1" life="9"/></object>"""),
        };
        EpisodeAction skill = Light(1);
        stage.Begin(2, ReportStage.Skill(3));
        stage.Player.Play();
        stage.Step(0.8);
        for (int i = 0; i < 2; i++)
        {
            flash.Play(false);
            Particles shown = flash.particle!;
            Assert.Equal((true, "HeroLayer1"), (flash.IsPlaying(), shown.SortingLayer));
            (flash.parent, bool waits) = (skill, flash.ShouldWait());
            // The right side of the assignment above is evaluated first, so waits was read while
            // parent was still null. The second call sees the skill as parent. An effect on its
            // own is waited for, one inside a skill is not.
            Assert.Equal((true, false), (waits, flash.ShouldWait()));
            flash.parent = null;
            if (i == 0) stage.Step(0.15);
            else flash.Clear();
            // The first round ends by itself, the second by Clear. The particles are checked
            // through shown because the episode has let go of them by then.
            Assert.Equal((false, true, "Default"), (flash.IsPlaying(), flash.particle == null, shown.SortingLayer));
        }
    }

    [Fact]
    public void An_effect_that_is_shown_anew_while_its_hero_is_lit_finds_back_to_its_own_layer()
    {
        Light(1);
        stage.Player.Play();
        stage.Step(0.8);
        DimPlaneRenderer dim = stage.Player.dimPlaneRenderer!;
        SceneObject flash = EngineObject.Copy(Markup.Make<SceneObject>("""<object name="flash"><Particles/></object>"""));
        for (int time = 0; time < 2; time++) // a skill that pauses and goes on
        {
            // On the second round the object already lies on HeroLayer1. Were that noted as its
            // own layer, the single removal below would leave it lifted instead of on Default.
            dim.AddDimObject(new() { roleId = 1, rootObj = flash, dimSortingLayerName = "HeroLayer1", dimPlaneRenderer = dim });
            Assert.Equal("HeroLayer1", flash.Get<Particles>()!.SortingLayer);
        }
        dim.RemoveDimObject(flash);
        Assert.Equal("Default", flash.Get<Particles>()!.SortingLayer);
    }

    [Theory]
    [InlineData("""<object name="stars"><Particles duration="0.2" life="0.1"/></object>""", true)]
    [InlineData("""<object name="stars"><object><Particles duration="0.1" life="0.1"/></object><object><Particles duration="0.2" life="0.1"/></object></object>""", true)]
    [InlineData("""<object name="stars"/>""", false)]
    public void Stars_of_a_streak_shine_as_long_as_any_of_them_and_go_back(string drawn, bool shines)
    {
        // The longest star lasts 0.2 + 0.1 = 0.3 seconds, so it shines at 0.1 and is gone at 0.5.
        // An object without particles has nothing to wait for and must not be shown at all.
        EpisodeWinningStreak streak = new()
        {
            player = stage.Player, caster = 1, state = LoadingState.Loaded, objectTemplate = Markup.Make<SceneObject>(drawn),
        };
        streak.Play(false);
        stage.Step(0.1);
        Assert.Equal(shines, SceneObject.Find("stars(Clone)") is { Alive: true, ActiveInHierarchy: true });
        stage.Step(0.4);
        Assert.False(SceneObject.Find("stars(Clone)") is { Alive: true, ActiveInHierarchy: true });
    }

    [Fact]
    public void The_field_stays_dark_while_anybody_is_lit()
    {
        Light(1, 2);
        stage.Player.Play();
        stage.Step(0.8);
        EpisodeDim back = new()
        {
            player = stage.Player, dimRenderer = stage.Player.dimPlaneRenderer, targetIdList = [1], operation = EpisodeDim.Operation.Dim,
        };
        back.Play(false);
        stage.World.Step(0.05);
        // Only hero 1 steps back. Hero 2 is still lit, so the plane keeps its full 0.75 instead of
        // starting to fade.
        Assert.Equal("0.75 Default Hud - HeroLayer1 HudLayer1 -", Look());

        // The ice arrives while its hero is down, so lighting him again has to find it and lift it
        // too. No frame passes before the check: the layers change within Play.
        stage.Hub.fxManager!.AddBuffFx(stage.Player.roles[1].node!, 1, 1, Effects.Ice());
        back.operation = EpisodeDim.Operation.Light;
        back.Play(false);
        Assert.Equal("0.75 HeroLayer1 HudLayer1 HeroLayer1 HeroLayer1 HudLayer1 -", Look());
    }
}
