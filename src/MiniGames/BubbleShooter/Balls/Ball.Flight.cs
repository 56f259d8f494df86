namespace BrylloEnter;

public sealed partial class Ball
{
    public const int GridLayer = 12;

    const float Speed = 17; // units a second
    const float Gone = -7;

    /// <summary>In flight.</summary>
    [Runtime] public bool setTarget;
    [Runtime] public bool launched;
    /// <summary>Which of the three aim lines it follows.</summary>
    [Runtime] public int num;
    /// <summary>Destroys what it touches, up to a number of balls.</summary>
    [Runtime] public bool fireBall;
    [Runtime] public int fireBallLimit = 10;

    BallPath path;
    bool touchBegin;
    readonly List<Ball> fireballArray = [];

    protected override void OnUpdate()
    {
        if (setTarget) Fly();
        else if (newBall && mainscript.Instance!.lauchingBall == this) WaitForShot();
        else if (newBall) touchBegin = false; // that touch was a click on the stump, which swaps the balls
        else if (falling && Transform.Position.Y < Gone) destroy(byPower: true);
    }

    /// <summary>
    /// A finger that comes down and leaves beside all buttons shoots to where it leaves. It may come down on the stump's button, which lies
    /// in the field: many draw the ball itself to where it shall fly.
    /// </summary>
    void WaitForShot()
    {
        if (Input.ButtonPressed(0))
        {
            Canvas? under = World.Current.Pointers.Over().Canvas;
            touchBegin = under == null || under.Mode == CanvasMode.World;
        }
        if (!Input.ButtonReleased(0) || !touchBegin) return;
        touchBegin = false;
        if (mainscript.Instance!.Aim is { } point) StartBall(point);
    }

    public void StartBall(Vector2 target, bool countsAsMove = true)
    {
        (mainscript main, GameEvent game) = (mainscript.Instance!, GameEvent.Instance!);
        if (game.GameStatus != GameState.WinProccess) game.GameStatus = GameState.BlockedGame;
        if (countsAsMove) LevelData.LimitAmount--;
        OnThrew?.Invoke();
        if (powerUp == Powerups.TRIPLE && main.lauchingBall == this)
            for (int line = 1; line <= 2; line++)
            {
                Ball other = creatorBall.Instance!.createBall(Transform.Position, ItemColor.random, item: ItemKind);
                (other.num, other.PowerUp) = (line, Powerups.TRIPLE);
                other.StartBall(main.aimedAt[line], countsAsMove: false);
            }
        LeaveSquare();
        if (main.lauchingBall == this) main.lauchingBall = null;
        SoundBase.Play(s => s.swish.ElementAtOrDefault(0));

        Vector2 from = Transform.Position.AsVector2();
        path = new(from, target - from);
        (launched, setTarget, newBall) = (true, true, false);
        main.ShotBegins();
        if (Get<TrailRenderer>() is { Alive: true } trail) trail.Enabled = true;
    }

    void Fly()
    {
        if (GameEvent.Instance!.GameStatus == GameState.GameOver) return;
        for (float way = Speed * Clock.Delta; way > 0 && !path.Arrived && Alive;)
        {
            int bounces = path.Bounces;
            way = path.Advance(way);
            if (path.Bounces > bounces) mainscript.Instance!.WallHit(path.Place);
            if (fireBall && path.Arrived && path.Hit is { Alive: true } burnt && --fireBallLimit > 0) Burn(burnt);
        }
        Transform.Position = new(path.Place, Transform.Position.Z);
        if (path.Place.Y < Gone) destroy(byPower: true);
        else if (InBlackHole()) destroy(byPower: true);
        else if (path.Arrived) StopBall();
    }

    /// <summary>A fire ball goes on through what it meets, but for the middle of a wheel.</summary>
    void Burn(Ball burnt)
    {
        if (burnt.Tag == "centerball") return;
        fireballArray.Add(burnt);
        burnt.LeaveSquare();
        burnt.HideBallAndPrefabs();
        (path.Arrived, path.Hit) = (false, null);
    }

    string Tag => SceneObject.Tag;

    bool InBlackHole()
    {
        if (GameEvent.Instance!.GameStatus is not (GameState.Playing or GameState.BlockedGame)) return false;
        if (World.Current.Physics2D.OverlapCircle(path.Place, 0.1f, 1) is not { Alive: true } hole || hole.SceneObject.Tag != "black_hole")
            return false;
        SoundBase.Play(s => s.black_hole);
        return true;
    }

    /// <summary>Ends the flight. The ball looks for a square around what it hit.</summary>
    public void StopBall()
    {
        setTarget = false;
        if (Get<TrailRenderer>() is { Alive: true } trail) trail.Enabled = false;
        mainscript.Instance!.StartRoutine(Land()); // the ball itself may be gone before the end
    }

    IEnumerator Land()
    {
        (mainscript main, creatorBall grid) = (mainscript.Instance!, creatorBall.Instance!);
        yield return Wait.PhysicsStep;
        Vector3 from = Transform.Position;
        Hang(grid.FreeSquare(path));
        Settle(from);
        main.connectNearBallsGlobal();
        foreach (Ball burnt in fireballArray) burnt.destroy(byPower: true);
        if (powerUp != Powerups.NONE) RunPowerUp(main.SeekAndDestroyAloneBall);
        else DestroyMatchColors();
    }

    /// <summary>It glides onto its square, and pushes those around it a little.</summary>
    void Settle(Vector3 from)
    {
        SoundBase.Play(s => s.hit);
        Glide(picture!.Transform, from - Transform.Position, 0.08f);
        foreach (Ball near in creatorBall.Instance!.GridBalls)
        {
            Vector3 away = near.Transform.Position - Transform.Position;
            if (near == this || away.LengthSquared() > 1.4f * 1.4f) continue;
            Glide(near.picture!.Transform, away * (0.1f / away.LengthSquared()), 0.25f);
        }

        static void Glide(Transform moved, Vector3 by, float seconds)
        {
            Tween.KillAll(moved.SceneObject);
            moved.LocalPosition = by;
            Tween.MoveLocal(moved.SceneObject, default, seconds).Eased(Ease.OutBack);
        }
    }
}
