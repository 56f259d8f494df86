/*
 * Takes what lies behind the heroes from the pool and hangs it under the hub's "Background" node.
 * Load asks for it and Arrive takes the answer, perhaps much later, so state and path are compared
 * again there. The hub comes with the field, which BattlePlayer.LoadWork loads alone before this
 * task. A failure ends in Loaded as well, so that loading goes on.
 */
namespace Ostra.Battle;

/// <summary>Brings what lies behind the heroes. A battle without it is played as well.</summary>
public class BattleBackgroundLoader : LoadingTask
{
    public BattlePlayer? player;
    public SceneObject? background;
    public LoadingState loadingState;
    public string? path;

    public void Load()
    {
        // A name once chosen stays, also through Unload, so a reload brings the same one until
        // SetBackground(null) asks for a new draw.
        path ??= player!.backgroundDirectory!.SelectBackround();
        if (loadingState != LoadingState.Unloaded) return;
        loadingState = LoadingState.Loading;
        string? wanted = path;
        if (string.IsNullOrEmpty(wanted)) Arrive(wanted, null);
        else GameObjectPool.GetAsync(wanted, null, instance => Arrive(wanted, instance), false);
    }

    void Arrive(string? from, EngineObject? instance)
    {
        bool awaited = loadingState == LoadingState.Loading && from == path;
        Transform? place = player is { hub: { Alive: true } hub } ? hub.Transform.Find("Background") : null;
        if (awaited) loadingState = LoadingState.Loaded;
        if (awaited && place != null && instance is SceneObject { Alive: true } found)
        {
            background = found;
            background.Transform.SetParent(place, false);
            background.Active = true;
            return;
        }
        // Also reached by an instance that comes after Unload: nobody waits for it, so it goes
        // back to the pool.
        if (instance != null) GameObjectPool.Release(instance);
        if (awaited) Log.Error($"the battle has no background '{path}'");
        else if (loadingState == LoadingState.Loading) // somebody has named another one meanwhile
        {
            loadingState = LoadingState.Unloaded;
            Load();
        }
    }

    public void Unload()
    {
        if (background != null) GameObjectPool.Release(background);
        background = null;
        loadingState = LoadingState.Unloaded;
    }

    public bool IsLoaded() => loadingState == LoadingState.Loaded;
    public string? GetResourceName() => path;

    public void CollectLoadingTask(List<LoadingTask> taskList)
    {
        if (player!.backgroundDirectory != null) taskList.Add(this);
    }
}
