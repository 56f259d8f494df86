/*
 * Runs the game against a test host: it points static folders and preferences to the test's own,
 * answers requests for content, and moves time and pointer by hand. Load answers at once or puts
 * the answer into late; Step gives out what is due from there and then moves the world by one
 * picture. Until, Run, Touch and Drag let time pass through Step. As the constructor changes
 * static state, Dispose has to put the folders back.
 */
using ryx;
using ryxTessolin.Plugins.Corvane.VemCore.ExSQLite;
using ryxTessolin.Plugins.Corvane.VemCore.Utils;
using ryxTessolin.RovoveRidor02.Scripts.UI;
using ryxTessolin.Scripts.BC;
using ryxTessolin.Scripts.Common;
using ryxTessolin.Scripts.UI;

namespace MiniGames.Tests.BrainTeaser;

/// <summary>The brain-teaser with the program's content, and a pointer. Its host answers at once, later, or in disorder.</summary>
public abstract class RiddleTable : IDisposable
{
    public enum Manner { AtOnce, NextFrame, Shuffled }

    /// <summary>
    /// Field initialisers run before the constructor's body, so the old folders are noted before it
    /// replaces them.
    /// </summary>
    readonly string resources = Resources.Folder, folder = Directory.CreateTempSubdirectory("riddles").FullName;
    readonly ContentFolders folders = ContentFolders.Current;
    readonly Dictionary<string, EngineObject> loaded = [];
    protected readonly List<string> missing = []; // what the game asked for in vain
    readonly HashSet<string> open = []; // bundles that others need
    readonly BundleManifest manifest;
    readonly List<Action> late = [];
    /// <summary>
    /// The fixed seed gives the same disorder in each run, so a failure can be repeated.
    /// </summary>
    readonly Random random = new(4);
    private protected readonly Host host;
    protected Manner manner;
    internal int rate = 30; // pictures a second

    protected RiddleTable()
    {
        ContentFolders.Current = ContentFolders.Below(Host.Program) with { Persistent = folder };
        Resources.Folder = Path.Combine(Host.Program, "resources");
        Preferences.Open(null);
        FileUtils.ClearInstance();
        StaticPool.GetInstance().destory();
        LevelConfig.Forget();
        host = new();
        host.World.Drawing.ScreenSize = new(540, 960);
        manifest = Bundle.Open(Host.Bundles + "Android")!.LoadAll<BundleManifest>()[0];
    }

    public void Dispose()
    {
        Game.Close();
        host.Dispose();
        ContentFolders.Current = folders;
        Resources.Folder = resources;
        SavedFile.Finish();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>How many riddles there are.</summary>
    protected static int Count => Directory.GetFiles(Host.Bundles + "casualgame/tessolin/res/level", "level*.prefab").Length;

    protected static TessolinEnter Game => TessolinEnter.Instance;

    protected void Load(string path, Action<EngineObject?> done)
    {
        if (!loaded.ContainsKey(path) && File.Exists(Host.Bundles + path))
        {
            // What the bundle depends on is opened first, and once: Add returns false for a name
            // that is already in the set.
            foreach (string needed in manifest.GetAllDependencies(path))
                if (open.Add(needed)) Bundle.Open(Host.Bundles + needed);
            loaded[path] = Bundle.Open(Host.Bundles + path)!.LoadAll<EngineObject>()[0];
        }
        EngineObject? found = loaded.GetValueOrDefault(path);
        // A path without content is still answered, with null, and noted for the tests to check.
        if (found is null) missing.Add(path);
        if (manner == Manner.AtOnce) done(found);
        else late.Add(() => done(found));
    }

    internal void Step()
    {
        // Copied and cleared first, since an answer may call Load again; such a request then waits
        // for the next Step.
        Action[] answers = [.. late];
        late.Clear();
        if (manner == Manner.Shuffled)
        {
            random.Shuffle(answers);
            // Rounded up: of five answers three are given and two wait, while a single one is not
            // put off. So the list runs empty once no more requests come.
            int now = (answers.Length + 1) / 2; // the others have to wait
            late.AddRange(answers[now..]);
            answers = answers[..now];
        }
        foreach (Action answer in answers) answer();
        host.World.Step(1.0 / rate);
    }

    internal void Until(Func<bool> there, float atMost = 20)
    {
        for (int i = 0; !there(); i++)
        {
            Assert.True(i < atMost * rate, $"nothing after {atMost} s; the host heard: {string.Join("; ", host.Messages)}");
            Step();
        }
    }

    internal void Run(float seconds)
    {
        // Rounds up to whole pictures: half a second at 7 a second is 3.5 and takes 4 steps.
        for (int i = 0; i < seconds * rate; i++) Step();
    }

    internal void Open(int level)
    {
        Game.Open(level, Load, host.Hear);
        Until(static () => Game.State() == GAME_STATE.PLAYING);
        Run(0.5f);
    }

    internal static ResultPanel? Result => UIManager.Instance.GetPanel<ResultPanel>(UIDefine.ResultPanel);

    internal static Vector2 OnScreen(Vector3 place) => GameMgr.Instance!.MainCamera!.WorldToScreen(place).AsVector2();

    /// <summary>The places of a window that is 540 wide, in this one.</summary>
    internal static float Scale => World.Current.Drawing.ScreenSize.X / 540;

    internal void Touch(Component thing) => Touch(OnScreen(thing.Transform.Position) + new Vector2(0, 8) * Scale);

    internal void Touch(Vector2 place)
    {
        // Press and release fall into different pictures, so the world steps once with the pointer
        // down.
        Input.Post(InputEvent.Press(place));
        Step();
        Input.Post(InputEvent.Release(place));
        Step();
    }

    /// <summary>Takes what lies at a place of the world, moves it along, and lets it go at the last one, while it still moves.</summary>
    internal void Drag(params ReadOnlySpan<Vector3> way)
    {
        const int Steps = 24, ASecond = 60; // of each stretch, however few pictures show them
        Vector2 at = OnScreen(way[0]);
        Input.Post(InputEvent.Press(at));
        float due = 0;
        foreach (Vector3 next in way[1..])
        {
            Vector2 from = at, to = OnScreen(next);
            for (int i = 1; i <= Steps; i++)
            {
                // A move is worth rate / 60 pictures, and the remainder is carried on, also into
                // the next stretch. At 30 a second every other move takes a step, which makes 12
                // for a stretch; at 5 a second it is 2. The limit lies a little below 1 because a
                // sum of fractions can just miss it.
                for (due += (float)rate / ASecond; due > 0.999f; due--) Step();
                at = Vector2.Lerp(from, to, i / (float)Steps);
                Input.Post(InputEvent.Move(at));
            }
        }
        Input.Post(InputEvent.Release(at));
        Step();
    }
}
