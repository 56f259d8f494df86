using Olmeth;

namespace Morvane;

/// <summary>Knows the current scene, and puts the next one in its place when the engine loads another.</summary>
public class SceneController : ISceneController
{
    public static SceneController Instance { get; } = new();

    /// <summary>The current scene.</summary>
    /// <exception cref="MorvaneFrameworkException">There is none yet.</exception>
    internal static BaseScene Present =>
        Instance.CurScene as BaseScene ?? throw new MorvaneFrameworkException("no scene is attached to the scene controller");

    Scenes? watched;
    Type? loadSceneType; // comes when the engine has unloaded what there is

    public IBaseScene? CurScene { get; private set; }

    public T? GetScene<T>() where T : class, IBaseScene => CurScene?.SceneName == typeof(T).Name ? (T)CurScene : null;

    /// <summary>A new scene of that class becomes the current one, and the one before it ends with its routines.</summary>
    public void AttachScene(Type sceneClass)
    {
        if (!sceneClass.IsSubclassOf(typeof(BaseScene)))
        {
            Engine.Log.Error("附加场景失败");
            return;
        }
        Watch();
        if (CurScene is BaseScene last)
        {
            last.Destroy();
            if (last.SceneCoroutine != null) EngineObject.Destroy(last.SceneCoroutine.SceneObject);
        }
        CurScene = Maker.New<BaseScene>(sceneClass);
    }

    public void LoadScene(string sceneName) => Load(sceneName, FindSceneClass(sceneName));
    public void LoadScene(Type sceneClass) => Load(sceneClass.Name, sceneClass);
    public Operation LoadSceneAsync(Type sceneClass) => Load(sceneClass.Name, sceneClass);

    /// <summary>The class for a scene of the engine: the one of that full name, or the one that suits all.</summary>
    public static Type FindSceneClass(string sceneName) =>
        sceneName.Length > 0 && typeof(SceneController).Assembly.GetType(sceneName) is { } named && named.IsSubclassOf(typeof(BaseScene))
            ? named
            : typeof(UniformScene);

    Operation Load(string name, Type sceneClass)
    {
        Watch();
        loadSceneType = sceneClass;
        CurScene?.Destroy();
        Operation load = World.Current.Scenes.Load(name);
        load.Completed += done =>
        {
            if (done.Error is not null) loadSceneType = null;
        };
        return load;
    }

    void Watch()
    {
        if (watched == World.Current.Scenes) return;
        watched = World.Current.Scenes;
        watched.Loaded += OnSceneLoaded;
        watched.Unloaded += OnSceneUnloaded;
    }

    void OnSceneLoaded(Scene scene)
    {
        Resources.ReleaseUnused();
        CurScene?.Init();
    }

    void OnSceneUnloaded(Scene scene)
    {
        if (loadSceneType is null) return;
        CurScene = Maker.New<BaseScene>(loadSceneType);
        loadSceneType = null;
    }
}
