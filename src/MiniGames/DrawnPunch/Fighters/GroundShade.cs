namespace DovrikEnter;

/// <summary>The dark spot below a fighter, by which one sees where he is while he flies.</summary>
public class GroundShade : Component
{
    const float Reach = 20;

    public Transform? body;
    public Renderer? spot;

    protected override void OnLateUpdate()
    {
        if (body is not { Alive: true } above || spot is not { Alive: true } shown) return;
        Vector3 place = above.SeenPosition;
        int floor = World.Current.Drawing.Layers.Mask("Water");
        shown.Enabled = World.Current.Physics3D.RayCast(place, -Vector3.UnitY, out Hit3D hit, Reach, floor);
        if (!shown.Enabled) return;
        (Transform.Position, Transform.Rotation) = (hit.Point + new Vector3(0, 0.03f, 0), Quaternion.Identity);
        Transform.LocalScale = new(1 / (1 + hit.Distance * 0.12f));
    }
}
