namespace Ulvane;

/// <summary>Loads a scene behind the loading window, and enters a state when it is there.</summary>
public abstract class LoadSceneMgr<T, TStates, TState, TCopy> : Singleton<T>
    where T : new() where TStates : GameStateMgr<TStates, TState, TCopy>, new() where TState : struct, Enum where TCopy : ICopy
{
    public void Init() { }
    public void Clear() { }

    /// <param name="syn">Enters the next state at once, without waiting for the scene.</param>
    public void LoadScene(string sceneName, TState nextState, bool syn = false)
    {
        TStates states = Singleton<TStates>.Instance;
        states.SwitchState(Enum.Parse<TState>("Loading"));
        Operation load = World.Current.Scenes.Load(sceneName);
        if (syn) states.SwitchState(nextState);
        else TCopy.Run(Follow());

        IEnumerator Follow()
        {
            while (!load.Done)
            {
                TCopy.Messages.Tell(SharedMessage.LoadingProgress, load.Progress);
                yield return null;
            }
            states.SwitchState(nextState);
        }
    }
}
