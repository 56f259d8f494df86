namespace ryxTessolin.Plugins.Corvane.VemCore.ExSQLite;

/// <summary>The tables, one of each type.</summary>
public class StaticPool
{
    static StaticPool? s_instance;
    readonly Dictionary<Type, IStatic> m_mapInstance = [];

    public static StaticPool GetInstance() => s_instance ??= new();

    public T Get<T>() where T : IStatic, new()
    {
        if (m_mapInstance.TryGetValue(typeof(T), out IStatic? known)) return (T)known;
        T table = new();
        m_mapInstance[typeof(T)] = table; // first: what it loads may ask for it again
        try { table.Parse(); }
        catch
        {
            m_mapInstance.Remove(typeof(T));
            throw;
        }
        return table;
    }

    public void destory()
    {
        m_mapInstance.Clear();
        s_instance = null;
    }
}
