/*
 * Drives a ScrollRectTable whose records and row drawing live in Lua. The constructor places the
 * list in a window of 400 by 800 and defines fill and the render handler, which writes record name
 * and index into the row object's name. Tests fill or edit the records, scroll by moving the
 * content, let frames pass and compare Shown with Names. Shown reads the rows' names by height and
 * leaves out those at x -1000 or further left, which count as hidden.
 */
using System.Numerics;
using Engine;
using Engine.Tests;
using Ostra.Script;
using Scripting;
using UI.WidgetExtend;

namespace Framework.Tests.Ui;

/// <summary>Lists of Lua records, drawn by Lua. Each row's object is named after what it shows.</summary>
public sealed class ScrollTableTests : IDisposable
{
    /// <summary>
    /// Together they make a step of 100 per row, and n rows need n * 100 + 10 of height.
    /// </summary>
    const float RowHeight = 90, Padding = 10;

    readonly Page page = new();
    readonly Lua lua = LuaEnvironment.LuaEnv!;
    readonly ScrollRectTable list;
    readonly LayoutRect content;

    public ScrollTableTests()
    {
        LayoutRect view = page.Put<Image>("view", new(0, 0, 400, 800)).Layout;
        list = page.Put<ScrollRectTable>("list", new(0, 800, 400, 800), view);
        content = list.Layout!;
        // Anchors and pivot at the top left make a growing AnchoredPosition.Y scroll towards later
        // records.
        content.AnchorMin = content.AnchorMax = content.Pivot = new(0, 1);
        content.AnchoredPosition = default;
        ScrollRectItem row = page.Put<ScrollRectItem>("row", new(0, 0, 380, RowHeight), content);
        row.Layout!.AnchorMin = row.Layout.AnchorMax = new(0, 1);
        row.Layout.Pivot = new(0.5f);
        (list.columns, list.pageSize, list.padding, list.renderPerFrames) = (1, 8, new(Padding), 8);
        lua.Set("list", list);
        // The index given to the handler starts at 1, as Lua tables do, while the list's own
        // methods count from 0.
        lua.Run("""
            function fill(count)
                records = {}
                for i = 1, count do records[i] = {name = 'r' .. i} end
                list.data = records
            end
            drawn = 0
            list.onItemRender = function(item, index, record)
                drawn = drawn + 1
                item.SceneObject.Name = record.name .. '@' .. index
            end
            """, "test");
    }

    public void Dispose() => page.Dispose();

    object?[] Run(string script) => lua.Run(script, "test");

    /// <summary>What is seen, from top to bottom.</summary>
    string Shown() => string.Join(' ', list.repositionTileList.Where(r => r.Transform.LocalPosition.X > -1000)
        .OrderByDescending(r => r.Transform.LocalPosition.Y).Select(r => r.Name));

    static string Names(int from, int count) => string.Join(' ', Enumerable.Range(from, count).Select(i => $"r{i}@{i}"));

    void ScrollBy(float rows) => content.AnchoredPosition += new Vector2(0, rows * (RowHeight + Padding));

    [Fact]
    public void A_few_rows_show_any_part_of_a_long_list()
    {
        Run("fill(10000)");
        page.Frames(2);
        Assert.Equal((Names(1, 8), 10000 * (RowHeight + Padding) + Padding), (Shown(), content.Size.Y));
        foreach (float way in (float[])[1, 2, 7, 8, 300, -1, -9, -305, 0.4f, 0.7f])
        {
            ScrollBy(way);
            page.Frames(3);
            // The cast drops the fraction: at 340 the first row is 4, and after another 0.7 rows,
            // at 410, it is 5.
            int first = (int)(content.AnchoredPosition.Y / (RowHeight + Padding)) + 1;
            Assert.Equal(Names(first, 8), Shown());
        }
        // Eight row objects serve all 10000 records; scrolling must reuse them and create no more.
        Assert.Equal(8, list.repositionTileList.Count);

        // A row that changes every frame is drawn for its last record alone.
        list.renderPerFrames = 1;
        Run("list:Refresh() drawn = 0");
        for (int frame = 0; frame < 500; frame++)
        {
            // 500 frames of 19 rows end at row 9500, so 9501 is the first one shown.
            ScrollBy(19);
            page.Frames();
        }
        page.Frames(8);
        Assert.Equal(Names(9501, 8), Shown());
        // One row per frame allows 500 draws while scrolling and 8 while settling; fewer than 8
        // would mean that a visible row was never drawn for its record.
        Assert.InRange((int)Run("return drawn")[0]!, 8, 508);
    }

    [Fact]
    public void A_list_that_is_pulled_past_its_start_within_one_frame_shows_its_beginning()
    {
        Run("fill(100)");
        page.Frames();
        ScrollBy(50);
        page.Frames();
        // From 50 rows down to 3 before the start: the first index must be held at the beginning
        // and not turn negative.
        ScrollBy(-53);
        page.Frames();
        Assert.Equal(Names(1, 8), Shown());
    }

