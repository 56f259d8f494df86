namespace ryxTessolin.Plugins.Corvane.VemCore.Extension;

/// <summary>
/// Components of scene objects, by type or by type parameter; <see cref="TransformExtension"/> has the same for transforms.
/// </summary>
public static class GameObjectExtension
{
    public static Component AddComponent(SceneObject obj, Type type) => obj.Add(type);
    public static T AddComponent<T>(SceneObject obj) where T : Component => obj.Add<T>();
    public static Component AddCompIfNull(SceneObject obj, Type type) => obj.Get(type) is var known && known ? known! : obj.Add(type);
    public static T AddCompIfNull<T>(SceneObject obj) where T : Component => obj.GetOrAdd<T>();
    public static void RemoveComp(SceneObject obj, Type type) => EngineObject.Destroy(obj.Get(type));
    public static void RemoveComp<T>(SceneObject obj) where T : Component => EngineObject.Destroy(obj.Get<T>());

    public static void SetCompEnable(SceneObject obj, Type type, bool enabled)
    {
        if (obj.Get(type) is var component && component) component!.Enabled = enabled;
    }

    public static void SetCompEnable<T>(SceneObject obj, bool enabled) where T : Component => SetCompEnable(obj, typeof(T), enabled);

    /// <summary>Back to its pool, or away for good.</summary>
    public static void Recycle(SceneObject obj, bool isDestroy = false)
    {
        if (isDestroy) PrefabPoolManager.Instance.Destroy(obj);
        else PrefabPoolManager.Instance.Recycle(obj);
    }
}
