/*
 * Plays whole rounds of the gold miner through a Mine, which opens levels, advances time, fires
 * the hook and gathers what the host hears. A test opens a numbered level or a list of ores as
 * type, x and y, shoots or taps, and then compares money, hooks, ores and messages. Much of that
 * state is static (GI.Data, Mine.Ores, Mine.Game, Mine.Machine), so it is read through the open
 * game and not through the Mine at hand. A shot may only follow once the hook swings again, hence
 * the many waits for Mine.Swings.
 */
using Olmeth;
using ryx;

namespace MiniGames.Tests.GoldMiner;

public class PlayTests
{
    /// <summary>
    /// Ore types as the level data numbers them; they stand first in the tuples given to Open.
    /// </summary>
    const int Gold = 3, Stone = 5, HeavyStone = 7, Explosive = 11, RichSquirrel = 13;

    /// <summary>As a player does who aims.</summary>
    [Theory]
    [InlineData(2, 1080, 1920)]
    [InlineData(9, 1080, 2400)]
    [InlineData(30, 540, 960)]
    [InlineData(412, 1920, 1080)]
    [InlineData(601, 720, 1280)]
    public void A_level_can_be_won_in_any_window(int level, float width, float height)
    {
        using Mine mine = new(width, height);
        mine.Open(level);
        mine.Until(static () => Mine.Ores.Count > 0 && Mine.Swings);
        int hooks = GI.Data.HookCount;
        // The first message ends the loop, be it a win or a loss; only the text compared below
        // tells them apart. Each shot must cost exactly one hook, whatever it hits.
        while (mine.Host.Messages.Count == 0)
        {
            mine.Fire(Aim());
            Assert.Equal(--hooks, GI.Data.HookCount);
            mine.Until(static () => Mine.Swings);
        }
        Assert.Equal("Finish True 51", mine.Said);
        Assert.Equal((int)GAME_STATE.FINISH, (int)Mine.Game.State());
    }

    /// <summary>
    /// Works out the next shot from the ores that are left, so every call starts from the present
    /// state and not from the level as it was opened. Squirrels are left out because they move on
    /// while the hook is under way.
    /// </summary>
    static float Aim()
    {
        IEnumerable<OreData> left = Mine.Ores.Where(static o => o is not Squirrel).Select(static o => o.data);
        LevelConfig now = new([.. left.Select(static o => new OreDataBase("", o.Type, o.X, o.Y))]);
        return new Olmeth.Art.LevelTrial(GI.Data.OreConfig!, now).Aim(now.OreDataBases);
    }

    [Fact]
    public void Later_levels_are_not_won_by_tapping_at_random()
    {
        int won = 0;
        int[] levels = [12, 17, 25, 60, 120, 250, 333, 404, 480, 599];
        // The fixed seed makes the waits the same in each run. With ten levels the limit below is
        // 10 * 0.4, so four lucky wins pass and a fifth fails.
        RandomSource random = new(7);
        foreach (int level in levels)
        {
            using Mine mine = new();
            mine.Open(level);
            while (mine.Host.Messages.Count == 0)
            {
                mine.Until(static () => Mine.Swings);
                mine.Run(random.Range(0, 3.6f));
                mine.Tap();
            }
            if (mine.Said == "Finish True 51") won++;
        }
        Assert.InRange(won, 0, levels.Length * 0.4);
    }

    /// <summary>
    /// The argument is both the frame rate and the greatest number of steps, so the hook has one
    /// second of game time to reach the ore: 60 steps of 1/60 s or 5 steps of 0.2 s.
    /// </summary>
    [Theory]
    [InlineData(60)]
    [InlineData(5)]
    public void An_ore_is_caught_as_it_lies_at_any_frame_rate(int pictures)
    {
        using Mine mine = new();
        mine.Open((Gold, 0, -200), (Gold, 400, -500), (Gold, -400, -500));
        OreView ore = Mine.Ores[0].view!;
        (Vector3 place, Vector3 looks) = (ore.Transform.Position, ore.Transform.TransformVector(Vector3.UnitX));
        mine.Fire(0f);
        for (int i = 0; i < pictures && Mine.Machine.CurState is not MachineState_Shrink; i++) mine.Host.World.Step(1.0 / pictures);
        Assert.True(ore.Transform.IsChildOf(Mine.Machine.oreHookRoot));
        Assert.InRange(Vector3.Distance(place, ore.Transform.Position), 0, 0.5f);
        Assert.Equal(0, Vector3.Distance(looks, ore.Transform.TransformVector(Vector3.UnitX)), 0.001f);
    }

