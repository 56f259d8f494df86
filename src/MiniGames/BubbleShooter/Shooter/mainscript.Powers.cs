/*
 * Carries out the powers that clear squares of the grid: a blast, a leaf along a column, a whole
 * row. Each picks its squares, shows an effect on them through Show, destroys the balls there over
 * time, then removes the effects and calls done. Blast and the dry form of DestroyLine leave the
 * destroying to destroyBallsArray, which calls done after the last ball.
 */
namespace BrylloEnter;

public sealed partial class mainscript
{
    /// <summary>Destroys all around a ball, from the middle outwards.</summary>
    public void DestroyAround(Ball ball, int radius, Action done) => StartRoutine(Blast(ball, radius, done));

    IEnumerator Blast(Ball ball, int radius, Action done)
    {
        // Without a live square there is no middle to start from; done is still called so that the
        // caller can go on.
        if (ball.square is not { Alive: true } middle)
        {
            done();
            yield break;
        }
        Vector3 from = middle.Transform.Position;
        // Sorts into three rings: the middle itself, squares up to creatorBall.Near away, and the
        // rest. OrderBy is stable, so squares within a ring keep the order they came in.
        Square[] hit = [.. creatorBall.Instance!.GetSquaresAround(middle, radius)
            .OrderBy(s => Vector3.Distance(s.Transform.Position, from) is var away && away < 0.1f ? 0 : away <= creatorBall.Near ? 1 : 2)];
        List<Ball> caught = [];
        List<SceneObject> effects = [];
        foreach (Square square in hit)
        {
            Show(fireEffect, square, effects);
            if (square.Busy is { Alive: true } burnt)
            {
                // Only hidden here; destroyed together with the others after all squares have
                // flared and the three pops have sounded.
                burnt.HideBallAndPrefabs();
                caught.Add(burnt);
            }
            yield return Wait.PhysicsStep;
        }
        for (int i = 0; i < 3; i++)
        {
            SoundBase.Play(s => s.pops);
            yield return Wait.Seconds(0.1f);
        }
        destroyBallsArray(caught, byPower: false, () =>
        {
            foreach (SceneObject effect in effects) Destroy(effect);
            done();
        });
    }

    /// <summary>A leaf grows from the ball upwards and takes six rows of its column along.</summary>
    public void GrowEffectPub(Ball ball, Action done) => StartRoutine(GrowEffect(ball, done));

    IEnumerator GrowEffect(Ball ball, Action done)
    {
        SoundBase.Play(s => s.leaf);
        // Prefers the ball that AimLine found on this ball's line; if that one or its square is
        // gone, the ball's own square serves.
        Square? from = BallOnLine[ball.num] is { Alive: true, square: { Alive: true } aimed } ? aimed : ball.square;
        // From its own square in row 9 the column is rows 3 to 8, as the ball is destroyed
        // separately; from a ball that was hit in row 9 it is rows 3 to 9.
        Square[] column = from == null ? []
            : creatorBall.Instance!.GetSquares((from.col, from.row - 6), (from.col, from.row - (from == ball.square ? 1 : 0)), free: false);
        ball.HideBallAndPrefabs();
        ball.destroy(byPower: true);
        List<SceneObject> effects = [];
        foreach (Square square in column.Reverse())
        {
            Show(fireEffect, square, effects);
            yield return Wait.Seconds(0.05f);
        }
        // A second pass, so that the effect stands on the whole column before the first ball in it
        // goes.
        foreach (Square square in column.Reverse())
        {
            if (square.Busy is { Alive: true } caught) caught.destroy();
            yield return Wait.Seconds(0.05f);
        }
        foreach (SceneObject effect in effects) Destroy(effect);
        done();
    }

    /// <summary>Clears the ball's row: by water all of it, cubs too; else as the colours burst.</summary>
    public void DestroyLine(Ball ball, bool water, Action done)
    {
        if (ball.square is not { Alive: true } middle)
        {
            done();
            return;
        }
        // Both corners lie in the same row, so the reach is that row, ten columns to either side.
        Square[] row = creatorBall.Instance!.GetSquares((middle.col - 10, middle.row), (middle.col + 10, middle.row), free: true);
        if (water) StartRoutine(WaterEffectCor(ball, [.. row.OrderBy(s => Math.Abs(s.col - middle.col))], done));
        else
        {
            ComboCount++;
            // The ball itself is left out; DestroySingle destroys it on its own.
            destroyBallsArray(row.Select(s => s.Busy).OfType<Ball>().Where(b => b != ball), byPower: false, done);
        }
    }

    IEnumerator WaterEffectCor(Ball ball, Square[] row, Action done)
    {
        Ball[] caught = [.. row.Select(s => s.Busy).OfType<Ball>().Where(b => b != ball)];
        // Marked before any is destroyed, so that the flag is already set when destroy runs.
        foreach (Ball each in caught) each.disableBasicExplosion = true;
        ball.destroy(byPower: true);
        List<SceneObject> effects = [];
        for (int i = 0; i < row.Length; i++)
        {
            Show(fireEffect, row[i], effects);
            // Pauses after every second square: 21 squares make ten pauses, about 0.2 seconds.
            if (i % 2 == 1) yield return Wait.Seconds(0.02f);
        }
        SoundBase.Play(s => s.wave);
        foreach (Ball each in caught)
        {
            // Passes over balls that went during the waits, and others with the water power.
            if (each.Alive && each.PowerUp != Powerups.WATER) each.destroy(byPower: true);
            yield return Wait.Seconds(0.01f);
        }
        foreach (SceneObject effect in effects) Destroy(effect);
        done();
    }

    /// <summary>
    /// Adds each copy to the caller's list, and the caller must destroy it; without an effect the
    /// list stays as it was.
    /// </summary>
    static void Show(SceneObject? effect, Square on, List<SceneObject> shown)
    {
        if (effect == null) return;
        SceneObject copy = Copy(effect, on.Transform.Position, Quaternion.Identity);
        copy.Active = true;
        BrylloEnter.Instance.InsertTempPool(copy);
        shown.Add(copy);
    }

    /// <summary>A light takes its whole row along.</summary>
    public void DestroySingle(Ball ball)
    {
        bounceCounter = 0;
        if (ball.SceneObject.Tag == "light")
        {
            SoundBase.Play(s => s.spark);
            // Comes before the ball is destroyed, because DestroyLine starts from the ball's
            // square.
            DestroyLine(ball, water: false, static () => { });
        }
        ball.destroy();
    }

    /// <summary>All but the middle of a wheel.</summary>
    public void destroyAllballs()
    {
        foreach (Ball ball in creatorBall.Instance!.GridBalls)
            if (ball.SceneObject.Tag != "centerball") ball.destroy(byPower: true);
    }

    public void ExtraTimer(float seconds, bool repeat, Action call) => StartRoutine(Timer(seconds, repeat, call));

    static IEnumerator Timer(float seconds, bool repeat, Action call)
    {
        // Waits before the first call too; without repeat there is exactly one call, with it the
        // loop has no end of its own.
        do
        {
            yield return Wait.Seconds(seconds);
            call();
        }
        while (repeat);
    }
}
