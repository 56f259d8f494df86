/*
 * Plays the rope puzzle by taps on a RopeTable and checks when a level is won or lost, how
 * colours, keys and bombs bear on a rope, what closing leaves behind and what the level editor
 * saves. Tests write level texts with Crossed or table.Write, open them with Open or Play, move
 * plugs with Move, let time pass with Run and read the host's messages from table.Said. The
 * managers are reached through static instances, so a level has to be open before they are used.
 */
using ryx;
using SnarvelMiniGame;

namespace MiniGames.Tests;

public sealed class PuzzleTests : IDisposable
{
    readonly RopeTable table = new();
    public void Dispose() => table.Dispose();

    static SnarvelGame Referee => RopeTable.Referee;

    /// <summary>Two ropes of which one has to pass before the other to be clear; a third place is free.</summary>
    void Crossed(int steps, int bomb = -1, RopeLock? first = null, RopeLock? second = null, params int[] places) =>
        table.Write(1, steps, [(1, 2, bomb, first), (2, 1, -1, second)], places.Length > 0 ? places : [0, 0, 0]);

    [Fact]
    public void Whoever_untangles_all_ropes_wins_when_the_last_one_is_gone()
    {
        Crossed(3);
        table.Play(1);
        table.Run(2);
        // Two seconds without a move free no rope and cost no step.
        Assert.Equal((0, 3), (Referee._totalFree, Referee.numberOfSteps));

        RopeTable.Rope(0).ropePlugger.OnClicked(); // up and down again is no move
        // The plug needs this time to rise before its state reads unplugged.
        table.Run(0.3f);
        Assert.Equal(RopeState.unplugged, RopeTable.Rope(0).curRodState);
        RopeTable.Rope(1).ropePlugger.OnClicked(); // one plug at a time
        RopeTable.Place(1).OnClicked();            // taken
        Assert.Equal((RopeState.plugged, RopeTable.Rope(0).ropePlugger), (RopeTable.Rope(1).curRodState, Referee._activeRopePlugger));
        // Place 2 is where rope 0 came from, so its plug goes home and the steps stay at 3.
        RopeTable.Place(2).OnClicked();
        table.Run(0.3f);
        Assert.Equal((3, null), (Referee.numberOfSteps, Referee._activeRopePlugger));

        // Rope 0 goes from place 2 to the free place 0, which uncrosses the two and costs one
        // step, 3 to 2.
        table.Move(0, 0);
        Assert.Equal(2, Referee.numberOfSteps);
        // Long enough for both ropes to come free one after the other and to be removed.
        table.Run(6);
        Assert.Empty(RopeManager.instance!.ropes);
        Assert.Equal(("Finish 0 True 100", GAME_STATE.PLAYING), (table.Said, RopeTable.Game.State()));
    }

    [Fact]
    public void The_card_before_a_level_tells_the_rules_of_what_it_holds()
    {
        // The first value marks a locked rope; with false, the list names the ropes whose locks
        // this one's key opens. Here rope 0 carries the key for rope 1.
        RopeLock key = new(false, [1]);
        table.Write(1, 3, [(1, 0, -1, null), (2, 1, -1, null)], 0, 0, 0);
        table.Write(2, 3, [(1, 0, -1, null), (2, 1, -1, null)], 0, 0, 2);
        // A bomb count of -1 means no bomb and place colour 0 no colour, so level 3 shows the
        // lines for bomb and key only; level 4 adds one coloured place and with it the line on
        // colours.
        table.Write(3, 3, [(1, 0, 2, key), (2, 1, -1, new(true, null))], 0, 0, 0);
        table.Write(4, 3, [(1, 0, 2, key), (2, 1, -1, new(true, null))], 0, 1, 0);
        // Level 1 comes again after level 4 to show that lines switched on for one level are
        // switched off for the next.
        string[] said = [.. ((int[])[1, 2, 3, 4, 1]).Select(level =>
        {
            table.Open(level);
            table.Run(0.1f);
            Transform root = RopeTable.Game.gameObj!.Transform;
            return string.Join(' ', ((string[])["plain", "colours", "bomb", "key"]).Where(line => root.Find(line)!.SceneObject.Active));
        })];
        Assert.Equal(["plain", "colours", "bomb key", "colours bomb key", "plain"], said);
    }

    [Fact]
    public void Another_level_begins_with_nothing_of_the_last_one()
    {
        Crossed(3);
        for (int i = 0; i < 2; i++) // the host opens anew without closing
        {
            table.Play(1);
            // Both rounds must start from zero, though the first one ended with ropes freed and a
            // step used.
            Assert.Equal((0, 0, 3), (Referee._totalFree, Referee._totalFreeDone, Referee.numberOfSteps));
            table.Move(0, 0);
            table.Run(6);
        }
        Assert.Equal("Finish 0 True 100; Finish 0 True 100", table.Said);
    }

