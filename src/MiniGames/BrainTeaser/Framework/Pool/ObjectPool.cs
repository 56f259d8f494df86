namespace ryxTessolin.Plugins.Corvane.VemCore.Pool;

/// <summary>What can be made once and used again. The one that was given back first goes out first.</summary>
public class ObjectPool<T>
{
    readonly Func<T> Func;
    readonly Queue<T> m_UnusedObjects = [];

    public ObjectPool(Func<T> factory, int initPoolSize = 0)
    {
        Func = factory;
        Init(initPoolSize);
    }

    public int Count => m_UnusedObjects.Count;

    public virtual void Init(int size)
    {
        for (int i = 0; i < size; i++) m_UnusedObjects.Enqueue(Func());
    }

    public virtual T Alloc() => m_UnusedObjects.TryDequeue(out T? kept) ? kept : Func();

    public virtual void Recycle(T? t)
    {
        if (t is not null) m_UnusedObjects.Enqueue(t);
    }
}
