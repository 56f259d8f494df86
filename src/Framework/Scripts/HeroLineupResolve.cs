namespace Ostra.Script;

/// <summary>
/// Picks heroes for a lineup so that together they meet every condition. All conditions are added before the first hero; 32 of them
/// can be told apart.
/// </summary>
public class HeroLineupResolve
{
    const int Faction = 1, Class = 2, LeastStars = 3; // kinds of conditions; others are never met

    readonly record struct Condition(int qualifyType, int qualifyNumber);
    /// <param name="cflag">Has bit i set when the hero meets condition i.</param>
    readonly record struct Hero(int id, uint cflag);

    readonly List<Hero> heroList = [];
    readonly List<Condition> condList = [];
    uint finalCon; // what the last step of the search left unmet

    /// <summary>A bit for each condition.</summary>
    public uint FinalConditionMask;

    public void AddCondition(int type, int num) => condList.Add(new(type, num));

    public void AddHero(int id, int faction, int classes, int star)
    {
        uint met = 0u;
        for (int i = 0; i < condList.Count; i++)
        {
            (int type, int number) = condList[i];
            if (type == Faction && faction == number || type == Class && classes == number || type == LeastStars && star >= number)
                met |= 1u << i;
        }
        heroList.Add(new(id, met));
    }

    /// <summary>
    /// Up to <paramref name="maxHero"/> ids: those that meet the conditions, the first one chosen last, then others in the order they were
    /// added.
    /// </summary>
    /// <returns>None if no such lineup exists.</returns>
    public List<int>? Resolve(int maxHero)
    {
        List<bool> chosen = new(new bool[heroList.Count]);
        FinalConditionMask = finalCon = condList.Count < 32 ? (1u << condList.Count) - 1 : uint.MaxValue;
        List<int> result = [];
        if (!Recursive(chosen, heroList.Count, FinalConditionMask, maxHero, result)) return null;
        for (int i = 0; i < heroList.Count && result.Count < maxHero; i++)
            if (!chosen[i]) result.Add(heroList[i].id);
        return result;
    }

    /// <summary>Tries heroes in their order for the conditions that are still unmet; the first solution counts.</summary>
    public bool Recursive(List<bool> heroState, int heroRemainNumber, uint condMask, int heroNeedSelect, List<int> result)
    {
        if (condMask == 0) return true;
        if (heroRemainNumber == 0 || heroNeedSelect == 0) return false;
        for (int i = 0; i < heroList.Count; i++)
        {
            (int id, uint met) = heroList[i];
            if (heroState[i] || (met & condMask) == 0) continue;
            finalCon = condMask & ~met;
            heroState[i] = true;
            if (Recursive(heroState, heroRemainNumber - 1, finalCon, heroNeedSelect - 1, result))
            {
                result.Add(id);
                return true;
            }
            heroState[i] = false;
        }
        return false;
    }

    /// <summary>The conditions that the last step of the search left unmet, counted from 0.</summary>
    public List<int> GetFinalConditionResult() => [.. Enumerable.Range(0, condList.Count).Where(i => (finalCon & 1u << i) != 0)];
}
