/*
 * Sets up a battle with the game's real files for derived tests. The constructor points the static
 * folders at the content, opens a world, loads the battle screen into it and begins a battle.
 * Tests then register heroes with Add, call Load and let time pass with Until. Time moves only
 * when Until steps the world, so whatever loads or runs over several steps needs it or Run.
 * Dispose puts the static state back for the next test.
 */
using System.Collections;
using System.Reflection;
using Ostra.Base;
using Ostra.Script;

namespace Battle.Tests;

/// <summary>A player with the real content: fields, heroes and their skills.</summary>
public abstract class ContentTests : IDisposable
{
    protected const string knight = "art/characters/knight.prefab";
    protected const string field = "art/maps/battle/layout/field_S1_S2_1.prefab";
    /// <summary>
    /// Read once, before any test of these classes can change the static value, and restored after
    /// each.
    /// </summary>
    static readonly string? ownDefault = Role.roleRes;

    readonly string saved = Directory.CreateTempSubdirectory("roles").FullName;
    /// <summary>
    /// Field initializers run before the constructor's body, so these two still hold the values
    /// from before the test.
    /// </summary>
    readonly ContentFolders folders = ContentFolders.Current;
    readonly string resources = Resources.Folder;
    protected readonly World world;
    protected readonly BattlePlayer player;
    protected readonly List<string> errors = [];

    protected ContentTests()
    {
        Log.Message += Listen;
        // The test assembly carries the player's path as metadata under the key Player; its
        // directory is where the content lies. Single throws if the key is missing or doubled.
        string program = Path.GetDirectoryName(typeof(ContentTests).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>()
            .Single(a => a.Key == "Player").Value)!;
        ContentFolders.Current = new(program, program + "/package", saved);
        Resources.Folder = program + "/resources";
        world = new();
        try { player = Open(); }
        catch // or all other tests find this world in their way
        {
            // xunit doesn't dispose an object whose constructor threw, so the world must be closed
            // here.
            world.Dispose();
            throw;
        }
        player.BattleBegin(field);
    }

    BattlePlayer Open()
    {
        Preferences.Open(null);
        EncryptResourceWorker.Decryptor = MainLoop.Decryptor;
        AssetBundleManager.BaseDownloadingURL = BaseLoader.GetBasePersistentUrl();
        AssetBundleManager.BaseInternalPath = BaseLoader.GetStreamingAssetsPath();
        AssetBundleManager.SetEncryptSets();
        Directory.CreateDirectory(AssetBundleManager.BaseDownloadingPath);
        AssetBundleManager.s_IsLocalReviewing = true;
        AssetBundleManager.serverUpdateJson = "{}";
        // The bundle manager's paths and flags are static and are set before its start. Run steps
        // the world, which therefore must exist by now.
        Run(AssetBundleManager.Initialize("Android"));
        GameObjectPool.PrintTraceBack = null; // no scripts run here
        GameObjectPool.Initialize();

        SceneObject? screen = null;
        AssetLoader.LoadAssetAsync("battle/screen", null, asset => screen = EngineObject.Copy((SceneObject)asset!));
        // A logged error ends the wait too, so a failed load shows its text at once and not after
        // the time limit.
        Until(() => screen != null || errors.Count > 0);
        Assert.True(screen != null, string.Join('\n', errors));
        screen!.Transform.Find("screen")!.SceneObject.Active = false;
        return screen.GetInChildren<BattlePlayer>()!;
    }

    public void Dispose()
    {
        // The battle and the pool are cleared while their world still exists. The folder is
        // deleted last, after SavedFile has finished.
        Log.Message -= Listen;
        player.ClearBattle();
        GameObjectPool.Destroy();
        world.Dispose();
        BattlePlayer.activeList.Clear();
        Config.EnableMoveAttackBehaviour = Config.EnableCrazingBehaviour = false;
        (Role.roleRes, ContentFolders.Current, Resources.Folder) = (ownDefault, folders, resources);
        SavedFile.Finish();
        Directory.Delete(saved, recursive: true);
    }

    void Listen(LogMessage message)
    {
        if (message.Level >= LogLevel.Error) errors.Add(message.Text);
    }

    protected void Run(IEnumerator steps)
    {
        Routine routine = Dispatcher.Run(steps);
        Until(() => !routine.Running);
    }

    /// <summary>
    /// Each try moves the world on by 0.02 and then asks, so at least one step is made even if the
    /// condition already holds. The limit is 20 seconds of real time, not world time; a failure
    /// shows the errors logged so far.
    /// </summary>
    protected void Until(Func<bool> happened)
    {
        Assert.True(SpinWait.SpinUntil(() =>
        {
            world.Step(0.02);
            return happened();
        }, 20_000), string.Join('\n', errors));
    }

    /// <summary>
    /// Registering returns nothing here, so the role is fetched by its id afterwards. A null hero
    /// is passed on as it is.
    /// </summary>
    protected Role Add(uint id, int position, string? hero)
    {
        player.RegisterActor(id, position, hero!);
        player.SetActorHudData(id, 30, 0, 60, 100, 4, null, false, 1, false);
        return player.GetRole(id, true)!;
    }

    protected void Load()
    {
        // Errors from setting up fail the test here, before they can be mistaken for errors of
        // loading.
        Assert.True(errors.Count == 0, string.Join("\n", errors));
        bool all = false;
        BattleEvent.LoadingEventHandler done = () => all = true;
        // The handler is registered before Load, so that a completion told at once isn't missed,
        // and kept in a variable so that the same delegate can be removed.
        player.RegisterLoadingCompleteHandler(done);
        player.Load();
        Until(() => all);
        player.UnRegisterLoadingCompleteHandler(done);
    }
}
