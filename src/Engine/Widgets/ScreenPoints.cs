namespace Engine;

/// <summary>
/// Where a point of the screen lies on an element. The camera is the one that shows its canvas; none for canvases over the screen.
/// </summary>
public static class ScreenPoints
{
    public static bool ContainsScreenPoint(this LayoutRect rect, Vector2 screen, Camera? camera) =>
        rect.TryGetLocalPoint(screen, camera, out Vector2 local) && rect.LocalRect.Contains(local);

    /// <summary>The point in the element's own coordinates, whose origin is its pivot. False if the element's plane isn't met.</summary>
    public static bool TryGetLocalPoint(this LayoutRect rect, Vector2 screen, Camera? camera, out Vector2 local)
    {
        Ray ray = camera is { dead: false } ? camera.ScreenToRay(screen) : new(new(screen, 0), Vector3.UnitZ);
        return TryGetLocalPoint(rect, ray, out local, out _);
    }

    public static bool TryGetWorldPoint(this LayoutRect rect, Vector2 screen, Camera? camera, out Vector3 world)
    {
        bool met = rect.TryGetLocalPoint(screen, camera, out Vector2 local);
        world = rect.TransformPoint(new(local, 0));
        return met;
    }

    internal static bool TryGetLocalPoint(LayoutRect rect, in Ray ray, out Vector2 local, out float distance)
    {
        ref readonly Matrix4x4 m = ref rect.ToWorld;
        Vector3 x = new(m.M11, m.M12, m.M13), y = new(m.M21, m.M22, m.M23), normal = Vector3.Cross(x, y);
        float toward = Vector3.Dot(normal, ray.Direction), size = normal.LengthSquared();
        (local, distance) = (default, 0);
        if (MathF.Abs(toward) < 1e-12f || size == 0) return false; // seen from its edge, or flat
        distance = Vector3.Dot(normal, m.Translation - ray.Origin) / toward;
        Vector3 p = ray.At(distance) - m.Translation;
        local = new(Vector3.Dot(Vector3.Cross(p, y), normal) / size, Vector3.Dot(Vector3.Cross(x, p), normal) / size);
        return true;
    }
}
