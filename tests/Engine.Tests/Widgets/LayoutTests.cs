namespace Engine.Tests;

public sealed class LayoutTests : IDisposable
{
    readonly World world = new();
    readonly SceneObject box = new("box", layout: true);

    public LayoutTests() => box.Layout!.SizeDelta = new(300, 100);
    public void Dispose() => world.Dispose();

    LayoutRect Add(float width, float height, Transform? parent = null)
    {
        var o = new SceneObject("element", parent ?? box.Transform, layout: true);
        o.Layout!.SizeDelta = new(width, height);
        return o.Layout;
    }

    /// <summary>Left, top, width and height of each child, from the upper left corner.</summary>
    string Places(Transform? of = null)
    {
        world.Step(0.02);
        LayoutRect outer = (LayoutRect)(of ?? box.Transform);
        List<string> all = [];
        foreach (Transform t in outer.Children)
        {
            Rect r = ((LayoutRect)t).LocalRect;
            Vector2 corner = new Vector2(t.LocalPosition.X + r.MinX, t.LocalPosition.Y + r.MaxY) - new Vector2(outer.LocalRect.MinX, outer.LocalRect.MaxY);
            all.Add($"{corner.X:0},{0 - corner.Y:0} {r.Width:0}x{r.Height:0}");
        }
        return string.Join("; ", all);
    }

    [Fact]
    public void A_row_places_its_elements_and_follows_every_change()
    {
        var row = box.Add<HorizontalGroup>();
        (row.Spacing, row.Padding) = (10, new(5, 0, 5, 20));
        LayoutRect a = Add(50, 20), b = Add(100, 30);
        Assert.Equal("5,20 50x20; 65,20 100x30", Places());
        row.Alignment = TextAlignment.LowerRight;
        Assert.Equal("135,80 50x20; 195,70 100x30", Places());
        a.SizeDelta = new(80, 20);
        Assert.Equal("105,80 80x20; 195,70 100x30", Places());
        b.SceneObject.Active = false;
        Assert.Equal("215,80 80x20; 195,70 100x30", Places());
        b.SceneObject.Active = true;
        b.MoveToFront();
        box.Layout!.SizeDelta = new(320, 100);
        Assert.Equal("125,70 100x30; 235,80 80x20", Places());
        row.Reverse = true;
        Assert.Equal("215,70 100x30; 125,80 80x20", Places());
        row.Reverse = false;
        b.AnchoredPosition += new Vector2(1000, 0);
        b.SceneObject.Add<LayoutSize>().Ignore = true;
        Assert.EndsWith("; 235,80 80x20", Places());
    }

    [Theory] // three elements: at least 20 and at best 100; always 50; a share of what is left
    [InlineData(300, "0,0 100x100; 100,0 50x100; 150,0 150x100")]
    [InlineData(110, "0,0 60x100; 60,0 50x100; 110,0 0x100")]
    [InlineData(50, "0,0 20x100; 20,0 50x100; 70,0 0x100")]
    public void Elements_share_the_room(float width, string expected)
    {
        var row = box.Add<HorizontalGroup>();
        (row.ControlWidth, row.ControlHeight, row.ExpandHeight) = (true, true, true);
        foreach ((float min, float preferred, float flexible) in new[] { (20f, 100f, -1f), (50, 50, -1), (-1, -1, 1) })
        {
            var size = Add(7, 7).SceneObject.Add<LayoutSize>();
            (size.Min, size.Preferred, size.Flexible) = (new(min, -1), new(preferred, -1), new(flexible, -1));
        }
        box.Layout!.SizeDelta = new(width, 100);
        Assert.Equal(expected, Places());
    }

    [Fact]
    public void Sizes_grow_from_a_text_to_the_outermost_group_also_on_demand()
    {
        var column = box.Add<VerticalGroup>();
        (column.Spacing, column.ControlHeight, column.ControlWidth) = (5, true, true);
        box.Add<FitToContent>().Height = true;
        Transform inner = Add(0, 0);
        var row = inner.SceneObject.Add<HorizontalGroup>();
        (row.ControlHeight, row.ControlWidth) = (true, true);
        var text = Add(0, 0, inner).SceneObject.Add<Text>();
        (text.FontSize, text.text) = (20, "一二三四五六");
        LayoutRect last = Add(0, 0);
        last.SceneObject.Add<LayoutSize>().Preferred = new(40, 30);

        float line = Font.Standard.GetLineHeight(20);
        world.Step(0.02);
        Assert.Equal(line + 35, box.Layout!.Size.Y, 0.01f);
        Assert.Equal(120, text.Layout.Size.X, 0.01f);

        text.text = "一二三四五六七八九十一二三四五六七八九十"; // wider than the box: a second line
        LayoutBuilder.RebuildNow(box.Layout);
        Assert.Equal(line * 2 + 35, box.Layout.Size.Y, 0.01f);
    }

    [Fact]
    public void A_grid_fills_rows_or_columns()
    {
        var grid = box.Add<GridGroup>();
        (grid.CellSize, grid.Spacing) = (new(90, 40), new(10, 10));
        for (int i = 0; i < 4; i++) Add(1, 1);
        Assert.Equal("0,0 90x40; 100,0 90x40; 200,0 90x40; 0,50 90x40", Places());
        grid.Rows = 2;
        Assert.Equal("0,0 90x40; 0,50 90x40; 100,0 90x40; 100,50 90x40", Places());
        (grid.Rows, grid.Columns, grid.Alignment) = (0, 2, TextAlignment.UpperCenter);
        Assert.Equal("55,0 90x40; 155,0 90x40; 55,50 90x40; 155,50 90x40", Places());
    }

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
}
