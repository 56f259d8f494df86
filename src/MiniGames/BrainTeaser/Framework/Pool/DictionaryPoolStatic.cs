namespace ryxTessolin.Plugins.Corvane.VemCore.Pool;

/// <summary>Tables for a moment.</summary>
public static class DictionaryPoolStatic<K, V> where K : notnull
{
    static readonly ObjectPool<Dictionary<K, V>> _Pool = new(static () => []);

    public static Dictionary<K, V> Get() => _Pool.Alloc();

    public static void Recycle(Dictionary<K, V> table)
    {
        table.Clear();
        _Pool.Recycle(table);
    }
}