    [Fact]
    public void The_first_level_shows_how_it_is_done()
    {
        using Mine mine = new(540, 1100);
        mine.Open((Gold, 0, 0));
        // Money left over from another level, which opening level 1 has to clear: the check in the
        // loop expects 0.
        GI.Data.LevelMoney = 50;
        mine.Open(1);
        // The first pass checks the guide, resets the game and taps too early; the second checks
        // that the guide has come back the same and leaves before the reset, so that the tap below
        // is the winning one.
        for (int i = 0; i < 2; i++) // begun anew in its midst, it begins with all that it needs
        {
            mine.Until(static () => SceneObject.FindFirst<GuidePanel>() is { CanClick: true });
            Assert.Single(SceneObject.FindAll<GuidePanel>());
            Assert.Equal((0, 150, 5), (GI.Data.LevelMoney, GI.Data.TargetMoney, GI.Data.HookCount));
            Assert.InRange(Mine.Angle, -0.5f, 0.5f);
            if (i == 1) break;
            Mine.Game.Reset();
            mine.Run(0.1f);
            Assert.False(Mine.Machine.guideLine!.Active);
            mine.Run(1.5f);
            mine.Tap(); // too early: the hook points elsewhere
            // A tap that is accepted would have left 4 hooks.
            Assert.Equal(5, GI.Data.HookCount);
        }
        mine.Tap();
        mine.Until(() => mine.Host.Messages.Count > 0);
        Assert.Equal(("Finish True 51", 300), (mine.Said, GI.Data.LevelMoney));
        mine.Run(1);
        Assert.Empty(SceneObject.FindAll<GuidePanel>());
    }

    [Fact]
    public void Money_comes_with_the_ore_and_heavy_ones_take_their_time()
    {
        using Mine mine = new();
        mine.Open((Gold, 0, 0), (Stone, -350, 0), (HeavyStone, 350, 0), (Gold, 0, -400), (Gold, 300, -400), (Gold, -300, -400));
        // Six ores give ten hooks, four more than there are ores.
        Assert.Equal((420, 10), (GI.Data.TargetMoney, GI.Data.HookCount));
        float light = mine.Shoot(-350, 0), heavy = mine.Shoot(350, 0);
        Assert.True(heavy > light * 2, $"{heavy} s and {light} s");
        Assert.Equal((40, 8), (GI.Data.LevelMoney, GI.Data.HookCount));
        // The amount in GI.Data is right at once, but the text on the canvas is only compared
        // after this wait.
        mine.Run(1.5f);
        Assert.Equal("40", GameManager.Instance!.gameCanvas!.levelMoenyText.text);
        // Nothing lies there, so the shot costs a hook (8 to 7), brings no money and returns
        // without a load to slow it.
        float empty = mine.Shoot(-540, 200);
        Assert.True(empty < light * 1.5f, $"{empty} s and {light} s");
        Assert.Equal((40, 7), (GI.Data.LevelMoney, GI.Data.HookCount));
        Assert.Empty(mine.Host.Messages);
    }

    [Fact]
    public void Dynamite_takes_all_around_it_and_pays_nothing()
    {
        using Mine mine = new();
        // The reach ends between 400 and 401: the gold at -400 and the one 400 below go with the
        // blast, the one at 401 stays.
        mine.Open((Gold, -400, 0), (Gold, 401, 0), (Explosive, 0, 0), (Gold, 0, -400));
        Squirrel near = OreObjectFactory.CreateSquirrel(6, hasDiamond: true);
        Mine.Ores.Add(near);
        // The squirrel of lane 6 runs at a height of -150, so at x = -300 it is about 335 away
        // from the dynamite, well within reach.
        mine.Until(() => near.view!.rectTransform.AnchoredPosition.X > -300);
        near.KillAnimation(); // it would be gone by then
        mine.Shoot(0, 0);
        Assert.Equal([401f], Mine.Ores.Select(static o => o.data.X));
        Assert.Equal(0, GI.Data.LevelMoney);
    }

