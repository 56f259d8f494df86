/*
 * Starts the framework through Init, passes pause, focus and quit on to the centres, and tidies up
 * when destroyed. Init stores the settings, brings up resources and managers, runs the caller's
 * action and only then lets the centres enter. After that the engine's callbacks drive it: each
 * late update runs the data pool's serialize check, and pausing, quitting or destruction also
 * reaches the databases. Destruction gives the host its frame rate and sleep setting back.
 */
namespace ryxTessolin.Plugins.Corvane.VemCore.Manager;

/// <summary>Boots the framework, and passes on what happens to the program.</summary>
public class GameManager : BaseManager<GameManager>
{
    public static string GameName = "INIT";
    public static int GameFrameRate = 60, designWidth = 1080, designHeight = 1920;

    (int FrameRate, bool NeverSleeps)? found; // the host's

    public void Init(string gameName, int frameRate, int designWidth, int designHeight, Action? initCall, bool checkQuality)
    {
        (GameName, GameFrameRate, GameManager.designWidth, GameManager.designHeight) = (gameName, frameRate, designWidth, designHeight);
        // Only the first call stores them; a second Init would otherwise keep the game's own
        // settings as the host's.
        found ??= (Clock.TargetFrameRate, Screen.NeverSleeps);
        Clock.TargetFrameRate = frameRate;
        DebugLog.Silent = false;
        DebugLog.Write($"{GameName}Framework version is {FrameworkConst.FrameworkVersion}");
        Screen.NeverSleeps = true;
        ResourceLoad.EnableAssetBundle = false;
        DebugLog.Silent = true;
        AssetBundleInfo.TestUse.Clear();
        ResourceLoad.InitResourceLoad();
        _ = Runloop.Instance;
        // Needed before other threads queue work for the main one: without an instance
        // QueueOnMainThread drops their actions.
        _ = LoomManager.Instance;
        _ = LuaManager.Instance;
        _ = DebugManager.Instance;
        UrlManager.Instance.OnInitUrl();
        initCall?.Invoke();
        foreach (BaseCenter center in Centers)
        {
            center.OnEnter();
            DebugLog.Write($"{center.GetType().Name}.Instance.OnEnter();");
        }
    }

    /// <summary>Ends all managers at once, when the game's root goes. What was saved and the centres stay.</summary>
    public static void Shutdown() => DestroyNow(_managerGO);

    /// <summary>
    /// The order here is the order in which the centres hear of each event.
    /// </summary>
    static BaseCenter[] Centers =>
    [
        AccountCenter.Instance, ADCenter.Instance, AnalysisCenter.Instance, PurchaseCenter.Instance, PushCenter.Instance,
        ShareCenter.Instance,
    ];

    protected override void OnStart() => Device.LowMemory += OnLowMemory;

    protected override void OnLateUpdate() => DataPool.CheckSerialize();

    protected override void OnAppPause(bool pause)
    {
        DebugLog.Write("OnApplicationPause");
        if (pause) SQLite.PauseAll();
        else SQLite.ResumAll();
        foreach (BaseCenter center in Centers) center.OnApplicationPause(pause);
        EventManager.Instance.Broadcast(EventConst.APPLICATION_PAUSE, pause);
    }

    protected override void OnAppFocus(bool focus)
    {
        DebugLog.Write("OnApplicationFocus");
        foreach (BaseCenter center in Centers) center.OnApplicationFocus(focus);
    }

    protected override void OnAppQuit()
    {
        // Centres first, so they hear of the end before the databases are closed here.
        foreach (BaseCenter center in Centers) center.OnApplicationQuit();
        SQLite.CloseAll();
        DebugLog.Write("OnApplicationQuit");
    }

    protected override void OnDestroyed()
    {
        Device.LowMemory -= OnLowMemory;
        DataPool.CheckSerialize();
        SQLite.CloseAll();
        // Without an Init nothing was stored, and the host's settings are left alone.
        if (found is { } host) (Clock.TargetFrameRate, Screen.NeverSleeps) = host;
        DebugLog.Write("~GameManager was destroyed");
        base.OnDestroyed();
    }

    // Places for what a platform would have to say.
    void OnLowMemory() { }
    public void OnGameQualityChanged() { }
    public void InitLuaCall() { }

    public void OnCompilationStarted(object? context)
    {
        DebugLog.Write("OnCompilationStarted");
        SQLite.CloseAll();
    }
}
