namespace Olmeth;

/// <summary>Leaves a round hole around something that is to be seen. The material of the image beside it draws that.</summary>
public class CircleGuidance : Component
{
    public static CircleGuidance? instance;

    [Runtime] public Image? target;
    [Runtime] public Vector3[] corners = new Vector3[4];
    [Runtime] public Vector4 center;
    [Runtime] public float radius;
    [Runtime] public Material? material;

    protected override void OnCreated() => instance = this;

    /// <returns>The middle of the hole on the canvas.</returns>
    public Vector3 MoveToTarget(Image image)
    {
        target = image;
        Canvas canvas = SceneObject.Find("UICanvas")!.Get<Canvas>()!;
        image.Layout.GetWorldCorners(corners);
        radius = Vector2.Distance(WorldToCanvasPos(canvas, corners[0]), WorldToCanvasPos(canvas, corners[2])) / 2;
        Vector2 middle = WorldToCanvasPos(canvas, new((corners[0].X + corners[3].X) / 2, (corners[0].Y + corners[1].Y) / 2, 0));
        center = new(middle, 0, 0);
        material = Get<Image>()!.Material;
        if (material != null)
        {
            material.SetVector("_Center", center);
            material.SetFloat("_Slider", radius);
        }
        return new(middle, 0);
    }

    /// <summary>A point of the screen in the canvas's own units.</summary>
    public Vector2 WorldToCanvasPos(Canvas canvas, Vector3 point) =>
        canvas.Layout.TryGetLocalPoint(new(point.X, point.Y), canvas.Get<Camera>(), out Vector2 local) ? local : default;
}
