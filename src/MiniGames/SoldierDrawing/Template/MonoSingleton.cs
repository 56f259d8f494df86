/*
 * Gives each type T one shared component: OnCreated records the first one, and instance finds or
 * makes one when none is recorded.
 */
namespace TraxenEnter;

/// <summary>The first component of its type; others beside it stay what they are.</summary>
public abstract class MonoSingleton<T> : Component where T : MonoSingleton<T>
{
    static T? m_Instance;

    public static T instance
    {
        get
        {
            // A component that is no longer alive isn't handed out; the search starts anew.
            if (m_Instance is { Alive: true } known) return known;
            if (SceneObject.FindFirst<T>() is { Alive: true } found) return m_Instance = found;
            T made = m_Instance = new SceneObject("Singleton of " + typeof(T).FullName).Add<T>();
            // Init is called from here only for a component made here, not for one found in the
            // scene.
            made.Init();
            return made;
        }
    }

    public virtual void Init() { }

    protected override void OnCreated()
    {
        if (m_Instance == null) m_Instance = (T)this;
    }

    protected override void OnAppQuit() => m_Instance = null;
}
