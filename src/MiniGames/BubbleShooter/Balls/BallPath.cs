namespace BrylloEnter;

/// <summary>
/// The way of a shot: straight on, mirrored by the side walls, until it touches a ball of the grid or its upper end. The dotted line and
/// the flying ball both follow it, so that the ball goes where the line says.
/// </summary>
public struct BallPath(Vector2 place, Vector2 way)
{
    const float Flattest = 0.11f; // how steep a shot is at least
    const float Touch = 0.54f; // between middles; less than the balls' size, so that one slips through a gap of one

    public Vector2 Place = place, Direction = Vector2.Normalize(NotTooFlat(way));
    public int Bounces;
    /// <summary>What ended it; none at the upper end.</summary>
    public Ball? Hit;
    public bool Arrived;

    static Vector2 NotTooFlat(Vector2 way)
    {
        if (way == default) return Vector2.UnitY;
        way = Vector2.Normalize(way);
        return way.Y is >= 0 and < Flattest ? way with { Y = Flattest } : way;
    }

    /// <summary>Goes on by so much, or up to the next wall. Answers how much of it was left.</summary>
    public float Advance(float way)
    {
        if (Arrived) return 0;
        (creatorBall grid, mainscript main) = (creatorBall.Instance!, mainscript.Instance!);
        float border = Direction.X > 0 ? main.rightBorder : main.leftBorder, top = grid.squares[0].Transform.Position.Y;
        float toWall = Direction.X == 0 ? float.MaxValue : MathF.Max((border - Place.X) / Direction.X, 0);
        float next = MathF.Min(way, toWall);
        if (Direction.Y > 0 && Place.Y + Direction.Y * next >= top)
        {
            next = MathF.Max((top - Place.Y) / Direction.Y, 0);
            Arrived = true;
        }
        foreach (Ball ball in grid.Hanging)
        {
            Vector2 to = ball.Transform.Position.AsVector2() - Place;
            float along = Vector2.Dot(to, Direction), aside = to.LengthSquared() - along * along;
            if (along <= 0 || aside >= Touch * Touch) continue;
            float meets = MathF.Max(along - MathF.Sqrt(Touch * Touch - aside), 0);
            if (meets > next) continue;
            (next, Hit, Arrived) = (meets, ball, true);
        }
        Place += Direction * next;
        if (!Arrived && next == toWall)
        {
            Direction.X = -Direction.X;
            Bounces++;
        }
        return way - next;
    }
}