    [Fact]
    public void A_level_without_hooks_is_lost_once_until_it_begins_anew()
    {
        using Mine mine = new();
        mine.Open((Gold, 0, 0));
        // One ore gives five hooks, and all five shots go where nothing lies. The message must
        // come once, with the last of them.
        for (int i = 0; i < 5; i++) mine.Shoot(-500, 300);
        Assert.Equal("Finish False 51", mine.Said);
        mine.Fire(0, 0); // the host does nothing, and nothing is shot any more
        Assert.True(Mine.Swings);
        Mine.Game.Reset(); // while money is on its way
        mine.Run(0.3f);
        Assert.Null(SceneObject.FindFirst<MoneyFly>());
        Assert.Equal((0, 5), (GI.Data.LevelMoney, GI.Data.HookCount));
        mine.Shoot(0, 0);
        Assert.Equal("Finish False 51; Finish True 51", mine.Said);
        Mine.Game.Fail(); // won is won
        Assert.Equal("Finish False 51; Finish True 51", mine.Said);
    }

    [Theory]
    [InlineData("close")]
    [InlineData("reset")]
    [InlineData("open")]
    public void The_host_may_do_anything_as_soon_as_it_hears_the_end(string what)
    {
        using Mine mine = new();
        mine.Open((Gold, 0, 0));
        mine.Host.OnMessage = message =>
        {
            // Close is reported as a message too, so without this check the handler would answer
            // it by closing again.
            if (message != "Finish") return;
            if (what == "close") Mine.Game.Close();
            else if (what == "reset") Mine.Game.Reset();
            else mine.Open(2);
        };
        mine.Fire(0, 0);
        mine.Until(() => mine.Host.Messages.Count > 0);
        mine.Run(1);
        if (what == "close")
        {
            Assert.Equal("Finish True 51; Close", mine.Said);
            Assert.False(Mine.Machine.Alive);
            return;
        }
        Assert.Equal("Finish True 51", mine.Said);
        // Holds for both remaining cases: the reset level has its one gold again, and level 2 has
        // a single ore as well. The same shot therefore wins either way.
        Assert.Single(Mine.Ores);
        mine.Fire(0, 0);
        mine.Until(() => mine.Host.Messages.Count > 1);
        Assert.Equal("Finish True 51; Finish True 51", mine.Said);
    }

    /// <summary>Whatever is under way: a swing, a shot, a line that comes in, money in flight.</summary>
    [Fact]
    public void Closing_at_any_moment_leaves_nothing_behind()
    {
        using Mine mine = new();
        int before = 0;
        // The moment of closing moves on by 0.13 s each round, from 0 to 2.99 s after the shot. By
        // turns the game is closed directly, right after a reset, or right after another level was
        // opened over it.
        for (int i = 0; i < 24; i++)
        {
            mine.Open((Gold, 0, 0), (Stone, 0, -300), (Gold, 300, -300), (Gold, -300, -300));
            if (i > 0) mine.Fire(0, 0);
            mine.Run(i * 0.13f);
            if (i % 3 == 1) Mine.Game.Reset();
            if (i % 3 == 2) mine.Open(3);
            Mine.Game.Close();
            mine.Run(0.2f);
            int objects = SceneObject.FindAll<Transform>(includeInactive: true).Length;
            // The first round, closed without a shot, sets the measure. Inactive objects count
            // too, so hidden leftovers are found.
            if (i == 0) before = objects;
            Assert.Equal(before, objects);
        }
        // Gives anything still delayed the time to show itself before the last checks.
        mine.Run(3);
        Assert.Null(Mine.Level.oreList);
        Assert.DoesNotContain("Finish", mine.Said);
    }

    [Fact]
    public void Late_answers_reach_only_the_level_that_asked()
    {
        using Mine mine = new() { AnswersLate = true };
        mine.Open(2);
        Mine.Game.Close();
        mine.Open(3);
        while (mine.Late.Count > 0)
        {
            Action answer = mine.Late[0];
            // Taken out before it is called, since an answer may lead to new requests that join
            // the same list. Only when the list is empty does the game get time to ask for more.
            mine.Late.RemoveAt(0);
            answer();
            mine.Step();
            if (mine.Late.Count == 0) mine.Run(0.3f);
        }
        Assert.Equal("3", GameManager.Instance!.gameCanvas!.levelText.text);
        int ores = Mine.Ores.Count;
        Assert.Equal(ores + 4, GI.Data.HookCount);
        Mine.Level.SetLevel(4); // twice in a row, and the file of the first comes last
        Mine.Level.SetLevel(5);
        // AsEnumerable picks the Reverse of LINQ, which walks a copy: the list keeps its order,
        // and requests added meanwhile do not disturb the loop.
        foreach (Action answer in mine.Late.AsEnumerable().Reverse()) answer();
        mine.Run(0.3f);
        // Views left by level 4 would make the pool larger than the list of ores.
        Assert.Equal(Mine.Ores.Count, GameManager.Instance.gameCanvas.OrePool.ChildCount);
    }

