using System.Runtime.InteropServices;

namespace BrylloEnter;

/// <summary>
/// Builds the grid of squares and lays the level's balls on it. After each shot it moves the grid, so that the lowest ball hangs at the
/// same height as long as there is more of the level above the screen.
/// </summary>
public sealed class creatorBall : Component
{
    public const int columns = LevelData.Columns, rows = LevelData.Rows;
    /// <summary>Things closer than this are neighbours: the next ones are at 0.67, those behind them at 1.16.</summary>
    public const float Near = 0.9f;

    internal const float Height = 0.58f; // of a row
    const float Width = 0.67f;
    const float LowestPlace = -1.3f, DownBy = 1.5f, UpBy = 2.5f, TopRests = 6; // of the grid's moves

    public static creatorBall? Instance { get; private set; }

    public SceneObject? ball_hd, thePrefab;
    public float offsetStep = 0.33f;
    /// <summary>Carries squares and balls, and moves.</summary>
    public Transform? Grid;
    /// <summary>Holds the balls.</summary>
    public Transform? Meshes;
    public Transform? TopBorder;
    [Runtime] public int lastRow, maxCols, maxRows;
    [Runtime] public List<Square> squares = [];
    [Runtime] public int[] map = [];
    [Runtime] public bool levelMoving;

    int ballCount;
    readonly List<Ball> gridBalls = [];

    protected override void OnCreated()
    {
        if (Instance is { Alive: true }) Destroy(SceneObject);
        else Instance = this;
    }

    protected override void OnDestroyed()
    {
        if (ReferenceEquals(Instance, this)) Instance = null;
    }

    /// <summary>All balls that hang on the grid now.</summary>
    public Ball[] GridBalls => [.. gridBalls];
    internal ReadOnlySpan<Ball> Hanging => CollectionsMarshal.AsSpan(gridBalls);
    internal void Add(Ball ball) => gridBalls.Add(ball);
    internal void Remove(Ball ball) => gridBalls.Remove(ball);

    protected override void OnStart()
    {
        LevelData.LoadLevel((rowCount, columnCount) => (maxRows, maxCols) = (rowCount, columnCount));
        createMesh();
        LoadMap(LevelData.map);
        mainscript.Instance!.connectNearBallsGlobal();
        if (LevelData.GetTarget() == TargetType.Round)
        {
            TopBorder!.SetParent(Transform.Parent);
            if (TopBorder.Get<SpriteRenderer>() is { Alive: true } beam) beam.Enabled = false;
            Grid!.Position += new Vector3(0, 3, 0);
            GameEvent.Instance!.Introduce();
        }
        else StartRoutine(Move(down: true));
    }

    // ---- squares ----

    public void createMesh()
    {
        for (int row = 0; row <= rows; row++) AddMesh();
    }

    /// <summary>One more row of squares below the last one.</summary>
    public void AddMesh()
    {
        int row = squares.Count / columns;
        for (int col = 0; col < columns; col++)
        {
            SceneObject cell = Copy(thePrefab, Grid)!;
            Square square = cell.Get<Square>()!;
            (square.row, square.col, square.offset) = (row, col, (row & 1) == 1 ? offsetStep : 0);
            cell.Name = $"square{squares.Count}";
            cell.Transform.LocalScale = new(Width, Height, 1);
            cell.Transform.Position = Transform.Position + new Vector3(Width * col + square.offset, -Height * row, 0);
            squares.Add(square);
        }
        lastRow = row;
    }

    /// <summary>The nearest one that there is.</summary>
    public Square GetSquare(int row, int col) =>
        squares[Math.Clamp(col, 0, Math.Max(maxCols - 1, 0)) + columns * Math.Clamp(row, 0, Math.Max(maxRows - 1, 0))];

    /// <summary>All between two corners, walked from the first to the second.</summary>
    /// <param name="free">Whether a free square counts; else its left neighbour stands in for it if that one has a ball.</param>
    public Square[] GetSquares((int Col, int Row) from, (int Col, int Row) to, bool free)
    {
        Square first = GetSquare(from.Row, from.Col), last = GetSquare(to.Row, to.Col);
        int down = first.row <= last.row ? 1 : -1, right = first.col <= last.col ? 1 : -1;
        List<Square> found = [];
        for (int row = first.row; row != last.row + down; row += down)
            for (int col = first.col; col != last.col + right; col += right)
            {
                Square square = GetSquare(row, col), left = GetSquare(row, col - 1);
                found.Add(!free && square.Busy == null && left.Busy != null ? left : square);
            }
        return [.. found];
    }

    /// <summary>The square and those around it, as far as the radius says.</summary>
    public List<Square> GetSquaresAround(Square middle, int radius = 1)
    {
        List<Square> found = [];
        AddAround(middle);
        for (int ring = 1; ring < radius; ring++)
            foreach (Square square in found.ToArray()) AddAround(square);
        return found;

        void AddAround(Square around)
        {
            int odd = around.row & 1;
            for (int row = around.row - 1; row <= around.row + 1; row++)
                for (int col = around.col - (row == around.row ? 1 : 1 - odd); col <= around.col + (row == around.row ? 1 : odd); col++)
                    if (row >= 0 && row < maxRows && col >= 0 && col < maxCols && squares[col + columns * row] is var square
                        && !found.Contains(square)) found.Add(square);
        }
    }

