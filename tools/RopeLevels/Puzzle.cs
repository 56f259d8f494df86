namespace RopeLevels;

/// <summary>A rope as a level begins with it, before anything is tangled.</summary>
/// <param name="Bomb">Moves until it goes off; -1 for none.</param>
/// <param name="Locks">The ropes that its key opens.</param>
sealed record RopePlan(int Color, int Place, int Bomb = -1, params int[] Locks);

/// <summary>
/// A level, told from its end: ropes that hang side by side, and the moves that tangle them. Each move passes before all other ropes, and
/// so does its reverse: whoever takes them back, the last one first, solves the level.
/// </summary>
/// <param name="Places">The colour of each place, 0 for any rope.</param>
/// <param name="Tangle">Which rope goes to which place.</param>
/// <param name="Spare">Moves that the player may waste.</param>
sealed record Puzzle(int[] Places, RopePlan[] Ropes, (int Rope, int To)[] Tangle, int Spare)
{
    /// <summary>Ropes tangled by moves of which each passes before another rope; none if chance leads nowhere.</summary>
    public static Puzzle? ByChance(Random random, int ropes, int places, int count)
    {
        int[] at = [.. Enumerable.Range(0, ropes)];
        RopePlan[] plans = [.. at.Select(i => new RopePlan(i + 1, i))];
        List<(int, int)> moves = [];
        for (int tries = 0, last = -1; moves.Count < count; tries++)
        {
            if (tries == 1000) return null;
            int rope = random.Next(ropes), to = random.Next(places), from = at[rope];
            if (rope == last || at.Contains(to) || !at.Any(other => other > Math.Min(from, to) && other < Math.Max(from, to))) continue;
            moves.Add((rope, to));
            (at[rope], last) = (to, rope);
        }
        return new(new int[places], plans, [.. moves], 1);
    }

    /// <summary>The tangling moves taken back.</summary>
    public IEnumerable<(int Rope, int To)> Solution
    {
        get
        {
            int[] at = [.. Ropes.Select(r => r.Place)];
            Stack<(int, int)> back = [];
            foreach ((int rope, int to) in Tangle)
            {
                back.Push((rope, at[rope]));
                at[rope] = to;
            }
            return back;
        }
    }
}
