/*
 * Destroys groups of balls in turn, drops those without hold and closes a shot. DestroyOneByOne
 * takes a physics step for each live ball; AfterShot waits for the bursts, renews the links
 * between neighbours, lets lone groups fall through FallBalls, moves the grid and counts the shot
 * off. The field shots decides when BlockedGame gives way to Playing.
 */
namespace BrylloEnter;

public sealed partial class mainscript
{
    const int Perfect = 10; // more balls than this at once may be praised

    /// <summary>Matches in a row.</summary>
    public int ComboCount
    {
        get => comboCount;
        set
        {
            comboCount = value;
            doubleScore = value >= DoubleFrom ? 2 : 1;
            // The score factor is settled before this return, so a reset to 0 reaches it too and
            // only the sounds are skipped.
            if (value < 1) return;
            SoundBase.Play(s => s.Combo(value - 1));
            if (value >= DoubleFrom) SoundBase.Play(s => s.Combo(3));
        }
    }

    public void connectNearBallsGlobal()
    {
        foreach (Ball ball in creatorBall.Instance!.Hanging) ball.connectNearBalls();
    }

    /// <summary>Destroys balls one after another, each for more points than the one before.</summary>
    public void destroyBallsArray(IEnumerable<Ball> balls, bool byPower, Action? done = null) =>
        StartRoutine(DestroyOneByOne([.. balls.Distinct()], byPower, done));

    IEnumerator DestroyOneByOne(Ball[] balls, bool byPower, Action? done)
    {
        bool praised = false;
        for (int i = 0; i < balls.Length; i++)
        {
            Ball ball = balls[i];
            if (!ball.Alive) continue;
            if (i % 6 == 5) SoundBase.Play(s => s.Combo(RandomSource.Shared.Range(0, 4)));
            yield return Wait.PhysicsStep;
            // Range leaves out its upper end, so 6 to 9 pass: four chances in ten at each ball,
            // until one succeeds.
            if (!praised && balls.Length > Perfect && RandomSource.Shared.Range(0, 10) > 5) praised = perfect!.Active = true;
            // Asked again, because the ball may have gone during the physics step.
            if (!ball.Alive) continue;
            // The first ball gets 2, the second 3; a ball skipped above still uses up its number.
            ball.scoreCombo = i + 2;
            SoundBase.Play(s => s.Note(i));
            ball.destroy(byPower);
        }
        done?.Invoke();
    }

    /// <summary>A shot is over: lets fall what hangs from nothing, moves the grid, and gives the player the word.</summary>
    public void SeekAndDestroyAloneBall() => StartRoutine(AfterShot());

    IEnumerator AfterShot()
    {
        // Up to 30 prepared balls wait 0.6 seconds; 100 wait 2.
        yield return Wait.Seconds(MathF.Max(0.6f, countOfPreparedToDestroy / 50f));
        countOfPreparedToDestroy = 0;
        connectNearBallsGlobal();
        controlArray.Clear();
        List<Ball> alone = [];
        foreach (Ball ball in creatorBall.Instance!.GridBalls)
        {
            // An earlier round of this loop may already have sent the ball falling.
            if (ball.falling || ball.destroyed) continue;
            ball.checkNearestBall(alone);
            FallBalls(alone);
            alone.Clear();
        }
        controlArray.Clear();
        creatorBall.Instance.MoveLevelDown();
        yield return null;
        shots--;
        // With several shots under way only the last one unblocks, and a status other than
        // BlockedGame is left alone.
        if (shots == 0 && GameEvent.Instance!.GameStatus == GameState.BlockedGame) GameEvent.Instance.GameStatus = GameState.Playing;
        SetColorsForNewBall();
    }

    public void FallBalls(IReadOnlyCollection<Ball> balls)
    {
        // AfterShot calls this for each ball it searches from, so an empty group must neither
        // sound nor block the game.
        if (balls.Count == 0) return;
        bounceCounter = 0;
        SoundBase.Play(s => s.kreakWheel);
        foreach (Ball ball in balls) ball.StartFall();
        BlockGame(default);
    }

    /// <summary>The level rises by less than a row.</summary>
    public void dropUp()
    {
        creatorBall grid = creatorBall.Instance!;
        grid.AddMesh();
        Tween.Move(grid.Grid!, grid.Grid!.Position + new Vector3(0, 0.5f, 0), 0.3f);
    }

    /// <summary>All balls go one row down, and new ones come at the top.</summary>
    public void dropDown()
    {
        Ball[] balls = creatorBall.Instance!.GridBalls;
        // Lowest first, so that a ball has started down before the one above it follows.
        foreach (Ball ball in balls.OrderBy(static b => b.Transform.Position.Y)) ball.Get<bouncer>()!.dropDown();
        creatorBall.Instance.createRow(0);
    }

    internal void ShowScore(int points, Vector3 place, Color color)
    {
        if (popupScore == null || SceneObject.Find("CanvasScore") is not { Alive: true } canvas) return;
        SceneObject shown = Copy(popupScore, canvas.Transform)!;
        shown.Transform.Position = place;
        Text text = shown.Get<Text>()!;
        (text.text, text.Color) = ($"{points}", color);
        shown.Active = true;
        Tween.Move(shown, place + new Vector3(0, 0.7f, 0), 0.8f);
        // Half a second of delay and 0.3 of fading end together with the 0.8 second rise, so the
        // text is destroyed only then.
        Tween.Fade(shown, 0, 0.3f).Delay(0.5f).OnDone(() => Destroy(shown));
    }
}
