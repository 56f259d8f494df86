namespace ryxTessolin.Plugins.Corvane.VemCore.Pool;

public abstract class PoolBehaviour : Component, IPoolItem
{
    public abstract void OnSpawnFromPool();
    public virtual void OnRecoverToPool() { }
}
