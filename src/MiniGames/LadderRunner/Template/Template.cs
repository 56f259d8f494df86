/*
 * Binds the shared generic classes to this game's own types. Statics of a generic class exist once
 * for each set of type arguments, so a class that names itself as argument does not share them
 * with other games.
 */
namespace VelkorEnter;

// This game's own classes of the template: scripts reach and replace them for this game alone.

public abstract class Singleton<T> : Ulvane.Singleton<T> where T : new();
public abstract class SingletonComponent<T> : Ulvane.SingletonComponent<T> where T : SingletonComponent<T>;

public class CoDelegator : CoDelegator<CoDelegator>;
public class Send : BaseSend<SendType, Send>;
public class UIRootTwoD : UIRootTwoD<UIRootTwoD>;
public class D2TableMgr : D2TableMgr<D2TableMgr>;
public abstract class RefBase : RefBase<RefBase>;
public class RefUnits : RefUnits<RefUnits>;
public class SoundMgr : SoundMgr<SoundMgr, VelkorEnter>;
public class TimeMgr : TimeMgr<TimeMgr, VelkorEnter>;
public class LoadSceneMgr : LoadSceneMgr<LoadSceneMgr, GameStateMgr, GameState, VelkorEnter>;

public class LocalSave : LocalSave<LocalSave>, ISaveKeys
{
    /// <summary>
    /// Owns tells the game's stored keys by this same text, so the two must change together.
    /// </summary>
    static string ISaveKeys.Prefix => "VelkorEnter";
    static bool ISaveKeys.Owns(string stored) => stored.StartsWith("VelkorEnter");
}
