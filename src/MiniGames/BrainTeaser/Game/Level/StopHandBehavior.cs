namespace ryxTessolin.Scripts.Level;

/// <summary>A press on this thing takes the hand away that showed what to do.</summary>
public class StopHandBehavior : Component, IColliderPress
{
    public SceneObject? hand;

    public void OnColliderPress() => HandBehavior.Dismiss(hand);
}
