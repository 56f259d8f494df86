namespace Ulvane;

/// <summary>Loads a scene behind the loading window, and enters a state when it is there.</summary>
public abstract class LoadSceneMgr<T, TState, TCopy> : Singleton<T> where T : new() where TState : struct, Enum where TCopy : ICopy
{
    public void Init() { }
    public void Clear() { }

    protected abstract void Switch(TState state);
    protected abstract TState Loading { get; }
    protected abstract void Progress(float progress);

    /// <param name="syn">Enters the next state at once, without waiting for the scene.</param>
    public void LoadScene(string sceneName, TState nextState, bool syn = false)
    {
        Switch(Loading);
        Operation load = World.Current.Scenes.Load(sceneName);
        if (syn) Switch(nextState);
        else TCopy.Run(Follow(load, nextState));
    }

    IEnumerator Follow(Operation load, TState nextState)
    {
        while (!load.Done)
        {
            Progress(load.Progress);
            yield return null;
        }
        Switch(nextState);
    }
}
