using System.Text;

namespace BrylloEnter.Art;

/// <summary>
/// The levels of the bubble shooter: a shape that hangs from the top, the same on both sides, with cubs in it. Later ones are higher, have
/// more colours in smaller groups, and more cubs. Numbers are those of the catalogue: colours from 1 on, then the cub.
/// </summary>
sealed class BubbleLevels : Generator
{
    const int Columns = 11, Empty = 0, Cub = 7;

    /// <summary>
    /// For each level: what its chance begins with, how many shots a good player needs, and a tenth of the score that they reach. The
    /// tests' player tells those two; they give the level its moves and stars.
    /// </summary>
    static readonly (uint Seed, int Par, int Score)[] levels =
    [
        (0, 3, 182), (0, 2, 70), (2, 5, 104), (0, 1, 96), (4, 7, 107), (0, 5, 178), (0, 6, 265), (4, 6, 189), (3, 6, 192), (2, 8, 271),
        (0, 5, 224), (3, 4, 80), (3, 7, 114), (1, 6, 191), (0, 9, 268), (3, 7, 257), (4, 9, 270), (4, 9, 233), (4, 8, 199), (2, 10, 290),
        (3, 9, 216), (3, 7, 199), (2, 11, 247), (3, 7, 166), (3, 11, 237), (0, 9, 257), (2, 11, 297), (0, 12, 301), (2, 12, 252),
        (0, 12, 263), (3, 10, 272), (1, 8, 165), (0, 10, 197), (2, 9, 208), (2, 13, 309), (1, 11, 309), (3, 15, 267), (0, 12, 284),
        (2, 12, 231), (4, 17, 392), (4, 12, 223), (0, 12, 182), (1, 11, 282), (0, 10, 222), (2, 18, 296), (4, 14, 313), (1, 17, 323),
        (1, 16, 312), (0, 18, 309), (1, 25, 341), (4, 15, 285), (4, 16, 223), (0, 19, 269), (1, 12, 242), (3, 18, 291), (4, 16, 275),
        (2, 16, 277), (2, 19, 267), (1, 19, 319), (0, 20, 387), (1, 16, 287), (1, 14, 212), (2, 19, 291), (0, 15, 206), (1, 21, 333),
        (1, 19, 364), (1, 21, 421), (2, 19, 378), (1, 19, 326), (1, 23, 315), (1, 21, 329), (2, 19, 253), (3, 17, 253), (3, 8, 175),
        (0, 27, 390), (0, 20, 405), (2, 31, 477), (1, 25, 370), (1, 27, 388), (2, 32, 541), (1, 20, 286), (4, 22, 272), (0, 23, 331),
        (3, 22, 306), (0, 26, 349), (3, 29, 454), (0, 29, 459), (4, 25, 382), (0, 27, 357), (0, 26, 464), (2, 25, 343), (4, 29, 283),
        (3, 24, 353), (1, 27, 291), (4, 27, 410), (4, 25, 490), (1, 31, 454), (1, 27, 353), (3, 28, 419), (2, 41, 582), (0, 26, 395),
        (1, 17, 267), (3, 21, 308), (3, 25, 282), (2, 33, 378),
    ];

    /// <summary>Whether a place belongs to the level: from 0 in the middle to 1 at the sides, from 0 at the top to 1 below.</summary>
    static readonly Func<float, float, bool>[] shapes =
    [
        static (_, _) => true,
        static (x, y) => x <= 1.1f - y * 0.8f, // a wedge
        static (x, y) => y < 0.2f || MathF.Abs(x - 0.6f) < 0.28f, // two pillars
        static (x, y) => y <= 0.62f + 0.38f * MathF.Cos(x * MathF.PI * 2), // three tongues
        static (x, y) => y < 0.25f || x < 0.42f, // a T
        static (x, y) => y < 0.2f || x > 0.45f || y > 0.8f, // a gate with its threshold
        static (x, y) => x <= 0.35f + 0.7f * MathF.Sin((0.15f + y * 0.85f) * MathF.PI), // a drop
        static (x, y) => MathF.Abs(y - 0.5f) + x > 0.32f, // a window
        static (x, y) => (int)(y * 5) % 2 == 0 || x < 0.3f || x > 0.75f, // a shelf
        static (x, y) => y <= 0.45f + x * 0.6f, // a vault
    ];

    /// <summary>Shows at one glance what to do.</summary>
    static readonly int[,] first =
    {
        { 1, 1, 1, 3, 3, 3, 3, 3, 1, 1, 1 },
        { 1, 1, 1, 3, 3, 3, 3, 1, 1, 1, 0 },
        { 0, 1, 1, 5, 5, 7, 5, 5, 1, 1, 0 },
        { 0, 0, 0, 5, 5, 5, 5, 0, 0, 0, 0 },
    };

    public override void Run(GeneratorOutput output)
    {
        for (int n = 1; n <= levels.Length; n++) output.Text($"casualgame/bryllo/csv/{n}.txt", Level(n));
    }

