namespace Ostra.Base;

/// <summary>
/// The copies of one asset: loads it on its own, copies it on demand and keeps what comes back. Loaded once, released once;
/// after that another pool takes its place.
/// </summary>
public class ObjectPool<T> where T : EngineObject
{
    readonly Stack<T> m_Stack = []; // idle ones; some may have been destroyed meanwhile
    readonly Action<T>? m_ActionOnGet, m_ActionOnRelease;
    readonly Action<T, ObjectPool<T>>? m_ActionOnAdd, m_ActionOnRemove;

    LoadState m_LoadState;
    bool is_on_ab_state; // the bundle is asked for and not yet released
    bool isUnloaded; // by others: what instances look like is gone as well
    LoadedAssetBundle? bundle;
    int forgotten; // by the bundle, when it was asked

    /// <summary>What is copied; none until it is loaded.</summary>
    public EngineObject? prefab;

    /// <summary>It may go as soon as nothing is out.</summary>
    public bool markAutoClear;

    /// <summary>Starts to load the asset.</summary>
    /// <param name="actionOnAdd">Called first when an instance goes out, before <paramref name="actionOnGet"/>.</param>
    /// <param name="actionOnRemove">Called first when one comes back or is cleared, before <paramref name="actionOnRelease"/>.</param>
    public ObjectPool(string assetBundleName, string assetName, Action<T>? actionOnGet, Action<T>? actionOnRelease,
        Action<T, ObjectPool<T>>? actionOnAdd, Action<T, ObjectPool<T>>? actionOnRemove, bool autoRelease)
    {
        AssetBundleName = assetBundleName;
        AssetName = assetName;
        m_ActionOnGet = actionOnGet;
        m_ActionOnRelease = actionOnRelease;
        m_ActionOnAdd = actionOnAdd;
        m_ActionOnRemove = actionOnRemove;
        if (autoRelease && assetBundleName.Length > 0)
        {
            markAutoClear = assetBundleName.Contains("art/");
            Log.Warning("markAutoClear-autoRelease:" + assetBundleName);
        }
        m_LoadState = LoadState.LOADING;
        is_on_ab_state = true;
        Load();
    }

    public string AssetBundleName { get; }
    public string AssetName { get; }

    /// <summary>Requests taken, less instances that came back.</summary>
    public int countActive { get; private set; }

    public string GetBundleName() => AssetBundleName;
    public LoadState GetLoadState() => m_LoadState;

    void Load()
    {
        AssetLoader.LoadAssetAsync(AssetBundleName, AssetName, OnResLoaded);
        bundle = AssetBundleManager.GetLoadState(AssetBundleName);
        forgotten = bundle?.Forgotten ?? 0;
    }

    /// <summary>
    /// While somebody waits: asks again when others unloaded the bundle before the asset was here, and gives up when nothing brings it.
    /// </summary>
    internal void LookAfterLoad()
    {
        if (AssetBundleManager.GetLoadState(AssetBundleName) != bundle || bundle?.Forgotten != forgotten) Load();
        else if (bundle == null || AssetBundleManager.IsLost(bundle)) m_LoadState = LoadState.LOADFAILED;
    }

    void OnResLoaded(object? asset)
    {
        if (!is_on_ab_state || m_LoadState != LoadState.LOADING) return; // cleared meanwhile
        prefab = asset as EngineObject;
        m_LoadState = prefab ? LoadState.LOADED : LoadState.LOADFAILED;
    }

    /// <summary>Counts a request, which <see cref="Process"/> will answer.</summary>
    public void Touch() => countActive++;

    /// <summary>Answers a request with an instance, or with none when there is no asset.</summary>
    public void Process(Action<T?>? callback)
    {
        try
        {
            T? instance = Get();
            callback?.Invoke(instance);
        }
        catch (Exception e)
        {
            Log.Error($"Process error:{prefab} ,{AssetBundleName}, {e}");
            callback?.Invoke(null);
        }
    }

    protected T? Get()
    {
        if (!prefab)
        {
            GameObjectPool.PrintError($"ObjectPool Get null prefab-{AssetBundleName}, load state: {m_LoadState}");
            return null;
        }
        T? instance = null;
        while (!instance && m_Stack.TryPop(out instance)) { }
        if (!instance)
        {
            if (prefab is not T)
            {
                Log.Error($"Prefab {prefab.Name} can not cast to type:{typeof(T).Name}");
                return null;
            }
            instance = (T)EngineObject.Copy(prefab);
        }
        m_ActionOnAdd?.Invoke(instance, this);
        m_ActionOnGet?.Invoke(instance);
        return instance;
    }

    public void Release(T element)
    {
        if (m_Stack.TryPeek(out T? last) && ReferenceEquals(last, element))
        {
            GameObjectPool.PrintError("Internal error. Trying to destroy object that is already released to pool.");
            return;
        }
        countActive--;
        m_ActionOnRemove?.Invoke(element, this);
        m_ActionOnRelease?.Invoke(element);
        if (isUnloaded) EngineObject.Destroy(element);
        else m_Stack.Push(element);
    }

    /// <summary>Destroys what is idle and gives the asset up, unless instances are out and <paramref name="bDestroy"/> is false.</summary>
    /// <returns>Whether the pool is at its end.</returns>
    public bool Clear(bool bDestroy)
    {
        DestroyIdle(atOnce: false);
        if (countActive != 0 && !bDestroy) return false;
        if (is_on_ab_state) AssetLoader.UnloadAssetBundle(AssetBundleName, false);
        else GameObjectPool.PrintError($"Clear_double-{AssetBundleName} : {m_LoadState}");
        Stop();
        return true;
    }

    public void AutoClear()
    {
        if (markAutoClear && countActive == 0) Clear(false);
    }

    /// <summary>The asset was unloaded behind the pool's back.</summary>
    public bool IsCorrupted() => m_LoadState == LoadState.LOADED && !prefab;

    /// <summary>
    /// The end of a corrupted pool, whose bundle is gone already. With <paramref name="bDestory"/> false only its idle instances go.
    /// </summary>
    public bool ClearCorrupted(bool bDestory)
    {
        if (!IsCorrupted())
        {
            Log.Error("缓存池未损坏，用 Clear 方法替代 ClearCorrupted");
            return false;
        }
        DestroyIdle(atOnce: true);
        if (!bDestory) return false;
        isUnloaded = true;
        Stop();
        return true;
    }

    void DestroyIdle(bool atOnce)
    {
        while (m_Stack.TryPop(out T? instance))
        {
            if (!instance) continue;
            m_ActionOnRemove?.Invoke(instance, this);
            m_ActionOnRelease?.Invoke(instance);
            if (atOnce) EngineObject.DestroyNow(instance);
            else EngineObject.Destroy(instance);
        }
    }

    void Stop()
    {
        prefab = null;
        is_on_ab_state = false;
        m_LoadState = LoadState.STOP;
    }

    public void LogDebug() => Log.Warning($"Leak:{AssetBundleName}:{m_Stack.Count} {countActive}");
}
