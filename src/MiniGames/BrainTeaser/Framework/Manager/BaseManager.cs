namespace ryxTessolin.Plugins.Corvane.VemCore.Manager;

/// <summary>All managers are components of one object, which outlives scenes and goes with the game.</summary>
public abstract class BaseManager : Component
{
    /// <summary>Kept here, not found by its name: other games have a "GameManager", too.</summary>
    internal static SceneObject? _managerGO;

    private protected static SceneObject Home
    {
        get
        {
            if (_managerGO) return _managerGO!;
            SceneObject home = _managerGO = new("GameManager") { Layer = Math.Max(World.Current.Drawing.Layers.Number("L12"), 0) };
            home.KeepAcrossScenes();
            return home;
        }
    }
}

/// <summary>One of a kind, made when it is first asked for. After the game's end the next question makes a new one.</summary>
public abstract class BaseManager<T> : BaseManager where T : BaseManager<T>
{
    static T? _instance;

    public static T Instance
    {
        get => _instance ? _instance! : _instance = Home.GetOrAdd<T>();
        set => _instance = value;
    }

    /// <summary>For other threads, which must not make scene objects: none before the game and after it.</summary>
    internal static T? Existing => _instance ? _instance : null;

    protected override void OnDestroyed()
    {
        if (ReferenceEquals(_instance, this)) _instance = null;
    }
}
