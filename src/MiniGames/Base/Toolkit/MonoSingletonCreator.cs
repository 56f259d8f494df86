using System.Reflection;

namespace ryx.MiniGameBase;

/// <summary>Says where the object of a <see cref="MonoSingleton{T}"/> stands: "Managers/Timer".</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class MonoSingletonPathAttribute(string pathInHierarchy) : Attribute
{
    public string PathInHierarchy { get; } = pathInHierarchy;
}

/// <summary>Finds or builds the object that a singleton component lives on.</summary>
public static class MonoSingletonCreator
{
    /// <summary>Objects end with their scene, and disposal takes whole trees with it.</summary>
    public static bool IsUnitTestMode { get; set; }

    internal static T Create<T>() where T : Component =>
        SceneObject.FindFirst<T>() is { Alive: true } placed
            ? placed
            : Place<T>(typeof(T).GetCustomAttribute<MonoSingletonPathAttribute>()?.PathInHierarchy, true);

    /// <summary>A new component on the object at that path, or on one of its own.</summary>
    public static T Place<T>(string? path, bool dontDestroy) where T : Component
    {
        SceneObject? o = Find(path, true, dontDestroy);
        if (o == null)
        {
            o = new SceneObject("Singleton of " + typeof(T).Name);
            if (dontDestroy && !IsUnitTestMode) o.KeepAcrossScenes();
        }
        return o!.Add<T>();
    }

    /// <summary>The object at a path of names, inactive ones included. What is missing of it can be built.</summary>
    public static SceneObject? Find(string? path, bool build, bool dontDestroy)
    {
        if (string.IsNullOrEmpty(path)) return null;
        SceneObject? at = null;
        foreach (string name in path.Split('/'))
        {
            Transform? above = at is { Alive: true } ? at.Transform : null;
            IEnumerable<SceneObject> candidates = above == null
                ? World.Current.Scenes.All.SelectMany(scene => scene.Roots)
                : above.Children.ToArray().Select(child => child.SceneObject);
            at = candidates.FirstOrDefault(each => each.Name == name);
            if (at == null && !build) return null;
            if (at == null) at = new SceneObject(name, above);
            if (above == null && dontDestroy && !IsUnitTestMode) at.KeepAcrossScenes();
        }
        return at;
    }
}
