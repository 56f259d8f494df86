namespace BrylloEnter;

/// <summary>
/// Shows by dots where the ball would fly: up to a wall and a little beyond, with the aim boost all the way and the square at its end. Two
/// more lines stand beside it for a threefold shot.
/// </summary>
public sealed class AimLine : Component
{
    const float Aside = 1.5f;
    const float Gap = 0.42f, Beyond = 2.2f; // units between dots, and behind the first wall without the boost
    const int Most = 1000; // dots; as many as the flattest shot needs to the top of the highest field
    const float Flow = 1.2f; // units a second that the dots move on

    public SpriteRenderer? dot;
    /// <summary>A ring that marks the end.</summary>
    public SpriteRenderer? end;

    readonly List<SpriteRenderer> dots = [];
    int used;

    protected override void OnUpdate()
    {
        used = 0;
        end!.SceneObject.Active = false;
        mainscript main = mainscript.Instance!;
        if (main.Aim is { } point)
        {
            Ball ball = main.lauchingBall!;
            Trace(main, ball, 0, point);
            if (ball.PowerUp == Powerups.TRIPLE)
            {
                Trace(main, ball, 1, point + new Vector2(Aside, 0));
                Trace(main, ball, 2, point - new Vector2(Aside, 0));
            }
        }
        for (int i = used; i < dots.Count; i++) dots[i].SceneObject.Active = false;
    }

    void Trace(mainscript main, Ball ball, int line, Vector2 target)
    {
        Vector2 from = ball.Transform.Position.AsVector2();
        BallPath path = new(from, target - from);
        Color color = Color.Lerp(ball.ItemKind.tint, Color.White, 0.45f);
        float way = Clock.Now * Flow % Gap + Gap * 1.5f, behindWall = 0;
        for (int steps = 0; !path.Arrived && steps < Most; steps++)
        {
            for (float left = way; left > 0 && !path.Arrived;)
            {
                float before = left;
                left = path.Advance(left);
                if (path.Bounces > 0) behindWall += before - left;
            }
            way = Gap;
            if (path.Arrived) break;
            if (!BoostVariables.AimBoost && behindWall > Beyond) continue; // only its end is still of interest
            SpriteRenderer shown = NextDot();
            shown.Transform.Position = new(path.Place, 0);
            shown.Color = color.WithAlpha(BoostVariables.AimBoost ? 1 : 1 - behindWall / Beyond);
        }
        main.aimedAt[line] = target;
        (main.collidingPoints[line], main.BallOnLine[line], main.touchTheBorder[line]) = (path.Place, path.Hit, path.Bounces > 0);
        if (!path.Arrived) return;
        Square rest = creatorBall.Instance!.FreeSquare(path);
        main.reverseMesh[line] = path.Hit == null ? rest : null;
        if (!BoostVariables.AimBoost || line > 0) return;
        end!.SceneObject.Active = true;
        end.Transform.Position = rest.Transform.Position;
        end.Color = color;
    }

    SpriteRenderer NextDot()
    {
        if (used == dots.Count) dots.Add(Copy(dot, Transform)!);
        dots[used].SceneObject.Active = true;
        return dots[used++];
    }
}
