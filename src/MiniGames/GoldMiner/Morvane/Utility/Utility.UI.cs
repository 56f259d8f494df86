/*
 * Reads and changes the size, opacity and drawing order of scene objects, and makes colours from
 * whole numbers. The size functions go through RectOf, which throws if the object has no living
 * rectangle, while SetAlpha and SetOrder add the component they need if it is missing.
 */
namespace Morvane;

public static partial class Utility
{
    /// <summary>For objects that have a rectangle.</summary>
    public static class UI
    {
        public static float GetWidth(Engine.SceneObject o) => GetSize(o).X;
        public static float GetHeight(Engine.SceneObject o) => GetSize(o).Y;
        public static Vector2 GetSize(Engine.SceneObject o) => RectOf(o).Size;

        /// <summary>
        /// The index picks the axis: 0 is the width, 1 in SetHeight the height.
        /// </summary>
        public static void SetWidth(Engine.SceneObject o, float width) => RectOf(o).SetSize(0, width);
        public static void SetHeight(Engine.SceneObject o, float height) => RectOf(o).SetSize(1, height);
        public static void SetSize(Engine.SceneObject o, Vector2 size) => RectOf(o).Size = size;

        public static ElementGroup SetAlpha(Engine.SceneObject o, float alpha)
        {
            ElementGroup group = o.GetOrAdd<ElementGroup>();
            group.Alpha = alpha;
            return group;
        }

        /// <summary>Draws the object by an order of its own.</summary>
        public static Canvas SetOrder(Engine.SceneObject o, int order)
        {
            Canvas canvas = o.GetOrAdd<Canvas>();
            (canvas.OwnSorting, canvas.SortingOrder) = (true, order);
            return canvas;
        }

        public static bool IsTouchNotOnUI() => World.Current.Pointers.Selected == null;

        /// <summary>
        /// Channels count from 0 to 255, so 51 becomes 0.2 and 255 becomes 1; nothing is clamped
        /// here.
        /// </summary>
        public static Color NewColor(int r, int g, int b, int a) => new(r / 255f, g / 255f, b / 255f, a / 255f);

        static LayoutRect RectOf(Engine.SceneObject o) =>
            o.Layout is { Alive: true } rect ? rect : throw new MorvaneFrameworkException($"{o.Path} has no rectangle");
    }
}
