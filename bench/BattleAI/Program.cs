using System.Diagnostics;
using System.Reflection;
using Armies;
using Engine;

// dotnet run -c Release --project bench/BattleAI
// Two armies of 250 that can't die fight with the game's own trees, in all kinds of units that think. A frame is a logic frame of the
// battle: thinking, and all that the field does for it.

const int Units = 500, WarmUp = 3000, Frames = 2000;

string program = typeof(Program).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().Single(a => a.Key == "Player").Value!;
string bundles = Path.Combine(Path.GetDirectoryName(program)!, "package/AssetBundles/Android");
Resources.Folder = Path.Combine(Path.GetDirectoryName(program)!, "resources");
using World world = new();
Bundle.Open(Path.Combine(bundles, "Data")); // the trees, which the rules refer to
Rules rules = Bundle.Open(Path.Combine(bundles, "armies"))!.Load<Rules>("Rules")!;
(rules.width, rules.height) = (3600, 1600);
foreach (Monster monster in rules.monsters) monster.health = 2_000_000_000;

Field field = new(rules, 1, withArmies: false);
int[] kinds = [1, 3, 1, 7]; // a caller would bring more
for (int i = 0; i < Units; i++)
{
    int place = i / 2;
    uint camp = (uint)(i % 2) + 1;
    int x = 1100 + place / 25 * 70;
    field.Add(kinds[place % kinds.Length], camp, camp == 1 ? x : rules.width - x, 50 + place % 25 * 60);
}
for (int i = 0; i < WarmUp; i++) field.Step();

double[] times = new double[Frames];
int casts = field.CastCount;
long memory = GC.GetAllocatedBytesForCurrentThread();
for (int i = 0; i < Frames; i++)
{
    long start = Stopwatch.GetTimestamp();
    field.Step();
    times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
}
memory = GC.GetAllocatedBytesForCurrentThread() - memory;
Array.Sort(times);
Console.WriteLine($"{field.Units.Count} units used {field.CastCount - casts} skills in {Frames} frames");
Console.WriteLine($"ms a frame: {times.Average():F2} on average, {times[Frames * 99 / 100]:F2} at 99 %; wanted: below 4");
Console.WriteLine($"bytes allocated: {memory}; wanted: 0");
