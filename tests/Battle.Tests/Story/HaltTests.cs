/*
 * Tests the episodes that stop a battle or run before it goes on: halts ended by a tap or by a
 * function, a dialog, a picture story and a cutscene. Play puts the entries before round 2, so the
 * words "round 2" in the story show that a halt is over. Taps are sent by calling the BattleInput
 * that the constructor hangs on the hub. Whoever listens registers in its clickHandlers, and the
 * tests check that the list is empty again afterwards.
 */
namespace Battle.Tests;

/// <summary>What makes a battle wait for the one who watches it.</summary>
public sealed class HaltTests : IDisposable
{
    readonly ReportStage stage = new();
    readonly BattleInput input;

    public HaltTests() => input = stage.Hub.input = stage.Hub.SceneObject.Add<BattleInput>();
    public void Dispose() => stage.Dispose();

    void Play(params Action<BattlePlayer>[] report)
    {
        foreach (Action<BattlePlayer> add in report) add(stage.Player);
        stage.Player.RoundStart(2, 0);
        stage.Player.Play();
    }

    [Fact]
    public void A_tap_ends_a_halt_and_nobody_takes_the_later_ones()
    {
        stage.Add(1);
        Play(player => player.SetupSuspend(1, null));
        Assert.DoesNotContain("round 2", stage.Tell(0.5));
        // The halt holds one handler while it waits, and none once it is over, so later taps are
        // free for others.
        Assert.Single(input.clickHandlers);
        input.ExcuteOnClick(default);
        Assert.Contains("round 2", stage.Tell(0.2));
        Assert.Empty(input.clickHandlers);
    }

    [Fact]
    public void Scripts_that_hear_of_a_halt_may_take_its_taps()
    {
        stage.Add(1);
        int taken = 0;
        // A handler that returns true keeps the tap for itself. This one does so for the first tap
        // only, so the second goes on to the halt and ends it.
        BattleEvent.BattleSuspendHandler take = _ => input.RegisterOnClickHandler(_ => ++taken == 1);
        BattleEvent.OnBattleSuspend += take;
        Play(player => player.SetupSuspend(1, null));
        // The halt has already begun when Play returns, so the static event can be left again at
        // once.
        BattleEvent.OnBattleSuspend -= take;
        input.ExcuteOnClick(default);
        Assert.DoesNotContain("round 2", stage.Tell(0.2));
        input.ExcuteOnClick(default);
        Assert.Equal(2, taken);
        Assert.Contains("round 2", stage.Tell(0.2));
    }

    [Fact]
    public void A_halt_that_is_cut_short_gives_the_taps_back()
    {
        stage.Add(1);
        Play(player => player.SetupSuspend(1, null));
        stage.Step(0.1);
        // The halt must therefore find its way to the input without the player's hub when it gives
        // its handler back.
        stage.Player.hub = null; // a battle that is cleared loses its field first
        stage.Player.ClearEpisodes(stage.Player.episodes);
        Assert.Empty(input.clickHandlers);
    }

    [Fact]
    public void A_halt_that_nobody_could_end_does_not_begin()
    {
        stage.Add(1);
        Play(player => player.SetupSuspend(5, null), player => player.SetupSuspendNew(1, null, null)); // nobody there, nobody to ask
        Assert.Contains("round 2", stage.Tell(0.2));
    }

    [Fact]
    public void Scripts_end_a_halt_and_are_not_asked_again()
    {
        stage.Add(1);
        int asked = 0;
        // The halt goes on while the function returns true. The first two answers do, the third
        // ends it, and the count stays at 3 for the rest of the second.
        Play(player => player.SetupSuspendNew(1, null, () => ++asked < 3));
        Assert.Contains("round 2", stage.Tell(1));
        Assert.Equal(3, asked);
        // The cleared episode may be used again for the next entry. If it kept the old function,
        // asked would rise above 3.
        stage.Player.ClearEpisodes(stage.Player.episodes);
        stage.Player.SetupSuspendNew(1, null, () => false);
        stage.Player.episodes[0].Play(true);
        Assert.False(stage.Player.episodes[0].IsPlaying());
        Assert.Equal(3, asked); // the function of the battle before
    }

