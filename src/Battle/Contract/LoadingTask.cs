namespace Ostra.Battle;

/// <summary>Something that a battle loads before it begins.</summary>
public interface LoadingTask
{
    void Load();
    void Unload();
    /// <summary>It no longer holds up the loading, whether or not it got what it wanted.</summary>
    bool IsLoaded();
    /// <summary>Adds all that must be loaded for this object: itself, others or nothing.</summary>
    void CollectLoadingTask(List<LoadingTask> taskList);
    string? GetResourceName();
}

public enum LoadingState { Unloaded, Loading, Loaded }
