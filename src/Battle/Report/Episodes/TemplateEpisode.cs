namespace Ostra.Battle;

/// <summary>
/// An episode that shows copies of a template from a bundle of its own. One that arrives and can't be used counts as loaded, or nothing
/// would ever begin; playing it shows nothing.
/// </summary>
public abstract class TemplateEpisode : Episode
{
    /// <summary>The bundle's name.</summary>
    public string? res;
    public SceneObject? objectTemplate;
    public LoadingState state;
    int request; // answers to earlier ones are given back

    /// <summary>The template is kept for whoever asks next, and given back when the pool is emptied.</summary>
    protected virtual bool Shared => false;

    public override void Load()
    {
        if (state != LoadingState.Unloaded) return;
        loadStartTime = Clock.RealTime;
        objectTemplate = Shared ? GameObjectPool.GetAssetPrefab(res) : null;
        if (objectTemplate != null || string.IsNullOrEmpty(res))
        {
            Loaded();
            return;
        }
        state = LoadingState.Loading;
        int asked = ++request;
        string name = res;
        AssetLoader.LoadAssetAsync(name, "", asset => Arrived(asked, name, asset as SceneObject));
    }

    void Arrived(int asked, string name, SceneObject? template)
    {
        if (state != LoadingState.Loading || asked != request)
        {
            AssetLoader.UnloadAssetBundle(name, false);
            return;
        }
        if (Shared && template != null) GameObjectPool.AddAssetPrefab(name, template);
        else if (Shared) AssetLoader.UnloadAssetBundle(name, false);
        if (template == null) Log.Error($"{GetType().Name}: {name} has no template");
        objectTemplate = template;
        Loaded();
    }

    void Loaded()
    {
        state = LoadingState.Loaded;
        loadStartTime = 0;
        OnLoaded();
    }

    protected virtual void OnLoaded() { }

    public override void Unload()
    {
        if (state == LoadingState.Loaded && !Shared && !string.IsNullOrEmpty(res)) AssetLoader.UnloadAssetBundle(res, false);
        (objectTemplate, state, loadStartTime) = (null, LoadingState.Unloaded, 0);
    }

    /// <summary>Whoever uses it next names another bundle.</summary>
    public override void Clear()
    {
        Unload();
        base.Clear();
    }

    public override bool IsLoaded() => state == LoadingState.Loaded;
    public override void CollectLoadingTask(List<LoadingTask> taskList) => taskList.Add(this);
    public override string? GetResourceName() => res;
}
