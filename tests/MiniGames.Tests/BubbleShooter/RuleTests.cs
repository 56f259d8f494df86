/*
 * Tests the rules of the bubble shooter on small levels written as text. Begin puts the rows
 * behind a fixed head, opens them through the table and colours the loaded ball; Shoot then clicks
 * at a place and waits until the next ball is ready or play is over. The results are read from the
 * live grid, the moves left and the messages that the host heard. The game is reached through
 * static instances, so a test has to begin a level before it uses Grid or Main.
 */
using BrylloEnter;
using Stage = BrylloEnter.GameState;

namespace MiniGames.Tests.BubbleShooter;

/// <summary>Small levels, in which the colours 1 to 6 and the cub 7 lie where a rule shows itself.</summary>
public sealed class RuleTests : IDisposable
{
    /// <summary>
    /// The 9 after LIMIT is the number of moves, so 8 are left after one shot. The last line ends
    /// with a break because the rows are joined on directly.
    /// </summary>
    const string Head = "MODE 2\r\nSIZE 11/70\r\nLIMIT 0/9\r\nCOLOR LIMIT 3\r\nSTARS 50/2000/4000\r\nPOWERUPS 0/0/0/0\r\n";

    readonly Table table = new();

    public void Dispose() => table.Dispose();

    static creatorBall Grid => creatorBall.Instance!;
    static mainscript Main => mainscript.Instance!;
    /// <summary>
    /// An empty square and a ball that is no longer alive both read as 0. A cub is 7 in a level's
    /// text but reads back as 8.
    /// </summary>
    static string Row(int row) =>
        string.Join(' ', Enumerable.Range(0, 11).Select(col => Grid.GetSquare(row, col).Busy is { Alive: true } b ? (int)b.Color : 0));

    /// <summary>Begins a level of these rows, with a ball of a colour to shoot.</summary>
    void Begin(ItemColor color, params string[] rows)
    {
        // The text has to be set before the level begins, since the table then hands it out for
        // any .txt path. The 9 in the next line therefore doesn't choose the content.
        table.Text = Head + string.Join("\r\n", rows);
        table.Begin(9);
        // This comes after Begin, which waits until a ball is loaded; the colour that chance gave
        // it is replaced.
        ColorManager.SetColor(Main.lauchingBall!, color);
    }

    /// <summary>
    /// Fails if neither a new ball is ready nor the play over within ten seconds of game time.
    /// </summary>
    void Shoot(float x, float y = 5)
    {
        table.Shoot(new(x, y));
        Assert.True(table.Until(() => Main.CanShoot || !GameEvent.Instance!.Playable));
    }

    [Fact]
    public void A_beginner_bursts_something_with_the_first_ball_and_reads_each_lesson_once()
    {
        // Eight seeds for each of the levels 1 to 3: i = 7 is still level 1, and i = 8 opens level
        // 2.
        for (int i = 0; i < 24; i++)
        {
            RandomSource.Shared.Seed((uint)i);
            table.Open(1 + i / 8);
            Assert.True(table.Until(static () => Table.Status is Stage.Playing or Stage.PrePlayBanner));
            // The lesson stands before the first of a level's eight openings only, so the order of
            // the loop matters.
            Assert.Equal(i % 8 == 0 ? Stage.PrePlayBanner : Stage.Playing, Table.Status);
            table.Start();
            int hanging = Grid.GridBalls.Length;
            Marksman.Shot(table);
            // Gives bursting and falling balls time to leave the grid. A shot that only sticks
            // would add a ball, so the count must be lower than before it.
            table.Run(2);
            Assert.True(Grid.GridBalls.Length < hanging, $"level {1 + i / 8}, chance {i}");
        }
    }

