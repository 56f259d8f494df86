/*
 * Covers two kinds of timelines that do not belong to a hero's director. A group lends copies of
 * one director so that several skills run at once, and takes them back when it is swept. A prelude
 * runs on the player's event director and delays the first round until it is over.
 */
namespace Battle.Tests;

/// <summary>Timelines beside those that heroes play on their own directors.</summary>
public sealed class TimelineEpisodeTests : IDisposable
{
    readonly ReportStage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Skills_play_at_once_on_copies_of_one_director()
    {
        SceneObject owner = new("skills");
        owner.Add<Director>();
        EpisodeDirectorGroup group = new(owner);
        EpisodeAction[] actions = [.. Enumerable.Range(0, 3).Select(_ => new EpisodeAction { skill = ReportStage.Skill(0.3) })];
        List<string> lent = [];
        // The callback gets the director that was lent; its object's name shows whether it is the
        // first one, a new copy or one used again.
        void Play(EpisodeAction action) => group.Play(action, SkillType.OnHit, (director, _) => lent.Add(director.SceneObject.Name));

        foreach (EpisodeAction action in actions) Play(action);
        // Stopping the middle skill frees "skills_1", so playing it again takes that copy instead
        // of making a fourth director.
        group.Stop(actions[1]);
        Play(actions[1]);
        Assert.Equal(["skills", "skills_1", "skills_2", "skills_1"], lent);
        group.LateSweep();
        Assert.Equal((false, true), (group.IsSkillDirty(), group.IsExistSkillType(SkillType.OnHit)));
        stage.Step(0.5);
        // The skills last 0.3 and have ended by now. The sweep that finds this leaves the group
        // dirty, and the next sweep makes it clean again.
        group.LateSweep();
        Assert.Equal((true, false), (group.IsSkillDirty(), group.IsPlayingEpisode()));
        group.LateSweep();
        Assert.False(group.IsSkillDirty());

        Assert.Throws<FormatException>(() => group.Play(actions[0], default, static (_, _) => throw new FormatException()));
        group.LateSweep(); // and the director is free again
        group.Clear();
        stage.Step(0.1);
        // Clear removes the copies once the world has stepped, but the numbering goes on: the next
        // copy is "skills_3".
        Assert.Null(SceneObject.Find("skills_1"));
        Play(actions[0]);
        Assert.Equal("skills_3", lent[^1]);
        // An action without a skill is reported in the log and does not throw.
        group.Play(new(), default, null);
        Assert.Equal(["playableAsset is null"], stage.Errors);
    }

    [Fact]
    public void A_prelude_moves_the_field_and_holds_back_the_first_round()
    {
        BattlePlayer player = stage.Player;
        Director director = player.eventDirector = player.SceneObject.Add<Director>();
        Animator animator = stage.Hub.SceneObject.Add<Animator>();
        TimelineTrack[] tracks = [new AnimationTrack(), new ParticleSpawnTrack(), new SoundTrack()];
        stage.Add(1);
        player.SetupPrelude(null);
        // The episode is set up without a timeline, so one is put in by hand before playing.
        EpisodeLudus prelude = (EpisodeLudus)player.CurrentAction!;
        prelude.timeline = new() { duration = 0.4, tracks = [.. tracks] };
        player.AppendHud(1, -5, 0, 0, 0, 1, 5);
        player.RoundStart(1, 0);
        player.Play();
        Assert.StartsWith("BattleBegin; 1 hp -5", stage.Tell(0.2));
        // Each track type finds its own target: the animator on the hub's object, the player's
        // transform, and nothing for sound.
        Assert.Equal([animator, player.Transform, null], tracks.Select(director.BindingOf));
        // At 0.2 the prelude of 0.4 was still running; only after it does the round begin.
        Assert.Equal("round 1; end; BattleEnd", stage.Tell(0.5));
        // 0.7 seconds were stepped, but the battle's clock stands at 0.5 at most, as it does not
        // run on after the end.
        Assert.InRange(player.realTimeOfBattle, 0.35, 0.5);
        player.ClearBattle();
        Assert.Null(director.Timeline);
    }
}
