/*
 * Keeps its elements in one list read as a tree: Enqueue lets a new element rise from the end,
 * Dequeue lets the last one sink from the top, and both leave no parent larger than its children,
 * so Peek need only look at index 0.
 */
using System.Text;

namespace Ostra.Common;

/// <summary>A binary heap with the smallest element first; equal elements come out in no fixed order.</summary>
public class PriorityQueue<T> where T : IComparable<T>
{
    /// <summary>
    /// The children of index i stand at 2i + 1 and 2i + 2.
    /// </summary>
    readonly List<T> data = [];

    public int Count => data.Count;

    /// <summary>The live heap: changing it breaks the order.</summary>
    public List<T> GetData() => data;

    public void Clear() => data.Clear();

    public T Peek() => data.Count > 0 ? data[0] : throw Empty();

    public void Enqueue(T item)
    {
        data.Add(item);
        int child = data.Count - 1;
        while (child > 0)
        {
            int parent = (child - 1) / 2;
            if (data[child].CompareTo(data[parent]) >= 0) break;
            (data[child], data[parent]) = (data[parent], data[child]);
            child = parent;
        }
    }

    public T Dequeue()
    {
        if (data.Count == 0) throw Empty();

        T first = data[0];
        // Filling the top from the end spares shifting the list; a sole element just overwrites
        // itself and is then removed.
        data[0] = data[^1];
        data.RemoveAt(data.Count - 1);

        int parent = 0;
        while (true)
        {
            int child = 2 * parent + 1;
            if (child >= data.Count) break;
            // The smaller child must rise, or it would end up below its larger sibling.
            if (child + 1 < data.Count && data[child + 1].CompareTo(data[child]) < 0) child++;
            if (data[parent].CompareTo(data[child]) <= 0) break;
            (data[parent], data[child]) = (data[child], data[parent]);
            parent = child;
        }
        return first;
    }

    public bool IsConsistent()
    {
        for (int child = 1; child < data.Count; child++)
            if (data[(child - 1) / 2].CompareTo(data[child]) > 0) return false;
        return true;
    }

    /// <summary>
    /// Lists heap order, not sorted order: adding 3, 1, 2 gives "1 3 2 count = 3".
    /// </summary>
    public override string ToString()
    {
        StringBuilder text = new();
        foreach (T item in data) text.Append(item).Append(' ');
        return text.Append("count = ").Append(data.Count).ToString();
    }

    static InvalidOperationException Empty() => new("The priority queue is empty.");
}
