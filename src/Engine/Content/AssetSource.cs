namespace Engine;

/// <summary>
/// The written form of an asset that is more than plain data: content fills the fields, the program makes the asset of them.
/// In content it goes by its name without "Source": a <c>MaterialSource</c> is written as <c>&lt;Material&gt;</c>.
/// </summary>
[Authored]
public abstract class AssetSource
{
    internal abstract EngineObject MakeAsset();
}

public abstract class AssetSource<T> : AssetSource where T : EngineObject
{
    /// <summary>Called on the main thread with all fields filled.</summary>
    protected abstract T Make();
    internal sealed override EngineObject MakeAsset() => Make();
}
