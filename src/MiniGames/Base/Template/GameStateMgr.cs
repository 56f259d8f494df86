namespace Ulvane;

/// <summary>Leads a game from screen to screen: closes the windows of the last state and opens those of the next.</summary>
public abstract class GameStateMgr<T, TState> : Singleton<T> where T : new() where TState : struct, Enum
{
    public TState curState, preState;

    public void Init() { }
    public virtual void Clear() => (curState, preState) = (default, default);

    public void SwitchState(TState state)
    {
        if (EqualityComparer<TState>.Default.Equals(state, curState)) SameState();
        (preState, curState) = (curState, state);
        CloseWindows();
        Enter(state);
    }

    protected virtual void SameState() { }
    protected abstract void CloseWindows();
    protected abstract void Enter(TState state);
}
