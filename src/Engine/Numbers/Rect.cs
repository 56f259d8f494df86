/*
 * Keeps a corner and a size, and works out the upper corner, the tests and the intersection from
 * them. Nothing here puts corners in order, so FromCorners with swapped corners gives a negative
 * size, and Contains is then false.
 */
namespace Engine;

/// <summary>A rectangle with y upwards: its lower left corner and its size.</summary>
public struct Rect(Vector2 min, Vector2 size) : IEquatable<Rect>
{
    public Vector2 Min = min, Size = size;

    public Rect(float x, float y, float width, float height) : this(new(x, y), new(width, height)) { }
    public static Rect FromCorners(Vector2 min, Vector2 max) => new(min, max - min);

    public readonly Vector2 Max => Min + Size;
    public readonly Vector2 Center => Min + Size * 0.5f;
    public readonly float MinX => Min.X;
    public readonly float MinY => Min.Y;
    public readonly float MaxX => Min.X + Size.X;
    public readonly float MaxY => Min.Y + Size.Y;
    public readonly float Width => Size.X;
    public readonly float Height => Size.Y;

    /// <summary>
    /// Lower edges belong to it and upper ones do not, so a point on the border of two neighbours
    /// is in just one.
    /// </summary>
    public readonly bool Contains(Vector2 p) => p.X >= MinX && p.X < MaxX && p.Y >= MinY && p.Y < MaxY;
    public readonly bool Overlaps(Rect o) => MinX < o.MaxX && o.MinX < MaxX && MinY < o.MaxY && o.MinY < MaxY;

    public readonly Rect Intersect(Rect o)
    {
        // Where the two lie apart the size is cut to 0: x from 0 to 2 and from 5 to 6 give 2 - 5 =
        // -3, hence width 0 at 5.
        Vector2 min = Vector2.Max(Min, o.Min);
        return new(min, Vector2.Max(Vector2.Min(Max, o.Max) - min, default));
    }

    public readonly bool Equals(Rect o) => Min == o.Min && Size == o.Size;
    public override readonly bool Equals(object? o) => o is Rect r && Equals(r);
    public override readonly int GetHashCode() => HashCode.Combine(Min, Size);
    public static bool operator ==(Rect a, Rect b) => a.Equals(b);
    public static bool operator !=(Rect a, Rect b) => !a.Equals(b);
    public override readonly string ToString() => $"({MinX}, {MinY}, {Width} x {Height})";
}
