namespace ryxTessolin.Plugins.Corvane.VemCore.Pool;

/// <summary>A component that wants to know when its object comes out of a pool and goes back.</summary>
public interface IPoolItem
{
    void OnSpawnFromPool();
    void OnRecoverToPool();
}
