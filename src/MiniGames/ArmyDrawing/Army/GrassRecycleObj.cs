namespace Kestrin;

/// <summary>Brings its object back to the pool some time after it was handed out.</summary>
public class GrassRecycleObj : Component
{
    /// <summary>What the pool knows the object by.</summary>
    public new string Name = "";
    /// <summary>In seconds; 0 for never.</summary>
    public float DelayRecycleTime;

    protected override void OnStart() => PreRecycle();

    public void PreRecycle()
    {
        CancelCalls(nameof(Recycle));
        if (DelayRecycleTime > 0) CallLater(nameof(Recycle), DelayRecycleTime);
    }

    public void Recycle() => GrassObjectPool.Me.SetObj(Name, SceneObject);
}