    /// <summary>Its host waits for nothing then, and tells the player.</summary>
    [Theory]
    [InlineData(0, "")]
    [InlineData(99, "")]
    [InlineData(Gold, PrefabConfig.MidGold_path)]
    public void A_level_whose_ores_cannot_be_made_goes_on_loading(int type, string damaged)
    {
        using Mine mine = new();
        mine.Files[damaged] = "none";
        // The stone could be made, yet one ore that cannot be is enough to keep the level from
        // starting. The next Open needs only a stone and must recover, even with the other file
        // still damaged.
        mine.Open((Stone, 0, 0), (type, 200, 0));
        Assert.Equal(GAME_STATE.LOADING, Mine.Game.State());
        mine.Open((Stone, 0, 0));
        Assert.Equal(GAME_STATE.PLAYING, Mine.Game.State());
    }

    [Fact]
    public void Without_its_squirrels_a_level_is_played_all_the_same()
    {
        using Mine mine = new();
        mine.Files[PrefabConfig.Squirrel_path] = "none";
        for (int level = 30; level < 36; level++) // in some of them none would run anyway
        {
            mine.Open(level);
            mine.Until(static () => Mine.Swings, atMost: 2);
        }
    }

    [Fact]
    public void A_game_that_is_closed_as_its_last_file_comes_begins_no_level()
    {
        using Mine mine = new() { AnswersLate = true };
        mine.Open(1);
        // The condition does work of its own: each time it is asked, it answers all that waits.
        // The list is copied and cleared first because answers may add requests. It holds as soon
        // as everything is loaded, so that Close comes before the level can begin.
        mine.Until(() =>
        {
            Action[] answers = [.. mine.Late];
            mine.Late.Clear();
            foreach (Action answer in answers) answer();
            bool all = SummaryLevelConfig.HasLoaded && OreConfig.HasLoaded && !PrefabConfig.IsComing(OreType.Diamond);
            return all && GameManager.Instance?.gameCanvas is not null;
        });
        Mine.Game.Close();
        mine.Run(1.5f);
        Assert.False(GameScene.Ready);
        Assert.Null(Mine.Level.oreList);
    }

    [Fact]
    public void Squirrels_come_back_until_they_are_caught()
    {
        using Mine mine = new();
        mine.Open((Gold, 0, -500), (Gold, 400, -500), (Gold, -400, -500), (Gold, 200, -500), (Gold, -200, -500), (Gold, 0, -300));
        Mine.Level.SquirrelQueue.Enqueue(RichSquirrel);
        Mine.Level.CheckQueue();
        Squirrel first = (Squirrel)Mine.Ores[^1];
        Assert.True(first.view!.Transform.Find("diamond")!.SceneObject.Active);
        mine.Until(() => !first.view.Alive);
        // Six golds and one squirrel: the first has run off and another has already taken its
        // place at the end of the list.
        Assert.Equal(7, Mine.Ores.Count);
        Squirrel second = (Squirrel)Mine.Ores[^1];
        mine.Until(() => MathF.Abs(second.view!.rectTransform.AnchoredPosition.X) < 200);
        // Catches the squirrel by setting the state directly, which spares the test from aiming at
        // a moving target.
        Mine.Machine.SetState(typeof(MachineState_Shrink), second);
        mine.Until(static () => Mine.Swings);
        Assert.Equal((250, 6), (GI.Data.LevelMoney, Mine.Ores.Count));
        Assert.Empty(Mine.Level.SquirrelQueue);
    }

    /// <summary>
    /// The cases fit two lanes to a height, 200 apart from 450 down: lane 3 is in the second row,
    /// at 250, and lane 6 in the fourth, at -150. Even lanes start at the left and are mirrored,
    /// odd ones at the right.
    /// </summary>
    [Theory]
    [InlineData(0, -800, 450, -1)]
    [InlineData(3, 800, 250, 1)]
    [InlineData(6, -800, -150, -1)]
    public void Squirrels_run_in_lanes(int lane, float x, float y, float mirrored)
    {
        using Mine mine = new();
        mine.Open((Gold, 0, 0));
        LayoutRect place = OreObjectFactory.CreateSquirrel(lane, hasDiamond: false).view!.rectTransform;
        Assert.Equal((new Vector2(x, y), mirrored), (place.AnchoredPosition, place.LocalScale.X));
        mine.Run(4.9f);
        Assert.True(MathF.Abs(place.AnchoredPosition.X) < 800);
        Assert.Equal(y, place.AnchoredPosition.Y);
    }
}
