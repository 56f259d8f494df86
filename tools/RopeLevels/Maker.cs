/*
 * Makes each level's file with two runs of the real game. Make plays the tangling moves on a neat
 * beginning and takes a snapshot, then loads that snapshot into a new game and plays the moves
 * back; the text is kept only if this wins and no rope was free before the first move. Run
 * prepares the folders and hands over to MakeAll, which writes the files, or to Search, which only
 * prints. The game's instances are static, so the first Table is disposed before the second opens.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Ostra.Base;
using SnarvelMiniGame;

namespace RopeLevels;

/// <summary>Tangles ropes by playing, saves what comes of it, and proves that each level can be won and doesn't win by itself.</summary>
static class Maker
{
    const string Levels = "content/casualgame/snarvel/game/art/levels/";

    static readonly string player = Path.Combine("src", "Player", "bin", "Debug", "net10.0");
    static readonly string bundles = Path.Combine(player, "package", "AssetBundles", "Android");

    public static int Run(string[] asked)
    {
        if (!Directory.Exists(bundles) || !Directory.Exists("content"))
        {
            Console.Error.WriteLine("Run this in the project's folder, after building the player.");
            return 1;
        }
        string folder = Directory.CreateTempSubdirectory("ropes").FullName; // the game saves there
        ContentFolders.Current = ContentFolders.Current with { Persistent = folder };
        Resources.Folder = Path.Combine(player, "resources");
        Log.Message += m =>
        {
            if (m.Level > LogLevel.Info) Console.WriteLine($"  {m.Text}");
        };
        // Without "search" in front, each argument has to be a level's number, or int.Parse
        // throws; the temporary folder is deleted in either case.
        try { return asked is ["search", ..] ? Search([.. asked.Skip(1).Select(int.Parse)]) : MakeAll([.. asked.Select(int.Parse)]); }
        finally { Directory.Delete(folder, recursive: true); }
    }

    static int MakeAll(int[] numbers)
    {
        bool good = true;
        for (int n = 1; n <= Puzzles.All.Length; n++)
        {
            if (numbers.Length > 0 && !numbers.Contains(n)) continue;
            Console.Write($"level {n}: ");
            string? text = Make(Puzzles.All[n - 1]);
            // One bad level turns the exit code to 1, but the others are still made, and the bad
            // one's file stays as it was.
            good &= text != null;
            if (text == null) continue;
            Directory.CreateDirectory(Levels);
            WholeFile.Write($"{Levels}level{n}.json", text);
        }
        return good ? 0 : 1;
    }

    /// <summary>Tries tangles of so many ropes, places and moves, to choose from.</summary>
    static int Search(int[] asked)
    {
        if (asked is not [int ropes, int places, int moves, int tries]) throw new ArgumentException("search takes ropes, places, moves, tries");
        // The counter is the seed, so the same four numbers bring the same tangles again. Nothing
        // is saved: a tangle is printed in the form that Puzzles takes.
        for (int seed = 0; seed < tries; seed++)
        {
            Puzzle? puzzle = Puzzle.ByChance(new Random(seed), ropes, places, moves);
            if (puzzle == null) continue;
            Console.Write($"[{string.Join(", ", puzzle.Tangle.Select(m => $"({m.Rope}, {m.To})"))}]: ");
            Make(puzzle);
        }
        return 0;
    }

    /// <summary>The text of the level's file; none if playing shows that the level is no good.</summary>
    static string? Make(Puzzle puzzle)
    {
        // The table hands out this text for whichever level file the game asks for, so the number
        // given to Open doesn't choose the puzzle.
        string begun = JsonText.Of(Begin(puzzle)), text;
        float longest;
        using (Table table = new(bundles, _ => begun))
        {
            table.Open(1);
            SnarvelGame.instance!.EditorMode();
            table.Rest();
            foreach ((int rope, int to) in puzzle.Tangle)
            {
                table.Move(rope, to);
                table.Run(0.5f);
            }
            table.Rest();
            // 1.00 is a rope at its rest length, 1.20 one stretched by a fifth. This is only
            // printed and has no say in whether the level is good.
            longest = RopeManager.instance!.ropes.Values.Max(r => Length(r.PhysicsRope) / r.PhysicsRope.RestLength);
            // Has to happen before the table is disposed, since the snapshot is of the running
            // game. Four tangling moves and two spare ones give 6.
            text = Shorten(JsonText.Of(LevelsManager.Snapshot(puzzle.Tangle.Length + puzzle.Spare)));
        }
        (string told, int free) = Play(text, puzzle.Solution);
        // The report is a message and its values joined by spaces, and just this one counts as
        // won; any other value, or "nothing", rejects the level.
        bool good = told == "Finish 0 True 100" && free == 0;
        Console.WriteLine($"{puzzle.Tangle.Length} moves, ropes pulled to {longest:F2} of their length, {free} come free by themselves; " +
            $"{told}{(good ? "" : "   <- NO GOOD")}");
        return good ? text : null;
    }

    static float Length(RopeBody rope)
    {
        float sum = 0;
        for (int i = 1; i < rope.ParticleCount; i++) sum += Vector3.Distance(rope.Places[i], rope.Places[i - 1]);
        return sum;
    }

    static Level Begin(Puzzle puzzle)
    {
        // IDs are indexes, so Tangle and Locks name ropes and places directly. Positions come from
        // the entry for that many: five places use entry 4. With Locks: 0 on rope 2, rope 0 is
        // marked as locked and rope 2 gets the list [0].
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
        // Only the first rope with a key gets a lock object, placed at the x of the first rope
        // that this key opens.
        int key = Array.FindIndex(puzzle.Ropes, r => r.Locks.Length > 0);
        if (key < 0) return level;
        Vector3 locked = level._levelRope[puzzle.Ropes[key].Locks[0]].pos;
        level._levelLock = new() { ID = key, pos = new(locked.X, 3.42f, -0.32f) }; // before the top of the rope that it holds
        return level;
    }

    /// <summary>What the game reports at the end, and how many ropes came free before the first move.</summary>
    static (string Told, int Free) Play(string level, IEnumerable<(int Rope, int To)> moves)
    {
        using Table table = new(bundles, _ => level);
        table.Open(1);
        SnarvelGame.instance!.StartGame();
        table.Run(1.5f);
        int free = SnarvelGame.instance._totalFree;
        foreach ((int rope, int to) in moves)
        {
            if (table.Said.Count > 0) break;
            // Ropes come free while the tangle is undone, so a later move may name one that is
            // gone or free already.
            if (!RopeManager.instance!.ropes.TryGetValue(rope, out Rope? moved) || moved.isFree) continue;
            table.Move(rope, to);
            table.Run(1.2f);
        }
        // The report may come some time after the last move: this waits up to ten seconds, in
        // steps of half a second.
        for (int i = 0; i < 20 && table.Said.Count == 0; i++) table.Run(0.5f);
        return (table.Said.FirstOrDefault() ?? "nothing", free);
    }

    /// <summary>A tenth of a millimetre is exact enough.</summary>
    static string Shorten(string text) => Regex.Replace(text, @"-?\d+\.\d+(E-?\d+)?",
        m => (Math.Round(double.Parse(m.Value, CultureInfo.InvariantCulture), 4) + 0.0).ToString(CultureInfo.InvariantCulture));
}
