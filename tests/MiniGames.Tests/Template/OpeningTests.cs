/*
 * Drives whole games the way a host would and checks what they leave behind. Open hands a game its
 * assets at once or, if late is set, queues the requests in the host until Answer serves them;
 * Play alternates frames and answers until the game has started. The long theory runs its
 * sequences one after another on the same game, so something left by one shows up in the next. The
 * other tests compare the messages a host hears and what a script may patch.
 */
using System.Text;
using ryx;
using Scripting;
using D = DovrikEnter;
using T = TraxenEnter;
using V = VelkorEnter;

namespace MiniGames.Tests.Template;

/// <summary>What hosts do to a game, in each of the template's games, with an answer at once and with a late one.</summary>
public sealed class OpeningTests : IDisposable
{
    readonly Host host = new();
    /// <summary>
    /// The camera and the sky stand for what the host had before the game came. Field initializers
    /// run in order, so the host exists before both.
    /// </summary>
    readonly SceneObject hostCamera = new("Host's camera") { Tag = "MainCamera" };
    readonly Material sky = new(Shader.Find("Sky")!);
    bool late;

    /// <summary>
    /// Camera, sky and sleep setting are put into a known state here, as the tests check that
    /// closing a game brings them back.
    /// </summary>
    public OpeningTests()
    {
        hostCamera.Add<Camera>();
        Screen.NeverSleeps = false;
        host.World.Drawing.Sky = sky;
    }

    public void Dispose() => host.Dispose();

    public static TheoryData<string, bool> Copies =>
        new() { { "V", false }, { "V", true }, { "T", false }, { "T", true }, { "D", false }, { "D", true } };

    /// <summary>
    /// Text requests get a small table with one row, and others get a root made for that request,
    /// since a game takes over what it is given.
    /// </summary>
    void Open(Copy copy) => copy.Game.Open(3, (path, answer) =>
    {
        EngineObject asset = path.EndsWith(".txt") ? new TextAsset(Encoding.UTF8.GetBytes("notes\nUnitsID\tSkinId\n0\t0\n")) : copy.Root();
        if (late) host.Requests.Add((path, answer));
        else answer(asset);
    }, host.Hear);

    void Answer(Copy copy)
    {
        // The loop walks a copy of the list: if an answer led to another request, adding to the
        // list during the loop would throw.
        foreach ((string path, Action<EngineObject?> answer) in host.Requests.ToArray())
            answer(path.EndsWith(".txt") ? new TextAsset(Encoding.UTF8.GetBytes("notes\nUnitsID\tSkinId\n0\t0\n")) : copy.Root());
        host.Requests.Clear();
    }

    /// <summary>Until everything has come and started.</summary>
    void Play(Copy copy)
    {
        // Several rounds are needed because a late answer can lead to steps that only happen a
        // frame later.
        for (int i = 0; i < 8; i++)
        {
            host.Step();
            Answer(copy);
        }
    }

    static int Roots => World.Current.Scenes.All.Sum(scene => scene.Roots.Count);

    [Theory, MemberData(nameof(Copies))]
    public void Whatever_the_host_does_the_game_plays_and_leaves_nothing(string name, bool answersLate)
    {
        late = answersLate;
        Copy copy = Copy.Of(name);
        // Both counts are taken before the first opening and are the measure for all sequences
        // below.
        int roots = Roots, listeners = copy.Listeners();

        void PlaysAndEnds(string sequence)
        {
            Play(copy);
            Assert.True(copy.Open("MainWindow"), sequence);
            Assert.Equal(GAME_STATE.PLAYING, copy.Game.State());
            copy.Game.Close();
            // The counts are compared a few frames after Close, not in the same one, which leaves
            // time for pending removals.
            host.Step(3);
            Assert.True((roots, listeners) == (Roots, copy.Listeners()), $"{sequence}: {Roots} roots, {copy.Listeners()} listeners stay");
            Assert.True(hostCamera.Active && World.Current.Drawing.Sky == sky && !Screen.NeverSleeps, sequence);
        }

        Open(copy);
        PlaysAndEnds("opened and closed");

        // The game is closed once before a frame has passed and once after one. Answers that
        // arrive later must not bring it to life, nor leave their roots in the scene.
        Open(copy);
        copy.Game.Close();
        Play(copy);
        Open(copy);
        host.Step();
        copy.Game.Close();
        PlayNothing("closed while it loads");

        // With late answers both openings have requests pending, and only one game may come of
        // them.
        Open(copy);
        Open(copy);
        PlaysAndEnds("opened twice in a row");

        Open(copy);
        Play(copy);
        Open(copy);
        PlaysAndEnds("opened again while it plays");

        Open(copy);
        Play(copy);
        // Fail sends Finish, whose handler closes the game; that sends the farewell, whose handler
        // opens it again. The handler removes itself before this opening, or the Close in
        // PlaysAndEnds would open yet another game.
        host.OnMessage = message =>
        {
            host.OnMessage = message == "Finish" ? host.OnMessage : null;
            if (message == "Finish") copy.Game.Close();
            else Open(copy);
        };
        copy.Game.Fail();
        PlaysAndEnds("closed inside its result and opened inside the farewell");

        // The root has been handed over but no frame has run, so Reset meets a game that hasn't
        // started.
        Open(copy);
        Answer(copy);
        copy.Game.Reset();
        PlaysAndEnds("begun again before it began");

        Open(copy);
        Play(copy);
        copy.Game.Fail();
        copy.Game.Reset();
        PlaysAndEnds("begun again after a result");

        void PlayNothing(string sequence)
        {
            Play(copy);
            Assert.True((GAME_STATE.NONE, roots, listeners) == (copy.Game.State(), Roots, copy.Listeners()), sequence);
            Assert.True(hostCamera.Active && World.Current.Drawing.Sky == sky, sequence);
        }
    }

