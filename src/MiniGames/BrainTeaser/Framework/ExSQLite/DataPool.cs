namespace ryxTessolin.Plugins.Corvane.VemCore.ExSQLite;

/// <summary>What the player's device keeps, one of each type. Those that have a file are loaded when first asked for.</summary>
public class DataPool
{
    public static DataPool Instance { get; } = new();

    readonly Dictionary<Type, IData> m_mapInstance = [];
    readonly List<ISerializableData> m_serializables = [];

    public T Get<T>() where T : IData, new()
    {
        if (m_mapInstance.TryGetValue(typeof(T), out IData? known)) return (T)known;
        T data = new();
        data.Init();
        m_mapInstance[typeof(T)] = data;
        if (data is ISerializableData file)
        {
            m_serializables.Add(file);
            file.Deserialize();
        }
        return data;
    }

    /// <summary>Saves what has changed; once a frame.</summary>
    public static void CheckSerialize()
    {
        foreach (ISerializableData each in Instance.m_serializables)
            if (each.IsDataDirty && !each.Waiting) each.Serialize();
    }

    public static void Clear()
    {
        Instance.m_mapInstance.Clear();
        Instance.m_serializables.Clear();
    }
}
