using Scripting.Replacement;

namespace SnarvelMiniGame;

/// <summary>The one component of its type, as the latest one that was made.</summary>
[Replaceable(false)]
public abstract class PembleSingleton<T> : Component where T : PembleSingleton<T>
{
    public static T? instance { get; private set; }

    protected override void OnCreated() => instance = (T)this;

    /// <summary>Destroys an object in whose place a new one may stand in this very frame.</summary>
    protected static void Remove(Component gone)
    {
        gone.SceneObject.Active = false;
        Destroy(gone.SceneObject);
    }
}

/// <summary>The one component of its type, as the first one that was made; it outlives scenes.</summary>
[Replaceable(false)]
public abstract class PersistentSingleton<T> : Component where T : PersistentSingleton<T>
{
    public static T? instance { get; private set; }

    protected override void OnCreated()
    {
        if (instance != null)
        {
            Destroy(SceneObject);
            return;
        }
        instance = (T)this;
        if (Transform.Parent == null) SceneObject.KeepAcrossScenes();
    }
}

/// <summary>Settings that come with the game, as the program's own asset of that name.</summary>
[Replaceable(false)]
public abstract class ScriptableSingleton<T> : DataAsset where T : ScriptableSingleton<T>, new()
{
    static T? loaded;

    public static T instance
    {
        get
        {
            if (loaded != null) return loaded;
            loaded = Resources.Load<T>(typeof(T).Name);
            if (loaded != null) return loaded;
            Log.Warning($"There is no '{typeof(T).Name}' among the program's assets: its defaults serve");
            return loaded = new();
        }
    }
}