    /// <summary>
    /// Where a ball comes to rest after its flight: on a free square beside what it hit. Of several that it touches the highest counts.
    /// </summary>
    internal Square FreeSquare(in BallPath path)
    {
        IReadOnlyList<Square> beside = path.Hit is { Alive: true, square: { Alive: true } hit } ? GetSquaresAround(hit) : squares;
        for (float radius = 0.1f; ; radius += 0.1f)
        {
            Square? best = null;
            foreach (Square square in beside)
                if (square.Busy == null && Away(square, path.Place) <= radius
                    && (best == null || square.Transform.Position.Y >= best.Transform.Position.Y)) best = square;
            if (best != null) return best;
            if (radius > 1) beside = squares; // all beside it are taken
        }

        static float Away(Square square, Vector2 from) => Vector2.Max(
            Vector2.Abs(square.Transform.Position.AsVector2() - from) - new Vector2(Width, Height) / 2, default).Length();
    }

    // ---- balls ----

    public void LoadMap(int[] items)
    {
        map = items;
        bool round = LevelData.GetTarget() == TargetType.Round;
        for (int row = 0; row < rows; row++)
            for (int col = 0; col < columns; col++)
            {
                int number = map[col + columns * row];
                if (number == 0 && row == 0 && LevelData.GetTarget() == TargetType.Top) PlaceStar(GetSquare(0, col));
                if (number < 1 || LevelEditorBase.Instance!.Item(number) is not { } item) continue;
                Square square = GetSquare(round ? row + 6 : row, col);
                createBall(square.Transform.Position, item.color, false, row, item).Hang(square);
            }
    }

    static void PlaceStar(Square square) => BrylloEnter.Instance.LoadRes("casualgame/bryllo/prefabs/targetstar.prefab", asset =>
    {
        if (asset is not SceneObject star || !square.Alive) return;
        SceneObject copy = Copy(star);
        copy.Transform.Position = square.Transform.Position;
        BrylloEnter.Instance.InsertTempPool(copy);
    });

    /// <param name="isNew">For the shooter: it gets a colour that the grid still has.</param>
    /// <param name="item">None: the simple ball of the colour.</param>
    public Ball createBall(Vector3 place, ItemColor color, bool isNew = false, int row = 1, ItemKind? item = null)
    {
        if (isNew) color = mainscript.Instance!.ColorForNewBall();
        else if (color == ItemColor.random) color = GetRandomColor();
        if (item is null or { itemType: ItemTypes.Simple, color: ItemColor.random }) item = GetItemKindByColor(color);

        SceneObject made = Copy(ball_hd, Meshes)!;
        made.Transform.Position = place;
        made.Name = $"ball{++ballCount}";
        made.Tag = item.itemType == ItemTypes.Rotation ? "centerball" : "Ball";
        Ball ball = made.Get<Ball>()!;
        ball.newBall = isNew;
        ball.SetItem(item);
        if (item.itemType == ItemTypes.Extra) ball.SetPower(item.powerUp);
        return ball;
    }

    /// <summary>A row of balls by chance.</summary>
    public void createRow(int row)
    {
        for (int col = 0; col < columns; col++)
        {
            Square square = GetSquare(row, col);
            createBall(square.Transform.Position, GetRandomColor(), false, row).Hang(square);
        }
    }

    public Ball CreateItem(ItemKind item) => createBall(Transform.Position, item.color, false, 1, item);

    public ItemColor GetRandomColor() => LevelData.colorsDict[RandomSource.Shared.Range(0, LevelData.colorsDict.Count)];
    public ItemKind GetItemKindByColor(ItemColor color) => LevelEditorBase.Instance!.Simple(color) ?? new(null, color, ItemTypes.Simple);

    // ---- the grid's moves ----

    public void MoveLevelDown() => StartRoutine(Move(down: true));

    public void MoveLevelUp()
    {
        Log.Info("move up");
        StartRoutine(Move(down: false));
    }

    IEnumerator Move(bool down)
    {
        yield return Wait.Seconds(0.1f);
        if (!down) GameEvent.Instance!.GameStatus = GameState.WaitForPopup;
        levelMoving = true;
        mainscript.Instance!.BlockGame(default);
        bool found = false;
        float lowest = float.MaxValue;
        foreach (Ball ball in gridBalls)
        {
            float height = ball.Transform.Position.Y;
            if (down ? TopBorder!.Position.Y <= 5 && height >= -0.3f : height >= LowestPlace) continue;
            found = true;
            lowest = MathF.Min(lowest, height);
        }
        if (found)
        {
            Vector3 from = Grid!.Position;
            float way = (down ? DownBy : UpBy) + LowestPlace - lowest, time = 0, duration = 0.15f;
            if (down && way < 0) way = MathF.Max(way, TopRests - TopBorder!.Position.Y); // the top never leaves the screen's edge
            for (float part = 0; part < 1 && MathF.Abs(way) > 0.01f;)
            {
                yield return null;
                time += Clock.Delta;
                duration += Clock.Delta / 1.5f;
                part = MathF.Min(time / duration, 1);
                Grid.Position = from + new Vector3(0, way * part, 0);
            }
        }
        levelMoving = false;
        if (GameEvent.Instance!.GameStatus == GameState.WaitForPopup) GameEvent.Instance.Introduce();
    }
}
