/*
 * Holds the games to the same rules about results: a win counts once, however the player goes on,
 * giving up counts as a loss, and a level opened from inside a result survives. Of builds a Play
 * for a name, which joins the game with its host, its loader and a way to win; the theories run
 * over Games and read the host's messages and the game's state. Slow and the loader in the last
 * test hold content back, to catch a game while it loads. The games are reached mostly through
 * shared instances, so each test disposes its table.
 */
using MiniGames.Tests.BrainTeaser;
using MiniGames.Tests.BrainTeaser.Players;
using MiniGames.Tests.BubbleShooter;
using MiniGames.Tests.DrawnPunch;
using MiniGames.Tests.GoldMiner;
using MiniGames.Tests.LadderRunner;
using MiniGames.Tests.SoldierDrawing;
using ryx;
using D = DovrikEnter;
using T = TraxenEnter;
using V = VelkorEnter;

namespace MiniGames.Tests;

/// <summary>How games end is one rule for all of them.</summary>
public sealed class EndingTests
{
    /// <summary>A game on its table. <paramref name="Win"/> plays a level up to the cheers, of which the host hears nothing yet.</summary>
    sealed record Play(IFGame Game, Host Host, IDisposable Table, int Level, Action<string, Action<EngineObject?>> Load, Action Win)
    {
        public void Open() => Game.Open(Level, Load, Host.Hear);

        public void Begin()
        {
            // The steps let the level load and start; what was told up to then is dropped, so that
            // a test counts from zero.
            Open();
            Host.Step(50);
            Host.Messages.Clear();
        }
    }

    sealed class Riddles : RiddleTable
    {
        /// <summary>
        /// The table is its own Play's Table, so disposing that Play's table ends the riddle as
        /// well.
        /// </summary>
        public Play Play => new(Game, host, this, 1, Load, () =>
        {
            RiddlePlayer.Solve(this);
            Until(static () => ryxTessolin.Scripts.Common.GameMgr.Instance!.Won);
        });
    }

    /// <summary>Loads what the program comes with.</summary>
    static Action<string, Action<EngineObject?>> Content()
    {
        Dictionary<string, EngineObject> loaded = [];
        return (path, done) =>
        {
            // A path without a file is answered with null instead of an exception, and isn't
            // remembered. Done is called before the loader returns.
            if (!loaded.ContainsKey(path) && File.Exists(Host.Bundles + path))
                loaded[path] = Bundle.Open(Host.Bundles + path)!.LoadAll<EngineObject>()[0];
            done(loaded.GetValueOrDefault(path));
        };
    }

    static Play Of(string name)
    {
        switch (name)
        {
            case "army":
                Host host = new();
                return new(Kestrin.KestrinEnter.Instance, host, host, 1,
                    static (_, done) => done(Host.Make("<object><WembricMain/><GrassGameController/></object>")),
                    static () => SceneObject.FindFirst<Kestrin.GrassGameController>()!.CheckGameOver());
            case "ropes":
                RopeTable ropes = new();
                ropes.Write(1, 3, [(1, 2, -1, null), (2, 1, -1, null)], 0, 0, 0);
                return new(RopeTable.Game, ropes.Host, ropes, 1, ropes.Load, () =>
                {
                    RopeTable.Referee.StartGame();
                    ropes.Move(0, 0);
                    // At most 300 rounds of 0.02, which are 6 seconds, until both ropes are free.
                    for (int i = 0; i < 300 && RopeTable.Referee._totalFree < 2; i++) ropes.Run(0.02f);
                });
            case "bubbles":
                Table bubbles = new();
                return new(bubbles.Game, bubbles.Host, bubbles, 3, (path, done) => done(bubbles.Asset(path)), () =>
                {
                    bubbles.Start();
                    // The win is set as a state, without a shot being played.
                    BrylloEnter.GameEvent.Instance!.GameStatus = BrylloEnter.GameState.WinProccess;
                });
            case "miner":
                Mine mine = new();
                return new(Mine.Game, mine.Host, mine, 1, mine.Answer, () =>
                {
                    mine.Until(static () => SceneObject.FindFirst<Olmeth.GuidePanel>() is { CanClick: true });
                    mine.Tap();
                    Olmeth.GI.UIMgr.Create(Olmeth.PrefabConfig.SettingPanel_path); // who looks at a panel hears of the end afterwards
                    mine.Until(static () => Mine.Level.Ended);
                });
            case "ladder":
                Ride ride = new();
                return new(ride.Game, ride.Host, ride, 2, Content(), static () =>
                {
                    V.GameStateMgr.Instance.SwitchState(V.GameState.Battle);
                    V.BattleCtrl.Instance.GameOver(true, 1);
                });
            case "soldiers":
                Battlefield field = new(2);
                return new(T.TraxenEnter.Instance, field.Host, field, 2, Content(), () =>
                {
                    field.SkipToBoss();
                    field.Draw(Battlefield.LongWay(Battlefield.Points!));
                    Assert.True(field.Until(static () => T.EnemyMgr.Instance.BossItem is null, 20));
                });
            case "punch":
                // Made without a level, because Open starts level 2 later with the loader of the
                // Play.
                Bout bout = new();
                return new(bout.Game, bout.Host, bout, 2, Content(), () =>
                {
                    bout.Press("btnStart");
                    foreach (D.EnemyItemView enemy in Bout.Standing) enemy.BeAtk(1000);
                });
            // Takes "brain", but any unknown name too: a new game needs a case here as well as its
            // name in Games, or the riddles are tested twice.
            default:
                return new Riddles().Play;
        }
    }

