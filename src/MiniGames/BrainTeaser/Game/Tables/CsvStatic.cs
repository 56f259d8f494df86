namespace ryxTessolin.Scripts.Tables;

using ryxTessolin.RovoveRidor02.Scripts.Manager;

/// <summary>A table that the host brings as text. It is empty until then; its rows are numbered from 1 on.</summary>
public abstract class CsvStatic<T>(string name) : IStatic where T : class
{
    protected readonly Dictionary<int, T> m_listItem = [], m_mapItem = []; // by place, from 0 on, and by key
    protected int m_count;
    protected List<List<string>>? lists; // the first one is the head
    readonly List<Action> waiting = [];
    object? asked; // the loader that is to bring it

    public int Count => m_count;

    public void Parse() => Load(static () => { });

    /// <summary>Calls back when the text is there, or known to be missing. What a closed game had asked for is asked for again.</summary>
    public void Load(Action done)
    {
        if (lists is not null)
        {
            done();
            return;
        }
        object loader = ResMgr.Instance.Loader ?? throw new InvalidOperationException($"the table '{name}' isn't there yet");
        if (!ReferenceEquals(asked, loader)) waiting.Clear();
        waiting.Add(done);
        if (ReferenceEquals(asked, loader)) return;
        asked = loader;
        ResMgr.Instance.LoadAsync<TextAsset>(name, text =>
        {
            asked = null;
            if (text is { Alive: true })
            {
                lists = MyReadCSV.ReadAB(text);
                m_count = Math.Max(lists.Count - 1, 0);
                Arrived();
            }
            else Log.Error($"There is no table '{name}'");
            Action[] calls = [.. waiting];
            waiting.Clear();
            foreach (Action call in calls) call();
        });
    }

    protected virtual void Arrived() { }
    protected abstract T Read(List<string> row, int place);

    public virtual T? GetByKey(int key)
    {
        if (m_mapItem.TryGetValue(key, out T? known)) return known;
        if (lists is null) throw new ArgumentOutOfRangeException(nameof(key), $"the table '{name}' isn't there yet");
        return m_mapItem[key] = m_listItem[key - 1] = Read(lists[key], key - 1);
    }

    /// <summary>No row is found by several columns.</summary>
    public List<T>? GetByComboKey(Dictionary<string, string> keyValues) => null;
}
