/*
 * Counts and lists selections, takes percentages, and edits or compares lists. The counts rest on
 * one factorial held in a double, and MatrixSelections spells out the choices that Combination
 * counts, for k of at least 1. Swap, MergeWith and MergesWith change the given list and return it
 * for chaining, while CloneList and MatrixSelections build new ones.
 */
namespace SnarvelMiniGame;

/// <summary>How many ways there are to choose, and which.</summary>
public static class ProbabilityAndMathematicalStatistics
{
    public static double Factorial(int n)
    {
        double product = 1;
        // Stops once the product overflows to infinity, so a huge n costs few steps: 170! still
        // fits, 171! doesn't. For n below 2 the loop never runs and the result is 1.
        for (int i = 2; i <= n && double.IsFinite(product); i++) product *= i;
        return product;
    }

    public static double Arrangement(int n, int k) => n < k ? 0 : Factorial(n) / Factorial(n - k);
    public static double Combination(int n, int k) => n < k ? 0 : Factorial(n) / (Factorial(n - k) * Factorial(k));

    /// <summary>Of one element, of two, and so on up to all.</summary>
    public static double CombinationTotalSelections(int n)
    {
        double sum = 0;
        for (int i = 1; i <= n; i++) sum += Combination(n, i);
        return sum;
    }

    /// <summary>Every choice of k elements, each in the list's order.</summary>
    public static List<List<T>> MatrixSelections<T>(List<T> list, int k)
    {
        // Holds ascending positions and counts them up like digits. For 4 elements and k = 2: 01,
        // 02, 03, 12, 13, 23.
        List<List<T>> all = [];
        if (k <= 0 || list.Count < k) return all;
        int[] at = [.. Enumerable.Range(0, k)];
        while (true)
        {
            all.Add([.. at.Select(i => list[i])]);
            int last = k - 1;
            while (last >= 0 && at[last] == list.Count - k + last) last--; // those behind can't go further
            if (last < 0) return all;
            // After 03 the last position is at its limit, 4 - 2 + 1 = 3, so the first moves to 1
            // and the loop below restarts the last at 2.
            at[last]++;
            for (int i = last + 1; i < k; i++) at[i] = at[i - 1] + 1;
        }
    }
}

/// <summary>Parts in a hundred.</summary>
public static class Percent
{
    /// <summary>
    /// The fraction is cut off only at the end: 50 percent of 7 is 3.5 and gives 3.
    /// </summary>
    public static int GetHundredPercent(this int value, float percent) => (int)(value / 100f * percent);
    public static float GetHundredPercent(this float value, float percent) => value / 100 * percent;
    public static double GetHundredPercent(this double value, float percent) => value / 100 * percent;
    public static decimal GetHundredPercent(this decimal value, float percent) => value / 100 * (decimal)percent;
}

public static class ListExtensions
{
    public static List<T> Swap<T>(this List<T> list, int a, int b)
    {
        (list[a], list[b]) = (list[b], list[a]);
        return list;
    }

    /// <summary>Adds what the list doesn't have yet.</summary>
    public static List<T> MergeWith<T>(this List<T> list, List<T> other)
    {
        // Contains also sees what was just added, so [1, 2] with [2, 3, 3] becomes [1, 2, 3].
        foreach (T item in other)
            if (!list.Contains(item)) list.Add(item);
        return list;
    }

    public static List<T> MergesWith<T>(this List<T> list, params List<T>[] others)
    {
        foreach (List<T> other in others) list.MergeWith(other);
        return list;
    }

    /// <summary>Whether all others begin the list; one that is longer doesn't.</summary>
    public static bool IsSameWith<T>(this List<T> list, params List<T>[] others)
    {
        foreach (List<T> other in others)
        {
            if (other.Count > list.Count) return false;
            for (int i = 0; i < other.Count; i++)
                if ((other[i]?.GetHashCode() ?? 0) != (list[i]?.GetHashCode() ?? 0)) return false;
        }
        return true;
    }

    public static List<T> CloneList<T>(this List<T> list) => [.. list];
}

public static class General
{
    public static bool isEven(this int n) => (n & 1) == 0;
}