    public static TheoryData<string> Games => ["army", "ropes", "bubbles", "miner", "ladder", "soldiers", "punch", "brain"];

    static (string What, Action Do)[] WaysOn(Play play) =>
        [("Fail", play.Game.Fail), ("Reset", play.Game.Reset), ("Open", play.Open), ("Close", play.Game.Close)];

    [Theory, MemberData(nameof(Games))]
    public void Whoever_goes_on_while_a_game_cheers_has_won_once(string name)
    {
        Play play = Of(name);
        using IDisposable table = play.Table;
        foreach ((string what, Action goOn) in WaysOn(play))
        {
            play.Begin();
            play.Win();
            Assert.Empty(play.Host.Messages);
            goOn();
            Assert.True(play.Host.Messages is [var result, ..] && result.Contains("True"), $"{what}: {Said(play)}");
            // Fail is followed by 400 steps and a second Fail, so that both cheers running out and
            // an impatient player get the chance to tell the win again.
            play.Host.Step(what == "Fail" ? 400 : 50); // the game still cheers
            if (what == "Fail") play.Game.Fail();
            // Close may be told besides the result, so it is left out of the count.
            Assert.True(play.Host.Messages.Count(static message => message != "Close") == 1, $"{what}: {Said(play)}");
        }
    }

    [Theory, MemberData(nameof(Games))]
    public void The_level_that_a_host_opens_inside_a_result_stays(string name)
    {
        Play play = Of(name);
        using IDisposable table = play.Table;
        // The fifth way is Fail without a win before it, so the rule is checked for a lost level
        // too.
        foreach ((string what, Action goOn) in WaysOn(play).Append(("giving up", play.Game.Fail)))
        {
            play.Begin();
            if (what != "giving up") play.Win();
            play.Host.OnMessage = _ =>
            {
                // Taken away before opening, or the next result would open a level again and the
                // last check below would meet a third one.
                play.Host.OnMessage = null;
                play.Open();
            };
            goOn();
            play.Host.Step(50);
            // One message means that only the result was told. For Close this also says that the
            // rest of closing neither reports nor shuts the new level.
            Assert.True((GAME_STATE.PLAYING, 1) == (play.Game.State(), play.Host.Messages.Count), $"{what}: {play.Game.State()}, {Said(play)}");
            play.Game.Fail(); // the new level has a result of its own
            Assert.Equal(2, play.Host.Messages.Count);
        }
    }

    /// <summary>Brings one thing after the other, each in a frame of its own.</summary>
    sealed class Slow(Play play)
    {
        readonly Queue<Action> waiting = [];

