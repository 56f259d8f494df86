/*
 * Animates panels and their masks in and out. An effect starts its showing tween whenever its
 * object is enabled, and CloseWithEffect starts the hiding one; both go through Run, so that an
 * effect has one tween at a time. PanelParts reads durationOut to find the effect that ends last
 * and gives the closing callback to that one alone. UIMask stands apart and keeps its own list of
 * tweens.
 */
namespace Olmeth;

/// <summary>Stands beside a panel: shows it whenever its object appears, and hides it when it closes.</summary>
public class UIShowHideBaseEffect : BaseBehaviour
{
    /// <summary>
    /// In seconds. An override of CloseWithEffect has to call its action after durationOut, because
    /// the closing of the panel may hang on it.
    /// </summary>
    public float durationIn = 0.5f, durationOut = 0.3f;

    Tween? twn;

    /// <param name="action">Follows the end; none for whoever isn't waited for.</param>
    public virtual void CloseWithEffect(Action? action) { }

    /// <summary>Takes the place of the tween before it.</summary>
    protected void Run(Func<Tween> next, Action? action = null)
    {
        // The next tween comes as a function so that it is made only after the old one is dead,
        // and the two never pull at the same value.
        twn?.Kill();
        twn = next();
        SetTweenAutoDestory(twn);
        if (action is not null) twn.OnDone(action);
    }
}

public class UIShowHideWithFade : UIShowHideBaseEffect
{
    protected override void OnEnabled() => Fade(0, 1, durationIn, null);
    public override void CloseWithEffect(Action? action) => Fade(1, 0, durationOut, action);

    void Fade(float from, float to, float seconds, Action? action)
    {
        ElementGroup group = SceneObject.GetOrAdd<ElementGroup>();
        // Set at once, so the first frame already has the starting value. Closing starts from full
        // opacity, even if the panel was still fading in.
        group.Alpha = from;
        Run(() => Tween.Fade(group, to, seconds), action);
    }
}

public class UIShowHideWithFly : UIShowHideBaseEffect
{
    public Vector2 dirVecIn = Vector2.UnitY, dirVecOut = Vector2.UnitY;
    public float distance = 10;

    protected override void OnEnabled()
    {
        // Put at the far point first, then moved to the zero position, which is where the panel
        // rests.
        Transform.Position = Away(dirVecIn);
        Run(() => Tween.Move(this, default, durationIn));
    }

    public override void CloseWithEffect(Action? action) => Run(() => Tween.Move(this, Away(dirVecOut), durationOut), action);

    /// <summary>
    /// Only the direction counts, not its length: (3, 4) with a distance of 10 gives (6, 8, 0). A
    /// zero direction is caught first, since normalizing it would give NaN, and the panel then
    /// stays at its resting place.
    /// </summary>
    Vector3 Away(Vector2 direction) => direction == default ? default : new(Vector2.Normalize(direction) * distance, 0);
}

public class UIShowHideWithScale : UIShowHideBaseEffect
{
    public float scale = 1.2f;

    /// <summary>
    /// The panel shrinks from 1.2 to its normal size when it appears, and grows back to 1.2 when it
    /// closes.
    /// </summary>
    protected override void OnEnabled() => Size(scale, 1, durationIn, null);
    public override void CloseWithEffect(Action? action) => Size(1, scale, durationOut, action);

    void Size(float from, float to, float seconds, Action? action)
    {
        Transform.LocalScale = new(from);
        Run(() => Tween.Scale(this, to, seconds), action);
    }
}

/// <summary>What lies between a panel and all that is behind it.</summary>
public class UIMask : Component
{
    /// <summary>
    /// Tweens stay listed after they finish, and are killed and dropped together when the mask is
    /// destroyed.
    /// </summary>
    readonly List<Tween> tweeners = [];

    public void FadeIn(float seconds)
    {
        Morvane.Utility.UI.SetAlpha(SceneObject, 0);
        FadeTo(1, seconds);
    }

    public void FadeOut(float seconds) => FadeTo(0, seconds);

    void FadeTo(float alpha, float seconds) => tweeners.Add(Tween.Fade(SceneObject.GetOrAdd<ElementGroup>(), alpha, seconds));

    protected override void OnDestroyed() => DestoryTweeners();

    public void DestoryTweeners()
    {
        tweeners.ForEach(static t => t.Kill());
        tweeners.Clear();
    }
}
