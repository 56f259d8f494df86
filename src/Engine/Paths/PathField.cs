namespace Engine;

/// <summary>
/// How far it is to one cell of a ground from all others, so that a crowd with one destination costs one search. It looks only as far
/// as somebody asked for.
/// </summary>
sealed class PathField
{
    const int Straight = 5, Diagonal = 7;

    readonly PathGround ground;
    readonly int[] cost;
    readonly List<int>[] waiting = [[], [], [], [], [], [], [], []]; // cells to go on from, by their cost modulo 8
    int reached; // the cost of those that are gone on from now; what is cheaper is final
    int left = 1; // how many wait

    public int Used;

    public PathField(PathGround ground, int goal)
    {
        this.ground = ground;
        cost = new int[ground.Cells];
        Array.Fill(cost, int.MaxValue);
        cost[goal] = 0;
        waiting[0].Add(goal);
    }

    /// <summary>How far it is from a cell, in units of the world.</summary>
    public float From(int cell) => cost[cell] * ground.CellSize / Straight;

    /// <summary>Searches up to a cell, but no more cells than are left to search in this step. False if it isn't there yet.</summary>
    public bool Reach(int cell, ref int budget)
    {
        while (cost[cell] > reached && left > 0)
        {
            if (budget <= 0) return false;
            List<int> now = waiting[reached & 7];
            while (now.Count > 0)
            {
                int from = now[^1];
                now.RemoveAt(now.Count - 1);
                left--;
                if (cost[from] != reached) continue; // a shorter way was found meanwhile
                budget--;
                byte ways = ground.WaysFrom(from);
                for (int i = 0; i < 8; i++)
                {
                    if ((ways & 1 << i) == 0) continue;
                    int to = from + PathGround.Neighbours[i].X + PathGround.Neighbours[i].Z * ground.Columns;
                    int sum = reached + (i < 4 ? Straight : Diagonal);
                    if (sum >= cost[to]) continue;
                    cost[to] = sum;
                    waiting[sum & 7].Add(to);
                    left++;
                }
            }
            reached++;
        }
        return cost[cell] < int.MaxValue;
    }

    /// <summary>The neighbour that is nearest to the goal.</summary>
    public int Next(int cell)
    {
        int best = cell;
        byte ways = ground.WaysFrom(cell);
        for (int i = 0; i < 8; i++)
        {
            if ((ways & 1 << i) == 0) continue;
            int to = cell + PathGround.Neighbours[i].X + PathGround.Neighbours[i].Z * ground.Columns;
            if (cost[to] < cost[best]) best = to;
        }
        return best;
    }
}
