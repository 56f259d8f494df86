/*
 * Tests single riddle components in a bare World, without menus or a level manager's riddle. Make
 * builds a small object tree from markup, and each test then drives the component by posted
 * pointer events or by calling its handlers directly. Time passes only through world.Step, so
 * delays and animations advance exactly as far as a test steps them. The event manager is shared
 * by the whole process, which is why Dispose makes it forget its state after each test.
 */
using System.Collections;
using ryxTessolin.RovoveRidor02.Scripts.Activity;
using ryxTessolin.Scripts.Common;
using ryxTessolin.Scripts.Level;
using Kit = ryxTessolin.RovoveRidor02.Scripts.Manager;

namespace MiniGames.Tests.BrainTeaser;

/// <summary>The rules of riddles in which something is turned, wiped, cut or tied.</summary>
public sealed class LineTests : IDisposable
{
    readonly World world = new();

    public LineTests()
    {
        // At 80 pixels a unit the window is 5 units wide and 10 high, and the camera's centre lies
        // at pixel (200, 400). The angles and positions used below rest on this.
        world.Drawing.ScreenSize = new(400, 800); // 80 pixels are a unit
        Camera camera = new SceneObject("camera") { Tag = "MainCamera" }.Add<Camera>();
        (camera.Orthographic, camera.Transform.Position) = (true, new(0, 0, -10));
    }

    public void Dispose()
    {
        Kit.EventManager.Forget();
        world.Dispose();
    }

    /// <summary>
    /// Returns the component from a copy of the markup's object, searching the copy and its
    /// children. The tests therefore work on a copied tree whose "#name" references have to point
    /// inside it.
    /// </summary>
    static T Make<T>(string markup) where T : Component
    {
        SceneObject made = EngineObject.Copy(Host.Make(markup, ryxTessolin.Scripts.BC.TessolinEnter.Instance));
        return made.GetInChildren<T>()!;
    }

    /// <summary>
    /// Steps once after each event, so that press, move and release are handled in separate frames.
    /// </summary>
    void Point(InputEvent e)
    {
        Input.Post(e);
        world.Step(0.02);
    }

    void Drag(Vector2 from, Vector2 to)
    {
        Point(InputEvent.Move(from));
        Point(InputEvent.Press(from));
        Point(InputEvent.Move(to));
        Point(InputEvent.Move(to)); // rests
        Point(InputEvent.Release(to));
    }

    /// <summary>
    /// Each way is 40 pixels, or 0.5 units, and turns the target by 37.5 degrees; clockwise reads
    /// 360 - 37.5 = 322.5. The first two start 300 pixels from the middle and the last two 100, yet
    /// the angle is the same: it follows the length of the way, not the angle seen from the centre.
    /// </summary>
    [Theory]
    [InlineData(200, 700, 240, 700, 322.5f)] // above the middle, to the right: clockwise
    [InlineData(200, 100, 240, 100, 37.5f)]
    [InlineData(100, 400, 100, 440, 322.5f)] // on the left, upwards: clockwise
    [InlineData(300, 400, 300, 440, 37.5f)]
    public void A_drag_turns_its_target_like_a_wheel(float x, float y, float toX, float toY, float angle)
    {
        DragToRotation wheel = Make<DragToRotation>("""<object><DragToRotation target="#target"/><BoxCollider2D size="20 20"/><object name="target"/></object>""");
        Drag(new(x, y), new(toX, toY));
        // A move after the release must add nothing to the angle.
        Point(InputEvent.Move(new(x, y))); // let go
        Assert.Equal(angle, wheel.target!.WorldAngles.Z, 0.01f);
    }

