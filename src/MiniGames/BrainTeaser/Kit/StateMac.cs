namespace ryxTessolin.RovoveRidor02.Scripts.AI;

public interface IState
{
    void OnEnter();
    void Do();
    void OnExit();
}

/// <summary>Thinks by a <see cref="StateMac"/> of its own.</summary>
public interface IAIObject
{
    void AwakeAI();
    void SleepAI();
    void InitAIMac();
}

/// <summary>Goes from state to state when conditions are met. It stands still until its owner clears <see cref="isStopped"/>.</summary>
public class StateMac
{
    sealed record Transition(IState To, Func<bool> Condition);

    IState? _currentState;
    readonly Dictionary<Type, List<Transition>> _transitions = []; // of all states of a class
    readonly List<Transition> _anyTransitions = [];

    public bool isStopped = true;

    public void AddTransition(IState from, IState to, Func<bool> condition)
    {
        if (!_transitions.TryGetValue(from.GetType(), out List<Transition>? list)) _transitions[from.GetType()] = list = [];
        list.Add(new(to, condition));
    }

    /// <summary>From every state, before those of the state itself.</summary>
    public void AddAnyTransition(IState to, Func<bool> condition) => _anyTransitions.Add(new(to, condition));

    public void SetState(IState state)
    {
        _currentState?.OnExit();
        _currentState = state;
        state.OnEnter();
    }

    Transition? GetTransition() =>
        _anyTransitions.Find(static t => t.Condition())
        ?? (_currentState is { } now ? _transitions.GetValueOrDefault(now.GetType())?.Find(static t => t.Condition()) : null);

    public void Do()
    {
        if (isStopped) return;
        if (GetTransition() is { } next) SetState(next.To);
        (_currentState ?? throw new InvalidOperationException("it has no state yet: begin with SetState")).Do();
    }
}
