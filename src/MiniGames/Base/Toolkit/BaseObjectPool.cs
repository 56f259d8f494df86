namespace ryx.MiniGameBase;

/// <summary>Keeps idle items for the next who needs one. The last that came back goes out first.</summary>
public abstract class BaseObjectPool<T>
{
    protected readonly List<T> Items = [];

    /// <summary>How many are idle. Setting it makes new ones, or drops those that came back last.</summary>
    public virtual int Count
    {
        get => Items.Count;
        set
        {
            if (Items.Capacity < value) Items.Capacity = value;
            while (Items.Count < value) Items.Add(Allocate());
            Drop(value);
        }
    }

    public virtual void SetMinCount(int n)
    {
        if (Count < n) Count = n;
    }

    public virtual int Capacity
    {
        get => Items.Capacity;
        set
        {
            Drop(value);
            Items.Capacity = value;
        }
    }

    void Drop(int from)
    {
        if (Items.Count > from) Items.RemoveRange(from, Items.Count - from);
    }

    public virtual T Acquire()
    {
        if (Items.Count == 0) return Allocate();
        T item = Items[^1];
        Items.RemoveAt(Items.Count - 1);
        return item;
    }

    public abstract T Allocate();

    /// <summary>Who gives back the same item twice gives it to two others.</summary>
    public virtual void Release(T item) => Items.Add(item);

    public virtual string GetDetails() => $"{typeof(T).Name} (Count = {Count}, Capacity = {Capacity})";
}

public class SimpleObjectPool<T> : BaseObjectPool<T> where T : new()
{
    public override T Allocate() => new();
}