    [Fact]
    public void An_eraser_wipes_all_of_its_way_and_is_done_at_95_percent_of_the_picture()
    {
        Texture picture = new(100, 100);
        // Of 10,000 pixels the first 2,000 stay clear and 8,000 are opaque. The count of 2,000 is
        // checked below before anything is rubbed.
        picture.Edit()[2000..].Fill(uint.MaxValue); // the lowest fifth is clear
        DrawMask eraser = new SceneObject("eraser").Add<DrawMask>();
        // Inactive while its fields are filled, so that the copy made below wakes with target,
        // mask and size already set.
        eraser.SceneObject.Active = false;
        eraser.target = new SceneObject("picture").Add<SpriteRenderer>();
        eraser.target.Sprite = new(picture);
        eraser.mask = new SceneObject("mask").Add<SpriteMask>();
        eraser.mask.Transform.Position = new(1, 0, 0); // whatever the window's shape
        (eraser.isSquare, eraser.SquareWidth, eraser.SquareHeight) = (true, 10, 60);
        int done = 0;
        eraser = EngineObject.Copy(eraser);
        eraser.SceneObject.Active = true;
        eraser.WinBack = () => done++;
        Assert.Equal(2000, eraser.countOfTargetAlphaPixel);
        // Stops short of the right edge, so the picture isn't done yet. The second rub goes on
        // from 1.3 and takes away enough to call WinBack once.
        Rub(0.4f, 1.3f);
        Assert.Equal(0, done);
        Rub(1.3f, 1.46f);
        Assert.Equal(1, done);
        // Keeps the texture at hand, because the eraser is gone afterwards. The step lets Destroy
        // take effect, and the texture must go with its owner.
        Texture mask = eraser.maskTexture!;
        EngineObject.Destroy(eraser.SceneObject);
        world.Step(0.02);
        Assert.False(mask.Alive);

        // Jumps from one end to the other without a position in between. The strip between them is
        // wiped only if the eraser joins the press and hold points itself.
        void Rub(float from, float to)
        {
            eraser.Transform.Position = new(from, 0, 0);
            eraser.OnColliderPress();
            eraser.Transform.Position = new(to, 0, 0);
            eraser.OnColliderHold();
            eraser.OnColliderRelease();
        }
    }

    [Fact]
    public void One_brush_alone_can_wipe_enough_and_the_main_item_turns_upright()
    {
        DrawLevelBehavior0 rules = Make<DrawLevelBehavior0>("""
            <object><DrawLevelBehavior0 drawMask2="#brush" MainItem="#item"/><object name="mask"><SpriteMask/></object><object name="item" rotation="0 0 90"/>
              <object name="brush" position="-1 0 0" active="false"><CircleCollider2D radius="1"/><SpriteRenderer/><DrawMask2 mask="#mask"/></object></object>
            """);
        Texture picture = new(100, 100);
        picture.Edit().Fill(uint.MaxValue);
        // The sprites are given before the first step, so the brush finds them when the riddle
        // starts to run.
        DrawMask2 brush = rules.drawMask2![0];
        brush.mask!.Sprite = new(picture);
        brush.Get<SpriteRenderer>()!.Sprite = new(new Texture(200, 200));
        world.Step(0.2);
        // Moves 0.2 units a step from x = -1, at most to x = 1, and stops as soon as the rules
        // begin to turn the item. Reaching the end without that fails the next check.
        for (int i = 0; i < 10 && !rules.rotateBack; i++)
        {
            brush.Transform.Position += new Vector3(0.2f, 0, 0);
            world.Step(0.1);
        }
        Assert.True(rules.rotateBack);
        Assert.DoesNotContain(uint.MaxValue, brush.maskTexture!.Pixels.ToArray()); // what was left has gone, too
        Assert.Contains(uint.MaxValue, picture.Pixels.ToArray()); // others use it
        // Gives the item 0.8 seconds to turn from 90 degrees to 0. The flag must fall again once
        // it is upright.
        for (int i = 0; i < 8; i++) world.Step(0.1);
        Assert.Equal((false, 0), (rules.rotateBack, rules.MainItem!.LocalAngles.Z));
    }

    /// <summary>
    /// The verdict follows the rounded shares, not the distance of the area from 50. Areas 44 and
    /// 56 are both 6 away, but 56 shows 53% and is fair, while 44 shows 46% and isn't. In these
    /// cases shares from 47 to 53 pass.
    /// </summary>
    [Theory]
    [InlineData(45, "47% 53%", true)]
    [InlineData(56, "53% 47%", true)]
    [InlineData(55, "53% 47%", true)]
    [InlineData(44, "46% 54%", false)]
    [InlineData(57, "54% 46%", false)]
    [InlineData(40, "43% 57%", false)]
    public void A_cut_is_fair_by_the_shares_that_are_shown(int area, string shown, bool fair)
    {
        DivideLevelBehavior0 rules = Make<DivideLevelBehavior0>("""
            <object><DivideLevelBehavior0 textLeft="#left" textRight="#right"/><object name="DividedItem" active="false"/>
              <object name="left" size="9 9"><Text/></object><object name="right" size="9 9"><Text/></object></object>
            """);
        // Runs the counting animation to its end at once; what it yields is ignored, so no time
        // has to pass in the world.
        for (IEnumerator count = rules.UpdateText(area); count.MoveNext();) { }
        Assert.Equal(shown, $"{rules.textLeft!.text} {rules.textRight!.text}");
        Assert.Equal(fair, rules.Transform.Find("DividedItem")!.SceneObject.Active);
    }

