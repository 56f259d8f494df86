using System.Text;
using Morvane;
using Olmeth;
using ryx;
using SceneObject = Engine.SceneObject;

namespace MiniGames.Tests.GoldMiner;

/// <summary>The gold miner with the content that the program comes with, opened by a host and played by taps.</summary>
sealed class Mine : IDisposable
{
    const double Frame = 1 / 60.0;

    readonly string resources = Resources.Folder, folder = Directory.CreateTempSubdirectory("mine").FullName;
    readonly ContentFolders folders = ContentFolders.Current;
    readonly Dictionary<string, EngineObject> loaded = [];

    /// <summary>Files that take the place of the program's.</summary>
    public readonly Dictionary<string, string> Files = [];
    /// <summary>What was asked for and isn't answered, while that is wanted.</summary>
    public readonly List<Action> Late = [];
    public bool AnswersLate;
    public readonly Host Host;

    public Mine(float width = 1080, float height = 1920)
    {
        ContentFolders.Current = ContentFolders.Below(Host.Program) with { Persistent = folder };
        Resources.Folder = Path.Combine(Host.Program, "resources"); // layers and physics
        Host = new();
        Host.World.Drawing.ScreenSize = new(width, height);
        RandomSource.Shared.Seed(1); // squirrels run alike each time
        Bundle.Open(Host.Bundles + "casualgame/olmeth/shared");
    }

    public void Dispose()
    {
        Game.Close();
        Host.Dispose();
        SavedFile.Finish();
        ContentFolders.Current = folders;
        Resources.Folder = resources;
        Directory.Delete(folder, recursive: true);
    }

    public static OlmethyEnter Game => OlmethyEnter.Instance;
    public static LevelGManager Level => GameManager.Instance!.levelManager;
    public static MachineCtrl Machine => MachineCtrl.instance!;
    public static List<OreCtrl> Ores => Level.oreList ?? [];
    public static float Angle => Angles.Difference(0, Machine.lineRoot.LocalAngles.Z);
    public string Said => string.Join("; ", Host.Messages);

    public static string LevelPath(int level) => $"casualgame/olmeth/config/levelconfig/{level}.json";

    public static EngineObject? Load(string path) =>
        File.Exists(Host.Bundles + path) ? Bundle.Open(Host.Bundles + path)!.LoadAll<EngineObject>()[0] : null;

    public void Answer(string path, Action<EngineObject?> done)
    {
        if (Files.TryGetValue(path, out string? text)) loaded[path] = new TextAsset(Encoding.UTF8.GetBytes(text));
        else if (!loaded.ContainsKey(path) && Load(path) is { } asset) loaded[path] = asset;
        EngineObject? found = loaded.GetValueOrDefault(path);
        if (AnswersLate) Late.Add(() => done(found));
        else done(found);
    }

    public void Open(int level) => Game.Open(level, Answer, Host.Hear);

    /// <summary>Opens a level with these ores, and lets the swinging begin.</summary>
    public void Open(params (int Type, float X, float Y)[] ores)
    {
        Files[LevelPath(2)] = TableText.Write(new LevelConfig([.. ores.Select(static o => new OreDataBase("", o.Type, o.X, o.Y))]));
        Open(2);
        Run(0.3f);
    }

    public void Step() => Host.World.Step(Frame);

    public void Run(float seconds)
    {
        for (int i = 0; i < seconds / Frame; i++) Step();
    }

    /// <returns>The seconds that it took.</returns>
    public float Until(Func<bool> there, float atMost = 30)
    {
        int frames = 0;
        for (; !there(); frames++)
        {
            Assert.True(frames * Frame < atMost, $"nothing after {atMost} s");
            Step();
        }
        return (float)(frames * Frame);
    }

    public void Tap()
    {
        Vector2 middle = Host.World.Drawing.ScreenSize / 2;
        Input.Post(InputEvent.Press(middle));
        Step();
        Input.Post(InputEvent.Release(middle));
        Step();
    }

    public static bool Swings => Machine.CurState is MachineState_Normal && Machine.AnimIsPlaying();

    /// <summary>Waits until the hook points to a place of the field, and taps.</summary>
    public void Fire(float x, float y)
    {
        Transform pool = GameManager.Instance!.gameCanvas!.OrePool;
        Vector3 way = pool.TransformPoint(new(x, y, 0)) - Machine.lineRoot.Position;
        Fire(MathF.Atan2(way.X, -way.Y) * Angles.ToDegrees);
    }

    /// <summary>Waits until the hook points so far to the right, and taps.</summary>
    public void Fire(float angle)
    {
        Until(static () => Swings);
        Until(() => MathF.Abs(Angle - angle) < 0.7f);
        Tap();
    }

    /// <summary>Until the hook is back.</summary>
    /// <returns>The seconds in which the line came in.</returns>
    public float Shoot(float x, float y)
    {
        Fire(x, y);
        Until(static () => Machine.CurState is MachineState_Shrink);
        return Until(static () => Swings);
    }
}
