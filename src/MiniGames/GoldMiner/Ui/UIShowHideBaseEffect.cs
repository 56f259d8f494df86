namespace Olmeth;

/// <summary>Stands beside a panel: shows it whenever its object appears, and hides it when it closes.</summary>
public class UIShowHideBaseEffect : BaseBehaviour
{
    public float durationIn = 0.5f, durationOut = 0.3f;

    Tween? twn;

    /// <param name="action">Follows the end; none for whoever isn't waited for.</param>
    public virtual void CloseWithEffect(Action? action) { }

    /// <summary>Takes the place of the tween before it.</summary>
    protected void Run(Func<Tween> next, Action? action = null)
    {
        twn?.Kill();
        twn = next();
        SetTweenAutoDestory(twn);
        if (action is not null) twn.OnDone(action);
    }
}
