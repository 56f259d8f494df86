using System.Text;
using BrylloEnter;
using Stage = BrylloEnter.GameState;

namespace MiniGames.Tests.BubbleShooter;

/// <summary>The bubble shooter with the content that the program comes with, played by clicks.</summary>
sealed class Table : IDisposable
{
    const double Frame = 1 / 60.0;

    readonly string resources = Resources.Folder;
    readonly Dictionary<string, EngineObject?> loaded = [];

    /// <summary>Takes the place of a level's text.</summary>
    public string? Text { get; set; }

    public Host Host { get; }
    public BrylloEnter.BrylloEnter Game { get; } = BrylloEnter.BrylloEnter.Instance;

    public Table()
    {
        Resources.Folder = Path.Combine(Host.Program, "resources"); // layers and physics
        Host = new();
        Host.World.Drawing.ScreenSize = new(1080, 1920);
        Bundle.Open(Host.Bundles + "casualgame/bryllo/shared");
        Bundle.Open(Host.Bundles + "common");
        Bundle.Open(Host.Bundles + "resources");
    }

    public void Dispose()
    {
        Game.Close();
        Host.Dispose();
        Resources.Folder = resources;
    }

    public EngineObject? Asset(string path)
    {
        if (Text is { } own && path.EndsWith(".txt", StringComparison.Ordinal)) return new TextAsset(Encoding.UTF8.GetBytes(own));
        if (!loaded.TryGetValue(path, out EngineObject? asset))
            loaded[path] = asset = File.Exists(Host.Bundles + path) ? Bundle.Open(Host.Bundles + path)!.LoadAll()[0] : null;
        return asset;
    }

    public void Open(int level) => Game.Open(level, (path, done) => done(Asset(path)), Host.Hear);

    public void Run(double seconds)
    {
        for (double time = 0; time < seconds; time += Frame) Host.World.Step(Frame);
    }

    /// <summary>Runs until something is so, or too much time has gone.</summary>
    public bool Until(Func<bool> reached, double seconds = 10)
    {
        for (double time = 0; time < seconds && !reached(); time += Frame) Host.World.Step(Frame);
        return reached();
    }

    public static Stage Status => GameEvent.Instance!.GameStatus;

    /// <summary>Opens a level and goes on until the first shot.</summary>
    public void Begin(int level)
    {
        Open(level);
        Start();
    }

    /// <summary>Closes what stands before a level.</summary>
    public void Start()
    {
        Assert.True(Until(() => Status == Stage.Playing || Find("PreTutorial") != null));
        if (Status != Stage.Playing) Press("PreTutorial/panel/play");
        Assert.True(Until(() => mainscript.Instance!.CanShoot));
    }

    static SceneObject? Find(string name) => SceneObject.Find(name);

    /// <summary>Clicks on an element of a window.</summary>
    public void Press(string path)
    {
        int slash = path.IndexOf('/');
        SceneObject window = Find(slash < 0 ? path : path[..slash])!;
        Transform button = slash < 0 ? window.Transform : window.Transform.Find(path[(slash + 1)..])!;
        Run(0.3); // windows grow
        Canvas canvas = button.SceneObject.GetInParents<Canvas>()!.Root;
        Vector3 middle = button.TransformPoint(new(((LayoutRect)button).LocalRect.Center, 0));
        Click(canvas.OverScreen ? middle.AsVector2() : canvas.EventCamera!.WorldToScreen(middle).AsVector2());
    }

    public void Click(Vector2 screen)
    {
        Input.Post(InputEvent.Move(screen));
        Host.World.Step(Frame);
        Input.Post(InputEvent.Press(screen));
        Host.World.Step(Frame);
        Input.Post(InputEvent.Release(screen));
        Host.World.Step(Frame);
    }

    /// <summary>Aims at a place of the level, and shoots.</summary>
    public void Shoot(Vector2 place) => Click(Camera.Main!.WorldToScreen(new(place, 0)).AsVector2());
}
