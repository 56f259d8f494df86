namespace Ulvane;

/// <summary>Loads a game's tables into the maps of their record types.</summary>
public abstract class BaseRefDataMgr<T, TCopy, TReader> : Singleton<T>
    where T : new() where TCopy : ICopy where TReader : D2TableMgr<TReader>
{
    static int pendings; // requests of this opening that are under way

    /// <summary>The loads of <see cref="Init"/>, in order.</summary>
    protected virtual IEnumerable<IEnumerator> Loads => [];

    public void InitBasic() { }

    /// <summary>Loads the tables one after the other, and ends when all are there.</summary>
    public IEnumerator Init()
    {
        Log.Info("RefDataMgr Init Start!!!");
        pendings = 0; // answers to an earlier opening don't come any more
        foreach (IEnumerator load in Loads.ToArray()) yield return TCopy.Run(load);
        Log.Info("RefDataMgr Init End!!!");
    }

    protected static IEnumerator Co_LoadGeneric<TKey, TValue>(OrderedDictionary<TKey, TValue> _table)
        where TKey : notnull where TValue : IRecord, new()
    {
        Request(_table);
        while (pendings > 0) yield return null;
    }

    public static void LoadGeneric<TKey, TValue>(OrderedDictionary<TKey, TValue> _table) where TKey : notnull where TValue : IRecord, new()
    {
        Log.Info($"LoadTable:<{D2TableMgr<TReader>.NameOf(typeof(TValue))}> start ...");
        Request(_table);
    }

    static void Request<TKey, TValue>(OrderedDictionary<TKey, TValue> table) where TKey : notnull where TValue : IRecord, new()
    {
        pendings++;
        TCopy.Assets.Load_RefData(D2TableMgr<TReader>.NameOf(typeof(TValue)), text =>
        {
            if (D2TableMgr<TReader>.LoadByTable(table, D2TableMgr<TReader>.LoadTable(text as TextAsset, 2, 3))) pendings--;
        });
    }
}
