/*
 * Extends what the base class shows when the right item is clicked without useAni: StaticRabbit
 * gives way to MovingRabbit, and Stick is moved, all of them children of that item.
 */
namespace ryxTessolin.Scripts.Level;

/// <summary>As <see cref="ClickLevelBehavior0"/>; a rabbit then runs away from a stick.</summary>
public class ClickLevelBehavior3 : ClickLevelBehavior0
{
    protected override void ShowDone(SceneObject item)
    {
        base.ShowDone(item);
        ShowChild(item, "MovingRabbit", true);
        Place("MovingRabbit", new(0, -2, 0));
        ShowChild(item, "StaticRabbit", false);
        Place("Stick", new(1.5f, -3, 0));

        void Place(string name, Vector3 place)
        {
            // A child that is missing is passed over.
            if (item.Transform.Find(name) is { Alive: true } child) (child.Position, child.Rotation) = (place, Quaternion.Identity);
        }
    }
}
