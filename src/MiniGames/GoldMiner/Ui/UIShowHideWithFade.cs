/*
 * Fades a panel by its group's alpha, set outright before each tween, so closing a half-shown
 * panel starts again from 1.
 */
namespace Olmeth;

public class UIShowHideWithFade : UIShowHideBaseEffect
{
    protected override void OnEnabled() => Fade(0, 1, durationIn, null);
    public override void CloseWithEffect(Action? action) => Fade(1, 0, durationOut, action);

    void Fade(float from, float to, float seconds, Action? action)
    {
        ElementGroup group = SceneObject.GetOrAdd<ElementGroup>();
        group.Alpha = from;
        Run(() => Tween.Fade(group, to, seconds), action);
    }
}
