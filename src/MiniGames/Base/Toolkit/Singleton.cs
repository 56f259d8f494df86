namespace ryx.MiniGameBase;

/// <summary>The one object of a type, made when it is first asked for, and anew after it was disposed.</summary>
public abstract class Singleton<T> where T : class, new()
{
    static T? m_instance;

    public static T Instance
    {
        get
        {
            if (m_instance is not null) return m_instance;
            m_instance = new();
            (m_instance as Singleton<T>)?.OnSingletonInit();
            return m_instance;
        }
    }

    public static void Dispose()
    {
        (m_instance as Singleton<T>)?.OnDispose();
        m_instance = null;
    }

    public virtual void OnSingletonInit() { }
    public virtual void OnDispose() { }

    /// <summary>Called on <see cref="Instance"/> only to have it made.</summary>
    public void StartUp() { }
}
