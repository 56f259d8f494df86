using System.Collections;

namespace Ostra.Base;

/// <summary>
/// The door to all assets in bundles: for scripts, pools and everything else. Nothing may be asked for before
/// <see cref="IsReady"/>; each request is to be released by <see cref="UnloadAssetBundle"/>.
/// </summary>
public class AssetLoader : BaseLoader
{
    public delegate void TrackEventHandler(string eventName, string properties);

    const float PauseBetweenAttempts = 1;

    static AssetLoader? ms_Instance;

    public static TrackEventHandler? trackEvent;

    /// <summary>The manifest is here.</summary>
    public static bool IsReady { get; private set; }

    public static bool PrintAB => ms_Instance && ms_Instance.bPrintAB;

    /// <summary>Calls back with the bundle's first asset, whatever name is given.</summary>
    public static void LoadAssetAsync(string assetBundleName, string? assetName, Action<object?>? callback) =>
        AssetBundleManager.LoadAssetAsync(assetBundleName, assetName, typeof(EngineObject), callback);

    /// <summary>Calls back with an array of all assets.</summary>
    public static void LoadAssetBundleLoadAllAssetsAsync(string assetBundleName, Action<object?>? callback) =>
        AssetBundleManager.LoadAssetBundleLoadAllAssetsAsync(assetBundleName, callback);

    /// <param name="levelName">The bundle's first scene if empty.</param>
    public static void LoadLevelAsync(string assetBundleName, string levelName, bool isAdditive, Action? completeCallback) =>
        ms_Instance!.StartRoutine(LoadLevelProxy(assetBundleName, levelName, isAdditive, completeCallback));

    static IEnumerator LoadLevelProxy(string assetBundleName, string levelName, bool isAdditive, Action? completeCallback)
    {
        yield return ms_Instance!.LoadLevel(assetBundleName, levelName, isAdditive);
        completeCallback?.Invoke();
    }

    public static void UnloadAssetBundle(string assetBundleName, bool unloadAllLoadedObjects) =>
        AssetBundleManager.UnloadAssetBundle(assetBundleName, unloadAllLoadedObjects);

    protected override void OnCreated()
    {
        IsReady = false;
        ms_Instance = this;
    }

    protected override void OnStart() => StartRoutine(Run());

    /// <summary>Tries until there is a manifest, each time with the next host.</summary>
    IEnumerator Run()
    {
        float start = Clock.Now;
        int attempts = 0;
        while (!IsReady)
        {
            yield return StartRoutine(Initialize()); // an error there ends this attempt only
            attempts++;
            IsReady = AssetBundleManager.HasManifest;
            if (IsReady) break;
            AssetBundleManager.ShowConfirm(true); // until an attempt succeeds
            AssetBundleManager.NEXT_DNS();
            yield return Wait.Seconds(PauseBetweenAttempts);
        }
        trackEvent?.Invoke("abm_initialize_end",
            $$"""{"since_start_time":{{Clock.Now}},"consume":{{Clock.Now - start}},"loop_times":{{attempts}}}""");
        Log.Warning("cost time,manifest加载完成" + Clock.RealTime);
    }

    protected override void OnDestroyed()
    {
        ms_Instance = null;
        IsReady = false;
    }
}
