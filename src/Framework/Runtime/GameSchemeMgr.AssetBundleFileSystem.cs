using datatools;
using Ostra.Base;

namespace Ostra.Script;

public partial class GameSchemeMgr
{
    /// <summary>The text assets of one bundle as files, by their asset names.</summary>
    public sealed class AssetBundleFileSystem : IExternalFileSystem
    {
        /// <summary>Hands over all assets of a bundle, then releases it. Tests have bundles of their own.</summary>
        public static Action<string, Action<EngineObject[]?>> LoadAllAssets = (bundle, use) =>
            AssetLoader.LoadAssetBundleLoadAllAssetsAsync(bundle, assets =>
            {
                try
                {
                    use(assets as EngineObject[]);
                }
                finally
                {
                    AssetLoader.UnloadAssetBundle(bundle, false);
                }
            });

        readonly Dictionary<string, byte[]> schemeBytes_ = [];

        public void Init(string bundleName, Action callback) => LoadAllAssets(bundleName, assets =>
        {
            foreach (TextAsset asset in assets?.OfType<TextAsset>() ?? []) schemeBytes_[asset.Name] = asset.Bytes;
            callback();
        });

        public byte[]? ReadAllBytes(string strFilePath) => schemeBytes_.GetValueOrDefault(strFilePath);
        public bool IsFileExist(string strFilePath) => schemeBytes_.ContainsKey(strFilePath);
        public string GetLastError() => "";

        /// <summary>Accepts and forgets: nothing writes tables here.</summary>
        public bool WriteAllBytes(string strFilePath, byte[] arrMBS) => true;
    }
}
