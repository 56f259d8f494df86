namespace Ulvane;

/// <summary>Hears a message. Two are the same if they name the same object and method.</summary>
public delegate void BroadcastCallBack(object[] _objs);

/// <summary>
/// Carries messages within a game, at once and in the order of registration. Who comes or goes during a message counts from the next on.
/// </summary>
public abstract class BaseSend<TKey, T> : Singleton<T>, IMessages where TKey : struct, Enum where T : BaseSend<TKey, T>, new()
{
    readonly Dictionary<TKey, List<BroadcastCallBack>> broadcastTable = [];

    internal int Listeners => broadcastTable.Values.Sum(list => list.Count);

    public static void SendMsg(TKey _type, params object[] _objs) => Instance.BaseSendMsg(_type, _objs);
    public static void RegisterMsg(TKey _type, BroadcastCallBack _callback) => Instance.BaseRegisterMsg(_type, _callback);
    public static void UnregisterMsg(TKey _type, BroadcastCallBack _callback) => Instance.BaseUnregisterMsg(_type, _callback);

    /// <summary>Several at once: who hears more than one message lists them once, to begin and to end listening.</summary>
    public static void RegisterMsg((TKey, BroadcastCallBack)[] heard)
    {
        foreach ((TKey type, BroadcastCallBack callback) in heard) Instance.BaseRegisterMsg(type, callback);
    }

    public static void UnregisterMsg((TKey, BroadcastCallBack)[] heard)
    {
        foreach ((TKey type, BroadcastCallBack callback) in heard) Instance.BaseUnregisterMsg(type, callback);
    }

    public void BaseSendMsg(TKey _type, object[] _objs)
    {
        if (!broadcastTable.TryGetValue(_type, out List<BroadcastCallBack>? list)) return;
        foreach (BroadcastCallBack callback in list.ToArray()) callback(_objs);
    }

    public void BaseRegisterMsg(TKey _type, BroadcastCallBack _callback)
    {
        if (!broadcastTable.TryGetValue(_type, out List<BroadcastCallBack>? list)) broadcastTable[_type] = list = [];
        if (!list.Contains(_callback)) list.Add(_callback);
    }

    public void BaseUnregisterMsg(TKey _type, BroadcastCallBack _callback)
    {
        if (broadcastTable.TryGetValue(_type, out List<BroadcastCallBack>? list)) list.Remove(_callback);
    }

    static TKey Own(SharedMessage message) => (TKey)Enum.ToObject(typeof(TKey), (int)message);
    void IMessages.Tell(SharedMessage message, object[] values) => BaseSendMsg(Own(message), values);
    void IMessages.Hear(SharedMessage message, BroadcastCallBack callback) => BaseRegisterMsg(Own(message), callback);
    void IMessages.Forget(SharedMessage message, BroadcastCallBack callback) => BaseUnregisterMsg(Own(message), callback);
}
