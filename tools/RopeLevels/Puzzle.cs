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
