using Ulvane;

namespace Kestrin;

// This game's own classes of the template, so that scripts reach and replace them for this game alone.

public abstract class Singleton<T> : Ulvane.Singleton<T> where T : new();

public class LocalAssetMgr : LocalAssetMgr<LocalAssetMgr>
{
    protected override TemplateEntry Entry => KestrinEnter.Instance;
}

public class SoundMgr : SoundMgr<SoundMgr>
{
    protected override SoundClip? Find(string name) => LocalAssetMgr.Instance.Load_Music(name);
}

public class TimeMgr : TimeMgr<TimeMgr>
{
    public void OnTimeUpdate() { }
}

public class Util : Util<Util>;
