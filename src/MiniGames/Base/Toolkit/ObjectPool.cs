using System.Text;

namespace ryx.MiniGameBase;

/// <summary>An item that is told when it leaves its pool and when it comes back.</summary>
public interface IPoolable
{
    void Init();
    void Reset();
}

/// <summary>The one pool of an item type.</summary>
public static class ObjectPool<T> where T : new()
{
    public static readonly SimpleObjectPool<T> Pool = new();

    public static int Count { get => Pool.Count; set => Pool.Count = value; }
    public static int Capacity { get => Pool.Capacity; set => Pool.Capacity = value; }
    public static void SetMinCount(int n) => Pool.SetMinCount(n);
    public static T Acquire() => Pool.Acquire();
    public static void Release(T item) => Pool.Release(item);
    public static string GetDetails() => Pool.GetDetails();
}

/// <summary>Takes items, lists and text builders from the pools of their types, and gives them back clean.</summary>
public static class ObjectPool
{
    public static T Acquire<T>() where T : IPoolable, new()
    {
        T item = ObjectPool<T>.Acquire();
        item.Init();
        return item;
    }

    public static void Release<T>(T item) where T : IPoolable, new()
    {
        item.Reset();
        ObjectPool<T>.Release(item);
    }

    /// <summary>Gives back what the variable holds, and empties it.</summary>
    public static void Release<T>(ref T? item) where T : class, IPoolable, new()
    {
        if (item is null) return;
        Release(item);
        item = null;
    }

    public static LinkedList<T> AcquireLinkedList<T>() => ObjectPool<LinkedList<T>>.Acquire();

    public static void Release<T>(LinkedList<T> list)
    {
        list.Clear();
        ObjectPool<LinkedList<T>>.Release(list);
    }

    public static StringBuilder AcquireStringBuilder() => ObjectPool<StringBuilder>.Acquire();

    public static void Release(StringBuilder builder)
    {
        builder.Length = 0;
        ObjectPool<StringBuilder>.Release(builder);
    }

    public static string ReleaseToString(StringBuilder builder)
    {
        string text = builder.ToString();
        Release(builder);
        return text;
    }
}
