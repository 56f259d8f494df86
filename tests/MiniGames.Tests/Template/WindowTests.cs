/*
 * Runs games with their windows, masks, effects and pools and looks at what would be seen on
 * screen. Play opens a game whose root is handed over at once, with a chosen window move, and
 * steps a few frames; tests then act through the Copy or directly on the game's managers. Tests
 * that open a game also close it, because its managers are singletons shared with other tests.
 */
using Ulvane;
using D = DovrikEnter;
using T = TraxenEnter;

namespace MiniGames.Tests.Template;

public sealed class WindowTests : IDisposable
{
    readonly Host host = new();

    public void Dispose() => host.Dispose();

    Copy Play(string name, string animation)
    {
        Copy copy = Copy.Of(name);
        // Text requests are answered with null, so these games start without their tables.
        copy.Game.Open(1, (path, answer) => answer(path.EndsWith(".txt") ? null : copy.Root(animation)), host.Hear);
        host.Step(5);
        return copy;
    }

    /// <summary>
    /// Each of the three games is paired with every move but Custom.
    /// </summary>
    public static TheoryData<string, string> Moves
    {
        get
        {
            TheoryData<string, string> all = [];
            foreach (string copy in (string[])["V", "T", "D"])
                foreach (OpenAnimType type in Enum.GetValues<OpenAnimType>())
                    if (type != OpenAnimType.Custom) all.Add(copy, type.ToString());
            return all;
        }
    }

    [Theory, MemberData(nameof(Moves))]
    public void A_window_that_opens_while_it_closes_is_seen(string name, string animation)
    {
        Copy copy = Play(name, animation);
        // With the scale at 0 game time stands still, so a move that depended on it would never
        // finish.
        Clock.Scale = 0; // windows move while the game stands still
        for (int round = 0; round < 2; round++)
        {
            copy.Hide("MainWindow");
            // Three frames are meant to leave the closing move under way when the window is shown
            // again. Whatever is left of that move must not shrink or fade the window afterwards,
            // hence the check for full scale and alpha. The second round repeats this on a window
            // that has been through it once.
            host.Step(3);
            copy.Show("MainWindow");
            host.Step(60);
            GameWindow window = copy.Window("MainWindow")!;
            Assert.True(copy.Open("MainWindow"));
            Assert.Equal((Vector3.One, 1f), (window.Transform.LocalScale, window.Get<ElementGroup>()!.Alpha));
        }
        copy.Hide("MainWindow");
        host.Step(60);
        Assert.False(copy.Open("MainWindow"));
        copy.Game.Close();
    }

    [Theory, InlineData("V"), InlineData("T"), InlineData("D")]
    public void A_window_that_is_asked_for_before_the_games_root_is_there_opens_later(string name)
    {
        // Before the opening there is no root to find the window in, so the answer is null. Having
        // asked too early must not spoil the later opening.
        Assert.Null(Copy.Of(name).Window("MainWindow"));
        Copy copy = Play(name, "None");
        Assert.True(copy.Open("MainWindow"));
        copy.Game.Close();
    }

    [Fact]
    public void An_effect_without_a_rectangle_takes_an_anchored_place()
    {
        Copy copy = Play("D", "None");
        // The pool of the test root holds no effects, so one is added under the name of its
        // ParticleType, in the Prefab object directly below the pool.
        SceneObject particles = new("Particles", D.DovrikEnter.Instance.poolGO!.Transform.Find("Prefab"));
        new SceneObject("Fx_hit", particles.Transform).Add<Particles>();
        LayoutRect layer = (LayoutRect)copy.Window("MainWindow")!.Transform.Parent!;
        SceneObject shown = D.ParticleMgr.Instance.CreateParticle(D.ParticleType.Fx_hit, new Vector2(3, 4), layer)!;
        // The two-dimensional place (3, 4) becomes the local position with a depth of 0.
        Assert.Equal((new Vector3(3, 4, 0), true), (shown.Transform.LocalPosition, shown.Active));
        host.Step(600);
        Assert.False(shown.Active); // it went back to the pool
        copy.Game.Close();
    }

