namespace Ulvane;

/// <summary>
/// The one living component of a type: a second one destroys itself with its object. Asked for while there is none, it is made on an object
/// of its own; such a stand-in gives way to one that comes with a game.
/// </summary>
public abstract class SingletonComponent<T> : Component where T : SingletonComponent<T>
{
    static T? _Instance;
    static bool standsIn;

    public static T Instance
    {
        get
        {
            if (_Instance is { Alive: true } known) return known;
            (_Instance, standsIn) = (SceneObject.FindFirst<T>(), false);
            if (_Instance is { Alive: true } found) return found;
            T made = new SceneObject(typeof(T).Name).Add<T>();
            (_Instance, standsIn) = (made, true);
            return made;
        }
    }

    protected override void OnCreated()
    {
        if (_Instance is not { Alive: true } other)
        {
            (_Instance, standsIn) = ((T)this, false);
            return;
        }
        if (other == this) return;
        if (standsIn)
        {
            (_Instance, standsIn) = ((T)this, false);
            DestroyNow(other.SceneObject);
            return;
        }
        Log.Warning($"has instance destory {typeof(T).Name}");
        Destroy(SceneObject);
    }
}
