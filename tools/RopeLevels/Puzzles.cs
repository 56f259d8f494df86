namespace RopeLevels;

static class Puzzles
{
    const int Red = 1, Blue = 2, Yellow = 3, Green = 4, Purple = 5, Orange = 6;

    /// <summary>From easy to hard.</summary>
    public static readonly Puzzle[] All =
    [
        new([0, 0, 0], [new(Red, 0), new(Blue, 1)], [(0, 2)], 2),
        new([0, 0, 0, 0], [new(Yellow, 0), new(Blue, 1)], [(0, 2), (1, 3)], 2),
        new([0, 0, 0, 0], [new(Red, 0), new(Yellow, 1), new(Blue, 2)], [(0, 3), (1, 0), (2, 1)], 2),
    ];
}
