/*
 * Tests how a host and a game deal with each other: the host opens a level, the game asks it for
 * content by path, and the answer builds the level and starts play. The test host keeps the
 * requests and messages in lists, so a test can answer late, twice over or with nothing. Closing
 * has to leave neither a level nor a running state, whatever happened before. The last test puts
 * Lua scripts on either side of the same interface.
 */
using Kestrin;
using ryx;
using Scripting;

namespace MiniGames.Tests;

/// <summary>What the host can rely on, told with the army-drawing game.</summary>
public sealed class ContractTests : IDisposable
{
    readonly Host host = new();
    readonly KestrinEnter game = new();
    /// <summary>
    /// All tests share this template; the game builds its levels as copies, so closing one leaves
    /// it usable.
    /// </summary>
    static readonly SceneObject level = Host.Make("<object name='Level'><WembricMain/><GrassGameController/></object>");

    public void Dispose() => host.Dispose();

    static int Levels => SceneObject.FindAll<WembricMain>().Length;

    [Fact]
    public void A_level_is_opened_reports_once_and_is_closed()
    {
        PhysicsSettings2D Physics() => host.World.Physics2D.Settings;
        PhysicsSettings2D before = Physics();
        Assert.Equal(GAME_STATE.NONE, game.State());
        // None of these may ask for content or send a message, as the checks of the first request
        // and of the whole message list below show.
        foreach (Action call in (Action[])[game.Pause, game.Fail, game.Reset, game.Close]) call(); // before there is anything
        host.Open(game, 7);
        Assert.Equal("casualgame/kestrin/prefab/wembric/pass/lurq_7.prefab", host.Requests[0].Path);
        Assert.Equal(GAME_STATE.LOADING, game.State());
        Assert.Equal((new Vector2(0, 8), 0.001f, 10f), (Physics().Gravity, Physics().BounceThreshold, Physics().MaxMove));
        host.Requests[0].Answer(level);
        Assert.Equal(GAME_STATE.PLAYING, game.State());

        game.Pause();
        Assert.Equal(GAME_STATE.PAUSE, game.State());
        game.OnFinish(true);
        // The level is already won, so failing it now must not send a second report.
        game.Fail();
        Assert.Equal(GAME_STATE.FINISH, game.State());
        // A finished level stays until it is closed.
        Assert.Equal(1, Levels);
        game.Close();
        game.Close();
        Assert.Equal(["Finish True True 0", "Close"], host.Messages);
        Assert.Equal((GAME_STATE.NONE, 0), (game.State(), Levels));
        // Closing gives back the earlier physics except for gravity, which becomes -9.85.
        Assert.Equal(before with { Gravity = new(0, -9.85f) }, Physics());

        game.Reset();
        // Nothing is open, so Reset asks for no content: the count of requests is still 1.
        Assert.Equal((GAME_STATE.NONE, 1), (game.State(), host.Requests.Count));
    }

    [Fact]
    public void An_answer_that_comes_too_late_builds_nothing()
    {
        host.Open(game, 1);
        game.Close();
        // The request outlives its level. Its answer must be dropped, or a level would stand there
        // that nobody closes.
        host.Requests[0].Answer(level);
        game.Fail();
        Assert.Equal((GAME_STATE.NONE, 0), (game.State(), Levels));
        Assert.Equal(["Close"], host.Messages);

        host.Open(game, 2);
        host.Open(game, 3);
        // Request 1 belongs to level 2, which level 3 has replaced, so the game goes on waiting
        // for request 2.
        host.Requests[1].Answer(level);
        Assert.Equal((GAME_STATE.LOADING, 0), (game.State(), Levels));
        host.Requests[2].Answer(level);
        SceneObject first = game.gameObj!;
        game.Reset();
        Assert.False(first.Alive);
        // Reset has removed the level and asked for it again. An empty answer builds nothing and
        // leaves the game loading.
        host.Requests[3].Answer(null);
        Assert.Equal((GAME_STATE.LOADING, 0), (game.State(), Levels));
    }

