namespace TraxenEnter;

/// <summary>For routines that do something again and again: what a late picture has cost is made up for.</summary>
public sealed class Rhythm(float seconds)
{
    float due;

    /// <summary>Waits until it is time for the next one.</summary>
    public IEnumerator Next()
    {
        for (due += seconds; due > 0; due -= Clock.Delta) yield return null;
    }
}