    [Fact]
    public void Who_leaves_while_the_last_rope_flies_away_has_won()
    {
        Crossed(3);
        table.Play(1);
        table.Move(0, 0);
        // Goes on in single frames, for 6 seconds at most, to stop in the short gap in which both
        // ropes count as free but the win isn't reported yet. The next assertion proves that the
        // gap was hit.
        for (int i = 0; i < 300 && Referee._totalFree < 2; i++) table.Run(0.02f);
        Assert.Equal("", table.Said);
        // Closing has to report the win that was still pending.
        RopeTable.Game.Close();
        Assert.Equal("Finish 0 True 100", table.Said);
    }

    [Fact]
    public void Without_moves_a_caught_rope_loses_and_a_clear_one_still_wins()
    {
        // With a single step the first move is also the last.
        Crossed(1);
        table.Play(1);
        table.Move(1, 0); // still crossed
        table.Run(2); // nobody waits for what won't come
        Assert.Equal("Finish 0 False 0", table.Said);

        RopeTable.Game.Reset();
        table.Run(0.1f);
        // Reset loads the level again but doesn't start it, so the round needs its own StartGame
        // after a moment for loading.
        Referee.StartGame();
        table.Move(0, 0);
        table.Run(8);
        Assert.Equal("Finish 0 False 0; Finish 0 True 100", table.Said);
    }

    [Fact]
    public void A_bomb_goes_off_once_when_its_rope_is_still_caught()
    {
        // Five steps are more than the two moves below, so the loss can only come from the bomb.
        Crossed(5, bomb: 1);
        table.Play(1);
        Assert.True(RopeTable.Rope(0)._boomer!.ActiveAndEnabled);
        table.Move(1, 0); // not the rope with the bomb
        Assert.Equal(1, RopeTable.Rope(0).ExplosionCountdownCurrent);
        // Place 1 has been free since rope 1 moved to place 0. This is the first move of the rope
        // with the bomb, which takes its count from 1 to 0 while it is still crossed.
        table.Move(0, 1);
        table.Run(8);
        Assert.Equal("Finish 0 False 0", table.Said);
    }

    [Fact]
    public void After_each_move_the_bomb_slides_off_the_key()
    {
        // Rope 0 is locked and rope 1, which has the key, never gets to place 3, the one of its
        // colour. 99 steps and a count of 99 outlast the six moves.
        table.Write(1, 99, [(1, 0, 99, new(true, null)), (2, 4, -1, new(false, [0]))], 0, 0, 0, 2, 0); // neither comes free
        table.Play(1);
        Transform bomb = RopeTable.Rope(0).Transform.Find("bomb")!, key = RopeTable.Rope(1).Transform.Find("key")!;
        // Each target is free when its turn comes: rope 0 goes 0, 2, 0, 1 and rope 1 goes 4, 1, 2,
        // 0, so they pass each other again and again.
        foreach ((int rope, int place) in ((int, int)[])[(0, 2), (1, 1), (0, 0), (1, 2), (0, 1), (1, 0)])
        {
            table.Move(rope, place);
            table.Run(1.5f);
            // Only the distance in the picture counts, without depth. The upper bound catches a
            // bomb or key that has been flung away.
            Assert.InRange(Vector2.Distance(key.Position.AsVector2(), bomb.Position.AsVector2()), 0.35f, 5);
        }
    }

    [Fact]
    public void A_rope_waits_for_its_colour_and_for_its_key()
    {
        // Rope 0 stands in its own colour but is locked; rope 1 has the key, but of colour 2 it
        // stands in a place of colour 3.
        table.Write(1, 6, [(1, 0, -1, new(true, null)), (2, 1, -1, new(false, [0]))], 1, 3, 2);
        table.Play(1);
        table.Run(3);
        Assert.Equal(0, Referee._totalFree); // the second has its key, but isn't in the place of its colour
        // In place 2 rope 1 has its colour and comes free, its key opens rope 0, and that wins.
        table.Move(1, 2);
        table.Run(8);
        Assert.Equal("Finish 0 True 100", table.Said);
    }

