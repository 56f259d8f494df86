namespace Ostra.Base;

/// <summary>A load in several steps, which the bundle manager takes and a routine can wait for.</summary>
public abstract class AssetBundleLoadOperation : IWait
{
    public virtual float progress => 0;
    bool IWait.Waiting => MoveNext();

    public bool MoveNext() => !IsDone();

    /// <summary>False when no more steps are needed.</summary>
    public abstract bool Update();
    public abstract bool IsDone();
}

/// <summary>A scene that begins to load when its bundle is open.</summary>
public class AssetBundleLoadLevelOperation(string m_AssetBundleName, string m_LevelName, bool m_IsAdditive) : AssetBundleLoadOperation
{
    string? m_DownloadingError;
    Operation? m_Request;

    public override float progress => m_Request?.Progress ?? 0;

    public override bool Update()
    {
        if (AssetBundleManager.GetLoadedAssetBundle(m_AssetBundleName, out m_DownloadingError, true) is not { } bundle)
        {
            if (m_DownloadingError == null) return true;
            Log.Error($"{m_AssetBundleName}: {m_DownloadingError}");
            return false;
        }
        string level = string.IsNullOrEmpty(m_LevelName) ? bundle.m_AssetBundle!.SceneNames.FirstOrDefault("") : m_LevelName;
        m_Request = World.Current.Scenes.Load(level, m_IsAdditive);
        return false;
    }

    public override bool IsDone() => m_Request?.Done ?? m_DownloadingError != null;
}