    [Fact]
    public void Windows_borrow_masks_and_lie_before_them()
    {
        Copy copy = Play("T", "None");
        copy.Show("BattleWindow");
        Transform battle = copy.Window("BattleWindow")!.Transform, main = copy.Window("MainWindow")!.Transform, layer = battle.Parent!;
        // Lists the active children in their order within the layer, where a later one lies before
        // an earlier one. Each window must directly follow its mask.
        string Shown() => string.Join(' ', layer.Children.ToArray().Where(each => each.SceneObject.Active).Select(each => each.Name));
        Assert.Equal("Mask Win_MainWindow Mask Win_BattleWindow", Shown());
        copy.Hide("MainWindow");
        copy.Show("LoadingWindow");
        Assert.Equal("Mask Win_BattleWindow Mask Win_LoadingWindow", Shown());
        // Inactive children are counted here too: the mask of the hidden MainWindow was used again
        // for LoadingWindow, and no third was made.
        Assert.Equal(2, layer.Children.ToArray().Count(each => each.Name == "Mask"));
        Assert.False(main.SceneObject.Active);
        copy.Game.Close();
    }

    [Fact]
    public void One_bonus_is_taken_before_a_battle_and_all_are_offered_again()
    {
        const string slot = "<object><object name='btn'><Image/><Button/></object></object>";
        Copy copy = Copy.Of("D");
        SceneObject root = copy.Root();
        // The slots are put into MainWindow before the game opens, so they are there when the
        // window starts. The same root then answers whatever the game asks for.
        Host.Make($"<object name='Root'><object name='boosts'><object name='Upgrade'>{slot}{slot}{slot}</object></object></object>")
            .Transform.SetParent(root.Transform.Find("Pool/UI/Win_MainWindow"), false);
        copy.Game.Open(1, (_, answer) => answer(root), host.Hear);
        host.Step(3);
        List<object> taken = [];
        D.Send.RegisterMsg(D.SendType.BeforeBattleBonus, Take);
        Button[] buttons = copy.Window("MainWindow")!.GetAllInChildren<Button>();
        // The second of three buttons stands for IncreasingGloves. One click locks all three, and
        // only the way through Battle back to Main frees them.
        buttons[1].OnClick.Invoke();
        Assert.All(buttons, button => Assert.False(button.Interactable));
        D.GameStateMgr.Instance.SwitchState(GameState.Battle);
        D.GameStateMgr.Instance.SwitchState(GameState.Main);
        Assert.All(buttons, button => Assert.True(button.Interactable));
        D.Send.UnregisterMsg(D.SendType.BeforeBattleBonus, Take);
        Assert.Equal([D.BonusType.IncreasingGloves], taken);
        copy.Game.Close();

        void Take(object[] values) => taken.Add(values[0]);
    }

    [Fact]
    public void A_template_that_is_asked_for_never_wakes()
    {
        Copy copy = Play("T", "None");
        // The template lies below the inactive pool object, so it isn't active in the hierarchy
        // and its components don't wake.
        SceneObject thing = T.LocalAssetMgr.Instance.Load_Prefab("Thing")!;
        Assert.False(thing.ActiveInHierarchy);
        SceneObject made = T.GameObjectPool.Instance.CreateObject("thing", thing, Vector3.One, Quaternion.Identity);
        Assert.True(made.ActiveInHierarchy);
        // A collected object is handed out again under the same name instead of a new copy, and
        // closing the game destroys it.
        T.GameObjectPool.Instance.CollectObject(made);
        Assert.Same(made, T.GameObjectPool.Instance.CreateObject("thing", thing, Vector3.Zero, Quaternion.Identity));
        copy.Game.Close();
        Assert.False(made.Alive);
    }
}
