namespace TraxenEnter;

// This game's own classes of the template: scripts reach and replace them for this game alone.

public abstract class Singleton<T> : Ulvane.Singleton<T> where T : new();
public abstract class SingletonComponent<T> : Ulvane.SingletonComponent<T> where T : SingletonComponent<T>;

public class CoDelegator : CoDelegator<CoDelegator>
{
    public static void StopAll() => Instance.StopAllRoutines();
}

public class Send : BaseSend<SendType, Send>;
public class UIRootTwoD : UIRootTwoD<UIRootTwoD>;
public class D2TableMgr : D2TableMgr<D2TableMgr>;
public abstract class RefBase : RefBase<RefBase>;
public class SoundMgr : SoundMgr<SoundMgr, TraxenEnter>;
public class TimeMgr : TimeMgr<TimeMgr, TraxenEnter>;
public class LoadSceneMgr : LoadSceneMgr<LoadSceneMgr, GameStateMgr, GameState, TraxenEnter>;

public class LocalSave : LocalSave<LocalSave>, ISaveKeys
{
    static string ISaveKeys.Prefix => "TraxenEnter";
    static bool ISaveKeys.Owns(string stored) => stored.StartsWith("TraxenEnter") || stored == SignMgr.LAST_SIGNED_TIME;
}

public class LocalAssetMgr : LocalAssetMgr<LocalAssetMgr>
{
    protected override TemplateEntry Entry => TraxenEnter.Instance;
    protected override string Materials => "Materials/";

    /// <summary>The template itself, which moves to the pool: asked for again it isn't found any more.</summary>
    public override SceneObject? Load_Prefab(string name)
    {
        SceneObject? found = base.Load_Prefab(name);
        if (found is { Alive: true } template && GameObjectPool.Instance.Templates is { Alive: true } shelf)
            template.Transform.SetParent(shelf, false);
        return found;
    }
}
