/*
 * Slides a panel to the origin from a point `distance` away, and off again on closing.
 */
namespace Olmeth;

public class UIShowHideWithFly : UIShowHideBaseEffect
{
    public Vector2 dirVecIn = Vector2.UnitY, dirVecOut = Vector2.UnitY;
    public float distance = 10;

    protected override void OnEnabled()
    {
        Transform.Position = Away(dirVecIn);
        Run(() => Tween.Move(this, default, durationIn));
    }

    public override void CloseWithEffect(Action? action) => Run(() => Tween.Move(this, Away(dirVecOut), durationOut), action);

    /// <summary>
    /// A zero direction can't be normalised, so it means the origin.
    /// </summary>
    Vector3 Away(Vector2 direction) => direction == default ? default : new(Vector2.Normalize(direction) * distance, 0);
}
