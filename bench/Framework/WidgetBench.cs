/*
 * Measures two parts of the game's interface code by themselves. List fills a scrolling table from
 * a Lua script, moves it down and back up frame by frame, and times each world step. Board times
 * path finding over an empty grid and over one whose walls force a long detour.
 */
using System.Diagnostics;
using Engine;
using Ostra.Game;
using Ostra.Script;
using Scripting;
using UI.WidgetExtend;

namespace Framework.Bench;

/// <summary>A list of 10,000 records flung from end to end, and ways over a large board.</summary>
static class WidgetBench
{
    public static void Run()
    {
        List();
        Board();
    }

    static void List()
    {
        const int records = 10_000, frames = 600, flings = 5;
        using World world = new();
        SceneObject canvas = new("canvas", layout: true);
        canvas.Add<Canvas>();
        ScrollRectTable list = new SceneObject("list", canvas.Transform, layout: true).Add<ScrollRectTable>();
        SceneObject row = new("row", list.Transform, layout: true);
        // monos and names go together by position, which is how the script reaches this Text with
        // row:Get('name').
        row.Add<ScrollRectItem>().monos = [row.Add<Text>()];
        row.Get<ScrollRectItem>()!.names = ["name"];
        (list.columns, list.pageSize, list.renderPerFrames) = (1, 8, 8);
        Lua lua = LuaEnvironment.LuaEnv!;
        lua.Set("list", list);
        lua.Set("count", records);
        lua.Run("""
            records = {}
            for i = 1, count do records[i] = {name = 'Record ' .. i} end
            list.onItemRender = function(row, index, record) row:Get('name').text = record.name end
            list.data = records
            """, "bench");
        // A second of game time passes first, so that setting up the rows is not timed and the
        // height read below is that of the filled list.
        for (int i = 0; i < 60; i++) world.Step(1 / 60.0);

        double[] times = [.. Enumerable.Repeat(double.MaxValue, frames)]; // the best of each frame, without what disturbed it
        float end = list.Layout!.Size.Y;
        for (int fling = 0; fling < flings; fling++)
            for (int frame = 0; frame < frames; frame++)
            {
                // Runs from 0 to end and back: frame 0 gives 0, frame 150 half of end, frame 300
                // end, frame 450 half again.
                list.Layout.AnchoredPosition = new(0, end * (1 - MathF.Abs(1 - 2f * frame / frames)));
                long start = Stopwatch.GetTimestamp();
                world.Step(1 / 60.0);
                times[frame] = Math.Min(times[frame], Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            }
        Measure.Print($"a frame of {records:N0} records flung past", $"{times.Average():0.00} ms",
            $"the longest {times.Max():0.00} ms (wanted: under 4)");
    }

    static void Board()
    {
        int[,] open = new int[100, 100], walls = new int[100, 100];
        // Walls stand at x = 3, 7, 11 up to 99, each with one gap, by turns at y = 99 and y = 0.
        // The last has its gap at (99, 99), so the goal stays free.
        for (int x = 3; x < 100; x += 4)
            for (int y = 0; y < 99; y++) walls[x, x % 8 == 3 ? y : y + 1] = 1;
        foreach ((string name, int[,] grid) in ((string, int[,])[])[("an open board", open), ("a winding one", walls)])
        {
            // The Maze is built inside the timed call, so its construction counts too.
            double time = Measure.Best(200, () => new Maze(grid).FindPath(new(0, 0), new(99, 99), true));
            Measure.Print($"a way over {name} of 100 by 100", $"{time * 1000:0.00} ms", "(wanted: under 1 ms)");
        }
    }
}
