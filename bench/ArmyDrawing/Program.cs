/*
 * Times two workloads frame by frame and prints them side by side: the game's own scene stepped
 * without a window, and a bare physics solver with circles at the same starting places. Each run
 * calls PlayGame and then StepBare, and both hand their frames to Time, which keeps the least
 * milliseconds seen for that frame number in game or bare. After the last run Print reduces each
 * array to one row. Frame i of one run is set against frame i of the next, so a run must build
 * everything anew and follow the same course.
 */
using System.Diagnostics;
using System.Numerics;
using System.Reflection;
using Engine;
using Kestrin;
using BodyType = nkast.Aether.Physics2D.Dynamics.BodyType;
using Point = nkast.Aether.Physics2D.Common.Vector2;
using Solver = nkast.Aether.Physics2D.Dynamics.World;

// dotnet run -c Release --project bench/ArmyDrawing
// A chamber full of soldiers is dug open; they fall upon the enemies below it and fight. Nothing is drawn. Beside it the bare library
// steps as many circles of the same sizes, which fall the same way and then lie on each other.

const int Soldiers = 300, Enemies = 60, Frames = 300, Runs = 8;
const float Floor = 460, Side = 960, SoldierRadius = 17, EnemyRadius = 20, UnitsPerMetre = 50;

// Zero means "not timed yet" to Time, so the arrays are made once, before the first run, and
// filled across all of them.
double[] game = new double[Frames], bare = new double[Frames];
int soldiersLeft = 0, enemiesLeft = 0;
for (int run = 0; run < Runs; run++) // in turns, so that other work on the machine disturbs both alike
{
    PlayGame();
    StepBare();
}
Console.WriteLine($"{Soldiers} soldiers, {Enemies} enemies; after {Frames} frames {soldiersLeft} and {enemiesLeft} are left");
Console.WriteLine("ms a frame                    mean   at 99 %       most");
Print("bare library", bare);
Print("game and physics", game);
Console.WriteLine("wanted: below 6 ms");

static void Print(string name, double[] times)
{
    // With 300 frames the 99 % column is sorted[297], the third longest time. The index comes from
    // Frames, so the array must have that length.
    double[] sorted = [.. times.Order()];
    Console.WriteLine($"{name,-24}{times.Average(),10:F2}{sorted[Frames * 99 / 100],10:F2}{sorted[^1],11:F2}");
}

// Rows of 40, centred on x = 0: soldier 0 stands at (-721.5, -330), soldier 299 in column 19 of
// row 7 at (-18.5, -78). The gaps of 37 and 36 exceed the diameter of 34, so no circles overlap at
// the start.
static Vector2 SoldierPlace(int i) => new((i % 40 - 19.5f) * 37, -330 + i / 40 * 36);
// Two rows of 30, the second 42 above the first, since y grows downwards: 439, then 397.
static Vector2 EnemyPlace(int i) => new((i % 30 - 14.5f) * 60, Floor - EnemyRadius - 1 - i / 30 * 42);

