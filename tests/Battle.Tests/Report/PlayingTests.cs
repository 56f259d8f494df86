using System.Linq.Expressions;
using System.Reflection;

namespace Battle.Tests;

/// <summary>A battle from its first frame to its last, and all ways out of it.</summary>
public sealed class PlayingTests : IDisposable
{
    readonly ReportStage stage = new();
    BattlePlayer Player => stage.Player;

    public void Dispose() => stage.Dispose();

    /// <summary>Two rounds: 1 strikes 7 twice, 7 strikes back and dies of the last blow.</summary>
    void Describe()
    {
        foreach (uint id in (uint[])[1, 7]) stage.Add(id, (int)id - 1);
        Player.InitializeRandom(5);
        Player.RoundStart(1, 0);
        Player.AppendHud(1, 0, 20, 0, 0, 1, 0);
        stage.Begin(1, ReportStage.Skill(1, "0.2 OnHit 0", "0.6 OnHit 1"));
        Player.AppendHud(7, -30, 0, 0, 0, 1, 30);
        Player.AppendHud(7, -40, 0, 5, 1, 1, 40);
        Player.EndSkill();
        Player.AppendHud(7, -1, 0, 0, 0, 1, 1); // follows from nothing
        stage.Begin(7, ReportStage.Skill(0.5, "0.2 OnHit 0"));
        Player.AppendHud(1, -10, 0, 0, 0, 7, 10);
        Player.RoundEnd(3);
        Player.RoundStart(2, 4);
        stage.Begin(1, ReportStage.Skill(1, "0.5 OnHit 0"));
        Player.AppendHud(7, -100, 0, 0, 0, 1, 100);
        Player.AppendAction(7, null, 0)!.skill = ReportStage.Skill(0.3, "0.1 OnDie");
        Player.Load();
        stage.Step(0.5);
    }

    const string Battle = "BattleBegin; round 1; 1 mp 20; 1 acts; 7 hp -30; 7 hp -40; 7 sp 5; 7 acts; 1 hp -10; round 2; 1 acts; " +
        "7 hp -100; 7 acts; 7 dies; end; BattleEnd";

    [Fact]
    public void A_skill_that_tells_an_unknown_event_is_named()
    {
        stage.Add(1);
        stage.Begin(1, ReportStage.Skill(0.5, "0.2 OnHti 0")).res = "slash";
        Player.Play();
        stage.Tell(1);
        Assert.Equal(["the skill slash tells 'OnHti', which no battle knows; did you mean 'OnHit'?"], stage.Warnings);
    }

    [Fact]
    public void The_same_report_is_the_same_show_in_one_go_replayed_and_begun_anew_in_its_midst()
    {
        Describe();
        stage.Tell();
        Player.Play();
        Assert.Equal(Battle, stage.Tell(5));
        Assert.Null(Player.GetPlayingEpisode());
        Player.Replay();
        Assert.Equal("reset; " + Battle, stage.Tell(5));
        Player.Replay();
        Assert.Equal("reset; BattleBegin; round 1; 1 mp 20; 1 acts; 7 hp -30", stage.Tell(0.55));
        Player.Replay(); // the second blow doesn't strike any more
        Assert.Equal("reset; " + Battle, stage.Tell(5));
        Assert.Empty(stage.Errors);
    }

    /// <summary>Each of them comes before the listeners who write the story down.</summary>
    [Fact]
    public void Listeners_who_fail_stop_neither_the_others_nor_the_battle()
    {
        FieldInfo[] slots = typeof(BattleEvent).GetFields(BindingFlags.Public | BindingFlags.Static);
        Delegate?[] heard = [.. slots.Select(static slot => (Delegate?)slot.GetValue(null))];
        foreach (FieldInfo slot in slots) slot.SetValue(null, Delegate.Combine(Failing(slot.FieldType), (Delegate?)slot.GetValue(null)));
        try
        {
            Describe();
            Player.SetupContainer(static () => throw new InvalidOperationException());
            stage.Tell();
            Player.Play();
            Assert.Equal(Battle, stage.Tell(5));
            Assert.NotEmpty(stage.Errors);
            Assert.All(stage.Errors, static error => Assert.Contains(nameof(InvalidOperationException), error));
        }
        finally
        {
            for (int i = 0; i < slots.Length; i++) slots[i].SetValue(null, heard[i]);
        }

        static Delegate Failing(Type type)
        {
            MethodInfo call = type.GetMethod("Invoke")!;
            Expression fails = Expression.Throw(Expression.New(typeof(InvalidOperationException)), call.ReturnType);
            return Expression.Lambda(type, fails, call.GetParameters().Select(static p => Expression.Parameter(p.ParameterType))).Compile();
        }
    }

    [Fact]
    public void Whoever_skips_sees_what_the_skill_still_had_to_tell_and_whoever_clears_does_not()
    {
        Describe();
        Player.Stop(); // it hasn't played yet
        Player.Play();
        stage.Step(0.55);
        stage.Tell();
        Player.Stop();
        Assert.Equal("7 hp -40; 7 sp 5; end; BattleSkip", stage.Tell(1));

        Player.Play();
        stage.Step(0.55);
        stage.Tell();
        Player.ClearBattle();
        Assert.Equal("clear", stage.Tell(1));
        Assert.Equal((0, 0, 0), (Player.episodes.Count, Player.roles.Count, Player.loadingTask.Count));
        Assert.Empty(stage.Errors);
    }

