namespace VelkorEnter;

/// <summary>Hands on that its animator has taken a pose, so that others may change it.</summary>
public class AnimIKProxy : Component
{
    [Runtime] public Action<int>? action;
    Animator? animator;

    public void Init() { }

    protected override void OnEnabled()
    {
        action += IK;
        animator = Get<Animator>();
        if (animator is { Alive: true } own) own.Posed += Posed;
    }

    protected override void OnDisabled()
    {
        action -= IK;
        if (animator is { Alive: true } own) own.Posed -= Posed;
    }

    void Posed() => action?.Invoke(0);
    void IK(int layer) { }
}
