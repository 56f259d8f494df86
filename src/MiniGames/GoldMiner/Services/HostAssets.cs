namespace Olmeth;

/// <summary>What comes through the host. Nobody is called back once the game that asked is closed.</summary>
static class HostAssets
{
    public static void Load(string path, Action<EngineObject?> done) => OlmethyEnter.Instance.resourceLoader?.Invoke(path, done);
}
