namespace Engine;

/// <summary>Authored data without a place in a scene.</summary>
public abstract class DataAsset : EngineObject
{
    /// <summary>After the asset was loaded or made.</summary>
    protected internal virtual void OnEnabled() { }
    /// <summary>Before the asset is unloaded or destroyed.</summary>
    protected internal virtual void OnDisabled() { }
    protected internal virtual void OnDestroyed() { }

    /// <summary>Makes an empty asset at run time.</summary>
    public static T Create<T>() where T : DataAsset => (T)Create(typeof(T));

    public static DataAsset Create(Type type)
    {
        DataAsset asset = (DataAsset)TypeModel.Of(type).Create();
        Nesting.Guard(asset, asset, static a => a.OnEnabled());
        return asset;
    }

    internal override void TearDown()
    {
        Nesting.Guard(this, this, static a => a.OnDisabled());
        Nesting.Guard(this, this, static a => a.OnDestroyed());
        dead = true;
    }
}