    static string Level(int n)
    {
        float hard = (n - 1) / (float)(levels.Length - 1);
        (uint seed, int par, int score) = levels[n - 1];
        RandomSource random = new((uint)n * 7919 + seed);
        int rows = 5 + (int)(MathF.Pow(hard, 0.8f) * 11), colors = n < 12 ? 3 : n < 35 ? 4 : n < 70 ? 5 : 6;
        int[,] grid = n == 1 ? first : new int[rows, Columns];
        if (n > 1)
        {
            Func<float, float, bool> shape = shapes[n % shapes.Length];
            Paint(grid, shape, colors, new(hard < 0.3f ? 3 : 2, 5 - 2 * hard), random);
            DropLoose(grid);
            PlaceCubs(grid, Math.Clamp(1 + n / 3, 2, 3 + (int)(hard * 6)), random);
        }
        int moves = (int)(par * (2 - 0.5f * hard) + 8 - 4 * hard);

        StringBuilder text = new();
        text.Append($"MODE 2\nSIZE {Columns}/70\nLIMIT 0/{moves}\nCOLOR LIMIT {colors}\n");
        text.Append($"STARS 90/{score * 7}/{score * 10 + (moves - par) * 4}\nPOWERUPS 0/0/0/0\n");
        for (int row = 0; row < grid.GetLength(0); row++)
            text.AppendJoin(' ', Enumerable.Range(0, Columns).Select(col => grid[row, col])).Append('\n');
        return text.ToString();
    }

    /// <summary>Odd rows lie half a column to the right, so their last place has no counterpart and stays free.</summary>
    static int Mirrored(int row, int col) => Columns - 1 - (row & 1) - col;

    /// <summary>Fills a shape with groups of one colour, which differ from those beside them if that can be.</summary>
    /// <param name="sizes">Of the groups, before their mirrored halves meet.</param>
    static void Paint(int[,] grid, Func<float, float, bool> shape, int colors, FloatRange sizes, RandomSource random)
    {
        const int free = -1;
        int rows = grid.GetLength(0);
        int[] palette = [.. Enumerable.Range(1, Cub - 1).OrderBy(_ => random.Value).Take(colors)];
        for (int row = 0; row < rows; row++)
            for (int col = 0; col <= Mirrored(row, col); col++)
            {
                float side = MathF.Abs(col + (row & 1) * 0.5f - Columns / 2) / (Columns / 2);
                if (row == 0 || shape(side, row / (float)(rows - 1))) grid[row, col] = grid[row, Mirrored(row, col)] = free;
            }
        for (int row = 0; row < rows; row++)
            for (int col = 0; col <= Mirrored(row, col); col++)
            {
                if (grid[row, col] != free) continue;
                List<(int Row, int Col)> group = [(row, col)];
                int size = (int)random.Range(sizes.From, sizes.To + 0.99f);
                for (int i = 0; i < group.Count; i++)
                    foreach ((int Row, int Col) next in Near(grid, group[i].Row, group[i].Col))
                        if (group.Count < size && grid[next.Row, next.Col] == free && next.Col <= Mirrored(next.Row, next.Col)
                            && !group.Contains(next)) group.Add(next);
                int[] beside = [.. group.SelectMany(p => Near(grid, p.Row, p.Col)).Select(p => grid[p.Row, p.Col])];
                int shift = random.Range(0, colors);
                int color = Enumerable.Range(0, colors).Select(i => palette[(i + shift) % colors]).MinBy(c => beside.Count(v => v == c));
                foreach ((int r, int c) in group) grid[r, c] = grid[r, Mirrored(r, c)] = color;
            }
    }

    static IEnumerable<(int Row, int Col)> Near(int[,] grid, int row, int col)
    {
        int odd = row & 1;
        foreach ((int r, int c) in ((int, int)[])[(row, col - 1), (row, col + 1), (row - 1, col - 1 + odd), (row - 1, col + odd),
            (row + 1, col - 1 + odd), (row + 1, col + odd)])
            if (r >= 0 && r < grid.GetLength(0) && c is >= 0 and < Columns) yield return (r, c);
    }

    /// <summary>What hangs from nothing would fall at the first shot.</summary>
    static void DropLoose(int[,] grid)
    {
        HashSet<(int Row, int Col)> held = [.. Enumerable.Range(0, Columns).Where(col => grid[0, col] != Empty).Select(col => (0, col))];
        Queue<(int Row, int Col)> open = new(held);
        while (open.TryDequeue(out (int Row, int Col) at))
            foreach ((int row, int col) in Near(grid, at.Row, at.Col))
                if (grid[row, col] != Empty && held.Add((row, col))) open.Enqueue((row, col));
        for (int row = 0; row < grid.GetLength(0); row++)
            for (int col = 0; col < Columns; col++)
                if (!held.Contains((row, col))) grid[row, col] = Empty;
    }

    /// <summary>Cubs in pairs, or in the middle, not at the top and not side by side.</summary>
    static void PlaceCubs(int[,] grid, int wanted, RandomSource random)
    {
        int placed = 0, rows = grid.GetLength(0);
        for (int tries = 0; tries < 400 && placed < wanted; tries++)
        {
            int row = random.Range(Math.Min(2, rows - 1), rows), col = random.Range(0, Columns / 2 + 1), other = Mirrored(row, col);
            if (other < col || placed + (other == col ? 1 : 2) > wanted) continue;
            if (grid[row, col] is Empty or Cub || Near(grid, row, col).Any(p => grid[p.Row, p.Col] == Cub)) continue;
            if (other != col && Near(grid, row, col).Contains((row, other))) continue;
            grid[row, col] = grid[row, other] = Cub;
            placed += other == col ? 1 : 2;
        }
    }
}