    [Fact]
    public void A_clear_rope_that_can_never_come_free_is_caught()
    {
        // Rope 0 has colour 1, which only place 2 has. No place has colour 2, so rope 1 needn't
        // wait for one.
        table.Write(1, 1, [(1, 0, -1, null), (2, 1, -1, null)], 3, 3, 1);
        table.Play(1);
        table.Run(4);
        Assert.Equal([0], RopeManager.instance!.ropes.Keys); // the other one has come free: no place has its colour
        // The only step takes rope 0 to another place of colour 3, so it can't reach its own any
        // more, though nothing crosses it.
        table.Move(0, 1);
        table.Run(8);
        Assert.Equal("Finish 0 False 0", table.Said);
    }

    [Fact]
    public void The_host_gets_its_time_back_and_hears_nothing_of_what_it_closed()
    {
        (Clock.FixedStep, Clock.LongestFrame, Clock.Scale) = (0.01f, 0.1f, 0.5f);
        // The clock was set to unusual values just before, so that a game which fails to restore
        // them is noticed.
        Crossed(3);
        table.AnswersLate = true;
        table.Open(1);
        Assert.Equal((0.02f, 1f, GAME_STATE.LOADING), (Clock.FixedStep, Clock.Scale, RopeTable.Game.State()));
        RopeTable.Game.Close();
        // The answer comes after closing and must not build a game any more.
        table.Late[0]();
        Assert.Empty(SceneObject.FindAll<SnarvelGame>());
        Assert.Equal((0.01f, 0.1f, 0.5f), (Clock.FixedStep, Clock.LongestFrame, Clock.Scale));

        table.AnswersLate = false;
        table.Open(1);
        table.Open(1); // again without a closing
        table.Run(0.1f);
        // Two ropes and not four: the second Open has replaced the first game.
        Assert.Equal((2, true), (RopeManager.instance!.ropes.Count, Screen.NeverSleeps));
        RopeTable.Game.Fail();
        // Closing after the failure, and closing twice, must not send a second message.
        RopeTable.Game.Close();
        RopeTable.Game.Close();
        table.Run(0.1f);
        Assert.Empty(SceneObject.FindAll<SnarvelGame>());
        Assert.Equal(("Finish 0 False 0", GAME_STATE.FINISH, 0.01f), (table.Said, RopeTable.Game.State(), Clock.FixedStep));
        Assert.False(Screen.NeverSleeps);
    }

    [Fact]
    public void It_opens_in_the_frame_in_which_it_was_closed_and_leaves_nothing_behind()
    {
        Crossed(3);
        table.Open(1);
        table.Run(0.1f);
        // Counted after a moment of running, when the level is built, so that later rounds compare
        // with a complete game.
        int objects = SceneObject.FindAll<Component>(true).Length;
        for (int i = 0; i < 20; i++)
        {
            RopeTable.Game.Close();
            // No frame passes between Close and Open, so the new game starts before the world has
            // taken another step.
            table.Open(1);
            table.Run(0.1f);
        }
        Assert.Equal((objects, 2), (SceneObject.FindAll<Component>(true).Length, RopeManager.instance!.ropes.Count));
        // A solver left over from an earlier round would still be among those that receive
        // pointers.
        Assert.Single(table.Host.World.Pointers.Spaces, space => space is RopeSolver);
    }

    [Fact]
    public void What_the_editor_saves_is_played_from_the_file()
    {
        table.Open(7); // there is none
        table.Run(0.1f);
        MenuEditor.instance!.OpenEditor();
        // A level without a file comes up with five places and no rope, which gives the editor
        // something to start from.
        Assert.Equal((5, 0), (PlugPlacesManager.instance!.plugPlaces.Count, RopeManager.instance!.ropes.Count));
        // Ropes 0 to 2 are added, and only rope 1 gets a bomb, with a count of 4.
        for (int i = 0; i < 3; i++) RopeManager.instance.AddRope(i, new(false, null), i == 1 ? 4 : -1);
        PlugPlacesManager.instance.RemovePlugPlace(4);
        table.Run(1);
        table.Move(0, 3);
        // The rope has to hang still before its particles are noted, or it would differ from the
        // loaded one by its swing.
        table.Run(3);
        Vector3[] before = RopeTable.Rope(0).PhysicsRope.Places.ToArray();
        LevelsManager.instance!.SaveCurMeshState(7, 9);
        // Waits for the saved file to be written, as it is read right after.
        SavedFile.Finish();
        string file = $"{ContentFolders.Current.Persistent}{LevelsManager._saveLevelDirectory}level7.json";
        // Encoding.UTF8 puts a byte order mark in front of the text, which the reader of levels
        // has to accept.
        File.WriteAllText(file, File.ReadAllText(file), System.Text.Encoding.UTF8); // as some editors save it
        // Leaving the editor loads the level again, now from the saved file, with its 3 ropes, 4
        // places and 9 steps.
        MenuEditor.instance.HandleBtnClose_Click();
        table.Run(0.02f);
        Assert.Equal((3, 4, 9), (RopeManager.instance.ropes.Count, PlugPlacesManager.instance.plugPlaces.Count, Referee.numberOfSteps));
        Assert.Equal((4, 1, 3), (RopeTable.Rope(1).explosionCountdown, RopeTable.Rope(1).colorID, RopeTable.Rope(0).curPlugPlace!.ID));
        Vector3[] after = RopeTable.Rope(0).PhysicsRope.Places.ToArray();
        for (int i = 0; i < before.Length; i++) Assert.True(Vector3.Distance(before[i], after[i]) < 0.05f, $"{i}: {before[i]} {after[i]}");

        Vector3[] hung = [.. after.Select(p => p)];
        Assert.ThrowsAny<ArgumentException>(static () => HangerManager.instance!.InstantiateNewHanger(7, default)); // there is none
        HangerManager.instance!.InstantiateNewHanger(0, new(0, 3.6f, 0)); // a new bar takes the ropes over
        table.Run(0.02f);
        Assert.Equal(3, SceneObject.FindAll<Rope>().Length);
        // Particle 15 is about the middle of the rope, which would have moved if the new bar had
        // made the rope afresh.
        Assert.True(Vector3.Distance(hung[15], RopeTable.Rope(0).PhysicsRope.Places[15]) < 0.05f);
    }

