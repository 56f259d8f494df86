namespace Ulvane;

/// <summary>Leads a game from screen to screen: closes the windows of the last state and opens that of the next.</summary>
public abstract class GameStateMgr<T, TState, TCopy> : Singleton<T> where T : new() where TState : struct, Enum where TCopy : ICopy
{
    public TState curState, preState;

    /// <summary>The windows of that many groups close at each switch, those of no group among them.</summary>
    protected virtual int Groups => Enum.GetValues<TState>().Length;

    public void Init() { }
    public virtual void Clear() => (curState, preState) = (default, default);

    public void SwitchState(TState state)
    {
        if (EqualityComparer<TState>.Default.Equals(state, curState)) SameState();
        (preState, curState) = (curState, state);
        for (int group = 0; group < Groups; group++) TCopy.Windows.CloseGroupWindow(group);
        Enter(state);
    }

    /// <summary>The game is in that state already, and enters it once more.</summary>
    protected virtual void SameState() { }

    protected virtual void Enter(TState state)
    {
        switch (state.ToString())
        {
            case "None" or "GameOver": break;
            case "Loading": TCopy.Windows.OpenWindow("LoadingWindow"); break;
            case "Main": TCopy.Windows.OpenWindow("MainWindow"); break;
            case "Battle":
                TCopy.Windows.OpenWindow("BattleWindow");
                StartBattle();
                break;
            default: Log.Error($"Undefined:{state}"); break;
        }
    }

    protected abstract void StartBattle();
}
