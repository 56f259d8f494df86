using System.Buffers;
using BattleInterface;

namespace Armies;

/// <summary>Finds living units by their places. They lie in square cells, by which they are sorted anew after they moved.</summary>
sealed class Map(int width, int height, List<Unit> units) : IBattleMap
{
    const int Cell = 96, Room = 26; // the room around a free place

    /// <summary>
    /// Directions from a place on the left, in hundredths, first towards the middle: whoever comes out of a castle is in front of it.
    /// </summary>
    static readonly (int X, int Y)[] around =
    [
        (100, 0), (87, -50), (87, 50), (50, -87), (50, 87), (0, -100), (0, 100), (-50, -87), (-50, 87), (-87, -50), (-87, 50), (-100, 0),
    ];

    readonly int columns = width / Cell + 1, rows = height / Cell + 1;
    readonly int[] ends = new int[(width / Cell + 1) * (height / Cell + 1) + 1]; // where each cell's units end in the sorted ones
    Unit[] sorted = [];
    bool valid;

    public int Width => width;
    public int Height => height;

    public void InvalidateKdTree() => valid = false;

    int CellOf(Unit unit) => unit.Position.y / Cell * columns + unit.Position.x / Cell;

    void Sort()
    {
        valid = true;
        if (sorted.Length < units.Count) sorted = new Unit[units.Count * 2];
        Array.Clear(ends);
        foreach (Unit unit in units) ends[CellOf(unit) + 1]++;
        for (int i = 1; i < ends.Length; i++) ends[i] += ends[i - 1];
        for (int i = units.Count - 1; i >= 0; i--) sorted[--ends[CellOf(units[i]) + 1]] = units[i];
        // Each entry has become its cell's beginning, which is the end of the one before.
    }

    /// <summary>The units of a row's cells between two columns, which lie side by side.</summary>
    ReadOnlySpan<Unit> Row(int row, int from, int to)
    {
        int first = ends[row * columns + from + 1], last = row * columns + to + 2;
        return sorted.AsSpan(first..(last < ends.Length ? ends[last] : units.Count));
    }

    /// <summary>The cells that a circle may touch.</summary>
    (int Left, int Right, int Bottom, int Top) Cells(Vector2 center, int radius)
    {
        if (!valid) Sort();
        return (Clamp(center.x - radius, columns), Clamp(center.x + radius, columns), Clamp(center.y - radius, rows),
            Clamp(center.y + radius, rows));

        static int Clamp(int place, int count) => Math.Clamp(place / Cell, 0, count - 1);
    }

    static long SquaredDistance(Vector2 a, Vector2 b)
    {
        long x = a.x - b.x, y = a.y - b.y;
        return x * x + y * y;
    }

    public void GetUnitsByCircle(Vector2 ptCenter, int nRadius, ref List<IMapUnit> lsMapUnits, EntityFilterDelegate oDelegate)
    {
        (int left, int right, int bottom, int top) = Cells(ptCenter, nRadius);
        for (int row = bottom; row <= top; row++)
            foreach (Unit unit in Row(row, left, right))
                if (SquaredDistance(unit.Position, ptCenter) <= (long)nRadius * nRadius && !oDelegate(unit)) lsMapUnits.Add(unit);
    }

    public IMapUnit? GetNearestUnit(Vector2 ptCenter, int nRange, EntityFilterDelegate oDelegate) =>
        Search(ptCenter, nRange, oDelegate, null, 1);

    public bool GetNearestUnit(Vector2 ptCenter, int nRange, EntityFilterDelegate oDelegate, List<IMapUnit> listResult, int nFindNum) =>
        Search(ptCenter, nRange, oDelegate, listResult, nFindNum) is not null;

    /// <returns>The nearest one.</returns>
    Unit? Search(Vector2 center, int range, EntityFilterDelegate refuse, List<IMapUnit>? into, int most)
    {
        (int left, int right, int bottom, int top) = Cells(center, range);
        // A filter may search, too: what is found lies in memory of its own. Each entry is a distance and a place among the sorted.
        long[] found = ArrayPool<long>.Shared.Rent(units.Count);
        int count = 0;
        for (int row = bottom; row <= top; row++)
        {
            int first = ends[row * columns + left + 1];
            ReadOnlySpan<Unit> cells = Row(row, left, right);
            for (int i = 0; i < cells.Length; i++)
            {
                long distance = SquaredDistance(cells[i].Position, center);
                if (distance <= (long)range * range) found[count++] = distance << 20 | (uint)(first + i);
            }
        }
        found.AsSpan(0, count).Sort();
        Unit? nearest = null;
        for (int i = 0; i < count; i++)
        {
            Unit unit = sorted[found[i] & 0xFFFFF];
            if (refuse(unit)) continue;
            nearest ??= unit;
            if (into is not null && most-- > 0) into.Add(unit);
        }
        ArrayPool<long>.Shared.Return(found);
        return nearest;
    }

    public bool GetNearestSuitablePos(Vector2 ptCenter, int nMaxDist, int nMinDist, int nFlag, out Vector2 ptPos)
    {
        int side = ptCenter.x < width / 2 ? 1 : -1;
        for (int distance = Math.Max(nMinDist, 1); distance <= nMaxDist; distance += Room)
            foreach ((int x, int y) in around)
            {
                ptPos = new(ptCenter.x + side * x * distance / 100, ptCenter.y + y * distance / 100);
                if (ptPos.x >= Room && ptPos.x < width - Room && ptPos.y >= Room && ptPos.y < height - Room && IsFree(ptPos)) return true;
            }
        ptPos = ptCenter;
        return false;
    }

    bool IsFree(Vector2 place)
    {
        foreach (Unit unit in units)
            if (SquaredDistance(unit.Position, place) < (Room + unit.Row.radius) * (Room + unit.Row.radius)) return false;
        return true;
    }

    /// <summary>Lets units that stand in each other give way; buildings don't.</summary>
    public void Separate()
    {
        Sort();
        foreach (Unit unit in units)
        {
            if (unit.Row.speed == 0) continue;
            (int left, int right, int bottom, int top) = Cells(unit.Position, Cell);
            for (int row = bottom; row <= top; row++)
                foreach (Unit other in Row(row, left, right))
                    if (other != unit && unit.Row.flies == other.Row.flies) unit.GiveWay(other);
        }
    }
}