    [Fact]
    public void The_editor_saves_only_what_can_be_played_and_gives_the_original_back()
    {
        Crossed(3);
        table.Play(1);
        MenuEditor editor = MenuEditor.instance!;
        (editor._levelDirectoryInput, editor._numberOfStepsInput) = (Field(), Field());
        editor.OpenEditor();
        Assert.Equal(("1", "3"), (editor._levelDirectoryInput.Text, editor._numberOfStepsInput.Text));
        RopeManager.instance!.RemoveRope(0);
        editor.SaveCurMeshState();
        RopeManager.instance.RemoveRope(1);
        // The save with one rope counts and this one is refused, so the level comes back with one
        // rope.
        editor.SaveCurMeshState(); // nothing is left to untangle
        editor.HandleBtnClose_Click();
        table.Run(0.1f);
        Assert.Single(RopeManager.instance.ropes);
        editor.OpenEditor();
        // Brings back the level as written by Crossed, with 2 ropes and 3 steps, in place of the
        // saved one.
        editor.OnOriginalBtnClick();
        table.Run(0.1f);
        Assert.Equal((2, 3), (RopeManager.instance.ropes.Count, Referee.numberOfSteps));

        static InputField Field() => new SceneObject("field", null, layout: true).Add<InputField>();
    }

    [Fact]
    public void A_damaged_level_comes_up_as_far_as_it_can()
    {
        const string path = "casualgame/snarvel/game/art/levels/level";
        table.Levels[path + "1.json"] = "{ no level";
        table.Levels[path + "2.json"] = """
            {"_numberOfRope":9,"_numberOfPlugPlace":2,"_levelHanger":{"ID":0,"pos":{"x":0,"y":3,"z":0}},
            "_levelPlugPlace":[{"ID":0},{"ID":1,"pos":{"x":1,"y":0,"z":0}}],
            "_levelRope":[{"ID":0,"pluggerID":7},{"ID":1,"pluggerID":1,"actorState":{"positions":[{"x":0,"y":1,"z":0}],"velocities":[]}}]}
            """;
        table.Open(1);
        table.Run(0.1f);
        // Text that can't be read as a level gives an empty one with 5 steps.
        Assert.Equal((0, 5), (RopeManager.instance!.ropes.Count, Referee.numberOfSteps));
        table.Open(2);
        table.Run(0.1f);
        // Rope 0 names plug place 7, which doesn't exist, and is dropped. Rope 1 stays despite its
        // incomplete particle state, and the count of 9 is corrected to 1.
        Assert.Equal((1, 1), (RopeManager.instance.ropes.Count, Referee._numberOfRope));

        table.Levels[path + "3.json"] = table.Levels[path + "2.json"];
        WholeFile.Write($"{ContentFolders.Current.Persistent}{LevelsManager._saveLevelDirectory}level3.json", "{ the player's own");
        // Level 1, which has no ropes, comes in between, so the rope found below must come from
        // level 3: the player's unreadable file gives way to the one supplied with the game.
        table.Open(1);
        table.Open(3);
        table.Run(0.1f);
        Assert.Single(RopeManager.instance.ropes);
    }
}
