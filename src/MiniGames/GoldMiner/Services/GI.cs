namespace Olmeth;

/// <summary>Every service of the game, as it is at the moment of the call. Those of the scene change with it: don't keep them.</summary>
public static class GI
{
    public static readonly string Version;

    static GI()
    {
        Version = "1.0.0";
        MorvaneFrameworkLog.Info("GI Init Start");
        ConfigManager.Instance.Init();
        MorvaneFrameworkLog.Info("GI Init Completed");
    }

    public static ISceneController SceneCtrl => SceneController.Instance;
    /// <summary>None before there is a scene, as with events and commands.</summary>
    public static ICoroutineManager? CoroutineMgr => SceneCtrl.CurScene as ICoroutineManager;
    public static IUIManager UIMgr => UIManager.Instance;
    public static IAlertManager AlertMgr => AlertManager.Instance;
    public static IEngineObjectPoolManager PoolMgr => EngineObjectPoolManager.Instance;
    public static IEventOperation? EventCtrl => SceneCtrl.CurScene as IEventOperation;
    public static ICommandOperation? CmdCtrl => SceneCtrl.CurScene as ICommandOperation;
    public static ITimerManager TimerMgr => TimerManager.Instance;
    public static IAssetsManager AssetMgr => AssetsManager.Instance;
    public static ISpriteManager SpriteMgr => SpriteManager.Instance;
    /// <summary>None before the game's start has made it.</summary>
    public static IAudioManager? AudioMgr => AudioManager.Instance;
    public static IClownController? ClownCtrl => ClownController.Instance;
    public static IGameSetting Settings => GameSetting.Instance;
    public static DataManager Data => DataManager.Instance;
    public static IEffectMannager Effect => EffectManager.Instance;
}
