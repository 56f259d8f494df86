/*
 * Checks how transforms turn, nest, order their siblings and keep their place, and how layout
 * rects take their size from a parent. The tests build small trees in the current World, change
 * one link or value and read the results, often with no world.Step between, so a change above must
 * show below at once. Adding an Image gives an object another transform; that is why
 * SceneObject.Transform is read anew after it, and an old one is kept only to show that it has
 * lost its hold.
 */
namespace Engine.Tests;

public sealed class TransformTests : IDisposable
{
    readonly World world = new();
    public void Dispose() => world.Dispose();

    /// <summary>
    /// Angles are compared as plain numbers too, so 0 and 360 would not match.
    /// </summary>
    static void Near(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 1e-3f, $"expected {expected}, got {actual}");

    [Fact]
    public void Turns_are_left_handed_and_read_back_from_0_to_360()
    {
        Near(Vector3.UnitX, Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(0, 90, 0))); // a quarter to the right
        Near(-Vector3.UnitY, Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(90, 0, 0))); // looking down
        // Each is already in the form that is read back: 350 is a pitch of -10, and at a pitch of
        // 90, where yaw and roll turn about the same axis, the roll reads 0.
        foreach (Vector3 a in new Vector3[] { new(10, 20, 30), new(350, 180, 90), new(0, 0, 270), new(90, 40, 0), new(300, 359, 1) })
            Near(a, Angles.Of(Angles.ToRotation(a)));
        // (3, 0, 4) has length 5, so its direction is (0.6, 0, 0.8).
        Near(new(0.6f, 0, 0.8f), Vector3.Transform(Vector3.UnitZ, Angles.Looking(new(3, 0, 4), Vector3.UnitY)));
    }

    [Fact]
    public void Objects_lie_in_one_another_only_as_deep_as_the_program_can_walk()
    {
        SceneObject top = new("top");
        Transform down = top.Transform;
        // 999 below the top make 1000 levels, the deepest tree allowed.
        for (int i = 1; i < 1000; i++) down = new SceneObject("down", down).Transform;
        Assert.Throws<InvalidOperationException>(() => new SceneObject("too deep", down));
        Assert.Throws<InvalidOperationException>(() => EngineObject.Copy(top, down));
        // Here the tree would grow at its upper end to 1001 levels, so the height below the moved
        // object has to count, not just the depth above it.
        Assert.Throws<InvalidOperationException>(() => top.Transform.Parent = new SceneObject("above").Transform); // built from below
        Assert.Equal(1000, EngineObject.Copy(top).GetAllInChildren<Transform>().Length);
        // Two trees of full depth go through a step, and one is then destroyed: the limit must
        // leave enough stack for these walks.
        world.Step(0.1);
        EngineObject.DestroyNow(top);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Siblings_stand_in_their_order_whoever_comes_moves_and_leaves(bool children)
    {
        // The fixed seed makes a failure repeatable.
        RandomSource random = new(1);
        Transform? parent = children ? new SceneObject("parent").Transform : null;
        List<Transform> expected = [];
        for (int i = 0; i < 2000; i++)
        {
            // An empty list forces an addition, so at is a valid index in the other branches.
            int wish = expected.Count == 0 ? 0 : random.Range(0, 6), at = random.Range(0, Math.Max(1, expected.Count));
            // In the first 1000 rounds three of six wishes add and two remove; after that two add
            // and three remove. Wish 3 moves in both halves.
            if (wish < 3 - i / 1000) expected.Add(new SceneObject("o", parent).Transform); // many come, then most leave
            else if (wish == 3)
            {
                Transform moved = expected[at];
                expected.RemoveAt(at);
                // The index counts the places without the moved one, which expected has already
                // lost, so the highest value puts it last.
                moved.SiblingIndex = at = random.Range(0, expected.Count + 1);
                expected.Insert(at, moved);
            }
            else
            {
                // Wish 4 takes the second from the front, or the only one there is, so that the
                // front is hit often even in a long list.
                at = wish == 4 ? Math.Min(1, expected.Count - 1) : at;
                EngineObject.DestroyNow(expected[at].SceneObject);
                expected.RemoveAt(at);
            }
            Transform[] seen = parent?.Children.ToArray() ?? [.. world.Scenes.Current.Roots.Select(root => root.Transform)];
            Assert.Equal(expected, seen);
            Assert.Equal(Enumerable.Range(0, seen.Length), seen.Select(t => t.SiblingIndex));
        }
    }

    [Fact]
    public void A_destroyed_object_moves_nobody()
    {
        SceneObject gone = new("gone"), first = new("first"), last = new("last"), child = new("child", first.Transform);
        // The transform that last has before Image replaces it. Moving this one to the front must
        // leave last where it is.
        Transform plain = last.Transform;
        last.Add<Image>(); // which gives it another transform
        EngineObject.DestroyNow(gone);
        EngineObject.DestroyNow(child);
        foreach (SceneObject o in new[] { gone, child })
        {
            o.Transform.MoveToEnd();
            o.KeepAcrossScenes();
            o.MoveToCurrentScene();
            // None of the three calls brings a destroyed object back into a scene.
            Assert.Equal((null, 0), (o.Scene, o.Transform.SiblingIndex));
        }
        plain.MoveToFront();
        Assert.Equal([first, last], world.Scenes.Current.Roots);
        // A destroyed parent does not make its new child inactive.
        Assert.True(new SceneObject("orphan", gone.Transform).ActiveInHierarchy);
        Assert.Empty(world.Scenes.Kept.Roots);
        Assert.Equal((0, 1), (first.Transform.SiblingIndex, last.Transform.SiblingIndex));
    }

    [Fact]
    public void Moving_an_ancestor_moves_everything_below()
    {
        Transform a = new SceneObject("a").Transform;
        Transform b = new SceneObject("b", a).Transform;
        Transform c = new SceneObject("c", b).Transform;
        c.LocalPosition = new(1, 0, 0);
        // Read once before the ancestors change, so that a stored result would show as stale
        // further down.
        Near(new(1, 0, 0), c.Position);
        a.LocalAngles = new(0, 0, 90);
        b.LocalScale = new(2);
        // Scale 2 takes (1, 0, 0) to (2, 0, 0), and the quarter turn about z takes that to (0, 2,
        // 0).
        Near(new(0, 2, 0), c.Position);
        c.SetParent(null);
        Near(new(0, 2, 0), c.Position);
        Near(new(2), c.WorldScale);
        Near(new(0, 0, 90), c.WorldAngles);
        c.SetParent(a, keepWorldPlacement: false);
        // The local place (0, 2, 0) is kept, and a's quarter turn makes it (-2, 0, 0).
        Near(new(-2, 0, 0), c.Position);
    }

    [Fact]
    public void Everything_stays_in_place_when_an_object_gets_a_part_of_the_user_interface()
    {
        SceneObject panel = new("panel"), mark = new("mark", panel.Transform);
        panel.Transform.LocalPosition = new(1, 2, 3);
        mark.Transform.LocalPosition = new(1, 0, 0);
        Near(new(2, 2, 3), mark.Transform.Position);
        // A child that has left must not come back when the children pass to the new transform.
        EngineObject.DestroyNow(new SceneObject("leaver", panel.Transform));
        panel.Add<Image>();
        Near(new(2, 2, 3), mark.Transform.Position);
        SceneObject late = new("late", panel.Transform);
        world.Step(0);
        Assert.Equal([mark.Transform, late.Transform], panel.Transform.Children.ToArray());
        // Proves that mark hangs on the new transform and did not merely keep its old place.
        panel.Transform.LocalPosition = default;
        Near(new(1, 0, 0), mark.Transform.Position);
        panel.Transform.LocalScale = new(2);
        Near(new(2), EngineObject.Copy(mark, null, keepWorldPlacement: true).Transform.WorldScale);
        Assert.Throws<InvalidOperationException>(() => EngineObject.Destroy(panel.Transform));
    }

    [Fact]
    public void A_layout_rect_follows_its_parents_size_at_once()
    {
        LayoutRect outer = (LayoutRect)new SceneObject("outer", null, layout: true).Transform;
        LayoutRect inner = (LayoutRect)new SceneObject("inner", outer, layout: true).Transform;
        outer.SizeDelta = new(200, 100);
        (inner.AnchorMin, inner.AnchorMax) = (default, Vector2.One);
        (inner.OffsetMin, inner.OffsetMax) = (new(10, 20), new(-30, -40));
        // The anchors span the parent, so the offsets cut 200 - 10 - 30 = 160 and 100 - 20 - 40 =
        // 40.
        Assert.Equal(new(160, 40), inner.Size);
        outer.SizeDelta = new(300, 200);
        Assert.Equal(new(260, 140), inner.Size);
        // In x it runs from 10 to 270 of 300, with its middle at 140, 10 short of the parent's; in
        // y from 20 to 160 of 200, with its middle at 90, again 10 short.
        Near(new(-10, -10, 0), inner.Position);
        inner.LocalPosition = new(5, 5, 0);
        Assert.Equal(new(5, 5), inner.AnchoredPosition);
        // The size can be set outright although the anchors still span the parent of 300 by 200.
        inner.Size = new(50, 50);
        Assert.Equal(new(50, 50), inner.Size);
        inner.Pivot = default;
        Assert.Equal(new(0, 0, 50, 50), inner.LocalRect);
    }
}
