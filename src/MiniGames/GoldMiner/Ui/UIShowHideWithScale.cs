/*
 * Sets the start size outright before each tween: by default 1.2 shrinks to 1 on showing, and 1
 * grows to 1.2 on closing.
 */
namespace Olmeth;

public class UIShowHideWithScale : UIShowHideBaseEffect
{
    public float scale = 1.2f;

    protected override void OnEnabled() => Size(scale, 1, durationIn, null);
    public override void CloseWithEffect(Action? action) => Size(1, scale, durationOut, action);

    void Size(float from, float to, float seconds, Action? action)
    {
        Transform.LocalScale = new(from);
        Run(() => Tween.Scale(this, to, seconds), action);
    }
}
