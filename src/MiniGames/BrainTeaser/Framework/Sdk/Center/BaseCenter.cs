namespace ryxTessolin.Plugins.Corvane.VemCore.Sdk.Center;

/// <summary>
/// The game's side of one kind of service. It passes on what the game wants to the adapters that were added, and keeps what both sides
/// have to tell each other. Without an adapter nothing happens.
/// </summary>
public abstract class BaseCenter
{
    protected readonly List<ISDK> mSDKList = [];
    readonly Dictionary<string, string> m_otherInfo = [], m_sdkInfo = []; // from the game, from adapters
    int mDefaultIndex = -1;

    /// <summary>The first one is the default.</summary>
    public void AddSDK(ISDK adapter)
    {
        mSDKList.Add(adapter);
        if (adapter.IsDefault = mDefaultIndex < 0) mDefaultIndex = 0;
    }

    public void SetDefault(Type type)
    {
        int index = mSDKList.FindIndex(adapter => adapter.GetType() == type);
        if (index < 0) return;
        if (GetDefault() is { } former) former.IsDefault = false;
        mSDKList[index].IsDefault = true;
        mDefaultIndex = index;
    }

    public ISDK? GetDefault() => mDefaultIndex < 0 ? null : mSDKList[mDefaultIndex];

    public virtual string GetOtherInfo(string key) => m_otherInfo.GetValueOrDefault(key, "");
    public virtual void SetOtherInfo(string key, string value) => m_otherInfo[key] = value;
    public string GetSDKInfo(string key) => m_sdkInfo.GetValueOrDefault(key, "");

    /// <summary>"null" takes a known key away.</summary>
    public void MergeDiffInfo(Dictionary<string, string> diff)
    {
        foreach ((string key, string value) in diff)
            if (value != FrameworkConst.NULL || !m_sdkInfo.Remove(key)) m_sdkInfo[key] = value;
    }

    public virtual void Clear()
    {
        m_otherInfo.Clear();
        foreach (ISDK adapter in mSDKList) adapter.Clear();
    }

    public virtual void OnEnter() => Each(static adapter => adapter.OnEnter());
    public virtual void OnApplicationPause(bool pause) => Each(adapter => adapter.OnApplicationPause(pause));
    public virtual void OnApplicationFocus(bool focus) => Each(adapter => adapter.OnApplicationFocus(focus));
    public virtual void OnApplicationQuit() => Each(static adapter => adapter.OnApplicationQuit());

    protected void Each(Action<ISDK> call)
    {
        foreach (ISDK adapter in mSDKList) call(adapter);
    }

    /// <summary>Adds a listener that stays one, however often it is added.</summary>
    protected static void Bind<T>(ref T? slot, T? listener) where T : Delegate
    {
        if (listener is null) return;
        slot = (T?)Delegate.Combine(Delegate.Remove(slot, listener), listener);
    }

    protected static void UnBind<T>(ref T? slot, T? listener) where T : Delegate => slot = (T?)Delegate.Remove(slot, listener);
}

public abstract class BaseCenter<T> : BaseCenter where T : BaseCenter<T>, new()
{
    static T? s_instance;

    /// <summary>It outlives the game.</summary>
    public static T Instance => s_instance ??= new();

    public virtual void Destroy()
    {
        Clear();
        s_instance = null;
    }
}
