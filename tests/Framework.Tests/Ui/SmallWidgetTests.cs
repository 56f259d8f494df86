/*
 * Collects tests of small components: picture switching, sorting orders, a log receiver, a child
 * counter and a camera checker. Each test builds its own objects and shares nothing with the
 * others but the kind of Page they run on. Components that react to state are given frames before
 * their effect is read, while switching and ordering are checked directly after the call.
 */
using System.Numerics;
using Engine;
using Engine.Tests;
using Ostra.UI;

namespace Framework.Tests.Ui;

public sealed class SmallWidgetTests : IDisposable
{
    readonly Page page = new();

    public void Dispose() => page.Dispose();

    static Sprite Picture(string name) => new(new Texture(1, 1)) { Name = name };

    [Fact]
    public void Pictures_by_name_by_number_and_in_turns()
    {
        Sprite[] sprites = [Picture("a"), Picture("b"), Picture("c")];
        Image image = page.Put<Image>("image", new(0, 0, 10, 10));
        SpriteChange change = image.SceneObject.Add<SpriteChange>();
        (change.spriteList, change.offset) = (sprites, 1);
        page.Frames();
        string shown = image.Sprite!.Name;
        // The offset starts at index 1, b. Steps wrap both ways: 1 gives c, 1 gives a, -2 gives b,
        // and -5 from index 1 is -4, which wraps to 2, c.
        foreach (int steps in (int[])[1, 1, -2, -5]) { change.Change(steps); shown += image.Sprite.Name; }
        Assert.Equal("bcabc", shown);

        SpriteSwitcher switcher = image.SceneObject.Add<SpriteSwitcher>();
        switcher.SpriteList = sprites;
        switcher.Switch(0);
        // Three is past the last index, so picture and UseIndex stay as they were.
        switcher.Switch(3);
        Assert.Equal((0, "a"), (switcher.UseIndex, image.Sprite.Name));
        // Switching by name changes the picture but leaves UseIndex at 0, so the two can differ
        // afterwards.
        switcher.SwitchSpriteByName("c");
        Assert.Equal((0, "c"), (switcher.UseIndex, image.Sprite.Name));
    }

    [Fact]
    public void Orders_are_set_or_added()
    {
        SceneObject o = new("effects");
        SpriteRenderer[] renderers = [o.Add<SpriteRenderer>(), new SceneObject("child", o.Transform).Add<SpriteRenderer>()];
        renderers[1].SortingOrder = 5;
        ParticalOrder order = o.Add<ParticalOrder>();
        order.SetUseIncrement(true);
        order.SetOrder(10);
        // Increments start from the original orders 0 and 5; adding to the result of the first
        // call would give 30 and 35.
        order.SetOrder(20);
        Assert.Equal([20, 25], renderers.Select(r => r.SortingOrder));
        order.SetUseIncrement(false);
        order.SetOrder(3);
        Assert.Equal([3, 3], renderers.Select(r => r.SortingOrder));
    }

    [Fact]
    public void A_receiver_that_logs_does_not_hear_itself()
    {
        List<string> heard = [];
        // The handler logs from within itself, which would recurse without end if the receiver
        // heard its own message.
        new SceneObject("o").Add<LogMessageReceiver>().onRecive = (text, _, _) => { heard.Add(text); Log.Info("again " + text); };
        page.Frames();
        Log.Warning("one");
        Thread other = new(() => Log.Info("elsewhere"));
        other.Start();
        // Joining makes the other thread's message come before "two", so its absence from heard is
        // no matter of timing.
        other.Join();
        Log.Info("two");
        Assert.Equal(["one", "two"], heard);
    }

    [Fact]
    public void Extra_children_are_told_once_and_cameras_follow()
    {
        SceneObject o = new("o");
        SceneObject[] children = [.. Enumerable.Range(0, 3).Select(i => new SceneObject($"{i}", o.Transform) { Active = false })];
        List<bool> told = [];
        o.Add<ChildCountChecker>().m_OnHasExtraChild.Add(told.Add);
        // False is told at the start, true when a second child becomes active, and false when one
        // is left; 3 and the way back to 2 change nothing.
        foreach (int active in (int[])[0, 1, 2, 3, 2, 1])
        {
            for (int i = 0; i < 3; i++) children[i].Active = i < active;
            page.Frames();
        }
        Assert.Equal([false, true, false], told);

        BackGroundCameraChecker checker = new SceneObject("checker").Add<BackGroundCameraChecker>();
        // Checker and both cameras survive the load, so the change seen afterwards comes from the
        // new scene and not from lost objects.
        checker.SceneObject.KeepAcrossScenes();
        checker.m_SolidCamera = new SceneObject("plain").Add<Camera>();
        checker.m_SolidCamera.SceneObject.KeepAcrossScenes();
        SceneObject main = new("main") { Tag = "MainCamera" };
        main.KeepAcrossScenes();
        main.Add<Camera>();
        page.Frames(2);
        Assert.True(checker.m_SolidCamera.SceneObject.Active);
        page.World.Scenes.Load("next", () => []);
        page.Frames(2);
        Assert.False(checker.m_SolidCamera.SceneObject.Active);
        // Once no main camera is active, the plain one has to return within one frame.
        main.Active = false;
        page.Frames();
        Assert.True(checker.m_SolidCamera.SceneObject.Active);
    }
}
