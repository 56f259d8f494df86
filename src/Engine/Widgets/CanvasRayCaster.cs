/*
 * Tests a pointer position against the graphics of one canvas and adds a hit for each graphic that
 * passes. Raycast first rules out the canvas as a whole, then turns the position into a ray and
 * walks the graphics from last to first. With a camera the ray comes from it; without one it
 * starts at the screen pixel and runs along Z, and hits report distance 0.
 */
namespace Engine;

/// <summary>Lets pointers find the graphics of the canvas on its object.</summary>
public class CanvasRayCaster : RayCaster
{
    Canvas? canvas;

    public Canvas? Canvas => canvas is { dead: false } ? canvas : canvas = Get<Canvas>();

    /// <summary>Whether graphics that are seen from behind are passed over.</summary>
    [Authored] public bool IgnoreReversed { get; set; } = true;

    public override Camera? EventCamera => Canvas != null ? Canvas.EventCamera : null;
    public override int SortOrderPriority => Canvas is { OverScreen: true } c ? c.SortingOrder : base.SortOrderPriority;

    public override void Raycast(PointerEvent e, List<RayHit> hits)
    {
        if (Canvas is not { ActiveAndEnabled: true } shown) return;
        Camera? camera = shown.EventCamera;
        if (camera is { ActiveAndEnabled: false }) return; // nobody sees it
        Rect area = camera != null ? camera.PixelArea : new(default, World.Current.Drawing.ScreenSize);
        if (!area.Contains(e.Position)) return;
        Ray ray = camera != null ? camera.ScreenToRay(e.Position) : new(new(e.Position, 0), Vector3.UnitZ);
        // Climbs from the canvas to the nearest one with sorting of its own, stopping at the root,
        // since hits carry that canvas's layer and order.
        Canvas root = shown.Root, sorting = shown;
        if (!root.Enabled) return;
        while (!sorting.OwnSorting && !ReferenceEquals(sorting, root)) sorting = Engine.Canvas.Around(sorting.Transform.parent!)!;

        IReadOnlyList<Graphic> graphics = shown.Graphics;
        for (int i = graphics.Count - 1; i >= 0; i--)
        {
            Graphic g = graphics[i];
            if (!g.PointerTarget || g.Layout is not { Alive: true } rect
                || !ScreenPoints.TryGetLocalPoint(rect, ray, out Vector2 local, out float distance)) continue;
            // The distance counts only with a camera: what lies behind it or past Far is dropped.
            if (!rect.LocalRect.Contains(local) || camera != null && (distance < 0 || distance > camera.Far)) continue;
            // A dot product of 0 is a graphic seen edge-on, which is passed over too.
            if (IgnoreReversed && Vector3.Dot(rect.Forward, camera != null ? camera.Transform.Forward : Vector3.UnitZ) <= 0) continue;
            if (!g.Raycast(e.Position, camera)) continue;
            hits.Add(new()
            {
                Object = g.SceneObject, Caster = this, Distance = camera == null ? 0 : distance, Position = ray.At(distance),
                    Normal = -rect.Forward,
                SortingLayer = sorting.SortingLayerNumber, SortingOrder = sorting.SortingOrder, Canvas = root, Depth = g.Depth,
            });
        }
    }
}
