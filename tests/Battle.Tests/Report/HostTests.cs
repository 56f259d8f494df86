/*
 * A made-up game, a Lua table called entry, is opened in the arena of the running real game, and
 * the tests watch which screens and texts the player then sees. Play defines the table with
 * harmless defaults and lets each test replace some functions; the Lua global tell holds the
 * arena's listener, through which a test reports the end of a level. Time passes only through
 * game.Step and StepUntil, so the step counts decide what may have appeared. The game is shared by
 * the collection, so Dispose leads home and tests put back the native functions they replaced.
 */
using Ostra.Script;

namespace Battle.Tests;

/// <summary>What the home screen and the arena do with a game, whatever that does. The game is a table of the test.</summary>
[Collection(nameof(RealGame))]
public sealed class HostTests(RealGame game) : IDisposable
{
    const string Screen = "battle/screen"; // any bundle

    public void Dispose()
    {
        // The next test starts from the home screen, so the way back has to be finished here and
        // not merely begun.
        game.Run("require('arena').back()");
        game.StepUntil(RealGame.IsHome);
        game.Run("package.loaded.stubborn = nil");
    }

    /// <summary>Opens a game whose functions are those of a script.</summary>
    void Play(string functions)
    {
        game.Start();
        // Errors from before don't count; tests compare the number that their own game causes.
        game.Errors.Clear();
        // In Lua a later definition replaces an earlier one, so the inserted functions override
        // just the defaults they name. won returns the first result, so tell('Finish', {true})
        // reports a won level.
        game.Run($$"""
            PLAYING, LOADING = native.ryx.GAME_STATE.PLAYING, native.ryx.GAME_STATE.LOADING
            entry = {}
            function entry:State() return PLAYING end
            function entry:Open(level, load, hear) tell = hear load("{{Screen}}", function() end) end
            function entry:Close() end
            function entry:Reset() end
            {{functions}}
            Open("arena", {game = {id = "battle", levels = 3, rest = 1, entry = entry, won = function(results) return results[1] end}, level = 1})
            """);
        game.Step(60);
    }

    /// <summary>
    /// Hidden and destroyed objects count as not found, so a null here means that the player can't
    /// see it.
    /// </summary>
    static SceneObject? Find(string path) => SceneObject.Find(path) is { Alive: true, ActiveInHierarchy: true } found ? found : null;
    static string? Notice => Find("/Home(Clone)/screen/notice/text")?.Get<Text>()!.text;

    /// <summary>
    /// The failures come while opening, later in the load callback, from a bundle that doesn't
    /// exist, and from opening and closing both. The missing bundle raises no script error, hence
    /// 0; in the last case both are counted, hence 2.
    /// </summary>
    [Theory]
    [InlineData("function entry:Open() error 'broken' end", 1)]
    [InlineData("function entry:Open(level, load) load('battle/screen', function() error 'broken' end) end", 1)]
    [InlineData("function entry:Open(level, load) load('nowhere', function() end) end function entry:State() return LOADING end", 0)]
    [InlineData("function entry:Open() error 'broken' end function entry:Close() error 'broken, too' end", 2)]
    public void Who_opened_a_game_that_fails_is_home_again_and_reads_why(string functions, int errors)
    {
        Play(functions);
        game.StepUntil(RealGame.IsHome);
        Assert.Contains("Battle", Notice);
        Assert.Equal(errors, game.Errors.Count);
    }

    [Fact]
    public void A_screen_that_fails_leads_home()
    {
        game.Start();
        // This screen fails when closed as well, which must not keep the player from going to
        // other screens afterwards.
        game.Run("package.loaded.stubborn = {open = function() error 'no way' end, close = function() error 'nor back' end} Open 'stubborn'");
        game.Step(60);
        Assert.NotNull(Notice);
        game.Run("Open 'workshop'");
        game.StepUntil(() => Find("/Workshop(Clone)") != null);
        game.Run("Open 'home'");
        game.StepUntil(RealGame.IsHome);
        // The notice was for the failed screen and must not turn up again on a later visit.
        Assert.Null(Notice);
    }

    [Fact]
    public void The_end_of_a_play_isn_t_shown_over_the_next_one()
    {
        Play("");
        game.Run("tell('Finish', {true})");
        // After 20 steps the result is still to come. Beginning again must drop it, or it would
        // cover the new play 60 steps later.
        game.Step(20);
        Click("bar/again");
        game.Step(60);
        Assert.Null(Find("/Arena(Clone)/result"));
        game.Run("tell('Finish', {true})");
        // The same message does bring the result if nobody begins again, so the null above wasn't
        // just too early.
        game.Step(40);
        Assert.NotNull(Find("/Arena(Clone)/result"));
    }

