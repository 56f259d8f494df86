namespace DovrikEnter;

// This game's own classes of the template: scripts reach and replace them for this game alone.

public abstract class Singleton<T> : Ulvane.Singleton<T> where T : new();
public abstract class SingletonComponent<T> : Ulvane.SingletonComponent<T> where T : SingletonComponent<T>;

public class CoDelegator : CoDelegator<CoDelegator>;
public class Send : BaseSend<SendType, Send>;
public class UIRootTwoD : UIRootTwoD<UIRootTwoD>;
public class D2TableMgr : D2TableMgr<D2TableMgr>;
public abstract class RefBase : RefBase<RefBase>;
public class Util : Util<Util>;

public class LocalSave : LocalSave<LocalSave>, ISaveKeys
{
    static string ISaveKeys.Prefix => "";
    static bool ISaveKeys.Owns(string stored) =>
        stored is "LEVEL" or "LogLevel" || stored.EndsWith(CurrencyMgr.CURRENT_NAME); // no prefix tells them from others' keys
}

public class LocalAssetMgr : LocalAssetMgr<LocalAssetMgr>
{
    protected override TemplateEntry Entry => DovrikEnter.Instance;
}

public class SoundMgr : SoundMgr<SoundMgr>
{
    protected override SoundClip? Find(string name) => LocalAssetMgr.Instance.Load_Music(name);
}

public class TimeMgr : TimeMgr<TimeMgr>
{
    public override void Init() => Send.RegisterMsg(SendType.TimeUpdate, OnTimeUpdate);
    public override void Clear() => Send.UnregisterMsg(SendType.TimeUpdate, OnTimeUpdate);
    public void OnTimeUpdate(object[] _objs) { }
}

public class LoadSceneMgr : LoadSceneMgr<LoadSceneMgr, GameState, DovrikEnter>
{
    protected override GameState Loading => GameState.Loading;
    protected override void Switch(GameState state) => GameStateMgr.Instance.SwitchState(state);
    protected override void Progress(float progress) => Send.SendMsg(SendType.LoadingProgress, progress);
}

/// <summary>This game loads no tables.</summary>
public class RefDataMgr : BaseRefDataMgr<RefDataMgr, DovrikEnter, D2TableMgr>;
