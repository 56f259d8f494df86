/*
 * Tests the parts of Utility that deal with the scene: putting elements of a page over objects in
 * the world, setting layers, reading colours, and loading assets from bundle files. Open builds
 * the page and camera that the placing tests share, with numbers chosen so that positions can be
 * worked out by hand. PosASyn does the same placing frame after frame, until it is told to stop or
 * an object is gone. The bundle test asks for one bundle by three ways of loading and collects the
 * answers as texts.
 */
using System.Numerics;
using Engine;
using Engine.Tests;
using Ostra.Base;
using Ostra.Script;

namespace Framework.Tests;

using Utility = Ostra.Script.Utility; // here, because there is also a namespace of that name

/// <summary>Elements that keep to something in the world, and assets straight from bundle files.</summary>
public sealed class SceneServiceTests
{
    /// <summary>A screen of 540 by 960; the camera sees 9 units of the world across, so that one is 60 pixels.</summary>
    static (Page, Camera) Open()
    {
        Page page = new();
        // An orthographic size of 8 is half the height: 16 units on 960 pixels make 60 pixels a
        // unit, and 540 / 60 gives 9 across.
        Camera camera = new SceneObject("Camera").Add<Camera>();
        (camera.Orthographic, camera.OrthographicSize) = (true, 8);
        camera.Transform.Position = new(0, 0, -10);
        return (page, camera);
    }

    [Theory]
    [InlineData(CanvasMode.Overlay)]
    [InlineData(CanvasMode.Camera)]
    public void An_element_is_put_over_an_object(CanvasMode mode)
    {
        (Page page, Camera camera) = Open();
        using Page _ = page;
        (page.Canvas.Camera, page.Canvas.Distance, page.Canvas.Mode) = (camera, 10, mode);
        SceneObject hero = new("hero");
        hero.Transform.Position = new(1, 2, 0);
        LayoutRect tag = page.Put<Image>("tag", new(0, 0, 10, 10)).Layout;
        // With both anchors in the middle, AnchoredPosition counts from the middle of the canvas.
        tag.AnchorMin = tag.AnchorMax = new(0.5f, 0.5f);

        // From the middle of the canvas, in its units.
        float scale = page.Canvas.Layout.LocalRect.Width / 540;
        Assert.True(Utility.SyncPosUI(hero.Transform, camera, page.Canvas, tag, new(0, 5)));
        // The hero at (1, 2) is 60 and 120 pixels from the middle. These are scaled to canvas
        // units, and the offset is added afterwards, unscaled.
        AssertNear(new Vector2(60, 120) * scale + new Vector2(0, 5), tag.AnchoredPosition);
        Vector3 place = Utility.SyncW2UI(new(-1, 0, 0), camera, page.Canvas, tag, new(1, 0));
        AssertNear(new Vector2(-60, 0) * scale + new Vector2(1, 0), tag.AnchoredPosition);
        AssertNear(new(place.X, place.Y), tag.AnchoredPosition);
        // The middle of the screen is (270, 480), and one unit to the left takes away 60. In
        // overlay mode this is not checked.
        AssertNear(new(210, 480), Utility.Panelform2ScreenSpace(camera, tag).Min, mode == CanvasMode.Camera);

        hero.Active = false;
        Vector2 before = tag.AnchoredPosition;
        // An inactive object still counts as there: the answer is true, but the element is left
        // where it was.
        Assert.True(Utility.SyncPosUI(hero.Transform, camera, page.Canvas, tag, default));
        // Without a camera the offset alone comes back, and the element does not move.
        Assert.Equal(new(3, 4, 0), Utility.SyncW2UI(default, null, page.Canvas, tag, new(3, 4)));
        Assert.Equal(before, tag.AnchoredPosition);
        EngineObject.DestroyNow(hero);
        // False tells the caller that the object is gone, so that it can stop following.
        Assert.False(Utility.SyncPosUI(hero.Transform, camera, page.Canvas, tag, default));
    }

    static void AssertNear(Vector2 expected, Vector2 actual, bool applies = true)
    {
        if (applies) Assert.True(Vector2.Distance(expected, actual) < 1.5f, $"expected {expected}, was {actual}");
    }

