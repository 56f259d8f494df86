/*
 * Holds the bubble game to what its host may rely on: loading, closing, results and interruptions.
 * The host of the table only notes requests and messages, so a test decides when an asset arrives,
 * in which order and how often. Tests of play use Table to open a level, shoot and advance time,
 * and then compare the state with the messages sent. The last two interrupt the game at many
 * moments and demand that it becomes playable again or has ended.
 */
using BrylloEnter;
using ryx;
using Stage = BrylloEnter.GameState;

namespace MiniGames.Tests.BubbleShooter;

public sealed class ContractTests : IDisposable
{
    readonly Table table = new();

    Host Host => table.Host;
    BrylloEnter.BrylloEnter Game => table.Game;

    public void Dispose() => table.Dispose();

    /// <summary>
    /// Answers the request with this number, counted in the order of asking. Null stands for the
    /// matching asset, so a missing one has to be answered on the request itself.
    /// </summary>
    void Answer(int number, EngineObject? with = null) => Host.Requests[number].Answer(with ?? table.Asset(Host.Requests[number].Path));

    [Fact]
    public void Answers_come_in_any_order_twice_or_empty()
    {
        string[] Asked() => [.. Host.Requests.Select(static asked => Path.GetFileName(asked.Path))];

        Host.Open(Game, 7);
        Assert.Equal(["7.txt", "leveleditorbase.prefab", "canvasmenu.prefab"], Asked());
        Host.Open(Game, 8); // does nothing before all is there
        Assert.Equal((3, 7), (Host.Requests.Count, Preferences.GetInt("OpenLevel")));
        // The last request first, then the second twice. The level's text is still missing, so the
        // double answer must not count for it.
        foreach (int i in (int[])[2, 1, 1]) Answer(i);
        Assert.Equal((3, GAME_STATE.LOADING), (Host.Requests.Count, Game.State()));
        Answer(0);
        Assert.Equal("bryllogame.prefab", Asked()[^1]);
        Assert.Equal(GAME_STATE.LOADING, Game.State());
        Answer(3);
        // A second answer with the scene must not build a second game.
        Answer(3);
        Assert.Equal(GAME_STATE.PLAYING, Game.State());
        Assert.Single(SceneObject.FindAll<mainscript>());

        Assert.Equal(["music.prefab", "soundbase.prefab", "1.txt"], Asked()[4..]); // nobody waits for these
        Host.Requests[6].Answer(null); // the first level is missing, and nobody asked for it
        // The count is read anew in each round, because answers lead to further requests: the list
        // grows from 7 to 110 on the way.
        for (int i = 4; i < Host.Requests.Count; i++) Answer(i);
        // Three at first, the scene, music and sounds, and the 104 levels besides level 7: 110.
        // With level 7 there are 105 texts.
        Assert.Equal((110, 105), (Host.Requests.Count, Game.levelStringDic.Count));

        Host.Open(Game, 2);
        Assert.Equal((111, GAME_STATE.LOADING), (Host.Requests.Count, Game.State()));
        Host.Open(Game, 3);
        Assert.Equal(112, Host.Requests.Count); // only the scene comes anew
    }

    [Fact]
    public void Closing_leaves_nothing_and_later_answers_nobody()
    {
        Physics2D physics = Host.World.Physics2D;
        Game.Close();
        Assert.True(physics.LayersCollide(0, 0));
        // Inactive objects count too, or something merely hidden would pass as gone.
        int before = SceneObject.FindAll<Transform>(includeInactive: true).Length;
        // Closes at different stages: before anything has come, amid the levels' texts, with one
        // answer open, and with all given.
        foreach (int answered in (int[])[0, 60, 109, 110])
        {
            Host.Requests.Clear();
            Host.Open(Game, 3);
            // An open game switches off collisions within layer 0, a setting that the whole world
            // shares. Closing has to restore it.
            Assert.False(physics.LayersCollide(0, 0));
            for (int i = 0; i < answered; i++) Answer(i);
            table.Run(0.5);
            Game.Close();
            // Answers all requests after the close, some for the second time. The copy lets an
            // answer add requests without disturbing the loop.
            foreach ((string path, Action<EngineObject?> answer) in Host.Requests.ToArray()) answer(table.Asset(path));
            table.Run(0.1);
            Assert.Equal((before, GAME_STATE.NONE), (SceneObject.FindAll<Transform>(includeInactive: true).Length, Game.State()));
            Assert.True(physics.LayersCollide(0, 0));
        }
    }

