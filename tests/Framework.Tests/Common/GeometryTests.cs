/*
 * Checks the plane geometry helpers with shapes whose answers can be worked out by hand: convex
 * polygons, rotated and parallel vectors, and crossing segments.
 */
using System.Numerics;
using Ostra.Common;

namespace Framework.Tests;

public class GeometryTests
{
    static readonly List<Vector2> Square = [new(0, 0), new(1, 0), new(1, 1), new(0, 1)];

    [Fact]
    public void Convex_polygons_hold_their_inner_points_in_both_directions()
    {
        // Eight points on the unit circle, 45 degrees apart and counter-clockwise like the square.
        List<Vector2> octagon = Enumerable.Range(0, 8).Select(i => new Vector2(1, 0).Rotate(i * 45f)).ToList();
        foreach (List<Vector2> polygon in new[] { Square, octagon })
        {
            // Enumerable.Reverse gives a new sequence; the list's own Reverse would turn the
            // shared Square around in place.
            List<Vector2> reversed = Enumerable.Reverse(polygon).ToList();
            Assert.True(MathUtil.IsConvexCCW(polygon));
            Assert.False(MathUtil.IsConvexCCW(reversed));
            // Each point has the same answer for the unit square and for the octagon around the
            // origin, so one table serves both.
            foreach ((Vector2 point, bool inside) in new[]
            {
                (new Vector2(0.5f, 0.5f), true), (new(0.55f, 0.45f), true), (new(2f, 0.5f), false),
                (new(0.5f, -2f), false), (new(-2f, 0.3f), false), (new(0.99f, 1.2f), false),
            })
            {
                Assert.Equal(inside, MathUtil.IsInConvex(point, polygon));
                Assert.Equal(inside, MathUtil.IsInConvex(point, reversed));
            }
        }
        // Two points are no polygon: the check for convexity answers false, the one for a point
        // throws.
        Assert.False(MathUtil.IsConvexCCW([new(0, 0), new(1, 0)]));
        Assert.Throws<ArgumentException>(() => MathUtil.IsInConvex(default, [new(0, 0), new(1, 0)]));
    }

    [Fact]
    public void Vectors_turn_counter_clockwise_and_know_their_line()
    {
        // The cosine of 90 degrees isn't exactly zero in floating point, hence the tolerance.
        Assert.True(Vector2.Distance(new Vector2(1, 0).Rotate(90f), new(0, 1)) < 1e-6f);
        Assert.True(new Vector2(1, 1).SameLine(new(-2, -2)));
        Assert.False(new Vector2(1, 1).SameDirection(new(-2, -2)));
        Assert.True(new Vector2(1, 1).SameDirection(new(3, 3)));
        // The second coordinate becomes Z, and Y is 0.
        Assert.Equal(new Vector3(1, 0, 2), new Vector2(1, 2).GetVector3());
    }

    /// <summary>
    /// Each row holds a, b, c and d. In the fourth, the line through c and d meets that of a and b
    /// at x = 10, but b ends at 4.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 2, 2, 0, 2, 2, 0, true)]
    [InlineData(0, 0, 1, 1, 1, 1, 2, 0, false)] // a shared end point
    [InlineData(0, 0, 4, 0, 0, 1, 4, 1, false)] // parallel
    [InlineData(0, 0, 4, 0, 10, -5, 10, 5, false)] // beyond the end
    [InlineData(0, 0, 900, 900, 0, 900, 900, 0, true)] // screen coordinates
    [InlineData(0, 0, 900, 0, 100, 300, 800, 900, false)]
    public void Segments_cross(float ax, float ay, float bx, float by, float cx, float cy, float dx, float dy, bool cross)
    {
        Assert.Equal(cross, Vector2Extension.Intersects(new(ax, ay), new(bx, by), new(cx, cy), new(dx, dy), out Vector2 point));
        // Holds because in each crossing row a is the origin and the segments meet halfway to b:
        // (2,2) gives (1,1). A new crossing row has to keep to that.
        if (cross) Assert.Equal(new Vector2(bx, by) / 2f, point);
    }
}