    [Fact]
    public void Tags_follow_until_something_is_gone()
    {
        (Page page, Camera camera) = Open();
        using Page _ = page;
        SceneObject a = new("a"), b = new("b");
        LayoutRect tagA = page.Put<Image>("tag a", new(0, 0, 10, 10)).Layout, tagB = page.Put<Image>("tag b", new(0, 0, 10, 10)).Layout;
        PosASyn follower = new SceneObject("follower").Add<PosASyn>();
        follower.SyncPosUI(a.Transform, camera, page.Canvas, tagA);
        int id = follower.SyncPosUI(b.Transform, camera, page.Canvas, tagB, new(0, 7));
        page.Frames();
        // Both objects stand at the origin, so the tags differ by the offset alone.
        AssertNear(new(0, 7), tagB.AnchoredPosition - tagA.AnchoredPosition);

        // One follower is ended by its id, the other by the loss of its object. The frames that
        // follow must not fail, and tag b must stay although b has moved.
        follower.RemoveId(id);
        EngineObject.DestroyNow(a);
        b.Transform.Position = new(1, 0, 0);
        Vector2 before = tagB.AnchoredPosition;
        page.Frames(2);
        Assert.Equal(before, tagB.AnchoredPosition);
    }

    [Fact]
    public void Colours_are_read_and_layers_reach_every_descendant()
    {
        // Eight hex digits are needed, alpha last: 80 is 128 of 255. Six digits or a letter beyond
        // F throw.
        Assert.Equal(new Color(1, 0, 0, 128 / 255f), Utility.HexToColor("FF000080"));
        Assert.ThrowsAny<Exception>(() => Utility.HexToColor("FF0000"));
        Assert.ThrowsAny<Exception>(() => Utility.HexToColor("GG000000"));

        using World world = new();
        SceneObject root = new("root"), child = new("child", new SceneObject("between", root.Transform).Transform);
        Utility.SetLayer(root, 5);
        Assert.Equal((5, 5), (root.Layer, child.Layer));
    }

    [Fact]
    public void A_downloaded_bundle_goes_before_the_one_that_came_with_the_program()
    {
        using BundleStage stage = new BundleStage([.. BundleStage.Parts("hero"), ("hero/b.xml", """<Part text="b"/>""")]).Start();
        List<string> answers = [];
        // Starts a coroutine and gives it three steps, by which time its callback has been called.
        void Run(System.Collections.IEnumerator steps)
        {
            Dispatcher.Run(steps);
            stage.Step(3);
        }
        void Ask(string bundle)
        {
            Part? asset = (Part?)Utility.LoadAssetFile(bundle, "b", typeof(Part), out string path, out Bundle? opened);
            answers.Add($"{(asset ? asset.text : "none")} {path.Split("file:///").Length - 1} {opened?.AssetNames.Count}");
            opened?.Close(true);
            Run(Utility.LoadAssetFileAsync(bundle, "hero", (found, _, opened) =>
            {
                answers.Add(found is Part part ? part.text : "none");
                opened?.Close(true);
            }));
            Run(Utility.LoadAllAssetAsync(bundle, (all, _, opened) =>
            {
                answers.Add(all?.Length.ToString() ?? "none");
                opened?.Close(true);
            }));
        }
        Ask("hero");
        Assert.Equal(["b 0 2", "hero", "2"], answers);

        answers.Clear();
        string cached = BgDownloadFileMgr.GetCurNewCachingDataPath("hero");
        Directory.CreateDirectory(Path.GetDirectoryName(cached)!);
        File.Move(stage.House.BuiltIn + "hero", cached);
        Ask("hero");
        Assert.Equal(["b 1 2", "hero", "2"], answers);
        Assert.DoesNotContain(stage.Log.Lines, line => line.Level >= LogLevel.Error);

        answers.Clear();
        Ask("nobody");
        // No bundle was opened, so the count after the last space is empty. The callbacks are
        // still called, with nothing in hand.
        Assert.Equal(["none 0 ", "none", "none"], answers);
        Assert.Contains(stage.Log.Lines, line => line.Text.StartsWith("Load File failed:") && line.Text.EndsWith("/nobody"));
    }
}
