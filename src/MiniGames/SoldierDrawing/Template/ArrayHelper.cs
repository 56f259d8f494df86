/*
 * Searches, converts and sorts arrays by functions that the caller gives. Max and Min share Best,
 * and the two sorts change the given array itself.
 */
namespace TraxenEnter;

public static class ArrayHelper
{
    public delegate bool FindHandle<in T>(T item);
    public delegate TKey SelectHandle<in T, out TKey>(T item);

    /// <summary>
    /// Gives the type's default if nothing fits, which for numbers looks like a found 0.
    /// </summary>
    public static T? Find<T>(T[] array, FindHandle<T> handler) => Array.Find(array, item => handler(item));
    public static T[] FindAll<T>(T[] array, FindHandle<T> handler) => Array.FindAll(array, item => handler(item));
    public static TKey[] Select<T, TKey>(T[] array, SelectHandle<T, TKey> handler) => [.. array.Select(item => handler(item))];
    public static T Max<T, TKey>(T[] array, SelectHandle<T, TKey> handler) where TKey : IComparable<TKey> => Best(array, handler, 1);
    public static T Min<T, TKey>(T[] array, SelectHandle<T, TKey> handler) where TKey : IComparable<TKey> => Best(array, handler, -1);

    static T Best<T, TKey>(T[] array, SelectHandle<T, TKey> handler, int sign) where TKey : IComparable<TKey>
    {
        // The array must not be empty. A sign of -1 turns the comparison round for Min, and of
        // equal items the first stays, because only a strictly better one replaces it.
        T best = array[0];
        foreach (T item in array)
            if (handler(item).CompareTo(handler(best)) * sign > 0) best = item;
        return best;
    }

    public static void OrderBy<T, TKey>(T[] array, SelectHandle<T, TKey> handler) where TKey : IComparable<TKey> =>
        Array.Sort(array, (a, b) => handler(a).CompareTo(handler(b)));
    public static void OrderByDescending<T, TKey>(T[] array, SelectHandle<T, TKey> handler) where TKey : IComparable<TKey> =>
        Array.Sort(array, (a, b) => handler(b).CompareTo(handler(a)));
}