    [Theory]
    [InlineData(1080, 1920)]
    [InlineData(270, 600)]
    public void Misses_push_no_cub_out_of_sight_and_out_of_reach(int width, int height)
    {
        // The size is set before Begin, so the level starts on the screen that is tested.
        table.Host.World.Drawing.ScreenSize = new(width, height);
        Begin(ItemColor.BLUE, "1 1 3 3 1 1 3 3 1 1 3", "1 3 3 1 1 7 1 3 3 1 0", "3 3 1 1 3 3 1 1 3 3 1", "3 1 1 3 3 1 1 3 3 1 0",
            "1 1 3 3 1 1 3 3 1 1 3", "1 3 3 1 1 3 3 1 1 3 0", "3 3 1 1 3 3 1 1 3 3 1", "3 1 1 3 3 1 1 3 3 1 0");
        Ball cub = Grid.GetSquare(1, 5).Busy!;
        float seen = OnScreen(cub).Y;
        for (int i = 0; i < 8; i++)
        {
            // Blue is 1 and red is 3 in these rows, so neither of these two colours can match
            // them. They take turns so that misses which stick to each other don't make three
            // alike.
            ColorManager.SetColor(Main.lauchingBall!, i % 2 == 0 ? ItemColor.YELLOW : ItemColor.ORANGE);
            Shoot(0);
        }
        table.Run(2);
        // Without this the next check would prove nothing, as a cub that hadn't moved would pass
        // it too.
        Assert.True(cub.Transform.Position.Y > 7, "the misses didn't push it up");
        // The cub may end at most a twentieth of the height beyond where it was first seen, which
        // is 96 pixels of 1920.
        Assert.InRange(OnScreen(cub).Y, 0, seen + height * 0.05f);

        // Eight of the nine moves are gone, and twelve shots follow: four heights with three
        // places each.
        LevelData.LimitAmount = 99;
        Transform frame = Camera.Main!.Get<FieldCamera>()!.frame!;
        foreach (float y in (float[])[-2, 1, 4, 5.9f]) // wherever the field is seen, a tap shoots there
            foreach (float x in (float[])[-2.3f, 0, 2.3f])
            {
                (Ball ball, float moves) = (Main.lauchingBall!, LevelData.LimitAmount);
                // Every shot takes one move, so the colours alternate: 99 gives violet, 98 green.
                ColorManager.SetColor(ball, (int)moves % 2 == 0 ? ItemColor.GREEN : ItemColor.VIOLET); // or the cub might fall
                table.Shoot(frame.TransformPoint(new(x, y, 0)).AsVector2());
                Assert.Equal(moves - 1, LevelData.LimitAmount);
                // The ball has a square in the launcher too, so only a square whose parent is the
                // grid shows that it has landed.
                Assert.True(table.Until(() => ball.square is { Alive: true } on && on.Transform.Parent == Grid.Grid), $"lost at {x}, {y}");
                Assert.True(table.Until(() => Main.CanShoot));
            }

        static Vector2 OnScreen(Ball ball) => Camera.Main!.WorldToScreen(ball.Transform.Position).AsVector2();
    }

    /// <summary>A ball flies between two and two red ones.</summary>
    [Theory]
    [InlineData(ItemColor.RED, false, "1 1 0 0 0 0 0 1 1 1 1")]
    [InlineData(ItemColor.BLUE, false, "1 1 3 3 1 3 3 1 1 1 1")]
    [InlineData(ItemColor.BLUE, true, "1 1 0 0 0 0 0 1 1 1 1")]
    public void Three_burst_and_a_ball_of_all_colours_takes_what_it_touches(ItemColor color, bool boosted, string row)
    {
        // The shot goes into the gap at column 4. Red makes 3 3 3 3 3, which bursts; plain blue
        // stays there as a 1; boosted blue clears the threes on both sides and goes with them. The
        // cub in the second row keeps the level from being won.
        Begin(color, "1 1 3 3 0 3 3 1 1 1 1", "7 0 0 0 0 0 0 0 0 0 0");
        Main.lauchingBall!.colorBoost = boosted;
        Shoot(Grid.GetSquare(0, 4).Transform.Position.X);
        Assert.Equal((row, 8), (Row(0), (int)LevelData.LimitAmount));
    }

    [Fact]
    public void What_hangs_loose_falls_and_a_cub_counts_once()
    {
        Begin(ItemColor.GREEN,
            "1 1 1 2 2 0 0 3 3 1 1",
            "0 0 0 7 0 0 0 7 0 0 0",
            "0 0 0 1 1 0 0 0 0 0 0");
        // Green fills column 5 and bursts with the two 2s. The cub at column 3 and the two 1s
        // below it then have nothing to hang from, while the cub at column 7 still hangs from the
        // 3s.
        Shoot(Grid.GetSquare(0, 5).Transform.Position.X);
        Assert.Equal("1 1 1 0 0 0 0 3 3 1 1", Row(0));
        Assert.Equal("0 0 0 0 0 0 0 8 0 0 0", Row(1));
        Assert.Equal((1, 2), (LevelData.GetTargetCount(), LevelData.GetTotalTargetCount()));
        Assert.Equal(Stage.Playing, Table.Status);
        ColorManager.SetColor(Main.lauchingBall!, ItemColor.RED);
        // Red at column 6 joins the two 3s that hold the second cub, so its fall wins the level.
        Shoot(Grid.GetSquare(0, 6).Transform.Position.X);
        // A win is reported only after it has been played out, so this waits longer than the usual
        // ten seconds.
        Assert.True(table.Until(() => table.Host.Messages.Count > 0, 15));
        Assert.Equal(["Finish 0 True 0"], table.Host.Messages);
    }

