using System.Reflection;
using ContentBuilder;
using ryx;

// The engine has one world at a time.
[assembly: CollectionBehavior(DisableTestParallelization = true)]

namespace MiniGames.Tests;

/// <summary>Plays the part of the main game: keeps what the game asks for until it is answered, and what it reports.</summary>
sealed class Host : IDisposable
{
    /// <summary>The folder of the program with its content.</summary>
    public static readonly string Program = Path.GetDirectoryName(typeof(Host).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>()
        .Single(a => a.Key == "Player").Value)!;
    public static readonly string Bundles = Path.Combine(Program, "package", "AssetBundles", "Android") + "/";

    public World World { get; } = new();
    public List<string> Messages { get; } = [];
    public List<(string Path, Action<EngineObject?> Answer)> Requests { get; } = [];

    /// <summary>Runs inside the message.</summary>
    public Action<string>? OnMessage { get; set; }

    public void Load(string path, Action<EngineObject?> answer) => Requests.Add((path, answer));

    public void Hear(string message, object[]? values)
    {
        Messages.Add(values is null ? message : $"{message} {string.Join(' ', values)}");
        OnMessage?.Invoke(message);
    }

    public void Open(IFGame game, int level = 1) => game.Open(level, Load, Hear);

    /// <summary>Opens a game whose root is described by markup.</summary>
    public void Open(IFGame game, string markup) => game.Open(1, (_, answer) => answer(Make(markup, game)), Hear);

    public static SceneObject Make(string markup) =>
        Markup.Make<SceneObject>(markup, new TypeCatalog([typeof(Kestrin.KestrinEnter).Assembly]));

    /// <summary>What is described with the types of one game alone.</summary>
    public static SceneObject Make(string markup, IFGame game) =>
        Markup.Make<SceneObject>(markup, new TypeCatalog([game.GetType().Assembly]));

    public void Step(int frames = 1)
    {
        for (int i = 0; i < frames; i++) World.Step(0.02);
    }

    public void Dispose() => World.Dispose();
}
