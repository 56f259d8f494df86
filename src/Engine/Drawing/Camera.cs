namespace Engine;

/// <summary>
/// What a camera wipes before it draws. <see cref="Sky"/> puts the scene's sky there; without one it is like <see cref="Color"/>.
/// </summary>
public enum ClearMode { Color, Depth, Nothing, Sky }

/// <summary>A half-line.</summary>
public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public Vector3 At(float distance) => Origin + Direction * distance;
}

/// <summary>
/// Shows the world, or a part of it, on the screen or in a texture. Screen places are pixels from the lower left corner,
/// their z is the distance before the camera.
/// </summary>
public sealed class Camera : Component
{
    [Authored] public bool Orthographic { get; set; }
    /// <summary>Half the height of what an orthographic camera shows, in units.</summary>
    [Authored] public float OrthographicSize { get; set; } = 5;
    /// <summary>From the lower to the upper edge, in degrees. An orthographic camera sees the sky so.</summary>
    [Authored] public float FieldOfView { get; set; } = 60;
    /// <summary>May be negative for orthographic cameras.</summary>
    [Authored] public float Near { get; set; } = 0.3f;
    [Authored] public float Far { get; set; } = 1000;
    /// <summary>Cameras draw in this order, the lowest first; those that draw into textures before the others.</summary>
    [Authored] public float Depth { get; set; }
    /// <summary>The layers that it shows, a bit for each.</summary>
    [Authored] public int LayerMask { get; set; } = -1;
    [Authored] public ClearMode Clear { get; set; }
    /// <summary>Its alpha counts in textures only: there a clear one leaves a picture of the things alone.</summary>
    [Authored] public Color Background { get; set; } = new(0.19f, 0.3f, 0.47f);
    /// <summary>The part of the picture that it fills, 0 to 1.</summary>
    [Authored] public Rect Viewport { get; set; } = new(0, 0, 1, 1);
    /// <summary>None: the screen.</summary>
    [Authored] public RenderTexture? Target { get; set; }

    internal bool WipesAll => Clear is ClearMode.Color or ClearMode.Sky;

    internal bool Started { get; private set; }

    float aspect;

    /// <summary>Width by height; follows the viewport until it is set, and again after it was set to 0.</summary>
    public float Aspect
    {
        get => aspect > 0 ? aspect : PixelArea is { Width: > 0, Height: > 0 } area ? area.Width / area.Height : 1;
        set => aspect = value;
    }

    /// <summary>The first enabled camera on an object tagged "MainCamera".</summary>
    public static Camera? Main => World.Current.Drawing.MainCamera;

    /// <summary>The size of what it draws into, in pixels.</summary>
    public Vector2 TargetSize => Target ? Target!.Size : World.Current.Drawing.ScreenSize;

    /// <summary>The pixels that it fills.</summary>
    public Rect PixelArea
    {
        get
        {
            Vector2 size = TargetSize, min = Vector2.Clamp(Viewport.Min, Vector2.Zero, Vector2.One),
                max = Vector2.Clamp(Viewport.Max, Vector2.Zero, Vector2.One);
            min = new(MathF.Round(min.X * size.X), MathF.Round(min.Y * size.Y));
            return Rect.FromCorners(min, new(MathF.Round(max.X * size.X), MathF.Round(max.Y * size.Y)));
        }
    }

    /// <summary>From the world's coordinates to the camera's own: x to the right, y up, z away from it.</summary>
    public Matrix4x4 ToView
    {
        get
        {
            // a scaled parent doesn't scale the view
            Matrix4x4 placed = Matrix4x4.CreateFromQuaternion(Quaternion.Normalize(Transform.SeenRotation));
            placed.Translation = Transform.SeenPosition;
            return Matrix4x4.Invert(placed, out Matrix4x4 view) ? view : Matrix4x4.Identity;
        }
    }

    public Matrix4x4 Projection
    {
        get
        {
            float depth = Far - Near;
            Matrix4x4 m = default;
            if (Orthographic)
            {
                float size = MathF.Abs(OrthographicSize) < 1e-6f ? 1e-6f : OrthographicSize;
                (m.M11, m.M22, m.M33) = (1 / (size * Aspect), 1 / size, 2 / depth);
                (m.M43, m.M44) = (-(Far + Near) / depth, 1);
                return m;
            }
            float near = MathF.Max(Near, 0.001f), zoom = 1 / MathF.Tan(Math.Clamp(FieldOfView, 0.01f, 179.9f) * 0.5f * Angles.ToRadians);
            depth = Far - near;
            (m.M11, m.M22, m.M33, m.M34) = (zoom / Aspect, zoom, (Far + near) / depth, 1);
            m.M43 = -2 * Far * near / depth;
            return m;
        }
    }

    // ---- places, on the picture that is seen ----

    /// <summary>0 to 1 over what the camera fills.</summary>
    public Vector3 WorldToViewport(Vector3 world)
    {
        Vector3 p = Vector3.Transform(world, ToView);
        Matrix4x4 m = Projection;
        float w = Orthographic ? 1 : p.Z == 0 ? 1e-6f : p.Z;
        return new(p.X * m.M11 / w * 0.5f + 0.5f, p.Y * m.M22 / w * 0.5f + 0.5f, p.Z);
    }

    public Vector3 ViewportToWorld(Vector3 viewport)
    {
        Matrix4x4 m = Projection;
        float w = Orthographic ? 1 : viewport.Z;
        Vector3 p = new((viewport.X * 2 - 1) * w / m.M11, (viewport.Y * 2 - 1) * w / m.M22, viewport.Z);
        return Transform.SeenPosition + Vector3.Transform(p, Transform.SeenRotation);
    }

    public Vector3 WorldToScreen(Vector3 world) => ViewportToScreen(WorldToViewport(world));
    public Vector3 ScreenToWorld(Vector3 screen) => ViewportToWorld(ScreenToViewport(screen));

    public Vector3 ViewportToScreen(Vector3 viewport)
    {
        Rect area = PixelArea;
        return new(area.MinX + viewport.X * area.Width, area.MinY + viewport.Y * area.Height, viewport.Z);
    }

    public Vector3 ScreenToViewport(Vector3 screen)
    {
        Rect area = PixelArea;
        return new((screen.X - area.MinX) / MathF.Max(1, area.Width), (screen.Y - area.MinY) / MathF.Max(1, area.Height), screen.Z);
    }

    /// <summary>From the near plane through a place on the screen.</summary>
    public Ray ScreenToRay(Vector2 screen) => ViewportToRay(ScreenToViewport(new(screen, 0)).AsVector2());

    public Ray ViewportToRay(Vector2 viewport)
    {
        Vector3 from = ViewportToWorld(new(viewport, Orthographic ? Near : MathF.Max(Near, 0.001f)));
        return new(from, Orthographic ? Vector3.Transform(Vector3.UnitZ, Quaternion.Normalize(Transform.SeenRotation))
            : Vector3.Normalize(from - Transform.SeenPosition));
    }

    /// <summary>Draws at once, besides the frame's own drawing, with all that was made until now; works on a disabled camera too.</summary>
    public void Draw() => World.Current.Graphics?.DrawOnRequest(this);

    protected internal override void OnEnabled() => World.Current.Drawing.Add(this);
    protected internal override void OnStart() => Started = true;
    protected internal override void OnDisabled() => World.Current.Drawing.Remove(this);
}
