/*
 * Sets up what the gold miner's services need without opening a game: a world, an attached scene
 * with its coroutine host, and a temporary folder in place of the persistent one. The folder is
 * switched before the settings are loaded, so no test sees those of another. Dispose puts the
 * former folders back, so a Stage must be disposed before the next is built.
 */
using Morvane;
using Olmeth;

namespace MiniGames.Tests.GoldMiner;

/// <summary>A scene of the gold miner's library that goes on with each step, and a folder of its own for what is saved.</summary>
sealed class Stage : IDisposable
{
    readonly ContentFolders before = ContentFolders.Current;
    readonly List<string> log = [];

    public Stage()
    {
        Folder = Directory.CreateTempSubdirectory("miner").FullName;
        ContentFolders.Current = ContentFolders.Below(Folder);
        Directory.CreateDirectory(ContentFolders.Current.Persistent);
        Engine.Log.Message += Hear;
        SettingData.Load();
        Attach();
    }

    public World World { get; } = new();
    public string Folder { get; }

    /// <summary>What was logged since the last look.</summary>
    public string[] Said()
    {
        string[] said = [.. log];
        log.Clear();
        return said;
    }

    void Hear(LogMessage message)
    {
        lock (log) log.Add(message.Text);
    }

    public BaseScene Scene => (BaseScene)SceneController.Instance.CurScene!;

    public void Attach()
    {
        SceneController.Instance.AttachScene(typeof(UniformScene));
        Scene.SceneCoroutine = new Engine.SceneObject("SceneCoroutine").Add<SceneCoroutineHost>();
    }

    public void Step(int frames = 1, double seconds = 0.1)
    {
        for (int i = 0; i < frames; i++)
        {
            World.Step(seconds);
            Scene.Update();
        }
    }

    public void Dispose()
    {
        World.Dispose();
        // Waits for saves under way while their folder still exists; it is deleted below.
        SavedFile.Finish();
        Engine.Log.Message -= Hear;
        ContentFolders.Current = before;
        Directory.Delete(Folder, true);
    }
}
