/*
 * Checks what can be worked out without watching a battle: the table of start and end times for
 * the report's entries, the length of a skill, and random numbers that repeat in a replay. The
 * first test fills a report and loads it without playing. The second changes the tracks of one
 * action step by step, and the third compares generators that start from the same state.
 */
namespace Battle.Tests;

/// <summary>When the report's entries will be shown, before anything is.</summary>
public sealed class TimesTests : IDisposable
{
    readonly ReportStage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Scripts_find_the_time_of_an_entry_and_the_entry_of_a_time()
    {
        BattlePlayer player = stage.Player;
        player.prelude.Add(new EpisodeAction { player = player, skill = ReportStage.Skill(0.125) });
        player.BattleBegin(4);
        player.layoutLoader.path = null;
        stage.Begin(1, ReportStage.Skill(2)).reportIndex = 1;
        player.RoundStart(1, 2);
        player.RoundEnd(3);
        player.RoundStart(2, 4);
        player.AppendHud(1, 1, 0, 0, 0, 1, 0);
        // The wish for the table must be set before Load, which together with the steps after it
        // fills the table.
        player.SetNeedSaveTimeDataDic(true);
        stage.Add(1);
        player.Load();
        stage.Step(0.5);

        // The prelude of 0.125 and the skill of 2 give an end of 2.125. Starts are kept with two
        // decimals, hence 0.12 and 2.12, and ends are not. The key 4 is the battle's, the 4 in the
        // second entry a report index.
        Assert.Equal([(1, 0.12, 2.125), (4, 2.12, 2.325)],
            player.reportTimeDataDic[4].Select(t => (t.reportIndex, t.startTime, Math.Round(t.endTime, 6))));
        Assert.Equal(2.325, player.GetBattlePredictTime(4), 6);
        // Index 3 has no entry of its own and gives 0, while 9, beyond the last entry, gives the
        // start of the last.
        Assert.Equal([0.12, 0, 2.12, 2.12, 0], new[] { 1, 3, 4, 9, 0 }.Select(index => player.GetTimeByTargetReportIndex(4, index)));
        // Before the first start (0.1) and after the last end (2.33) there is no entry, so both
        // give 0.
        Assert.Equal([0, 1, 4, 0], new[] { 0.1, 2.1, 2.2, 2.33 }.Select(time => player.GetReportIndexByTime(4, time)));
        Assert.Equal((0, 0), (player.GetBattlePredictTime(5), player.GetTimeByTargetReportIndex(5, 1)));
        player.ClearMultipleBattleDatas();
        Assert.Equal(0, player.GetBattlePredictTime(4));
    }

    [Fact]
    public void A_skill_lasts_until_the_next_one_may_begin_and_tracks_of_hits_that_never_come_are_silent()
    {
        TimelineTrack[] tracks =
        [
            new EventTrack(), new EventTrack { segment = 1 }, new AudioExTrack { segment = 2 }, new Ostra.Hotfix.FlashTrack { segment = 2 },
        ];
        EpisodeAction action = stage.Begin(1, new() { duration = 3, tracks = [.. tracks] });
        Assert.Equal(3, action.GetDuration());
        tracks[0].clips.Add(new EventClip { start = 2.5, template = new() { eventName = "OnNext" } });
        Assert.Equal(2.5, action.GetDuration());
        // Both types of event clip count, and the earliest "OnNext" wins: 1.8 before 2.5 before
        // the full 3.
        tracks[0].clips.Add(new Ostra.Hotfix.EventClip { start = 1.8, template = new() { eventName = "OnNext" } });
        Assert.Equal(1.8, action.GetDuration());
        // This adds a hit for segment 1. Segment 2 has none, so binding mutes just the last two
        // tracks.
        stage.Player.AppendHud(7, -1, 0, 0, 1, 1, 1);
        action.GetDuration();
        Assert.Equal("0000", Muted()); // who asks changes nothing
        Ostra.Battle.BattleTracksBinding binding = new();
        Director director = stage.Player.SceneObject.Add<Director>();
        foreach (TimelineTrack track in tracks) binding.Bind(director, track, action);
        Assert.Equal("0011", Muted());

        string Muted() => string.Concat(tracks.Select(static track => track.muted ? 1 : 0));
    }

    [Fact]
    public void A_replay_draws_what_the_first_playing_drew()
    {
        BattleRandom random = new(7), twin = new(7);
        Assert.Equal(Draw(random), Draw(twin));
        random.SavePlayState();
        int[] first = Draw(random);
        random.LoadPlayState();
        Assert.Equal(first, Draw(random));
        // With the bounds reversed the first is still included and the second is not: 6 to 10.
        Assert.InRange(random.Range(10, 5), 6, 10);
        random.LoadPlayState();
        // If this had drawn a number, the five that follow would be shifted against the first
        // five.
        Assert.Equal(3, random.Range(3, 3)); // takes none
        Assert.Equal(first, Draw(random));

        static int[] Draw(BattleRandom random) => [.. Enumerable.Range(0, 5).Select(_ => random.Range(0, 1000))];
    }
}
