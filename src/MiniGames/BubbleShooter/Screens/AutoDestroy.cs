namespace BrylloEnter;

/// <summary>Destroys its object some time after it appeared.</summary>
public sealed class AutoDestroy : Component
{
    public float sec = 1;

    protected override void OnEnabled() => CallLater(nameof(End), sec);
    protected override void OnDisabled() => CancelCalls();
    void End() => Destroy(SceneObject);
    public void Hide() => SceneObject.Active = false;
}