    [Fact]
    public void Records_come_and_go()
    {
        Run("fill(9)");
        page.Frames(2);
        ScrollBy(1);
        page.Frames(2);
        Assert.Equal(Names(2, 8), Shown());

        // Indexes count from 0, so 8 and 7 are r9 and r8. Going from the higher to the lower keeps
        // the second index valid after the first removal.
        Run("list:RemoveDataAt(8) list:RemoveDataAt(7) list:Refresh(0, -1)");
        page.Frames(2);
        Assert.Equal(Names(2, 6), Shown()); // no row is left of what was removed

        // Seven records remain: inserting at 0 returns 0, -1 appends and returns 8, and an index
        // out of range removes nothing and returns -1.
        Assert.Equal([0, 8, -1],
            Run("return list:InsertData({name = 'first'}, 0), list:InsertData({name = 'last'}, -1), list:RemoveDataAt(99)"));
        Run("list:Refresh()");
        page.Frames(2);
        Assert.Equal("first@1 r1@2 r2@3 r3@4 r4@5 r5@6 r6@7 r7@8", Shown());
        ScrollRectItem third = list.repositionTileList.Single(r => r.Name == "r2@3");
        // The template row is no row of the list, so it has no index and gives -1.
        Assert.Equal((2, -1), (list.GetIndex(third), list.GetIndex(list.tileItem)));
        lua.Set("third", third);
        Run("records[3].name = 'new' list:Refresh(third)");
        page.Frames(2);
        Assert.Equal("new@3", third.Name);
        // The count falls from 9 to 8 in the script's own table, so the list edits the records it
        // was given and keeps no copy.
        Assert.Equal([2, 8], Run("return list:RemoveChild(third), #records"));
    }

    [Fact]
    public void Data_may_be_there_before_the_first_frame()
    {
        SceneObject empty = new("empty");
        (list.emptyItem, list.tileSize) = (empty, new(0.5f, 0, 0));
        // No frame has passed yet, so setting data has to work before the list's first update; a
        // tileSize of 0.5 is half the window's 400.
        Run("fill(3)");
        page.Frames(2);
        Assert.Equal((Names(1, 3), false, 200f), (Shown(), empty.Active, list.itemRect.Width));
        Assert.Equal(3 * (RowHeight + Padding) + Padding, content.Size.Y);
        Run("fill(4)");
        Assert.Equal(200, list.itemRect.Width); // still half of the window, whatever the table's size became
        Run("fill(0) list:Refresh()");
        page.Frames(2);
        Assert.Equal(("", true, Padding), (Shown(), empty.Active, content.Size.Y));
        // Inserting must also work when there is no data table at all.
        Run("list.data = nil list:InsertData({name = 'a'}, 0) list:Refresh()");
        page.Frames(2);
        Assert.Equal(("a@1", false), (Shown(), empty.Active));
    }

    [Fact]
    public void A_list_that_runs_upwards_shows_the_record_asked_for()
    {
        list.direction = ScrollRectTable.Direction.Up;
        Run("fill(100)");
        page.Frames(2);
        Run("list:ScrollTo(20)");
        page.Frames(3);
        // ScrollTo counts from 0, so 20 is r21. A row's position is its centre, hence half a row
        // down to its lower edge.
        float below = list.repositionTileList.Single(r => r.Name == "r21@21").Transform.Position.Y - RowHeight / 2;
        Assert.Equal(content.Parent!.Position.Y, below - 800, 0.5f);
    }

    [Fact]
    public void Rows_take_the_width_that_their_window_has_now()
    {
        // Stretched anchors with no extra width tie the content's width to the window's, so 600
        // later gives rows of 300.
        LayoutRect window = (LayoutRect)content.Parent!;
        (content.AnchorMin, content.AnchorMax, content.SizeDelta) = (new(0, 1), new(1, 1), new(0, 800));
        list.tileSize = new(0.5f, 0, 0);
        Run("fill(3)");
        page.Frames(2);
        Assert.Equal(200, list.itemRect.Width);
        window.SizeDelta = new(600, 800);
        page.Frames(1);
        Run("list:Refresh()");
        Assert.Equal(300, list.itemRect.Width);
        Run("fill(4) list:Refresh()");
        Assert.Equal(300, list.itemRect.Width);
    }

    [Fact]
    public void Nothing_to_step_by_is_no_step()
    {
        (list.padding, list.columns) = (default, 0);
        // With no padding, no columns and a template without size, the step between rows is zero,
        // and dividing the scroll position by it must not log errors or move headIndex.
        list.tileItem = content.Child(0).SceneObject.Get<ScrollRectItem>();
        list.tileItem!.Layout!.SizeDelta = default;
        int errors = Log.ErrorCount;
        Run("fill(3)");
        page.Frames(3);
        Assert.Equal((errors, 0), (Log.ErrorCount, list.headIndex));
    }

    [Fact]
    public void Scrolling_leaves_no_garbage()
    {
        // This handler stores a number, since building a name for the row would itself allocate
        // and hide what the list does.
        Run("fill(10000) list.onItemRender = function(item, index, record) item.fdata = index end");
        page.Frames(20);
        // A first round of scrolling takes the one-time allocations, so the measured round shows
        // the steady state.
        for (int i = 0; i < 50; i++) Scroll();
        Assert.InRange(Garbage.Of(() =>
        {
            for (int i = 0; i < 50; i++) Scroll();
        }), 0, 50 * 40);

        void Scroll()
        {
            ScrollBy(1);
            page.Frames();
        }
    }
}
