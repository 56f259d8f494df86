namespace Olmeth.Art;

/// <summary>Plays a level on paper, to tell what it asks of a player. It knows no squirrels.</summary>
sealed class LevelTrial(OreConfig kinds, LevelConfig level)
{
    // As the game's panel and the ores' templates have them.
    const float Pivot = 840, Swing = 60, HookRadius = 33, Reach = 1500;
    const int SpareHooks = 4, Explosive = 11, BlastRadius = 400;
    static readonly float[] radii = [42, 42, 68, 130, 42, 68, 130, 40, 64, 62, 74, 60, 60];

    readonly int target = level.OreDataBases.Sum(o => kinds.OreDatas[o.Type - 1].Value) / 2;

    int Worth(OreDataBase ore) => kinds.OreDatas[ore.Type - 1].Value;

    /// <summary>How many ores who always takes the best needs at the least.</summary>
    public int FewestCatches()
    {
        int money = 0;
        return level.OreDataBases.Select(Worth).OrderDescending().TakeWhile(value => (money += value) - value < target).Count();
    }

    /// <summary>How often who taps at any moment wins.</summary>
    public float WonBlindly(RandomSource random, int plays)
    {
        int won = 0;
        for (int i = 0; i < plays; i++)
            if (Play(_ => random.Range(-Swing, Swing))) won++;
        return (float)won / plays;
    }

    /// <summary>Whether who aims wins, though he taps a little early or late.</summary>
    public bool WonByAiming(RandomSource random, int plays)
    {
        for (int i = 0; i < plays; i++)
            if (!Play(left => Aim(left) + random.Range(-3f, 3f))) return false;
        return true;
    }

    bool Play(Func<List<OreDataBase>, float> angle)
    {
        List<OreDataBase> left = [.. level.OreDataBases];
        int money = 0;
        for (int hooks = left.Count + SpareHooks; hooks > 0 && money < target; hooks--)
        {
            if (Met(left, angle(left)) is not { } ore) continue;
            left.Remove(ore);
            money += Worth(ore);
            if (ore.Type == Explosive) left.RemoveAll(o => Vector2.Distance(new(o.X, o.Y), new(ore.X, ore.Y)) <= BlastRadius);
        }
        return money >= target;
    }

    /// <summary>Where a good player shoots: at what is worth most and hard to miss. Never at dynamite.</summary>
    public float Aim(IEnumerable<OreDataBase> left)
    {
        Dictionary<OreDataBase, List<float>> ways = [];
        for (float angle = 1 - Swing; angle < Swing; angle++)
        {
            if (Met(left, angle) is not { } ore) continue;
            if (ways.TryGetValue(ore, out List<float>? known)) known.Add(angle);
            else ways[ore] = [angle];
        }
        if (ways.Count == 0) return 0;
        List<float> best = ways.MaxBy(w => (w.Key.Type == Explosive ? -1 : Worth(w.Key)) * Math.Min(w.Value.Count, 5)).Value;
        return best[best.Count / 2];
    }

    /// <param name="angle">0 leads straight down, positive ones to the right.</param>
    /// <returns>What the hook meets first.</returns>
    static OreDataBase? Met(IEnumerable<OreDataBase> left, float angle)
    {
        (float sin, float cos) = MathF.SinCos(angle / Angles.ToDegrees);
        OreDataBase? first = null;
        float nearest = Reach;
        foreach (OreDataBase ore in left)
        {
            float down = Pivot - ore.Y, near = radii[ore.Type - 1] + HookRadius;
            float aside = ore.X * cos - down * sin, way = ore.X * sin + down * cos - MathF.Sqrt(near * near - aside * aside);
            if (!(way < nearest)) continue; // it may be no number, beside the ore
            (first, nearest) = (ore, way);
        }
        return first;
    }
}
