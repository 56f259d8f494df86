namespace Ostra.Game;

/// <summary>A cell that a search has come to.</summary>
public class Point(int x, int y)
{
    public Point? ParentPoint;
    /// <summary>The way so far, what is left at least, and both.</summary>
    public int F, G, H;
    public int X = x, Y = y;

    internal bool Open, Closed;

    public void CalcF() => F = G + H;
}

/// <summary>One search for a way over a board, from edge to edge of its cells.</summary>
public class Maze
{
    /// <summary>What a step costs, and what one is expected to cost: of several ways the search takes the first that arrives.</summary>
    public const int OBLIQUE = 14, STEP = 10;

    /// <summary>0 where one can go.</summary>
    public int[,] MazeArray;
    public List<Point> CloseList;

    // The cells to go on from, as two rows in the order of F: a step towards the end adds 4 to it, one away from there 24.
    readonly Queue<(Point Cell, int Turn)> near = [], far = [];
    readonly Point?[,] known;
    readonly List<Point> around = new(4);

    public Maze(int[,] maze)
    {
        MazeArray = maze;
        CloseList = new(maze.Length);
        known = new Point?[maze.GetLength(0), maze.GetLength(1)];
    }

    /// <returns>The end, whose parents lead back to the start; none if there is no way.</returns>
    /// <param name="IsIgnoreCorner">Changes nothing: there are no slanting steps.</param>
    public Point? FindPath(Point start, Point end, bool IsIgnoreCorner)
    {
        int turn = 0;
        if (Inside(start.X, start.Y)) known[start.X, start.Y] = start;
        near.Enqueue((start, turn++));
        while (Next() is { } cell)
        {
            (cell.Open, cell.Closed) = (false, true);
            CloseList.Add(cell);
            int left = CalcH(end, cell);
            foreach (Point point in SurrroundPoints(cell, IsIgnoreCorner))
            {
                if (point.Open) continue;
                (point.ParentPoint, point.G, point.H, point.Open) = (cell, CalcG(cell), CalcH(end, point), true);
                point.CalcF();
                if (point.X == end.X && point.Y == end.Y) return point;
                (point.H < left ? near : far).Enqueue((point, turn++));
            }
        }
        return null;
    }

    /// <summary>The one with the lowest F; of equal ones, the one that came first.</summary>
    Point? Next()
    {
        if (!near.TryPeek(out (Point Cell, int Turn) a)) return far.TryDequeue(out (Point Cell, int Turn) only) ? only.Cell : null;
        bool other = far.TryPeek(out (Point Cell, int Turn) b) && (b.Cell.F, b.Turn).CompareTo((a.Cell.F, a.Turn)) < 0;
        return (other ? far : near).Dequeue().Cell;
    }

    bool Inside(int x, int y) => x >= 0 && y >= 0 && x < known.GetLength(0) && y < known.GetLength(1);

    /// <summary>The cells that can be reached from here in a step. The next call uses the list again.</summary>
    public List<Point> SurrroundPoints(Point point, bool IsIgnoreCorner)
    {
        around.Clear();
        Add(point.X - 1, point.Y);
        Add(point.X, point.Y - 1);
        Add(point.X, point.Y + 1);
        Add(point.X + 1, point.Y);
        return around;

        void Add(int x, int y)
        {
            if (Inside(x, y) && CanReach(point, x, y, IsIgnoreCorner)) around.Add(known[x, y] ??= new(x, y));
        }
    }

    public bool CanReach(int x, int y) => MazeArray[x, y] == 0;

    public bool CanReach(Point start, int x, int y, bool IsIgnoreCorner) =>
        CanReach(x, y) && known[x, y] is not { Closed: true } && Math.Abs(x - start.X) + Math.Abs(y - start.Y) == 1;

    static int CalcG(Point from) => OBLIQUE + from.G;
    static int CalcH(Point end, Point point) => STEP * (Math.Abs(point.X - end.X) + Math.Abs(point.Y - end.Y));
}

/// <summary>Questions to a list of cells.</summary>
public static class ListHelper
{
    public static bool Exists(this List<Point> points, Point point) => Exists(points, point.X, point.Y);
    public static bool Exists(this List<Point> points, int x, int y) => points.Exists(p => p.X == x && p.Y == y);
    public static Point? Get(this List<Point> points, Point point) => points.Find(p => p.X == point.X && p.Y == point.Y);
    public static void Add(this List<Point> points, int x, int y) => points.Add(new(x, y));

    /// <summary>The first of those with the lowest F; none of an empty list.</summary>
    public static Point? MinPoint(this List<Point> points) => points.MinBy(static p => p.F);
}
