/*
 * Holds the levels as plain data, which Maker turns into files. The position decides the number:
 * the first entry becomes level1.json, so inserting or reordering entries renumbers all that
 * follow. Ropes and places are counted from 0, and a tangling move must lead to a place that is
 * empty at that moment. An entry is proved only by running Maker, which plays Puzzle.Solution
 * against it.
 */
namespace RopeLevels;

/// <summary>
/// In the fourth level, rope 1 goes to place 3, rope 0 to 4, rope 1 to 0. Solution takes this back
/// as (1, 3), (0, 0), (1, 1).
/// </summary>
static class Puzzles
{
    /// <summary>
    /// These numbers go into the level files as colorID, for ropes and places alike, so changing
    /// one means making the levels anew.
    /// </summary>
    const int Any = 0, Red = 1, Blue = 2, Yellow = 3, Green = 4, Purple = 5, Orange = 6;

    /// <summary>From easy to hard.</summary>
    public static readonly Puzzle[] All =
    [
        // One crossing, one whole turn, then more ropes.
        new([Any, Any, Any], [new(Red, 0), new(Blue, 1)], [(0, 2)], Spare: 2),
        new([Any, Any, Any, Any], [new(Yellow, 0), new(Blue, 1)], [(0, 2), (1, 3)], Spare: 2),
        new([Any, Any, Any, Any], [new(Red, 0), new(Yellow, 1), new(Blue, 2)], [(0, 3), (1, 0), (2, 1)], Spare: 2),
        new([Any, Any, Any, Any, Any], [new(Green, 0), new(Orange, 1), new(Purple, 2)], [(1, 3), (0, 4), (1, 0)], Spare: 2),

        // Places of a colour, a bomb, a key.
        new([Red, Any, Blue, Any], [new(Red, 0), new(Blue, 2)], [(0, 3), (1, 0)], Spare: 2),
        new([Any, Any, Any, Any, Any], [new(Blue, 0, Bomb: 2), new(Yellow, 1), new(Red, 2)], [(0, 3), (2, 0), (1, 4)], Spare: 2),
        new([Any, Any, Any, Any, Any], [new(Orange, 0), new(Green, 1), new(Blue, 2, Locks: 0)], [(1, 3), (0, 4), (2, 1)], Spare: 2),

        // Four ropes.
        new([Any, Any, Any, Any, Any], [new(Red, 0), new(Blue, 1), new(Yellow, 2), new(Green, 3)],
            [(2, 4), (0, 2), (3, 0), (1, 3)], Spare: 2),
        new([Purple, Any, Yellow, Any, Any], [new(Purple, 0), new(Blue, 1), new(Yellow, 2), new(Red, 3)],
            [(1, 4), (3, 1), (0, 3), (2, 0)], Spare: 2),
        new([Any, Any, Any, Any, Any], [new(Green, 0), new(Red, 1, Bomb: 2), new(Blue, 2), new(Orange, 3)],
            [(0, 4), (3, 0), (1, 3), (0, 1)], Spare: 2),
        new([Any, Any, Any, Any, Any], [new(Yellow, 0), new(Purple, 1), new(Green, 2), new(Red, 3, Locks: 0)],
            [(1, 4), (3, 1), (0, 3), (1, 0)], Spare: 2),

        // Long ways back.
        new([Any, Any, Any, Any, Any], [new(Red, 0), new(Green, 1), new(Blue, 2), new(Yellow, 3)],
            [(2, 4), (0, 2), (3, 0), (1, 3), (2, 1), (3, 4)], Spare: 2),
        new([Orange, Any, Any, Blue, Any], [new(Orange, 0), new(Yellow, 1, Bomb: 2), new(Purple, 2), new(Blue, 3)],
            [(0, 4), (3, 0), (1, 3), (0, 1), (2, 4), (3, 2)], Spare: 1),
        new([Any, Green, Any, Any, Any], [new(Red, 0, Bomb: 3), new(Green, 1), new(Blue, 2, Locks: 1), new(Yellow, 3)],
            [(0, 4), (3, 0), (1, 3), (0, 1), (3, 4), (1, 0)], Spare: 1),
    ];
}
