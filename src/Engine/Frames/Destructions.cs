namespace Engine;

/// <summary>Objects that die at the end of a frame, this one or one after a delay in game time.</summary>
sealed class Destructions
{
    readonly List<(EngineObject Target, double Due)> waiting = [];

    public void Add(EngineObject target, float afterSeconds) =>
        waiting.Add((target, afterSeconds <= 0 ? 0 : Clock.ExactNow + afterSeconds));

    public void Run()
    {
        int kept = 0;
        for (int i = 0; i < waiting.Count; i++) // teardown hooks may add more, which die in this same pass
        {
            (EngineObject target, double due) = waiting[i];
            if (due > Clock.ExactNow + Clock.Slack) waiting[kept++] = (target, due);
            else EngineObject.DestroyNow(target);
        }
        waiting.RemoveRange(kept, waiting.Count - kept);
    }
}
