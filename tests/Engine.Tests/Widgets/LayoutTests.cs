/*
 * Checks automatic layout by building small trees under one 300 by 100 box and comparing the
 * outcome with numbers worked out by hand. Add hangs elements into the box, the group under test
 * arranges them, and Places runs a world step before it reads them back as text. Two nested
 * elements take part in the measuring: Restless changes the tree while it is asked, and Wish
 * counts the questions. The last test compares gradual updates of random trees with a complete
 * rebuild. xUnit makes a new instance for each test, so world and box start afresh every time.
 */
namespace Engine.Tests;

public sealed class LayoutTests : IDisposable
{
    /// <summary>
    /// Stands before box because field initializers run in order, and box is made without being
    /// told its world.
    /// </summary>
    readonly World world = new();
    readonly SceneObject box = new("box", layout: true);

    public LayoutTests() => box.Layout!.SizeDelta = new(300, 100);
    public void Dispose() => world.Dispose();

    /// <summary>
    /// The size given here lasts only while the parent group leaves it alone; ControlWidth or
    /// ControlHeight on the group replaces it.
    /// </summary>
    LayoutRect Add(float width, float height, Transform? parent = null)
    {
        SceneObject o = new("element", parent ?? box.Transform, layout: true);
        o.Layout!.SizeDelta = new(width, height);
        return o.Layout;
    }

    /// <summary>Left, top, width and height of each child, from the upper left corner.</summary>
    string Places(Transform? of = null)
    {
        // The step comes first, so that changes made since the last one are laid out before they
        // are read.
        world.Step(0.02);
        LayoutRect outer = (LayoutRect)(of ?? box.Transform);
        List<string> all = [];
        foreach (Transform t in outer.Children)
        {
            Rect r = ((LayoutRect)t).LocalRect;
            // Position plus MinX and MaxY is the child's upper left corner; taking away the
            // parent's own corner makes it independent of both pivots.
            Vector2 corner = new Vector2(t.LocalPosition.X + r.MinX, t.LocalPosition.Y + r.MaxY)
                - new Vector2(outer.LocalRect.MinX, outer.LocalRect.MaxY);
            // Turns y to count downwards. Subtracting from 0 gives a plain 0 at the top edge,
            // where a minus sign would give negative zero, printed as -0.
            all.Add($"{corner.X:0},{0 - corner.Y:0} {r.Width:0}x{r.Height:0}");
        }
        return string.Join("; ", all);
    }

    [Fact]
    public void A_row_places_its_elements_and_follows_every_change()
    {
        HorizontalGroup row = box.Add<HorizontalGroup>();
        (row.Spacing, row.Padding) = (10, new(5, 0, 5, 20));
        LayoutRect a = Add(50, 20), b = Add(100, 30);
        // The padding leaves 5 at the left and right, 20 above and 0 below, so b starts at 5 + 50
        // + 10 = 65.
        Assert.Equal("5,20 50x20; 65,20 100x30", Places());
        row.Alignment = TextAlignment.LowerRight;
        // The row ends at 295 and is 50 + 10 + 100 wide, which puts a at 135. The tops are 100 -
        // 20 and 100 - 30.
        Assert.Equal("135,80 50x20; 195,70 100x30", Places());
        a.SizeDelta = new(80, 20);
        Assert.Equal("105,80 80x20; 195,70 100x30", Places());
        b.SceneObject.Active = false;
        // The row is now a alone, at 295 - 80 = 215. Places still lists b, which keeps its last
        // place while inactive.
        Assert.Equal("215,80 80x20; 195,70 100x30", Places());
        b.SceneObject.Active = true;
        b.MoveToFront();
        box.Layout!.SizeDelta = new(320, 100);
        // b is now the first child, so it comes first in the row and in the text: 315 - 190 = 125,
        // then 125 + 100 + 10 = 235.
        Assert.Equal("125,70 100x30; 235,80 80x20", Places());
        row.Reverse = true;
        // Only the places swap. The order of the children stays, so b is still listed first.
        Assert.Equal("215,70 100x30; 125,80 80x20", Places());
        row.Reverse = false;
        b.AnchoredPosition += new Vector2(1000, 0);
        b.SceneObject.Add<LayoutSize>().Ignore = true;
        // Without b the row ends at 315 again with a alone, 315 - 80 = 235. b's own place doesn't
        // matter here, so just the end is compared.
        Assert.EndsWith("; 235,80 80x20", Places());
    }