    [Fact]
    public void A_level_has_one_result_and_the_host_may_act_inside_it()
    {
        table.Begin(3);
        Game.Fail();
        Game.Fail();
        Assert.Equal(["Finish 0 False 0"], Host.Messages);
        Host.OnMessage = message =>
        {
            // Leaves results alone, so only "Close" opens level 4. The limit on the count keeps a
            // game that goes on sending messages from being reopened without end.
            if (message == "Finish 0 False 0" || Host.Messages.Count > 3) return;
            table.Open(4);
        };
        Game.Close(); // the host opens the next level inside the message
        Assert.Equal(GAME_STATE.PLAYING, Game.State());
        table.Run(1);
        Assert.Single(SceneObject.FindAll<GameEvent>());
        Assert.Equal(4, mainscript.Instance!.currentLevel);
        Game.Fail();
        Assert.Equal(["Finish 0 False 0", "Close", "Finish 0 False 0"], Host.Messages);
    }

    [Fact]
    public void Who_leaves_while_the_cheers_go_on_has_won()
    {
        table.Begin(3);
        // Sets the state of the cheers directly instead of playing to a win. The result isn't told
        // yet, so Close has to send it, and before its own message.
        GameEvent.Instance!.GameStatus = Stage.WinProccess;
        table.Run(0.3);
        Assert.Empty(Host.Messages);
        Game.Close();
        Assert.Equal(["Finish 0 True 0", "Close"], Host.Messages);
    }

    /// <summary>Clicks anywhere, and a host that does what it likes at any time: the game goes on, and logs no error.</summary>
    [Theory]
    [InlineData(1), InlineData(2), InlineData(3), InlineData(4)]
    public void Nothing_hangs(int seed)
    {
        List<string> errors = [];
        void Note(LogMessage m)
        {
            if (m.Level > LogLevel.Warning) errors.Add(m.Text);
        }
        Log.Message += Note;
        // The same seed gives the same choices, so a failure can be repeated.
        Random random = new(seed);
        table.Open(1);
        for (int i = 0; i < 600; i++)
        {
            // About one wait in five may last up to 3 seconds, the others up to 0.3, so actions
            // meet both running animations and settled states.
            table.Run(random.NextDouble() * (random.Next(5) == 0 ? 3 : 0.3));
            // Ten of the sixty numbers are acts of the host, the rest are clicks. Resume has two
            // of them, so that a pause doesn't last for long.
            int what = random.Next(60);
            if (what == 0) Game.Reset();
            else if (what == 1) Game.Pause();
            else if (what is 2 or 3) Game.Resume();
            else if (what == 4) Game.Fail();
            else if (what == 5) Game.Suspend();
            else if (what == 6) table.Open(random.Next(1, 106));
            else if (what == 7)
            {
                Game.Close();
                table.Open(random.Next(1, 106));
            }
            else if (what == 8) LevelData.LimitAmount = random.Next(3);
            else if (what == 9) LevelData.AddTargetCount(random.Next(9));
            else table.Click(new(random.Next(1080), random.Next(1920)));
        }
        // The last act may have been a pause, in which nothing below would come about.
        Game.Resume();
        Assert.True(table.Until(() => mainscript.Instance!.CanShoot
            || Table.Status is Stage.PreFailed or Stage.PrePlayBanner or Stage.GameOver or Stage.WinMenu, 20), $"{Table.Status}");
        Game.Reset();
        table.Start();
        Log.Message -= Note;
        Assert.Equal([], errors);
    }

    /// <summary>After any of these the player can shoot again.</summary>
    [Theory]
    [InlineData("Reset", 0.05), InlineData("Reset", 0.3), InlineData("Reset", 0.7), InlineData("Reset", 1.1)]
    [InlineData("Pause", 0.05), InlineData("Pause", 0.3), InlineData("Pause", 0.7), InlineData("Pause", 1.1)]
    [InlineData("Close", 0.05), InlineData("Close", 0.3), InlineData("Close", 0.7), InlineData("Close", 1.1)]
    public void A_shot_may_be_interrupted(string by, double after)
    {
        table.Begin(5);
        for (int i = 0; i < 3; i++)
        {
            // Aims left, straight up and right in turn, and the four times catch the shot at
            // different stages.
            table.Shoot(new(i - 1, 4));
            table.Run(after);
            if (by == "Reset") Game.Reset();
            else if (by == "Close")
            {
                Game.Close();
                table.Open(5);
            }
            else
            {
                Game.Pause();
                table.Run(1);
                // A second later the pause still holds: the ball in flight must not end it.
                Assert.Equal(Stage.Pause, Table.Status);
                Game.Resume();
            }
            // Reset and Close begin the level anew, so it has to be started. After a pause the
            // same one simply goes on.
            if (by != "Pause") table.Start();
            Assert.True(table.Until(() => mainscript.Instance!.CanShoot), $"{Table.Status}");
        }
    }
}
