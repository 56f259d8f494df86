namespace ryxTessolin.Plugins.Corvane.VemCore.Behaviour;

/// <summary>Plays one state of the animator beside it, forwards or backwards. The state's speed has to go by the number "speed".</summary>
public class SingleInAnimator : Component
{
    public delegate void DoneCall();

    const string Speed = "speed";

    Animator _animator = null!;
    string _aniName = "";
    bool _isReverse;
    DoneCall? _doneCall;

    protected override void OnCreated() => _animator = Get<Animator>()!;

    public void AddDoneCall(DoneCall callback)
    {
        _doneCall -= callback;
        _doneCall += callback;
    }

    public void RemoveDoneCall(DoneCall callback) => _doneCall -= callback;

    /// <summary>Turns round where it is if the state plays already.</summary>
    public void Play(string aniName, bool isReverse)
    {
        (_aniName, _isReverse) = (aniName, isReverse);
        AnimatorStateInfo now = _animator.GetState();
        float from = now.Is(aniName) ? Math.Clamp(now.NormalizedTime, 0, 1) : isReverse ? 1 : 0;
        _animator.SetFloat(Speed, isReverse ? -1 : 1);
        _animator.Play(aniName, 0, from);
    }

    /// <summary>Jumps to where it was going; nobody is told.</summary>
    public void PlayToEnd(string aniName)
    {
        _aniName = "";
        _animator.Play(aniName, 0, _animator.GetFloat(Speed) > 0 ? 1 : 0);
    }

    /// <summary>The end is told in each frame, until something else is played.</summary>
    protected override void OnUpdate()
    {
        if (_aniName.Length == 0) return;
        AnimatorStateInfo now = _animator.GetState();
        if (!now.Is(_aniName) || (_isReverse ? now.NormalizedTime < 0 : now.NormalizedTime > 1)) _doneCall?.Invoke();
    }
}
