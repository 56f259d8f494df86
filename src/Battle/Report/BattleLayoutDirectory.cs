/*
 * Picks the layout whose rows fit the fighters most tightly and returns its asset path. Each name
 * gets a score: one Evaluate overload splits it, another counts the empty places of a side, Best
 * keeps the names with the lowest score and Draw takes one of them. Positions 0 to 5 are the lower
 * side and 6 to 11 the upper, in each the front three before the back three.
 */
using System.Globalization;

namespace Ostra.Battle;

/// <summary>
/// The layouts to choose from, by names of four parts with "_" between them: the second describes the lower side, the third the upper
/// side (<see cref="BattleLayoutDescriptor.descriptor"/>) or names the boss by his number.
/// </summary>
public class BattleLayoutDirectory : DataAsset
{
    /// <summary>
    /// Scores are counts of empty places, so DoesNotFit has to stay above real counts: a layout
    /// that is too small loses to one that fits, but still beats a name that can't be read.
    /// </summary>
    const int Unreadable = int.MaxValue, DoesNotFit = 10000;

    public string directory = "";
    public List<string> names = [];
    public List<string> bossNames = [];
    /// <summary>A whole path, for lists without names.</summary>
    public string defaultName = "";

    /// <param name="layout">Which of the twelve positions somebody stands on.</param>
    public string SelectBattleLayout(bool[] layout, BattleRandom? random) =>
        names is { Count: > 0 } ? Draw(GetValidBattleLayout(layout), random) : defaultName;

    public string SelectBattleBossLayout(bool[] layout, int bossLayoutID, BattleRandom? random)
    {
        if (bossNames is not { Count: > 0 }) return defaultName;
        int front = Count(layout, 0, 3), back = Count(layout, 3, 3);
        Dictionary<string, int> cache = [];
        return Draw(Best(bossNames, name => Evaluate(name, bossLayoutID, front, back, cache)), random);
    }

    /// <summary>Those that hold all with the fewest empty places.</summary>
    public List<string> GetValidBattleLayout(bool[] layout)
    {
        int downFront = Count(layout, 0, 3), downBack = Count(layout, 3, 3), upFront = Count(layout, 6, 3), upBack = Count(layout, 9, 3);
        // A cache is keyed by the descriptor alone and holds for one pair of front and back
        // counts, so each side needs its own.
        Dictionary<string, int> downCache = [], upCache = [];
        return Best(names, name => Evaluate(name, downFront, downBack, upFront, upBack, downCache, upCache));
    }

    static List<string> Best(List<string> names, Func<string, int> evaluate)
    {
        int best = int.MaxValue;
        List<string> found = [];
        foreach (string name in names)
        {
            int score = evaluate(name);
            if (score < best) found.Clear();
            // Equal scores gather: 3, 1, 1 leaves the last two names. Even Unreadable passes while
            // nothing better is found, so a filled list never gives an empty result, which Draw
            // relies on.
            if (score <= best) found.Add(name);
            best = Math.Min(best, score);
        }
        return found;
    }

    /// <summary>
    /// Without a random the first of the best is taken.
    /// </summary>
    string Draw(List<string> found, BattleRandom? random) => $"{directory}/{found[random?.Range(0, found.Count) ?? 0]}.prefab";

    /// <summary>The lower the better.</summary>
    public int Evaluate(string name, int downFront, int downBack, int upFront, int upBack, Dictionary<string, int> downCache,
        Dictionary<string, int> upCache)
    {
        if (name.Split('_') is not [_, var down, var up, _]) return Unreadable;
        int lower = Evaluate(down, downFront, downBack, downCache), upper = Evaluate(up, upFront, upBack, upCache);
        // Adding to int.MaxValue could wrap to a negative score, which would win.
        return lower == Unreadable || upper == Unreadable ? Unreadable : lower + upper;
    }

    public int Evaluate(string name, int id, int front, int back, Dictionary<string, int> cache) =>
        name.Split('_') is [_, var down, var boss, _]
            && int.TryParse(boss, NumberStyles.Integer, CultureInfo.InvariantCulture, out int number) && number == id
                ? Evaluate(down, front, back, cache)
                : Unreadable;

    public int Evaluate(string descriptor, int front, int back, Dictionary<string, int> cache)
    {
        if (cache.TryGetValue(descriptor, out int known)) return known;
        int empty = 0;
        for (int i = 0; i + 1 < descriptor.Length; i += 2)
        {
            int places = BattleLayoutDescriptor.Places(descriptor[i + 1]);
            int wanted = char.ToUpperInvariant(descriptor[i]) switch
            {
                'B' => back,
                'F' => front,
                'S' => front > 0 && back > 0 ? int.MaxValue : front + back, // one row for either kind
                _ => places,
            };
            if (places < wanted) return cache[descriptor] = DoesNotFit;
            // With front 2 and back 1, an F pair of 3 places and a B pair of 2 give 1 + 1 = 2. An
            // unknown letter adds nothing.
            empty += places - wanted;
        }
        return descriptor.Length % 2 != 0 ? Unreadable : cache[descriptor] = empty;
    }

    public int Count(bool[] layout, int startIndex, int length) => layout.AsSpan(startIndex, length).Count(true);
}
