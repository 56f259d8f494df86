using TraxenEnter;
using Game = TraxenEnter.TraxenEnter;

namespace MiniGames.Tests.SoldierDrawing;

/// <summary>A level of the game with the content that the program comes with, and a finger that draws in it.</summary>
sealed class Battlefield : IDisposable
{
    const double Moment = 1 / 60.0; // between two reports of the finger
    const float Stride = 0.25f; // units that it moves meanwhile

    readonly string resources = Resources.Folder;
    readonly double frame;
    double finger; // time that it is ahead of the pictures

    public Host Host { get; }
    public double Now { get; private set; }

    /// <summary>What the host was told of the level's end.</summary>
    public string? End => Host.Messages.Find(message => message.StartsWith("Finish"));

    /// <param name="size">Of the window, in pixels.</param>
    /// <param name="rate">Pictures a second.</param>
    public Battlefield(int level, uint seed = 1, int gameData = 0, (int X, int Y)? size = null, double rate = 60)
    {
        frame = 1 / rate;
        Resources.Folder = Path.Combine(Host.Program, "resources"); // layers and physics
        Host = new();
        (int width, int height) = size ?? (1080, 1920);
        Host.World.Drawing.ScreenSize = new(width, height);
        RandomSource.Shared.Seed(seed);
        Game.Instance.InitGameData(gameData);
        foreach (string shared in (string[])["ulvane", "traxen"]) Bundle.Open($"{Host.Bundles}casualgame/{shared}/shared");
        Host.Open(Game.Instance, level);
        (string path, Action<EngineObject?> answer) = Host.Requests[0];
        answer(Bundle.Open(Host.Bundles + path)!.LoadAll<SceneObject>()[0]);
        Run(0.1);
    }

    public void Dispose()
    {
        Game.Instance.Close();
        Game.Instance.InitGameData(0);
        Host.Dispose();
        Resources.Folder = resources;
    }

    public void Step()
    {
        Host.World.Step(frame);
        Now += frame;
    }

    public void Run(double seconds)
    {
        for (double end = Now + seconds; Now < end;) Step();
    }

    public bool Until(Func<bool> condition, double seconds)
    {
        for (double end = Now + seconds; Now < end; Step())
            if (condition()) return true;
        return condition();
    }

    // ---- the finger ----

    public static Vector2 Pointer(Vector3 place) => LevelMgr.Instance.camera!.WorldToScreen(place).AsVector2();

    public void Tap(Vector2 pixel)
    {
        Input.Post(InputEvent.Press(pixel));
        Step();
        Input.Post(InputEvent.Release(pixel));
        Step();
    }

    public void Start()
    {
        Tap(Screen.Size * new Vector2(0.5f, 0.36f));
        Run(0.1);
    }

    void Move(InputEvent e)
    {
        Input.Post(e);
        for (finger += Moment; finger > frame - 1e-9; finger -= frame) Step();
    }

    /// <param name="atItsEnd">Happens before the finger leaves.</param>
    public void Draw(IReadOnlyList<Vector3> way, Action? atItsEnd = null)
    {
        Move(InputEvent.Press(Pointer(way[0])));
        for (int i = 1; i < way.Count; i++)
        {
            int steps = Math.Max(1, (int)(Vector3.Distance(way[i - 1], way[i]) / Stride));
            for (int k = 1; k <= steps; k++) Move(InputEvent.Move(Pointer(Vector3.Lerp(way[i - 1], way[i], (float)k / steps))));
        }
        atItsEnd?.Invoke();
        Input.Post(InputEvent.Release(Pointer(way[^1])));
        Step();
    }

    /// <summary>The two points that a stroke has to join, if they are free.</summary>
    public static Vector3[]? Points => PointMgr.Instance.ItemList is { Count: 2 } points && points.All(p => !p.IsOnPoint)
        ? [.. points.Select(p => p.ItemGO.Transform.Position)] : null;

    /// <summary>
    /// From one point to the other in many turns that leave out the gates which take soldiers away. They fill the near half of the
    /// field: enemies are there before a longer line has turned into soldiers.
    /// </summary>
    public static List<Vector3> LongWay(Vector3[] points)
    {
        SceneObject range = SceneObject.Find("DrawRange" + SoldierMgr.Instance.curPhase)!;
        Bounds field = range.Get<Collider>()!.Bounds;
        Vector3[] bad = [.. new[] { "Subtract10", "Halve" }.SelectMany(SceneObject.FindAllWithTag).Select(gate => gate.Transform.Position)];
        (float left, float right) = (field.Min.X + 0.4f, field.Max.X - 0.4f);
        List<Vector3> corners = [points[0]];
        for (float z = field.Min.Z + 0.4f; z < field.Center.Z; z += 1)
        {
            corners.Add(new(left, 2.2f, z));
            corners.Add(new(right, 2.2f, z));
            (left, right) = (right, left);
        }
        corners.Add(points[1]);
        List<Vector3> way = [];
        for (int i = 1; i < corners.Count; i++)
        {
            int steps = Math.Max(1, (int)(Vector3.Distance(corners[i - 1], corners[i]) / 0.2f));
            for (int k = 0; k < steps; k++) way.Add(Beside(Vector3.Lerp(corners[i - 1], corners[i], (float)k / steps)));
        }
        way.Add(points[1]);
        return way;

        Vector3 Beside(Vector3 place)
        {
            foreach (Vector3 gate in bad)
            {
                Vector3 off = (place - gate) with { Y = 0 };
                if (off.Length() < 1.4f) place = gate with { Y = 2.2f } + (off == default ? Vector3.UnitX : Vector3.Normalize(off)) * 1.4f;
            }
            return Vector3.Clamp(place, field.Min with { Y = 2.2f }, field.Max with { Y = 2.2f });
        }
    }

    /// <summary>Plays until the level has ended, with a long line whenever there are points to join.</summary>
    public string Play()
    {
        Start();
        while (End is null)
        {
            (SoldierMgr army, EnemyMgr enemies) = (SoldierMgr.Instance, EnemyMgr.Instance);
            Assert.True(Now < 240, $"the level hangs in field {army.curPhase}: {army.ItemList.Count} soldiers, {enemies.ItemList.Count} "
                + $"enemies, boss {enemies.BossItem?.HP}, door {enemies.DoorItem?.HP}");
            if (Points is { } points) Draw(LongWay(points));
            Step();
        }
        return End;
    }

    /// <summary>Lets soldiers win at once until the boss waits for the last drawing.</summary>
    public void SkipToBoss()
    {
        double start = Now;
        Start();
        while (!DrawRangeContrl.Instance.IsFinal || Points is null)
        {
            Assert.True(Now < start + 60, $"the boss doesn't come: field {SoldierMgr.Instance.curPhase}");
            if (Points is { } points && SoldierMgr.Instance.ItemList.Count == 0 && EnemyMgr.Instance.ItemList.Count > 0) Draw(points);
            FellEnemies();
            Step();
        }
    }

    /// <summary>If there is a soldier who can do it.</summary>
    public static void FellEnemies()
    {
        if (SoldierMgr.Instance.ItemList is not [{ } first, ..]) return;
        foreach (EnemyItemView enemy in EnemyMgr.Instance.ItemList.ToArray()) Send.SendMsg(SendType.EnemyDown, enemy.ItemGO, first.ItemGO);
    }
}
