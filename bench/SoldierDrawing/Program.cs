using System.Diagnostics;
using System.Numerics;
using System.Reflection;
using Engine;
using TraxenEnter;
using Game = TraxenEnter.TraxenEnter;

// dotnet run -c Release --project bench/SoldierDrawing
// The most that a field has: soldiers and enemies in one heap, of whom many have just fallen and lie limp. Nothing is drawn. The rows
// tell what the machine needed for the same frames at its quietest, so other work on it hardly counts.

const int Soldiers = 150, Enemies = 70, Limp = 60, Frames = 100, Runs = 8;

string program = Path.GetDirectoryName(typeof(Program).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>()
    .Single(a => a.Key == "Player").Value)!;
Resources.Folder = Path.Combine(program, "resources"); // layers and physics
int runs = args is [string count] ? int.Parse(count) : Runs;
double[] march = new double[Frames], battle = new double[Frames];
for (int run = 0; run < runs; run++) Play();

Console.WriteLine($"{Soldiers} soldiers, {Enemies} enemies");
Console.WriteLine("ms a frame                    mean   at 99 %       most");
Print("they walk", march);
Print($"they fight, {Limp} limp", battle);
Console.WriteLine("wanted: below 8 ms");

static void Print(string name, double[] times)
{
    double[] sorted = [.. times.Order()];
    Console.WriteLine($"{name,-24}{times.Average(),10:F2}{sorted[Frames * 99 / 100],10:F2}{sorted[^1],11:F2}");
}

void Play()
{
    using World world = new();
    world.Drawing.ScreenSize = new(1080, 1920);
    RandomSource.Shared.Seed(1);
    string bundles = Path.Combine(program, "package", "AssetBundles", "Android");
    foreach (string shared in (string[])["ulvane", "traxen"]) Bundle.Open(Path.Combine(bundles, $"casualgame/{shared}/shared"));
    Game.Instance.Open(13, (path, answer) => answer(Bundle.Open(Path.Combine(bundles, path))!.LoadAll<SceneObject>()[0]), (_, _) => { });
    Run(30);
    GameStateMgr.Instance.SwitchState(GameState.Battle);
    Run(30);

    Vector3 field = SceneObject.Find("DrawRange1")!.Transform.Position;
    for (int i = 0; i < Soldiers; i++) // as close as a line in narrow turns makes them
        Send.SendMsg(SendType.Plus, 1, field with { Y = 2.2f } + new Vector3(i % 12 * 0.7f - 3.85f, 0, i / 12 * 0.7f - 3));
    Run(130); // until the enemies walk, too
    Measure(march);
    (List<SodierView> army, List<EnemyItemView> enemies) = (SoldierMgr.Instance.ItemList, EnemyMgr.Instance.ItemList);
    for (int i = 0; i < Limp / 2; i++)
    {
        Send.SendMsg(SendType.EnemyDown, enemies[0].ItemGO, army[^1].ItemGO);
        Send.SendMsg(SendType.SoldierDown, army[0].ItemGO, enemies[^1].ItemGO);
    }
    Measure(battle);
    Game.Instance.Close();

    void Run(int frames)
    {
        for (int i = 0; i < frames; i++) world.Step(1 / 60.0);
    }

    void Measure(double[] least)
    {
        GC.Collect();
        for (int i = 0; i < Frames; i++)
        {
            long start = Stopwatch.GetTimestamp();
            world.Step(1 / 60.0);
            double ms = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            least[i] = least[i] == 0 ? ms : Math.Min(least[i], ms);
        }
    }
}