    /// <summary>
    /// Three messages per game are expected: the failure, the win after Reset and the farewell. The
    /// first Win adds none, as a result is already out, and neither do Pause and Resume. The Finish
    /// messages differ in their values from game to game.
    /// </summary>
    [Fact]
    public void Each_game_reports_in_its_own_way_and_once_until_it_begins_again()
    {
        foreach (string name in (string[])["V", "T", "D"])
        {
            Copy copy = Copy.Of(name);
            Open(copy);
            Play(copy);
            copy.Game.Fail();
            copy.Game.Pause();
            copy.Game.Resume();
            copy.Win(); // what goes on behind the result is none of the host's business
            copy.Game.Reset();
            copy.Win();
            copy.Game.Close();
        }
        Assert.Equal(["Finish False False 0", "Finish True True 100", "Close", "Finish False 0", "Finish True 100", "Close",
            "Finish False False 51", "Finish True True 0", "Close"], host.Messages);
    }

    [Fact]
    public void A_script_changes_one_game_and_not_the_others()
    {
        using Lua lua = new();
        foreach (Type type in (Type[])[typeof(IFGame), typeof(V.VelkorEnter), typeof(T.TraxenEnter), typeof(D.DovrikEnter)])
            lua.Types.Add(type.Assembly);
        // The patched Close sets maxLevel and then calls the replaced method through base, so the
        // game still ends. The other two patches do nothing at all, which disables the methods.
        lua.Run("""
            hotfix(native.DovrikEnter.DovrikEnter, "Close", function(self) self.maxLevel = 5 base(self):Close() end)
            hotfix(native.DovrikEnter.WindowMgr, "CloseWindow", function() end)
            hotfix(native.DovrikEnter.Util, "SetScale", function() end)
            """, "patch");
        foreach (string name in (string[])["V", "D"])
        {
            Copy copy = Copy.Of(name);
            Open(copy);
            Play(copy);
            copy.Hide("MainWindow");
            // Only D's CloseWindow is patched, so its window stays open while V's closes.
            Assert.Equal(name == "D", copy.Open("MainWindow"));
            copy.Game.Close();
            Assert.Equal(GAME_STATE.NONE, copy.Game.State());
        }
        Assert.Equal(["Close", "Close"], host.Messages);
        Assert.Equal(5, D.DovrikEnter.Instance.maxLevel);
        D.DovrikEnter.Instance.maxLevel = 30; // as it was
        // V's scale of 2 remains, because D's SetScale has been emptied and the 3 has no effect.
        V.Util.SetScale(hostCamera.Transform, 2);
        D.Util.SetScale(hostCamera.Transform, 3);
        Assert.Equal(new Vector3(2), hostCamera.Transform.LocalScale);
        // Called without a function, hotfix takes the patches off again; they sit on types that
        // other tests use.
        lua.Run("""
            hotfix(native.DovrikEnter.DovrikEnter, "Close") hotfix(native.DovrikEnter.WindowMgr, "CloseWindow")
            hotfix(native.DovrikEnter.Util, "SetScale")
            """, "patch");
    }
}
