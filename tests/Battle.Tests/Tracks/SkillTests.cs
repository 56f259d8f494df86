/*
 * Plays the skills of the real content in a battle of twelve heroes and checks what stays in the
 * scene afterwards. Begin builds the battle through the player, Pass advances the world in small
 * frames, and Look turns the visible state into a text, so that two moments can be compared with a
 * plain string equality. The later cases use the same battle for the death pose, the targets of
 * shots and the binding of tracks, or set up a prelude in place of a skill. Begin has to come
 * before Play or Replay, since those run the episodes it queued.
 */
using Ostra.Base;

namespace Battle.Tests;

/// <summary>The skills of the real content, each by two heroes at once who stand against each other.</summary>
public sealed class SkillTests : ContentTests
{
    /// <summary>
    /// Ids start at 1 and the figures repeat after six, so 2 and 8 are both archers: i = 1 and i =
    /// 7 give heroes[1]. Their targets 1, 3 and 7, 9 are likewise two pairs of a knight and a
    /// witch.
    /// </summary>
    const uint ours = 2, theirs = 8;
    readonly List<string> hits = [];

    /// <summary>
    /// xUnit makes a new instance for each case, so both switches are on before any battle here
    /// begins.
    /// </summary>
    public SkillTests() => Config.EnableMoveAttackBehaviour = Config.EnableCrazingBehaviour = true;

    /// <summary>A battle of a single skill. What the heroes do to each other is the same.</summary>
    void Begin(string skill)
    {
        player.ClearBattle();
        player.BattleBegin("art/maps/battle/layout/field_F3B3_F3B3_1.prefab");
        // A fixed seed makes two battles alike, without which their looks could not be compared.
        player.InitializeRandom(1);
        string[] heroes = ["knight", "archer", "witch", "monk", "golem", "fox"];
        for (int i = 0; i < 12; i++) Add((uint)i + 1, i, $"art/characters/{heroes[i % 6]}.prefab");
        player.BeginSkill(ours, skill, 0);
        // BeginSkill leaves its own episode as the current action. The opponent's is made by hand,
        // needs its caster and skill filled in, and hangs on the first one so that both play
        // together.
        EpisodeAction first = (EpisodeAction)player.CurrentAction!, second = player.factory.CreateEpisode<EpisodeAction>(player);
        (second.caster, second.res) = (theirs, skill);
        first.AppendViceEpisode(second);
        for (int hit = 0; hit < 4; hit++)
            foreach (EpisodeAction action in (EpisodeAction[])[first, second])
            {
                // The appends below go to whichever action is current, so it is switched before
                // them; otherwise the targets of both casters would end up in one episode.
                player.CurrentAction = action;
                uint[] struck = action == first ? [7, 9] : [1, 3];
                player.AppendSegmentTarget([.. struck]);
                foreach (uint target in struck) player.AppendAction(target, "battle/skills/suffer", hit);
            }
        player.EndSkill();
        Load();
    }

    void Pass(double seconds)
    {
        // The margin keeps rounding from adding a frame: 0.1 seconds are the five steps at 0,
        // 0.02, 0.04, 0.06 and 0.08, even if the sum then stands a hair below 0.1.
        for (double t = 0; t < seconds - 0.001; t += 0.02) world.Step(0.02);
    }

    /// <summary>All that a skill may leave behind.</summary>
    string Look()
    {
        // Places are rounded to two decimals and angles to one, so tiny remainders of an animation
        // do not count as a difference, while colours, speeds and material values are compared as
        // they are.
        List<string> seen = [$"time {Clock.Scale}", $"camera {At(player.hub!.battleCamera!.Transform)}"];
        seen.Add($"effects {SceneObject.FindAll<ParticleConfig>().Length}, leaping {SceneObject.FindAll<Card>().Length}");
        foreach (Role role in player.roles.Values)
        {
            BattleActorNode node = role.node!;
            seen.Add($"{role.id} {At(node.Transform)} {At(node.Mask!.Transform)} {At(node.Hud!.Transform)} {node.card!.SceneObject.Active}"
                + $" {node.card.animator!.Speed} {node.card.GetAvatarCard() == node.card} "
                + string.Join(' ', node.card.spriteMeshes.Select(SpriteMeshInstanceReflection.GetColor)) + ' '
                + string.Join(' ', node.card.materials.Values.SelectMany(static list => list)
                    .Select(static m => $"{m.GetFloat("_Grayness")} {m.GetFloat("_SliceAmount")}")));
        }
        return string.Join('\n', seen);

        static string At(Transform t) => $"{t.LocalPosition:F2} {t.LocalAngles:F1} {t.LocalScale:F2}";
    }

    public static TheoryData<string> Skills =>
        ["charge", "crack", "cut", "fall", "fireball", "fist", "flurry", "frost", "heal", "leap", "palm", "shot", "slam", "stab", "suffer"];

