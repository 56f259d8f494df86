using System.Globalization;
using System.Text.Json;
using System.Text.RegularExpressions;
using Ostra.Base;
using SnarvelMiniGame;

namespace RopeLevels;

/// <summary>Tangles ropes by playing, saves what comes of it, and proves that each level can be won and doesn't win itself.</summary>
static class Maker
{
    const string Levels = "content/casualgame/snarvel/game/art/levels/";

    static readonly string bundles = Path.Combine("src", "Player", "bin", "Debug", "net10.0", "package", "AssetBundles", "Android");

    public static int Run(string[] numbers)
    {
        if (numbers is ["search", ..]) return Look(numbers);
        if (!Directory.Exists(bundles) || !Directory.Exists("content"))
        {
            Console.Error.WriteLine("Run this in the project's folder, after building the player.");
            return 1;
        }
        string folder = Directory.CreateTempSubdirectory("ropes").FullName;
        ContentFolders.Current = ContentFolders.Current with { Persistent = folder };
        Log.Message += m =>
        {
            if (m.Level > LogLevel.Info) Console.WriteLine($"  {m.Text}");
        };
        bool good = true;
        try
        {
            for (int n = 1; n <= Puzzles.All.Length; n++)
                if (numbers.Length == 0 || numbers.Contains(n.ToString(CultureInfo.InvariantCulture))) good &= Make(n, Puzzles.All[n - 1],
                    folder);
        }
        finally { Directory.Delete(folder, recursive: true); }
        return good ? 0 : 1;
    }

    static int Look(string[] a)
    {
        string folder = Directory.CreateTempSubdirectory("ropes").FullName;
        ContentFolders.Current = ContentFolders.Current with { Persistent = folder };
        (int ropes, int places, int moves, int tries) = (int.Parse(a[1]), int.Parse(a[2]), int.Parse(a[3]), int.Parse(a[4]));
        for (int seed = 0; seed < tries; seed++)
        {
            int[] at = [.. Enumerable.Range(0, ropes)];
            (int Rope, int To)[] t = Search.Tangle(new Random(seed), at, places, moves);
            Puzzle p = new(new int[places], [.. at.Select(i => new RopePlan(i + 1, i))], t, 1);
            Console.WriteLine($"[{string.Join(", ", t.Select(m => $"({m.Rope}, {m.To})"))}]");
            Make(100 + seed, p, folder);
        }
        return 0;
    }

    static bool Make(int number, Puzzle puzzle, string folder)
    {
        string begun = JsonSerializer.Serialize(Begin(puzzle),
            new JsonSerializerOptions { IncludeFields = true, Converters = { new Points() } });
        float longest;
        using (Table table = new(bundles, _ => begun))
        {
            table.Open(number);
            SnarvelGame.instance!.EditorMode();
            table.Rest();
            foreach ((int rope, int to) in puzzle.Tangle)
            {
                table.Move(rope, to);
                table.Run(0.5f);
            }
            table.Rest();
            longest = RopeManager.instance!.ropes.Values.Max(r => Length(r.PhysicsRope) / r.PhysicsRope.RestLength);
            LevelsManager.instance!.SaveCurMeshState(number, puzzle.Tangle.Length + puzzle.Spare);
        }
        string saved = Directory.EnumerateFiles(folder, "*.json", SearchOption.AllDirectories).Single(),
            text = Shorten(File.ReadAllText(saved));
        File.Delete(saved);

        (string told, int free) = Play(number, text, puzzle.Solution);
        bool good = told == "Finish 0 True 100" && free == 0;
        Console.WriteLine($"level {number}: {puzzle.Ropes.Length} ropes, {puzzle.Tangle.Length} moves, pulled to {longest:F2} of their length; " +
            $"{free} free by themselves; {told}{(good ? "" : "   <- NOT GOOD")}");
        if (!good) return false;
        Directory.CreateDirectory(Levels);
        WholeFile.Write($"{Levels}level{number}.json", text);
        return true;
    }

    static float Length(RopeBody rope)
    {
        float sum = 0;
        for (int i = 1; i < rope.ParticleCount; i++) sum += Vector3.Distance(rope.Places[i], rope.Places[i - 1]);
        return sum;
    }

    static Level Begin(Puzzle puzzle)
    {
        Level level = new()
        {
            _levelHanger = new() { pos = new(0, 3.8f, 0) },
            _levelPlugPlace = [.. puzzle.Places.Select((color, i) =>
                new LevelPlugPlace { ID = i, colorID = color, pos = GameConfig.PlugPlacePosInfo[puzzle.Places.Length - 1].vector3s[i] })],
            _levelRope = [.. puzzle.Ropes.Select((r, i) => new LevelRope
            {
                ID = i, colorID = r.Color, pluggerID = r.Place, explosionCountdown = r.Bomb,
                ropeLock = new(puzzle.Ropes.Any(key => key.Locks.Contains(i)), r.Locks.Length > 0 ? [.. r.Locks] : null),
                pos = GameConfig.RopePosInfo[puzzle.Ropes.Length - 1].vector3s[i],
            })],
        };
        (level._numberOfPlugPlace, level._numberOfRope) = (level._levelPlugPlace.Length, level._levelRope.Length);
        int key = Array.FindIndex(puzzle.Ropes, r => r.Locks.Length > 0);
        if (key < 0) return level;
        Vector3 locked = level._levelRope[puzzle.Ropes[key].Locks[0]].pos;
        level._levelLock = new() { ID = key, pos = new(locked.X, 3.42f, -0.32f) }; // before the top of the rope that it holds
        return level;
    }

    /// <summary>What the game reports at the end, and how many ropes came free before the first move.</summary>
    static (string Told, int Free) Play(int number, string level, IEnumerable<(int Rope, int To)> moves)
    {
        using Table table = new(bundles, _ => level);
        table.Open(number);
        SnarvelGame.instance!.StartGame();
        table.Run(1.5f);
        int free = SnarvelGame.instance._totalFree;
        foreach ((int rope, int to) in moves)
        {
            if (table.Said.Count > 0) break;
            if (!RopeManager.instance!.ropes.TryGetValue(rope, out Rope? moved) || moved.isFree) continue;
            table.Move(rope, to);
            table.Run(1.2f);
        }
        for (int i = 0; i < 20 && table.Said.Count == 0; i++) table.Run(0.5f);
        return (table.Said.FirstOrDefault() ?? "nothing", free);
    }

    /// <summary>A tenth of a millimetre is exact enough.</summary>
    static string Shorten(string text) => Regex.Replace(text, @"-?\d+\.\d+(E-?\d+)?",
        m => (Math.Round(double.Parse(m.Value, CultureInfo.InvariantCulture), 4) + 0.0).ToString(CultureInfo.InvariantCulture));

    sealed class Points : System.Text.Json.Serialization.JsonConverter<Vector3>
    {
        public override Vector3 Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            throw new NotSupportedException();

        public override void Write(Utf8JsonWriter writer, Vector3 v, JsonSerializerOptions options)
        {
            writer.WriteStartObject();
            (string, float)[] axes = [("x", v.X), ("y", v.Y), ("z", v.Z)];
            foreach ((string axis, float value) in axes) writer.WriteNumber(axis, value);
            writer.WriteEndObject();
        }
    }
}