    [Fact]
    public void A_sound_that_comes_long_after_what_it_belongs_to_is_not_played()
    {
        SoundClip clip = Bundle.Open(Host.Bundles + "casualgame/snarvel/game/art/sounds/chainfinish.wav")!.LoadAll<SoundClip>()[0];
        host.Open(game, 1);
        List<string> played = [];
        foreach (string name in (string[])["soon", "late"]) game.LoadEffect(name, _ => played.Add(name));
        host.Step(10);
        // Request 0 is the level itself, which is not answered here; 1 and 2 are the two sounds.
        host.Requests[1].Answer(clip);
        host.Step(100);
        host.Requests[2].Answer(clip);
        Assert.Equal(["soon"], played);
    }

    [Fact]
    public void The_host_may_open_the_next_level_inside_a_message()
    {
        host.Open(game, "<object name='Level'><WembricMain/><GrassGameController/></object>");
        host.OnMessage = message =>
        {
            // The first message keeps this handler and closes the game, which sends "Close" from
            // inside. That one removes the handler before it opens the next level, so later
            // messages start nothing more.
            host.OnMessage = message == "Finish" ? host.OnMessage : null;
            if (message == "Finish") game.Close();
            else host.Open(game, "<object name='Next'><WembricMain/><GrassGameController/></object>");
        };
        game.Finish();
        Assert.Equal(["Finish True True 0", "Close"], host.Messages);
        Assert.Equal("Next(Clone)", Assert.Single(SceneObject.FindAll<WembricMain>()).Name);
        Assert.Equal(GAME_STATE.PLAYING, game.State());
        // The old level's closing must not undo the physics that the new level set in the midst of
        // it.
        Assert.Equal(new Vector2(0, 8), host.World.Physics2D.Gravity);
    }

    sealed class Quitter : Component
    {
        /// <summary>
        /// Static, because the game builds the component from a template and the test never holds
        /// that copy.
        /// </summary>
        public static IFGame Game = null!;
        protected override void OnCreated() => Game.Close();
    }

    [Fact]
    public void Nothing_stays_of_a_game_that_is_closed_while_it_comes_or_whose_host_fails()
    {
        Quitter.Game = game;
        SceneObject hasty = SceneObject.CreateTemplate("hasty");
        hasty.Add<Quitter>();
        // The answer comes at once, so the game is closed while its Open is still running.
        game.Open(1, (_, answer) => answer(hasty), host.Hear);
        Assert.Equal((GAME_STATE.NONE, 0), (game.State(), SceneObject.FindAll<Quitter>().Length));

        game.Open(1, (_, answer) => answer(level), host.Hear);
        host.OnMessage = _ => throw new InvalidOperationException("the host's script is broken");
        // The host's error reaches the caller, but the level has to be gone all the same.
        Assert.Throws<InvalidOperationException>(game.Close);
        Assert.Equal((GAME_STATE.NONE, 0), (game.State(), Levels));
    }

    [Fact]
    public void Scripts_drive_a_game_and_can_be_one()
    {
        using Lua lua = new();
        lua.Types.Add(typeof(IFGame).Assembly);
        lua.Types.Add(typeof(KestrinEnter).Assembly);
        lua.Set("template", level);
        lua.Run("""
            said = {}
            local game = native.Kestrin.KestrinEnter()
            game:Open(4, function(path, done) said[#said + 1] = path:match("lurq_%d") done(template) end,
                function(message, values) said[#said + 1] = values and message .. #values .. tostring(values[0]) or message end)
            if game:State() == native.ryx.GAME_STATE.PLAYING then said[#said + 1] = "playing" end
            game:Fail()
            game:Close()
            text = table.concat(said, " ")

            mine = {Open = function(self, level, load, tell) self.level = level tell("Finish", {true, 5}) end, State = function() return 4 end}
            """, "host");
        // "Finish3false" is the message, the number of its values and the first of them, which the
        // script reads at index 0.
        Assert.Equal("lurq_4 playing Finish3false Close", lua.Get<string>("text"));

        IFGame scripted = lua.Get<IFGame>("mine")!;
        host.Open(scripted, 9);
        Assert.Equal(["Finish True 5"], host.Messages);
        // The script's plain 4 arrives as FINISH, and the 9 shows that Open got the script's own
        // table as self.
        Assert.Equal((GAME_STATE.FINISH, 9), (scripted.State(), lua.Get<int>("mine.level")));
    }
}
