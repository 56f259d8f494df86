namespace BrylloEnter;

/// <summary>
/// The loop of a level: keeps the shooter loaded, counts score and stars, sees after each shot to what hangs loose, and notices how the
/// level ends. Routines that a ball would not outlive run here.
/// </summary>
public sealed partial class mainscript : Component
{
    const int DoubleFrom = 6; // combos
    const int BeginnersLevels = 5;
    const float LowestAim = -2.5f, HighestAim = 6; // the latter as long as the camera hasn't stepped back
    const float HintEvery = 30, HintFor = 3; // seconds

    public static mainscript? Instance { get; private set; }
    /// <summary>Blocks aiming.</summary>
    public static bool StopControl;
    public static int Score;
    /// <summary>2 in a row of six matches or more.</summary>
    public static int doubleScore = 1;
    /// <summary>The colours that are still on the grid.</summary>
    public static readonly Dictionary<int, ItemColor> colorsDict = [];

    public float leftBorder = -3.5f, rightBorder = 3.5f;
    /// <summary>The shooter's places: for the ball that is shot, the one after it, and with a boost the third.</summary>
    public Square? boxCatapult, boxSecond, boxFirst;
    public List<SceneObject> starsObject = [];
    public ProgressBar? progress;
    /// <summary>What the ball is shot from; it recoils.</summary>
    public SceneObject? stump;
    public SceneObject? perfect, arrows, popupScore, fireEffect, wallEffect;

    [Runtime] public Ball? lauchingBall;
    [Runtime] public int currentLevel, stars, bounceCounter, countOfPreparedToDestroy;
    [Runtime] public bool block;
    /// <summary>Balls that are falling, or fly up after the win.</summary>
    [Runtime] public List<Ball> destroyingBalls = [];
    /// <summary>Balls that are known to hang from the top.</summary>
    [Runtime] public HashSet<Ball> controlArray = [];
    /// <summary>What the three aim lines lead to: the ball at their end, or the free square at the top.</summary>
    [Runtime] public Ball?[] BallOnLine = new Ball?[3];
    [Runtime] public Square?[] reverseMesh = new Square?[3];
    /// <summary>Where they were pointed at, and where they end; on the way they may touch a wall.</summary>
    [Runtime] public Vector2[] aimedAt = new Vector2[3], collidingPoints = new Vector2[3];
    [Runtime] public bool[] touchTheBorder = new bool[3];

    int comboCount, shots; // under way
    bool begun; // the first shot has been made
    float lastShot;
    Routine? blocker;

    protected override void OnCreated()
    {
        if (Instance is { Alive: true })
        {
            Destroy(SceneObject);
            return;
        }
        Instance = this;
        currentLevel = Preferences.GetInt("OpenLevel", 1);
        (StopControl, Square.waitForAnim, Score, doubleScore) = (false, false, 0, 1);
        Ball.OnBallDestroyed += BlockGame;
    }

    protected override void OnDestroyed()
    {
        if (!ReferenceEquals(Instance, this)) return;
        Instance = null;
        Ball.OnBallDestroyed -= BlockGame;
    }

    protected override void OnStart()
    {
        if (LevelCounter.Instance is { Alive: true } counter) counter.Count++;
        GameEvent.Instance!.GameStatus = GameState.WaitForPopup;
        Preferences.SetInt("Won", 0);
        lastShot = Clock.Now;
        StartRoutine(Hint());
    }

    IEnumerator Hint()
    {
        while (true)
        {
            yield return Wait.Until(() => Clock.Now > lastShot + HintEvery && GameEvent.Instance!.GameStatus == GameState.Playing);
            arrows!.Active = true;
            yield return Wait.Seconds(HintFor);
            arrows.Active = false;
            lastShot = Clock.Now;
        }
    }

    protected override void OnUpdate()
    {
        CheckEnd();
        ShowProgress();
        Refill();
    }

    void CheckEnd()
    {
        GameEvent game = GameEvent.Instance!;
        if (!game.Playable) return;
        bool round = LevelData.GetTarget() == TargetType.Round;
        if (LevelData.CheckTargetComplete() && (!round || game.GameStatus == GameState.WaitForTarget2))
            game.GameStatus = GameState.WinProccess;
        else if (game.GameStatus == GameState.Playing && !block && shots == 0 && LevelData.LimitAmount <= 0)
            game.GameStatus = GameState.OutOfMoves;
    }

