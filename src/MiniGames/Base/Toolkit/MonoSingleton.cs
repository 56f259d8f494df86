namespace ryx.MiniGameBase;

/// <summary>
/// The one component of a type: the one that content placed, or else one that is made when it is first asked for. None while the program
/// ends.
/// </summary>
public abstract class MonoSingleton<T> : Component where T : MonoSingleton<T>
{
    static T? m_instance;
    static World? quitting; // the next world begins anew

    public static bool IsApplicationQuit => quitting is not null && quitting == World.Current;

    public static T? Instance
    {
        get
        {
            if (m_instance is { Alive: true } known) return known;
            if (IsApplicationQuit) return null;
            T made = m_instance = MonoSingletonCreator.Create<T>();
            made.OnSingletonInit();
            return made;
        }
    }

    public static void Dispose()
    {
        if (m_instance is not { Alive: true } last) return;
        last.OnDispose();
        DestroyNow(MonoSingletonCreator.IsUnitTestMode ? last.Transform.Root.SceneObject : last.SceneObject);
    }

    public virtual void OnSingletonInit() { }
    public virtual void OnDispose() { }

    /// <summary>Called on <see cref="Instance"/> only to have it made.</summary>
    public void StartUp() { }

    protected override void OnAppQuit()
    {
        quitting = World.Current;
        if (m_instance is not { Alive: true } last) return;
        m_instance = null;
        last.OnDispose();
        Destroy(last.SceneObject);
    }

    protected override void OnDestroyed()
    {
        if (ReferenceEquals(m_instance, this)) m_instance = null;
    }
}
