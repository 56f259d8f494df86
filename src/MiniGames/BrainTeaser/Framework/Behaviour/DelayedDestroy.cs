namespace ryxTessolin.Plugins.Corvane.VemCore.Behaviour;

/// <summary>Gives its object back to the pool after some seconds of the game.</summary>
public class DelayedDestroy : Component
{
    /// <summary>Whether the time runs from the start on.</summary>
    public bool bWhenStart;
    public float destroyDelay = 2.5f;

    Routine? _delayEnumerator;

    protected override void OnStart()
    {
        if (bWhenStart) DelayDestroy(destroyDelay);
    }

    /// <summary>A time that runs already goes on.</summary>
    public void DelayDestroy(float delayTime)
    {
        if (_delayEnumerator is not { Running: true }) _delayEnumerator = StartRoutine(CountDown(delayTime));
    }

    public void StopDestroy() => _delayEnumerator?.Stop();

    IEnumerator CountDown(float seconds)
    {
        destroyDelay = seconds;
        yield return Wait.Seconds(seconds);
        _delayEnumerator = null;
        GameObjectExtension.Recycle(SceneObject);
    }
}
