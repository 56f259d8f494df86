namespace BrylloEnter;

/// <summary>Moves a ball between places.</summary>
public sealed class bouncer : Component
{
    const float Seconds = 0.3f;

    /// <summary>Of the square that the ball lies on.</summary>
    [Runtime] public float offset;

    /// <summary>A new ball appears in the shooter.</summary>
    public void newBall()
    {
        Vector3 full = Transform.LocalScale;
        Transform.LocalScale = default;
        Tween.Scale(SceneObject, full, Seconds).Eased(Ease.OutBack);
    }

    public void bounceToCatapult(Vector3 place) => bounceTo(place, () => Square.waitForAnim = false);

    public void bounceTo(Vector3 place, Action? done = null)
    {
        Tween move = Tween.Move(SceneObject, place, Seconds).Eased(Ease.OutCirc);
        if (done is not null) move.OnDone(done);
    }

    /// <summary>One row down, if there is a square.</summary>
    public void dropDown()
    {
        Vector3 here = Transform.Position;
        Square? below = creatorBall.Instance!.squares.Find(s =>
            Vector3.Distance(s.Transform.Position, here) <= creatorBall.Near && s.Transform.Position.Y < here.Y - 0.1f);
        if (below == null) return;
        Ball ball = Get<Ball>()!;
        if (ball.square is { Alive: true } left && left.Busy == ball) left.Busy = null;
        below.Busy = ball;
        offset = below.offset;
        Transform.Position = below.Transform.Position;
    }
}