    void ShowProgress()
    {
        int[] wanted = [LevelData.star1, LevelData.star2, LevelData.star3];
        progress!.UpdateDisplay(wanted[2] > 0 ? (float)Score / wanted[2] : 0);
        while (stars < 3 && wanted[stars] > 0 && Score >= wanted[stars])
        {
            SceneObject star = starsObject[stars++];
            star.Active = true;
            star.Transform.LocalScale = new(2.4f);
            Tween.Scale(star, 1, 0.4f).Eased(Ease.OutBack);
            SoundBase.Play(s => s.scoringStar);
        }
    }

    /// <summary>Per cent of the third star's score, 100 at most.</summary>
    public int getGameScore() => Score > LevelData.star3 ? 100 : LevelData.star3 > 0 ? Score * 100 / LevelData.star3 : 0;

    // ---- aiming ----

    internal static bool PointerOnControls => World.Current.Pointers.Over().Canvas != null;

    /// <summary>The place of the field that is pointed at, if the next ball can be shot there now.</summary>
    internal Vector2? Aim
    {
        get
        {
            if (!CanShoot || PointerOnControls || Camera.Main is not { Alive: true } camera) return null;
            Vector2 point = camera.ScreenToWorld(new(Input.MousePosition, 0)).AsVector2();
            float highest = camera.Get<FieldCamera>() is { Alive: true } view ? view.Seen(HighestAim) : HighestAim;
            return point.Y > LowestAim && point.Y < highest ? point : null;
        }
    }

    public bool CanShoot => GameEvent.Instance!.GameStatus is GameState.Playing or GameState.WaitForTarget2
        && lauchingBall is { Alive: true } && shots == 0 && !StopControl && !Square.waitForAnim && !creatorBall.Instance!.levelMoving;

    internal void ShotBegins()
    {
        shots++;
        begun = true;
        lastShot = Clock.Now;
        if (stump == null) return;
        Tween.KillAll(stump);
        stump.Transform.LocalScale = new(1.12f, 0.84f, 1);
        Tween.Scale(stump, 1, 0.4f).Eased(Ease.OutElastic);
    }

    internal void WallHit(Vector2 place)
    {
        SoundBase.Play(s => s.boiling);
        if (wallEffect != null) BrylloEnter.Instance.InsertTempPool(Copy(wallEffect, new(place, 0), Quaternion.Identity));
    }

    // ---- the shooter's balls ----

    internal IEnumerable<Square> Slots => [boxCatapult!, boxSecond!, boxFirst!];

    public Ball createFirstBall(Vector3 place)
    {
        Ball ball = creatorBall.Instance!.createBall(place, ItemColor.random, isNew: true);
        ball.Transform.SetParent(Transform);
        ball.Get<bouncer>()!.newBall();
        return ball;
    }

    /// <summary>No ball is made for which there is no move left.</summary>
    void Refill()
    {
        GameState status = GameEvent.Instance!.GameStatus;
        bool playing = status is GameState.Playing or GameState.WaitForTarget2;
        float moves = LevelData.LimitAmount;
        if (Square.waitForAnim || !playing && status is not (GameState.WinProccess or GameState.PrePlayBanner)) return;
        if (playing && boxCatapult!.Busy == null && boxSecond!.Busy is { Alive: true } next)
        {
            boxSecond.Busy = null;
            boxCatapult.Busy = next;
            if (boxCatapult.aim_boost_effect != null) boxCatapult.aim_boost_effect.Active = BoostVariables.AimBoost;
            Square.waitForAnim = true;
            next.picture!.SortingOrder += 10;
            next.Get<bouncer>()!.bounceToCatapult(boxCatapult.Transform.Position);
            SetColorsForNewBall();
        }
        int spoken = playing && boxCatapult!.Busy != null ? 1 : 0;
        if (boxSecond!.Busy == null)
        {
            if (boxFirst!.Busy is { Alive: true } third)
            {
                boxFirst.Busy = null;
                boxSecond.Busy = third;
                third.Get<bouncer>()!.bounceTo(boxSecond.Transform.Position);
            }
            else if (moves > spoken) boxSecond.Busy = createFirstBall(boxSecond.Transform.Position);
        }
        if (!BoostVariables.ExtraSwitchBallsBoost) return;
        boxFirst!.SceneObject.Active = true;
        if (boxFirst.Busy == null && moves > spoken + 1) boxFirst.Busy = createFirstBall(boxFirst.Transform.Position);
    }

