/*
 * Checks the grid search, the route of a piece across a board and the effects of a building. Way
 * turns drawn rows into a grid and prints what Maze.FindPath returns. SlowWay searches with plain
 * lists, and Text prints both results so that random grids can be compared. The later tests build
 * scene objects in the world that the class owns and disposes of after each test.
 */
using System.Numerics;
using Engine;
using Ostra.Game;

namespace Framework.Tests.Ui;

public sealed class BoardTests : IDisposable
{
    readonly World world = new();

    public void Dispose() => world.Dispose();

    /// <summary>Rows from y = 0 on: "." is free, "#" blocked; S and E are the ends.</summary>
    static string Way(params string[] rows)
    {
        // The first row sets the width, so no later row may be longer; a missing S or E leaves
        // that end at 0,0.
        int[,] grid = new int[rows[0].Length, rows.Length];
        Point start = new(0, 0), end = new(0, 0);
        for (int y = 0; y < rows.Length; y++)
            for (int x = 0; x < rows[y].Length; x++)
                if (rows[y][x] == '#') grid[x, y] = 1;
                else if (rows[y][x] == 'S') start = new(x, y);
                else if (rows[y][x] == 'E') end = new(x, y);
        string way = "";
        // FindPath hands back the end cell, whose ParentPoint chain leads to the start, so each
        // cell is put in front of the text; without a way it is null and the text stays empty.
        for (Point? p = new Maze(grid).FindPath(start, end, true); p != null; p = p.ParentPoint) way = $"{p.X}{p.Y} {way}";
        return way.TrimEnd();
    }

    [Theory]
    [InlineData("00 10 20 30", "S..E")]
    [InlineData("00 01 02 12 22 21 20", "S#E", ".#.", "...")]
    [InlineData("", "S#E", ".#.")]
    [InlineData("10 00", "ES")]
    [InlineData("11 10 20", "..E", "#S#")] // never across a corner
    public void The_way_goes_round_walls(string way, params string[] rows) => Assert.Equal(way, Way(rows));

    /// <summary>The plain form of the search: lists that are looked through from their beginning.</summary>
    static string SlowWay(int[,] grid, Point start, Point end)
    {
        List<Point> open = [start], closed = [];
        while (open.MinPoint() is { } cell)
        {
            open.Remove(cell);
            closed.Add(cell);
            foreach ((int dx, int dy) in ((int, int)[])[(-1, 0), (0, -1), (0, 1), (1, 0)])
            {
                (int x, int y) = (cell.X + dx, cell.Y + dy);
                if (x < 0 || y < 0 || x >= grid.GetLength(0) || y >= grid.GetLength(1) || grid[x, y] != 0) continue;
                // A cell met before keeps its first parent and cost, so the order of the four
                // neighbours has a say in which of two equal ways is found.
                if (closed.Exists(x, y) || open.Exists(x, y)) continue;
                Point p = new(x, y) { ParentPoint = cell, G = cell.G + 14, H = 10 * (Math.Abs(x - end.X) + Math.Abs(y - end.Y)) };
                p.CalcF();
                open.Add(p);
            }
            // The end counts as found once it is listed, not when it is the cheapest. A start that
            // is also the end is already closed, so the answer is then empty.
            if (open.Get(end) is { } found) return Text(found);
        }
        return "";
    }

    static string Text(Point? p) => p == null ? "" : $"{Text(p.ParentPoint)} {p.X},{p.Y}";

    [Fact]
    public void The_quick_search_finds_the_same_ways_as_the_plain_one()
    {
        // The fixed seed repeats the same grids. Draws may hit a cell twice, and an end may fall
        // on a wall or on the other end; both searches must agree there too.
        Random random = new(3);
        for (int round = 0; round < 200; round++)
        {
            int[,] grid = new int[12, 9];
            for (int i = 0; i < 35; i++) grid[random.Next(12), random.Next(9)] = 1;
            (int, int, int, int) ends = (random.Next(12), random.Next(9), random.Next(12), random.Next(9));
            Assert.Equal(SlowWay(grid, new(ends.Item1, ends.Item2), new(ends.Item3, ends.Item4)),
                Text(new Maze(grid).FindPath(new(ends.Item1, ends.Item2), new(ends.Item3, ends.Item4), true)));
        }
    }

    [Fact]
    public void A_piece_stops_at_events()
    {
        GameManager board = new SceneObject("board").Add<GameManager>();
        (board.gridWidth, board.gridHeight) = (5, 1);
        board.InitMazeArray();
        for (int x = 0; x < 5; x++) new SceneObject($"{x}_0").Add<MapGrid>().Transform.Position = new(x * 10, 0, 0);
        MapGrid Cell(int x) => SceneObject.Find($"{x}_0")!.Get<MapGrid>()!;
        PathFindingPlayer piece = new SceneObject("piece").Add<PathFindingPlayer>();
        (piece.Game, piece.index) = (board, 7);
        string told = "";
        piece.pathHandle = (index, all, free) => told = $"{index}: {all.Count} to {all.LastOrDefault().X}, {free.Count}";

        Cell(0).eventSid = 1; // where it stands already
        piece.GetPathRoute(default, new(4, 0));
        Assert.Equal("7: 5 to 40, 5", told);
        // An eventSid ends the free part before its cell: cells 0, 1 and 2 make 3. The target 3.6
        // counts as cell 4.
        Cell(3).eventSid = 5;
        piece.GetPathRoute(default, new(3.6f, 0.2f));
        Assert.Equal("7: 5 to 40, 3", told);
        // An autoEventSid ends the free part on its cell: cells 0 and 1 make 2.
        Cell(1).autoEventSid[4] = 2;
        piece.GetPathRoute(default, new(4, 0));
        Assert.Equal("7: 5 to 40, 2", told);
        // With the wall there is no way, yet the handler is still called, with empty lists.
        board.SetReachable(2, 0, 1);
        piece.GetPathRoute(default, new(4, 0));
        Assert.Equal(("7: 0 to 0, 0", 1), (told, Cell(2).IsWall));
    }

    [Fact]
    public void A_building_swells_once_and_blinks_while_chosen()
    {
        GameItem item = SceneObject.CreateTemplate("item").Add<GameItem>();
        item.SceneObject.Add<SpriteRenderer>();
        item.m_ScaleTransform = item.Transform;
        item = EngineObject.Copy(item)!;
        List<float> sizes = [], lights = [];
        item.StartScaleEffect(0.5f, 2, 0);
        item.SetSelected(true, 0.25f, 0.5f, 0);
        for (int i = 0; i < 6; i++)
        {
            // Read before the step, so the first entries show what the calls set at once: size 1 +
            // 0.5 and alpha 1 - 0.25, which is 191 of 255.
            sizes.Add(item.Transform.LocalScale.X);
            lights.Add(MathF.Round(item.m_Renderer!.Color.A * 255));
            world.Step(0.02);
        }
        Assert.Equal([1.5f, 2, 2, 1.5f, 1, 1], sizes);
        Assert.Equal([191, 127, 127, 191, 255, 255], lights);
        item.SetSelected(false, 0, 0, 0);
        Assert.Equal(Color.White, item.m_Renderer!.Color);
    }
}
