using System.Text;

namespace BrylloEnter.Art;

/// <summary>
/// The levels of the bubble shooter: a shape that hangs from the top, the same on both sides, with cubs in it. Later ones are higher, have
/// more colours in smaller groups, and more cubs. Numbers are those of the catalogue: colours from 1 on, then the cub.
/// </summary>
sealed class BubbleLevels : Generator
{
    const int Count = 105, Columns = 11, Empty = 0, Cub = 7;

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
        for (int n = 1; n <= Count; n++) output.Text($"casualgame/bryllo/csv/{n}.txt", Level(n));
    }

    static string Level(int n)
    {
        float hard = (n - 1) / (float)(Count - 1);
        RandomSource random = new((uint)n * 7919);
        int rows = 4 + (int)(MathF.Pow(hard, 0.7f) * 14), colors = Math.Min(3 + n / 8, n < 40 ? 4 : n < 75 ? 5 : 6);
        int cubs = Math.Min(1 + n / 3, 3 + (int)(hard * 6));
        int[,] grid = new int[rows, Columns];
        if (n == 1) grid = first;
        else Paint(grid, shapes[(n - 1) % shapes.Length], colors, 0.72f - 0.3f * hard, random);
        DropLoose(grid);
        int caught = n == 1 ? 1 : PlaceCubs(grid, cubs, random);
        int balls = grid.Cast<int>().Count(v => v is not Empty and not Cub);

        StringBuilder text = new();
        text.Append($"MODE 2\nSIZE {Columns}/70\nLIMIT 0/{Moves(balls, caught, hard)}\nCOLOR LIMIT {colors}\n");
        text.Append($"STARS 90/{balls * 12 / 10 * 10 + 200}/{balls * 20 / 10 * 10 + 300}\nPOWERUPS 0/0/0/0\n");
        for (int row = 0; row < rows; row++) text.AppendJoin(' ', Enumerable.Range(0, Columns).Select(col => grid[row, col])).Append('\n');
        return text.ToString();
    }

    static int Moves(int balls, int cubs, float hard) => 12 + cubs * 2 + (int)(balls * (0.26f - 0.1f * hard));

    /// <summary>Odd rows lie half a column to the right, so their last place has no counterpart and stays free.</summary>
    static int Mirrored(int row, int col) => Columns - 1 - (row & 1) - col;

    static void Paint(int[,] grid, Func<float, float, bool> shape, int colors, float grouped, RandomSource random)
    {
        int rows = grid.GetLength(0);
        for (int row = 0; row < rows; row++)
            for (int col = 0; col <= Mirrored(row, col); col++)
            {
                float side = MathF.Abs(col + (row & 1) * 0.5f - Columns / 2) / (Columns / 2);
                if (row > 0 && !shape(side, row / (float)(rows - 1))) continue;
                int[] near = [.. Near(grid, row, col).Select(p => grid[p.Row, p.Col]).Where(v => v != Empty)];
                int color = near.Length > 0 && random.Value < grouped ? near[random.Range(0, near.Length)] : random.Range(1, colors + 1);
                grid[row, col] = grid[row, Mirrored(row, col)] = color;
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

    /// <summary>Cubs in pairs, or in the middle, not at the top and not side by side. Answers how many there were places for.</summary>
    static int PlaceCubs(int[,] grid, int wanted, RandomSource random)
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
        return placed;
    }
}