    [Fact]
    public void Of_two_buttons_in_one_frame_the_first_one_counts()
    {
        Play("function entry:Open(level, load, hear) opened, tell = level, hear load('battle/screen', function() end) end");
        game.Run("tell('Finish', {true})");
        game.Step(60);
        string[] buttons = ["home", "next"];
        // Two fingers press in one frame and release in one frame, with home posted first.
        for (int finger = 0; finger < 2; finger++) Input.Post(InputEvent.Press(Middle(buttons[finger]), finger: finger));
        game.Step(1);
        for (int finger = 0; finger < 2; finger++) Input.Post(InputEvent.Release(Middle(buttons[finger]), finger: finger));
        game.Step(1);
        // opened holds the level of the last opening; 2 would mean that the next button had worked
        // too.
        game.Run("assert(opened == 1)");
        game.StepUntil(RealGame.IsHome);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Of_a_double_click_the_next_level_hears_nothing()
    {
        Play("function entry:Open(level, load, hear) opened, tell = level, hear load('battle/screen', function() end) end");
        game.Run("tell('Finish', {true})");
        game.Step(60);
        // The place is taken once, because the button is gone after the first click.
        Vector2 next = Middle("next");
        foreach (bool heard in (bool[])[true, false])
        {
            Input.Post(InputEvent.Press(next));
            game.Step(1);
            // The second press falls on the same spot while the next level is opening and must not
            // reach the game's input.
            Assert.Equal(heard, Input.ButtonHeld(0));
            Input.Post(InputEvent.Release(next));
            game.Step(1);
            // 2 after the first click and still 2 after the second, not 3.
            game.Run("assert(opened == 2)");
        }
    }

    /// <summary>It may have a long way, as in this test: nothing comes before it is told to.</summary>
    [Fact]
    public void Whoever_waits_for_the_next_level_reads_so_and_can_go_back()
    {
        // state is nil at first, so the first level counts as playing at once; setting it later
        // holds the second one back.
        Play("""
            function entry:State() return state or PLAYING end
            function entry:Open(level, load, hear) tell = hear load('battle/screen', function() state = PLAYING end) end
            """);
        // From here on, loading only stores the callback in come, so the next level waits until
        // the test calls it.
        game.Run("""
            tell('Finish', {true})
            hotfix(native.Ostra.Base.AssetLoader, "LoadAssetAsync", function(_, _, done) come = done end)
            """);
        game.Step(60);
        game.Run("state = LOADING");
        Click("result/panel/buttons/next");
        game.Step(2);
        Assert.Null(Find("/Arena(Clone)")); // the window keeps its picture
        // The waiting text comes only after a while, so that a short wait shows no flicker of it.
        game.Step(70);
        Assert.Equal("Loading …", Find("/Arena(Clone)/waiting/text")!.Get<Text>()!.text);
        Assert.NotNull(Find("/Arena(Clone)/bar/back"));
        game.Run("come()");
        game.Step(1);
        Assert.Null(Find("/Arena(Clone)/waiting"));
        Assert.NotNull(Find("/Arena(Clone)/bar/again"));
        // Passing nil puts the native function back, which the other tests in this shared game
        // need.
        game.Run("hotfix(native.Ostra.Base.AssetLoader, 'LoadAssetAsync', nil)");
    }

    /// <summary>It may wait for sounds, too.</summary>
    [Fact]
    public void Whoever_waits_reads_what_fails_unless_the_game_begins_without_it()
    {
        // The three loads stay pending in come, by path. TroubleOf reports a failed fetch for
        // whatever lost names at that moment, so the test can move the trouble; its names count
        // from 0, unlike a Lua table. Only news is something the game can begin without.
        Play("""
            state, come, lost = LOADING, {}, 'casualgame/tessolin/res/audio/click.mp3'
            function entry:State() return state end
            function entry:BeginsWithout(path) return path == 'news' end
            function entry:Open(level, load)
                hotfix(native.Ostra.Base.AssetLoader, 'LoadAssetAsync', function(path, _, done) come[path] = done end)
                for _, path in ipairs {'battle/screen', lost, 'news'} do load(path, function() end) end
            end
            hotfix(native.Ostra.Base.AssetBundleManager, 'TroubleOf', function(names)
                for i = 0, #names - 1 do
                    if names[i] == lost then return 'fetch_failed' end
                end
            end)
            """);
        game.Step(70);
        static string Said() => Find("/Arena(Clone)/waiting/text")!.Get<Text>()!.text;
        Assert.Contains("can't be fetched", Said());
        Assert.NotNull(Find("/Arena(Clone)/waiting/again"));
        // The trouble moves to the one file that the game doesn't need, so the player is back to
        // plain waiting with nothing to try again.
        game.Run("lost = 'news'");
        game.Step(1);
        Assert.Equal("Loading …", Said());
        Assert.Null(Find("/Arena(Clone)/waiting/again"));
        // Only the screen arrives; the sound and the news are still open, but the game's own state
        // decides.
        game.Run("come['battle/screen']() state = PLAYING");
        game.Step(1);
        Assert.Null(Find("/Arena(Clone)/waiting")); // whatever still comes
        game.Run("""
            hotfix(native.Ostra.Base.AssetLoader, 'LoadAssetAsync', nil)
            hotfix(native.Ostra.Base.AssetBundleManager, 'TroubleOf', nil)
            """);
    }

    /// <summary>Some games would go on to the next one.</summary>
    [Fact]
    public void Whoever_begins_a_won_level_again_plays_the_same_one()
    {
        // opened grows by the level number with each opening, so a second opening or a wrong level
        // would show as '11' or '2'. Reset reports a won level at once, which tempts the arena to
        // go on.
        Play("""
            function entry:Open(level, load, hear) opened, tell = (opened or "") .. level, hear load('battle/screen', function() end) end
            function entry:Reset() tell('Finish', {true}) end
            """);
        // This removes the '1' of the first opening.
        game.Run("opened = ''");
        Click("bar/again");
        game.Run("assert(opened == '1')");
    }

    /// <summary>
    /// The position is used directly as the place for input events.
    /// </summary>
    static Vector2 Middle(string button) => Find($"/Arena(Clone)/result/panel/buttons/{button}")!.Transform.Position.AsVector2();

    /// <summary>
    /// The handler is called without any input event, so this works where the way of the press
    /// doesn't matter; tests about presses use Middle.
    /// </summary>
    static void Click(string path) => Find("/Arena(Clone)/" + path)!.Get<Ostra.UI.StateButton>()!.onClick.Invoke();
}
