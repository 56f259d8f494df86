namespace ryxTessolin.Scripts.Level;

/// <summary>
/// In a riddle's picture, also those answer who only stand there: a press that meets nothing else is heard by the foremost one it hits.
/// </summary>
public class Bystanders : Component
{
    protected override void OnUpdate()
    {
        if (!Input.ButtonPressed(0) || World.Current.Pointers.IsOver()) return;
        Vector3 at = LineControll.Pointer;
        (TouchSound? answer, int order) = (null, int.MinValue);
        foreach (SpriteRenderer picture in SceneObject.GetAllInChildren<SpriteRenderer>())
            if (picture.SortingOrder > order && IsSeenAt(picture, at) && picture.GetInParents<TouchSound>() is { Alive: true } thing
                && !ReferenceEquals(thing.SceneObject, SceneObject)) // that is the riddle's own
                (answer, order) = (thing, picture.SortingOrder);
        if (answer != null) answer.OnColliderPress();
    }

    /// <summary>What only a light or a lens shows keeps silent.</summary>
    static bool IsSeenAt(SpriteRenderer picture, Vector3 at) => picture is { Enabled: true, MaskInteraction: MaskInteraction.None }
        && picture.Bounds is var box && MathF.Abs(at.X - box.Center.X) < box.Size.X / 2 && MathF.Abs(at.Y - box.Center.Y) < box.Size.Y / 2;
}
