/*
 * Keeps elements in a binary heap laid out in an array, so that the best score under the current
 * mode is in slot 1. Insert adds at the end and lets Up carry the element towards the root; Pop
 * moves the last element to the root and lets Down sink it. Put writes each moved element's slot
 * into its HeapIndex, which its owner can pass to RebuildAtIndex or RemoveAt. A score that changes
 * inside the heap must be followed by RebuildAtIndex or SortAsCurrentMode, as the heap doesn't
 * notice it.
 */
namespace ryx.MiniGameBase;

public interface IBinaryHeapElement
{
    float SortScore { get; }
    int HeapIndex { set; }

    /// <summary>Has the heap restore its order around this element, whose score has changed.</summary>
    void RebuildHeap<T>(BinaryHeap<T> heap) where T : class, IBinaryHeapElement;
}

public enum BinaryHeapSortMode { kMin, kMax }

public enum BinaryHeapBuildMode { kNLog = 1, kN }

/// <summary>Gives the element with the smallest or the largest score first. Of equal ones, none moves for the other.</summary>
public class BinaryHeap<T> where T : class, IBinaryHeapElement
{
    const int EmptySize = 10, MostSlots = 1 << 30;

    readonly float mGrowthFactor = 1.6f;
    T?[] mArray; // from slot 1 on; the children of i lie at 2i and 2i + 1
    /// <summary>
    /// The last filled slot and, as slot 0 stays empty, also the number of elements.
    /// </summary>
    int mLastChildIndex;
    BinaryHeapSortMode mSortMode;

    public BinaryHeap(int minSize, BinaryHeapSortMode sortMode) => (mArray, mSortMode) = (new T[minSize], sortMode);

    public BinaryHeap(T[]? dataArray, BinaryHeapSortMode sortMode) : this(dataArray?.Length + 1 ?? EmptySize, sortMode) =>
        Insert(dataArray, BinaryHeapBuildMode.kN);

    public bool HasValue => mLastChildIndex > 0;

    public void Clear() => (mArray, mLastChildIndex) = (new T[EmptySize], 0);

    public void Insert(T? element)
    {
        if (element is null)
        {
            RefuseNull();
            return;
        }
        if (++mLastChildIndex == mArray.Length) ResizeArray();
        mArray[mLastChildIndex] = element;
        Up(mLastChildIndex);
    }

    public void Insert(T[]? dataArray, BinaryHeapBuildMode buildMode)
    {
        // One null refuses the whole batch, before anything is added.
        if (dataArray is null || dataArray.Contains(null))
        {
            RefuseNull();
            return;
        }
        int size = mLastChildIndex + dataArray.Length + 1;
        if (mArray.Length < size) ResizeArray(size);
        if (buildMode == BinaryHeapBuildMode.kNLog)
        {
            foreach (T element in dataArray) Insert(element);
            return;
        }
        // Elements are first appended without order, then the whole heap is ordered in one linear
        // pass.
        foreach (T element in dataArray) Put(element, ++mLastChildIndex);
        SortAsCurrentMode();
    }

    static void RefuseNull() => Log.Error("BinaryHeap Not Support Insert Null Object");

    public T? Pop()
    {
        if (!HasValue) return null;
        T? top = mArray[1];
        mArray[1] = mArray[mLastChildIndex];
        // With a single element this empties slot 1 itself, and Down then returns at once.
        mArray[mLastChildIndex--] = null;
        Down(1);
        return top;
    }

    public T? Top() => GetElement(1);
    public T? GetElement(int index) => index > mLastChildIndex ? null : mArray[index];

    public void Sort(BinaryHeapSortMode sortMode)
    {
        if (mSortMode == sortMode) return;
        mSortMode = sortMode;
        SortAsCurrentMode();
    }

    public void SortAsCurrentMode()
    {
        // Starts at the last slot that has a child, slot 3 of 7, and goes backwards because Down
        // needs both subtrees below to be in order already.
        for (int i = mLastChildIndex / 2; i > 0; i--) Down(i);
    }

    /// <summary>Puts an element in its place after its score has changed.</summary>
    public void RebuildAtIndex(int index)
    {
        if (index > mLastChildIndex) return;
        if (index > 1 && Better(mArray[index], mArray[index / 2])) Up(index);
        else Down(index);
    }

    public void RemoveAt(int index)
    {
        if (index < 1 || index > mLastChildIndex) return;
        T last = mArray[mLastChildIndex]!;
        mArray[mLastChildIndex--] = null;
        if (index > mLastChildIndex) return;
        // The last element may come from another branch and beat its new parent. In a min heap of
        // 1, 10, 2, 11, 12, 3, removing slot 4 puts 3 below 10, so it has to rise.
        Put(last, index);
        RebuildAtIndex(index);
    }

    bool Better(T? a, T? b) => mSortMode == BinaryHeapSortMode.kMin ? a!.SortScore < b!.SortScore : a!.SortScore > b!.SortScore;

    void Put(T element, int i)
    {
        mArray[i] = element;
        element.HeapIndex = i;
    }

    void Up(int i)
    {
        if (mArray[i] is not { } element) return;
        // Parents slide down until the element's slot is found. Adding 1 to a min heap of 2, 5, 3
        // moves 5 to slot 4 and 2 to slot 2, and 1 lands in slot 1.
        for (; i > 1 && Better(element, mArray[i / 2]); i /= 2) Put(mArray[i / 2]!, i);
        Put(element, i);
    }

    void Down(int i)
    {
        if (mArray[i] is not { } element) return;
        for (int child; (child = 2 * i) <= mLastChildIndex; i = child)
        {
            // The better child has to rise, or it would end up below its worse sibling.
            if (child < mLastChildIndex && Better(mArray[child + 1], mArray[child])) child++;
            if (!Better(mArray[child], element)) break;
            Put(mArray[child]!, i);
        }
        Put(element, i);
    }

    void ResizeArray(int size = 0)
    {
        // Small arrays grow by 4 and larger ones by the factor: 4 slots become 8, 10 become 16.
        if (size == 0) size = Math.Max(mArray.Length + 4, (int)MathF.Round(mArray.Length * mGrowthFactor));
        if (size > MostSlots)
            throw new InvalidOperationException("Binary Heap Size really large (2^18). A heap size this large is probably the cause of "
                + "pathfinding running in an infinite loop. \nRemove this check (in BinaryHeap) if you are sure that it is not caused by a bug");
        Array.Resize(ref mArray, size);
    }
}
