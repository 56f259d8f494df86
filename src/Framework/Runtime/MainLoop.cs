using Ostra.Base;
using Ostra.Common;

namespace Ostra.Script;

/// <summary>
/// Pumps the game scene: the scripts' phase functions and the updatable objects, the back key, pause listeners.
/// It keeps its own clock: real time since its last frame, times the time scale.
/// </summary>
public class MainLoop : Component
{
    public delegate void ApplicationPauseHandler(bool pauseStatus);

    const float DoublePressSeconds = 0.5f;

    /// <summary>The characters of an MD5 text, which are the key of every encrypted bundle.</summary>
    public static readonly string AssetBundleEncryptKey = AlgorithmUtils.HashUtf8MD5(BuildSettings.BundlePassphrase);

    static ApplicationPauseHandler? pauseListeners;

    public static MainLoop? Instance { get; private set; }

    [Runtime] public ObjectManager? m_ObjectManager;
    float m_LastUpdateTime;
    float lastEscape = -1;

    protected override void OnCreated()
    {
        Instance = this;
        m_ObjectManager = new ObjectManager();
        EncryptResourceWorker.Decryptor = Decryptor;
        m_LastUpdateTime = Clock.RealTime;
        GameObjectPool.Initialize();
    }

    /// <summary>Runs on the bundle reader's thread.</summary>
    public static byte[] Decryptor(byte[] content, string assetBundleName) =>
        Aes.Decryptor(content, AssetBundleEncryptKey, AlgorithmUtils.HashUtf8MD5(assetBundleName).Substring(8, 16));

    protected override void OnFixedUpdate()
    {
        if (LuaManager.Instance is { Alive: true, FixedUpdateFunc: { } fixedUpdateFunc }) Guarded(Clock.FixedStep, fixedUpdateFunc);
        Run(m_ObjectManager!, static m => m.FixedUpdate(Clock.FixedStep));
    }

    protected override void OnUpdate()
    {
        float now = Clock.RealTime;
        float elapsed = now - m_LastUpdateTime;
        m_LastUpdateTime = now;
        if (LuaManager.Instance is { Alive: true, UpdateFunc: { } updateFunc }) Guarded(elapsed * Clock.Scale, updateFunc);
        Run((m_ObjectManager, elapsed), static a => a.m_ObjectManager!.Update(a.elapsed * Clock.Scale)); // perhaps another scale by now

        if (!Input.KeyPressed(KeyCode.Escape)) return;
        if (LuaManager.Instance is { Alive: true, ClickBackBtn: { } clickBackBtn })
            Guarded(Clock.RealTime - lastEscape < DoublePressSeconds, clickBackBtn);
        lastEscape = Clock.RealTime;
    }

    protected override void OnLateUpdate()
    {
        if (LuaManager.Instance is { Alive: true, LateUpdateFunc: { } lateUpdateFunc }) Guarded(lateUpdateFunc, static f => f());
        Run(m_ObjectManager!, static m => m.LateUpdate());
    }

    /// <summary>No call around those of the objects: if one of them calls itself without end, the others still get their frame.</summary>
    void Run<T>(T objects, Action<T> phase)
    {
        try { phase(objects); }
        catch (Exception e) { Log.Exception(e, this); }
    }

    /// <summary>An error in one script is logged, and the others get their frame.</summary>
    internal static void Guarded<T>(T argument, Action<T> call) => Nesting.Guard(Instance, argument, call);

    protected override void OnDestroyed()
    {
        m_ObjectManager?.Destroy();
        GameObjectPool.Destroy();
    }

    protected override void OnAppPause(bool paused) => OnApplicationPause(paused);

    // ---- for scripts ----

    public static void RegisterApplicationPauseHandler(ApplicationPauseHandler handler) => pauseListeners += handler;
    public static void UnRegisterApplicationPauseHandler(ApplicationPauseHandler handler) => pauseListeners -= handler;

    /// <summary>Tells every pause listener; also callable by scripts.</summary>
    public void OnApplicationPause(bool pauseStatus)
    {
        foreach (ApplicationPauseHandler handler in Delegate.EnumerateInvocationList(pauseListeners)) Guarded(pauseStatus, handler.Invoke);
    }
}