    [Fact]
    public void The_ball_lands_where_its_line_ends()
    {
        Begin(ItemColor.BLUE, "2 3 2 3 2 3 2 3 2 3 2", "2 3 2 3 2 3 2 3 2 3 0", "7 0 0 0 0 0 0 0 0 0 0");
        BoostVariables.AimBoost = true;
        // Thirteen shots from -3.7 to 3.5. The pointer is higher the further out it is, at 1.8 for
        // -3.7 and at -1.4 for 0.5.
        for (float x = -3.7f; x < 3.8f; x += 0.6f)
        {
            Vector2 pointer = Camera.Main!.WorldToScreen(new(x, -1.9f + MathF.Abs(x), 0)).AsVector2();
            Input.Post(InputEvent.Move(pointer));
            table.Run(0.05);
            // The end of the line is read before the click, because the click sends the ball off
            // and the aim is then no longer that of this shot.
            Vector3 end = SceneObject.FindFirst<AimLine>()!.end!.Transform.Position;
            Ball ball = Main.lauchingBall!;
            ColorManager.SetColor(ball, ItemColor.BLUE);
            // Set anew for each shot, as thirteen shots would use up the nine moves.
            LevelData.LimitAmount = 9;
            table.Click(pointer);
            Assert.True(table.Until(() => ball.square is { Alive: true } on && on.Transform.Parent == Grid.Grid));
            Assert.Equal(0, Vector3.Distance(end, ball.square!.Transform.Position), 0.01);
            Assert.True(table.Until(() => Main.CanShoot));
        }
    }

    [Fact]
    public void The_ball_itself_can_be_drawn_to_where_it_shall_fly_and_a_click_on_its_stump_only_swaps()
    {
        Begin(ItemColor.BLUE, "2 3 2 3 2 3 2 3 2 3 2", "7 0 0 0 0 0 0 0 0 0 0");
        // Pressing on the ball and letting go elsewhere is a shot towards the place of release, so
        // one move is gone.
        Press(Main.lauchingBall!.Transform.Position);
        Release(new(1, 3, 0));
        Assert.Equal(8, LevelData.LimitAmount);
        // A press and release on either place moves the loaded ball to the second box and costs
        // nothing, so 8 moves stay.
        foreach (Vector3 place in (Vector3[])[new(0, -5.57f, 0), Main.boxSecond!.Transform.Position])
        {
            Assert.True(table.Until(() => Main.CanShoot));
            Ball loaded = Main.lauchingBall!;
            Press(place);
            Release(place);
            Assert.Equal((Main.boxSecond!, 8), (loaded.square, (int)LevelData.LimitAmount));
        }

        Ball next = Main.boxSecond!.Busy!; // the last click swapped it away
        Assert.True(table.Until(() => Main.CanShoot));
        table.Shoot(new(1, 3));
        Press(new(1, 3, 0)); // too early: it isn't loaded yet
        Assert.True(table.Until(() => Main.CanShoot && Main.lauchingBall == next));
        // The press came while no ball was ready, so this release must not shoot. Only the shot
        // before it counts: 7 moves are left, not 6.
        Release(new(1, 3, 0));
        Assert.Equal(7, LevelData.LimitAmount);

        void Press(Vector3 place) => Post(place, static at => InputEvent.Press(at));
        void Release(Vector3 place) => Post(place, static at => InputEvent.Release(at));
        // The pointer is moved first, so that the press or release happens at the new place.
        // Run(0.01) is a single step, since a frame is longer than that.
        void Post(Vector3 place, Func<Vector2, InputEvent> what)
        {
            Vector2 screen = Camera.Main!.WorldToScreen(place).AsVector2();
            Input.Post(InputEvent.Move(screen));
            Input.Post(what(screen));
            table.Run(0.01);
        }
    }

    [Fact]
    public void Who_leaves_while_a_win_is_cheered_has_won_and_boosts_end_with_their_level()
    {
        Begin(ItemColor.BLUE, "2 3 2 3 2 3 2 3 2 3 2", "7 0 0 0 0 0 0 0 0 0 0");
        BoostVariables.AimBoost = BoostVariables.ExtraSwitchBallsBoost = true;
        // The second level begins without a Close between them, so beginning alone has to end the
        // boosts.
        Begin(ItemColor.BLUE, "2 3 2 3 2 3 2 3 2 3 2", "7 0 0 0 0 0 0 0 0 0 0");
        Assert.False(BoostVariables.AimBoost || BoostVariables.ExtraSwitchBallsBoost);
        // The state is set by hand, so no cub has fallen. Nothing is reported while the cheering
        // lasts, and Close then has to send the win before its own message.
        GameEvent.Instance!.GameStatus = Stage.WinProccess;
        table.Run(0.2);
        Assert.Empty(table.Host.Messages);
        table.Game.Close();
        Assert.Equal(["Finish 0 True 0", "Close"], table.Host.Messages);
    }

