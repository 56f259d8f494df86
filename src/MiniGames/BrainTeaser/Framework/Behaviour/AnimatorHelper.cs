namespace ryxTessolin.Plugins.Corvane.VemCore.Behaviour;

/// <summary>Tells when a state of the animator beside it has ended.</summary>
public class AnimatorHelper : Component
{
    public delegate void DoneCall(string stateName);
    public delegate void EventCall(string stateName, string text);

    /// <summary>The states that are watched.</summary>
    public List<string> stateNameList = [];
    /// <summary>Whether each round of a state that repeats is told, not only the first.</summary>
    public bool m_isCheckDoneLoop;

    [Runtime] public DoneCall? _doneCall;
    [Runtime] public EventCall? _eventCall;

    Animator _animator = null!;
    string m_checkState = "";
    float m_checkNormalizedTime;

    protected override void OnCreated()
    {
        _animator = SceneObject.GetOrAdd<Animator>();
        Watch(_animator.GetState().Name, _animator.GetState().NormalizedTime);
    }

    void Watch(string state, float time) => (m_checkState, m_checkNormalizedTime) = (state, time);

    public void Play(string stateName, int layer = 0, float normalizedTime = 0)
    {
        if (!stateNameList.Contains(stateName)) return;
        _animator.Play(stateName, layer, normalizedTime);
        Watch(stateName, 0);
        _animator.Evaluate();
    }

    public void ForceCrossFade(string stateName, float transitionDuration, int layer = 0, float normalizedTime = 0)
    {
        if (!stateNameList.Contains(stateName)) return;
        AnimatorExtension.ForceCrossFade(_animator, stateName, transitionDuration, layer, normalizedTime);
        _animator.Evaluate();
        Watch(stateName, 0);
    }

    public void SetBool(string name, bool value) => _animator.SetBool(name, value);
    public void ForceUpdateOnce() => _animator.Evaluate();

    /// <summary>Empty if it isn't watched.</summary>
    public string GetCurrentAniName() => _animator.GetState().Name is var name && stateNameList.Contains(name) ? name : "";

    /// <summary>For events of clips.</summary>
    public void OnTriggerEvent(string text) => _eventCall?.Invoke(GetCurrentAniName(), text);

    protected override void OnUpdate()
    {
        if (m_checkState.Length > 0 && _animator.GetNextState().Name == m_checkState) return; // it still fades in
        AnimatorStateInfo current = _animator.GetState();
        string watched = m_checkState;
        bool left = current.Name != watched, done = left || HasEnded(current.NormalizedTime);
        Watch(current.Name, current.NormalizedTime); // first: who hears of the end may play the next
        if (done && stateNameList.Contains(watched)) _doneCall?.Invoke(watched);
    }

    bool HasEnded(float time)
    {
        float before = m_checkNormalizedTime;
        bool round = MathF.Floor(before) < MathF.Floor(time);
        return round ? m_isCheckDoneLoop || before < 1 : before > 0.5f && before > time; // or it began anew
    }
}
