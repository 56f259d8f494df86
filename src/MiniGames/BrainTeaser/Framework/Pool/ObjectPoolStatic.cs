namespace ryxTessolin.Plugins.Corvane.VemCore.Pool;

/// <summary>Plain objects for a moment; they come as they were given back.</summary>
public static class ObjectPoolStatic<T> where T : class, new()
{
    static readonly ObjectPool<T> _Pool = new(static () => new());

    public static T Get() => _Pool.Alloc();
    public static void Recycle(T t) => _Pool.Recycle(t);
}
