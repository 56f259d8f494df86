/*
 * Sets up a battle field in an offscreen window, puts twelve actors on its nodes and times
 * World.Step in two phases of 600 frames. The graphics, the shared bundles and the field's hub
 * come first, because the actors are attached to the hub's nodes. A long untimed stretch follows,
 * and then Measure runs once without a trigger and once with one, printing times and allocated
 * bytes for each.
 */
using System.Diagnostics;
using System.Reflection;
using Engine;
using Ostra.Battle;

// dotnet run -c Release --project bench/Battle
// Twelve heroes with their bars on the field: what a frame costs while they wait, and while all of them strike at once.

const int Frames = 600;
string[] names = ["knight", "archer", "witch", "monk", "golem", "fox"];

string program = typeof(Program).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().Single(a => a.Key == "Player").Value!;
string folder = Path.GetDirectoryName(program)!;
Resources.Folder = Path.Combine(folder, "resources");
Log.Message += m => { if (m.Level >= LogLevel.Error) Console.WriteLine(m.Text); };
using Window window = new("", 180, 320, offscreen: true); // small: the device's work isn't ours
using World world = new();
world.Graphics = new Graphics(window.Gl, 180, 320);

// The results are dropped: these two calls only have the bundles opened and their first asset
// loaded before the field is copied.
Load("art/materials");
Load("art/maps/battle/shared");
BattleComponentHub hub = EngineObject.Copy(Load("art/maps/battle/layout/field_F3B3_F3B3_1.prefab"))!.Get<BattleComponentHub>()!;
EngineObject.Copy(Load("art/maps/battle/background/meadow.prefab"), hub.Transform.Find("Background"));
for (int i = 0; i < 12; i++)
{
    string name = "art/characters/" + names[i % names.Length];
    // The six names come round twice, so actor 6 is a knight like actor 0, and the picture bundle
    // is opened the first time only.
    if (i < names.Length) Bundle.Open(Path.Combine(folder, "package/AssetBundles/Android", name + ".png"));
    BattleActorNode node = hub.actorManager!.nodeList[i]!;
    node.AttachActor(EngineObject.Copy(Load(name + ".prefab"))!);
    node.AutoAssignRenderOrder();
    if (node.Hud != null) node.Hud.SetData(new() { hp = 700, hp_max = 1000, mp = 40, mp_max = 100, sp_max = 1000, level = 12 + i });
}
for (int i = 0; i < 1800; i++) world.Step(1 / 60.0); // until as many seeds fly as ever will

Console.WriteLine("ms a frame                    half   at 99 %       most   bytes");
Measure("they wait", null);
Measure("all of them strike", "attack");
Console.WriteLine("wanted: below 3 ms, and no memory while they wait");

SceneObject Load(string name)
{
    Bundle bundle = Bundle.Open(Path.Combine(folder, "package/AssetBundles/Android", name))!;
    // Takes the bundle's first asset whatever its name; a bundle without assets would throw here.
    return bundle.Load<SceneObject>(bundle.AssetNames[0])!;
}

void Measure(string what, string? trigger)
{
    double[] times = new double[Frames];
    // Read after the array is made, so that the array doesn't count. The bytes cover the whole
    // loop, triggers included, but only this thread; the times cover World.Step alone.
    long before = GC.GetAllocatedBytesForCurrentThread();
    for (int i = 0; i < Frames; i++)
    {
        // Strikes start in frames 0, 60, 120 and so on, ten times in a phase. Every node in the
        // list must hold an actor with an animator, or the loop throws.
        if (trigger is not null && i % 60 == 0)
            foreach (BattleActorNode? node in hub.actorManager!.nodeList) node!.card!.animator!.SetTrigger(trigger);
        long start = Stopwatch.GetTimestamp();
        world.Step(1 / 60.0);
        times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }
    // A whole-number division: fewer than 600 bytes in the whole phase print as 0.
    long bytes = (GC.GetAllocatedBytesForCurrentThread() - before) / Frames;
    double[] sorted = [.. times.Order()];
    Console.WriteLine($"{what,-24}{sorted[Frames / 2],10:F2}{sorted[Frames * 99 / 100],10:F2}{sorted[^1],11:F2}{bytes,8}");
}
