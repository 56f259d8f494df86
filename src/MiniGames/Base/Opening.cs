namespace ryx;

/// <summary>One opening of a mini-game. The host may answer late or never: what it brings after the end reaches nobody.</summary>
public sealed class Opening(Action<string, Action<EngineObject?>> loader)
{
    public bool Over { get; private set; }

    public void End() => Over = true;

    public void Load(string path, Action<EngineObject?> done) => loader(path, asset =>
    {
        if (!Over) done(asset);
    });
}
