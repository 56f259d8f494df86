using SnarvelMiniGame;

namespace RopeLevels;

/// <summary>The game itself on a world without a screen, driven by taps.</summary>
sealed class Table : IDisposable
{
    readonly World world = new();
    readonly string bundles;
    readonly Func<string, string?> levelFile;

    public List<string> Said { get; } = [];

    /// <param name="bundles">The folder of the program's bundles.</param>
    /// <param name="levelFile">The text of a level's file by its path, or none.</param>
    public Table(string bundles, Func<string, string?> levelFile)
    {
        (this.bundles, this.levelFile) = (bundles, levelFile);
        Bundle.Open(Path.Combine(bundles, "casualgame/snarvel/shared"));
    }

    public void Dispose()
    {
        SnarvelEnter.Instance.Close();
        world.Step(1 / 60.0);
        world.Dispose();
    }

    public static RopeSolver Solver => HangerManager.instance!._curHanger!.solver!.Get<RopeSolver>()!;
    public static Rope Rope(int id) => RopeManager.instance!.GetRope(id);

    public void Open(int level)
    {
        SnarvelEnter.Instance.Open(level, Load, (message, values) => Said.Add($"{message} {string.Join(' ', values ?? [])}"));
        Run(0.1f);
    }

    void Load(string path, Action<EngineObject?> done)
    {
        if (path.EndsWith(".json", StringComparison.Ordinal)) done(levelFile(path) is { } text
            ? new TextAsset(System.Text.Encoding.UTF8.GetBytes(text)) : null);
        else if (path.EndsWith(".prefab",
            StringComparison.Ordinal)) done(Bundle.Open(Path.Combine(bundles, path))!.LoadAll<SceneObject>()[0]);
        else done(null); // nobody listens
    }

    public void Run(float seconds)
    {
        for (int i = 0; i < seconds * 60; i++) world.Step(1 / 60.0);
    }

    /// <summary>Until all ropes stand still.</summary>
    public void Rest()
    {
        for (int i = 0; i < 60 && !Solver.Resting; i++) Run(1);
    }

    /// <summary>Two taps: on the plug, then on a place.</summary>
    public void Move(int rope, int place)
    {
        Rope(rope).ropePlugger.OnClicked();
        Run(0.4f);
        PlugPlacesManager.instance!.GetPlugPlaceByID(place)!.OnClicked();
        Run(0.4f);
    }
}
