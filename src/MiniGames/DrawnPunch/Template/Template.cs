namespace DovrikEnter;

// This game's own classes of the template: scripts reach and replace them for this game alone.

public abstract class Singleton<T> : Ulvane.Singleton<T> where T : new();
public abstract class SingletonComponent<T> : Ulvane.SingletonComponent<T> where T : SingletonComponent<T>;

public class CoDelegator : CoDelegator<CoDelegator>;
public class Send : BaseSend<SendType, Send>;
public class UIRootTwoD : UIRootTwoD<UIRootTwoD>;
public class D2TableMgr : D2TableMgr<D2TableMgr>;
public abstract class RefBase : RefBase<RefBase>;
public class RefUnits : RefUnits<RefUnits>;
public class SoundMgr : SoundMgr<SoundMgr, DovrikEnter>;
public class TimeMgr : TimeMgr<TimeMgr, DovrikEnter>;
public class LoadSceneMgr : LoadSceneMgr<LoadSceneMgr, GameStateMgr, GameState, DovrikEnter>;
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

/// <summary>This game loads no tables.</summary>
public class RefDataMgr : BaseRefDataMgr<RefDataMgr, DovrikEnter, D2TableMgr>;