    /// <summary>
    /// The look before the skill is the measure. The skill is stopped at 0.05, 0.22, 0.39 seconds
    /// and so on up to its length, and after each cut the scene has to give the same text again.
    /// </summary>
    [Theory, MemberData(nameof(Skills))]
    public void A_skill_cut_short_leaves_nothing_behind(string skill)
    {
        Begin("battle/skills/" + skill);
        Pass(0.1);
        string before = Look();
        double length = player.episodes[0].GetDuration();
        bool seen = false;
        for (double time = 0.05; time < length; time += 0.17)
        {
            player.Replay();
            Pass(time);
            // Remembers whether the skill changed anything at all. A skill that showed nothing
            // would pass the comparisons below without proving anything.
            seen |= Look() != before;
            player.Stop();
            // Hits may have killed somebody, and a dead role does not look as it did before, so
            // the dead are revived ahead of the comparison.
            foreach (Role role in player.roles.Values.Where(static role => role.IsDead())) role.NotifyRevive();
            Pass(0.6); // the view may shake that long
            Assert.Equal(before, Look());
        }

        Assert.True(seen);

        player.Replay();
        // Here the skill is cut by a new battle instead of Stop, so clearing the old battle in the
        // middle of play has to tidy up as well.
        Pass(length / 2);
        Begin("battle/skills/" + skill); // another battle, with the same figures
        Pass(0.1);
        Assert.Equal(before, Look());
        Assert.True(errors.Count == 0, string.Join('\n', errors));
    }

    [Fact]
    public void Who_falls_when_a_battle_begins_anew_stands_on_his_feet()
    {
        Begin("battle/skills/fall");
        Animator animator = player.roles[ours].node!.card!.animator!;
        player.Play();
        Pass(1.6);
        Assert.Equal("die", animator.GetState().Name);
        player.roles[ours].Reset();
        Pass(0.1);
        Assert.Equal("idle", animator.GetState().Name);
    }

    [Fact]
    public void Two_who_shoot_at_once_hit_their_own_targets()
    {
        Begin("battle/skills/shot");
        BattlePlayer.InternalEventHandler onHit = player.internalHandlers["OnHit"];
        // Wraps the handler of the game instead of replacing it: the hit is noted with its caster
        // and parameter, and then takes its usual course.
        player.internalHandlers["OnHit"] = (param, e) =>
        {
            hits.Add($"{((EpisodeAction)e).caster} {param}");
            onHit(param, e);
        };
        player.Play();
        Pass(0.7);
        // The targets of both casters together, so four effects have to be found. They are matched
        // by nearness, as the order in which the scene lists them does not matter.
        Vector3[] wanted = [.. ((uint[])[7, 9, 1, 3]).Select(id => player.GetRole(id, true)!.node!.card!.GetShoujiPoint(null))];
        Vector3[] found = [.. SceneObject.FindAll<ParticleConfig>().Select(static effect => effect.destEffect!.Transform.Position)];
        Assert.Equal(wanted.Length, found.Length);
        Assert.All(wanted, place => Assert.Contains(found, at => (at - place).Length() < 0.3f));
        Pass(1);
        Assert.Equal([$"{ours} 0", $"{theirs} 0"], hits);
    }

    [Fact]
    public void Each_use_of_a_skill_forgets_whom_the_last_one_concerned()
    {
        Begin("battle/skills/shot");
        Director director = new SceneObject("director").Add<Director>();
        EpisodeAction action = new() { player = player, role = player.roles[ours] };
        ParticleSpawnTrack spawn = new() { bindingStamp = TrackBindingStamp.Binding_Dest, clips = [new ParticleSpawnClip()] };
        FlashTrack flash = new() { clips = [new FlashClip()] };
        BattleTracksBinding binding = new();

        // The same track objects are bound three times, with two targets, one and none, so
        // whatever a binding leaves from the time before would show up in the next round.
        foreach (uint[] struck in (uint[][])[[7, 9], [9], []])
        {
            action.targets = struck.Length > 0 ? [[.. struck]] : [];
            foreach (TimelineTrack track in (TimelineTrack[])[spawn, flash]) binding.Bind(director, track, action);
            Transform[] places = [.. struck.Select(id => player.roles[id].roleGO!.Transform)];
            // Several targets go into the parents of the track, while a single one becomes the
            // director's binding and leaves the parents empty. With no target both are empty.
            Assert.Equal(places.Length > 1 ? places : [], spawn.parents);
            Assert.Equal(places.Length == 1 ? places[0] : null, director.BindingOf(spawn));
            // The caster flashes along with those struck, but with nobody struck he does not flash
            // either.
            uint[] flashed = struck.Length > 0 ? [.. struck, ours] : [];
            Assert.Equal(flashed.Select(id => player.roles[id].node), ((FlashClip)flash.clips[0]).nodes);
        }
    }

    [Fact]
    public void Both_sides_stand_in_their_places_when_the_opening_is_cut_short()
    {
        Add(1, 0, knight);
        player.SetupPrelude("battle/skills/opening");
        Load();
        ElementGroup bars = player.hub!.hudManager!.Get<ElementGroup>()!;
        foreach (Action cut in (Action[])[player.Stop, player.Replay, player.ClearBattle])
        {
            player.Play();
            Pass(0.3);
            Assert.True(MathF.Abs(Row().LocalPosition.X) > 1 && bars.Alpha == 0);
            Assert.Same(player.Get<SoundSource>(), player.eventDirector!.BindingOf(player.eventDirector.Timeline!.tracks[^1]));
            Transform row = Row();
            cut();
            // Replay starts the opening again after resetting it, so it has to be stopped before
            // the places are read.
            if (cut == player.Replay) player.Stop();
            Assert.Equal((0, 1), (row.LocalPosition.X, bars.Alpha));
        }

        Transform Row() => player.hub!.Transform.Find("Node/downFront")!;
    }

    [Fact]
    public void A_prelude_that_is_no_timeline_keeps_nobody_waiting()
    {
        Add(1, 0, knight);
        // The prefab of a hero can be loaded but is no timeline, which has to end in one logged
        // error.
        player.SetupPrelude(knight);
        Load();
        Assert.Equal([$"{knight} has no timeline for the battle to play"], errors);
    }
}
