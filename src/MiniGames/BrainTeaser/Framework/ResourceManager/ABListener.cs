namespace ryxTessolin.Plugins.Corvane.VemCore.ResourceManager;

/// <summary>Keeps bundles open as long as its object lives.</summary>
public class ABListener : Component
{
    readonly List<AssetBundleInfo> m_useInfoList = [];

    public void AddListener(AssetBundleInfo abInfo)
    {
        abInfo.AddUse();
        m_useInfoList.Add(abInfo);
    }

    protected override void OnDestroyed()
    {
        foreach (AssetBundleInfo info in m_useInfoList)
        {
            info.SubUse();
            AssetBundleManager.CheckAssetBundleInfo(info.abName);
        }
        m_useInfoList.Clear();
    }
}