    [Theory] // three elements: at least 20 and at best 100; always 50; a share of what is left
    [InlineData(300, "0,0 100x100; 100,0 50x100; 150,0 150x100")]
    [InlineData(110, "0,0 60x100; 60,0 50x100; 110,0 0x100")]
    [InlineData(50, "0,0 20x100; 20,0 50x100; 70,0 0x100")]
    public void Elements_share_the_room(float width, string expected)
    {
        HorizontalGroup row = box.Add<HorizontalGroup>();
        (row.ControlWidth, row.ControlHeight, row.ExpandHeight) = (true, true, true);
        foreach ((float min, float preferred, float flexible) in new[] { (20f, 100f, -1f), (50, 50, -1), (-1, -1, 1) })
        {
            // The 7 by 7 must not show in any result, since the row controls both sizes. A length
            // of -1 is one that this element leaves unset.
            LayoutSize size = Add(7, 7).SceneObject.Add<LayoutSize>();
            (size.Min, size.Preferred, size.Flexible) = (new(min, -1), new(preferred, -1), new(flexible, -1));
        }
        box.Layout!.SizeDelta = new(width, 100);
        // At 300 the preferred 100 + 50 fit, and the third takes the other 150. At 110 the minimum
        // of 70 leaves 40, so the first gets 20 + 40 = 60. At 50 all keep their minimum and the
        // row runs over to 70.
        Assert.Equal(expected, Places());
    }

    [Fact]
    public void Sizes_grow_from_a_text_to_the_outermost_group_also_on_demand()
    {
        VerticalGroup column = box.Add<VerticalGroup>();
        (column.Spacing, column.ControlHeight, column.ControlWidth) = (5, true, true);
        box.Add<FitToContent>().Height = true;
        Transform inner = Add(0, 0);
        HorizontalGroup row = inner.SceneObject.Add<HorizontalGroup>();
        (row.ControlHeight, row.ControlWidth) = (true, true);
        Text text = Add(0, 0, inner).SceneObject.Add<Text>();
        (text.FontSize, text.text) = (20, "一二三四五六");
        LayoutRect last = Add(0, 0);
        last.SceneObject.Add<LayoutSize>().Preferred = new(40, 30);

        float line = Font.Standard.GetLineHeight(20);
        world.Step(0.02);
        // The 35 are the spacing of 5 and the preferred 30 of the last element.
        Assert.Equal(line + 35, box.Layout!.Size.Y, 0.01f);
        // Six characters, each as wide as the font size of 20.
        Assert.Equal(120, text.Layout.Size.X, 0.01f);

        text.text = "一二三四五六七八九十一二三四五六七八九十"; // wider than the box: a second line
        // No step runs in between, so this call alone must carry the new height from the text
        // through row and column to the box. Twenty characters need 400 of the 300 there are.
        LayoutBuilder.RebuildNow(box.Layout);
        Assert.Equal(line * 2 + 35, box.Layout.Size.Y, 0.01f);
    }

    [Fact]
    public void A_grid_fills_rows_or_columns()
    {
        GridGroup grid = box.Add<GridGroup>();
        (grid.CellSize, grid.Spacing) = (new(90, 40), new(10, 10));
        for (int i = 0; i < 4; i++) Add(1, 1);
        // Three cells take 3 * 90 + 2 * 10 = 290 of 300, so the fourth opens a new row at 40 + 10.
        Assert.Equal("0,0 90x40; 100,0 90x40; 200,0 90x40; 0,50 90x40", Places());
        grid.Rows = 2;
        // With a fixed number of rows the cells run downwards first, so the second lies below the
        // first.
        Assert.Equal("0,0 90x40; 0,50 90x40; 100,0 90x40; 100,50 90x40", Places());
        (grid.Rows, grid.Columns, grid.Alignment) = (0, 2, TextAlignment.UpperCenter);
        // Rows at 0 no longer counts, and the cells run sideways again. Two columns are 190 wide,
        // which leaves (300 - 190) / 2 = 55 at the left.
        Assert.Equal("55,0 90x40; 155,0 90x40; 55,50 90x40; 155,50 90x40", Places());
    }

    /// <summary>
    /// Adds a sibling whenever it is asked, until the parent has five children, and then destroys
    /// one, so the children change under the group that is measuring them. It is the first child
    /// itself, so Child(3) is always another one.
    /// </summary>
    sealed class Restless : Element, ILayoutSize
    {
        public LayoutLengths GetLengths(int axis)
        {
            if (Transform.parent!.ChildCount < 5) new SceneObject("more", Transform.parent, layout: true);
            else EngineObject.DestroyNow(Transform.parent.Child(3).SceneObject);
            return new(10, 10);
        }
    }