    [Fact]
    public void Without_moves_the_player_is_asked_once()
    {
        Begin(ItemColor.BLUE, "2 3 2 3 2 3 2 3 2 3 2", "7 0 0 0 0 0 0 0 0 0 0");
        // One move is left, so a single shot that bursts nothing brings up the question.
        LevelData.LimitAmount = 1;
        table.Shoot(new(2, 4));
        Assert.True(table.Until(() => Table.Status == Stage.PreFailed));
        table.Press("PreFailedBanner/panel/play");
        // Going on gives 12 moves where none was left.
        Assert.Equal((Stage.WaitAfterClose, 12), (Table.Status, (int)LevelData.LimitAmount));
        Assert.True(table.Until(() => Main.CanShoot));
        LevelData.LimitAmount = 1;
        ColorManager.SetColor(Main.lauchingBall!, ItemColor.YELLOW);
        table.Shoot(new(-2, 4));
        Assert.True(table.Until(() => table.Host.Messages.Count > 0));
        // The second time there is no question, and the loss goes straight to the host.
        Assert.Equal(["Finish 0 False 0"], table.Host.Messages);
    }

    [Theory]
    [InlineData(Powerups.FIRE, "2 3 0 0 0 0 0 3 2 3 2", "0 0 0 0 0 0 0 0 0 0 8")]
    [InlineData(Powerups.WATER, "0 0 0 0 0 0 0 0 0 0 0", "0 0 0 0 0 0 0 0 0 0 0")]
    [InlineData(Powerups.GROW, "2 3 2 3 0 3 2 3 2 3 2", "0 0 0 0 0 0 0 0 0 0 8")]
    public void A_power_strikes_where_its_ball_lands(Powerups power, string row, string below)
    {
        Begin(ItemColor.BLUE, "2 3 2 3 0 3 2 3 2 3 2", "0 0 0 0 0 0 0 0 0 0 7");
        Main.lauchingBall!.PowerUp = power;
        // The ball lands in the gap at column 4. FIRE clears columns 2 to 6 and WATER the whole
        // row, which lets the cub fall as well; after GROW the row is as it began, with the gap
        // still empty.
        Shoot(Grid.GetSquare(0, 4).Transform.Position.X);
        Assert.Equal((row, below), (Row(0), Row(1)));
    }

    [Fact]
    public void Breakable_things_open_when_balls_burst_beside_them()
    {
        Begin(ItemColor.RED, "1 3 3 0 2 2 2 2 2 2 2", "7 0 0 0 0 0 0 0 0 0 0");
        Ball box = Grid.GetSquare(0, 0).Busy!;
        box.SetItem(new() { itemType = ItemTypes.Breakable, appearBallAfterDestroyNum = 1 });
        // Red fills column 3 and bursts with the 3s at columns 1 and 2, right beside the box,
        // which opens into a new ball.
        Shoot(Grid.GetSquare(0, 3).Transform.Position.X);
        Assert.Equal("5 0 0 0 2 2 2 2 2 2 2", Row(0)); // the fifth of the catalogue after its head
    }

    [Fact]
    public void A_threefold_shot_is_one_move()
    {
        Begin(ItemColor.BLUE, "2 3 2 3 2 3 2 3 2 3 2", "7 0 0 0 0 0 0 0 0 0 0");
        Main.lauchingBall!.PowerUp = Powerups.TRIPLE;
        int balls = Grid.GridBalls.Length;
        Shoot(0.2f);
        Assert.Equal(8, LevelData.LimitAmount);
        // The rows hold twelve balls, so at most nine may be left, though three flew in.
        Assert.InRange(Grid.GridBalls.Length, 1, balls - 3);
    }

    [Fact]
    public void Later_texts_keep_nothing_of_earlier_ones_and_strange_things_are_left_out()
    {
        Begin(ItemColor.RED, "1 1 1 1 1 1 1 1 1 1 1", "7 0 0 0 0 0 0 0 0 0 0", "2 2 0 0 0 0 0 0 0 0 0");
        // This text ends its lines with \n alone, has no LIMIT and names a thing 99. It is loaded
        // over a level of three rows, so leftovers of that would show in the map.
        table.Game.levelStringDic[1] = "MODE 2\nSIZE 11/70\nCOLOR LIMIT 9\nSTARS 1/2/3\n3 99 7\n";
        LevelData.LoadDataFromLocal(1);
        // The unknown 99 becomes an empty square and doesn't shift the 7 behind it.
        Assert.Equal([3, 0, 7, 0], LevelData.map[..4]);
        Assert.Equal(2, LevelData.map.Count(n => n > 0));
        // Nine colours are allowed, but only those that lie in the rows are taken, and a cub is
        // none.
        Assert.Equal([ItemColor.RED], LevelData.colorsDict.Values);
    }
}
