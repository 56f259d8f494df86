using Pool = Ostra.Base.ObjectPool<Engine.EngineObject>;

namespace Ostra.Base;

// Requests wait here for their assets, and at least for the next frame: nobody is answered inside his request.
public static partial class GameObjectPool
{
    sealed class LoadNode
    {
        public Action<EngineObject?>? callback;
        public Pool? pool;
    }

    /// <summary>Serves the requests every frame.</summary>
    sealed class PoolPump : Component
    {
        protected override void OnUpdate() => ServeRequests();
    }

    static readonly List<LoadNode?> m_LoadNodes = []; // in the order of asking; what is served is emptied, and removed after the pass
    static readonly Stack<LoadNode> m_LoadNodesInactive = [];
    static readonly HashSet<Pool> m_dic_unused = []; // repaired in this pass

    static void Enqueue(Pool pool, Action<EngineObject?>? callback)
    {
        if (!m_LoadNodesInactive.TryPop(out LoadNode? node)) node = new();
        node.callback = callback;
        node.pool = pool;
        m_LoadNodes.Add(node);
    }

    static void ServeRequests()
    {
        m_dic_unused.Clear();
        int count = m_LoadNodes.Count; // what callbacks ask for waits for the next frame
        for (int i = 0; i < count; i++)
        {
            if (m_LoadNodes[i]?.pool is not { } pool) continue;
            bool isCorrupted = m_dic_unused.Contains(pool) || pool.IsCorrupted();
            if (!isCorrupted && pool.GetLoadState() == LoadState.LOADING) pool.LookAfterLoad();
            if (!isCorrupted && pool.GetLoadState() is LoadState.NONE or LoadState.LOADING) continue;
            Action<EngineObject?>? callback = Take(i);
            if (isCorrupted) AskAnew(pool, callback);
            else if (pool.GetLoadState() != LoadState.STOP) pool.Process(callback);
        }
        m_LoadNodes.RemoveAll(static node => node is null);
    }

    static Action<EngineObject?>? Take(int index)
    {
        LoadNode node = m_LoadNodes[index]!;
        Action<EngineObject?>? callback = node.callback;
        m_LoadNodes[index] = null;
        node.callback = null;
        node.pool = null;
        m_LoadNodesInactive.Push(node);
        return callback;
    }

    /// <summary>Somebody unloaded the asset: another pool loads it again.</summary>
    static void AskAnew(Pool pool, Action<EngineObject?>? callback)
    {
        Log.Error($"缓存池损坏 AssetBundleName: {pool.AssetBundleName}, AssetName: {pool.AssetName}");
        if (m_dic_unused.Add(pool))
        {
            pool.ClearCorrupted(true);
            if (ms_Pools.TryGetValue(pool.AssetBundleName, out Dictionary<string, Pool>? pools)) pools.Remove(pool.AssetName);
        }
        GetAsync(pool.AssetBundleName, pool.AssetName, callback, false);
    }
}
