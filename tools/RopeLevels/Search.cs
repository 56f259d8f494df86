using SnarvelMiniGame;

namespace RopeLevels;

/// <summary>Looks for tangles by chance, to choose from for <see cref="Puzzles"/>.</summary>
static class Search
{
    /// <summary>Moves of which each passes before another rope, none twice in a row by the same one.</summary>
    public static (int Rope, int To)[] Tangle(Random random, int[] at, int places, int count)
    {
        List<(int, int)> moves = [];
        at = [.. at];
        for (int last = -1; moves.Count < count;)
        {
            int rope = random.Next(at.Length), to = random.Next(places);
            if (rope == last || at.Contains(to)
                || !at.Any(other => other != at[rope] && other > Math.Min(at[rope], to) && other < Math.Max(at[rope], to))) continue;
            moves.Add((rope, to));
            (at[rope], last) = (to, rope);
        }
        return [.. moves];
    }
}
