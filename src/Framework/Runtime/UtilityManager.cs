using Ostra.Base;
using FPSUtility = Utility.FPSUtility;

namespace Ostra.Script;

/// <summary>
/// Small services of the whole process for scripts: it keeps the log file going, lets the game run slowly in the background, measures
/// the frame rate, passes on the device's warning of low memory, and switches components by their type.
/// </summary>
public class UtilityManager : Component
{
    const int BackgroundFrameRate = 2, LeastFrameRate = 11, DefaultFrameRate = 30;

    static UtilityManager? instance;

    /// <summary>Called after each new measurement of the frame rate.</summary>
    public Action? updateFPSChanged;
    readonly Dictionary<Type, ComponentSetInfo> componentSet = [];
    public readonly FPSUtility fpsUtility = new();
    uint preFPSCount;
    int lastTargetFrameRate = 60;

    public static UtilityManager? GetInstance() => instance;

    public uint CurrentFps => fpsUtility.currentFps;

    protected override void OnCreated()
    {
        if (instance)
        {
            Log.Error("已经存在UtilityManager组件，节点名:" + instance!.Name);
            Destroy(this);
        }
        else instance = this;
        LogDebug.Instance.DeleteOldLogFiles();
        LogDebug.Instance.AttachToEngine();
    }

    protected override void OnStart() => fpsUtility.Start();

    protected override void OnUpdate()
    {
        fpsUtility.Update();
        if (fpsUtility.GetFpsCount() == preFPSCount) return;
        preFPSCount = fpsUtility.GetFpsCount();
        updateFPSChanged?.Invoke();
    }

    protected override void OnAppPause(bool paused) => OnApplicationPause(paused);
    protected override void OnAppFocus(bool focused) => OnApplicationFocus(focused);

    protected override void OnDestroyed()
    {
        if (instance != this) return; // one too many: the log belongs to the other
        instance = null;
        LogDebug.Instance.Destroy();
    }

    // ---- for scripts ----

    public void OnApplicationPause(bool pauseStatus)
    {
        if (pauseStatus)
        {
            lastTargetFrameRate = Clock.TargetFrameRate;
            Clock.TargetFrameRate = BackgroundFrameRate;
        }
        else Clock.TargetFrameRate = lastTargetFrameRate < LeastFrameRate ? DefaultFrameRate : lastTargetFrameRate;
        LogDebug.Instance.OnApplicationPause(pauseStatus);
    }

    public void OnApplicationFocus(bool hasFocus) => LogDebug.Instance.OnApplicationPause(!hasFocus);

    public void RegisterFPSListener(Action handler) => updateFPSChanged += handler;
    public void UnRegisterFPSListener(Action handler) => updateFPSChanged -= handler;

    /// <summary>Registering twice calls once.</summary>
    public static void RegisterLowMemory(Action action)
    {
        Device.LowMemory -= action;
        Device.LowMemory += action;
    }

    public static void UnregisterLowMemory(Action action) => Device.LowMemory -= action;

    /// <summary>Puts the component among those of exactly its type. It stays on or off as it is.</summary>
    public void AddComponent(Component component)
    {
        if (!componentSet.TryGetValue(component.GetType(), out ComponentSetInfo? set)) componentSet.Add(component.GetType(), set = new());
        if (set.componentSet.TryGetValue(component, out ComponentInfo? info)) info.SetComponent(component);
        else set.componentSet.Add(component, new(component));
    }

    public void RemoveComponent(Component component) => componentSet.GetValueOrDefault(component.GetType())?.componentSet.Remove(component);

    /// <summary>
    /// Switches all registered components of exactly this type on or off, and remembers it for <see cref="OnEnabledComponent"/>.
    /// </summary>
    public void EnableComponentType(Type type, bool bEnabled)
    {
        if (!componentSet.TryGetValue(type, out ComponentSetInfo? set)) return;
        set.bEnabled = bEnabled;
        foreach (ComponentInfo info in set.componentSet.Values.ToArray()) info.SetEnabled(bEnabled); // their hooks may register others
    }

    /// <summary>Whether the component may be switched to that state: a script asks before it enables one whose type may be off.</summary>
    public bool OnEnabledComponent(Component component, bool bEnabled) =>
        bEnabled && (componentSet.GetValueOrDefault(component.GetType())?.bEnabled ?? true);

    public class ComponentSetInfo
    {
        public readonly Dictionary<Component, ComponentInfo> componentSet = [];
        public bool bEnabled = true;
    }

    public class ComponentInfo(Component component)
    {
        public Component component = component;

        public void SetComponent(Component component) => this.component = component;

        public void SetEnabled(bool bEnabled)
        {
            if (component && component.Enabled != bEnabled) component.Enabled = bEnabled;
        }
    }
}
