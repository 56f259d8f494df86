namespace Ostra.Script;

/// <summary>
/// The one live component of its type, on an object that survives scene loads and is made when nobody has one.
/// After it was destroyed there is none for the rest of the process.
/// </summary>
public abstract class Singleton<T> : Component where T : Component
{
    static T? _instance;
    static readonly Lock _lock = new();
    static bool _applicationIsQuiting;

    public static T? Instance
    {
        get
        {
            if (_applicationIsQuiting) return null;
            if (!_instance)
            {
                _instance = SceneObject.FindFirst<T>();
                if (!_instance) _instance = new SceneObject(typeof(T).FullName!).Add<T>();
                _instance!.SceneObject.KeepAcrossScenes();
            }
            return _instance;
        }
    }

    public static T? InstanceThreadSafe
    {
        get
        {
            lock (_lock) return Instance;
        }
    }

    protected override void OnDestroyed()
    {
        _applicationIsQuiting = true;
        _instance = null;
    }
}
