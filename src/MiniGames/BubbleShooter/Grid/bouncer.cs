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

    /// <summary>Onto the square below.</summary>
    public void dropDown()
    {
        Ball ball = Get<Ball>()!;
        if (ball.square is not { Alive: true } here) return;
        Square below = creatorBall.Instance!.GetSquare(here.row + 1, here.col);
        if (below == here || below.Busy != null) return;
        here.Busy = null;
        below.Busy = ball;
        offset = below.offset;
        bounceTo(below.Transform.Position);
    }
}