    [Fact]
    public void A_tree_that_changes_while_it_is_laid_out_does_no_harm()
    {
        (box.Add<HorizontalGroup>().ControlWidth, box.Get<HorizontalGroup>()!.ControlHeight) = (true, true);
        Add(1, 1).SceneObject.Add<Restless>();
        int errors = Log.ErrorCount;
        for (int i = 0; i < 5; i++) world.Step(0.02);
        Assert.Equal(errors, Log.ErrorCount);
    }

    /// <summary>A wish that counts how often it is asked for.</summary>
    sealed class Wish : Element, ILayoutSize
    {
        [Runtime] public Vector2 size;
        [Runtime] public int asked;

        public LayoutLengths GetLengths(int axis)
        {
            // Both axes count, so the number is good for telling zero from more than zero, not for
            // counting layouts.
            asked++;
            return new(0, size[axis]);
        }
    }

    [Fact]
    public void What_a_change_does_not_concern_is_not_laid_out_again()
    {
        box.Add<VerticalGroup>().ControlHeight = true;
        List<Wish> wishes = [];
        for (int i = 0; i < 10; i++)
        {
            LayoutRect row = Add(100, 10);
            row.SceneObject.Add<HorizontalGroup>().ControlHeight = true;
            wishes.Add(Add(10, 10, row).SceneObject.Add<Wish>());
        }
        world.Step(0.02);
        foreach (Wish w in wishes) w.asked = 0;
        wishes[3].size = new(10, 50);
        // size is a plain field, so its change has to be announced.
        LayoutBuilder.MarkForRebuild(wishes[3].Layout);
        world.Step(0.02);
        // Row 3 grows to 50 and the rows below it move down, but their wishes must not be asked
        // again for that.
        Assert.Equal([3], Enumerable.Range(0, 10).Where(i => wishes[i].asked > 0));
        Assert.Equal(50, wishes[3].Layout.Size.Y);
    }

    [Fact]
    public void After_any_changes_all_is_as_if_it_were_laid_out_whole()
    {
        for (int seed = 0; seed < 100; seed++)
        {
            // The seed decides the whole run, and the failure message names it, so a failing tree
            // can be built again.
            Random random = new(seed);
            SceneObject root = new("root", layout: true);
            root.Layout!.SizeDelta = new(500, 500);
            Arranged(root);
            List<LayoutRect> all = [root.Layout];
            for (int step = 0; step < 40; step++)
            {
                // n starts at 0, 1 or 2 and runs down to 0, which makes one to three changes
                // before each step.
                for (int n = random.Next(3); n >= 0; n--) Change(all[random.Next(all.Count)]);
                world.Step(0.02);
                string now = State();
                // The step has laid out what the changes called for; a complete rebuild must then
                // find nothing left to move.
                LayoutBuilder.RebuildNow(root.Layout);
                Assert.True(now == State(), $"seed {seed}, step {step}:\n{now}\n{State()}");
            }
            EngineObject.DestroyNow(root);

            string State() =>
                string.Join("; ", all.Select(r => $"{r.AnchoredPosition.X:0},{r.AnchoredPosition.Y:0} {r.Size.X:0}x{r.Size.Y:0}"));

            void Change(LayoutRect at)
            {
                SceneObject o = at.SceneObject;
                if (o.Get<LayoutGroup>() is { Alive: true } group)
                {
                    if (random.Next(3) == 0) group.Padding = new(random.Next(9));
                    if (random.Next(3) == 0 && group is LineGroup line) line.Spacing = random.Next(9);
                    // Stops the tree at 41 elements, while padding and spacing go on changing.
                    if (all.Count > 40) return;
                    LayoutRect child = Add(random.Next(50), random.Next(50), at);
                    all.Add(child);
                    if (random.Next(2) == 0) Arranged(child.SceneObject);
                    else child.SceneObject.Add<Wish>().size = new(random.Next(50), random.Next(50));
                }
                else if (random.Next(4) == 0) o.Active = !o.Active;
                else
                {
                    // Each element got either a group or a Wish when it was added, so one without
                    // a group has a Wish here.
                    o.Get<Wish>()!.size = new(random.Next(50), random.Next(50));
                    LayoutBuilder.MarkForRebuild(at);
                }
            }

            void Arranged(SceneObject o)
            {
                LineGroup group = random.Next(2) == 0 ? o.Add<HorizontalGroup>() : o.Add<VerticalGroup>();
                (group.ControlWidth, group.ControlHeight, group.ExpandWidth) = (true, true, random.Next(2) == 0);
                if (random.Next(3) == 0) o.Add<FitToContent>().Height = true;
            }
        }
    }
}