void PlayGame()
{
    string program = typeof(Program).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().Single(a => a.Key == "Player").Value!;
    Resources.Folder = Path.Combine(Path.GetDirectoryName(program)!, "resources");
    using World world = new();
    Bundle pieces = Bundle.Open(Path.Combine(Path.GetDirectoryName(program)!, "package/AssetBundles/Android/casualgame/kestrin/shared"))!;
    SceneObject Piece(string name, SceneObject under, Vector2 place) =>
        EngineObject.Copy(pieces.Load<SceneObject>(name)!, new Vector3(place, 0), Quaternion.Identity, under.Transform);

    world.Drawing.ScreenSize = new(1920, 1080);
    KestrinEnter entry = KestrinEnter.Instance;
    // The loader passed in answers within the call, and the next line counts on gameObj being set
    // without a step of the world.
    entry.Open(1, (_, answer) => answer(pieces.Load<SceneObject>("Level")), (_, _) => { });
    SceneObject level = entry.gameObj!;
    SceneObject Part(string path) => level.Transform.Find(path)!.SceneObject;

    SceneObject earth = Part("basicRoot/earth");
    Piece("Ground", earth, new(0, -25));
    Piece("Floor", earth, new(0, 500));
    // The centres run from -720 to 720 in steps of 90, far less than the radius of 330, so the
    // holes overlap into one long chamber.
    for (int i = 0; i < 17; i++)
    {
        SceneObject hole = new("hole", earth.Transform);
        hole.Transform.Position = new((i - 8) * 90, -205, 0);
        hole.Add<GrassHoleConfig>().Radius = 330;
    }
    for (int i = 0; i < Soldiers; i++) Piece("Soldier", Part("sodiersRoot"), SoldierPlace(i));
    SceneObject group = new("group", Part("enemyRoot").Transform);
    for (int i = 0; i < Enemies; i++) Piece("Enemy", group, EnemyPlace(i));
    group.Add<GrassEnemyGroup>().EnemyGroupMain = true;
    BoxCollider2D area = group.Add<BoxCollider2D>();
    (area.Trigger, area.Size, area.Offset) = (true, new(1900, 100), new(0, 410));

    SceneObject rock = new("rock", Part("blockRoot").Transform) { Layer = world.Drawing.Layers.Number("Water") };
    rock.Add<BoxCollider2D>().Size = new(120, 60); // hides enemies from some

    // One second of game time goes by untimed, which keeps the first steps after loading out of
    // the figures.
    for (int i = 0; i < 60; i++) world.Step(1 / 60.0);
    GC.Collect(); // what loading left
    GrassGameController controller = level.Get<GrassGameController>()!;
    for (int i = 0; i < Frames; i++)
    {
        // To and fro below the chamber, ever deeper.
        Vector2 pointer = new(960 + 700 * MathF.Sin(i * 0.12f), 620 - i * 3.5f);
        // The pointer is pressed in frame 0, dragged until frame 119 and let go in frame 120; the
        // other 179 frames only step. Posting happens outside Time, so the figure covers
        // World.Step alone.
        if (i == 0) Input.Post(InputEvent.Press(pointer));
        else if (i < 120) Input.Post(InputEvent.Move(pointer));
        else if (i == 120) Input.Post(InputEvent.Release(pointer));
        Time(i, game, () => world.Step(1 / 60.0));
    }
    // Read before Close, while the level is still there. Each run overwrites the counts, so those
    // of the last run are printed.
    soldiersLeft = controller.GetAllSodier().Count;
    enemiesLeft = level.GetAllInChildren<GrassEnemy>().Count(e => !e.IsDie);
    entry.Close();
}

void StepBare()
{
    // The solver works in metres, so every length is divided by 50: a soldier's radius of 17
    // becomes 0.34. Gravity is positive because y points down here too.
    Solver solver = new(new Point(0, 16));
    solver.CreateEdge(new(-Side / UnitsPerMetre, Floor / UnitsPerMetre), new(Side / UnitsPerMetre, Floor / UnitsPerMetre));
    foreach (float x in (float[])[-Side, Side]) solver.CreateEdge(new(x / UnitsPerMetre, -20), new(x / UnitsPerMetre, 20));
    for (int i = 0; i < Soldiers + Enemies; i++)
    {
        // Indexes 0 to 299 are soldiers; from 300 on the subtraction restarts the count, so 300 is
        // enemy 0.
        Vector2 place = (i < Soldiers ? SoldierPlace(i) : EnemyPlace(i - Soldiers)) / UnitsPerMetre;
        solver.CreateCircle((i < Soldiers ? SoldierRadius : EnemyRadius) / UnitsPerMetre, 1, new(place.X, place.Y),
            BodyType.Dynamic).FixedRotation = true;
    }
    // Time not yet simulated, carried from frame to frame. A frame brings 16.7 ms and a step uses
    // 20 ms, so frame 0 takes no step, and frame 1 has 33.3 ms, takes one and leaves 13.3.
    double owed = 0;
    for (int i = 0; i < Frames; i++)
        Time(i, bare, () =>
        {
            for (owed += 1 / 60.0; owed >= 0.02; owed -= 0.02) solver.Step(0.02f);
        });
}

/// <summary>The same frame takes the same work in every run: the least time is what it costs without disturbance.</summary>
static void Time(int frame, double[] least, Action work)
{
    long start = Stopwatch.GetTimestamp();
    work();
    double ms = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    // The first time is stored as it is, because Math.Min against the initial 0 would keep 0 for
    // good.
    least[frame] = least[frame] == 0 ? ms : Math.Min(least[frame], ms);
}