    /// <summary>The ball in front and the one behind it change places; with a third one they go round.</summary>
    public void ChangeBoost()
    {
        if (!CanShoot || boxCatapult!.Busy is not { PowerUp: Powerups.NONE } first || boxSecond!.Busy is not { Alive: true } second) return;
        if (boxCatapult.aim_boost_effect != null) boxCatapult.aim_boost_effect.Active = false;
        SoundBase.Play(s => s.swish.ElementAtOrDefault(0));
        Square.waitForAnim = true;
        (first.picture!.SortingOrder, second.picture!.SortingOrder) = (second.picture.SortingOrder, first.picture.SortingOrder);
        boxCatapult.Busy = second;
        second.Get<bouncer>()!.bounceToCatapult(boxCatapult.Transform.Position);
        if (boxFirst!.Busy is { Alive: true } third)
        {
            boxSecond.Busy = third;
            third.Get<bouncer>()!.bounceTo(boxSecond.Transform.Position);
            boxFirst.Busy = first;
            first.Get<bouncer>()!.bounceTo(boxFirst.Transform.Position);
            return;
        }
        boxSecond.Busy = first;
        first.Get<bouncer>()!.bounceTo(boxSecond.Transform.Position);
    }

    public void GetColorsInGame()
    {
        colorsDict.Clear();
        foreach (Ball ball in creatorBall.Instance!.Hanging)
            if (ball.ItemKind.Matches && !colorsDict.ContainsValue(ball.Color)) colorsDict.Add(colorsDict.Count, ball.Color);
    }

    /// <summary>A beginner's first balls are of colours that they can burst.</summary>
    internal ItemColor ColorForNewBall()
    {
        GetColorsInGame();
        if (currentLevel <= BeginnersLevels && !begun && InReach() is { Length: > 0 } near)
            return near[RandomSource.Shared.Range(0, near.Length)];
        return colorsDict.Count > 0 ? colorsDict[RandomSource.Shared.Range(0, colorsDict.Count)] : creatorBall.Instance!.GetRandomColor();
    }

    /// <summary>Colours of which two hang together, one of them with nothing below it.</summary>
    static ItemColor[] InReach()
    {
        Ball[] all = creatorBall.Instance!.GridBalls;
        IEnumerable<Ball> near = all.Where(ball => IsPaired(ball) && !Array.Exists(all, other => IsBelow(ball, other)));
        return [.. near.Select(static ball => ball.Color).Distinct()];

        static bool IsPaired(Ball ball) =>
            ball.ItemKind.Matches && ball.nearBalls.Exists(beside => beside.ItemKind.Matches && beside.Color == ball.Color);

        static bool IsBelow(Ball ball, Ball other) =>
            other.Transform.Position - ball.Transform.Position is { Y: < -0.1f } way && MathF.Abs(way.X) < creatorBall.Near / 2;
    }

    /// <summary>A ball whose colour is no longer on the grid would be of no use.</summary>
    public void SetColorsForNewBall()
    {
        GetColorsInGame();
        if (boxCatapult!.Busy is not { colorBoost: false, PowerUp: Powerups.NONE } ball) return;
        if (colorsDict.Count > 0 && !colorsDict.ContainsValue(ball.Color)) ColorManager.SetColor(ball, ColorForNewBall());
    }

    // ---- blocking ----

    /// <summary>The level can't end before all that bursts and falls has done so.</summary>
    public void BlockGame(ItemColor color)
    {
        block = true;
        if (blocker is not { Running: true }) blocker = StartRoutine(Unblock());
    }

    IEnumerator Unblock()
    {
        do yield return null;
        while (creatorBall.Instance!.levelMoving || GameEvent.Instance!.GameStatus == GameState.BlockedGame || BallsInTheAir);
        block = false;
    }

    internal bool BallsInTheAir
    {
        get
        {
            destroyingBalls.RemoveAll(static b => !b.Alive || b.destroyed);
            return destroyingBalls.Count > 0;
        }
    }
}
