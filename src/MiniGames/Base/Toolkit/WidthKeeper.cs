namespace ryx.MiniGameBase;

/// <summary>Lets its camera see more above and below on narrow screens, so that nothing is cut off at the sides.</summary>
public sealed class WidthKeeper : Component
{
    /// <summary>Width to height of the narrowest screen for which the camera's own angle is right.</summary>
    public float aspect = 9 / 16f;

    Camera? camera;
    float angle;

    protected override void OnStart()
    {
        camera = Get<Camera>();
        if (camera != null) angle = camera.FieldOfView * Angles.ToRadians;
    }

    protected override void OnUpdate()
    {
        if (camera == null) return;
        float half = MathF.Tan(angle / 2) * MathF.Max(1, aspect / MathF.Max(camera.Aspect, 0.1f));
        camera.FieldOfView = 2 * MathF.Atan(half) / Angles.ToRadians;
    }
}