    [Theory]
    [InlineData("Stop", "round 1; end; BattleSkip")]
    [InlineData("SkipToPostlude", "round 1; end; end; BattleEnd")]
    [InlineData("ClearBattle", "round 1; clear")]
    [InlineData("Close", "round 1; end")]
    [InlineData("Stop", "round 1; end; BattleSkip", true)]
    [InlineData("SkipToPostlude", "round 1; end; end; BattleEnd", true)]
    public void A_listener_may_end_the_battle_at_once(string way, string expected, bool firstPlaying = false)
    {
        stage.Add(1);
        for (int i = 1; i <= 3; i++) Player.RoundStart(i, i); // all of them in one frame
        BattleEvent.RoundEventHandler leave = _ => typeof(BattlePlayer).GetMethod(way)!.Invoke(Player, null);
        if (!firstPlaying) Player.Play();
        Assert.Equal(firstPlaying ? "" : "BattleBegin; round 1; round 2; round 3; end; BattleEnd", stage.Tell());
        BattleEvent.OnRoundBegin += leave;
        try
        {
            Player.Play();
            Assert.Equal("BattleBegin; " + expected, stage.Tell(1));
        }
        finally { BattleEvent.OnRoundBegin -= leave; }
        Assert.Empty(stage.Errors);
    }

    /// <summary>Three things are told at once, and whoever hears the first one acts.</summary>
    [Theory]
    [InlineData("ClearBattle", "1")]
    [InlineData("Replay", "1 1 2 3")]
    [InlineData("Stop", "1 2 3")]
    public void A_listener_in_the_midst_of_an_episode_ends_the_rest_of_it(string way, string expected)
    {
        Action[] beginnings =
        [
            () => Player.SetupContainer(null), () => Player.SetupPrelude(null), () => Player.RoundStart(1, 0),
            () => stage.Begin(1, ReportStage.Skill(1, "0.1 OnHit 0")),
        ];
        List<string> heard = [];
        BattleEvent.BattleLuaCallBack listen = told =>
        {
            heard.Add(told.Split('#')[^1]);
            if (heard.Count == 1) typeof(BattlePlayer).GetMethod(way)!.Invoke(Player, null);
        };
        BattleEvent.OnBattleLuaCallBack += listen;
        foreach (Action begin in beginnings)
        {
            stage.Add(1);
            begin();
            for (int buff = 1; buff <= 3; buff++) Player.AppendRemoveBuff(1, buff, 0);
            heard.Clear();
            Player.Play();
            stage.Step(2);
            Assert.Equal(expected, string.Join(' ', heard));
            Player.ClearBattle();
        }
        BattleEvent.OnBattleLuaCallBack -= listen;
        Assert.Empty(stage.Errors);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_skips_ends_what_plays_before_and_after_the_battle(bool after)
    {
        stage.Add(1);
        (after ? Player.postlude : Player.prelude).Add(new EpisodeAction { player = Player, caster = 1, skill = ReportStage.Skill(3) });
        Player.Play();
        stage.Step(0.5);
        Assert.True(Player.roles[1].IsPlayingSkill());
        Player.Stop();
        Assert.False(Player.roles[1].IsPlayingSkill());
        Assert.Equal("BattleBegin; 1 acts; end; BattleSkip", stage.Tell(4));
    }

    [Fact]
    public void A_skill_of_another_caster_begins_early_when_the_timeline_allows_it()
    {
        foreach (uint id in (uint[])[1, 2]) stage.Add(id);
        stage.Begin(1, ReportStage.Skill(2, "0.5 OnNext", "1.5 OnHit 0"));
        Player.AppendHud(2, -1, 0, 0, 0, 1, 1);
        stage.Begin(2, ReportStage.Skill(0.5, "0.3 OnNext"));
        stage.Begin(2, ReportStage.Skill(0.5, "0.3 OnNext"));
        Player.Play();
        Assert.Equal("BattleBegin; 1 acts; 2 acts", stage.Tell(0.95)); // his own skill isn't cut short
        Assert.Equal("2 acts; 2 hp -1; end; BattleEnd", stage.Tell(2)); // the battle ends with the longest
        Player.EnableInterruptSkillBySelf = true;
        Player.Play();
        Assert.Equal("BattleBegin; 1 acts; 2 acts; 2 acts", stage.Tell(0.95));
    }

    [Fact]
    public void Those_who_are_busy_show_no_reaction_unless_they_die_of_it()
    {
        foreach (uint id in (uint[])[1, 7, 8, 9]) stage.Add(id);
        stage.Begin(1, ReportStage.Skill(1, "0.2 OnHit 0", "0.5 OnHit 1", "0.7 OnHit 4"));
        foreach (uint id in (uint[])[7, 8, 9]) Player.AppendAction(id, null, 0)!.skill = ReportStage.Skill(5);
        ((EpisodeAction)Player.CurrentAction!).onHitAction[0].OfType<EpisodeAction>().Last().SetSkillProperty("die", 1);
        Player.AppendAction(7, null, 1)!.skill = ReportStage.Skill(5); // who reacts already reacts again
        foreach (uint id in (uint[])[8, 9]) Player.roles[id].director!.Play(ReportStage.Skill(1)); // busy with their own
        Player.Play();
        Assert.Equal("BattleBegin; 1 acts; 7 acts; 9 acts; 7 acts", stage.Tell(1));
        Assert.Empty(stage.Errors);
    }

    [Fact]
    public void The_lower_side_stays_for_the_next_enemies()
    {
        Describe();
        Player.ClearBattleRightPals();
        Assert.Equal([1u], Player.roles.Keys);
        Assert.Equal([Player.roles[1]], Player.loadingTask);
        Assert.Empty(Player.episodes);
    }
}
