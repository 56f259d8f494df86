using System.Diagnostics;
using System.Reflection;
using Ostra.Base;
using Ostra.Script;

namespace Battle.Tests;

/// <summary>
/// The game as players have it, with its content and scripts, but without a window. It starts once in a process, so all tests that need it
/// share it, each from whatever screen the last one left.
/// </summary>
public sealed class RealGame : IDisposable
{
    readonly string saved = Directory.CreateTempSubdirectory().FullName;
    public readonly World World;
    bool started;
    public readonly List<string> Lines = [], Errors = [];

    public RealGame()
    {
        Log.Message += Listen;
        string program = typeof(RealGame).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().Single(a => a.Key == "Player").Value!;
        string folder = Path.GetDirectoryName(program)!.Replace('\\', '/');
        Resources.Folder = folder + "/resources";
        GameFiles.Confine(saved, folder);
        ContentFolders.Current = new(folder, folder + "/package", saved.Replace('\\', '/') + "/persistent");
        Directory.CreateDirectory(ContentFolders.Current.Persistent);
        Preferences.Open(null);
        Preferences.SetInt(Zorvo.ZorvoSDK_Android.ConsentKey, 1);
        LuaEnvironment.Assemblies.AddRange(
            from file in Directory.GetFiles(folder, "*.dll")
            where File.Exists(Path.ChangeExtension(file, ".pdb")) // the project's own
            let assembly = Assembly.LoadFrom(file)
            where assembly.GetReferencedAssemblies().Any(a => a.Name == "Engine") && !LuaEnvironment.Assemblies.Contains(assembly)
            select assembly);
        World = new();
        World.Drawing.ScreenSize = new(720, 1280);
        World.Scenes.Load("Launcher");
    }

    /// <summary>Steps until the home screen has been seen.</summary>
    public void Start()
    {
        if (!started) StepUntil(IsHome);
        started = true;
    }

    /// <summary>Opens a game of the home screen; scripts find it as "game" then.</summary>
    public void Open(string id)
    {
        Start();
        Run($$"""
            for _, each in ipairs(require "games") do if each.id == "{{id}}" then game = each end end
            Open("arena", {game = game, level = 1})
            """);
    }

    public static bool IsHome() => SceneObject.Find("Home(Clone)") != null;

    void Listen(LogMessage message)
    {
        Lines.Add(message.Text);
        if (message.Level >= LogLevel.Error) Errors.Add(message.Text);
    }

    public void Run(string script) => LuaEnvironment.LuaEnv!.Run(script, "test");

    public void Step(int frames)
    {
        for (int i = 0; i < frames; i++) World.Step(1 / 30.0);
    }

    /// <summary>Files are read while frames pass, however busy the machine is: so it waits for some time, too.</summary>
    public void StepUntil(Func<bool> done, int frames = 5000)
    {
        long start = Stopwatch.GetTimestamp();
        for (int i = 0; !done() && (i < frames || Stopwatch.GetElapsedTime(start).TotalSeconds < 60); i++)
        {
            World.Step(1 / 30.0);
            if (i > frames) Thread.Sleep(1);
        }
        Assert.True(done(), string.Join('\n', Lines.TakeLast(30)));
    }

    public void Dispose()
    {
        World.Dispose();
        foreach (FieldInfo listeners in typeof(BattleEvent).GetFields()) listeners.SetValue(null, null); // the scripts' outlive a world
        Log.Message -= Listen;
        SavedFile.Finish();
        GameFiles.Confine(null);
        Directory.Delete(saved, recursive: true);
    }
}

[CollectionDefinition(nameof(RealGame))]
public sealed class RealGameTests : ICollectionFixture<RealGame>;