    [Fact]
    public void A_dialog_types_its_texts_hears_taps_and_gives_them_back()
    {
        BattleCutsceneDialog dialog = new SceneObject("dialog").Add<BattleCutsceneDialog>();
        // Each line is an inactive object with its full text; the dialog shows them in turn and
        // types them out.
        Text[] lines = [.. ((string[])["abcdef", "xyz"]).Select(text =>
        {
            SceneObject line = new(text) { Active = false };
            line.Transform.SetParent(dialog.Transform);
            line.Add<Text>().text = text;
            return line.Get<Text>()!;
        })];
        (dialog.textSpeed, dialog.autoNext, dialog.player) = (0.1f, 100, stage.Player);
        dialog.shotList.Add(new() { scripts = lines });
        dialog.Play();
        stage.Step(0.25);
        // At a speed of 0.1 the six letters are not finished after 0.25 seconds. The 100 of
        // autoNext is far longer than this test, so only taps move the dialog on.
        Assert.InRange(lines[0].text.Length, 1, 4);
        // A tap while a line is being typed completes it; the next tap, on a complete line, goes
        // to the following one.
        input.ExcuteOnClick(default);
        stage.Step(0.1);
        Assert.Equal("abcdef", lines[0].text);
        stage.Step(0.3);
        input.ExcuteOnClick(default);
        stage.Step(0.1);
        Assert.Equal((false, true), (lines[0].SceneObject.Active, lines[1].SceneObject.Active));
        // Stopping in the middle of the second line must also remove the tap handler.
        dialog.Stop();
        Assert.Empty(input.clickHandlers);
        Assert.False(dialog.IsPlaying());
    }

    [Fact]
    public void Hasty_viewers_see_the_last_picture_of_a_story_once()
    {
        BattleCutsceneCartoon cartoon = new SceneObject("cartoon").Add<BattleCutsceneCartoon>();
        cartoon.image = cartoon.SceneObject.Add<RawImage>();
        ElementGroup group = cartoon.SceneObject.Add<ElementGroup>();
        // Both languages get the same pictures, so the result does not depend on the one in use.
        Texture[] pictures = [new(1, 1), new(1, 1), new(1, 1)];
        (cartoon.zh_texs, cartoon.en_texs, cartoon.waitTime) = (pictures, pictures, 2);
        cartoon.Play();
        stage.Step(0.1);
        // Two quick calls lead from the first picture to the third, which must then stay for its
        // full time of 2.
        cartoon.ShowNext();
        cartoon.ShowNext();
        stage.Step(1);
        Assert.Equal((pictures[2], true), (cartoon.image.Texture, cartoon.IsPlaying()));
        // 2.45 seconds after the taps the wait is over and at least half of the fading is done.
        stage.Step(1.45);
        float faded = group.Alpha;
        Assert.InRange(faded, 0, 0.5f);
        stage.Step(0.2);
        // The picture must not come back after it has faded: alpha does not rise again, and the
        // story has ended.
        Assert.True(group.Alpha <= faded);
        Assert.False(cartoon.IsPlaying());
    }

    [Fact]
    public void An_episode_that_is_used_again_forgets_its_scene()
    {
        EpisodeCutscene scene = new() { player = stage.Player };
        scene.Load(); // there is nothing to load: that must not keep the battle from beginning
        scene.objectTemplate = new("scene");
        Assert.True(scene.IsLoaded());
        // Without the reset, the episode would count as loaded at its next use and still hold the
        // old scene.
        scene.Clear();
        Assert.Equal((false, null), (scene.IsLoaded(), scene.objectTemplate));
    }
}