    [Fact]
    public void Whoever_draws_a_line_anew_unties_both_of_its_ends()
    {
        // Index i / 2 gives items 0 and 1 index 0, items 2 and 3 index 1, items 4 and 5 index 2.
        // The right pairs are thus 0-1, 2-3 and 4-5, with the odd item on the aOrb side.
        ConnectLevelBehavior0 rules = Make<ConnectLevelBehavior0>($"""
            <object><ConnectLevelBehavior0 Line="#line" winTable="0 0; 1 1; 2 2"/><object name="line" active="false"><LineRenderer/></object>
              {string.Concat(Enumerable.Range(0, 6).Select(static i => $"""
                <object name="item{i}"><object name="good" active="false"/><object name="bad" active="false"/><object name="connetPos"/><ConnectBehavior index="{i / 2}" aOrb="{(i % 2 == 1 ? "true" : "false")}"/></object>
                """))}</object>
            """);
        Assert.Equal([false, false, false], rules.CheckWin()); // before anything is drawn

        Tie(0, 3);
        // Item 0 has index 0 and item 3 has index 1, so both ends show "bad".
        Assert.True(Shown(0, "bad") && Shown(3, "bad"));
        Tie(2, 3); // taken
        Assert.Null(Item(2).info!.target);
        Tie(1, 4); // with the line that showed 0 and 3
        Assert.Null(Item(0).info!.target);
        Assert.Null(Item(3).info!.target);
        Assert.False(Shown(0, "bad") || Shown(3, "bad"));

        // Works only if old ties are undone: 3 was freed by the line from 1 to 4, and 4 is freed
        // when 1 is tied to 0. Two of the pairs are drawn from the odd item to the even one, so
        // the direction must not matter.
        foreach ((int from, int to) in ((int, int)[])[(1, 0), (2, 3), (5, 4)]) Tie(from, to);
        Assert.Equal([true, true, true], rules.CheckWin());
        Assert.True(Shown(5, "good"));
        EngineObject.DestroyNow(rules.SceneObject);
        Assert.Empty(Kit.EventManager.Instance.Names);

        ConnectBehavior Item(int i) => rules.Transform.Find($"item{i}")!.SceneObject.Get<ConnectBehavior>()!;
        bool Shown(int i, string mark) => Item(i).Transform.Find(mark)!.SceneObject.Active;

        // Plays the pointer's calls in order. OnColliderOver is the only one that reaches the far
        // item, so it has to come before OnEndDrag, which settles the tie.
        void Tie(int from, int to)
        {
            PointerEvent e = new();
            Item(from).OnBeginDrag(e);
            Item(from).OnDrag(e);
            Item(to).OnColliderOver();
            Item(from).OnEndDrag(e);
        }
    }

    [Fact]
    public void A_hint_blinks_where_something_is_still_missing()
    {
        FindLevelBehavior0 rules = Make<FindLevelBehavior0>("""
            <object><FindLevelBehavior0 Item="#first" Target="#second"/>
              <object name="first"><object><object name="Done" active="false"/></object><object><object name="Done" active="false"/></object></object>
              <object name="second"><object><SpriteRenderer enabled="false"/><object name="Done" active="false"/></object>
                <object><SpriteRenderer enabled="false"/><object name="Done" active="false"/></object></object></object>
            """);
        rules.OnTargetClick(rules.Target!.Child(0).SceneObject);
        // The same place a second time must not raise findCount.
        rules.OnTargetClick(rules.Target.Child(0).SceneObject);
        Assert.Equal(1, rules.findCount);
        Kit.EventManager.Instance.TriggerEvent(EventDefine.SHOW_HINT);
        int changes = 0;
        bool shown = false;
        // Watches 4 seconds of blinking. Place 0 is found and has to stay marked throughout; place
        // 1 begins and ends hidden, so its changes come in pairs, and 10 to 18 of them are 5 to 9
        // blinks.
        for (int i = 0; i < 40; i++)
        {
            world.Step(0.1);
            Assert.True(Marked(0));
            if (Marked(1) != shown) changes++;
            shown = Marked(1);
        }
        Assert.InRange(changes, 10, 18);
        Assert.False(shown || rules.showHint);

        bool Marked(int i) => rules.Target!.Child(i).Find("Done")!.SceneObject.Active;
    }
}
