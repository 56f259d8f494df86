namespace ryxTessolin.Plugins.Corvane.VemCore.Pool;

/// <summary>Lists for a moment.</summary>
public static class ListPoolStatic<T>
{
    static readonly ObjectPool<List<T>> _Pool = new(static () => []);

    public static List<T> Get() => _Pool.Alloc();

    public static void Recycle(List<T> list)
    {
        list.Clear();
        _Pool.Recycle(list);
    }
}
