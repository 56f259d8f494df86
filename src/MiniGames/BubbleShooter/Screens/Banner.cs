namespace BrylloEnter;

/// <summary>Large letters that grow into sight, and leave by themselves if a time is given.</summary>
public sealed class Banner : Component
{
    public float seconds;

    protected override void OnEnabled()
    {
        Transform.LocalScale = new(0.3f);
        Tween.KillAll(SceneObject);
        Tween.Scale(SceneObject, 1, 0.35f).Eased(Ease.OutBack);
        if (seconds > 0) CallLater(nameof(Hide), seconds);
    }

    protected override void OnDisabled() => CancelCalls();

    void Hide() => SceneObject.Active = false;
}
