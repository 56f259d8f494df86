namespace BrylloEnter;

/// <summary>Keeps the width of the field in sight: a narrow window shows more above and below.</summary>
public sealed class FieldCamera : Component
{
    public float width = 9, height = 16;

    protected override void OnLateUpdate()
    {
        Camera camera = Get<Camera>()!;
        camera.OrthographicSize = MathF.Max(height, width / MathF.Max(camera.Aspect, 0.1f)) / 2;
    }
}
