namespace Ostra.Battle;

/// <summary>Lists that grow to a place which a report names: the number of a hit, the level of a buff.</summary>
static class Places
{
    /// <summary>More is a mistake, and would fill the memory.</summary>
    public const int Most = 10_000;

    public static void Reach<T>(this List<T> list, int place) where T : new()
    {
        ArgumentOutOfRangeException.ThrowIfNegative(place);
        ArgumentOutOfRangeException.ThrowIfGreaterThanOrEqual(place, Most);
        while (list.Count <= place) list.Add(new());
    }
}
