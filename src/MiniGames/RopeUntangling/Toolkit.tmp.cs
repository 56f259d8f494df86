namespace ryx.MiniGameBase;
public interface IEventSink { void OnExcute(int key, object? param); }
public abstract class Singleton<T> where T : Singleton<T>, new()
{
    static T? m_instance;
    public static T Instance { get { if (m_instance is null) { m_instance = new(); m_instance.OnSingletonInit(); } return m_instance; } }
    protected virtual void OnSingletonInit() { }
}
public static class EventMessager
{
    static readonly Dictionary<int, List<IEventSink>> all = [];
    public static bool SendEvent(int key, object? param) { if (!all.TryGetValue(key, out var l)) return false; foreach (var s in l.ToArray()) if (l.Contains(s)) s.OnExcute(key, param); return true; }
    public static bool RegisterEvent(int key, IEventSink sink) { if (!all.TryGetValue(key, out var l)) all[key] = l = []; if (l.Contains(sink)) { Log.Warning("Already Register Same Event:" + key); return false; } l.Add(sink); return true; }
    public static void UnRegisterEvent(int key, IEventSink sink) { if (all.TryGetValue(key, out var l) && l.Remove(sink) && l.Count == 0) all.Remove(key); }
}
