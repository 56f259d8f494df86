namespace Morvane;

public static partial class Utility
{
    /// <summary>
    /// Cells of a field of hexagons. In logic coordinates the six neighbours lie the same way everywhere; array coordinates are the column
    /// and the row where a cell is stored.
    /// </summary>
    public static class HexCoordinate
    {
        static readonly (int X, int Y)[] around = [(1, 0), (-1, 0), (0, 1), (0, -1), (1, -1), (-1, 1)];
        // The sides of a ring, from its rightmost cell on.
        static readonly (int X, int Y)[] sides = [(-1, 1), (-1, 0), (0, -1), (1, -1), (1, 0), (0, 1)];

        public static (int x, int y) LogicToArray(int x, int y) => (x + y / 2, y);
        public static (int x, int y) LogicToArray((int x, int y) cell) => LogicToArray(cell.x, cell.y);
        public static (int x, int y) ArrayToLogic(int x, int y) => (x - y / 2, y);
        public static (int x, int y) ArrayToLogic((int x, int y) cell) => ArrayToLogic(cell.x, cell.y);

        public static List<(int x, int y)> GetLogicAround((int x, int y) cell) => [.. around.Select(a => (cell.x + a.X, cell.y + a.Y))];

        /// <summary>All cells at that distance.</summary>
        public static List<(int x, int y)> GetLogicAround((int x, int y) cell, int radius)
        {
            if (radius <= 0) return radius < 0 ? [] : [cell];
            List<(int, int)> ring = [];
            (int x, int y) = (cell.x + radius, cell.y);
            foreach ((int dx, int dy) in sides)
                for (int i = 0; i < radius; i++) ring.Add((x += dx, y += dy));
            return ring;
        }

        public static List<(int x, int y)> GetArrayAround((int x, int y) cell) =>
            GetLogicAround(ArrayToLogic(cell)).ConvertAll(LogicToArray);
        public static List<(int x, int y)> GetArrayAround((int x, int y) cell, int radius) =>
            GetLogicAround(ArrayToLogic(cell), radius).ConvertAll(LogicToArray);

        /// <summary>Only those that lie on a field of that size.</summary>
        public static List<(int x, int y)> GetArrayAroundReal((int x, int y) cell, (int x, int y) size) => On(size, GetArrayAround(cell));
        public static List<(int x, int y)> GetArrayAroundReal((int x, int y) cell, int radius, (int x, int y) size) =>
            On(size, GetArrayAround(cell, radius));

        static List<(int x, int y)> On((int x, int y) size, List<(int x, int y)> cells) =>
            cells.FindAll(c => c.x >= 0 && c.x < size.x && c.y >= 0 && c.y < size.y);
    }
}