        public void Load(string path, Action<EngineObject?> done) => waiting.Enqueue(() => play.Load(path, done));

        public void Bring(int things)
        {
            // A load that asks for more puts it at the end of the queue, where the same call may
            // still take it if its number isn't used up.
            for (int i = 0; i < things && waiting.TryDequeue(out Action? next); i++) next();
        }
    }

    [Theory, MemberData(nameof(Games))]
    public void Whoever_gives_up_while_a_level_loads_has_lost_once_and_gets_none(string name)
    {
        Play play = Of(name);
        using IDisposable table = play.Table;
        // 0 gives up before anything has arrived, 1 when the first thing is there and others may
        // be on their way.
        foreach (int brought in name == "army" ? (int[])[0] : [0, 1]) // its level is one thing
        {
            Slow slow = new(play);
            play.Game.Open(play.Level, slow.Load, play.Host.Hear);
            slow.Bring(brought);
            play.Game.Fail();
            // What was asked for before giving up still arrives here, and must not build a level
            // or tell a second result.
            Settle(play, slow);
            Assert.True(play.Host.Messages is [var result] && result.Contains("False"), Said(play));
            Assert.Equal(GAME_STATE.FINISH, play.Game.State());
            Assert.Null(((GameEntry)play.Game).gameObj);

            // Reset has to load from the start again; the count stays at 1 because starting tells
            // nothing.
            play.Game.Reset();
            Settle(play, slow);
            Assert.Equal((GAME_STATE.PLAYING, 1), (play.Game.State(), play.Host.Messages.Count));
            play.Game.Fail();
            Assert.Equal(2, play.Host.Messages.Count);
            play.Game.Close();
            play.Host.Messages.Clear();
        }
    }

    /// <summary>Its servers may have everything but one part.</summary>
    [Theory, MemberData(nameof(Games))]
    public void A_game_that_lacks_a_part_can_be_won_without_it_or_loads_until_it_comes(string name)
    {
        Play play = Of(name);
        using IDisposable table = play.Table;
        HashSet<string> parts = [];
        // Collects the loads of the missing part. They are added up, since a game may ask for the
        // same path more than once.
        Action? late = null;
        string missing = "";
        void Open() => play.Game.Open(play.Level, (path, done) =>
        {
            parts.Add(path);
            if (path == missing) late += () => play.Load(path, done);
            else play.Load(path, done);
        }, play.Host.Hear);

        Open();
        play.Host.Step(100);
        // Of the tables under /csv/ only 3.txt and 4.txt are tried, the other parts all. The copy
        // into an array is needed because opening adds to parts during the loop below.
        string[] kinds = [.. parts.Where(static path => !path.Contains("/csv/") || path.EndsWith("/3.txt") || path.EndsWith("/4.txt"))];
        foreach (string kind in kinds)
        {
            play.Game.Close();
            (missing, late) = (kind, null);
            Open();
            play.Host.Step(100);
            if (play.Game.State() == GAME_STATE.LOADING)
            {
                // A game that waits for the part must also say so itself, through BeginsWithout.
                Assert.False(((GameEntry)play.Game).BeginsWithout(kind), kind);
                // Emptied before the held loads are let go, so that a new request for the same
                // path is answered at once.
                missing = "";
                late!();
                play.Host.Step(100);
            }
            Assert.True(play.Game.State() == GAME_STATE.PLAYING, $"{kind}: {play.Game.State()}");
            play.Host.Messages.Clear();
            play.Win();
            // Fail during the cheers makes the game tell the win now, so the test needn't wait for
            // them to end.
            play.Game.Fail();
            Assert.True(play.Host.Messages is [var result, ..] && result.Contains("True"), $"{kind}: {Said(play)}");
        }
    }

    static void Settle(Play play, Slow slow)
    {
        for (int i = 0; i < 100; i++)
        {
            // Up to five loads before each of 100 steps, so loads that follow from other loads get
            // their turn as well.
            slow.Bring(5);
            play.Host.Step();
        }
    }

    static string Said(Play play) => string.Join("; ", play.Host.Messages);
}
